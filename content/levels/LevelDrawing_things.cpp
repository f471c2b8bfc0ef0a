// What lies on the board: where each thing goes, and how many of them.
#include <algorithm>
#include <stdexcept>

#include "levels/LevelDrawing.h"
#include "levels/LevelTokens.h"

// Turns a thing and a share of the amount into filled cells, and gives back what they count for
// towards a goal. Pictures, chests and two by two objects go their own ways; the rest takes a
// pattern of cells, picks a stronger core inside it and writes both cell by cell. All of them read
// and mark the same layers, so whatever comes first narrows the room for what follows. Chests and
// objects throw when no room is left, while pictures just come out fewer.
int LevelDrawing::AddThing(const LevelThing& thing, double part) {
    if (thing.layer == LevelThing::kPicture) return AddPictures();
    if (thing.layer == LevelThing::kChest) return AddChests(thing.id);
    if (thing.layer == LevelThing::kObject) return AddObject(thing.id) * thing.habits.brings;
    // At most six cells in ten: of 64 cells, many stops at 38 and few at 25.
    const int most = board.Count() * 6 / 10;
    const int few = std::min(int(thing.few * part * amount), most * 2 / 3);
    const int many = std::min(int(thing.many * part * amount), most);
    const Use use = thing.layer == LevelThing::kPlate           ? kForPlate
                    : thing.habits.hold == LevelThing::kForever ? kForWall
                                                                : kForToken;
    const std::vector<int> cells = ChooseCells(few, many, thing.habits.isLow, use);
    const std::vector<int> core = ChooseStrong(thing, cells);
    int count = 0;
    for (const int cell : cells) {
        const bool isStrong = std::find(core.begin(), core.end(), cell) != core.end();
        Put(thing, cell, isStrong);
        // A strong plate counts twice; other strong things bring no more than plain ones.
        count += thing.goal == kPlate && isStrong ? 2 : thing.habits.brings;
    }
    return count;
}

// Overwrites what the layer held, so callers test the cell first. Plates leave it untaken: a token
// or cover may still go on top.
void LevelDrawing::Put(const LevelThing& thing, int cell, bool isStrong) {
    const int id = isStrong ? thing.strong : thing.id;
    if (thing.layer == LevelThing::kToken) tokens[cell] = id;
    if (thing.layer == LevelThing::kCover) covers[cell] = id;
    if (thing.layer == LevelThing::kPlate) plates[cell] = id;
    if (thing.layer == LevelThing::kCloud) clouds[cell] = id;
    if (thing.layer != LevelThing::kPlate) isTaken[cell] = true;
}

std::vector<int> LevelDrawing::ChooseCells(int few, int many, bool isLow, Use use) {
    CellSet allowed(board.width, board.height);
    for (int cell = 0; cell < board.Size(); ++cell) {
        const int x = cell % board.width, y = cell / board.width;
        // The lower half with the middle row: from row 4 on, for a height of 8 as well as 9.
        const bool isThere = !isLow || y * 2 >= board.height - 1;
        allowed.Set(x, y, IsFree(cell, use) && isThere && board.IsInLine(x, y));
    }
    // Small amounts can round both bounds to 0; the upper one then becomes 1.
    return patterns.Choose(allowed, few, std::max(many, few + 1), random);
}

// Nothing can clear a plate under a wall.
bool LevelDrawing::IsFree(int cell, Use use) const {
    if (!board.Has(cell) || IsWall(cell)) return false;
    // A plate minds only other plates here, so it may go under things already placed, as long as
    // they are no walls.
    return use == kForPlate ? !plates[cell] : !isTaken[cell] && !(use == kForWall && plates[cell]);
}

// Things with one layer more are a pattern inside the pattern. They come with time.
std::vector<int> LevelDrawing::ChooseStrong(const LevelThing& thing, const std::vector<int>& cells) {
    // Level 300 gives 30, or 50 if hard. From level 800 on it is 80, and a hard level gets its
    // strong things whenever the other tests allow.
    const int percent = std::min(80, plan.id / 10) + (plan.isHard ? 20 : 0);
    if (thing.strong == 0 || plan.isRelief || random.Below(100) >= percent || cells.size() < 4) return {};
    CellSet allowed(board.width, board.height);
    for (const int cell : cells) allowed.cells[cell] = true;
    return patterns.Choose(allowed, 2, int(cells.size()) / 2 + 1, random);
}

const LevelThing* LevelDrawing::FindThing(int cell) const {
    for (const LevelThing& thing : LevelThing::kAll) {
        const int id = thing.layer == LevelThing::kCover ? covers[cell] : tokens[cell];
        // Without the test for 0, a thing that has no strong form (strong is 0) would be found on
        // every cell without a cover.
        const bool isThere = id > 0 && (id == thing.id || id == thing.strong);
        if (isThere && thing.habits.hold != LevelThing::kLoose) return &thing;
    }
    return nullptr;
}

bool LevelDrawing::IsHeld(int cell) const {
    return tokens[cell] == LevelDesign::kEmpty || FindThing(cell);
}

