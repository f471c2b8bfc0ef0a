// Everything that the generator lays on boards, as a table: a new thing is a new line here.
#pragma once

struct LevelThing {
    enum Layer { kToken, kCover, kPlate, kCloud, kPicture, kChest, kObject };
    enum Place { kAnywhere, kLow };

    const char* name;
    int from;  // the first generated level that may have it
    Layer layer;
    int id, strong;  // strong: with one layer more, 0 for none
    int goal;        // what a goal on it counts
    int few, many;   // on a board
    Place place;
    bool needsMoves;  // acts after moves only, so never on the clock
    int brings = 1;   // how many of the goal's things come from each
};

inline constexpr LevelThing kLevelThings[] = {
    {"plates", 13, LevelThing::kPlate, 20, 21, 20, 16, 40, LevelThing::kAnywhere, false},
    {"gold", 13, LevelThing::kToken, 19, 15, 19, 8, 20, LevelThing::kAnywhere, false},
    {"sand", 13, LevelThing::kToken, 52, 53, 52, 8, 22, LevelThing::kLow, false},
    {"chains", 13, LevelThing::kCover, 34, 0, 34, 8, 20, LevelThing::kAnywhere, false},
    {"boxes", 13, LevelThing::kCover, 27, 30, 27, 8, 20, LevelThing::kAnywhere, false},
    {"jelly", 13, LevelThing::kCover, 37, 0, 37, 10, 24, LevelThing::kAnywhere, false},
    {"chests", 13, LevelThing::kChest, 50, 0, 50, 2, 5, LevelThing::kAnywhere, false},
    {"crabs", 13, LevelThing::kToken, 33, 0, 33, 5, 10, LevelThing::kAnywhere, true},
    {"clouds", 13, LevelThing::kCloud, 0, 1, 101, 8, 20, LevelThing::kAnywhere, false},
    {"pictures", 13, LevelThing::kPicture, 20, 21, 58, 1, 4, LevelThing::kAnywhere, false},
    {"fish", 13, LevelThing::kToken, 36, 0, 36, 4, 8, LevelThing::kLow, true},
    {"seaweed", 13, LevelThing::kToken, 40, 0, 40, 4, 10, LevelThing::kLow, true},
    {"corals", 13, LevelThing::kPlate, 22, 0, 22, 10, 24, LevelThing::kAnywhere, false},
    // Each of these opens a chapter of its own
    {"stone", 42, LevelThing::kToken, 54, 55, 54, 4, 9, LevelThing::kAnywhere, false},
    {"bubbles", 61, LevelThing::kCover, 62, 0, 62, 6, 14, LevelThing::kLow, true},
    {"riddle shells", 81, LevelThing::kToken, 65, 0, 65, 5, 12, LevelThing::kAnywhere, false},
    {"pearls", 121, LevelThing::kToken, 61, 0, 60, 2, 4, LevelThing::kAnywhere, false, 4},
    {"barnacles", 181, LevelThing::kCover, 63, 64, 63, 6, 14, LevelThing::kAnywhere, true},
    {"buried", 261, LevelThing::kCover, 76, 0, 76, 10, 24, LevelThing::kLow, false},
    {"squids", 361, LevelThing::kToken, 72, 0, 72, 3, 8, LevelThing::kAnywhere, true},
    {"big boxes", 481, LevelThing::kCover, 30, 32, 27, 6, 14, LevelThing::kAnywhere, false},
    {"kraken", 661, LevelThing::kObject, 74, 0, 73, 1, 2, LevelThing::kAnywhere, true, 8},
    {"crab nests", 1001, LevelThing::kToken, 78, 0, 33, 2, 5, LevelThing::kAnywhere, true, 4},
    {"submarines", 1501, LevelThing::kChest, 75, 0, 75, 2, 5, LevelThing::kAnywhere, false},
};
inline constexpr int kLevelThingsNum = sizeof kLevelThings / sizeof kLevelThings[0];
