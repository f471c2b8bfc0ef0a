/*
 * Turns level files and designs into records. A text that begins with < is a saved level and is
 * only checked and renumbered; anything else is parsed as a drawing into a LevelDesign. Its
 * MakeRecord gives copies of the design random colours with TryColours, writes each with
 * WriteRecord and returns the first that offers enough swaps. What doesn't fit ends in a
 * runtime_error.
 */
#include "levels/LevelDesign.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

#include "Files.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "levels/ColourGrid.h"
#include "levels/LevelRecord.h"
#include "match3/LevelText.h"

namespace {

constexpr int kColoursMax = 7;
constexpr int kMovesMin = 4;  // swaps that a fresh board offers at least

// The ids of the colours that the level plays with.
std::vector<int> ReadPalette(const ItemDesc& fields) {
    // A list of its own goes before play_tokens. Without one the ids count up from 1, so 4 gives
    // 1, 2, 3, 4, and 0 still gives 1.
    std::vector<int> palette = ReadNumbers(fields.Text("play_tokens_list"));
    for (int id = 1; palette.empty() || id <= fields.Int("play_tokens"); ++id)
        if (!fields.Has("play_tokens_list")) palette.push_back(id);
    return palette;
}

// Chooses a colour for every open cell, so that no line lies there at the start.
bool TryColours(LevelDesign& level, const std::vector<int>& palette, Random& random) {
    // Colours that the design has fixed go in first, so that the chosen ones make no line with
    // them. Other tokens stay 0, which matches nothing.
    ColourGrid grid(level.width, level.height);
    for (int cell = 0; cell < grid.Size(); ++cell)
        if (level.tokens[cell] > 0 && level.tokens[cell] <= kColoursMax)
            grid[cell].colour = level.tokens[cell];
    // Open cells ahead are still 0, so a colour is tested against the fixed ones and those chosen
    // so far. Testing the cell itself is enough: a new line would have to run through it.
    for (int cell = 0; cell < grid.Size(); ++cell) {
        if (level.tokens[cell] != LevelDesign::kAnyColour) continue;
        std::vector<int> fitting;
        for (const int colour : palette) {
            grid[cell].colour = colour;
            if (!grid.IsInLine(cell)) fitting.push_back(colour);
        }
        // A dead end: neighbours rule out the whole palette. There is no going back here;
        // MakeRecord starts afresh with other random numbers.
        if (fitting.empty()) return false;
        grid[cell].colour = fitting[random.Below(static_cast<int>(fitting.size()))];
    }
    for (int cell = 0; cell < grid.Size(); ++cell)
        if (level.tokens[cell] == LevelDesign::kAnyColour) level.tokens[cell] = grid[cell].colour;
    return true;
}

using Grid = std::vector<std::vector<std::string>>;

std::vector<std::string> SplitWords(const std::string& line) {
    std::istringstream stream(line);
    std::vector<std::string> words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

// Takes the width from the first row; ReadDrawing has checked before that all rows are as long.
void SetTokens(LevelDesign& level, const Grid& grid) {
    level.height = static_cast<int>(grid.size());
    level.width = grid.empty() ? 0 : static_cast<int>(grid[0].size());
    for (const auto& row : grid)
        for (const std::string& cell : row)
            level.tokens.push_back(cell == "."   ? LevelDesign::kAnyColour
                                   : cell == "-" ? LevelDesign::kEmpty
                                                 : TextToInt(cell));
}

// A list of cells, or of cells and what lies there.
std::string MakeList(const Grid& grid) {
    // A row ". x 5" becomes "1,2,5,": an x gives just its cell, any other word but a dot gives the
    // cell and the word.
    std::string list;
    int cell = 0;
    for (const auto& row : grid)
        for (const std::string& what : row) {
            if (what == "x") list += std::to_string(cell) + ",";
            if (what != "x" && what != ".") list += std::to_string(cell) + "," + what + ",";
            ++cell;
        }
    return list;
}

LevelDesign ReadDrawing(const std::filesystem::path& file, const std::string& text) {
    LevelDesign level;
    level.id = TextToInt(file.stem().string());
    std::map<std::string, Grid> grids;
    Grid* open = nullptr;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        const std::vector<std::string> words = SplitWords(line);
        if (words.empty() || words[0].starts_with('#')) continue;
        // Rows may begin with a lone x, so a key needs at least two characters.
        const bool isKey = std::islower(static_cast<unsigned char>(words[0][0])) && words[0].size() > 1;
        if (!isKey) {
            if (!open) throw std::runtime_error(file.string() + ": no key before " + line);
            open->push_back(words);
        } else if (words.size() == 1) {
            // A map never moves its elements, so the pointer stays good while more grids are
            // added.
            open = &grids[words[0]];
        } else {
            // A field closes the grid: rows that follow it without a new key are an error.
            open = nullptr;
            level.fields.Set(words[0], words[1]);
        }
    }
    // Makes an empty grid when the drawing has none, and then any other grid with rows fails the
    // test below. The tokens are tested too, against their own first row.
    const Grid& tokens = grids["tokens"];
    for (const auto& [name, grid] : grids) {
        const bool fits = grid.size() == tokens.size() &&
                          std::all_of(grid.begin(), grid.end(),
                                      [&](const auto& row) { return row.size() == tokens[0].size(); });
        if (!fits) throw std::runtime_error(file.string() + ": " + name + " is no grid like that of tokens");
        if (name != "tokens") level.fields.Set(name, MakeList(grid));
    }
    SetTokens(level, tokens);
    return level;
}

// The number of the file goes before that in the text: a copy is a level of its own.
ItemDesc ReadSavedLevel(const std::filesystem::path& file, const std::string& text) {
    ItemDesc record;
    // The map needs one character for each cell. The product is taken in 64 bits, so that big
    // sizes can't wrap round to a number that fits.
    const bool isWhole =
        ReadLevelText(text, record) &&
        int64_t(record.Text("map").size()) == int64_t(record.Int("nodes_x")) * record.Int("nodes_y");
    if (!isWhole) throw std::runtime_error(file.string() + ": this text of a level isn't whole");
    record.Set("id", std::to_string(TextToInt(file.stem().string())));
    return record;
}

}  // namespace

