#include "levels/LevelMaker.h"

#include <algorithm>
#include <stdexcept>

#include "levels/LevelThings.h"

namespace {

// Ids of things that need more than a line in kLevelThings.
constexpr int kPictureGoal = 58, kStone = 54, kOyster = 61, kRiddleShell = 65, kCrabNest = 78;
constexpr int kBomb = 8, kRowBlast = 67, kColumnBlast = 68, kAnyBlast = 77, kPuffer = 66;  // gifts
constexpr int kHourglass = 70, kFizz = 71;

// How much a level asks for, by its size: ever more things, then with a colour more on the board, and only
// then with another goal. Levels about colours alone keep theirs.
enum AnotherGoal { kNone, kSpare, kColour };
constexpr struct {
    double things, colours;
    bool hasMoreColours;
    AnotherGoal goal;
} kDemands[LevelMaker::kSizes] = {
    {0.6, 0.5, false, kNone},  {0.75, 0.6, false, kNone}, {0.9, 0.72, false, kNone},
    {1.1, 0.86, false, kNone}, {1.3, 1.03, false, kNone}, {1.55, 1.24, false, kNone},
    {1.2, 1.5, true, kNone},   {1.4, 1.75, true, kNone},  {1.7, 2.1, true, kNone},
    {1.2, 2.5, true, kSpare},  {1.5, 3, true, kSpare},    {1.7, 3.6, true, kColour},
    {2.1, 4.4, true, kColour},
};
// How many of one colour go with each move that wants it, by the number of colours.
constexpr double kGoneEachMove[] = {0, 0, 0, 7, 6, 2.7, 1.4};
constexpr int kColoursMax = 6;

// One level under the hand of its maker.
class Drawing {
public:
    Drawing(const LevelPlan& plan, int variant, const BoardShapes& shapes, const Patterns& patterns)
        : plan(plan),
          shapes(shapes),
          patterns(patterns),
          size(variant / LevelMaker::kSeeds % LevelMaker::kSizes),
          seed(variant % LevelMaker::kSeeds),
          isOfColours(std::all_of(plan.goals.begin(), plan.goals.end(),
                                  [](int goal) { return goal == LevelPlan::kColour; })),
          amount(kDemands[size].things),
          random(uint64_t(plan.id) * LevelMaker::kSeeds + seed),
          colours(plan.colours),
          board(ChooseBoard()),
          tokens(board.Size()),
          covers(board.Size()),
          plates(board.Size()),
          clouds(board.Size(), -1),
          isTaken(board.Size()) {
        for (int cell = 0; cell < board.Size(); ++cell)
            tokens[cell] = board.Has(cell) ? LevelDesign::kAnyColour : LevelDesign::kHole;
        if (!isOfColours && kDemands[size].hasMoreColours && int(colours.size()) < kColoursMax)
            colours.insert(std::upper_bound(colours.begin(), colours.end(), plan.spareColour),
                           plan.spareColour);
    }

    LevelDesign Finish(int turns) {
        AddStructure();
        AddGoals();
        for (const int thing : plan.obstacles) AddThing(kLevelThings[thing], 0.6);
        AddGifts();
        AddDropCells();
        return MakeDesign(turns);
    }

private:
    // --- The board ---

    CellSet ChooseBoard() {
        if (plan.structure == LevelPlan::kTeleports) return BoardShapes::BuildFloors(random);
        return random.Below(5) < 2 ? shapes.Draw(random) : BoardShapes::Build(random);
    }

    void AddStructure() {
        if (plan.structure == LevelPlan::kTeleports) AddTeleports();
        if (plan.structure == LevelPlan::kBars) AddBars();
        if (plan.structure == LevelPlan::kSwirls) AddSwirls();
    }

    // The lower floor gets its tokens from the upper one, column by column.
    void AddTeleports() {
        int number = 0;
        for (int x = 0; x < board.width; ++x) {
            int gap = 1;
            while (gap < board.height && (board.Has(x, gap) || !board.Has(x, gap - 1))) ++gap;
            int exit = gap;
            while (exit < board.height && !board.Has(x, exit)) ++exit;
            if (exit >= board.height) continue;
            const int in = (gap - 1) * board.width + x, out = exit * board.width + x;
            teleports.insert(teleports.end(), {number++, out, in});
            isTaken[in] = isTaken[out] = true;
        }
    }

