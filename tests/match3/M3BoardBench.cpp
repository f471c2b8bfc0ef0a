#include <gtest/gtest.h>

#include "match3/TestBoard.h"
#include "platform/Bench.h"

// The cost of the rules alone: a hand that always takes the first hint plays a full board.
TEST(Bench, BoardFrames) {
    if (!IsMeasuring()) GTEST_SKIP();

    std::string picture;
    for (int i = 0; i < 99; ++i)
        picture += std::to_string((i + i / 11 * 2) % 5 + 1) + (i % 11 == 10 ? "\n" : " ");
    TestBoard test(picture, {{"turns", "1000000"}, {"task1", "1000000"}});
    const Stopwatch time;
    int64_t frames = 0, swaps = 0;
    while (time.Seconds() < 1) {
        for (int i = 0; i < 1000; ++i, ++frames) {
            test.board.Tick(TestBoard::kStep);
            if (!test.board.bHelpInProgress) continue;
            ++swaps;
            test.board.SwapTokens(test.board.lHelpNode1, test.board.lHelpNode0);
        }
    }
    Report("frames of the rules with an 11 x 9 board in play", double(frames) / time.Seconds(), "a second",
           "above 200000");
    EXPECT_GT(swaps, 100);
}
