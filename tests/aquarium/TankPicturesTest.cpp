// Every tank with fish and decorations, as a player sees it over some seconds: pictures
// for the eye in build/pictures/.
#include <gtest/gtest.h>

#include "aquarium/FullTank.h"
#include "aquarium/M3Aquarium.h"
#include "platform/GlStage.h"
#include "platform/GpuShutter.h"

namespace {

class TankPictures : public GameTest, public testing::WithParamInterface<std::pair<int, int>> {};

}  // namespace

TEST_P(TankPictures, AllTanks) {
    const auto [width, height] = GetParam();
    GlStage gl(width, height);
    GpuShutter gpu(*gl.gpu, false);
    GameScreen game(width, height, &gpu);
    ASSERT_TRUE(game.IsReady());
    for (const auto& tank : game->AquariumsList) {
        game->ShowEmptyAquarium(tank->id);
        FillTank(game, 14, 5 * tank->id);
        game.Run(4);
        game->DropFood();
        for (const char* moment : {"", "_later"}) {
            game.Run(1.5);
            gpu.bOpen = true;
            game.Frame();
            gpu.bOpen = false;
            gl.Save("tank_" + std::to_string(tank->id) + moment + "_" + std::to_string(width));
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, TankPictures,
                         testing::Values(std::pair(1920, 1080), std::pair(1024, 600), std::pair(2400, 1080)),
                         [](const auto& info) { return std::to_string(info.param.first); });
