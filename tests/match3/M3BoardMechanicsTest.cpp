#include <gtest/gtest.h>

#include "match3/TestBoard.h"

namespace {

// Spends a turn without moving anything else: a glove's work is done by hand, a bonus in a corner is tapped.
void SpendTurn(TestBoard& test, int bonus) {
    test.board.Tap(bonus);
    test.Run(0.1);
    test.board.Tap(bonus);
    ASSERT_TRUE(test.Settle());
}

}  // namespace

TEST(M3BoardRefill, ALongFallGathersSpeed) {
    std::string picture = "1\n";
    for (int i = 0; i < 7; ++i) picture += "0\n";
    TestBoard test(picture);
    const M3Token* token = test.board.GetToken(0);
    int frames = 0;
    for (; token->node != 7 || token->bDropMode; ++frames) test.board.Tick(0.001);
    // 0.1, 0.0806, 0.0625, 0.0470, 0.0350, 0.0276 and 0.025 seconds
    EXPECT_NEAR(frames, 378, 7);
    EXPECT_TRUE(token->bJumpAnim);
}

TEST(M3BoardRefill, TokensReachEveryCellAroundHolesAndBars) {
    const struct {
        const char* what;
        const char* picture;
        TestBoard::Keys keys;
        int emptyCell;  // -1: none
    } cases[] = {
        {"under a hole", "0 0 0\n0 . 0\n0 0 0\n", {}, -1},
        {"under a bar", "0 0 0\n0 0 0\n0 0 0\n", {{"bars_nodes", "4,0,1,"}}, -1},
        {"walled in", "0 0 0\n0 0 0\n0 0 0\n", {{"bars_nodes", "4,1,1,5,1,0,"}}, 4},
        {"under stone in a shaft", "0\n54\n0\n", {}, 2},
        {"drop cell", "0\n54\n0\n", {{"drop_nodes", "2,"}}, -1},
        {"teleport", "0 54\n0 0\n", {{"teleports", "1,3,0,"}, {"bars_nodes", "3,1,0,"}}, -1},
    };
    for (const auto& c : cases) {
        TestBoard test(c.picture, c.keys);
        ASSERT_TRUE(test.Settle()) << c.what;
        for (size_t i = 0; i < test.board.map_config.size(); ++i)
            EXPECT_EQ(test.Id(int(i)) == 0, !test.board.map_config[i].bUsed || int(i) == c.emptyCell)
                << c.what << "\n"
                << test.Picture();
    }
}

TEST(M3BoardRefill, AChestFallsToItsExit) {
    TestBoard test("50 2\n1 3\n4 5\n", {{"exits", "4,"}, {"task1_id", "50"}, {"task1", "1"}});
    test.board.CollapseToken(2);
    test.board.CollapseToken(4);
    ASSERT_TRUE(test.Settle());
    EXPECT_EQ(test.board.lLevelTask1Num, 1);
    EXPECT_TRUE(test.board.bLevelComplete);
}

TEST(M3BoardTurns, GrassSpreadsAfterATurnWithoutLosses) {
    TestBoard test("8 . 40 1 2\n54 54 54 54 54\n");
    const auto grass = [&] {
        return std::count_if(test.board.TokensList.begin(), test.board.TokensList.end(),
                             [](const auto& token) { return token->bGrass; });
    };
    SpendTurn(test, 0);
    EXPECT_EQ(grass(), 2);
    EXPECT_EQ(test.Id(3), 40);
    test.Put(0, 9);  // its blast reaches the grass
    SpendTurn(test, 0);
    EXPECT_EQ(grass(), 1);
}

TEST(M3BoardTurns, LivingThingsMoveOncePerTurn) {
    TestBoard test(
        "8 1 2 3\n"
        "54 2 1 1\n"
        "54 36 3 2\n"
        "54 1 2 33\n");
    SpendTurn(test, 0);
    const auto row = [&](int id) {
        for (size_t i = 0; i < test.board.map_config.size(); ++i)
            if (test.Id(int(i)) == id) return test.board.map_config[i].node_y;
        return -1;
    };
    EXPECT_EQ(row(36), 1) << test.Picture();
    EXPECT_NE(test.Id(15), 33) << test.Picture();
}

