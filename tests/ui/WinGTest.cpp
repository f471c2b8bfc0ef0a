/*
 * Exercises windows as a tree: finding them under the pointer, moving them, passing alpha down,
 * drawing them with and without a picture, and closing them at awkward moments. The tests build a
 * few windows under the stage's root, act on one and read the effect on the others, on the
 * counters or in the recorded draws.
 */
#include "ui/WinG.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"
#include "ui/WinButton.h"
#include "ui/WinStyleBack.h"
#include "ui/WinText.h"

TEST(WinG, FindsTheWindowUnderThePointer) {
    UiStage stage;
    const auto panel = stage.Add(*stage.root, 100, 100, 200, 100);
    const auto left = stage.Add(*panel, 0, 0, 50, 50);
    const auto right = stage.Add(*panel, 50, 0, 50, 50);     // shares an edge with the left one
    const auto outside = stage.Add(*panel, 300, 0, 50, 50);  // reaches out of its parent
    const auto hidden = stage.Add(*panel, 0, 60, 50, 20);
    const auto inHidden = stage.Add(*hidden, 0, 0, 50, 20);
    // The root is not in this list, and a point that misses the panel and its children is expected
    // to give null.
    for (const auto& win : {panel, left, right, outside, hidden, inHidden}) win->bMouse = true;
    hidden->bVisible = false;

    // Both edges belong to a window: the panel covers 100 to 300 across, so 300 hits and 301
    // misses. At 150 both left and right match, and the one added later wins. The outside window
    // is found at 410 although its parent ends at 300, and a point on the hidden one goes to the
    // panel behind it.
    const struct {
        int x, y;
        const WinG* expected;
    } cases[] = {
        {110, 110, left.get()},    {150, 110, right.get()}, {200, 150, right.get()},
        {201, 150, panel.get()},   {300, 200, panel.get()}, {301, 200, nullptr},
        {410, 110, outside.get()}, {110, 170, panel.get()}, {99, 100, nullptr},
    };
    for (const auto& c : cases)
        EXPECT_EQ(stage.root->GetCursorWin(c.x, c.y), c.expected) << c.x << ", " << c.y;

    panel->bMouse = false;  // lets clicks fall through, but not those on its children
    EXPECT_EQ(stage.root->GetCursorWin(201, 150), nullptr);
    EXPECT_EQ(stage.root->GetCursorWin(110, 110), left.get());
    // The margin widens the window's 100 to 150 to 155, while a negative one narrows it to start
    // at 105, which leaves 104 out.
    EXPECT_TRUE(left->IsPointInside(155, 155, 5));
    EXPECT_FALSE(left->IsPointInside(104, 104, -5));
}

TEST(WinG, MovesWithItsParentAndKeepsWholePixels) {
    UiStage stage;
    const auto panel = stage.Add(*stage.root, 10, 20, 200, 300);
    const auto child = stage.Add(*panel, 5, 5, 101, 50);
    const auto grandchild = stage.Add(*child, 1, 1, 10, 10);
    // Fractions are cut towards zero, to -30 and 40. The grandchild then stands at -30 + 5 + 1 =
    // -24 and 40 + 5 + 1 = 46.
    panel->Move(-30.9, 40.9);
    EXPECT_EQ(panel->x, -30);
    EXPECT_EQ(grandchild->screen_pos.x, -24);
    EXPECT_EQ(grandchild->screen_pos.y, 46);
    // Centred: (200 - 101) / 2 is 49.5, cut to 49. At the bottom: 300 - 50 = 250.
    child->MoveR(WinG::R_POS_CENTER, WinG::R_POS_BOTTOM);
    EXPECT_EQ(child->x, 49);
    EXPECT_EQ(child->y, 250);
}

TEST(WinG, AlphaReachesEverythingBelow) {
    UiStage stage;
    const auto child = stage.Add(*stage.root, 0, 0, 10, 10);
    const auto grandchild = stage.Add(*child, 0, 0, 10, 10);
    child->SetAlpha(0.5);
    // Set after the child's own alpha, so the change has to travel down two levels: the child gets
    // 0.5 from the root, the grandchild 0.5 * 0.5 = 0.25.
    stage.root->SetImageAlpha(0.5);
    EXPECT_EQ(child->fParentAlpha, 0.5);
    EXPECT_EQ(grandchild->fParentAlpha, 0.25);
    // Alpha stops at 1, and at full alpha the flag is down again.
    stage.root->SetImageAlpha(1.5);
    EXPECT_EQ(stage.root->fBackAlpha, 1);
    EXPECT_FALSE(stage.root->bSetImageAlpha);
}

TEST(WinG, ShowsItsFillUntilThePictureHasLoaded) {
    UiStage stage;
    const auto win = stage.Add(*stage.root, 0, 0, 100, 40);
    win->SetBackColor(0x0000FF, 0.8);
    win->SetShader("sprite_copy_a");
    // This name was not added to the stage, so the one draw has no texture and shows the fill.
    win->SetImage("interface/late.png");
    stage.root->SetImageAlpha(0.5);
    stage.Draw();
    ASSERT_EQ(stage.gpu.draws.size(), 1u);
    EXPECT_FALSE(stage.gpu.draws[0].textures[0]);
    EXPECT_FLOAT_EQ(stage.gpu.fragmentConstants[0][3], 0.8f);  // flat fills don't fade with their parent

    stage.AddTexture("interface/ready.png");
    win->SetImage("interface/ready.png");
    stage.Draw();
    ASSERT_EQ(stage.gpu.draws.size(), 1u);
    EXPECT_EQ(stage.gpu.draws[0].textures[0], win->WinTexture->HWTexture);
    // With its picture there, the window does fade with its parent: 0.8 * 0.5.
    EXPECT_FLOAT_EQ(stage.gpu.fragmentConstants[0][3], 0.4f);

    win->SetBorder(3, 0);
    stage.Draw();
    // One draw for the picture and four for the border.
    EXPECT_EQ(stage.gpu.draws.size(), 5u);
}

