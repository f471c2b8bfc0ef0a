// How tokens and chests move: teleports, walls and shelves, exits, doors in what would close a board, and the
// cells where new tokens enter.
#include <algorithm>
#include <stdexcept>
#include <tuple>

#include "levels/LevelDrawing.h"
#include "levels/LevelTokens.h"

// --- Teleports ---

void LevelDrawing::AddTeleport(int exit, int entrance) {
    const int number = int(teleports.size()) / 3;
    teleports.insert(teleports.end(), {number, exit, entrance});
    isTaken[exit] = isTaken[entrance] = true;
}

bool LevelDrawing::IsTeleportEnd(int cell, int end) const {
    for (size_t i = end; i < teleports.size(); i += 3)
        if (teleports[i] == cell) return true;
    return false;
}

int LevelDrawing::EntranceOf(int exit) const {
    for (size_t i = 0; i < teleports.size(); i += 3)
        if (teleports[i + 1] == exit) return teleports[i + 2];
    return -1;
}

// The lower floor gets its tokens from the upper one, column by column.
void LevelDrawing::AddFloors() {
    for (int x = 0; x < board.width; ++x) {
        int gap = Top(x);
        while (gap < board.height && board.Has(x, gap)) ++gap;
        if (gap < Bottom(x)) {
            int exit = gap;
            while (!board.Has(x, exit)) ++exit;
            AddTeleport(Cell(x, exit), Cell(x, gap - 1));
        }
    }
}

// The same with few ways down: chests have to find them.
void LevelDrawing::AddCellar() {
    AddFloors();
    const int number = random.Below(int(teleports.size()) / 3 / 2 + 1);
    const std::vector<int> all = std::exchange(teleports, {});
    for (size_t i = 0; i < all.size(); i += 3) {
        const int x = all[i + 1] % board.width;
        isTaken[all[i + 1]] = isTaken[all[i + 2]] = false;
        if (x == all[number * 3 + 1] % board.width || x == Mirrored(all[number * 3 + 1] % board.width))
            AddTeleport(all[i + 1], all[i + 2]);
    }
}

// What reaches the bottom of one column comes out in the middle of another. One pipe, or one at each side.
void LevelDrawing::AddPipes() {
    constexpr int kLengthMin = 6;
    const bool isPair = random.Below(2) == 0;
    const auto isWhole = [&](int x) {
        for (int y = Top(x); y < Bottom(x); ++y)
            if (!board.Has(x, y)) return false;
        return Bottom(x) - Top(x) + 1 >= kLengthMin;
    };
    std::vector<int> columns;
    for (int x = 0; x < (isPair ? board.width / 2 : board.width); ++x)
        if (isWhole(x) && (!isPair || isWhole(Mirrored(x)))) columns.push_back(x);
    if (columns.size() < 2) throw std::runtime_error("no room for a pipe");
    const int i = random.Below(int(columns.size()));
    const int from = columns[i],
              to = columns[(i + 1 + random.Below(int(columns.size()) - 1)) % columns.size()];
    const int down = 2 + random.Below(2);
    for (const bool isOther : {false, true}) {
        if (isOther && !isPair) break;
        const int out = isOther ? Mirrored(to) : to, in = isOther ? Mirrored(from) : from;
        AddTeleport(Cell(out, Top(out) + down), Cell(in, Bottom(in)));
    }
}

// --- Bars ---

// Walls between columns, in the middle or at both sides, with doors.
void LevelDrawing::AddWalls() {
    const int from = random.Below(3), to = board.height - random.Below(3);
    const int door = 2 + random.Below(board.height - 4);
    const bool isInMiddle = board.width % 2 == 0 && random.Below(2) == 0;
    const int left = isInMiddle ? board.width / 2 : 2 + random.Below(board.width / 2 - 1);
    for (const int x : {left, board.width - left})
        for (int y = from; y < to; ++y)
            if (y != door && y != door + 1 && board.Has(x, y) && board.Has(x - 1, y) &&
                (x == left || left * 2 != board.width))
                bars.insert(bars.end(), {Cell(x, y), 1, 0});
}

// Rows of short ones, at the sides and in the middle by turns.
void LevelDrawing::AddShelves() {
    const int middle = (board.width - 1) / 2;
    bool isAtSides = random.Below(2) == 0;
    for (int y = 2 + random.Below(2); y < board.height - 1; y += 2, isAtSides = !isAtSides)
        for (int x = 0; x < board.width; ++x) {
            const int fromSide = std::min(x, Mirrored(x));
            const bool isHere = isAtSides ? fromSide == 1 || fromSide == 2 : fromSide == middle;
            if (isHere && board.Has(x, y) && board.Has(x, y - 1)) bars.insert(bars.end(), {Cell(x, y), 0, 1});
        }
}

bool LevelDrawing::HasBar(int cell, Side side) const {
    for (size_t i = 0; i < bars.size(); i += 3)
        if (bars[i] == cell && bars[i + side] == 1) return true;
    return false;
}

