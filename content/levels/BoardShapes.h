// The outlines of boards: creatures and things from the drawings, and rooms, halls and islands that are built
// from a few rules. All of them are even to the left and right, or were drawn by hand.
#pragma once

#include <vector>

#include "base/Random.h"
#include "levels/CellSet.h"

class BoardShapes {
public:
    explicit BoardShapes(const std::vector<CellSet>& drawings);

    CellSet Draw(Random& random) const;          // after a drawing, stretched here and there
    static CellSet Build(Random& random);        // halls with cut corners, niches and pillars
    static CellSet BuildFloors(Random& random);  // an upper and a lower part with a row of holes between
    static CellSet BuildFunnel(Random& random);  // a hall over a narrow neck

    static constexpr int kColumnsMax = 11, kRowsMax = 9, kCellsMin = 38;

private:
    std::vector<CellSet> boards;
};
