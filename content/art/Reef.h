// What grows and lies on the sea floor, for backgrounds and the title picture. Each is a
// picture of its own, `size` units high and wide, that stands on the middle of its lower edge.
// `seed` gives each plant its own growth.
#pragma once

#include "art/Picture.h"

struct Growth {
    float size;
    float scale;  // pixels for one unit, as in the picture that it is put on
    int seed;
};

Picture BranchCoral(const Growth& growth, const Clay& clay);
Picture FanCoral(const Growth& growth, const Clay& clay);
Picture BrainCoral(const Growth& growth, const Clay& clay);
Picture TubeSponge(const Growth& growth, const Clay& clay);
Picture Anemone(const Growth& growth, const Clay& clay);
Picture SeaGrass(const Growth& growth, const Clay& clay);
Picture Kelp(const Growth& growth, const Clay& clay);  // tall and narrow
Picture Rock(const Growth& growth, const Clay& clay);  // wider than high
Picture Column(const Growth& growth, const Clay& clay, bool isBroken);

// Clays in the colours of a reef
extern const Clay kRedCoral, kPinkCoral, kOrangeCoral, kYellowCoral, kPurpleCoral, kGreenWeed, kTealWeed,
    kReefRock, kMarble;
