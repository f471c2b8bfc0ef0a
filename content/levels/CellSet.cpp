/*
 * Reads boards from text and makes changed copies of them. ReadDrawings turns blocks of # and .
 * rows into sets, and each change returns a new set and leaves its source alone, so that changes
 * can be chained.
 */
#include "levels/CellSet.h"

#include <algorithm>
#include <sstream>
#include <string>

#include "Files.h"

int CellSet::Count() const {
    return int(std::count(cells.begin(), cells.end(), true));
}

CellSet CellSet::Mirrored() const {
    CellSet other(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) other.Set(x, y, Has(width - 1 - x, y));
    return other;
}

// Cells right of the column are read from one place further left: with column 1, columns 0 1 2
// become 0 1 1 2.
CellSet CellSet::WithColumnTwice(int column) const {
    CellSet other(width + 1, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x <= width; ++x) other.Set(x, y, Has(x > column ? x - 1 : x, y));
    return other;
}

CellSet CellSet::WithRowTwice(int row) const {
    CellSet other(width, height + 1);
    for (int y = 0; y <= height; ++y)
        for (int x = 0; x < width; ++x) other.Set(x, y, Has(x, y > row ? y - 1 : y));
    return other;
}

// Counts at most two cells to each side. The edge ends a run since Has is false outside, and the
// cell itself isn't looked at.
bool CellSet::IsInLine(int x, int y) const {
    const auto run = [&](int dx, int dy) {
        int count = 0;
        while (count < 2 && Has(x + dx * (count + 1), y + dy * (count + 1))) ++count;
        return count;
    };
    return run(-1, 0) + run(1, 0) >= 2 || run(0, -1) + run(0, 1) >= 2;
}

std::vector<CellSet> ReadDrawings(const std::filesystem::path& file) {
    std::vector<CellSet> drawings;
    std::vector<std::string> rows;
    const auto finish = [&] {
        if (rows.empty()) return;
        CellSet drawing(int(rows[0].size()), int(rows.size()));
        for (int y = 0; y < drawing.height; ++y)
            for (int x = 0; x < drawing.width; ++x) drawing.Set(x, y, rows[y].at(x) == '#');
        drawings.push_back(std::move(drawing));
        rows.clear();
    };
    std::istringstream lines(ReadFile(file));
    for (std::string line; std::getline(lines, line);)
        if (!line.empty() && line.find_first_not_of("#.") == std::string::npos)
            rows.push_back(line);
        else
            finish();
    // The last drawing may have no line after it to end it.
    finish();
    return drawings;
}
