/*
 * Hits cells, directly or through swaps, tools, sparks and timers, and checks what is left of them
 * and how goals and turns are counted. A hit works from the outside in, so a cover or a crust goes
 * and the token stays. Goals are counted at the moment of the hit and can win the level at once,
 * while a loss is reported only when the board has come to rest. Tests about winning and losing
 * therefore let time pass in measured steps.
 */
#include <gtest/gtest.h>

#include "match3/TestBoard.h"

TEST(M3BoardCollapse, WhatAHitDoes) {
    using Hit = M3Board::Hit;
    // A holder of 0 means no cover. Layers show as a change of id: 15 becomes 19, 55 becomes 54,
    // and the box 30 becomes 27.
    const struct {
        const char* what;
        int id, holder;
        Hit hit;
        bool collapses;
        int idAfter, holderAfter;
    } cases[] = {
        {"a colour goes", 1, 0, {}, true, 1, 0},
        {"a crust breaks", 15, 0, {}, false, 19, 0},
        {"stone laughs at matches", 54, 0, {}, false, 54, 0},
        {"a blast breaks stone", 54, 0, {.bBlast = true}, true, 54, 0},
        {"a blast breaks a layer of stone", 55, 0, {.bBlast = true}, false, 54, 0},
        {"a prism stays", 12, 0, {.bBlast = true}, false, 12, 0},
        {"a chest stays", 50, 0, {.bBlast = true}, false, 50, 0},
        {"a chest leaves at an exit", 50, 0, {.bExit = true}, true, 50, 0},
        {"a cover takes the hit", 1, 37, {}, false, 1, 0},
        {"a box loses a layer", 1, 30, {.bBlast = true}, false, 1, 27},
        {"a thrower can't be removed", 61, 0, {.bBlast = true}, false, 61, 0},
    };
    for (const auto& c : cases) {
        TestBoard test(std::to_string(c.id) + "\n");
        if (c.holder) test.board.MakeHolder(c.holder, 0);
        test.board.CollapseToken(0, c.hit);
        // No time has passed since the hit, so a collapsing token is still in its cell and keeps
        // its id; only the flag shows that it is going.
        EXPECT_EQ(test.board.GetToken(0)->bCollapseMode, c.collapses) << c.what;
        EXPECT_EQ(test.Id(0), c.idAfter) << c.what;
        EXPECT_EQ(test.HolderId(0), c.holderAfter) << c.what;
    }
}

TEST(M3BoardCollapse, WhatABlockerSetsFreeIsWhole) {
    TestBoard test("200 54 54\n2 54 54\n");
    test.board.CollapseToken(0);
    ASSERT_EQ(test.Id(0), TOKEN_MINE);
    ASSERT_TRUE(test.Swap(0, 3)) << "it can be moved, unlike the blocker";
    EXPECT_EQ(test.Count(test.events, "event_map_blast"), 1);
    EXPECT_EQ(test.Count(test.effects, "bonus_explode"), 1);
    // The mine has moved to node 3. Node 4 beside it is stone, which a match would have left
    // alone.
    EXPECT_NE(test.Id(4), 54) << "a blast of its own size";
}

TEST(M3BoardCollapse, AChestTurnsIntoARandomTokenThatCanBeSeen) {
    // With a single id in the list the random choice is known beforehand: it has to be 3.
    TestBoard test("201\n", {{"random_tokens", "1"}, {"random_tokens_list", "3,"}});
    test.board.CollapseToken(0);
    EXPECT_EQ(test.Id(0), 3);
    EXPECT_FALSE(test.board.GetToken(0)->bDontDraw);
    EXPECT_FALSE(test.board.GetToken(0)->bCollapseMode);
}

TEST(M3BoardCollapse, CountersAndGoalsAreBookedAtOnce) {
    TestBoard test("70 19\n1 1\n", {{"task1_id", "70"}, {"task1", "1"}, {"task2_id", "19"}, {"task2", "5"}});
    test.board.CollapseToken(0);
    test.board.CollapseToken(1);
    // This second hit must not count again, or a token could be booked twice while it disappears.
    test.board.CollapseToken(1);  // collapses already
    // Token 70 adds five turns to the 20 that the board starts with.
    EXPECT_EQ(test.board.lTurnsNum, 25);
    EXPECT_EQ(test.board.lLevelTask1Num, 1);
    EXPECT_EQ(test.board.BonusUseCounter[5], 1);
    EXPECT_TRUE(test.board.bLevelComplete) << "the goal on gold was held to the one piece on the board";
    // No tick has run, so the win moves the player on within the hit itself.
    EXPECT_EQ(test.player.lCurrentLevel, 2);
}

