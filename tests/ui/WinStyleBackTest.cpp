#include "ui/WinStyleBack2.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"

TEST(WinStyleBack, HasAsManyPiecesAsItsHeightAllows) {
    UiStage stage;
    stage.geo.fScreenScale = 0.7;  // corners of 179 pixels
    stage.AddTexture("interface/window_style_win_s.png", 256, 512);
    const auto frame = stage.Add<WinStyleBack>(*stage.root, 0, 0, 800, 358);
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 0u);  // the mask is missing

    stage.AddTexture("interface/window_style_mask_common_s.png", 256, 512);
    CloseWin(*&const_cast<std::shared_ptr<WinStyleBack>&>(frame));
    const auto ready = stage.Add<WinStyleBack>(*stage.root, 0, 0, 800, 358);
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 6u);
    ready->SetSize(800, 359);
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 9u);
    ready->bOnlyTop = true;
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 3u);
}
