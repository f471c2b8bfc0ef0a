// A tank is drawn sixty times a second: that must cost next to nothing.
#include <gtest/gtest.h>

#include "aquarium/FullTank.h"
#include "platform/Allocations.h"

TEST(TankCost, ATankAtRestAllocatesNothing) {
    if (!CountsAllocations()) GTEST_SKIP();
    GameScreen game;
    MakeFullTank(game);
    TankFrame(game);
    EXPECT_EQ(AllocationsIn([&] { TankFrame(game); }), 0);
    EXPECT_GT(game.machine.stage.gpu.draws.size(), 270u);
}

TEST(TankCost, ATankThatIsLeftGivesItsBuffersBack) {
    GameScreen game;
    const GpuRecorder& gpu = game.machine.stage.gpu;
    const auto visit = [&] {
        MakeFullTank(game);
        game->ShowEmptyAquarium(0);
        game.Run(0.2);
        return gpu.vertexBuffers + gpu.indexBuffers;
    };
    const int first = visit();  // the models of the fish stay
    EXPECT_EQ(visit(), first);
}
