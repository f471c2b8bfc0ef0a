/*
 * Paints the whole skin of a fish into one bitmap.
 */
#pragma once

#include "fish/FishSkin.h"
#include "platform/Bitmap.h"

Bitmap PaintFishSkin(const FishDesign& design, const FishBody& body, const FishSkin& skin);
