#include "social/WinM3List.h"

#include <gtest/gtest.h>

#include "social/WinM3ListRow.h"
#include "ui/UiStage.h"

namespace {

class Row : public WinM3ListRow {
public:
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
    EXPECT_NEAR(list->fInertia, -980, 1)
        << "half a screen in a quarter of a second, and a frame of slowing down";
    const double at = list->lContentOffset;
    Press(300);
    stage.Frame();
    EXPECT_EQ(list->lContentOffset, at) << "a press stops it";
}

TEST_F(WinM3ListTest, StaysBetweenItsEnds) {
    Press(100);
    list->onMouseMove(0, 900);
    EXPECT_EQ(list->lContentOffset, 0);
    list->onMouseMove(0, -5000);
    EXPECT_EQ(list->lContentOffset, kEnd);
    Release();
    for (int i = 0; i < 20; ++i) stage.Frame();
    EXPECT_EQ(list->lContentOffset, kEnd);

    list->Clear();
    EXPECT_EQ(list->lContentOffset, 0);
    list->AddRow<Row>(100, 10);
    Press(400);
    list->onMouseMove(0, 100);
    EXPECT_EQ(list->lContentOffset, 0) << "a list that fits has nowhere to go";
}

TEST_F(WinM3ListTest, LoadsThePicturesOfRowsInSight) {
    stage.Draw();
    EXPECT_EQ(rows[4]->shown, 1);
    EXPECT_EQ(rows[5]->shown, 0);
    Press(500);
    list->onMouseMove(0, 450);
    stage.Draw();
    EXPECT_EQ(rows[5]->shown, 1);
    EXPECT_EQ(rows[4]->shown, 1) << "once";
    EXPECT_EQ(rows[19]->shown, 0);
}
