// What the windows of a busy screen cost in a frame, apart from the GPU.
#include <gtest/gtest.h>

#include "platform/Bench.h"
#include "ui/UiStage.h"
#include "ui/WinButton.h"
#include "ui/WinStyleBack.h"
#include "ui/WinText.h"

// Of the address sanitizer, whose headers aren't installed everywhere
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*onMalloc)(const volatile void*, size_t),
                                                         void (*onFree)(const volatile void*));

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

#ifdef __SANITIZE_ADDRESS__
TEST(FrameCost, AFrameInWhichNothingChangesAllocatesNothing) {
    UiStage stage;
    BuildScreen(stage);
    stage.Frame();
    stage.Frame();
    static int allocations = 0;
    const auto onAllocation = [](const volatile void*, size_t) { ++allocations; };
    ASSERT_TRUE(__sanitizer_install_malloc_and_free_hooks(onAllocation, [](const volatile void*) {}));
    stage.Frame();
    const int inFrame = allocations;
    EXPECT_EQ(inFrame, 0);
    EXPECT_GT(stage.gpu.draws.size(), 200u);
}
#endif

TEST(Bench, Windows) {
    if (!IsMeasuring()) GTEST_SKIP();
    UiStage stage;
    BuildScreen(stage);
    stage.Frame();
    ASSERT_GT(stage.gpu.draws.size(), 200u);
    const double frame = MedianMilliseconds(2000, [&] { stage.Frame(); });
    Report("frame of 220 windows with 60 texts, without the GPU", frame, "ms", "below 0.3");
}