    // Walls between columns, in the middle or at both sides, with doors.
    void AddBars() {
        const int from = random.Below(3), to = board.height - random.Below(3);
        const int door = 2 + random.Below(board.height - 4);
        const bool isInMiddle = board.width % 2 == 0 && random.Below(2) == 0;
        const int left = isInMiddle ? board.width / 2 : 2 + random.Below(board.width / 2 - 1);
        for (const int x : {left, board.width - left})
            for (int y = from; y < to; ++y)
                if (y != door && y != door + 1 && board.Has(x, y) && board.Has(x - 1, y) &&
                    (x == left || left * 2 != board.width))
                    bars.insert(bars.end(), {y * board.width + x, 1, 0});
    }

    // What they change may match by itself. Where that wins a level too soon, the later seeds go without.
    void AddSwirls() {
        if (seed >= LevelMaker::kSeeds / 2) return;
        for (const int cell : ChooseCells(2, 4, LevelThing::kAnywhere)) {
            swirls.push_back(cell);
            isTaken[cell] = true;
        }
    }

    // --- What lies on it ---

    enum Use { kForToken, kForWall, kForPlate };

    std::vector<int> ChooseCells(int few, int many, LevelThing::Place place, Use use = kForToken) {
        CellSet allowed(board.width, board.height);
        for (int cell = 0; cell < board.Size(); ++cell) {
            const int x = cell % board.width, y = cell / board.width;
            const bool isThere = place == LevelThing::kLow ? y * 2 >= board.height - 1 : true;
            allowed.Set(x, y, IsFree(cell, use) && isThere && board.IsInLine(x, y));
        }
        return patterns.Choose(allowed, few, std::max(many, few + 1), random);
    }

    // Nothing can clear a plate under a wall.
    bool IsFree(int cell, Use use) const {
        if (!board.Has(cell) || IsWall(cell)) return false;
        return use == kForPlate ? !plates[cell] : !isTaken[cell] && !(use == kForWall && plates[cell]);
    }

    static Use UseOf(const LevelThing& thing) {
        return thing.layer == LevelThing::kPlate ? kForPlate : IsWallToken(thing.id) ? kForWall : kForToken;
    }

    // Returns how many a goal can ask for.
    int AddThing(const LevelThing& thing, double part = 1) {
        if (thing.layer == LevelThing::kPicture) return AddPictures();
        if (thing.layer == LevelThing::kChest) return AddChests(thing.id);
        if (thing.layer == LevelThing::kObject) return AddObject(thing.id) * thing.brings;
        const int most = board.Count() * 6 / 10;
        const int few = std::min(int(thing.few * part * amount), most * 2 / 3);
        const int many = std::min(int(thing.many * part * amount), most);
        const std::vector<int> cells = ChooseCells(few, many, thing.place, UseOf(thing));
        const std::vector<int> core = ChooseStrong(thing, cells);
        int count = 0;
        for (const int cell : cells) {
            const bool isStrong = std::find(core.begin(), core.end(), cell) != core.end();
            Put(thing, cell, isStrong);
            count += thing.goal == 20 && isStrong ? 2 : thing.brings;
        }
        return count;
    }

    // Things with one layer more are a pattern inside the pattern. They come with time.
    std::vector<int> ChooseStrong(const LevelThing& thing, const std::vector<int>& cells) {
        const int percent = std::min(80, plan.id / 10) + (plan.isHard ? 20 : 0);
        if (thing.strong == 0 || plan.isRelief || random.Below(100) >= percent || cells.size() < 4) return {};
        CellSet allowed(board.width, board.height);
        for (const int cell : cells) allowed.cells[cell] = true;
        return patterns.Choose(allowed, 2, int(cells.size()) / 2 + 1, random);
    }

    void Put(const LevelThing& thing, int cell, bool isStrong) {
        const int id = isStrong ? thing.strong : thing.id;
        if (thing.layer == LevelThing::kToken) tokens[cell] = id;
        if (thing.layer == LevelThing::kCover) covers[cell] = id;
        if (thing.layer == LevelThing::kPlate) plates[cell] = id;
        if (thing.layer == LevelThing::kCloud) clouds[cell] = id;
        if (thing.layer != LevelThing::kPlate) isTaken[cell] = true;
    }

