// Where things lie on a board: bands, rings, diamonds, chequers, letters, little pictures. A board is never
// strewn at random.
#pragma once

#include <array>
#include <vector>

#include "base/Random.h"
#include "levels/CellSet.h"

class Patterns {
public:
    explicit Patterns(const std::vector<CellSet>& drawings);

    // Some of the allowed cells, in a pattern of between `few` and `many` of them.
    std::vector<int> Choose(const CellSet& allowed, int few, int many, Random& random) const;

private:
    static constexpr int kEdgeMax = 12;
    std::array<std::vector<CellSet>, (kEdgeMax + 1) * (kEdgeMax + 1)> patterns;  // for each size of board
};
