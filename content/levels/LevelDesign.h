// A level on the drawing board: the grid that a designer draws, or that a generator makes, and the other keys
// of a level record. It becomes a record once all is settled, the open colours too.
//
// A level file is named by its number, and holds either the text that the level editor shows, or a drawing.
// In a drawing a line "key value" is a field of the record; the player gets twice the coins that stand there,
// so "coins 60" pays 120. A key alone on its line is drawn as a grid in the lines below it:
//     tokens       ids; "." any colour, "0" a hole, "-" a cell with nothing on it (under a big object)
//     plates, holders, cloud_nodes         an id for each cell that has one, "." for the others
//     exits, drop_nodes, transform_nodes   "x" for each such cell, "." for the others
// Lines that begin with # are remarks.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "base/ItemDesc.h"

struct LevelDesign {
    enum Cell { kHole = 0, kAnyColour = -1, kEmpty = -2 };  // everything else is the id of a token

    int id = 0;
    int width = 0, height = 0;
    std::vector<int> tokens;  // row by row
    ItemDesc fields;          // the remaining keys as they stand in the record

    ItemDesc MakeRecord() const;  // throws when the open colours can't be chosen without a line

private:
    ItemDesc WriteRecord() const;
};

std::filesystem::path FindLevelFile(const std::filesystem::path& folder, int id);  // empty: there is none
ItemDesc ReadLevelFile(const std::filesystem::path& file);  // throws with the file when something doesn't fit