    // A thing of two by two cells: in the middle of an even board, else one at each side.
    int AddObject(int id) {
        const bool isEven = board.width % 2 == 0;
        for (int attempt = 0; attempt < 100; ++attempt) {
            const int x = isEven ? board.width / 2 - 1 : 1 + random.Below(board.width / 2 - 1);
            const int y = 1 + random.Below(board.height - 2), mirrored = board.width - 2 - x;
            if (!IsFreeForObject(x, y) || !IsFreeForObject(mirrored, y) ||
                (x != mirrored && x + 2 > mirrored))
                continue;
            PutObject(id, x, y);
            if (x != mirrored) PutObject(id, mirrored, y);
            return x == mirrored ? 1 : 2;
        }
        throw std::runtime_error("no room for an object");
    }

    bool IsFreeForObject(int left, int top) const {
        for (int i = 0; i < 4; ++i) {
            const int x = left + i % 2, y = top + i / 2, cell = y * board.width + x;
            if (!board.Has(x, y) || isTaken[cell] || plates[cell]) return false;
        }
        return true;
    }

    void PutObject(int id, int left, int top) {
        objects.insert(objects.end(), {top * board.width + left, id});
        for (int i = 0; i < 4; ++i) {
            const int cell = (top + i / 2) * board.width + left + i % 2;
            tokens[cell] = LevelDesign::kEmpty;
            isTaken[cell] = true;
        }
    }

    // One picture in the middle or a pair at the sides, under plates.
    int AddPictures() {
        struct Size {
            int width, height;
        };
        constexpr Size kSizes[] = {{2, 2}, {2, 3}, {3, 2}, {3, 3}, {2, 4}, {4, 2}, {4, 3}, {3, 4}};
        const int wanted = int((1 + random.Below(3)) * amount) + 1;
        for (int attempt = 0; attempt < 60 && int(cards.size()) / 2 < wanted; ++attempt) {
            const Size size = kSizes[random.Below(int(std::size(kSizes)))];
            const int x = random.Below(board.width - size.width + 1);
            const int y = random.Below(board.height - size.height + 1);
            const int mirrored = board.width - size.width - x;
            if (mirrored == x) AddPicture(x, y, size.width, size.height);
            if (mirrored >= x + size.width && IsFreeForPicture(mirrored, y, size.width, size.height) &&
                AddPicture(x, y, size.width, size.height))
                AddPicture(mirrored, y, size.width, size.height);
        }
        return int(cards.size()) / 2;
    }

    bool IsFreeForPicture(int left, int top, int width, int height) const {
        for (int y = top; y < top + height; ++y)
            for (int x = left; x < left + width; ++x)
                if (!board.Has(x, y) || plates[y * board.width + x] || IsWall(y * board.width + x) ||
                    !board.IsInLine(x, y))
                    return false;
        return true;
    }

    bool AddPicture(int left, int top, int width, int height) {
        if (!IsFreeForPicture(left, top, width, height)) return false;
        for (int y = top; y < top + height; ++y)
            for (int x = left; x < left + width; ++x) plates[y * board.width + x] = 20;
        cards.insert(cards.end(), {top * board.width + left, width * 10 + height});
        return true;
    }

    // Chests begin high up and leave at the bottom of every column.
    int AddChests(int id) {
        CellSet top(board.width, board.height);
        for (int x = 0; x < board.width; ++x)
            for (int y = 0; y < board.height; ++y)
                if (board.Has(x, y)) {
                    if (!isTaken[y * board.width + x] && IsColumnWhole(x, y)) top.Set(x, y);
                    break;
                }
        const std::vector<int> cells = patterns.Choose(top, int(2 * amount), int(4 * amount), random);
        for (const int cell : cells) {
            tokens[cell] = id;
            isTaken[cell] = true;
        }
        if (cells.empty()) throw std::runtime_error("no room for a chest");
        if (!exits.empty()) return int(cells.size());  // those of other things serve these, too
        for (int x = 0; x < board.width; ++x)
            for (int y = board.height - 1; y >= 0; --y)
                if (board.Has(x, y)) {
                    exits.push_back(y * board.width + x);
                    isTaken[y * board.width + x] = true;
                    break;
                }
        return int(cells.size());
    }

