/*
 * Lays out one card for each record in DBAchievList and moves them all by the offset of a single
 * scroll. Dragging and the scroll's own motion in ProcessFrame both end in OffsetUpdate, which
 * places the cards anew. The cards point into DBAchievList, so its records must not move in memory
 * while the window is open.
 */
#include "social/WinM3Achievements.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "social/WinM3Clip.h"

namespace {
constexpr double kRefHeight = 900, kRefBelowMiddle = 32;
constexpr double kRefCardWidth = 630, kRefCardHeight = 750, kRefGap = 20;
}  // namespace

WinM3Achievements::WinM3Achievements(GeoS& geo) : WinM3Dialog(geo, Frame::Window, 0, 0) {
    Resize(geo.lWidth - 4 * int(Px(16)), Px(kRefHeight));
    Move((geo.lWidth - lWidth) / 2., (geo.lHeight - lHeight) / 2. + Px(kRefBelowMiddle));

    winStripFrame = NewChild<WinG>();
    winStripFrame->SetSize(lWidth - 2 * int(Px(60)), lHeight);
    winStripFrame->Move(int(Px(60)), 0);
    winStrip = NewChild<WinM3Clip>(*winStripFrame);
    MakeObjectsList();
    AddTab(Game::me->GetString("sid_achievements"));
    AddCloseButton();
}

void WinM3Achievements::MakeObjectsList() {
    step_x = Px(kRefCardWidth + kRefGap);
    border_offset_x = int(Px(60)) + int(Px(8));
    border_offset_y = int(Px(20)) + int(Px(63));
    for (ItemDesc& achiev : Game::me->DBAchievList) {
        auto card = winStrip->NewChild<WinM3AchievIcon>();
        card->SetSize(Px(kRefCardWidth) - int(Px(16)), Px(kRefCardHeight) - int(Px(16)));
        card->Set(achiev);
        IconsList.push_back(card);
    }
    const int cards = int(IconsList.size());
    // The last card has no gap after it: three cards of 630 with a step of 650 need 2 * 650 + 630
    // = 1930. The borders are added on both sides below.
    const int length = cards > 0 ? int((cards - 1) * step_x + Px(kRefCardWidth)) : 0;
    scroll.SetLength(length + 2 * border_offset_x, lWidth);
    // The offset is kept in geo, so a newly opened window starts where the last drag left the
    // strip.
    scroll.MoveTo(geo.lAquaShopOffsetX);
    OffsetUpdate();
}

void WinM3Achievements::Update() {
    for (const auto& card : IconsList) card->Set(*card->Desc);
}

void WinM3Achievements::OffsetUpdate() {
    for (size_t i = 0; i < IconsList.size(); ++i) {
        WinG& card = *IconsList[i];
        card.Move(scroll.Offset() + border_offset_x + i * step_x, border_offset_y);
        // A card that shows even in part, or just touches an edge, stays visible.
        card.bVisible = card.x <= lWidth && card.x + card.lWidth >= 0;
    }
}

void WinM3Achievements::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") Game::me->OpenAchievements(false);
}

void WinM3Achievements::onMouseDown(int x, int y) {
    scroll.Press(x, y);
}

void WinM3Achievements::onMouseMove(int x, int y) {
    if (!scroll.Drag(x, y)) return;
    geo.lAquaShopOffsetX = scroll.Offset();
    OffsetUpdate();
}

void WinM3Achievements::ProcessFrame(bool bProcessList) {
    WinM3Dialog::ProcessFrame(bProcessList);
    if (scroll.ProcessFrame()) OffsetUpdate();
}
