/*
 * Offers new lives for gems to a player who has none. The constructor builds and fills the whole
 * dialog, so the time and the price shown are those of that moment. OnButtonClick passes a
 * purchase to Buy, which uses the server client or, when there is none, changes lives and gems
 * itself.
 */
#include "screens/WinM3BuyLives.h"

#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "game/Game.h"
#include "screens/WinM3BuyButton.h"
#include "server/IServer.h"

WinM3BuyLives::WinM3BuyLives(GeoS& geo, WinM3Map*) : WinM3Dialog(geo, Frame::Window, 1000, 900) {
    const Game& game = *Game::me;
    AddTab(game.GetString("sid_no_lives"));
    winTextBlock = AddPanel(80, 300);
    const double width = winTextBlock->lWidth - 2 * Px(24);

    winTimerText = winTextBlock->NewChild<WinText>();
    winTimerText->SetColor(0xF8DB4F);
    winTimerText->SetText(game.GetString("sid_time_for_lives") + ": " + TimeText(geo.lRefillTimeSeconds),
                          Px(70));
    // A long translation would run over the panel; the layout below uses the size after fitting.
    winTimerText->FitToWidth(width);

    winInfoText = winTextBlock->NewChild<WinText>();
    winInfoText->SetParagraph();
    winInfoText->SetColor(0xEAF6FF);
    winInfoText->SetSize(width, Px(180));
    // In this one network the line about asking for a life stays empty.
    winInfoText->SetText(game.lNetCode == kNetStore2 ? "" : game.GetString("sid_ask_life"), Px(50));

    // Both together in the middle of the panel
    const double info_y = winTimerText->lHeight + Px(18);
    // With a panel of 300, a timer 70 high, a gap of 18 and a text of 100, top is (300 - 88 - 100)
    // / 2 = 56, and the text starts at 144.
    const double top = (winTextBlock->lHeight - info_y - winInfoText->lHeight) / 2;
    winTimerText->Move((winTextBlock->lWidth - winTimerText->lWidth) / 2, top);
    winInfoText->Move(Px(24), top + info_y);

    winIcon = AddPicture("interface/lives_zero_2.png", 256, 416);
    winOk = NewChild<WinM3BuyButton>();
    winOk->Set(game.GetString("sid_buy"), geo.lRefillLivesPrice);
    winOk->Move(CenterX(*winOk), lHeight - winOk->lHeight - Px(64));
    winOk->sCommand = "buy_lives";
    winOk->pOnButtonClick = Bind(this, &WinM3BuyLives::OnButtonClick);
    AddCloseButton();
}

void WinM3BuyLives::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") Game::me->OpenBuyLives(false);
    if (win->sCommand == "buy_lives") Buy();
}

// A life may have come back while the dialog was open.
void WinM3BuyLives::Buy() {
    // In both cases the dialog stays open and no gems are taken.
    if (geo.lLivesNum > 0 || !CanPay(geo.lRefillLivesPrice)) return;
    if (IServer* server = Game::me->DataServer.get()) {
        server->BuyLives();
    } else {
        // Set, not added: the check above lets only a player without lives come this far.
        geo.lLivesNum = kLives.amount;
        geo.lPremNum -= geo.lRefillLivesPrice;
        // The counts were changed here directly, so the game has to be told to update.
        Game::me->Update();
    }
    Game::me->OpenBuyLives(false);
}