TEST(M3BoardTurns, ThrowersAndGrowingCovers) {
    TestBoard test("8 . 202 . 1\n", {{"holders", "4,63,"}});
    SpendTurn(test, 0);
    EXPECT_EQ(test.HolderId(4), 64);
    EXPECT_EQ(test.HolderId(0), 37) << "thrown at the only free token";
    EXPECT_FALSE(test.board.GetToken(0)->bStatic);
}

// A bomb for each turn goes off far away, so soon after the last one that the board never rests.
static void SpendTurnsFast(TestBoard& test, int turns, double pause) {
    for (int turn = 0; turn < turns; ++turn) {
        test.Put(0, 8);
        test.board.Tap(0);
        test.Run(0.1);
        test.board.Tap(0);
        test.Run(pause);
    }
}

TEST(M3BoardTurns, WhoPlaysFastLosesNothingOfWhatActsEachTurn) {
    const auto countAfterFourTurns = [](const char* thing, auto count) {
        TestBoard test("8 . 1 2 3\n54 . 3 " + std::string(thing) + " 5\n54 . 4 5 3\n");
        SpendTurnsFast(test, 4, 0.2);
        test.Settle();
        return std::ranges::count_if(test.board.TokensList, count);
    };
    EXPECT_EQ(countAfterFourTurns("78", [](const auto& token) { return token->id == 33; }), 4);
    EXPECT_EQ(countAfterFourTurns("202", [](const auto& token) { return token->holder != nullptr; }), 4);
}

TEST(M3BoardTurns, ATransformCellTurnsOnceForEachTurnAtAnyPace) {
    constexpr int kTurns = 4;
    for (const double pause : {0.05, 0.2, 0.7, 4.0}) {
        TestBoard test("8 . 1 2 3\n54 . 3 1 5\n54 . 4 5 3\n", {{"transform_nodes", "8,"}});
        SpendTurnsFast(test, kTurns, pause);
        test.Settle();
        EXPECT_EQ(test.Count(test.sounds, "sound/ui_window_s.mp3"), kTurns) << pause;
    }
}

// It turns between the moves, not under the hand.
TEST(M3BoardTurns, ATransformCellWaitsForTheSwapUnderWay) {
    TestBoard test("8 . 1 2 3\n54 . 3 1 5\n54 . 4 5 3\n", {{"transform_nodes", "8,"}});
    SpendTurnsFast(test, 4, 0.05);
    while (test.board.GetToken(8)->fMoveTime < 0.4) test.Run(TestBoard::kStep);  // about to arrive
    ASSERT_TRUE(test.board.SwapTokens(12, 13));
    while (test.board.bSwapInProgress) {
        EXPECT_FALSE(test.board.GetToken(8)->bCollapseMode);
        test.Run(TestBoard::kStep);
    }
    EXPECT_TRUE(test.board.GetToken(8)->bCollapseMode);
}

TEST(M3BoardTurns, CascadesOfTransformCellsDontKeepWhoPlaysFastWaiting) {
    const struct {
        const char* cells;
        int turns;
        bool isCleared;  // while the board still moves
    } cases[] = {{"8,", 2, true}, {"8,", 1, false}, {"", 2, false}};
    for (const auto& c : cases) {
        TestBoard test("8 . 1 2 3\n54 . 3 1 5\n54 . 4 5 3\n", {{"transform_nodes", c.cells}});
        SpendTurnsFast(test, c.turns, 0.05);
        for (const int node : {12, 13, 14}) test.Put(node, 2);
        test.Run(0.1);
        EXPECT_FALSE(test.board.IsAtRest());
        EXPECT_EQ(test.board.GetToken(13)->bCollapseMode, c.isCleared) << c.cells << " " << c.turns;
    }
}

TEST(M3BoardTurns, ANestKeepsPaceWithWhoPlaysFast) {
    TestBoard test("8 . 1 2 3\n54 . 3 78 5\n54 . 4 5 3\n");
    SpendTurnsFast(test, 3, 0.5);
    EXPECT_FALSE(test.board.IsAtRest());
    const auto isCrab = [](const auto& token) {
        return token->id == TOKEN_CRAB || token->lMakeTokenOnDelete == TOKEN_CRAB;
    };
    EXPECT_EQ(std::ranges::count_if(test.board.TokensList, isCrab), 3);
}

