// The shop picture of a fish: the model itself, a little turned towards the viewer,
// in front of the shop's backdrop.
#pragma once

#include "fish/FishModel.h"
#include "platform/Bitmap.h"

Bitmap PaintFishPortrait(const FishModel& fish, const Bitmap& skin);
