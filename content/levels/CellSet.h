// Some cells of a grid: a whole board, or a pattern of what lies on it.
#pragma once

#include <cstddef>
#include <filesystem>
#include <vector>

struct CellSet {
    CellSet(int width, int height, bool isFull = false)
        : width(width), height(height), cells(size_t(width) * height, isFull) {}

    bool Has(int x, int y) const {
        return x >= 0 && x < width && y >= 0 && y < height && cells[size_t(y) * width + x];
    }
    bool Has(int cell) const { return cells[cell]; }
    void Set(int x, int y, bool isIn = true) { cells[size_t(y) * width + x] = isIn; }
    int Size() const { return width * height; }
    int Count() const;

    CellSet Mirrored() const;              // left and right
    CellSet WithColumnTwice(int x) const;  // wider by one
    CellSet WithRowTwice(int y) const;

    // Whether a line of three can lie over the cell.
    bool IsInLine(int x, int y) const;

    int width, height;
    std::vector<char> cells;
};

std::vector<CellSet> ReadDrawings(const std::filesystem::path& file);
