// The game's only source of chance. Handed in wherever something is drawn, so that a seed replays a game.
#pragma once

#include <cstdint>

class Random {
public:
    explicit Random(uint64_t seed) : state(seed) {}

    // A uniform real in [0, 1).
    double Next() { return static_cast<double>(NextBits() >> 11) * 0x1.0p-53; }

    // A whole number from 0 to count - 1; 0 when count is 0 or less.
    int Below(int count) { return count > 0 ? static_cast<int>(Next() * count) : 0; }

private:
    // SplitMix64: one addition and a mix, good enough for a game and the same on every machine.
    uint64_t NextBits() {
        uint64_t z = (state += 0x9E3779B97F4A7C15u);
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
        return z ^ (z >> 31);
    }

    uint64_t state;
};
