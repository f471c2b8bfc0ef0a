#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "match3/TestBoard.h"

// The cost of the rules alone: a hand that always takes the first hint plays a full board.
TEST(Bench, BoardFrames) {
    const char* wanted = std::getenv("BENCH");
    if (!wanted || std::string(wanted) != "1") GTEST_SKIP() << "runs with BENCH=1";

    std::string picture;
    for (int i = 0; i < 99; ++i)
        picture += std::to_string((i + i / 11 * 2) % 5 + 1) + (i % 11 == 10 ? "\n" : " ");
    TestBoard test(picture, {{"turns", "1000000"}, {"task1", "1000000"}});
    const auto start = std::chrono::steady_clock::now();
    std::chrono::duration<double> time{};
    int64_t frames = 0, swaps = 0;
    while (time.count() < 1) {
        for (int i = 0; i < 1000; ++i, ++frames) {
            test.board.Tick(TestBoard::kStep);
            if (!test.board.bHelpInProgress) continue;
            ++swaps;
            test.board.SwapTokens(test.board.lHelpNode1, test.board.lHelpNode0);
        }
        time = std::chrono::steady_clock::now() - start;
    }
    std::printf("board frames a second: %.0f\n", double(frames) / time.count());
    EXPECT_GT(swaps, 100);
}
