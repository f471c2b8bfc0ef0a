#include <gtest/gtest.h>

#include "match3/LevelText.h"
#include "match3/TestBoard.h"

TEST(M3BoardEditor, AHoleTakesWhatLiesOnIt) {
    TestBoard test("0 0 1\n2 3 4\n1 2 3\n", {{"objects", "0,74,"}, {"plates", "4,20,"}, {"cards", "4,22,"}});
    test.board.lEditMode = M3BoardEditor::EDIT_MAP;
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

TEST(M3BoardEditor, OnlyWholeTeleportsAreSavedAndWork) {
    TestBoard test("1 2 3\n4 5 1\n2 3 4\n");
    const auto isSaved = [&] {
        return MakeLevelDataString(test.board).find("teleports") != std::string::npos;
    };
    test.board.ToggleTeleport(7, 2, 1);
    EXPECT_FALSE(isSaved()) << "an exit alone";
    test.board.ToggleTeleport(1, 2, 0);
    EXPECT_TRUE(isSaved());
    test.board.ToggleTeleport(1, 3, 0);
    EXPECT_FALSE(isSaved()) << "its entrance has become another's";
    test.board.ToggleTeleport(1, 2, 0);
    test.board.ToggleTeleport(1, 2, 0);
    EXPECT_FALSE(isSaved()) << "its entrance was taken away";
    test.board.DeleteToken(7, true);
    ASSERT_TRUE(test.Settle());
    EXPECT_EQ(test.Id(1), 2) << "nothing leaves there any more";
}

TEST(M3BoardEditor, ANumberWithoutALevelChangesOnlyTheNumber) {
    TestBoard test("1 2 3\n4 77 1\n2 3 4\n",
                   {{"plates", "4,20,"}, {"random_tokens", "1"}, {"random_tokens_list", "3,"}});
    std::string text = MakeLevelDataString(test.board);
    EXPECT_NE(text.find("1,2,3,4,77,"), text.npos) << "one of several tokens stays any of them";
    EXPECT_FALSE(test.board.SetLevel(5201, nullptr));
    text.replace(text.find("12"), 2, "5201");
    EXPECT_EQ(MakeLevelDataString(test.board), text);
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

// The old tokens are on their way in every manner when they go.
TEST(M3BoardEditor, OtherTokensTakeThePlaceOfAllInTheMiddleOfAMove) {
    TestBoard test("1 2 1 4\n2 1 5 3\n3 4 2 5\n4 5 3 2\n");
    for (const double seconds : {0.1, 0.3, 0.6}) {
        ASSERT_TRUE(test.board.SwapTokens(1, 5));
        test.Run(seconds);
        test.board.ReleaseTokens();
        EXPECT_TRUE(test.board.TokensList.empty());
        for (const int node : {0, 1, 2, 4, 5}) test.board.MakeToken(node % 5 + 1, node);
        EXPECT_TRUE(test.IsSound());
        EXPECT_TRUE(test.Settle());
        EXPECT_TRUE(test.IsSound());
        EXPECT_EQ(test.board.TokensList.size(), test.board.map_config.size());
    }
}
