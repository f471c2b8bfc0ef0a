// The windows around the tank.
#include "aquarium/AquaDecor.h"
#include "aquarium/AquaShop.h"
#include "aquarium/Tanks.h"
#include "aquarium/WinM3Aquariums.h"
#include "aquarium/WinM3EditBar.h"
#include "aquarium/WinM3Sell.h"
#include "aquarium/WinM3ShopBuy.h"
#include "engine/GeoS.h"

// A still of the tank lies behind the shop.
void Tanks::OpenShop(bool v) {
    if (OpenPlain(winShop, v)) winShop->Init();
    geo.SetCover(v, v, v);
}

void Tanks::OpenShopBuy(bool v, const std::string& item_id) {
    geo.CurrentShopObjectDesc = nullptr;
    OpenItemEditor(false);
    if (OpenModal(winShopBuy, v)) winShopBuy->Set(item_id);
}

void Tanks::OpenSell(bool v) {
    if (v && !selected_fish && !decor) return;
    if (OpenModal(winSell, v)) winSell->Set(selected_fish ? selected_fish->GetItemID() : decor->GetItemID());
}

void Tanks::OpenEditFish(bool v) {
    if (!v && winEditFish) selected_fish = {};
    OpenPlain(winEditFish, v);
}

void Tanks::OpenEditDecor(bool v) {
    if (!v && winEditDecor) decor = {};
    OpenPlain(winEditDecor, v);
}

// The tank stays hidden behind the map, and has its own water again when the map goes.
void Tanks::OpenAquariums(bool v) {
    if (!v && winAquariums) NewBackground(GetBackID(geo.lCurrentAquariumID));
    OpenPlain(winAquariums, v);
    geo.bFishesOff = geo.bDecorOff = v;
}

// The bar of what is selected; a fish goes before a decoration. It would look out from behind the title of
// the sell dialog.
void Tanks::ShowEditBars() {
    if (winEditFish) winEditFish->Off(winSell != nullptr);
    if (winEditDecor) winEditDecor->Off(winSell != nullptr);
    if (bool(selected_fish) != bool(winEditFish)) OpenEditFish(bool(selected_fish));
    const bool bDecor = decor && !selected_fish;
    if (bDecor == bool(winEditDecor)) return;
    const Weak<AquaDecor> kept = decor;
    OpenEditDecor(bDecor);
    if (selected_fish) decor = kept;
}

// A touch beside the bar lets go of the decoration, but not in a dialog that asks about it.
void Tanks::WinClickNotify(int x, int y, bool bModalWasOpen) {
    if (winEditDecor && !bModalWasOpen && !winEditDecor->IsCursorOver(x, y)) decor = {};
}
