// What a generated level is about, before anything is drawn: chapters of twenty levels, each with two things
// of its own, and a rhythm of harder levels and relief inside.
#pragma once

#include <vector>

struct LevelPlan {
    static constexpr int kColour = -1;
    enum Structure { kPlain, kTeleports, kBars, kSwirls };

    explicit LevelPlan(int id);

    int id;
    int chapter;                 // from 0
    std::vector<int> goals;      // one or two: numbers of kLevelThings, or kColour
    std::vector<int> obstacles;  // things that no goal asks for
    Structure structure = kPlain;
    bool isTimed = false;
    bool isHard = false, isRelief = false;
    std::vector<int> colours;  // ids
    // Join them when the level would be too easy
    int spareColour = 0;
    int spareGoal = kColour;
    double winShare;  // how many games out of all an automatic player should win
};
