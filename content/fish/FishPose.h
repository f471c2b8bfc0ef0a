// A fish in motion, as the game moves it, for pictures that are made without the game.
#pragma once

#include "fish/FishModel.h"

struct FishPose {
    double bend = 0;      // of the spine from bone to bone, in radians
    double spread = 0.7;  // of the side fins
    double time = 0;      // for all that sways; seconds
    double haste = 0;     // lays back what hangs loose; up to 0.3 in a fast fish
};

std::vector<CVector> PosedVertices(const FishModel& fish, const FishPose& pose);
