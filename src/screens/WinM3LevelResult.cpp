/*
 * Lists the coins of a won level and, if there is one, a new shop item. The constructor fills the
 * rows from the counters in geo and puts a reward picture below them; SetNewShopItem replaces that
 * picture. ProcessFrame holds back the entrance until the item's picture has arrived, and the OK
 * button reports to the handler that the dialog's creator sets.
 */
#include "screens/WinM3LevelResult.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/WinM3ItemPicture.h"
#include "screens/WinM3Lettering.h"
#include "screens/WinM3LineItem.h"

WinM3LevelResult::WinM3LevelResult(GeoS& geo, WinM3Map*) : WinM3Dialog(geo, Frame::Window, 1000, 900) {
    geo.PlaySound("sound/ui_coin.mp3", 0, 4);
    // The next level is the current one by now.
    const int level = geo.bPlayRandomLevelMode ? geo.lCurrentRandomLevel : geo.lCurrentLevel - 1;
    // In normal play with lCurrentLevel at 13, the tab names level 12.
    AddTab(Game::me->GetString("sid_level_c") + " " + std::to_string(level));

    winResultBlock = AddPanel(80, 340);
    winResultBlock->SetColorFill(0x0070D2);
    // Must be the first child of the block, because AddLine counts the children to find the next
    // row.
    winResultBlockSeparator = winResultBlock->NewChild<WinG>();
    winResultBlockSeparator->SetSize(winResultBlock->lWidth, Px(4));
    winResultBlockSeparator->Move(0, Px(245));
    winResultBlockSeparator->SetBackColor(0x3FA4F0);
    winLevelBonus = AddLine(geo.lLevelBonus, "sid_level_bonus");
    winMovesBonus = AddLine(geo.lMovesBonus, "sid_move_bonus");
    winStarsBonus = AddLine(geo.lStarsBonus, "sid_stars_bonus");
    winTotalBonus = AddLine(geo.lLevelBonus + geo.lMovesBonus + geo.lStarsBonus, "sid_total_bonus", 0xF8DB4F);

    winReward = AddPicture("interface/reward.png", 290, 418);
    winReward->SetSize(Px(860), Px(290));
    // AddPicture centred a square of 290; the new width of 860 needs a new x, while y stays.
    winReward->Move(CenterX(*winReward), winReward->y);

    winOk = AddButton(ButtonColor::Green, "close_level_result", 512, 108);
    winOk->SetText("OK", Px(80));
    // In a dialog 900 high the button starts at 708, just where the reward picture ends (418 +
    // 290).
    winOk->Move(CenterX(*winOk), lHeight - Px(128 + 64));
    winOk->bCross = true;
}

std::shared_ptr<WinM3LineItem> WinM3LevelResult::AddLine(int coins, const char* sid, uint32_t color) {
    // With the rule alone in the list this is 0. The rows start at 5, 87, 169 and 251 units, so
    // the total lies below the rule, which covers 245 to 249. An empty list would wrap the
    // unsigned number round.
    const size_t number = winResultBlock->List.size() - 1;  // after the rule
    auto line = winResultBlock->NewChild<WinM3LineItem>();
    line->SetSize(0.94 * winResultBlock->lWidth, Px(80));
    line->Move((winResultBlock->lWidth - line->lWidth) / 2, Px(5 + 82 * number));  // clear of the rule
    line->Set(Game::me->GetString(sid), Int2String(coins), color);
    line->winIcon->SetImage("interface/coin.png");
    return line;
}

void WinM3LevelResult::AnimateTo(double x, double y) {
    entry.Start(*this, x, y);
}

void WinM3LevelResult::SetNewShopItem(const std::string& id) {
    const ItemDesc* desc = Game::me->GetObjectDesc(id);
    // An unknown id leaves the reward picture in place.
    if (!desc) return;
    // The parts are made only once; a second call just shows another item in them.
    if (!winIcon) {
        CloseWin(winReward);
        winIcon = NewChild<WinM3ItemPicture>();
        winIcon->SetSize(Px(320), Px(320));
        winIcon->Move(CenterX(*winIcon), Px(430));
        winIconText = winIcon->NewChild<WinM3Lettering>();
        winIconText->SetColor(0xF8DB4F);
        winIconText->SetText(Game::me->GetString("sid_new_in_shop"), Px(55));
        winIconText->Move((winIcon->lWidth - winIconText->lWidth) / 2, winIcon->lHeight - Px(100));
        winOk->Top();  // the picture reaches behind it
    }
    winIcon->SetItem(*desc);
    SetImageAlpha(0);  // of the new parts too
}

void WinM3LevelResult::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    // A picture that fails to load counts as finished too, so it can't keep the dialog hidden for
    // good. Until then entry isn't advanced, and the slide starts from its beginning.
    if (winIcon && !winIcon->IsFinished()) return Appear();
    entry.Step(*this, geo.fDeltaTime);
}

// AddButton binds the base class's method, but the call is virtual and ends here. Unlike there,
// other commands are dropped and don't reach the game.
void WinM3LevelResult::OnButtonClick(WinG* win) {
    if (win->sCommand == "close_level_result") pOnButtonClick(win);
}
