// What a board can be built around, besides the things that lie on it, as a table: a new idea is a new line
// here and a function of LevelDrawing.
#pragma once

struct LevelIdea {
    enum Kind {
        kFloors,      // what leaves the upper floor comes out on the lower one
        kWalls,       // between columns, with doors
        kSwirls,      // cells that change their colour
        kShelves,     // tokens fall past them and slide in below
        kArrivals,    // what is asked for falls in during play
        kPresents,    // something helpful falls in now and then
        kLuckyStars,  // some of the new tokens bring a move
        kTreasure,    // big bonuses in crates or jelly
        kStrait,      // the only way out is narrow, and closed
        kPipes,       // the bottom of one column leads into the middle of another
        kVault,       // walls around a hoard
        kCellar,      // a lower floor with one or two ways in
        kGunpowder,   // bombs side by side: one sets off all
    };
    enum Goal { kAnyGoal, kChestGoal, kLooseGoal, kHoardGoal };

    const char* name;
    int from;  // the first generated level that may have it
    Kind kind;
    Goal goal;        // what it needs for its first goal
    bool isLock;      // one thing opens the way to another: for hard levels
    bool isOnClock;   // whether there as well
    int present = 0;  // the token that falls in

    static const LevelIdea kAll[];
};

inline constexpr LevelIdea LevelIdea::kAll[] = {
    {"floors", 31, kFloors, kAnyGoal, false, true},
    {"walls", 31, kWalls, kAnyGoal, false, true},
    {"swirls", 31, kSwirls, kAnyGoal, false, true},
    // Each of these opens a chapter of its own
    {"shelves", 101, kShelves, kAnyGoal, false, true},
    {"arrivals", 141, kArrivals, kLooseGoal, false, false},
    {"treasure", 161, kTreasure, kAnyGoal, true, true},
    {"strait", 221, kStrait, kChestGoal, true, false},
    {"pipes", 301, kPipes, kAnyGoal, false, true},
    {"vault", 421, kVault, kHoardGoal, true, false},
    {"cellar", 561, kCellar, kChestGoal, true, false},
    {"gunpowder", 781, kGunpowder, kAnyGoal, false, true},
    {"bombs fall in", 901, kPresents, kAnyGoal, false, true, 77},
    {"puffers fall in", 2201, kPresents, kAnyGoal, false, true, 66},
    {"prisms fall in", 4101, kPresents, kAnyGoal, false, true, 12},
    {"lucky stars", 4501, kLuckyStars, kAnyGoal, false, true, 81},
    {"torpedoes fall in", 4901, kPresents, kAnyGoal, false, true, 11},
};