// --- Chests ---

// Follows a chest from the top of a column down, through teleports as well.
bool LevelDrawing::LeadsDown(int x) const {
    constexpr int kWayMin = 4;
    int y = Top(x), way = 0;
    while (way < board.Size()) {
        while (board.Has(x, y + 1) && !IsTeleportEnd(Cell(x, y + 1), 1) && !HasRoof(Cell(x, y + 1)))
            ++y, ++way;
        if (y == board.height || !IsTeleportEnd(Cell(x, y), 2)) break;
        for (size_t i = 0; i < teleports.size(); i += 3)
            if (teleports[i + 2] == Cell(x, y)) {
                x = teleports[i + 1] % board.width;
                y = teleports[i + 1] / board.width;
                break;
            }
        ++way;
    }
    return way >= kWayMin && y == Bottom(x);
}

// At the bottom of every column. Where chests have to find a way, or fall in, only far down.
void LevelDrawing::AddExits() {
    if (!exits.empty()) return;
    const bool isFar = IsAbout(LevelIdea::kCellar) || IsAbout(LevelIdea::kArrivals);
    for (int x = 0; x < board.width; ++x) {
        const int y = Bottom(x);
        if (y < 0 || IsTeleportEnd(Cell(x, y), 2)) continue;
        if (isFar && (y * 2 <= board.height || !board.Has(x, y - 1))) continue;
        exits.push_back(Cell(x, y));
        isTaken[Cell(x, y)] = true;
    }
}

// A speedboat stops where its row ends. Without an exit below it would be there for good.
void LevelDrawing::TestBoats() const {
    const auto isBoats = [](const Goal& goal) { return goal.id == kSpeedboat; };
    for (int x = 0; x < board.width && std::any_of(goals.begin(), goals.end(), isBoats); ++x)
        for (int y = 0; y < board.height; ++y) {
            if (!board.Has(x, y) || (board.Has(x - 1, y) && board.Has(x + 1, y))) continue;
            int end = y;
            while (board.Has(x, end + 1)) ++end;
            if (std::find(exits.begin(), exits.end(), Cell(x, end)) == exits.end())
                throw std::runtime_error("a boat is trapped");
        }
}

// --- New tokens ---

bool LevelDrawing::IsEntry(int cell) const {
    return cell / board.width == Top(cell % board.width) ||
           std::find(dropCells.begin(), dropCells.end(), cell) != dropCells.end();
}

// Whether tokens fall into a cell from the one above, or slide from one beside that.
bool LevelDrawing::IsFedFrom(const std::vector<bool>& isFilled, int cell, int dx) const {
    const int x = cell % board.width, y = cell / board.width;
    if (!board.Has(x + dx, y - 1) || !isFilled[Cell(x + dx, y - 1)]) return false;
    const int right = x + std::max(dx, 0);  // a wall between the two columns is at its left
    if (dx != 0 && HasBar(Cell(right, y - 1), kLeft) && HasBar(Cell(right, y), kLeft)) return false;
    return !HasRoof(cell) || (dx != 0 && !(board.Has(x + dx, y) && HasRoof(Cell(x + dx, y))));
}

bool LevelDrawing::IsReached(const std::vector<bool>& isFilled, int cell) const {
    return IsFedFrom(isFilled, cell, -1) || IsFedFrom(isFilled, cell, 0) || IsFedFrom(isFilled, cell, 1);
}

// New tokens enter at the top of every column, and where nothing else ever comes.
void LevelDrawing::AddDropCells() {
    const int firstRow =
        int(std::find(board.cells.begin(), board.cells.end(), true) - board.cells.begin()) / board.width;
    std::vector<bool> isFilled(board.Size());
    for (int cell = 0; cell < board.Size(); ++cell) {
        if (!board.Has(cell) || IsWall(cell)) continue;
        const int y = cell / board.width;
        const bool isTop = y == Top(cell % board.width);
        if (y > firstRow && (isTop || !IsReached(isFilled, cell)) && !IsTeleportEnd(cell, 1))
            dropCells.push_back(cell);
        isFilled[cell] = true;
    }
}

// A wall from side to side would leave the board below it empty: so it gets doors.
void LevelDrawing::OpenWalls() {
    constexpr int kDryMax = 6;
    for (int dry = int(FindDryCells().size()); dry > kDryMax;) {
        int best = -1, least = dry;
        for (int x = 0; x * 2 < board.width; ++x) {
            const auto saved = std::tuple(tokens, covers, goals);
            OpenColumn(x);
            if (const int left = int(FindDryCells().size()); left < least) best = x, least = left;
            std::tie(tokens, covers, goals) = saved;
        }
        if (best < 0) throw std::runtime_error("a part of the board stays empty");
        OpenColumn(best);
        dry = least;
    }
    if (std::any_of(goals.begin(), goals.end(), [](const Goal& goal) { return goal.count <= 0; }))
        throw std::runtime_error("doors have taken all that was asked for");
}

