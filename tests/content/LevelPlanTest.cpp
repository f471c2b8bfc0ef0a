// What the plans of all generated levels promise the player.
#include "levels/LevelPlan.h"

#include <gtest/gtest.h>

#include "levels/GeneratedLevels.h"
#include "levels/LevelThings.h"

namespace {

constexpr int kFirst = 42;  // the first levels after those drawn by hand

TEST(LevelPlan, HardLevelsComeInWavesWithReliefAfterEach) {
    int sinceHard = 0;
    for (int id = kFirst; id <= kLastLevel; ++id) {
        const LevelPlan plan(id);
        EXPECT_GE(plan.winShare, 0.45) << id;
        EXPECT_LE(plan.winShare, 0.75) << id;
        // Holds in both directions: relief follows each hard level and comes nowhere else. For the
        // first id this also looks at the plan of level 41.
        EXPECT_EQ(plan.isRelief, LevelPlan(id - 1).isHard) << id;
        EXPECT_TRUE(!plan.isRelief || plan.winShare > LevelPlan(id - 1).winShare + 0.1) << id;
        // Counts the levels since the last hard one. Twelve in a row may pass without one, so the
        // thirteenth has to be hard.
        sinceHard = plan.isHard ? 0 : sinceHard + 1;
        EXPECT_LE(sinceHard, 12) << id;
    }
}

TEST(LevelPlan, EverythingNewIsMetAlone) {
    const auto expectAlone = [](const LevelPlan& plan, const char* name) {
        EXPECT_TRUE(plan.isFirstMeeting) << name;
        EXPECT_EQ(plan.goals.size(), 1u) << name;
        // The name is made a std::string because comparing two char pointers would compare
        // addresses, not letters.
        EXPECT_TRUE(plan.obstacles.empty() || name == std::string("speedboats")) << name;  // need a stop
    };
    for (const LevelThing& thing : LevelThing::kAll) {
        if (thing.from < kFirst) continue;
        const LevelPlan plan(thing.from);
        expectAlone(plan, thing.name);
        EXPECT_EQ(LevelThing::kAll[plan.goals[0]].name, thing.name);
    }
    for (const LevelIdea& idea : LevelIdea::kAll) {
        if (idea.from < kFirst) continue;
        const LevelPlan plan(idea.from);
        expectAlone(plan, idea.name);
        // Compared by address: the plan has to point at the very entry of kAll.
        EXPECT_EQ(plan.idea, &idea) << idea.name;
    }
}

}  // namespace
