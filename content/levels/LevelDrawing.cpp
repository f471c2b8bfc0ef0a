/*
 * Draws one generated level from a plan, a size and a seed. The constructor picks the board and
 * the colours; Finish then lays out the idea, goals, obstacles and gifts on it, tests the result
 * and writes it into a LevelDesign. The steps share the lists of what lies on each cell and one
 * random sequence, so they depend on their order. Anything that can't work is given up with an
 * exception.
 */
#include "levels/LevelDrawing.h"

#include <algorithm>
#include <stdexcept>

#include "levels/LevelTokens.h"

namespace {

// How much a level asks for, by its size: ever more things, then with a colour more on the board, and only
// then with another goal. Levels about colours alone keep theirs.
enum AnotherGoal { kNone, kSpare, kColour };
// The numbers don't rise all the way: things falls from 1.55 to 1.2 where a colour joins, and from
// 1.7 to 1.2 where a goal does. The place in the table is the size, so rows can't be sorted or
// left out.
constexpr struct {
    double things, colours;
    bool hasMoreColours;
    AnotherGoal goal;
} kDemands[LevelDrawing::kSizes] = {
    {0.6, 0.5, false, kNone},  {0.75, 0.6, false, kNone}, {0.9, 0.72, false, kNone},
    {1.1, 0.86, false, kNone}, {1.3, 1.03, false, kNone}, {1.55, 1.24, false, kNone},
    {1.2, 1.5, true, kNone},   {1.4, 1.75, true, kNone},  {1.7, 2.1, true, kNone},
    {1.2, 2.5, true, kSpare},  {1.5, 3, true, kSpare},    {1.7, 3.6, true, kColour},
    {2.1, 4.4, true, kColour},
};
constexpr int kColoursMax = 6;

std::string Join(const std::vector<int>& numbers) {
    std::string list;
    for (const int number : numbers) list += std::to_string(number) + ",";
    return list;
}

// Pairs of a cell and what lies there.
std::string JoinCells(const std::vector<int>& things, int none) {
    std::string list;
    for (size_t cell = 0; cell < things.size(); ++cell)
        if (things[cell] != none) list += std::to_string(cell) + "," + std::to_string(things[cell]) + ",";
    return list;
}

}  // namespace

// The members are set up in the order of the class: random has to come before board, which draws
// from it, and board before the lists that take its size. Level 12 with seed 3 starts the sequence
// at 1203, so seeds below 100 never meet those of another level. The plan and the patterns are
// kept as references and must outlive the drawing; the shapes are needed only here.
LevelDrawing::LevelDrawing(const LevelPlan& plan, int size, int seed, const BoardShapes& shapes,
                           const Patterns& patterns)
    : plan(plan),
      patterns(patterns),
      size(size),
      seed(seed),
      isOfColours(std::all_of(plan.goals.begin(), plan.goals.end(),
                              [](int goal) { return goal == LevelPlan::kColour; })),
      amount(kDemands[size].things),
      random(uint64_t(plan.id) * 100 + seed),
      colours(plan.colours),
      board(ChooseBoard(shapes)),
      tokens(board.Size()),
      covers(board.Size()),
      plates(board.Size()),
      clouds(board.Size(), -1),
      isTaken(board.Size()) {
    for (int cell = 0; cell < board.Size(); ++cell)
        tokens[cell] = board.Has(cell) ? LevelDesign::kAnyColour : LevelDesign::kHole;
    // The spare colour goes in by its number: 1, 2, 4 and a spare 3 become 1, 2, 3, 4. It isn't
    // added to six colours, where the table in CountOfColour ends.
    if (!isOfColours && kDemands[size].hasMoreColours && int(colours.size()) < kColoursMax)
        colours.insert(std::upper_bound(colours.begin(), colours.end(), plan.spareColour), plan.spareColour);
}

CellSet LevelDrawing::ChooseBoard(const BoardShapes& shapes) {
    if (IsAbout(LevelIdea::kFloors) || IsAbout(LevelIdea::kCellar)) return BoardShapes::BuildFloors(random);
    if (IsAbout(LevelIdea::kStrait)) return BoardShapes::BuildFunnel(random);
    // The number is drawn before the vault is asked about. The other way round, vaults would take
    // one number less and all that follows would change.
    const bool isDrawn = random.Below(5) < 2 && !IsAbout(LevelIdea::kVault);
    return isDrawn ? shapes.Draw(random) : BoardShapes::Build(random);
}

int LevelDrawing::Top(int x) const {
    int y = 0;
    while (y < board.height && !board.Has(x, y)) ++y;
    return y;
}

int LevelDrawing::Bottom(int x) const {
    int y = board.height - 1;
    while (y >= 0 && !board.Has(x, y)) --y;
    return y;
}