ItemDesc LevelDesign::MakeRecord() const {
    constexpr int kAttempts = 100;
    const std::vector<int> palette = ReadPalette(fields);
    // The number of the level is the seed, and the attempts draw on from the same sequence: a
    // design gives the same record each time.
    Random random(id);
    for (int attempt = 0; attempt < kAttempts; ++attempt) {
        LevelDesign coloured = *this;
        if (!TryColours(coloured, palette, random)) continue;
        ItemDesc record = coloured.WriteRecord();
        if (LevelRecord(record).MakeColours().CountMoves() >= kMovesMin) return record;
    }
    throw std::runtime_error("level " + std::to_string(id) + ": no colours for a fair start");
}

ItemDesc LevelDesign::WriteRecord() const {
    ItemDesc record;
    record.Set("cclass", "level");
    record.Set("id", std::to_string(id));
    record.Set("nodes_x", std::to_string(width));
    record.Set("nodes_y", std::to_string(height));
    std::string map, list;
    // Both lists together tell a hole from an empty cell: a hole is 0 in the map and 0 as a token,
    // an empty cell 1 and 0, token 5 is 1 and 5. An open colour would come out like an empty cell,
    // so TryColours has to run before.
    for (int token : tokens) {
        map += token == kHole ? '0' : '1';
        list += std::to_string(std::max(token, 0)) + ",";
    }
    record.Set("map", map);
    record.Set("tokens", list);
    for (const auto& [name, value] : fields.Fields()) record.Set(name, value);
    return record;
}

std::filesystem::path FindLevelFile(const std::filesystem::path& folder, int id) {
    const std::string number = std::to_string(id);
    // For 7 it tries 7.txt, 07.txt, 007.txt and 0007.txt, and the first that exists wins. Numbers
    // of more than four digits are never found.
    for (size_t digits = number.size(); digits <= 4; ++digits) {
        const auto file = folder / (std::string(digits - number.size(), '0') + number + ".txt");
        if (std::filesystem::exists(file)) return file;
    }
    return {};
}

ItemDesc ReadLevelFile(const std::filesystem::path& file) {
    const std::string text = ReadFile(file);
    const size_t first = text.find_first_not_of(" \t\r\n");
    return first != text.npos && text[first] == '<' ? ReadSavedLevel(file, text)
                                                    : ReadDrawing(file, text).MakeRecord();
}
