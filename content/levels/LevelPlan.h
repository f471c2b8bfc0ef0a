// What a generated level is about, before anything is drawn: chapters of twenty levels, each with two things
// of its own, and a rhythm of harder levels and relief inside.
#pragma once

#include <vector>

struct LevelPlan {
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
    double winShare;           // how many games out of all an automatic player should win

    static constexpr int kColour = -1;
};
