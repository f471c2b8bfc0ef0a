// The animals that welcome the player: on the title picture, in the tutorial, in the news and as portraits.
//
//     PutAnimal(picture, Dolphin, 520, 225, 430, -14);  // its middle at 520, 225, 430 units wide, leaning
//
// They look to the left; a negative width turns them around.
#pragma once

#include "art/Picture.h"

using Animal = Picture(float scale);  // 256 x 256 units, with this many pixels for each
Animal Dolphin, Clownfish, Turtle, Octopus, CheeringOctopus, BlueTang, PurpleTang, YellowTang;

void PutAnimal(Picture& p, Animal& animal, float x, float y, float width, float degrees = 0);

// An eye as theirs, for other creatures. The pupil looks to the side, in parts of the radius.
void PutEye(Picture& p, float x, float y, float radius, const Point& look = {-0.12f, 0.08f});