// Windows close themselves and each other while they are being walked, drawn and clicked. The sanitizer
// watches; what is left to test is that nothing of a closed window acts any more.
TEST(WinG, ClosesAtAnyMoment) {
    // The hooks run before the base methods, so a window that closes itself in one still goes
    // through the base method, and through the frame counter after it. The object has to stay
    // alive until these calls return.
    struct Closer : WinG {
        using WinG::WinG;
        void ProcessFrame(bool bProcessList) override {
            if (onFrame) onFrame();
            WinG::ProcessFrame(bProcessList);
            ++frames;
        }
        void Render(bool bProcessList) override {
            if (onRender) onRender();
            WinG::Render(bProcessList);
        }
        std::function<void()> onFrame, onRender;
        int frames = 0;
    };
    UiStage stage;
    stage.AddTexture("interface/a.png");
    // The same scene twice, closed once during processing and once during drawing.
    for (auto when : {&Closer::onFrame, &Closer::onRender}) {
        auto first = stage.Add<Closer>(*stage.root, 0, 0, 10, 10);
        auto second = stage.Add<Closer>(*stage.root, 0, 0, 10, 10);
        auto third = stage.Add<Closer>(*stage.root, 0, 0, 10, 10);
        // Gives the closing window a child with a loaded picture, so there is something below it
        // that could still be drawn.
        stage.Add(*second, 0, 0, 10, 10)->SetImage("interface/a.png");
        ((*second).*when) = [&] {
            // Closes the sibling before the current window, the one after it and then the window
            // itself, so the list changes on both sides of the walk.
            CloseWin(first);
            CloseWin(third);
            CloseWin(second);
        };
        stage.Frame();
        EXPECT_FALSE(first || second || third);
        EXPECT_TRUE(stage.root->List.empty());
        stage.Frame();
    }
}

// A handler may go on building its window after a callback has closed it.
TEST(WinG, WhatAClosedWindowStillMakesHoldsNothing) {
    UiStage stage;
    auto dialog = stage.root->NewChild<WinG>();
    // CloseWin empties the pointer it is given; this second one keeps the window usable
    // afterwards.
    const auto closed = dialog;
    CloseWin(dialog);
    // Counted after closing, so that a difference can only come from what the closed window makes.
    const int buffers = stage.gpu.vertexBuffers;
    const auto textures = stage.geo.TexturesList.size();
    closed->NewChild<WinText>()->SetText("abc", 50);
    closed->NewChild<WinStyleBack>()->SetImage("interface/late.png");
    EXPECT_EQ(stage.gpu.vertexBuffers, buffers);
    EXPECT_EQ(stage.geo.TexturesList.size(), textures);
}

TEST(WinG, AnEffectRunsWithTheFramesAndWaitsWhileHidden) {
    UiStage stage;  // 0.05 s a frame
    const auto panel = stage.Add(*stage.root, 0, 0, 200, 200);
    const auto rays = stage.Add(*panel, 0, 0, 100, 100);
    rays->SetShader("radial_rays");
    rays->bShaderImage = true;
    stage.Frame();
    stage.Draw();
    stage.Draw();
    // One frame and three drawings have passed, the frame's own included: time moves with
    // processing, not with drawing.
    EXPECT_DOUBLE_EQ(rays->fTime, 0.05);
    // Hides the parent, not the window with the effect, which has to stand still all the same.
    panel->Off();
    stage.Frame();
    EXPECT_DOUBLE_EQ(rays->fTime, 0.05);
}

TEST(WinG, AButtonMayCloseItsOwnDialog) {
    struct Dialog : WinG {
        explicit Dialog(GeoS& geo) : WinG(geo) {
            button = NewChild<WinButton>();
            button->SetSize(100, 50);
            button->SetText("ok", 20);
            button->SetClickAnimation(true, 0, 4);
            button->pOnButtonClick = Bind(this, &Dialog::OnButtonClick);
        }
        void OnButtonClick(WinG* win) {
            ++clicks;
            // Empties the button's handler while it is being called, and the next line closes the
            // dialog that owns the button. Nothing here may touch the dialog after that.
            win->pOnButtonClick = nullptr;
            onClick();
        }
        std::shared_ptr<WinButton> button;
        std::function<void()> onClick;
        int clicks = 0;
    };
    UiStage stage;
    auto dialog = stage.root->NewChild<Dialog>();
    const Weak<Dialog> seen(dialog);
    // The button and a copy of its handler are held apart from the dialog, so both can be tried
    // once it is closed.
    const auto button = dialog->button;
    const auto handler = button->pOnButtonClick;
    dialog->onClick = [&] { CloseWin(dialog); };
    stage.Click(10, 10);
    EXPECT_FALSE(dialog);
    EXPECT_FALSE(seen);
    // The click was to start the dip, but a button closed by its own handler must not begin one.
    EXPECT_EQ(button->fClickAnimateTime, 0);
    handler(button.get());  // bound to the closed dialog: does nothing
    stage.Frame();
    // Called again because the frame has emptied the bin in between.
    handler(button.get());
}
