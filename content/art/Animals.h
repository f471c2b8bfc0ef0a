// The animals that welcome the player: on the title picture, in the tutorial and in the news. Each is a
// picture of 256 x 256 units that looks to the left, painted with `scale` pixels for one unit.
#pragma once

#include "art/Picture.h"

Picture Dolphin(float scale);  // Coralvina's mascot
Picture Clownfish(float scale);
Picture Turtle(float scale);
Picture Octopus(float scale);
Picture Tang(float scale, const Clay& body, const Clay& fins);  // a small round fish in any colours