// Works once for each drawing: goals and fields pile up, and a second call would find its first
// goal taken. Moving a step also changes which random numbers the later ones get, and so the
// levels.
LevelDesign LevelDrawing::Finish(int turns) {
    if (IsAbout(LevelIdea::kFloors)) AddFloors();
    if (IsAbout(LevelIdea::kCellar)) AddCellar();
    if (IsAbout(LevelIdea::kPipes)) AddPipes();
    if (IsAbout(LevelIdea::kWalls)) AddWalls();
    if (IsAbout(LevelIdea::kShelves)) AddShelves();
    if (IsAbout(LevelIdea::kSwirls)) AddSwirls();
    if (IsAbout(LevelIdea::kTreasure)) AddTreasure();
    if (IsAbout(LevelIdea::kGunpowder)) AddGunpowder();
    AddGoals();
    for (const int thing : plan.obstacles) AddThing(LevelThing::kAll[thing], 0.6);
    // Looks for stone and riddle shells on the board, so whatever may lay them has to come before.
    AddGifts();
    AddDropCells();
    OpenWalls();
    // The tests change nothing and throw, so they stand after the last step that alters the board.
    TestMatches();
    TestBoats();
    TestTeleports();
    return MakeDesign(turns);
}

// --- Goals ---

void LevelDrawing::AddGoals() {
    const AnotherGoal another = isOfColours || plan.isFirstMeeting ? kNone : kDemands[size].goal;
    AddGoal(plan.goals[0]);
    if (another != kNone) {
        // The other goal takes the place of the plan's second one, so there are never more than
        // two. If that second one is an obstacle, it still lies on the board, only nobody asks for
        // it.
        const bool hasOther = plan.goals.size() == 2 && plan.goals[1] != LevelPlan::kColour;
        if (hasOther && LevelThing::kAll[plan.goals[1]].IsObstacle())
            AddThing(LevelThing::kAll[plan.goals[1]], 0.6);
        AddGoal(another == kSpare ? plan.spareGoal : LevelPlan::kColour);
    } else if (plan.goals.size() == 2) {
        AddGoal(plan.goals[1]);
    }
}

void LevelDrawing::AddGoal(int number) {
    const bool isFirst = goals.empty();
    int id = 0, count = 0;
    if (number == LevelPlan::kColour) {
        id = ChooseColour();
        count = CountOfColour();
    } else {
        const LevelThing& thing = LevelThing::kAll[number];
        id = thing.goal;
        // Only the first goal gets the room that the idea builds. The count is what the laying out
        // returns, so the goal follows what found room. Each of two planned goals gets three
        // quarters of the usual part.
        if (isFirst && IsAbout(LevelIdea::kVault))
            count = AddVault(thing);
        else if (isFirst && IsAbout(LevelIdea::kStrait))
            count = AddStrait(thing.id);
        else if (isFirst && IsAbout(LevelIdea::kArrivals))
            count = AddArrivals(thing);
        else
            count = AddThing(thing, plan.goals.size() == 1 ? 1 : 0.75);
    }
    if (count <= 0) throw std::runtime_error("nothing to ask for");
    goals.push_back({id, count});
}

// Not the one of the first goal, nor one that lucky stars would seem to count for.
int LevelDrawing::ChooseColour() {
    // Rules out two colours at most, so three on the board always leave one to choose. The search
    // below relies on that.
    const auto isFit = [&](int id) {
        return !(goals.size() == 1 && id == goals[0].id) &&
               !(IsAbout(LevelIdea::kLuckyStars) && id == kYellow);
    };
    const int id = colours[random.Below(int(colours.size()))];
    return isFit(id) ? id : *std::find_if(colours.begin(), colours.end(), isFit);
}

// What about twenty moves bring. Bigger numbers are round ones.
int LevelDrawing::CountOfColour() {
    // The number of colours is the index, so it must not go beyond 6, and below 3 nothing would be
    // asked for but the random extra.
    constexpr double kGoneEachMove[] = {0, 0, 0, 7, 6, 2.7, 1.4};  // by the number of colours
    constexpr int kMoves = 20, kMovesEach = 12, kMovesBeside = 9, kRoundFrom = 20;
    const double moves =
        (isOfColours ? plan.goals.size() == 1 ? kMoves : kMovesEach : kMovesBeside) * kDemands[size].colours;
    // A lone colour goal of size 4 with five colours: 20 * 1.03 * 2.7 gives 55, and up to 3 more
    // by chance. 58 is then rounded to 60, while 56 goes to 55.
    const int count = int(moves * kGoneEachMove[colours.size()]) + random.Below(4);
    return count < kRoundFrom ? count : (count + 2) / 5 * 5;
}

// --- Gifts ---