void LevelDrawing::OpenColumn(int left) {
    const std::vector<int> dry = FindDryCells();
    for (const int x : {left, Mirrored(left)}) {
        const auto first =
            std::find_if(dry.begin(), dry.end(), [&](int cell) { return cell % board.width == x; });
        if (first == dry.end()) continue;
        for (int cell = x; cell < *first; cell += board.width)
            if (IsHeld(cell) && !IsWall(cell)) TakeAway(cell);
    }
}

void LevelDrawing::TakeAway(int cell) {
    const LevelThing& thing = *FindThing(cell);
    for (Goal& goal : goals)
        if (goal.id == thing.goal) goal.count -= thing.habits.brings;
    if (thing.layer == LevelThing::kCover)
        covers[cell] = 0;
    else
        tokens[cell] = LevelDesign::kAnyColour;
}

// Where colours could match, but none falls in before something is broken.
std::vector<int> LevelDrawing::FindDryCells() const {
    std::vector<int> dry;
    std::vector<bool> isFilled(board.Size());
    for (int cell = 0; cell < board.Size(); ++cell) {
        if (!board.Has(cell) || IsHeld(cell)) continue;
        isFilled[cell] = IsEntry(cell) || IsTeleportEnd(cell, 1) || IsReached(isFilled, cell);
        if (!isFilled[cell] && tokens[cell] == LevelDesign::kAnyColour) dry.push_back(cell);
    }
    return dry;
}

// Plates and chains open with a match on their own cell. Where no three cells are in line they would wait for
// a bomb.
void LevelDrawing::TestMatches() const {
    CellSet open = board;
    for (int cell = 0; cell < board.Size(); ++cell)
        if (IsWall(cell)) open.cells[cell] = false;
    for (int cell = 0; cell < board.Size(); ++cell)
        if (const LevelThing* thing = FindThing(cell); plates[cell] || (thing && thing->habits.mustMatch))
            if (!open.IsInLine(cell % board.width, cell / board.width))
                throw std::runtime_error("something that no match reaches");
}

// --- Teleports that feed themselves ---

// What a token leaves when it is teleported is a gap, and the gap moves up against the falling tokens until
// new ones enter. Where its only way leads to the exit of the same teleport it goes round for ever, and the
// board never rests. That may come about late, with all that holds tokens broken in one column only.
void LevelDrawing::TestTeleports() const {
    for (int openColumn = -1; openColumn < board.width && !teleports.empty(); ++openColumn) {
        const std::vector<bool> isFilled = FindFilled(openColumn);
        for (size_t i = 0; i < teleports.size(); i += 3)
            if (!LeadsOut(teleports[i + 2], isFilled)) throw std::runtime_error("a teleport feeds itself");
    }
}

// Cells whose tokens fall and are replaced while all that holds tokens is there, but for the open column.
std::vector<bool> LevelDrawing::FindFilled(int openColumn) const {
    const auto hasSeaweed = [&](int x, int y) { return board.Has(x, y) && tokens[Cell(x, y)] == kSeaweed; };
    std::vector<bool> isFilled(board.Size());
    for (int cell = 0; cell < board.Size(); ++cell) {
        const int x = cell % board.width, y = cell / board.width;
        const bool isOvergrown = hasSeaweed(x - 1, y) || hasSeaweed(x + 1, y);
        isFilled[cell] =
            board.Has(cell) && !IsWall(cell) && (x == openColumn || !(IsHeld(cell) || isOvergrown));
    }
    for (bool isNew = true; isNew;) {
        isNew = false;
        for (int cell = 0; cell < board.Size(); ++cell) {
            const int entrance = EntranceOf(cell);
            const bool isFed = entrance < 0 ? IsEntry(cell) || IsReached(isFilled, cell) : isFilled[entrance];
            if (isFed || !isFilled[cell]) continue;
            isFilled[cell] = false;
            isNew = true;
        }
    }
    return isFilled;
}

// Whether the gap comes to where new tokens enter.
bool LevelDrawing::LeadsOut(int entrance, const std::vector<bool>& isFilled) const {
    if (!isFilled[entrance]) return true;  // nothing is teleported
    std::vector<int> way{entrance};
    const auto goOn = [&](int cell) {
        if (std::find(way.begin(), way.end(), cell) == way.end()) way.push_back(cell);
    };
    for (size_t i = 0; i < way.size(); ++i) {
        const int cell = way[i], above = cell - board.width;
        if (const int from = EntranceOf(cell); from >= 0) {
            goOn(from);
            continue;
        }
        if (IsEntry(cell)) return true;
        if (IsFedFrom(isFilled, cell, 0)) {  // tokens slide only where none falls
            goOn(above);
            continue;
        }
        for (const int dx : {-1, 1})
            if (IsFedFrom(isFilled, cell, dx)) goOn(above + dx);
    }
    return false;
}
