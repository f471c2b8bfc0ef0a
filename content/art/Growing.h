// What drawings of things that grow and weather have in common.
#pragma once

#include <vector>

#include "art/Picture.h"
#include "base/Random.h"

// Chance: the same seed always gives the same picture.
class Dice {
public:
    explicit Dice(int seed) : random(uint64_t(seed) * 7919 + 17) {}
    float Between(float low, float high) { return low + (high - low) * float(random.Next()); }

private:
    Random random;
};

Point Along(const Point& from, float degrees, float length);  // 0 is up, clockwise

// An edge of chance, 0 to 1, one value for each `step` units. `size` is the length of its largest waves.
std::vector<float> NoiseLine(int count, float step, float size, int octaves, int seed);

// Moss in the hollows of a thing and light on what stands out, in patches of this size.
void Weather(Picture& p, const Color& moss, const Color& light, float size, int seed);
