// What a full tank costs in a frame, without the GPU and with one in software.
#include <gtest/gtest.h>

#include <ctime>

#include "aquarium/FullTank.h"
#include "platform/Bench.h"
#include "platform/GlStage.h"

TEST(Bench, FullTank) {
    if (!IsMeasuring()) GTEST_SKIP();
    GameScreen game;
    MakeFullTank(game);
    Report("a frame of a full tank: 20 fish, 250 decorations, 9 flakes",
           MedianMilliseconds(500, [&] { TankFrame(game); }), "ms", "below 1");
    EXPECT_GT(game.machine.stage.gpu.draws.size(), 270u);
}

// The clock tells how smoothly it moves, the time of all processors doesn't mind what else the machine does.
TEST(Bench, TankWithoutGraphicsCard) {
    if (!IsMeasuring()) GTEST_SKIP();
    GlStage gl(1920, 1080);
    GameScreen game(1920, 1080, gl.gpu);
    const auto report = [&](const char* subject, const char* aim) {
        constexpr int kFrames = 100;
        game.Run(2);
        gl.gpu->ReadBackBuffer();  // waits until all is drawn
        const Stopwatch time;
        const std::clock_t start = std::clock();
        for (int i = 0; i < kFrames; ++i) game.Frame();
        gl.gpu->ReadBackBuffer();
        Report(subject, time.Milliseconds() / kFrames, "ms", aim);
        Report("    all processors", 1000. * double(std::clock() - start) / CLOCKS_PER_SEC / kFrames, "ms");
    };
    report("an empty tank, 1920 x 1080 in software", "");
    FillTank(game, 0);
    report("with 20 fish", "");
    game->ClearFishes();
    FillTank(game, 40);
    report("with 20 fish and 40 decorations", "below 16");
}
