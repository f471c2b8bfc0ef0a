// What a board can be built around: rooms with locks, hidden bonuses, presents that fall in.
#include <algorithm>
#include <stdexcept>

#include "levels/LevelDrawing.h"
#include "levels/LevelMaker.h"
#include "levels/LevelTokens.h"

// What they change may match by itself. Where that wins a level too soon, the later seeds go without.
void LevelDrawing::AddSwirls() {
    if (seed >= LevelMaker::kSeeds / 2) return;
    for (const int cell : ChooseCells(2, 4)) {
        swirls.push_back(cell);
        isTaken[cell] = true;
    }
}

// --- Locks: one thing opens the way to another ---

void LevelDrawing::Lock(int cell) {
    constexpr double kStrongFrom = 1.3;
    const LevelThing& lock = LevelThing::kAll[plan.lock];
    if (!isTaken[cell]) Put(lock, cell, lock.strong && amount >= kStrongFrom);
}

// Walls around a hoard, in the middle or on the ground.
int LevelDrawing::AddVault(const LevelThing& hoard) {
    const bool isLow = random.Below(2) == 0;
    const int width = 2 + board.width % 2 + (isLow && amount > 1 ? 2 : 0);
    const int height = amount < 0.8 || (isLow && width > 3) ? 2 : 3;
    const int left = (board.width - width) / 2;
    const int top = isLow ? Bottom(board.width / 2) + 1 - height : (board.height - height) / 2;
    const auto isInside = [&](int x, int y) {
        return x >= left && x < left + width && y >= top && y < top + height;
    };
    for (int y = top - 1; y <= top + height; ++y)
        for (int x = left - 1; x <= left + width; ++x) {
            if (isInside(x, y) && (!board.Has(x, y) || isTaken[Cell(x, y)]))
                throw std::runtime_error("no room for a vault");
            if (isInside(x, y))
                Put(hoard, Cell(x, y), false);
            else if (board.Has(x, y))
                Lock(Cell(x, y));
        }
    return width * height * hoard.habits.brings;
}

// A funnel with the exits in its neck, and the neck is closed.
int LevelDrawing::AddStrait(int chest) {
    constexpr double kFewChestsTo = 0.8, kTwoLocksFrom = 1.2;
    const int bottom = board.height - 1;
    int neck = bottom, count = 0;
    const auto isAsNarrow = [&](int y) {
        for (int x = 0; x < board.width; ++x)
            if (board.Has(x, y) != board.Has(x, bottom)) return false;
        return true;
    };
    while (isAsNarrow(neck - 1)) --neck;
    for (int x = 0; x < board.width; ++x) {
        if (!board.Has(x, bottom)) continue;
        exits.push_back(Cell(x, bottom));
        isTaken[Cell(x, bottom)] = true;
        Lock(Cell(x, neck));
        if (amount >= kTwoLocksFrom) Lock(Cell(x, neck - 1));
        if (amount <= kFewChestsTo && x != board.width / 2) continue;
        tokens[Cell(x, Top(x))] = chest;
        isTaken[Cell(x, Top(x))] = true;
        ++count;
    }
    return count;
}

// --- Hidden bonuses ---

// Something big in the middle of a cross of crates or jelly: one in the middle, or one at each side.
void LevelDrawing::AddTreasure() {
    constexpr int kPrizes[] = {kMine, kDynamite, kPrism, kTorpedo};
    struct Cover {
        int around, middle;
    };
    // No chains: a bonus is in no match that could open them.
    constexpr Cover kCovers[] = {{kBox, kThickBox}, {kJelly, kJelly}, {kThickBox, kThickestBox}};
    constexpr int kThickestFrom = 481;
    const int prize = kPrizes[random.Below(4)];
    const Cover cover = kCovers[random.Below(plan.id < kThickestFrom ? 2 : 3)];
    const bool isPair = board.width % 2 == 0 || random.Below(2) == 0;
    const int x = isPair ? 1 + random.Below(board.width / 2 - 2) : board.width / 2;
    const int y = 2 + random.Below(board.height - 4);
    for (const int middle : {x, Mirrored(x)})
        for (int dy = -1; dy <= 1; ++dy)
            for (int dx = -1; dx <= 1; ++dx) {
                if ((dx != 0 && dy != 0) || !board.Has(middle + dx, y + dy)) continue;
                const int cell = Cell(middle + dx, y + dy);
                const bool isMiddle = dx == 0 && dy == 0;
                covers[cell] = isMiddle ? cover.middle : cover.around;
                if (isMiddle) tokens[cell] = prize;
                isTaken[cell] = true;
            }
}

// A row of bombs near the ground, between two blasts for whole columns.
void LevelDrawing::AddGunpowder() {
    constexpr int kLengthMin = 5, kLengthMax = 7;
    for (int y = board.height - 1; y >= board.height / 2; --y) {
        int left = board.width / 2;
        while (left > 0 && board.Has(left - 1, y) && board.Has(Mirrored(left - 1), y) &&
               !isTaken[Cell(left - 1, y)])
            --left;
        left = std::max(left, (board.width - kLengthMax + 1) / 2);
        if (Mirrored(left) - left + 1 < kLengthMin) continue;
        for (int x = left; x <= Mirrored(left); ++x) {
            tokens[Cell(x, y)] = x == left || x == Mirrored(left) ? kColumnBlast : kBomb;
            isTaken[Cell(x, y)] = true;
        }
        return;
    }
    throw std::runtime_error("no room for gunpowder");
}

// --- What falls in during play ---

// A few lie there, the others come one by one. Gold is never asked for beyond what lies there: more of it
// only makes up for what is hard to reach.
int LevelDrawing::AddArrivals(const LevelThing& thing) {
    constexpr double kManyFrom = 1.3;
    const int pace = thing.layer == LevelThing::kChest ? 3 : amount < kManyFrom ? 2 : 1;  // moves for each
    const int here = AddThing(thing, thing.id == kGold ? 1 : 0.5);
    fields.Set("item_drop_id", std::to_string(thing.id));
    fields.Set("item_drop_rule", std::to_string(pace));
    if (thing.id == kGold) return here;
    // With a third to spare even in the shortest game
    return here + std::clamp(int(thing.many * amount * 0.6), 1, plan.MovesMin() / pace * 2 / 3);
}

void LevelDrawing::AddPresents() {
    constexpr int kPace = 5;
    const int present = plan.isTimed ? int(kHourglass) : plan.idea->present;
    fields.Set("item_drop_id", std::to_string(present));
    fields.Set("item_drop_rule", std::to_string(kPace));
}
