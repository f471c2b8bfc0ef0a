/*
 * Turns boards into level text and back, and feeds the reader lists and levels that are odd or
 * damaged. MakeLevelDataString writes a board as text, ReadLevelText makes a record of it and
 * SetLevel builds the board from the record, so a round trip checks all three. An entry that
 * doesn't fit the grid is dropped alone, while a bad grid size refuses the whole level and leaves
 * the old board in play.
 */
#include "match3/LevelText.h"

#include <gtest/gtest.h>

#include "match3/TestBoard.h"

TEST(LevelText, TheEditorsText) {
    TestBoard test("1 2\n3 4\n", {{"task1", "0"}, {"task1_id", "0"}});
    // The map has one digit and the token list one id for each node, row by row. Lists without
    // entries, such as plates, are not written at all.
    EXPECT_EQ(MakeLevelDataString(test.board),
              "<obj\n\tid = \"12\"\n\tcclass = \"level\"\n\tturns = \"20\"\n\tplay_tokens = \"5\"\n"
              "\tcoins = \"50\"\n\ttask1 = \"0\"\n\ttask1_id = \"0\"\n\ttask2 = \"0\"\n\ttask2_id = \"0\"\n"
              "\titem_drop_rule = \"0\"\n\titem_drop_id = \"0\"\n\textra_token_val = \"0\"\n"
              "\textra_token_id = \"0\"\n\tnodes_x = \"2\"\n\tnodes_y = \"2\"\n\tmap = \"1111\"\n"
              "\ttokens = \"1,2,3,4,\"\n></obj>\n");
}

TEST(LevelText, ASavedLevelComesBackAsItWas) {
    TestBoard test("1 2 . 4 0 0\n19 3 2 40 5 1\n1 50 3 4 12 70\n", {{"time_level", "1"},
                                                                    {"play_tokens", "3"},
                                                                    {"play_tokens_list", "4,2,5,"},
                                                                    {"random_tokens", "2"},
                                                                    {"random_tokens_list", "3,19,"},
                                                                    {"plates", "0,20,1,21,"},
                                                                    {"holders", "3,34,"},
                                                                    {"exits", "12,13,"},
                                                                    {"teleports", "2,14,3,"},
                                                                    {"drop_nodes", "8,"},
                                                                    {"transform_nodes", "9,"},
                                                                    {"cloud_nodes", "10,1,"},
                                                                    {"card_id", "58"},
                                                                    {"cards", "0,21,"},
                                                                    {"objects", "4,74,"},
                                                                    {"bars_nodes", "7,1,0,8,0,1,"}});
    const std::string text = MakeLevelDataString(test.board);
    ItemDesc record;
    ASSERT_TRUE(ReadLevelText(text, record));
    // Comparing the texts alone would not notice a list that is missing from both, so the keys are
    // looked up first.
    for (const char* key :
         {"extra_turns", "play_tokens_list", "random_tokens_list", "teleports", "bars_nodes", "objects",
          "cards", "cloud_nodes", "transform_nodes", "drop_nodes", "exits", "holders"})
        EXPECT_TRUE(record.Has(key)) << key;
    // The text was taken before this run, so what happens on the board meanwhile must leave no
    // trace once SetLevel has loaded the record.
    test.Run(3);
    ASSERT_TRUE(test.board.SetLevel(12, &record));
    EXPECT_EQ(MakeLevelDataString(test.board), text);
}

TEST(LevelText, Lists) {
    using List = std::vector<int>;
    EXPECT_EQ(ReadNumbers("12,7,"), (List{12, 7}));
    // A fraction is cut off, not rounded: 5.9 gives 5.
    EXPECT_EQ(ReadNumbers(" 3 \n-4\t5.9"), (List{3, -4, 5}));
    // A token that isn't a number counts as 0 and keeps its place in the list: x and both
    // parentheses give the three zeros.
    EXPECT_EQ(ReadNumbers("1,x,(2)'3'"), (List{1, 0, 0, 2, 0, 3}));
    EXPECT_EQ(ReadNumbers(";"), List());
    EXPECT_EQ(ReadNumbers("\"7"), (List{7}));
}

