/*
 * Counts the draws of a window's background just above and at the height where its middle row
 * disappears, for the top alone, and without the mask picture.
 */
#include "ui/WinStyleBack2.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"

TEST(WinStyleBack, HasAsManyPiecesAsItsHeightAllows) {
    const struct {
        bool mask;
        int height;
        bool onlyTop;
        // Two corners take 358 pixels, so 359 leaves one for the middle row: three rows of three
        // pieces.
        size_t pieces;
    } cases[] = {
        {true, 359, false, 9},
        {true, 358, false, 6},  // no room between corners of 179 pixels
        {true, 359, true, 3},
        {false, 359, false, 0},  // nothing shows before the mask has come
    };
    for (const auto& c : cases) {
        UiStage stage;
        stage.geo.fScreenScale = 0.7;
        stage.AddTexture("interface/window_style_win_s.png", 256, 512);
        if (c.mask) stage.AddTexture("interface/window_style_mask_common_s.png", 256, 512);
        stage.Add<WinStyleBack>(*stage.root, 0, 0, 800, c.height)->bOnlyTop = c.onlyTop;
        stage.Draw();
        EXPECT_EQ(stage.gpu.draws.size(), c.pieces) << c.height;
    }
}