TEST(M3BoardTurns, WhoPlaysFastCatchesTheCrabBesideTheMatch) {
    TestBoard test("8 . . 4 2 3 5\n54 . . 33 1 1 2\n54 . . 5 2 3 1\n");
    test.board.Tap(0);
    test.Run(0.1);
    test.board.Tap(0);  // from now on the crab wants to walk
    ASSERT_TRUE(test.board.SwapTokens(13, 20));
    test.Run(0.7);
    EXPECT_FALSE(test.board.IsAtRest());
    EXPECT_TRUE(std::ranges::none_of(test.board.TokensList, [](const auto& token) {
        return token->id == TOKEN_CRAB && !token->bCollapseMode;
    }));
}

TEST(M3BoardTurns, AHitThrowerThrowsAtEverySecondHit) {
    TestBoard test("61 1\n54 54\n");
    test.board.Tick(TestBoard::kStep);
    for (const int expected : {1, 60}) {
        test.board.CollapseToken(0);
        ASSERT_TRUE(test.Settle());
        EXPECT_EQ(test.Id(1), expected);
        EXPECT_EQ(test.board.TokensList.size(), 4u);
    }
}

TEST(M3BoardTurns, TransformCellsChangeTheirToken) {
    TestBoard test("8 54 1\n54 54 54\n", {{"transform_nodes", "2,"}, {"plates", "2,20,"}});
    const uint32_t before = test.board.GetToken(2)->move_code;
    SpendTurn(test, 0);
    EXPECT_GT(test.board.GetToken(2)->move_code, before);
    EXPECT_NE(test.board.map_config[2].plate, nullptr);
}

TEST(M3BoardTurns, ItemsFallInUntilTheGoalIsServed) {
    TestBoard test("8 1 2 3\n54 54 54 54\n",
                   {{"item_drop_id", "50"}, {"item_drop_rule", "1"}, {"task1_id", "50"}, {"task1", "1"}});
    for (int turn = 0; turn < 3; ++turn) {
        SpendTurn(test, 0);
        test.Put(0, 8);
    }
    int chests = 0;
    for (const auto& token : test.board.TokensList) chests += token->id == 50;
    EXPECT_LE(chests, 1);
}

TEST(M3BoardTime, SecondsLastLongerForAPlayerWhoKeepsLosing) {
    const struct {
        int lost;
        double seconds;
        int left;
    } cases[] = {{0, 10.05, 10}, {1, 10.05, 10}, {2, 11.05, 10}, {21, 30.05, 10}, {100, 30.05, 10}};
    for (const auto& c : cases) {
        TestBoard test("1 2\n3 4\n", {{"time_level", "1"}});
        test.player.lLooseRow = c.lost;
        test.Run(3);
        EXPECT_EQ(test.board.lTurnsNum, 20) << "the clock waits for the first move";
        test.board.bFirstMove = true;
        test.Run(c.seconds);
        EXPECT_EQ(test.board.lTurnsNum, c.left) << c.lost;
    }
}

TEST(M3BoardTime, AFrozenBoardWaits) {
    TestBoard test("0 0\n0 0\n");
    test.board.bFrozen = true;
    test.Run(5);
    EXPECT_TRUE(test.board.TokensList.empty());
    EXPECT_EQ(test.board.fOpenWaveRadius, 0);
    test.board.bFrozen = false;
    test.Run(3.1);
    EXPECT_EQ(test.board.lLevelState, M3Board::STATE_PLAY);
    EXPECT_EQ(test.board.TokensList.size(), 4u);
}

TEST(M3BoardHints, AfterTwoSecondsAMoveIsShown) {
    TestBoard test("2 3 1 4\n1 1 2 5\n3 4 5 3\n");
    test.Run(1.9);
    EXPECT_FALSE(test.board.bHelpInProgress);
    test.Run(0.2);
    ASSERT_TRUE(test.board.bHelpInProgress);
    EXPECT_EQ(test.board.lHelpNode0, 6);
    EXPECT_EQ(test.board.lHelpNode1, 2);
    EXPECT_EQ(test.board.TokensList.back()->node, 2) << "drawn over the others";
}

TEST(M3BoardHints, ADeadBoardIsShuffledUntilThereIsAMove) {
    TestBoard test("1 2 3 4 5\n3 4 5 1 2\n5 1 2 3 4\n2 3 4 5 1\n");
    for (int i = 0; i < 60 * 60 && !test.board.bHelpInProgress; ++i) test.board.Tick(TestBoard::kStep);
    EXPECT_TRUE(test.board.bHelpInProgress);
    EXPECT_EQ(test.board.lTurnsNum, 20);
}

