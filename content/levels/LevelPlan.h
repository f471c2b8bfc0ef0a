// What a generated level is about, before anything is drawn: chapters of twenty levels, each with two things
// of its own, and waves of ever harder levels with relief after each.
#pragma once

#include <vector>

#include "levels/LevelIdeas.h"

struct LevelPlan {
    static constexpr int kColour = -1;
    static constexpr int kSwappedBombsFrom = 101;  // until then it is enough to tap them where they lie

    explicit LevelPlan(int id);
    // Where everything together is no fun, the level goes without its second goal and obstacles, or without
    // its idea, too.
    void Simplify(bool isPlain);
    int MovesMin() const { return isFirstMeeting ? 12 : 18; }  // that the level gives

    int id;
    int chapter;                      // from 0
    std::vector<int> goals;           // one or two: places in LevelThing::kAll, or kColour
    std::vector<int> obstacles;       // things that no goal asks for
    const LevelIdea* idea = nullptr;  // what the board is built around, if anything
    int lock = 0;                     // the thing that closes ways and rooms, where the idea wants one
    bool isFirstMeeting = false;      // with something new: nothing else distracts from it
    bool isTimed = false;
    bool isHard = false, isRelief = false;
    std::vector<int> colours;  // ids
    // Join them when the level would be too easy
    int spareColour = 0;
    int spareGoal = kColour;
    double winShare;  // how many games out of all a casual player should win
};
