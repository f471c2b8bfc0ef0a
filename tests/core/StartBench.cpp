// How long the player waits for the game, on the real machine: window, threads, disk and clock.
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>

#include "core/Morvane.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "platform/Machine.h"
#include "screens/GameScreen.h"

namespace {

double Now() {
    const auto time = std::chrono::steady_clock::now().time_since_epoch();
    return std::chrono::duration<double>(time).count();
}

// Seconds that this thread alone has worked, whatever else the machine does.
double OwnTime() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

}  // namespace

TEST(Bench, Start) {
    if (!std::getenv("BENCH") || !GameScreen::HasData()) GTEST_SKIP();
    const double start = Now();
    StartOptions options;
    options.width = 1920;
    options.height = 1080;
    options.fixedStep = 0;
    options.script = "60 quit";
    options.data = GameScreen::DataFolder();
    options.storage = testing::TempDir() + "start_bench";
    std::filesystem::remove_all(options.storage);

    Machine machine(options);
    Morvane game(machine);
    double logo = 0, longest = 0, longestAt = 0, mostWork = 0;
    const bool verbose = std::getenv("BENCH_FRAMES");
    double frame = Now(), own = OwnTime();
    while (machine.NextFrame(game) && !(game.gamecore && game.gamecore->bLoaderCompleted)) {
        const double entered = Now();
        game.onFrameEnter();
        const double now = Now(), ownNow = OwnTime();
        if (logo == 0 && game.gamecore) logo = now - start;
        if (now - frame > longest) {
            longest = now - frame;
            longestAt = frame - start;
        }
        mostWork = std::max(mostWork, ownNow - own);
        if (verbose)
            std::fprintf(stderr, "%.3f frame %.1f ms, own %.1f ms, next %.1f\n", frame - start,
                         1000 * (now - frame), 1000 * (ownNow - own), 1000 * (entered - frame));
        frame = now;
        own = ownNow;
    }
    ASSERT_TRUE(game.gamecore && game.gamecore->bLoaderCompleted);
    std::printf("start to the first picture: %.2f s\n", logo);
    std::printf("start to the main screen: %.2f s\n", Now() - start);
    std::printf("longest frame on the way: %.0f ms, %.2f s after the start\n", 1000 * longest, longestAt);
    std::printf("most work in a frame on the way: %.0f ms\n", 1000 * mostWork);

    const auto measure = [&](const char* name) {
        const auto pass = [&](int frames) {
            for (int i = 0; i < frames; ++i) {
                machine.NextFrame(game);
                game.onFrameEnter();
            }
        };
        pass(60);
        const double start = Now(), own = OwnTime();
        const std::clock_t all = std::clock();
        pass(100);
        std::printf("frame of the %s: %.1f ms, processor time %.1f ms, of it the game's own thread %.1f ms\n",
                    name, 10 * (Now() - start), 10. * double(std::clock() - all) / CLOCKS_PER_SEC,
                    10 * (OwnTime() - own));
    };
    measure("main screen");
    game.gamecore->SetLevel(12);
    game.geo->bPlayMode = true;
    game.gamecore->UpdateInterfaceOnPlayMode();
    game.gamecore->OpenLevel(true);
    measure("board");
}