    bool IsColumnWhole(int x, int top) const {
        if (!teleports.empty()) return true;
        int y = top;
        while (y < board.height && board.Has(x, y)) ++y;
        while (y < board.height && !board.Has(x, y)) ++y;
        return y == board.height;
    }

    // --- Goals ---

    void AddGoals() {
        const AnotherGoal another = isOfColours ? kNone : kDemands[size].goal;
        AddGoal(1, plan.goals[0]);
        if (another != kNone) {
            if (plan.goals.size() == 2 && plan.goals[1] != LevelPlan::kColour)
                AddThing(kLevelThings[plan.goals[1]], 0.6);
            AddGoal(2, another == kSpare ? plan.spareGoal : LevelPlan::kColour);
        } else if (plan.goals.size() == 2) {
            AddGoal(2, plan.goals[1]);
        }
    }

    void AddGoal(int number, int thing) {
        int id = 0, count = 0;
        if (thing == LevelPlan::kColour) {
            id = colours[random.Below(int(colours.size()))];
            if (id == goalID) id = colours[(id == colours[0]) ? 1 : 0];
            count = CountOfColour();
        } else {
            id = kLevelThings[thing].goal;
            count = AddThing(kLevelThings[thing], plan.goals.size() == 1 ? 1 : 0.75);
        }
        if (count <= 0) throw std::runtime_error("nothing to ask for");
        goalID = id;
        const std::string key = "task" + std::to_string(number);
        fields.Set(key, std::to_string(count));
        fields.Set(key + "_id", std::to_string(id));
    }

    // What about twenty moves bring. Bigger numbers are round ones.
    int CountOfColour() {
        constexpr int kMoves = 20, kMovesEach = 12, kMovesBeside = 9, kRoundFrom = 20;
        const double moves = (isOfColours ? plan.goals.size() == 1 ? kMoves : kMovesEach : kMovesBeside) *
                             kDemands[size].colours;
        const int count = int(moves * kGoneEachMove[colours.size()]) + random.Below(4);
        return count < kRoundFrom ? count : (count + 2) / 5 * 5;
    }

    // Stone needs blasts; a board for relief is fun with them. Later on, time itself is a gift.
    void AddGifts() {
        constexpr int kPuffersFrom = 101, kHourglassesFrom = 121, kAnyBlastFrom = 141, kFizzFrom = 2001;
        const bool hasStone = std::count_if(tokens.begin(), tokens.end(),
                                            [](int token) { return token == kStone || token == kStone + 1; });
        if (hasStone || plan.isRelief) {
            const int kinds[] = {kBomb, kRowBlast, kColumnBlast, kPuffer, kAnyBlast};
            Give(kinds[random.Below(plan.id >= kAnyBlastFrom  ? 5
                                    : plan.id >= kPuffersFrom ? 4
                                                              : 3)],
                 hasStone ? 4 : 2, hasStone ? 8 : 4);
        }
        if (plan.id >= kFizzFrom && plan.isRelief && !plan.isTimed) {
            fields.Set("extra_token_id", std::to_string(kFizz));
            fields.Set("extra_token_val", "40");
        }
        if (plan.id >= kHourglassesFrom && plan.isTimed) Give(kHourglass, 2, 4);
        if (std::count(tokens.begin(), tokens.end(), kRiddleShell)) {
            fields.Set("random_tokens", "6");
            fields.Set("random_tokens_list", "8,67,68,19,52,52,");
        }
    }

    void Give(int token, int few, int many) {
        for (const int cell : ChooseCells(few, many, LevelThing::kAnywhere)) {
            tokens[cell] = token;
            isTaken[cell] = true;
        }
    }

