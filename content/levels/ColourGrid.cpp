/*
 * Finds lines of three and the swaps that would make one. CountMoves puts pairs of neighbours
 * through MakesLine, which asks IsInLine about both cells, and that adds up the runs of
 * CountAlike.
 */
#include "levels/ColourGrid.h"

#include <utility>

// The cell itself isn't counted, so two on opposite sides together mean a line of three.
int ColourGrid::CountAlike(int cell, int dx, int dy) const {
    int count = 0;
    int x = cell % width + dx, y = cell / width + dy;
    for (; x >= 0 && x < width && y >= 0 && y < height; x += dx, y += dy, ++count)
        if (cells[y * width + x].colour != cells[cell].colour) break;
    return count;
}

bool ColourGrid::IsInLine(int cell) const {
    return cells[cell].colour != 0 && (CountAlike(cell, -1, 0) + CountAlike(cell, 1, 0) >= 2 ||
                                       CountAlike(cell, 0, -1) + CountAlike(cell, 0, 1) >= 2);
}

bool ColourGrid::HasLine() const {
    for (int cell = 0; cell < Size(); ++cell)
        if (IsInLine(cell)) return true;
    return false;
}

// Swaps the colours in place and back again, so the grid ends as it was.
bool ColourGrid::MakesLine(int from, int to) {
    Cell& a = cells[from];
    Cell& b = cells[to];
    if (a.isFixed || b.isFixed || a.colour == 0 || b.colour == 0) return false;
    std::swap(a.colour, b.colour);
    const bool makesLine = IsInLine(from) || IsInLine(to);
    std::swap(a.colour, b.colour);
    return makesLine;
}

int ColourGrid::CountMoves() {
    int count = 0;
    for (int cell = 0; cell < Size(); ++cell) {
        // Looking only right and down counts each pair once.
        if (cell % width + 1 < width) count += MakesLine(cell, cell + 1);
        if (cell + width < Size()) count += MakesLine(cell, cell + width);
    }
    return count;
}
