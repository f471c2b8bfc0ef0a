// Everything that the generator lays on boards, as a table: a new thing is a new line here.
#pragma once

struct LevelThing {
    enum Layer { kToken, kCover, kPlate, kCloud, kPicture, kChest };
    enum Place { kAnywhere, kLow };

    const char* name;
    int from;  // the first generated level that may have it
    Layer layer;
    int id, strong;  // strong: with one layer more, 0 for none
    int goal;        // what a goal on it counts
    int few, many;   // on a board
    Place place;
    bool needsMoves;  // acts after moves only, so never on the clock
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
    {"stone", 42, LevelThing::kToken, 54, 55, 54, 4, 9, LevelThing::kAnywhere, false},
};
inline constexpr int kLevelThingsNum = sizeof kLevelThings / sizeof kLevelThings[0];
