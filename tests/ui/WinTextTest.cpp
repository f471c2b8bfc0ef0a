/*
 * Checks how a text window takes its size, waits for GPU and font, and uses buffers and draws when
 * its text changes. The widths come from the box font: at a height of 50 a small letter advances
 * by 16, and the end of a line adds 5.
 */
#include "ui/WinText.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"
#include "ui/WinButton.h"

TEST(WinText, IsAsLargeAsItsText) {
    UiStage stage;
    const auto text = stage.root->NewChild<WinText>();
    text->SetText("abc", 50);
    EXPECT_EQ(text->lWidth, 53);
    EXPECT_EQ(text->lHeight, 50);
    // The last space is not counted; with it the width would be 69.
    EXPECT_EQ(text->GetTextLen("abc ", 0.5), 53);
    text->SetText("");  // keeps its size, shows nothing
    EXPECT_EQ(text->lWidth, 53);
    stage.Draw();
    EXPECT_TRUE(stage.gpu.draws.empty());

    const auto block = stage.root->NewChild<WinText>();
    block->bMultyline = block->bAjustHeight = true;
    block->SetText("ab\ncd", 20);  // no width yet
    // A block that wraps needs a width first; until then the text is not taken.
    EXPECT_EQ(block->sText, "");
    block->SetSize(100, 10);
    block->SetText("ab\ncd", 20);
    EXPECT_EQ(block->lHeight, 42);
}

TEST(WinText, ShrinksToAWidth) {
    UiStage stage;
    const auto text = stage.root->NewChild<WinText>();
    text->SetText("aaaaaaaaaa", 50);  // 165 pixels
    text->FitToWidth(100);
    EXPECT_LE(text->lWidth, 100);
    // At 30 the text is about 99 wide; at 31 it would be past 100.
    EXPECT_EQ(text->lFontHeight, 30);
    EXPECT_EQ(text->lHeight, 30);
    text->FitToWidth(5);
    // The height goes no lower than this, though the text is still wider than 5.
    EXPECT_EQ(text->lFontHeight, 13);
}

TEST(WinText, WaitsForGpuAndFont) {
    UiStage stage(false);
    const auto button = stage.Add<WinButton>(*stage.root, 0, 0, 200, 60);
    button->SetText("abc", 50);
    // The height is known before there is a font to measure with.
    EXPECT_EQ(button->winText->lHeight, 50);
    stage.Draw();
    stage.StartGpu();
    stage.Draw();
    EXPECT_TRUE(stage.gpu.draws.empty());
    stage.LoadFont();
    stage.Draw();  // lays the text out
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 1u);
    EXPECT_EQ(button->winText->x, (200 - 53) / 2);

    stage.gpu.LoseObjects();
    // The text is not set again: the window has to restore what it draws by itself.
    stage.StartGpu();
    stage.Draw();
    EXPECT_EQ(stage.gpu.draws.size(), 1u);
}

TEST(WinText, DrawsOnlyTheNewText) {
    UiStage stage;
    const auto text = stage.root->NewChild<WinText>();
    text->SetText("abcd", 50);
    text->SetShadow(0, 0.2);
    stage.gpu.Reset();
    text->SetText("abcd", 50);
    // The same text at the same height uploads nothing.
    EXPECT_EQ(stage.gpu.uploads, 0);
    text->SetText("a12d", 50);
    stage.Draw();
    ASSERT_EQ(stage.gpu.draws.size(), 2u);  // halo and text
    // The font has no digits, so a and d remain, with two triangles each.
    EXPECT_EQ(stage.gpu.draws[1].triangles, 4);
    EXPECT_EQ(text->fShadowAlpha, 1);

    const int buffers = stage.gpu.vertexBuffers;
    text->SetText("abcdefgh", 50);
    EXPECT_EQ(stage.gpu.vertexBuffers, buffers);
    text->Release();
    EXPECT_EQ(stage.gpu.vertexBuffers, buffers - 1);
}

TEST(WinText, ItsEdgeIsAsWideAsAPixelOfTheWindow) {
    UiStage stage;
    stage.root->NewChild<WinText>()->SetText("abc", 50);
    const auto steepness = [&](double pixels) {
        stage.gpu.pixelScale = pixels;
        stage.Draw();
        return stage.gpu.fragmentConstants[0][2];
    };
    // With twice the pixels to a unit the edge must be twice as steep to stay one pixel wide.
    EXPECT_FLOAT_EQ(steepness(2), 2 * steepness(1));
}