// Cells under big objects count as walls too, because PutObject sets their tokens to kEmpty.
bool LevelDrawing::IsWall(int cell) const {
    const LevelThing* thing = FindThing(cell);
    return tokens[cell] == LevelDesign::kEmpty || (thing && thing->habits.hold == LevelThing::kForever);
}

// --- Big things ---

// Two by two cells: in the middle of an even board, else one at each side.
int LevelDrawing::AddObject(int id) {
    const bool isEven = board.width % 2 == 0;
    for (int attempt = 0; attempt < 100; ++attempt) {
        const int x = isEven ? board.width / 2 - 1 : 1 + random.Below(board.width / 2 - 1);
        // Mirrors the left edge, hence the 2 for the object's own width. On a width of 8, x and
        // mirrored are both 3: one object. On 9, x = 2 gives 5, a pair, but x = 3 gives 4, which
        // would overlap.
        const int y = 1 + random.Below(board.height - 2), mirrored = board.width - 2 - x;
        if (!IsFreeForObject(x, y) || !IsFreeForObject(mirrored, y) || (x != mirrored && x + 2 > mirrored))
            continue;
        PutObject(id, x, y);
        if (x != mirrored) PutObject(id, mirrored, y);
        return x == mirrored ? 1 : 2;
    }
    throw std::runtime_error("no room for an object");
}

bool LevelDrawing::IsFreeForObject(int left, int top) const {
    for (int i = 0; i < 4; ++i) {
        const int x = left + i % 2, y = top + i / 2;
        // Plates are refused as well, since the object turns its cells into walls.
        if (!board.Has(x, y) || isTaken[Cell(x, y)] || plates[Cell(x, y)]) return false;
    }
    return true;
}

void LevelDrawing::PutObject(int id, int left, int top) {
    // Two numbers for each object: its top left cell, then its id.
    objects.insert(objects.end(), {Cell(left, top), id});
    for (int i = 0; i < 4; ++i) {
        const int cell = Cell(left + i % 2, top + i / 2);
        tokens[cell] = LevelDesign::kEmpty;
        isTaken[cell] = true;
    }
}

// One picture in the middle or a pair at the sides, under plates.
int LevelDrawing::AddPictures() {
    struct Size {
        int width, height;
    };
    constexpr Size kSizes[] = {{2, 2}, {2, 3}, {3, 2}, {3, 3}, {2, 4}, {4, 2}, {4, 3}, {3, 4}};
    // With an amount of 1 this is 2 to 4 pictures. A pair may overshoot it by one.
    const int wanted = int((1 + random.Below(3)) * amount) + 1;
    for (int attempt = 0; attempt < 60 && int(cards.size()) / 2 < wanted; ++attempt) {
        const Size size = kSizes[random.Below(int(std::size(kSizes)))];
        const int x = random.Below(board.width - size.width + 1);
        const int y = random.Below(board.height - size.height + 1);
        const int mirrored = board.width - size.width - x;
        if (mirrored == x) AddPicture(x, y, size.width, size.height);
        // The right place is tested before the left one is filled, so a pair is never left half
        // done. Where x is the right one of the two, the try is dropped.
        if (mirrored >= x + size.width && IsFreeForPicture(mirrored, y, size.width, size.height) &&
            AddPicture(x, y, size.width, size.height))
            AddPicture(mirrored, y, size.width, size.height);
    }
    return int(cards.size()) / 2;
}

// Does not ask isTaken: a picture may lie under tokens and covers that can be cleared.
bool LevelDrawing::IsFreeForPicture(int left, int top, int width, int height) const {
    for (int y = top; y < top + height; ++y)
        for (int x = left; x < left + width; ++x)
            if (!board.Has(x, y) || plates[Cell(x, y)] || IsWall(Cell(x, y)) || !board.IsInLine(x, y))
                return false;
    return true;
}

bool LevelDrawing::AddPicture(int left, int top, int width, int height) {
    if (!IsFreeForPicture(left, top, width, height)) return false;
    for (int y = top; y < top + height; ++y)
        for (int x = left; x < left + width; ++x) plates[Cell(x, y)] = kPlate;
    // Two numbers again, which is why the count is halved elsewhere. The size is packed into two
    // digits: 2 wide and 3 high is 23.
    cards.insert(cards.end(), {Cell(left, top), width * 10 + height});
    return true;
}

// Chests begin high up, where a way leads down to an exit.
int LevelDrawing::AddChests(int id) {
    CellSet top(board.width, board.height);
    for (int x = 0; x < board.width; ++x) {
        const bool isHigh = Top(x) * 2 < board.height;
        // LeadsDown follows the teleports, so those have to be there before any chest is placed.
        if (isHigh && LeadsDown(x) && !isTaken[Cell(x, Top(x))]) top.Set(x, Top(x));
    }
    const std::vector<int> cells = patterns.Choose(top, int(2 * amount), int(4 * amount), random);
    if (cells.empty()) throw std::runtime_error("no room for a chest");
    for (const int cell : cells) {
        tokens[cell] = id;
        isTaken[cell] = true;
    }
    // Does nothing if there are exits already, as in a strait; otherwise it marks them as taken,
    // which keeps later things off them.
    AddExits();
    return int(cells.size());
}
