#include <gtest/gtest.h>

#include "match3/TestBoard.h"

TEST(M3BoardMatches, BiggerGroupsLeaveBonusesWhereTheTokenArrived) {
    const struct {
        const char* group;
        const char* picture;
        int from, to, bonus;
    } cases[] = {
        {"four in a row", "2 3 1 2 3\n1 1 2 1 4\n", 2, 7, 8},
        {"five in a row", "2 3 1 2 3\n1 1 2 1 1\n", 2, 7, 9},
        {"a corner of three and three", "3 2 1 4 5\n2 3 1 5 4\n4 1 5 1 1\n", 11, 12, 9},
        {"a row of four across three", "3 2 1 4 5\n2 3 1 5 4\n4 1 5 1 1\n5 4 1 3 2\n", 17, 12, 10},
        {"a row of five across three", "3 2 1 4 5\n2 3 1 5 4\n1 1 5 1 1\n5 4 1 3 2\n", 17, 12, 11},
    };
    for (const auto& c : cases) {
        TestBoard test(c.picture);
        ASSERT_TRUE(test.board.SwapTokens(c.from, c.to)) << c.group;
        test.Run(M3Board::fTokenSwapTimeMax + M3Board::fTokenCollapseTimeMax + 0.05);
        EXPECT_EQ(test.Id(c.to), c.bonus) << c.group << "\n" << test.Picture();
    }
}

TEST(M3BoardMatches, OnlyMatchesHitTheBlockersBesideThem) {
    // Gold lies beside two of the cleared tokens and takes a hit from each: crust, then gold.
    TestBoard test("3 4 1 5\n1 1 2 4\n15 19 3 15\n");
    ASSERT_TRUE(test.Swap(2, 6));
    EXPECT_EQ(test.Id(8), 19);
    EXPECT_NE(test.Id(9), 19);
    EXPECT_EQ(test.Id(11), 15);
}

TEST(M3BoardMatches, NothingMatchesUnderABox) {
    TestBoard test("1 2 1\n3 1 4\n", {{"holders", "0,27,"}});
    test.board.SwapTokens(1, 4);
    ASSERT_TRUE(test.Settle());
    EXPECT_EQ(test.Picture(), "1 2 1\n3 1 4\n");
    EXPECT_EQ(test.board.lTurnsNum, 20);
}

TEST(M3BoardMatches, ColoursFallEvenly) {
    TestBoard test("0 0 0 0 0 0 0 0\n0 0 0 0 0 0 0 0\n", {{"play_tokens_list", "2,3,4,5,6,"}});
    int counts[8] = {};
    uint32_t seen = 0;
    for (int i = 0; i < 60; ++i) {
        test.board.Tick(TestBoard::kStep);
        for (const auto& token : test.board.TokensList)
            if (token->move_code > seen && token->prev_node < 0) ++counts[token->id];
        for (const auto& token : test.board.TokensList) seen = std::max(seen, token->move_code);
        test.board.RebuildPlayTokens();
    }
    EXPECT_EQ(counts[1], 0);
    const auto [least, most] = std::minmax_element(counts + 2, counts + 7);
    EXPECT_GT(*least, 50);
    EXPECT_LE(*most - *least, 6);
}
