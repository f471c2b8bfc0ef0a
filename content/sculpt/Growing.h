// What branches: corals, trees, antlers of weed.
#pragma once

#include <vector>

#include "art/Growing.h"
#include "sculpt/Solid.h"

struct Branching {
    float spread = 30;      // degrees that twigs lean away from their branch
    float shorter = 0.78f;  // each branch against the one before
    float thinner = 0.78f;
    float upward = 0.3f;  // how much they turn back to the light
    float flat = 1;       // 0: all in one plane, as a fan
    int forks = 3;
    int twigs = 2;  // at each fork, sometimes one more
};

struct Branches {
    Solid wood;
    std::vector<Vec> tips;
};

Branches Grow(const Branching& rule, const Vec& from, const Vec& direction, float length, float radius,
              int seed);
Branches operator+(Branches a, const Branches& b);
