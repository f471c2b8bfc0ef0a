// Everything that the generator lays on boards, as a table: a new thing is a new line here.
#pragma once

struct LevelThing {
    enum Layer { kToken, kCover, kPlate, kCloud, kPicture, kChest, kObject };
    enum Hold { kLoose, kHeld, kForever };  // falls; stays until it is broken; never leaves

    struct Habits {
        bool isLow = false;       // lies in the lower half
        bool needsMoves = false;  // acts after moves only, so never on the clock
        Hold hold = kLoose;       // nothing falls through what doesn't fall itself
        int brings = 1;           // how many of the goal's things come from each
        bool mustMatch = false;   // a cover that opens with its token only
    };

    const char* name;
    int from;  // the first generated level that may have it
    Layer layer;
    int id, strong;  // strong: with one layer more, 0 for none
    int goal;        // what a goal on it counts
    int few, many;   // on a board
    Habits habits;

    // It can close a room. A narrow way needs something that a match beside it opens: no chains.
    bool IsLock(bool isNarrow) const {
        const bool isLock =
            habits.hold == kHeld && !habits.needsMoves && (layer == kToken || layer == kCover);
        return isLock && !(isNarrow && habits.mustMatch);
    }
    // It has its part in a level whose goals don't ask for it. Nobody brings down chests for nothing.
    bool IsObstacle() const { return layer != kChest; }

    static const LevelThing kAll[];
    static const int kCount;
};

inline constexpr LevelThing LevelThing::kAll[] = {
    {"plates", 31, kPlate, 20, 21, 20, 16, 40, {}},
    {"gold", 31, kToken, 19, 15, 19, 8, 20, {}},
    {"sand", 31, kToken, 52, 53, 52, 8, 22, {.isLow = true, .hold = kHeld}},
    {"chains", 31, kCover, 34, 0, 34, 8, 20, {.hold = kHeld, .mustMatch = true}},
    {"boxes", 31, kCover, 27, 30, 27, 8, 20, {.hold = kHeld}},
    {"jelly", 31, kCover, 37, 0, 37, 10, 24, {}},
    {"chests", 31, kChest, 50, 0, 50, 2, 5, {}},
    {"crabs", 31, kToken, 33, 0, 33, 5, 10, {.needsMoves = true}},
    {"clouds", 31, kCloud, 0, 1, 101, 8, 20, {}},
    {"pictures", 31, kPicture, 20, 21, 58, 1, 4, {}},
    {"fish", 31, kToken, 36, 0, 36, 4, 8, {.isLow = true, .needsMoves = true}},
    {"seaweed", 31, kToken, 40, 0, 40, 4, 10, {.isLow = true, .needsMoves = true, .hold = kHeld}},
    {"corals", 31, kPlate, 22, 0, 22, 10, 24, {}},
    // Each of these opens a chapter of its own
    {"stone", 42, kToken, 54, 55, 54, 4, 9, {.hold = kHeld}},
    {"bubbles", 61, kCover, 62, 0, 62, 6, 14, {.isLow = true, .needsMoves = true}},
    {"riddle shells", 81, kToken, 65, 0, 65, 5, 12, {}},
    {"pearls", 121, kToken, 61, 0, 60, 2, 4, {.hold = kForever, .brings = 4}},
    {"barnacles", 181, kCover, 63, 64, 63, 6, 14, {.needsMoves = true}},
    {"buried", 261, kCover, 76, 0, 76, 10, 24, {.isLow = true, .hold = kHeld, .mustMatch = true}},
    {"squids", 361, kToken, 72, 0, 72, 3, 8, {.needsMoves = true, .hold = kHeld}},
    {"big boxes", 481, kCover, 30, 32, 27, 6, 14, {.hold = kHeld}},
    {"kraken", 661, kObject, 74, 0, 73, 1, 2, {.needsMoves = true, .hold = kForever, .brings = 8}},
    {"crab nests", 1001, kToken, 78, 0, 33, 2, 5, {.needsMoves = true, .hold = kForever, .brings = 4}},
    {"submarines", 1501, kChest, 75, 0, 75, 2, 5, {}},
    {"jewel boxes", 2601, kToken, 82, 83, 60, 5, 12, {}},
    {"cannons", 3201, kToken, 79, 0, 8, 2, 4, {.hold = kForever, .brings = 4}},
    {"speedboats", 4301, kChest, 80, 0, 80, 2, 5, {}},
    {"ghost ships", 4701, kObject, 84, 0, 34, 1, 2, {.needsMoves = true, .hold = kForever, .brings = 8}},
};
inline constexpr int LevelThing::kCount = sizeof kAll / sizeof kAll[0];
