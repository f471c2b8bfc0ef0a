#include <gtest/gtest.h>

#include "match3/TestBoard.h"

namespace {
constexpr char kQuiet[] = "1 2 3 4\n3 4 1 2\n1 2 3 4\n";  // no swap of the first two cells does anything
}

TEST(M3BoardSwaps, AUselessSwapReturnsAndCostsNothing) {
    TestBoard test(kQuiet, {{"turns", "1"}});
    ASSERT_TRUE(test.Swap(0, 1));
    EXPECT_EQ(test.Picture(), kQuiet);
    EXPECT_EQ(test.board.lTurnsNum, 1);
    EXPECT_EQ(test.noTurns, 0);
}

TEST(M3BoardSwaps, AUselessSwapReturnsAfterTheTimeIsUp) {
    TestBoard test(kQuiet, {{"turns", "1"}, {"time_level", "1"}});
    test.board.bFirstMove = true;
    test.Run(0.9);
    ASSERT_TRUE(test.board.SwapTokens(0, 1));
    test.Run(1);
    EXPECT_EQ(test.Picture(), kQuiet);
    EXPECT_EQ(test.board.lTurnsNum, 0);
    EXPECT_EQ(test.noTurns, 1);
}

// A token that has just landed bounces, one above a gap falls: a swap takes it straight to its new cell.
TEST(M3BoardSwaps, ATokenOnTheMoveTurnsAsideWithoutAJump) {
    for (const char* picture : {"0 2 3 4\n3 4 1 2\n", "1 2 3 4\n0 4 1 2\n"}) {
        TestBoard test(picture);
        test.Run(test.board.GetToken(0) ? 0.05 : 0.2);
        const int node = test.board.GetToken(0) && !test.board.GetToken(0)->bDropMode ? 0 : 4;
        const M3Token* token = test.board.GetToken(node);
        ASSERT_TRUE(token && (token->bJumpAnim || token->bDropMode)) << picture;
        ASSERT_TRUE(test.board.SwapTokens(node, node + 1));
        for (int frame = 0; frame < 11; ++frame) {
            const CVector before = token->vPos;
            test.Run(TestBoard::kStep);
            EXPECT_NEAR(token->vPos.x - before.x, test.board.node_size / 12.0, 1) << picture << frame;
            EXPECT_LT(std::abs(token->vPos.y - before.y), test.board.node_size / 8.0) << picture << frame;
        }
    }
}

TEST(M3BoardSwaps, ADoubleTapDuringAUselessSwapWinsNoTurn) {
    TestBoard test("1 2 3 4\n3 4 1 2\n1 2 3 8\n", {{"turns", "1"}});
    test.Run(0.1);
    ASSERT_TRUE(test.board.SwapTokens(0, 1));
    test.board.Tap(11);
    test.Run(0.05);
    test.board.Tap(11);
    EXPECT_EQ(test.board.lTurnsNum, 0);
    ASSERT_TRUE(test.Settle());
    EXPECT_EQ(test.Id(0), 1);
    EXPECT_EQ(test.board.lTurnsNum, 0);
}

TEST(M3BoardSwaps, WhatIsHeldInPlaceStays) {
    const struct {
        const char* what;
        TestBoard::Keys keys;
        const char* picture;
    } cases[] = {
        {"a chained token", {{"holders", "0,34,"}}, "1 2\n3 4\n"},
        {"a cloud", {{"cloud_nodes", "1,0,"}}, "1 2\n3 4\n"},
        {"stone", {}, "54 2\n3 4\n"},
        {"a hole", {}, "1 .\n3 4\n"},
        {"an object", {{"objects", "0,74,"}}, "0 0\n3 4\n"},
        {"no turns left", {{"turns", "0"}}, "1 2\n3 4\n"},
    };
    for (const auto& c : cases) EXPECT_FALSE(TestBoard(c.picture, c.keys).board.SwapTokens(0, 1)) << c.what;
}

TEST(M3BoardSwaps, BarsStopTheHandAndTheFall) {
    TestBoard test(kQuiet, {{"bars_nodes", "1,1,0,"}});
    test.board.Press(0);
    test.board.DragTo(1);
    EXPECT_FALSE(test.board.bSwapInProgress);
    test.board.Press(1);
    test.board.DragTo(2);
    EXPECT_TRUE(test.board.bSwapInProgress);
}

TEST(M3BoardSwaps, TheTutorialAllowsOnePair) {
    TestBoard test(kQuiet);
    test.tutorial = {
        .bTutorial = true, .bTutorialControlLock = true, .lTutorialNode0 = 4, .lTutorialNode1 = 5};
    EXPECT_FALSE(test.board.SwapTokens(0, 1));
    EXPECT_TRUE(test.board.SwapTokens(5, 4));
}

TEST(M3BoardSwaps, TheGloveKeepsTheSwapAndTheTurn) {
    TestBoard test(kQuiet);
    test.player.BonusNum[M3_BONUS_6] = 1;
    test.player.lSelectedBonus = M3_BONUS_6;
    ASSERT_TRUE(test.Swap(0, 1));
    EXPECT_EQ(test.Id(0), 2);
    EXPECT_EQ(test.board.lTurnsNum, 20);
    EXPECT_EQ(test.player.BonusNum[M3_BONUS_6], 0);
    EXPECT_EQ(test.player.lSelectedBonus, -1);
}

TEST(M3BoardSwaps, ALineSwapTokenSlidesToTheEdgeForOneTurn) {
    TestBoard test("80 2 3 4\n3 4 1 2\n");
    ASSERT_TRUE(test.Swap(0, 1));
    EXPECT_EQ(test.Picture(), "2 3 4 80\n3 4 1 2\n");
    EXPECT_EQ(test.board.lTurnsNum, 19);
}

TEST(M3BoardSwaps, ALineSwapTokenStopsBeforeAnother) {
    TestBoard test("80 1 2 80 3 80\n1 2 3 1 2 3\n2 3 1 2 3 1\n");
    ASSERT_TRUE(test.Swap(3, 4));
    EXPECT_EQ(test.Picture(), "80 1 2 3 80 80\n1 2 3 1 2 3\n2 3 1 2 3 1\n");
    ASSERT_TRUE(test.Swap(4, 5)) << "two that are pushed past each other";
    EXPECT_EQ(test.Picture(), "80 80 1 2 3 80\n1 2 3 1 2 3\n2 3 1 2 3 1\n");
}

TEST(M3BoardSwaps, ATapSelectsAndASecondOneSwaps) {
    TestBoard test(kQuiet);
    test.board.Tap(0);
    EXPECT_EQ(test.board.lSelectedNode, 0);
    test.board.Tap(5);  // no neighbour: the selection moves on
    EXPECT_EQ(test.board.lSelectedNode, 5);
    test.board.Tap(1);
    EXPECT_EQ(test.board.lSelectedNode, -1);
    EXPECT_TRUE(test.board.bSwapInProgress);
}
