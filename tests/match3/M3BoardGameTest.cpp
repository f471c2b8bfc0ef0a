// Whole games: the scripted first levels, and that a seed always gives the same one.
#include <gtest/gtest.h>

#include "match3/TestBoard.h"
#include "platform/Allocations.h"

namespace {

struct Step {
    int node0, node1;        // equal: tapped twice
    int check, id;           // what lies there afterwards; id -1: anything else than before
    const char* event = "";  // what the tutorial waits for
};

struct Script {
    int level;
    const char* picture;
    TestBoard::Keys keys;
    std::vector<Step> steps;
};

const Script kScripts[] = {
    {1,
     "3 5 2 1 5 4 4 3\n5 4 3 2 5 2 1 5\n3 1 3 4 2 3 5 3\n5 2 1 1 3 5 1 5\n"
     "4 5 2 3 4 3 2 3\n1 4 5 2 2 5 4 3\n4 4 3 4 2 2 1 2\n1 1 5 4 3 1 3 2\n",
     {},
     {{25, 17, 27, -1, "event_swap_combo"}, {36, 28, 35, -1, "event_swap_combo"}}},
    {2,
     "3 2 1 2 . 5 2 5\n4 5 4 1 . 3 5 2\n2 4 1 3 . 3 2 1\n1 1 2 1 . 4 3 1\n3 2 3 4 . 3 4 3\n"
     "5 3 3 2 . 1 3 2\n2 5 4 2 . 5 3 2\n",
     {},
     {{26, 18, 26, 8, "event_swap_combo"},
      {34, 26, 42, -1, "event_map_blast"},
      {38, 39, 54, 8, "event_swap_combo"},
      {54, 54, 54, -1, "event_map_blast"}}},
    {3,
     "5 3 4 2 2 4 4 2\n2 3 2 1 1 2 4 1\n5 4 2 1 1 4 2 1\n4 3 12 3 5 3 1 5\n"
     "1 4 4 2 2 1 4 3\n2 3 2 2 3 5 1 3\n1 3 2 3 4 5 4 4\n1 5 5 1 3 4 4 3\n",
     {},
     {{27, 26, 27, -1, "event_prism"}}},
    {6,
     "5 3 4 2 2 4 4 2 2 3 2\n1 1 2 4 1 5 1 4 2 1 1\n4 4 1 4 1 1 2 3 5 3 1\n1 1 4 1 52 52 52 2 2 1 4\n"
     "3 2 3 2 2 3 5 1 3 1 3\n2 3 4 5 4 3 1 5 5 2 3\n4 4 3 1 5 4 5 1 4 3 4\n1 2 1 4 3 2 5 4 2 5 3\n",
     {},
     {{28, 17, 37, -1, "event_swap_combo"}}},
    {11,
     "4 3 1 5 5 1 3\n4 4 3 2 1 1 5\n3 5 1 1 4 3 3\n1 2 1 1 4 3 2\n"
     "5 4 2 5 3 1 2\n2 3 3 5 5 4 4\n3 1 4 4 5 2 4\n2 1 1 5 3 3 1\n",
     {{"holders", "17,34,24,34,"}},
     {{10, 11, 17, 1, "event_swap_combo"}}},
    {41,
     "1 3 1 4 1 1 3 1 2 5 4 5\n4 5 2 3 5 1 1 2 1 4 2 3\n1 4 5 5 54 54 54 54 4 1 1 5\n"
     "5 1 4 2 54 2 2 54 1 4 3 3\n3 2 5 5 54 2 4 54 3 1 2 5\n5 3 2 4 54 3 2 54 4 5 5 2\n"
     "5 1 3 3 54 54 54 54 5 4 4 5\n4 2 4 5 1 1 5 3 5 2 2 5\n5 1 3 4 2 1 2 4 4 1 5 1\n",
     {},
     {{7, 19, 19, 8, "event_swap_combo"}, {19, 19, 31, -1, "event_map_blast"}}},
};

void Play(TestBoard& test, const Step& step) {
    if (step.node0 != step.node1) {
        EXPECT_TRUE(test.board.SwapTokens(step.node0, step.node1));
    } else {
        test.board.Tap(step.node0);
        test.Run(0.2);
        test.board.Tap(step.node0);
    }
}

}  // namespace

TEST(M3BoardGame, TheTutorialNeverGetsStuck) {
    for (const Script& script : kScripts) {
        for (uint64_t seed = 0; seed < 100; ++seed) {
            TestBoard test(script.picture, script.keys, seed);
            const M3Token* chained = test.board.GetToken(17);
            for (const Step& step : script.steps) {
                SCOPED_TRACE("level " + std::to_string(script.level) + ", cell " +
                             std::to_string(step.node0) + ", seed " + std::to_string(seed));
                test.tutorial = {true, true, step.node0, step.node1};
                test.events.clear();
                const M3Token* before = test.board.GetToken(step.check);
                const uint32_t stamp = before ? before->move_code : 0;
                Play(test, step);
                ASSERT_TRUE(test.Settle());
                ASSERT_GT(test.Count(test.events, step.event), 0);
                if (step.id >= 0)
                    ASSERT_EQ(test.Id(step.check), step.id) << test.Picture();
                else
                    ASSERT_NE(test.board.GetToken(step.check)->move_code, stamp);
            }
            if (script.level == 11) {
                EXPECT_EQ(test.board.GetToken(17), chained) << "a chained token is freed and stays";
                EXPECT_EQ(test.HolderId(17) + test.HolderId(24), 0);
            }
        }
    }
}

TEST(M3BoardGame, ASeedReplaysTheGame) {
    const auto play = [](uint64_t seed) {
        TestBoard test("0 0 0 40 0 0\n0 0 33 0 0 0\n0 72 0 0 66 0\n0 0 0 0 0 0\n0 0 0 0 0 0\n", {}, seed);
        std::string game;
        for (int i = 0; i < 60 * 120; ++i) {
            test.board.Tick(TestBoard::kStep);
            EXPECT_TRUE(test.IsSound());
            if (!test.board.bHelpInProgress) continue;
            game += test.Picture();
            test.board.SwapTokens(test.board.lHelpNode1, test.board.lHelpNode0);
        }
        return game;
    };
    const std::string first = play(5);
    EXPECT_GT(first.size(), 600u);
    EXPECT_EQ(first, play(5));
    EXPECT_NE(first, play(6));
}

TEST(M3BoardGame, AFrameAtRestAllocatesNothing) {
    if (!CountsAllocations()) GTEST_SKIP();
    TestBoard test("2 3 1 4\n1 1 2 5\n3 4 5 3\n");
    test.Run(4);
    ASSERT_TRUE(test.board.bHelpInProgress);
    const auto rest = [&] {
        test.Run(1);
        for (int i = 0; i < 100; ++i) test.board.TestSwapNodesComboX(2, 6);
    };
    EXPECT_EQ(AllocationsIn(rest), 0);
}
