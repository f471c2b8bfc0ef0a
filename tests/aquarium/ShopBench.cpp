// The shop with all that can be bought, on the real machine: no frame may stand still.
#include <gtest/gtest.h>

#include "aquarium/AquaShop.h"
#include "aquarium/WinM3ShopTab.h"
#include "core/RealGame.h"
#include "platform/Bench.h"

TEST(Bench, Shop) {
    if (!IsMeasuring()) GTEST_SKIP();
    RealGame real;
    real.Start();
    Vuda& core = *real.game.gamecore;
    core.SetTutorialState();
    core.OpenOptionsLang(false);
    core.OpenDailyGift(false);
    core.SetLevel(5000);
    for (int i = 0; i < 60; ++i) real.Frame();

    double longest = 0, all = 0;
    int frames = 0;
    const auto run = [&](int count) {
        for (; count > 0; --count, ++frames) {
            const Stopwatch frame;
            ASSERT_TRUE(real.Frame());
            longest = std::max(longest, frame.Milliseconds());
            all += frame.Milliseconds();
        }
    };
    const auto report = [&](const char* subject) {
        Report((std::string("shop, longest frame ") + subject).c_str(), longest, "ms", "below 100");
        longest = 0;
    };
    const Stopwatch opening;
    core.OpenShop(true);
    longest = opening.Milliseconds();
    run(60);
    report("while it opens");
    double longestSwipe = 0;
    for (const auto& tab : core.winShop->TabsList) {
        const double x = tab->screen_pos.x + tab->lWidth / 2., y = tab->screen_pos.y + 10;
        real.game.OnPointerDown(x, y);
        real.game.OnPointerUp(x, y);
        run(30);
        const double longestChange = std::exchange(longest, longestSwipe);
        for (int swipe = 0; swipe < 5; ++swipe) {
            real.game.OnPointerDown(1700, 500);
            for (int to = 1700; to > 200; to -= 100) {
                real.game.OnPointerMove(to, 500);
                run(1);
            }
            real.game.OnPointerUp(200, 500);
            run(5);
        }
        longestSwipe = std::exchange(longest, longestChange);
    }
    report("while the tab changes");
    longest = longestSwipe;
    report("while it scrolls");
    Report("shop, a frame on average", all / frames, "ms");
}