    // New tokens enter at the top of every column.
    void AddDropCells() {
        const int firstRow =
            int(std::find(board.cells.begin(), board.cells.end(), true) - board.cells.begin()) / board.width;
        std::vector<bool> isFilled(board.Size());
        for (int y = firstRow; y < board.height; ++y)
            for (int x = 0; x < board.width; ++x) {
                const int cell = y * board.width + x;
                if (!board.Has(x, y) || IsWall(cell)) continue;
                bool isTop = true;
                for (int above = 0; above < y; ++above) isTop = isTop && !board.Has(x, above);
                const bool isReached =
                    y > 0 && (IsFilled(isFilled, x - 1, y - 1) || IsFilled(isFilled, x, y - 1) ||
                              IsFilled(isFilled, x + 1, y - 1));
                if (y > firstRow && (isTop || !isReached) && !IsTeleportExit(cell)) dropCells.push_back(cell);
                isFilled[cell] = !IsWall(cell);
            }
    }

    // What never leaves: nothing falls through it.
    bool IsWall(int cell) const { return tokens[cell] == LevelDesign::kEmpty || IsWallToken(tokens[cell]); }
    static bool IsWallToken(int id) { return id == kOyster || id == kCrabNest; }

    bool IsFilled(const std::vector<bool>& isFilled, int x, int y) const {
        return board.Has(x, y) && isFilled[y * board.width + x];
    }

    bool IsTeleportExit(int cell) const {
        for (size_t i = 1; i < teleports.size(); i += 3)
            if (teleports[i] == cell) return true;
        return false;
    }

    // --- The record ---

    static std::string Join(const std::vector<int>& numbers) {
        std::string list;
        for (const int number : numbers) list += std::to_string(number) + ",";
        return list;
    }

    // Pairs of a cell and what lies there.
    static std::string JoinCells(const std::vector<int>& things, int none) {
        std::string list;
        for (size_t cell = 0; cell < things.size(); ++cell)
            if (things[cell] != none) list += std::to_string(cell) + "," + std::to_string(things[cell]) + ",";
        return list;
    }

    void SetList(const char* key, const std::string& list) {
        if (!list.empty()) fields.Set(key, list);
    }

    LevelDesign MakeDesign(int turns) {
        if (plan.isTimed) fields.Set("time_level", "1");
        fields.Set("turns", std::to_string(turns));
        fields.Set("coins", std::to_string(Coins(turns)));
        fields.Set("play_tokens", std::to_string(colours.size()));
        bool isUsual = true;
        for (size_t i = 0; i < colours.size(); ++i) isUsual = isUsual && colours[i] == int(i) + 1;
        if (!isUsual) fields.Set("play_tokens_list", Join(colours));
        SetList("plates", JoinCells(plates, 0));
        SetList("holders", JoinCells(covers, 0));
        SetList("cloud_nodes", JoinCells(clouds, -1));
        SetList("exits", Join(exits));
        SetList("teleports", Join(teleports));
        SetList("drop_nodes", Join(dropCells));
        SetList("transform_nodes", Join(swirls));
        SetList("bars_nodes", Join(bars));
        SetList("cards", Join(cards));
        SetList("objects", Join(objects));
        if (!cards.empty()) fields.Set("card_id", std::to_string(kPictureGoal));

        LevelDesign level;
        level.id = plan.id;
        level.width = board.width;
        level.height = board.height;
        level.tokens = tokens;
        level.fields = fields;
        return level;
    }

    // More for long and for hard levels.
    int Coins(int turns) const {
        const int effort = std::min(plan.isTimed ? turns / 3 : turns, 40);
        const int coins = 40 + effort + int(60 * (1 - plan.winShare)) + std::min(plan.id / 100, 30);
        return coins / 5 * 5;
    }

    const LevelPlan& plan;
    const BoardShapes& shapes;
    const Patterns& patterns;
    const int size, seed;
    const bool isOfColours;  // asks for nothing else
    const double amount;
    Random random;
    std::vector<int> colours;
    CellSet board;
    std::vector<int> tokens, covers, plates, clouds;
    std::vector<bool> isTaken;
    std::vector<int> teleports, bars, swirls, exits, dropCells, cards, objects;
    int goalID = 0;
    ItemDesc fields;
};

}  // namespace

LevelMaker::LevelMaker(const std::filesystem::path& file)
    : drawings(ReadDrawings(file)), shapes(drawings), patterns(drawings) {}

LevelDesign LevelMaker::Make(int id, int variant, int turns) const {
    const LevelPlan plan(id);
    return Drawing(plan, variant, shapes, patterns).Finish(turns);
}
