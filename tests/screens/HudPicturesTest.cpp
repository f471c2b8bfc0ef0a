// Writes the play panel and the main screen's display into build/pictures/, on the real GPU.
#include <gtest/gtest.h>

#include "match3_view/WinM3Map.h"
#include "platform/GlStage.h"
#include "platform/GpuShutter.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Options.h"
#include "screens/WinM3PlayPanel.h"

namespace {

class HudPictures : public GameTest, public testing::WithParamInterface<std::pair<int, int>> {
protected:
    // The tank behind a level is a still of the first second.
    void OpenLevel(GameScreen& game, int level) {
        gpu.bOpen = true;
        game.OpenLevel(level);
        game.Run(1);
        gpu.bOpen = false;
        game.Run(1.5);
    }
    void Save(GameScreen& game, const std::string& name) {
        gpu.bOpen = true;
        game.Frame();
        gpu.bOpen = false;
        gl.Save("hud_" + name + "_" + std::to_string(width) + "x" + std::to_string(height));
    }

    const int width = GetParam().first, height = GetParam().second;
    GlStage gl{width, height};
    GpuShutter gpu{*gl.gpu, false};
};

}  // namespace

TEST_P(HudPictures, PanelInAllItsStates) {
    GameScreen game(width, height, &gpu);
    ASSERT_TRUE(game.IsReady());
    game.geo.BonusNum = {3, 0, 0, 0, 0, 12};
    OpenLevel(game, 12);
    WinM3PlayPanel& panel = *game->winpanel;
    Save(game, "panel");

    panel.SetTaskIcon1(1);
    panel.SetTaskProgress1(7, 40);
    panel.SetTaskIcon2(3);
    panel.SetTaskProgress2(20, 20);
    panel.SelectBonus(M3_BONUS_1);
    panel.SetTurns(605, true);
    panel.SetCharge(0.7);
    game.Run(1.5);
    panel.SetChargeGlow();
    game.Run(0.4);
    Save(game, "panel_time");

    game.CloseLevel();
    OpenLevel(game, 6);
    game->winpanel->SetTurns(7);
    Save(game, "panel_locked");
}

TEST_P(HudPictures, MainScreen) {
    GameScreen game(width, height, &gpu);
    ASSERT_TRUE(game.IsReady());
    game->ResetIdleTime();
    game->SetLevel(128);
    game.geo.lCoinsNum = 1234567;
    game.geo.lPremNum = 45;
    game->Update();
    game.Run(0.5);
    game.Click(*game->winEdit);
    Save(game, "main");

    game.geo.lLivesNum = 0;
    game.geo.lRefillTimeSeconds = 65;
    game.geo.bMusic = false;
    game->winEdit->ShowButtons(true);
    game->Update();
    game->ResetIdleTime();
    Save(game, "main_no_lives");

    game.geo.lUnlimLivesTimeSeconds = 5400;
    game->Update();
    Save(game, "main_unlimited");
}

INSTANTIATE_TEST_SUITE_P(Screens, HudPictures,
                         testing::Values(std::pair(1920, 1080), std::pair(1024, 600), std::pair(2400, 1080)),
                         [](const auto& info) { return std::to_string(info.param.first); });
