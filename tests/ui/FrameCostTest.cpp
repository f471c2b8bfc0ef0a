// What the windows of a busy screen cost in a frame, apart from the GPU.
#include <gtest/gtest.h>

#include "platform/Allocations.h"
#include "platform/Bench.h"
#include "ui/UiStage.h"
#include "ui/WinButton.h"
#include "ui/WinStyleBack.h"
#include "ui/WinText.h"

namespace {

// 20 rows of a list: a back, a picture, six small windows and a button with its caption, and two texts.
void BuildScreen(UiStage& stage) {
    stage.AddTexture("interface/icon.png");
    for (int i = 0; i < 20; ++i) {
        const auto row = stage.Add(*stage.root, 100, 50 * i, 800, 50);
        row->SetGradientFill(0xFFFFFFFF, 0xFF2A92FE);
        row->lRoundRect = 10;
        for (int k = 0; k < 6; ++k) {
            const auto icon = stage.Add(*row, 50 * k, 0, 40, 40);
            icon->SetShader("sprite_copy_a");
            icon->SetTech("font");
            icon->SetImage("interface/icon.png");
        }
        const auto button = stage.Add<WinButton>(*row, 600, 0, 200, 50);
        button->SetBackColor(0x3E9A12);
        button->SetText("collect", 30);
        for (int k = 0; k < 2; ++k) {
            const auto text = row->NewChild<WinText>();
            text->SetText("some player", 30);
            text->Move(300, 25 * k);
        }
    }
}

}  // namespace

TEST(FrameCost, AFrameInWhichNothingChangesAllocatesNothing) {
    if (!CountsAllocations()) GTEST_SKIP();
    UiStage stage;
    BuildScreen(stage);
    stage.Frame();
    stage.Frame();
    EXPECT_EQ(AllocationsIn([&] { stage.Frame(); }), 0);
    EXPECT_GT(stage.gpu.draws.size(), 200u);
}

TEST(Bench, Windows) {
    if (!IsMeasuring()) GTEST_SKIP();
    UiStage stage;
    BuildScreen(stage);
    stage.Frame();
    ASSERT_GT(stage.gpu.draws.size(), 200u);
    const double frame = MedianMilliseconds(2000, [&] { stage.Frame(); });
    Report("frame of 220 windows with 60 texts, without the GPU", frame, "ms", "below 0.3");
}
