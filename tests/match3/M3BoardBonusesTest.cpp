/*
 * Sets off bonuses, prisms and the player's tools on small boards and checks which cells they
 * reach, when, and what they cost. Boards are drawn as rows of token ids, with nodes numbered from
 * 0 row by row. Stone, 54, ignores matches, so around a bonus it shows the shape of the blast and
 * nothing else. Checks of a shape run only just past the hit, while what was hit is still
 * collapsing.
 */
#include <gtest/gtest.h>

#include "match3/TestBoard.h"

namespace {

// Stone that a blast has reached is collapsing.
std::string Hits(const M3Board& board) {
    std::string text;
    for (size_t i = 0; i < board.map_config.size(); ++i) {
        const M3Token* token = board.GetToken(int(i));
        // A cell that is already empty counts as hit too, and testing for it first keeps the null
        // token from being read.
        text += !token || token->bCollapseMode ? '#' : '.';
        if (int(i + 1) % board.map_nodes_x == 0) text += '\n';
    }
    return text;
}

std::string Stones(int id) {  // 7 x 7 with the bonus beside the middle
    std::string picture;
    for (int i = 0; i < 49; ++i)
        picture += (i == 23 ? std::to_string(id) : i == 24 ? "1" : "54") + (i % 7 == 6 ? "\n" : " ");
    return picture;
}

}  // namespace

TEST(M3BoardBonuses, Areas) {
    // Bonuses 8, 9 and 10 reach one, two and three cells from the middle with the corners cut off;
    // 67 takes the row and 68 the column.
    const struct {
        int id;
        const char* hits;
    } cases[] = {
        {8, ".......\n.......\n...#...\n..###..\n...#...\n.......\n.......\n"},
        {9, ".......\n..###..\n.#####.\n.#####.\n.#####.\n..###..\n.......\n"},
        {10, "..###..\n.#####.\n#######\n#######\n#######\n.#####.\n..###..\n"},
        {67, ".......\n.......\n.......\n#######\n.......\n.......\n.......\n"},
        {68, "...#...\n...#...\n...#...\n...#...\n...#...\n...#...\n...#...\n"},
    };
    for (const auto& c : cases) {
        TestBoard test(Stones(c.id));
        // The swap carries the bonus from 23 to 24, which is 3 * 7 + 3, the middle of the board,
        // so the shapes come out centred.
        ASSERT_TRUE(test.board.SwapTokens(23, 24));
        test.Run(M3Board::fTokenSwapTimeMax + 0.02);
        EXPECT_EQ(Hits(test.board), c.hits) << c.id;
    }
}

TEST(M3BoardBonuses, APrismCollectsAColourWhileItTurns) {
    TestBoard test(
        "2 54 2 54 2\n"
        "54 54 54 54 54\n"
        "2 12 2 54 2\n"
        "54 54 54 54 54\n"
        "2 54 2 54 2\n",
        {{"task1_id", "2"}});
    // The prism moves to the middle and a 2 to its left. Two of the 2s are then on its left and
    // one each on its right, above and below, which makes five; the four corners lie at 45 degrees
    // and bring the count to nine.
    ASSERT_TRUE(test.board.SwapTokens(11, 12));
    test.Run(M3Board::fTokenSwapTimeMax + 0.05);
    ASSERT_EQ(test.board.PrismRays.size(), 1u);
    EXPECT_EQ(test.board.lLevelTask1Num, 5) << "those in line with it go at once";
    test.Run(1.0);
    EXPECT_EQ(test.board.lLevelTask1Num, 9) << "45 degrees are passed after half a second and as much again";
    test.Run(2);
    EXPECT_TRUE(test.board.PrismRays.empty());
    // However many tokens the rays collect, the swap costs a single turn.
    EXPECT_EQ(test.board.lTurnsNum, 19);
}

TEST(M3BoardBonuses, TwoPrismsClearEverythingAround) {
    TestBoard test("1 2 3 4\n5 12 12 3\n1 2 3 4\n");
    ASSERT_TRUE(test.board.SwapTokens(5, 6));
    test.Run(M3Board::fTokenSwapTimeMax + 0.02);
    EXPECT_EQ(Hits(test.board), "####\n####\n####\n");
    // A pair clears its surroundings in one go and leaves no rays turning.
    EXPECT_TRUE(test.board.PrismRays.empty());
}

TEST(M3BoardBonuses, APrismCollectsItsColourInALongFrame) {
    // The long frame comes once when the rays have just started and once when they are well on
    // their way.
    for (const double before : {0.05, 0.8}) {
        // The prism ends up at the right edge. The 2s at nodes 0 and 6 are then in no straight
        // line with it, so they are found only if a single tick covers every angle it skips.
        TestBoard test("2 54 2\n54 12 2\n2 54 2\n", {{"task1_id", "2"}});
        ASSERT_TRUE(test.board.SwapTokens(4, 5));
        test.Run(M3Board::fTokenSwapTimeMax + before);
        test.board.Tick(2.5);  // longer than the rays turn
        EXPECT_EQ(test.board.lLevelTask1Num, 5) << before;
    }
}

