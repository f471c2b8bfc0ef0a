/*
 * Checks where a button puts its caption, how the caption dips after a click and how a picture is
 * drawn in three parts. The first two tests read positions and offsets from the caption's window;
 * the last one renders through a GlStage and reads pixels back.
 */
#include "ui/WinButton.h"

#include <gtest/gtest.h>

#include "platform/GlStage.h"
#include "ui/UiStage.h"
#include "ui/WinText.h"

TEST(WinButton, PlacesItsCaption) {
    UiStage stage;
    const auto button = stage.Add<WinButton>(*stage.root, 0, 0, 300, 60);
    button->SetText("abc", 50);  // 53 wide
    // (300 - 53) / 2 is 123.5, cut to 123.
    EXPECT_EQ(button->winText->x, 123);
    EXPECT_EQ(button->winText->y, 5);
    button->SetTextOffset(10, 2);
    EXPECT_EQ(button->winText->x, 133);
    button->AlignText(WinButton::ALIGN_RIGHT);
    // Aligned right, the offset of 10 counts inwards from the edge; centred, it moved the caption
    // to the right.
    EXPECT_EQ(button->winText->x, 300 - 53 - 10);
    button->SetText("ab", 50);  // 37 wide; aligned again at the next drawing
    stage.Draw();
    EXPECT_EQ(button->winText->x, 300 - 37 - 10);

    stage.geo.fScreenScale = 0.5;
    button->bAutosize = true;
    button->SetText("abc", 50);
    EXPECT_EQ(button->lWidth, 53 + 32);
}

TEST(WinButton, DipsForATenthOfASecond) {
    UiStage stage;  // 0.05 s a frame
    const auto button = stage.Add<WinButton>(*stage.root, 0, 0, 100, 60);
    button->SetText("abc", 20);
    button->SetClickAnimation(true, 0, 4);
    stage.Click(50, 30);
    std::vector<int> offsets;
    for (int i = 0; i < 4; ++i) {
        stage.root->ProcessFrame();
        offsets.push_back(button->winText->lClickAnimateOffsetY);
    }
    EXPECT_EQ(offsets, (std::vector{4, 4, 4, 0}));
}

TEST(WinButton, StretchesTheMiddleOfItsPicture) {
    GlStage gl(256, 64);
    TestPlatform machine;
    machine.stage.width = 256;
    machine.stage.height = 64;
    GeoS geo(machine, nullptr);
    geo.onContext3DCreate(*gl.gpu);

    const auto picture = std::make_shared<Bitmap>(64, 64, 0xFF00FF00);
    picture->Copy(Bitmap(19, 64, 0xFFFF0000), 0, 0);  // three tenths at each end
    // 45 + 19 = 64, so the blue end is flush with the right edge.
    picture->Copy(Bitmap(19, 64, 0xFF0000FF), 45, 0);
    const auto texture = geo.NewTexture("interface/button.png", picture);
    WinButton button(geo);
    button.SetSize(200, 60);
    button.SetImage("interface/button.png");
    button.b3ComponentsBack = true;
    geo.Render(nullptr, &button);

    // The samples lie 3 pixels to either side of 30 and 170, where the ends meet the middle.
    // Stretched evenly, the red end would reach 200 * 19 / 64, about 59, and the pixel at 33 would
    // be red.
    const struct {
        int x;
        uint32_t color;
    } expected[] = {{27, 0xFF0000}, {33, 0x00FF00}, {167, 0x00FF00}, {173, 0x0000FF}, {197, 0x0000FF}};
    for (const auto& [x, color] : expected) EXPECT_EQ(gl.Pixel(x, 30) & 0xFFFFFF, color) << x;
}
