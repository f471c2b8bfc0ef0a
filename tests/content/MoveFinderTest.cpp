#include "levels/MoveFinder.h"

#include <gtest/gtest.h>

#include <set>

#include "match3/TestBoard.h"

namespace {

std::pair<int, int> Find(const std::string& picture, const TestBoard::Keys& keys) {
    TestBoard test(picture, keys);
    const MoveFinder::Move move = MoveFinder().FindBest(test.board);
    return {move.from, move.to};
}

// Reds can match in the upper left, greens in the lower right; four blues wait in the middle row.
const char* const kBoard =
    "1 4 1 5 4 5\n"
    "4 1 5 4 5 4\n"
    "3 3 4 3 3 5\n"
    "5 4 3 5 4 2\n"
    "4 5 4 2 2 4\n";

TEST(MoveFinder, GoesForWhatTheGoalsWant) {
    EXPECT_EQ(Find(kBoard, {{"task1_id", "1"}}), std::pair(1, 7));
    EXPECT_EQ(Find(kBoard, {{"task1_id", "2"}}), std::pair(23, 29));
    EXPECT_EQ(Find(kBoard, {{"task1_id", "20"}, {"plates", "0,20,"}}), std::pair(1, 7));
    EXPECT_EQ(Find(kBoard, {{"task1_id", "34"}, {"holders", "28,34,"}}), std::pair(23, 29));
    // Without anything to win it takes the biggest match.
    EXPECT_EQ(Find(kBoard, {{"task1_id", "19"}}), std::pair(14, 20));
}

TEST(MoveFinder, FindsAnyMoveThatStands) {
    std::set<std::pair<int, int>> standing, found;
    for (int from = 0; from < 30; ++from)
        for (const int to : {from + 1, from + 6}) {
            TestBoard test(kBoard);
            if (to >= 30 || (to == from + 1 && to % 6 == 0)) continue;
            int swaps = 0;  // a refused one comes back
            test.board.pLearnCallback_Swap = [&](int, int) { ++swaps; };
            if (test.Swap(from, to) && swaps == 1) standing.emplace(from, to);
        }
    TestBoard test(kBoard);
    Random random(1);
    for (int i = 0; i < 300; ++i) {
        const MoveFinder::Move move = MoveFinder().FindAny(test.board, random);
        found.emplace(move.from, move.to);
    }
    EXPECT_EQ(found, standing);
}

TEST(MoveFinder, KnowsWhatCantBeSwapped) {
    const std::pair reds(1, 7);
    EXPECT_NE(Find(kBoard, {{"task1_id", "1"}, {"bars_nodes", "7,0,1,"}}), reds);
    EXPECT_NE(Find(kBoard, {{"task1_id", "1"}, {"holders", "7,34,"}}), reds);
    EXPECT_NE(Find(kBoard, {{"task1_id", "1"}, {"cloud_nodes", "1,0,"}}), reds);
}

TEST(MoveFinder, ClearsTheWayOfAChest) {
    // Greens lie in its column, too, but the purple ones right under it.
    EXPECT_EQ(Find("1 50 1 5 4 5\n"
                   "4 5 5 4 5 4\n"
                   "2 2 4 3 3 5\n"
                   "5 4 2 5 4 3\n"
                   "4 5 4 2 2 4\n",
                   {{"task1_id", "50"}, {"exits", "25,"}}),
              std::pair(3, 9));
}

}  // namespace
