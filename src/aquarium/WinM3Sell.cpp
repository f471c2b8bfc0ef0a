/*
 * Shows an item with half its price in the dialog it inherits, and turns the two button commands
 * into selling or closing.
 */
#include "aquarium/WinM3Sell.h"

#include "aquarium/Tanks.h"

WinM3Sell::WinM3Sell(GeoS& geo) : WinM3ItemDialog(geo) {
    AddTab(Game::me->GetString("sid_sell_title"));
    SetCaption(*AddActionButton(ButtonColor::Red, "sell_selected", false), "sid_sell");
    SetCaption(*AddActionButton(ButtonColor::Blue, "close_sell", true), "sid_cancel");
    AddCloseButton("close_sell");
}

void WinM3Sell::Set(const std::string& item_id) {
    const ItemDesc* desc = Game::me->GetObjectDesc(item_id);
    if (!desc) return;
    ShowItem(*desc, "-");
    // Whole-number division drops the odd half coin: a price of 25 shows 12.
    ShowCoins(desc->Int("price") / 2);
}

void WinM3Sell::OnButtonClick(WinG* win) {
    if (win->sCommand == "close_sell") Game::me->OpenSell(false);
    if (win->sCommand == "sell_selected") Game::As<Tanks>().SellSelected();
}
