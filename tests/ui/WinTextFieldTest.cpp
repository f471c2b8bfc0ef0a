/*
 * Drives a text field by keys, typed text and the pointer, and reads the result from its
 * callbacks, its text or the clipboard. Each test gets a fresh stage with one field under the
 * root. Drag joins the steps of a selection: press, move, a frame, release and copy.
 */
#include "ui/WinTextField.h"

#include <gtest/gtest.h>

#include "ui/UiStage.h"

// Letters are 40 of 100 wide, so 8 pixels at a height of 20.
class WinTextFieldTest : public testing::Test {
protected:
    WinTextFieldTest() {
        field->SetSize(200, 100);
        field->Move(300, 200);
    }
    // What a drag from one place of the text to another selects: pixels from its upper left corner
    std::string Drag(double x0, double y0, double x1, double y1) {
        // The field stands at 300, 200 and its text begins 5 pixels further in.
        const auto at = [&](double x, double y) { return std::pair(305 + x, 205 + y); };
        const auto [fromX, fromY] = at(x0, y0);
        const auto [toX, toY] = at(x1, y1);
        // The field itself is told only of the press. The move goes to the engine, and the frame
        // before the release is what lets the selection follow the pointer.
        stage.geo.onMouseDown(fromX, fromY);
        field->onMouseDown(int(fromX), int(fromY));
        stage.geo.onMouseMove(toX, toY);
        stage.Frame();
        stage.geo.onMouseUp(toX, toY);
        field->OnKey(StageKey::Copy);
        return stage.machine.stage.clipboard;
    }

    UiStage stage;
    // Declared after the stage because the stage's root makes it.
    std::shared_ptr<WinTextField> field = stage.root->NewChild<WinTextField>();
};

TEST_F(WinTextFieldTest, HasTheKeyboardUntilItCloses) {
    field->SetText("old", 20);
    EXPECT_TRUE(stage.machine.stage.textInput);
    ASSERT_EQ(WinTextField::Focused(), field.get());
    std::string heard;
    field->pOnChange = [&] { heard += field->Text() + "|"; };
    field->pOnEnd = [&](bool bEnter) {
        heard += bEnter ? "enter" : "escape";
        // The field closes inside its own callback, and the pointer is empty from then on, so the
        // lines after Enter don't use it.
        CloseWin(field);
    };
    // The first letter replaces "old". Left then puts the caret between a and b, and Backspace
    // takes the a.
    field->OnText("a");
    field->OnText("b");
    field->OnKey(StageKey::Left);
    field->OnKey(StageKey::Backspace);
    field->OnKey(StageKey::Enter);
    EXPECT_EQ(heard, "a|ab|b|enter");
    EXPECT_EQ(WinTextField::Focused(), nullptr);
    EXPECT_FALSE(stage.machine.stage.textInput);
    stage.Frame();
}

TEST_F(WinTextFieldTest, ALongTextIsReadSelectedAndCopied) {
    field->bReadOnly = true;
    std::string text = "first\n\nthe second line is too long for the field\n";
    for (int i = 0; i < 20; ++i) text += "x\n";
    field->SetText(text, 20);
    stage.Frame();
    field->OnKey(StageKey::Cut);
    EXPECT_EQ(stage.machine.stage.clipboard, text);  // all of it, and nothing is gone
    field->OnText("typed");
    field->OnKey(StageKey::Delete);
    EXPECT_EQ(field->Text(), text);

    EXPECT_EQ(Drag(0, 5, 1000, 5), "first");
    // The empty line counts, so this height falls on the third. The space at the break stays with
    // the line it ends.
    EXPECT_EQ(Drag(0, 49, 1000, 49), "the second line is too long ");
    // Brings the fourth line to the top, which is the wrapped rest of the long one.
    field->Scroll(3);
    EXPECT_EQ(Drag(0, 5, 1000, 5), "for the field");
    // Stops at the first line. The drag after it runs backwards and selects the same text.
    field->Scroll(-100);
    EXPECT_EQ(Drag(1000, 5, 0, 5), "first");
    // A drag out of the field scrolls
    stage.geo.onMouseDown(310, 210);
    field->onMouseDown(310, 210);
    stage.geo.onMouseMove(310, 900);
    // The pointer rests far below the field, so the frames alone carry the scrolling and the
    // selection on.
    for (int i = 0; i < 30; ++i) stage.Frame();
    field->OnKey(StageKey::Copy);
    EXPECT_TRUE(text.ends_with(stage.machine.stage.clipboard + "\n") ||
                text.ends_with(stage.machine.stage.clipboard));
    // The text has 7 + 42 + 40 = 89 characters, so more than 80 means that the selection got into
    // the last lines.
    EXPECT_GT(stage.machine.stage.clipboard.size(), 80u);
}