// Stone needs blasts, on hard levels out of boxes; a board for relief is fun with them. Later on, time
// itself is a gift.
void LevelDrawing::AddGifts() {
    constexpr int kPuffersFrom = 101, kHourglassesFrom = 121, kAnyBlastFrom = 141, kFizzFrom = 2001;
    bool hasStone = false;
    for (int cell = 0; cell < board.Size(); ++cell) hasStone = hasStone || IsStone(cell);
    if (hasStone && plan.id < LevelPlan::kSwappedBombsFrom) {
        GiveBlastsForStone();
    } else if (hasStone || plan.isRelief) {
        // In the order in which levels get to know them, as known cuts the list: level 120 chooses
        // among the first four.
        const int kinds[] = {kBomb, kRowBlast, kColumnBlast, kPuffer, kAnyBlast};
        const int known = plan.id >= kAnyBlastFrom ? 5 : plan.id >= kPuffersFrom ? 4 : 3;
        Give(kinds[random.Below(known)], hasStone ? 4 : 2, hasStone ? 8 : 4);
    }
    // Stars and fizz would write the same two fields, so only one of them can be mixed in.
    if (IsAbout(LevelIdea::kLuckyStars))
        MixIn(kLuckyStar, 25);
    else if (plan.id >= kFizzFrom && plan.isRelief && !plan.isTimed && !plan.isFirstMeeting)
        MixIn(kFizz, 40);
    if (plan.id >= kHourglassesFrom && plan.isTimed) Give(kHourglass, 2, 4);
    if (IsAbout(LevelIdea::kPresents)) AddPresents();
    if (std::count(tokens.begin(), tokens.end(), kRiddleShell)) {
        fields.Set("random_tokens", "6");
        fields.Set("random_tokens_list", "8,67,68,19,52,52,");
    }
}

void LevelDrawing::MixIn(int token, int percent) {
    fields.Set("extra_token_id", std::to_string(token));
    fields.Set("extra_token_val", std::to_string(percent));
}

void LevelDrawing::Give(int token, int few, int many) {
    for (const int cell : ChooseCells(few, many)) PutGift(token, cell);
}

void LevelDrawing::PutGift(int token, int cell) {
    tokens[cell] = token;
    // Keeps other things off the gift. On hard levels that count moves, a box goes over it.
    isTaken[cell] = true;
    if (plan.isHard && !plan.isTimed) covers[cell] = kBox;
}

// One in each column that has stone, as near as there is room.
void LevelDrawing::GiveBlastsForStone() {
    for (int x = 0; x < board.width; ++x) {
        // The height is more than any distance in a column, so the first free cell is always
        // taken, and later ones only if they are nearer. Cells of a column are a width apart: on a
        // board 9 wide, cells 4 and 31 are 27 / 9 = 3 rows apart. A column without a free cell
        // goes without.
        int nearest = board.height, chosen = -1;
        for (int stone = x; stone < board.Size(); stone += board.width)
            for (int cell = x; IsStone(stone) && cell < board.Size(); cell += board.width)
                if (const int distance = std::abs(cell - stone) / board.width;
                    distance < nearest && IsFree(cell, kForToken))
                    nearest = distance, chosen = cell;
        if (chosen >= 0) PutGift(kColumnBlast, chosen);
    }
}

// --- The record ---

LevelDesign LevelDrawing::MakeDesign(int turns) {
    // An empty list leaves no key in the record.
    const auto setList = [&](const char* key, const std::string& list) {
        if (!list.empty()) fields.Set(key, list);
    };
    for (size_t i = 0; i < goals.size(); ++i) {
        const std::string key = "task" + std::to_string(i + 1);
        fields.Set(key, std::to_string(goals[i].count));
        fields.Set(key + "_id", std::to_string(goals[i].id));
    }
    if (plan.isTimed) fields.Set("time_level", "1");
    fields.Set("turns", std::to_string(turns));
    fields.Set("coins", std::to_string(Coins(turns)));
    fields.Set("play_tokens", std::to_string(colours.size()));
    // ReadPalette counts up from 1 when there is no list. Colours 1, 2, 4 would come back as 1, 2,
    // 3, so they need one.
    bool isUsual = true;
    for (size_t i = 0; i < colours.size(); ++i) isUsual = isUsual && colours[i] == int(i) + 1;
    if (!isUsual) fields.Set("play_tokens_list", Join(colours));
    setList("plates", JoinCells(plates, 0));
    setList("holders", JoinCells(covers, 0));
    // Here -1 stands for none, not 0 as in the lists above, so a cloud with the number 0 is
    // written too.
    setList("cloud_nodes", JoinCells(clouds, -1));
    setList("exits", Join(exits));
    setList("teleports", Join(teleports));
    setList("drop_nodes", Join(dropCells));
    setList("transform_nodes", Join(swirls));
    setList("bars_nodes", Join(bars));
    setList("cards", Join(cards));
    setList("objects", Join(objects));
    if (!cards.empty()) fields.Set("card_id", std::to_string(kPictureGoal));

    LevelDesign level;
    level.id = plan.id;
    level.width = board.width;
    level.height = board.height;
    // Open cells are still kAnyColour here; LevelDesign::MakeRecord chooses their colours.
    level.tokens = tokens;
    level.fields = fields;
    return level;
}

// More for long and for hard levels.
int LevelDrawing::Coins(int turns) const {
    // Three seconds count as one move. With 30 moves, a winShare of 0.5 and level 1000 it comes to
    // 40 + 30 + 30 + 10 = 110. The part for the number stops growing at level 3000, and the sum is
    // rounded down to a multiple of five.
    const int effort = std::min(plan.isTimed ? turns / 3 : turns, 40);
    const int coins = 40 + effort + int(60 * (1 - plan.winShare)) + std::min(plan.id / 100, 30);
    return coins / 5 * 5;
}
