/*
 * Lays all the game's portraits out in a grid inside a scrolling list and marks the player's
 * current one. The list reports taps to Pick, which stores the new code in the game, refreshes the
 * profile dialog and moves the mark.
 */
#include "social/WinM3ProfileIconSelector.h"

#include "game/Game.h"
#include "social/Social.h"
#include "social/WinM3PlayerProfile.h"
#include "social/WinM3Portrait.h"

namespace {
constexpr int kColumns = 4;
constexpr double kRefSize = 194, kRefStep = 214;
}  // namespace

WinM3ProfileIconSelector::WinM3ProfileIconSelector(GeoS& geo)
    : WinM3SocialDialog(geo, Game::me->GetString("Select Icon")) {
    winList = AddList();
    winList->pOnTap = Bind(this, &WinM3ProfileIconSelector::Pick);
    MakeObjectsList();
}

void WinM3ProfileIconSelector::MakeObjectsList() {
    const WinG& opening = *winList->winContentFrame;
    // Whole pixels keep the gaps between portraits equal.
    const double size = int(Px(kRefSize)), step = int(Px(kRefStep));
    // Centres the grid: in an opening 1000 wide at x 0, with size 194 and step 214, the columns
    // take 836 and left is 82.
    const double left = opening.x + (opening.lWidth - (kColumns - 1) * step - size) / 2;
    for (int i = 0; i < Social::kIconCodes; ++i) {
        auto icon = winList->winContent->NewChild<WinM3Portrait>();
        icon->SetSize(size, size);
        // The integer division gives the row: index 5 lands in column 1 of row 1, both counted
        // from 0.
        icon->Move(left + i % kColumns * step, opening.y + i / kColumns * step);
        icon->Set(i + 1);
        Mark(*icon, i + 1 == Game::me->lPlayerIconCode);
        IconsList.push_back(icon);
    }
    // The list cannot know the height of rows placed by hand. Ten portraits would make three rows:
    // 2 * 214 + 194 = 622.
    winList->SetContentSize((Social::kIconCodes - 1) / kColumns * step + size);
}

void WinM3ProfileIconSelector::Mark(WinG& icon, bool v) {
    icon.SetBorder(v ? 1 + int(Px(4)) : 0);
}

// Between two portraits it takes the mark away, and the choice stays.
void WinM3ProfileIconSelector::Pick(int x, int y) {
    WinG* picked = nullptr;
    for (int i = 0; i < int(IconsList.size()) && !picked; ++i) {
        if (!IconsList[i]->IsPointInside(x, y)) continue;
        picked = IconsList[i].get();
        // The index plus 1, as in MakeObjectsList, so the order of IconsList must stay that of the
        // codes.
        Game::me->lPlayerIconCode = i + 1;
        if (Game::me->winPlayerProfile) Game::me->winPlayerProfile->UpdateIcon();
    }
    for (const auto& icon : IconsList) Mark(*icon, icon.get() == picked);
}

void WinM3ProfileIconSelector::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") Game::me->OpenProfileIconSelector(false);
}
