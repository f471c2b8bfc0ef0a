// What a full tank costs in a frame, without the GPU and with one in software.
#include <gtest/gtest.h>

#include <ctime>

#include "aquarium/AquaFood.h"
#include "aquarium/FullTank.h"
#include "platform/Bench.h"
#include "platform/GlStage.h"

// Of the address sanitizer, whose headers aren't installed everywhere; null without it
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(
    void (*onMalloc)(const volatile void*, size_t), void (*onFree)(const volatile void*));

namespace {

void TankFrame(GameScreen& game) {
    game.machine.stage.gpu.Reset();
    game.geo.Models->ProcessAnimations();
    game->NextFishCycle();
    game->SceneZSort();
    game->ProcessFood();
    game->scene->ProcessFrame();
    game->ProcessFishCollisions();
    game->scene->Render();
}

void MakeFullTank(GameScreen& game) {
    FillTank(game, 250);
    game.Run(3);
    while (game->FoodList.size() < 9) game->DropFood();
    game.Run(0.2);
}

}  // namespace

TEST(TankCost, ATankAtRestAllocatesNothing) {
    if (!__sanitizer_install_malloc_and_free_hooks) GTEST_SKIP() << "only with the address sanitizer";
    if (!GameScreen::HasData()) GTEST_SKIP() << "no data folder: build it with ./test";
    GameScreen game;
    MakeFullTank(game);
    TankFrame(game);
    static int allocations = 0;
    const auto onAllocation = [](const volatile void*, size_t) { ++allocations; };
    ASSERT_TRUE(__sanitizer_install_malloc_and_free_hooks(onAllocation, [](const volatile void*) {}));
    TankFrame(game);
    const int inFrame = allocations;
    EXPECT_EQ(inFrame, 0);
    EXPECT_GT(game.machine.stage.gpu.draws.size(), 270u);
}

TEST(Bench, FullTank) {
    if (!IsMeasuring() || !GameScreen::HasData()) GTEST_SKIP();
    GameScreen game;
    MakeFullTank(game);
    Report("a frame of a full tank: 20 fish, 250 decorations, 9 flakes",
           MedianMilliseconds(500, [&] { TankFrame(game); }), "ms", "below 1");
    EXPECT_GT(game.machine.stage.gpu.draws.size(), 270u);
}

// The clock tells how smoothly it moves, the time of all processors doesn't mind what else the machine does.
TEST(Bench, TankWithoutGraphicsCard) {
    if (!IsMeasuring() || !GameScreen::HasData()) GTEST_SKIP();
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
