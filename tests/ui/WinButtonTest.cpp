#include "ui/WinButton.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"
#include "ui/WinText.h"

TEST(WinButton, PlacesItsCaption) {
    UiStage stage;
    const auto button = stage.Add<WinButton>(*stage.root, 0, 0, 300, 60);
    button->SetText("abc", 50);  // 53 wide
    EXPECT_EQ(button->winText->x, 123);
    EXPECT_EQ(button->winText->y, 5);
    button->SetTextOffset(10, 2);
    EXPECT_EQ(button->winText->x, 133);
    button->AlignText(WinButton::ALIGN_RIGHT);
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
        stage.Draw();
    }
    EXPECT_EQ(offsets, (std::vector{4, 4, 4, 0}));
}

TEST(WinButton, StretchesTheMiddleOfItsPicture) {
    UiStage stage;
    stage.AddTexture("interface/button.png");
    const auto button = stage.Add<WinButton>(*stage.root, 0, 0, 200, 60);
    button->SetImage("interface/button.png");
    button->b3ComponentsBack = true;
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 3u);
}
