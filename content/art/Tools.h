// The player's tools and signs, which several pictures show. Places are units of the picture.
#pragma once

#include "art/Picture.h"

// A thrown tool: where its tip is, its length, and how it is turned. 0 points
// straight down, -45 to the lower right.
struct Aim {
    float x, y, length, degrees;
    float stout = 1;  // thicker for small signs
};
void PaintHarpoon(Picture& p, const Aim& aim);
void PaintTrident(Picture& p, const Aim& aim);
void PaintGlove(Picture& p, float tipX, float tipY, float size);  // its forefinger points down to the tip

void PaintMoves(Picture& p);  // two arrows on 64 x 64 units
void PaintClock(Picture& p);  // the same size

// Glossy lettering, each letter a little out of line; `size` is the height of a capital.
void PaintLettering(Picture& p, const std::string& text, float x, float y, float size, const Clay& clay);

// Rays and a shine behind what is there, from the middle to the edges: something powerful, or a reason to be
// glad.
void Radiance(Picture& p, const Color& color);
