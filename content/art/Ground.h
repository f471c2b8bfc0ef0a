#pragma once

#include "art/Picture.h"

// Paints the 8 x 4 quarter pieces of the ground into the token atlas, and the two whole cells.
void PaintGround(Bitmap& atlas);
