// How long the player waits for the game, and what its frames cost.
#include <gtest/gtest.h>

#include <ctime>

#include "core/RealGame.h"
#include "platform/Bench.h"

namespace {

// Of all threads: with OpenGL in software they draw the picture, each a part of it.
void ReportFrame(RealGame& real, const char* subject) {
    constexpr int kFrames = 100;
    for (int i = 0; i < 60; ++i) real.Frame();  // until all has come to rest
    const std::clock_t start = std::clock();
    for (int i = 0; i < kFrames; ++i) real.Frame();
    Report(subject, 1000. * double(std::clock() - start) / CLOCKS_PER_SEC / kFrames, "ms");
}

}  // namespace

TEST(Bench, Start) {
    if (!IsMeasuring()) GTEST_SKIP();
    const Stopwatch time;
    RealGame real;
    const std::shared_ptr<Vuda>& core = real.game.gamecore;
    double logo = 0, longest = 0;
    ASSERT_TRUE(real.Frame());  // sets up the GPU, while there is nothing yet that could stand still
    while (!core || !core->bLoaderCompleted) {
        const Stopwatch frame;
        ASSERT_TRUE(real.Frame());
        longest = std::max(longest, frame.Milliseconds());
        if (core && logo == 0) logo = time.Seconds();  // the game core begins once the logo is to be seen
    }
    Report("start to the first picture, 1920 x 1080", logo, "s");
    Report("start to the main screen", time.Seconds(), "s", "below 4");
    Report("longest frame on the way", longest, "ms", "below 100");

    ReportFrame(real, "frame of the main screen, time of all processors");
    core->SetLevel(12);
    real.game.geo->bPlayMode = true;
    core->UpdateInterfaceOnPlayMode();
    core->OpenLevel(true);
    ReportFrame(real, "frame of a level, time of all processors");
}