TEST(LevelText, WhatDoesNotFitTheGridIsSkipped) {
    // Nodes count from 0 row by row, so this grid has 0 to 3 and the last is a hole. Plates are
    // pairs of node and id: 0,20 fits, 99 and -1 lie outside, and the final 1 has no id.
    TestBoard test("1 2\n3 .\n", {{"plates", "0,20,99,20,-1,20,1"},
                                  {"exits", "1,4,"},
                                  {"transform_nodes", "4,0,"},
                                  {"teleports", "1,0,7,"},
                                  {"cards", "1,21,0,5,"},
                                  {"tokens", "1,2,3,4,5,6,"}});
    EXPECT_EQ(test.board.PlatesList.size(), 1u);
    // Node 4 is outside the grid and node 0 is kept.
    EXPECT_EQ(test.board.lTransformNodesNum, 1);
    EXPECT_FALSE(test.board.map_config[0].bTeleport);
    EXPECT_TRUE(test.board.CardsList.empty());
    // Of the six listed ids only the first three have a cell: the fourth meets the hole and the
    // rest lie beyond the grid.
    EXPECT_EQ(test.board.TokensList.size(), 3u);
    // Too small, too wide, negative, too large for a signed 32-bit number, and empty.
    for (const char* size : {"0", "65", "-3", "4000000000", ""}) {
        ItemDesc record = test.record;
        record.Set("nodes_x", size);
        EXPECT_FALSE(test.board.SetLevel(13, &record)) << size;
    }
    ASSERT_TRUE(test.Settle());  // the old grid has filled up again
    EXPECT_EQ(test.board.TokensList.size(), 3u);
}

// Damaged texts of a rich level: each loads or is refused, and is played for a while.
TEST(LevelText, DamagedLevelsNeverCrash) {
    // Six columns and five rows make 30 nodes, so the exits 24 and 25 are at the left end of the
    // bottom row.
    TestBoard test("1 2 . 4 0 0\n19 3 2 40 5 1\n1 50 3 4 12 70\n61 72 33 36 65 71\n66 80 1 1 2 2\n",
                   {{"plates", "0,20,1,21,"},
                    {"holders", "3,34,7,63,"},
                    {"exits", "24,25,"},
                    {"teleports", "2,14,3,"},
                    {"drop_nodes", "8,"},
                    {"transform_nodes", "9,15,"},
                    {"cloud_nodes", "10,1,"},
                    {"card_id", "58"},
                    {"cards", "0,21,"},
                    {"objects", "4,74,"},
                    {"random_tokens", "2"},
                    {"random_tokens_list", "3,19,"},
                    {"bars_nodes", "7,1,0,8,0,1,"},
                    {"item_drop_id", "50"},
                    {"item_drop_rule", "2"}});
    const std::string text = MakeLevelDataString(test.board);
    // The fixed seed repeats the same damage in every run, so a failure can be reproduced.
    Random random(7);
    constexpr int kTexts = 5000;
    int loaded = 0, refused = 0;
    for (int round = 0; round < kTexts; ++round) {
        std::string damaged = text;
        // Counting down to 0 inclusive gives one to six damages, so no text stays without an
        // attempt on it.
        for (int i = random.Below(6); i >= 0; --i) {
            // Six erasures of at most nine bytes take 54, far less than the text has, so there is
            // always a position to pick.
            const size_t at = size_t(random.Below(int(damaged.size())));
            // The 9 stands here four times and the comma twice, which makes large numbers and
            // split entries more frequent.
            constexpr char kBytes[] = "0123456789999,,;-\" \n";
            switch (random.Below(3)) {
                case 0:
                    // sizeof counts the closing zero byte too; taking one off keeps it from being
                    // picked.
                    damaged[at] = kBytes[random.Below(int(sizeof(kBytes)) - 1)];
                    break;
                case 1:
                    // Both erase and substr stop at the end of the text, so a position near the
                    // end needs no check.
                    damaged.erase(at, size_t(random.Below(10)));
                    break;
                default:
                    damaged.insert(at, damaged.substr(size_t(random.Below(int(damaged.size()))), 5));
            }
        }
        ItemDesc record;
        if (!ReadLevelText(damaged, record) || !test.board.SetLevel(12, &record)) {
            ++refused;
            continue;
        }
        ++loaded;
        // One board serves all the rounds, so a level that was won or frozen in an earlier round
        // must not carry over into this one.
        test.board.lLevelState = M3Board::STATE_PLAY;
        test.board.bLevelComplete = test.board.bFrozen = false;
        test.events.clear(), test.effects.clear(), test.sounds.clear();
        // Damage can change the size of the grid, so the cells are counted after loading.
        const int cells = int(test.board.map_config.size());
        for (int i = 0; i < 120; ++i) {
            const int node = random.Below(cells);
            // Swaps come every tenth tick, in turn with the node below (0, 20, 40) and the next
            // one (10, 30, 50). The partner may lie past the grid or in the next row, and
            // SwapTokens has to cope with that.
            if (i % 10 == 0) test.board.SwapTokens(node, node + (i % 20 ? 1 : test.board.map_nodes_x));
            if (i % 7 == 0) test.board.Tap(node);
            test.board.Tick(0.05);
        }
        ASSERT_TRUE(test.IsSound()) << damaged;
    }
    // These bounds keep the test meaningful: if nearly every text were refused, hardly any damaged
    // level would be played.
    EXPECT_GT(loaded, 100);
    EXPECT_GT(refused, 10);
}
