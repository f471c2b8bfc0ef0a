// The colours of a board as the start of a level sees them: which lie in a line,
// and which swaps would make one.
#pragma once

#include <cstddef>
#include <vector>

class ColourGrid {
public:
    ColourGrid(int width, int height) : width(width), height(height), cells(size_t(width) * height) {}

    struct Cell {
        int colour = 0;        // 0: a hole, a blocker or anything else that matches nothing
        bool isFixed = false;  // can't be swapped
    };
    Cell& operator[](int cell) { return cells[cell]; }
    const Cell& operator[](int cell) const { return cells[cell]; }
    int Size() const { return static_cast<int>(cells.size()); }

    bool IsInLine(int cell) const;  // of three or more
    bool HasLine() const;

    bool MakesLine(int from, int to);  // the swap of two neighbours
    int CountMoves();                  // swaps that make a line

    const int width, height;

private:
    int CountAlike(int cell, int dx, int dy) const;

    std::vector<Cell> cells;
};
