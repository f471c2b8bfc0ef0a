/*
 * Offers one item either for coins or, when some of it are stored, for placing. Set looks the item
 * up and keeps its id and stored count. OnButtonClick later hands the id and whether the count is
 * above 0 to Tanks, so the caption and the effect of the buy button rest on the same number.
 */
#include "aquarium/WinM3ShopBuy.h"

#include "aquarium/M3Aquarium.h"
#include "aquarium/Tanks.h"
#include "base/Numbers.h"
#include "engine/GeoS.h"

WinM3ShopBuy::WinM3ShopBuy(GeoS& geo) : WinM3ItemDialog(geo) {
    winCancelButton = AddActionButton(ButtonColor::Blue, "close_shop", false);
    SetCaption(*winCancelButton, "sid_cancel");
    winBuyButton = AddActionButton(ButtonColor::Green, "buy", true);
    winBuyButton->id = "id_shop_buy_button";
    AddCloseButton("close_shop");
    if (geo.bShowDevOptions) AddDevOptions();
}

void WinM3ShopBuy::AddDevOptions() {
    winDevOptions = NewChild<WinButton>();
    winDevOptions->SetSize(Px(96), Px(96));
    winDevOptions->SetImage("interface/button_editor.png");
    // Measured from the cancel button, which must therefore exist before this method is called.
    winDevOptions->Move(winCancelButton->x, winCancelButton->y - winDevOptions->lHeight - Px(16));
    winDevOptions->sCommand = "open_dev_item_editor";
    winDevOptions->pOnButtonClick = Bind(this, &WinM3ShopBuy::OnButtonClick);
}

void WinM3ShopBuy::Set(const std::string& item_id) {
    // Cleared before the early return below, so an unknown id doesn't keep the count of the item
    // shown before.
    lStoredNum = 0;
    sObjectID = item_id;
    const ItemDesc* desc = geo.CurrentShopObjectDesc = Game::me->GetObjectDesc(item_id);
    if (!desc) return;
    ShowItem(*desc, "+");
    const M3StoreItem* stored = Game::As<Tanks>().GetStoreItem(TextToInt(item_id));
    if (stored && stored->num > 0) lStoredNum = stored->num;
    if (lStoredNum > 0)
        ShowStored(lStoredNum);
    else
        ShowCoins(desc->Int("price"));
    SetCaption(*winBuyButton, lStoredNum > 0 ? "sid_place" : "sid_buy", lStoredNum > 0 ? 50 : 70);
}

// The shop goes too: the player wants to see what has come.
void WinM3ShopBuy::OnButtonClick(WinG* win) {
    Game& game = *Game::me;
    if (game.IsTutorialControlBlock(win->id)) return;
    if (win->sCommand == "close_shop") game.OpenShopBuy(false);
    if (win->sCommand == "open_dev_item_editor") game.OpenItemEditor(!game.winItemEditor);
    // The other commands end here; below, the item is bought or placed, and both windows close
    // before the tutorial hears of it.
    if (win->sCommand != "buy") return;
    Game::As<Tanks>().BuyObject(sObjectID, lStoredNum > 0);
    game.OpenShopBuy(false);
    game.OpenShop(false);
    game.TutorialEvent("id_shop_buy_button");
}