TEST(M3BoardCollapse, CloudsAndPlatesCount) {
    // Goal 20 counts layers: plate 21 on node 0 gives two, plate 20 on node 1 gives one and 22 on
    // node 2 none, three in all.
    TestBoard test("1 2\n3 4\n", {{"plates", "0,21,1,20,2,22,"},
                                  {"task1_id", "20"},
                                  {"cloud_nodes", "0,1,"},
                                  {"task2", "1"},
                                  {"task2_id", "101"}});
    EXPECT_EQ(test.board.lLevelDefaultTask1Num, 3) << "a double plate counts twice, coral not at all";
    for (const int node : {0, 1, 2}) test.board.CollapseToken(node);
    // One layer each from nodes 0 and 1.
    EXPECT_EQ(test.board.lLevelTask1Num, 2);
    EXPECT_TRUE(test.board.map_config[0].bCloud) << "one layer is left";
    // A token that is collapsing takes no further hit, so node 0 needs time to get a new one.
    test.Run(1);
    test.board.CollapseToken(0);
    EXPECT_FALSE(test.board.map_config[0].bCloud);
    EXPECT_EQ(test.board.lLevelTask1Num, 3);
    EXPECT_TRUE(test.board.bLevelComplete);
}

TEST(M3BoardCollapse, TheLastTurnMayUncoverTheLastCard) {
    TestBoard test(
        "2 3 1\n1 1 2\n3 4 5\n",
        {{"turns", "1"}, {"plates", "3,20,"}, {"cards", "3,11,"}, {"card_id", "58"}, {"task1_id", "58"}});
    EXPECT_EQ(test.board.lLevelDefaultTask1Num, 1);
    // The swap lines up three 1s in the middle row. The match reaches the plate on node 3, and the
    // card under it comes free after the only turn is spent.
    ASSERT_TRUE(test.board.SwapTokens(2, 5));
    // Stepping stops at the win, so the next check sees whether a loss was reported before it. The
    // limit of 600 steps ends the loop if the win never comes.
    for (int i = 0; i < 600 && !test.board.bLevelComplete; ++i) test.board.Tick(TestBoard::kStep);
    EXPECT_EQ(test.noTurns, 0);
    EXPECT_EQ(test.board.lLevelTask1Num, 1);
    test.Run(10);
    EXPECT_GT(test.results, 0);
}

TEST(M3BoardCollapse, WithoutTurnsTheLevelIsLostOnceItRests) {
    TestBoard test("2 3 1 4\n1 1 2 5\n3 4 5 3\n", {{"turns", "1"}});
    ASSERT_TRUE(test.board.SwapTokens(2, 6));
    // The turn is spent, but tokens are still on the move and could yet reach the goal, so it is
    // too early for a loss.
    test.Run(0.5);
    EXPECT_EQ(test.noTurns, 0);
    test.Run(10);
    EXPECT_EQ(test.noTurns, 1);
    EXPECT_EQ(test.results, 0);
}

TEST(M3BoardCollapse, AToolThrownAtTheLastMomentMayWin) {
    TestBoard test("1 2 3 4\n3 4 19 2\n1 2 3 4\n", {{"turns", "0"}, {"task1", "1"}, {"task1_id", "19"}});
    test.player.BonusNum[M3_BONUS_1] = 1;
    test.player.lSelectedBonus = M3_BONUS_1;
    // The level has no turns from the start, and a tool needs about a fifth of a second to hit.
    // The loss has to wait until it has done so.
    test.Run(0.1);
    test.board.Tap(6);
    test.Run(1);
    EXPECT_TRUE(test.board.IsWon());
    EXPECT_EQ(test.noTurns, 0);
}

TEST(M3BoardCollapse, SparksHitTheirTargetsInTime) {
    TestBoard test("66 19 19 19\n1 2 3 4\n", {{"task1_id", "19"}, {"task1", "3"}});
    test.board.CollapseToken(0);
    ASSERT_EQ(test.board.Sparks.size(), 3u);
    // Sparks choose different targets; two on the same token would leave one of the three 19s
    // standing.
    EXPECT_NE(test.board.Sparks[0].node1, test.board.Sparks[1].node1);
    const int target = test.board.Sparks[0].node1;
    // Adding 4, the width of the board, gives the node below the target.
    EXPECT_FALSE(test.board.SwapTokens(target, target + 4)) << "it waits for its spark";
    test.Run(0.6);
    // A token counts when its spark arrives, not when it sets out: none after 0.6 seconds, all
    // three by 1.3.
    EXPECT_EQ(test.board.lLevelTask1Num, 0);
    test.Run(0.7);
    EXPECT_EQ(test.board.lLevelTask1Num, 3);
    EXPECT_TRUE(test.board.Sparks.empty());
}

TEST(M3BoardCollapse, ATimedTokenGoesByItselfAndKeepsTheBoardBusy) {
    TestBoard test("71 2\n3 4\n", {{"holders", "0,37,"}, {"turns", "0"}});
    // The timer is due between 0.45 and 0.55 seconds, so this stops just before it.
    test.Run(0.45);
    EXPECT_EQ(test.HolderId(0), 37);
    // With no turns left, a board at rest would be lost; the running timer keeps it from counting
    // as one.
    EXPECT_FALSE(test.board.IsAtRest());
    test.Run(0.1);
    EXPECT_EQ(test.HolderId(0), 0);
    EXPECT_TRUE(test.board.GetToken(0)->bCollapseMode) << "the cover was only the first to go";
    EXPECT_EQ(test.noTurns, 0);
}
