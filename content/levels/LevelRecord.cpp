/*
 * Takes the comma-separated lists of a level record apart into cells, things, teleports and bars,
 * and derives two views from them. One reader cuts all the lists into groups and notes the names
 * of uneven ones in the record under construction. From the result come a text for telling levels
 * apart and a grid of colours and fixed cells.
 */
#include "levels/LevelRecord.h"

#include <algorithm>
#include <iterator>
#include <sstream>

#include "base/Numbers.h"

namespace {

constexpr int kColoursMax = 7;
constexpr int kClosedCovers[] = {27, 30, 32};  // boxes: the token inside is in no match

// The numbers of a list in groups of `size`.
std::vector<std::vector<int>> ReadGroups(LevelRecord& level, const char* name, size_t size) {
    std::istringstream list(level.fields.Text(name));
    std::vector<std::vector<int>> groups;
    std::vector<int> group;
    for (std::string number; std::getline(list, number, ',');) {
        // A lone semicolon ends the list; whatever follows it is not read.
        if (number == ";") break;
        group.push_back(TextToInt(number));
        // The exchange hands over the full group and leaves an empty one to fill.
        if (group.size() == size) groups.push_back(std::exchange(group, {}));
    }
    // With size 2, "5,2,7" gives one group of 5 and 2; the 7 is left over and marks the list as
    // broken.
    if (!group.empty()) level.broken.push_back(name);
    return groups;
}

std::vector<int> ReadCells(LevelRecord& level, const char* name) {
    std::vector<int> cells;
    for (const auto& group : ReadGroups(level, name, 1)) cells.push_back(group[0]);
    return cells;
}

std::vector<LevelRecord::Thing> ReadThings(LevelRecord& level, const char* name) {
    std::vector<LevelRecord::Thing> things;
    for (const auto& group : ReadGroups(level, name, 2)) things.push_back({group[0], group[1]});
    return things;
}

}  // namespace

// The readers already use `fields` and `broken` of this half-made object, so both must stay
// declared before the lists in the header.
LevelRecord::LevelRecord(const ItemDesc& record)
    : fields(record),
      id(record.Int("id")),
      width(record.Int("nodes_x")),
      height(record.Int("nodes_y")),
      map(record.Text("map")),
      tokens(ReadCells(*this, "tokens")),
      plates(ReadThings(*this, "plates")),
      holders(ReadThings(*this, "holders")),
      clouds(ReadThings(*this, "cloud_nodes")),
      cards(ReadThings(*this, "cards")),
      objects(ReadThings(*this, "objects")),
      exits(ReadCells(*this, "exits")),
      dropNodes(ReadCells(*this, "drop_nodes")),
      transformNodes(ReadCells(*this, "transform_nodes")) {
    for (const auto& group : ReadGroups(*this, "teleports", 3))
        teleports.push_back({group[0], group[1], group[2]});
    for (const auto& group : ReadGroups(*this, "bars_nodes", 3))
        bars.push_back({group[0], group[1] == 1, group[2] == 1});
}

std::string LevelRecord::Idea() const {
    std::string idea = std::to_string(width) + " " + map;
    // Colours become dots and other tokens keep their ids: 3, 5, 12 gives "..12", so levels that
    // differ only in colours get the same text.
    for (const int token : tokens) idea += token <= kColoursMax ? "." : std::to_string(token);
    for (const char* key : {"plates", "holders", "cloud_nodes", "cards", "objects", "transform_nodes",
                            "bars_nodes", "task1_id", "task2_id"})
        idea += " " + fields.Text(key);
    return idea;
}

ColourGrid LevelRecord::MakeColours() const {
    ColourGrid grid(width, height);
    // The token list may be shorter than the board; the cells beyond it stay as the grid made
    // them.
    for (int cell = 0; cell < Size() && cell < int(tokens.size()); ++cell)
        if (tokens[cell] <= kColoursMax) grid[cell].colour = tokens[cell];
    // A holder of any kind fixes its cell, but only the closed ones take the colour away, too.
    for (const Thing& holder : holders) {
        grid[holder.cell].isFixed = true;
        if (std::find(std::begin(kClosedCovers), std::end(kClosedCovers), holder.value) !=
            std::end(kClosedCovers))
            grid[holder.cell].colour = 0;
    }
    for (const Thing& cloud : clouds) grid[cloud.cell].isFixed = true;
    return grid;
}
