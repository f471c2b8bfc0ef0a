// How far every place is from the skin of a thing that is made of many parts. Space is cut into cells, and
// each knows the few parts that matter in it, so that a coral of a thousand twigs is no slower than a stone.
#pragma once

#include <cstdint>
#include <vector>

#include "sculpt/Matter.h"
#include "sculpt/Solid.h"

struct SculpturePart {
    Solid::Piece piece;
    int body;    // parts of a body follow each other
    float soft;  // how far it runs into those before it
    bool isCut;  // taken away from those before it
};

class DistanceField {
public:
    // Both must outlive it. What is deeper than `floor` doesn't count.
    DistanceField(const std::vector<SculpturePart>& parts, const std::vector<Matter>& bodies, float floor);

    enum Detail {
        All,
        NoGlass,
        Plain  // nor reliefs
    };
    struct Near {
        float distance;
        int body;  // -1 far from everything
    };
    Near Measure(const Vec& p, Detail detail = All) const;
    float Distance(const Vec& p, Detail detail = All) const { return Measure(p, detail).distance; }
    // Far from everything it may be less than it is, but is found at once: for looking along a line
    Near Approach(const Vec& p, Detail detail) const;

    Vec low, high;  // a box around the thing
    float size;     // its longest side

private:
    using List = std::vector<uint16_t>;
    struct Cell {
        float free;           // nothing within this distance of its middle
        uint32_t begin, end;  // in lists
    };

    Near Measure(const Vec& p, const uint16_t* begin, const uint16_t* end, Detail detail) const;
    void Divide(int x, int y, int z, int side, const List& all);
    List Matters(const Vec& middle, float reach, const List& all) const;
    const Cell& Find(const Vec& p, Vec& middle) const;

    static constexpr int kCells = 32;  // along each side
    const std::vector<SculpturePart>& parts;
    const std::vector<Matter>& bodies;
    Vec cell;  // its sides
    std::vector<Cell> cells;
    List lists;
};
