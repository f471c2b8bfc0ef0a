// A tank is drawn sixty times a second: that must cost next to nothing.
#include <gtest/gtest.h>

#include "aquarium/FullTank.h"

// Of the address sanitizer, whose headers aren't installed everywhere; null without it
extern "C" __attribute__((weak)) int __sanitizer_install_malloc_and_free_hooks(
    void (*onMalloc)(const volatile void*, size_t), void (*onFree)(const volatile void*));

TEST(TankCost, ATankAtRestAllocatesNothing) {
    if (!__sanitizer_install_malloc_and_free_hooks) GTEST_SKIP() << "only with the address sanitizer";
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
