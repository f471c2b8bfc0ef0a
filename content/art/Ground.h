#pragma once

#include "art/Picture.h"

// Paints the 8 x 4 quarter pieces of the ground into the atlas, their block's upper left corner at x, y, and
// to the right of them two whole cells.
void PaintGround(Bitmap& atlas, int x, int y);
