/*
 * Drives a scrolling list by hand and checks where it stands, what counts as a tap and when rows
 * load their pictures. A press sets bLMBOn and calls onMouseDown, a move calls onMouseMove, and a
 * release is just the cleared flag, noticed in the next frame, which starts the glide. Offsets are
 * 0 at the top and negative further down. The frames run between press and move are the time the
 * throw is measured by, so their number matters to the results.
 */
#include "social/WinM3List.h"

#include <gtest/gtest.h>

#include "social/WinM3ListRow.h"
#include "ui/UiStage.h"
#include "ui/WinButton.h"

namespace {

class Row : public WinM3ListRow {
public:
    // The flag asks for a picture, and the override merely counts the calls, so no image is
    // needed.
    explicit Row(GeoS& geo) : WinM3ListRow(geo) { bNeedIconSet = true; }
    void ShowPicture() override { shown++; }
    int shown = 0;
};

// 20 rows of 100 pixels with gaps of 10, seen through an opening 500 high. A frame takes 0.05 s.
class WinM3ListTest : public testing::Test {
protected:
    WinM3ListTest() {
        list->SetSize(600, 700);
        list->SetClip(50, 100, 500, 500);
        for (int i = 0; i < 20; ++i) rows.push_back(list->AddRow<Row>(100, 10));
    }
    void Press(int y) {
        stage.geo.bLMBOn = true;
        list->onMouseDown(0, y);
    }
    void Release() { stage.geo.bLMBOn = false; }  // beside the list, as it may happen

    UiStage stage;
    std::shared_ptr<WinM3List> list = stage.root->NewChild<WinM3List>();
    std::vector<std::shared_ptr<Row>> rows;
    // Twenty rows and the nineteen gaps between them are 2190 high; 500 of that is in sight, so
    // the last offset is -1690.
    const int kEnd = 500 - (19 * 110 + 100);
};

}  // namespace

TEST_F(WinM3ListTest, FollowsTheFingerAndGlidesOn) {
    Press(1000);
    for (int i = 0; i < 5; ++i) stage.Frame();  // 0.25 s
    list->onMouseMove(0, 460);
    EXPECT_EQ(rows[0]->screen_pos.y, 100 - 540);
    Release();
    stage.Frame();
    const double at = list->scroll.Offset();
    // One frame of 0.05 s at 1000 pixels a second adds 50 to the 540 dragged.
    EXPECT_NEAR(at, -540 - 50, 1) << "half a screen in a quarter of a second: 1000 pixels a second";
    Press(300);
    stage.Frame();
    EXPECT_EQ(list->scroll.Offset(), at) << "a press stops it";
}

TEST_F(WinM3ListTest, APressThatStopsItIsNoTap) {
    int taps = 0;
    list->pOnTap = [&](int, int) { taps++; };
    const auto button = rows[9]->NewChild<WinButton>();
    button->SetSize(500, 100);
    button->pOnButtonClick = [&](WinG*) { taps++; };
    const auto tap = [&] {
        // The place is read anew for each tap, because the list has moved. At -590 the tenth row,
        // 990 down the list, stands at 500 and is still within the opening.
        const int x = int(button->screen_pos.x) + 10, y = int(button->screen_pos.y) + 10;
        stage.geo.bLMBOn = true;
        list->GetCursorWin(x, y)->onMouseDown(x, y);
        stage.geo.bLMBOn = false;
        list->GetCursorWin(x, y)->ProcessClick(x, y);
        stage.Frame();
    };
    Press(1000);
    for (int i = 0; i < 5; ++i) stage.Frame();
    list->onMouseMove(0, 460);
    Release();
    stage.Frame();
    tap();
    EXPECT_EQ(taps, 0) << "of the button that passes by";
    tap();
    EXPECT_EQ(taps, 1) << "now it stands still";

    Press(100);
    list->onMouseMove(0, 900);
    Release();
    for (int i = 0; i < 5; ++i) stage.Frame();
    list->onMouseDown(0, 150);
    list->ProcessClick(0, 150);
    EXPECT_EQ(taps, 2) << "at its end it rests, however hard it was thrown";
}

TEST_F(WinM3ListTest, StaysBetweenItsEnds) {
    Press(100);
    list->onMouseMove(0, 900);
    EXPECT_EQ(list->scroll.Offset(), 0);
    list->onMouseMove(0, -5000);
    EXPECT_EQ(list->scroll.Offset(), kEnd);
    Release();
    for (int i = 0; i < 20; ++i) stage.Frame();
    EXPECT_EQ(list->scroll.Offset(), kEnd);

    list->Clear();
    EXPECT_EQ(list->scroll.Offset(), 0);
    // A single row of 100 would put the end at +400, so the range must shrink to 0 instead.
    list->AddRow<Row>(100, 10);
    Press(400);
    list->onMouseMove(0, 100);
    EXPECT_EQ(list->scroll.Offset(), 0) << "a list that fits has nowhere to go";
}

TEST_F(WinM3ListTest, LoadsThePicturesOfRowsInSight) {
    stage.Draw();
    EXPECT_EQ(rows[4]->shown, 1);
    EXPECT_EQ(rows[5]->shown, 0);
    Press(500);
    // Row 5 starts at 550. Moved up by 50, its top just touches the lower edge at 500, and that
    // already counts as in sight.
    list->onMouseMove(0, 450);
    stage.Draw();
    EXPECT_EQ(rows[5]->shown, 1);
    EXPECT_EQ(rows[4]->shown, 1) << "once";
    EXPECT_EQ(rows[19]->shown, 0);
}
