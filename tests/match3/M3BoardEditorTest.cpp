#include <gtest/gtest.h>

#include "match3/TestBoard.h"

TEST(M3BoardEditor, AHoleTakesWhatLiesOnIt) {
    TestBoard test("0 0 1\n2 3 4\n1 2 3\n", {{"objects", "0,75,"}, {"plates", "4,20,"}, {"cards", "4,22,"}});
    test.board.lEditMode = M3Board::EDIT_MAP;
    for (const int node : {0, 4}) test.board.Tap(node);
    EXPECT_TRUE(test.board.ObjectsList.empty());
    EXPECT_TRUE(test.board.CardsList.empty());
    EXPECT_TRUE(test.board.PlatesList.empty());
    EXPECT_EQ(test.board.map_config[1].mobj, nullptr);
    EXPECT_EQ(test.board.map_config[8].card, nullptr);
    test.board.Tap(4);
    EXPECT_TRUE(test.board.map_config[4].bUsed);
    EXPECT_EQ(test.Id(4), 0);
    EXPECT_TRUE(test.IsSound());
}

TEST(M3BoardEditor, ATeleportHasTwoEndsThatFindEachOther) {
    TestBoard test("1 2 3\n4 5 1\n2 3 4\n");
    const auto& cells = test.board.map_config;
    test.board.ToggleTeleport(1, 2, 0);
    test.board.ToggleTeleport(7, 2, 1);
    EXPECT_EQ(cells[7].lTeleportEnterNode, 1);
    test.board.ToggleTeleport(2, 2, 0);  // the entrance moves
    EXPECT_FALSE(cells[1].bTeleport);
    EXPECT_EQ(cells[7].lTeleportEnterNode, 2);
    test.board.ToggleTeleport(7, 2, 1);
    EXPECT_FALSE(cells[7].bTeleport);
    EXPECT_TRUE(cells[2].bTeleport);
}

TEST(M3BoardEditor, ListsOfColours) {
    TestBoard test("1 2\n3 4\n");
    test.board.PlayTokensList.clear();
    EXPECT_TRUE(test.board.IsPlayListNormal());
    test.board.SetPlayToken(7, 2);
    EXPECT_EQ(test.board.PlayTokensList, (std::vector<int32_t>{1, 2, 7, 4, 5, 6}));
    EXPECT_FALSE(test.board.IsPlayListNormal());
    test.board.SetRandomTokensNum(2);
    test.board.SetRandomToken(5, 10);
    EXPECT_EQ(test.board.lRandomTokensNum, 3);
    EXPECT_EQ(test.board.RandomTokensList.back().id, 5);
}