TEST(M3BoardBonuses, APrismNeedsAPartner) {
    const struct {
        const char* what;
        const char* picture;
        const char* after;
        int turns;
    } cases[] = {
        {"an empty cell", "12 0\n3 4\n", nullptr, 20},  // before anything has fallen in
        {"a chest", "12 50\n3 4\n", "12 50\n3 4\n", 20},
        {"a crab", "12 33\n3 4\n", "12 33\n3 4\n", 20},
        {"a submarine, which can be pushed", "12 75\n3 4\n", "75 12\n3 4\n", 19},
    };
    for (const auto& c : cases)
        for (const bool bBack : {false, true}) {
            // The swap is tried from either side, since the outcome must not depend on which of
            // the two cells comes first.
            TestBoard test(c.picture, {{"drop_nodes", ""}});
            // SwapTokens returns true even where nothing moves, so the picture and the turns have
            // to tell the cases apart: a chest leaves 20 turns, a pushed submarine 19.
            ASSERT_TRUE(bBack ? test.board.SwapTokens(1, 0) : test.board.SwapTokens(0, 1)) << c.what;
            ASSERT_TRUE(test.Settle());
            // A null picture means that only the number of tokens is compared; comparing a
            // std::string with null would be undefined.
            if (c.after) {
                EXPECT_EQ(test.Picture(), c.after) << c.what;
            }
            EXPECT_EQ(test.board.TokensList.size(), 4u) << c.what;
            EXPECT_TRUE(test.effects.empty()) << c.what;
            EXPECT_EQ(test.board.lTurnsNum, c.turns) << c.what;
        }
}

TEST(M3BoardBonuses, ACoveredBonusCanFireAgain) {
    TestBoard test("54 54 54\n1 8 54\n", {{"holders", "4,37,"}});
    ASSERT_TRUE(test.Swap(4, 3));
    EXPECT_EQ(test.Id(3), 8);
    // The cover was used up by the swap and the bonus itself was not, so it is still there for the
    // taps.
    EXPECT_EQ(test.HolderId(3), 0);
    test.board.Tap(3);
    test.Run(0.1);
    test.board.Tap(3);
    test.Run(0.5);
    EXPECT_NE(test.Id(3), 8);
    EXPECT_EQ(test.Count(test.events, "event_map_blast"), 2);
}

TEST(M3BoardBonuses, ToolsHitAFifthOfASecondAfterTheTap) {
    TestBoard test(Stones(54));
    test.player.BonusNum[M3_BONUS_2] = 1;
    test.player.lSelectedBonus = M3_BONUS_2;
    test.board.Tap(24);
    EXPECT_EQ(test.player.lSelectedBonus, -1);
    test.Run(0.15);
    // The tool is deselected at the tap but paid for only when it hits, between 0.15 and 0.25
    // seconds later.
    EXPECT_EQ(test.player.BonusNum[M3_BONUS_2], 1);
    test.Run(0.1);
    EXPECT_EQ(test.player.BonusNum[M3_BONUS_2], 0);
    // The same shape as that of bonus 9 above, and unlike a swap it costs no turn.
    EXPECT_EQ(Hits(test.board), ".......\n..###..\n.#####.\n.#####.\n.#####.\n..###..\n.......\n");
    EXPECT_EQ(test.board.lTurnsNum, 20);
}

TEST(M3BoardBonuses, AHarpoonIsKeptWhereItWouldHitNothing) {
    // A throw needs something that a hit can change. The bare object, the thrower and the bare
    // chest offer nothing, but a plate under the object or a cover on the chest does.
    const struct {
        const char* what;
        int node;
        bool isThrown;
    } cases[] = {{"an object", 0, false}, {"an object on a plate", 1, true}, {"a thrower", 2, false},
                 {"a chest", 3, false},   {"a covered chest", 7, true},      {"a colour", 6, true}};
    for (const auto& c : cases) {
        TestBoard test("0 0 61 50\n0 0 1 50\n",
                       {{"objects", "0,74,"}, {"plates", "1,20,"}, {"holders", "7,37,"}});
        test.player.BonusNum[M3_BONUS_1] = 1;
        test.player.lSelectedBonus = M3_BONUS_1;
        test.board.Tap(c.node);
        test.Run(0.25);
        EXPECT_EQ(test.player.BonusNum[M3_BONUS_1], c.isThrown ? 0 : 1) << c.what;
        // A harpoon that was kept stays selected, ready for another cell.
        EXPECT_EQ(test.player.lSelectedBonus, c.isThrown ? -1 : M3_BONUS_1) << c.what;
    }
}

TEST(M3BoardBonuses, BoostersAreSpentOnceAndForOneLevel) {
    TestBoard test("1 2 3\n2 3 1\n3 1 2\n");
    test.player.BonusNum = {0, 0, 2, 2, 2, 0};
    test.player.BonusAutoUse = {false, false, true, false, true, false};
    // Only slots 2 and 4 are set to be used. The first load takes one from each and the second
    // nothing, so they go from 2 to 1 and not to 0, while slot 3 keeps its 2.
    for (int i = 0; i < 2; ++i) test.board.SetLevel(12, &test.record);
    EXPECT_EQ(test.player.BonusNum, (std::array<int32_t, 6>{0, 0, 1, 2, 1, 0}));
    // Nine cells still hold nine tokens, so boosters add none on top.
    EXPECT_EQ(test.board.TokensList.size(), 9u);
}
