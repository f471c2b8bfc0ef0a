// Buttons: a golden rim around a glossy face. What a player may press looks like this all over the game.
#pragma once

#include "art/Picture.h"

extern const Clay kGoldRim;

// Faces. The colour tells what a button is for.
extern const Clay kWaterFace;   // opens something
extern const Clay kLeafFace;    // goes on, says yes
extern const Clay kCoralFace;   // ends, takes away
extern const Clay kSandFace;    // chosen
extern const Clay kPebbleFace;  // switched off

void RoundButton(Picture& p, float x, float y, float radius, const Clay& face);

void PaintCoin(Picture& p);  // on 64 x 64 units

// A sign in one colour, with a soft dark line that lifts it off its ground.
void WhiteSign(Picture& p, const Shape& sign, const Color& color = 0xFFFFFF);