// What comes out of the teleport falls back to its entrance.
TEST(M3BoardRest, ABoardThatMovesForEverHasHintsAndAnEnd) {
    const char* picture =
        "2 3 1 4 . 1 2\n"
        "1 1 2 5 . 3 0\n"
        "3 4 5 3 . 54 5\n"
        ". . . . . 4 1\n";
    const TestBoard::Keys loop = {{"teleports", "0,13,26,"}};
    TestBoard test(picture, loop);
    bool isHelped = false;
    for (double time = 0; time < 60; time += TestBoard::kStep) {
        test.board.Tick(TestBoard::kStep);
        isHelped |= test.board.bHelpInProgress;
        EXPECT_FALSE(isHelped && time < 20);
    }
    EXPECT_TRUE(isHelped);
    ASSERT_TRUE(test.IsSound());

    TestBoard lost(picture, loop);
    lost.board.lTurnsNum = 0;
    lost.Run(30);
    EXPECT_EQ(lost.noTurns, 1);

    TestBoard won(picture, loop);
    won.board.lLevelTask1Num = won.board.lLevelDefaultTask1Num;
    won.board.TestLevelComplete();
    won.Run(40);
    EXPECT_GE(won.results, 1);
}

TEST(M3BoardHints, APrismIsShownOnlyWhereASwapCanSetItOff) {
    const struct {
        const char* picture;
        TestBoard::Keys keys;
        bool isShown;
    } cases[] = {
        {"12 1 54 2 3\n54 54 3 1 2\n", {}, true},
        {"12 54 1 2 3\n54 54 2 3 1\n", {}, false},
        {"12 19 1 2 3\n54 54 2 3 1\n", {}, false},
        {"12 50 1 2 3\n54 54 2 3 1\n", {}, false},
        {"12 1 54 2 3\n54 54 3 1 2\n", {{"holders", "1,34,"}}, false},
        {"12 1 54 2 3\n54 54 3 1 2\n", {{"cloud_nodes", "1,0,"}}, false},
        {"12 1 54 2 3\n54 54 3 1 2\n", {{"bars_nodes", "1,1,0,"}}, false},
    };
    for (const auto& c : cases) {
        TestBoard test(c.picture, c.keys);
        const std::string before = test.Picture();
        test.Run(2.1);
        EXPECT_EQ(test.board.bHelpInProgress, c.isShown) << c.picture;
        EXPECT_EQ(test.Picture() == before, c.isShown) << "otherwise the board is shuffled";
    }
}

TEST(M3BoardScoring, TriesLeaveNoTrace) {
    TestBoard test("2 3 1 4 5\n1 1 8 1 4\n3 4 5 3 2\n2 1 54 2 1\n", {{"holders", "0,34,"}});
    const std::string before = test.Picture();
    const auto score = [&](int from, int to) {
        const auto result = test.board.TestSwapNodesComboX(from, to);
        return std::pair(result.targets, result.value);
    };
    EXPECT_EQ(score(2, 7), std::pair(4, 3)) << "a run of four counts one less here";
    EXPECT_EQ(score(7, 12), std::pair(0, 5)) << "the cells of a small blast";
    EXPECT_EQ(score(0, 1), std::pair(0, 0)) << "chained";
    EXPECT_EQ(score(17, 16), std::pair(0, 0)) << "stone";
    EXPECT_EQ(test.Picture(), before);
    for (const auto& token : test.board.TokensList)
        EXPECT_EQ(test.board.map_config[token->node].token, token.get());
}

TEST(M3BoardScoring, CountsWhatAPatternCovers) {
    // Three reds and three plates lie around the middle; the last red is out of reach.
    TestBoard test("1 2 3 4 5 1\n3 4 5 1 2 3\n5 1 2 3 4 5\n",
                   {{"task1_id", "20"}, {"task2", "5"}, {"task2_id", "1"}, {"plates", "6,20,7,20,8,20,"}});
    std::array<double, 49> pattern;
    pattern.fill(1);
    EXPECT_EQ(test.board.GetSwapTargetsNum(7, pattern), 6);
    pattern[3 + 7 * 3] = 0;  // the cell itself, with its plate
    EXPECT_EQ(test.board.GetSwapTargetsNum(7, pattern), 5);
}
