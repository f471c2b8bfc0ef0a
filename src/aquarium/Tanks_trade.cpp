// Buying and selling, and what is owned but not placed. Fish and decorations leave a tank in the same way.
#include <algorithm>

#include "aquarium/AquaDecor.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/Tanks.h"
#include "base/Counters.h"
#include "base/Numbers.h"
#include "engine/GeoS.h"

namespace {

// What the two call by different names
const ItemDesc& DescOf(const AquaFish& fish) {
    return *fish.FishDesc;
}
const ItemDesc& DescOf(const AquaDecor& item) {
    return *item.DecorDesc;
}
void Forget(M3Aquarium& tank, const AquaFish& fish) {
    tank.DelFish(fish.list_id);
}
void Forget(M3Aquarium& tank, const AquaDecor& item) {
    tank.DelDecor(item.list_id);
}

}  // namespace

// False: there is no such item. A refusal is told to the player.
bool Tanks::BuyObject(const std::string& id, bool bFromStore) {
    if (!DataServer) {
        const bool bMade = NewObject(id, bFromStore);
        Update();
        return bMade;
    }
    const ItemDesc* desc = GetObjectDesc(id);
    if (!desc) return false;
    const int tank = geo.lCurrentAquariumID;
    const std::string& cclass = desc->Text("cclass");
    const auto refuse = [this](const char* sid) { MessageBox(GetString(sid), "close_message_box"); };
    if (cclass == "decor" && int(DecorList.size()) >= lAquariumDecorMax)
        refuse("sid_decor_max");
    else if (cclass == "fish" && int(FishList.size()) >= lAquariumFishesMax)
        refuse("sid_fishes_max");
    else if (cclass == "decor")
        DataServer->BuyDecor(id, tank, bFromStore);
    else if (cclass == "fish")
        BuyFish(id, bFromStore);
    else if (cclass == "back")
        DataServer->BuyBack(id, tank, bFromStore);
    return true;
}

// Whoever is new comes to the glass first, to be seen.
void Tanks::BuyFish(const std::string& id, bool bFromStore) {
    SendFoodStates();  // all fish will be stored as they are now
    const size_t others = FishList.size();
    DataServer->BuyFish(id, geo.lCurrentAquariumID, bFromStore);
    if (FishList.size() > others) FishList.back()->EnterTowards({-12, 34, 12});
}

bool Tanks::NewObject(const std::string& id, bool bFromStore) {
    if (AquaDecor* item = NewDecor(id, bFromStore)) {
        PlaceOnSand(*item);
        SaveDecorState(*item);
        return true;
    }
    return NewFish(id, bFromStore) || NewBackground(id);
}

// --- Out of the tank

// The last one takes its place. Whatever has selected it forgets it.
template <class Item>
void Tanks::Remove(Items<Item>& list, size_t place) {
    const std::shared_ptr<Item> item = list[place];
    list[place] = list.back();
    list.pop_back();
    scene->Unlink(item.get());
    item->Release();
}

void Tanks::ClearFishes() {
    while (!FishList.empty()) Remove(FishList, FishList.size() - 1);
}

void Tanks::ClearDecor() {
    while (!DecorList.empty()) Remove(DecorList, DecorList.size() - 1);
}

// Its star points go with it, and its entry in the tank's record.
template <class Item>
void Tanks::TakeOut(Items<Item>& list, size_t place, bool bPay) {
    const ItemDesc& desc = DescOf(*list[place]);
    if (M3Aquarium* tank = GetAquarium(geo.lCurrentAquariumID)) Forget(*tank, *list[place]);
    Remove(list, place);
    if (bPay) AddCapped(geo.lCoinsNum, desc.Int("price") / 2);
    geo.lAquariumSP = std::max(0, geo.lAquariumSP - desc.Int("sp"));
    SetAquariumSP(geo.lCurrentAquariumID, geo.lAquariumSP);
    Update();
}

template <class Item>
bool Tanks::Sell(Items<Item>& list, const Item& item, bool bStore, AskServer ask) {
    const auto found = std::ranges::find(list, &item, &std::shared_ptr<Item>::get);
    if (found == list.end()) return false;
    if (DataServer) {
        (*DataServer.*ask)(item.GetItemID(), item.server_index, geo.lCurrentAquariumID, bStore);
        return true;
    }
    if (!bStore && !DescOf(item).Has("price")) return false;
    if (bStore) AddStoreItem(TextToInt(item.GetItemID()), 1);
    TakeOut(list, size_t(found - list.begin()), !bStore);
    return true;
}

bool Tanks::SellFish(AquaFish& fish, bool bStore) {
    SendFoodStates();  // the others will be stored as they are now, and this one has earned its coins
    return Sell(FishList, fish, bStore, &IServer::SellFish);
}

bool Tanks::SellDecor(AquaDecor& item, bool bStore) {
    return Sell(DecorList, item, bStore, &IServer::SellDecor);
}

// The server client has agreed.
template <class Item>
void Tanks::TakeOutSold(Items<Item>& list, int server_index, int tank, bool bPay) {
    if (tank != geo.lCurrentAquariumID) return;
    const auto found =
        std::ranges::find(list, server_index, [](const auto& item) { return item->server_index; });
    if (found != list.end()) TakeOut(list, size_t(found - list.begin()), bPay);
    for (const auto& item : list)
        if (item->server_index > server_index) item->server_index--;
    Update();
}

void Tanks::Process_ServerSellFish(int server_index, int tank, bool bProcessCoins) {
    TakeOutSold(FishList, server_index, tank, bProcessCoins);
}

void Tanks::Process_ServerSellDecor(int server_index, int tank, bool bProcessCoins) {
    TakeOutSold(DecorList, server_index, tank, bProcessCoins);
}

void Tanks::SellSelected(bool bStore) {
    if (AquaFish* fish = selected_fish.Get())
        SellFish(*fish, bStore);
    else if (AquaDecor* item = decor.Get())
        SellDecor(*item, bStore);
    ClearSelection();
    OpenSell(false);
}

// --- Owned but not placed

M3StoreItem* Tanks::GetStoreItem(int id) {
    const auto found = std::ranges::find(StoreList, id, &M3StoreItem::id);
    return found == StoreList.end() ? nullptr : &*found;
}

void Tanks::ClearStore() {
    StoreList.clear();
}

void Tanks::SetStoreItem(int id, int num) {
    if (M3StoreItem* item = GetStoreItem(id))
        item->num = num;
    else
        StoreList.push_back({id, num});
}

void Tanks::AddStoreItem(int id, int delta) {
    const M3StoreItem* item = GetStoreItem(id);
    if (item || delta >= 0) SetStoreItem(id, std::max(0, (item ? item->num : 0) + delta));
}

bool Tanks::TakeFromStore(const std::string& id) {
    M3StoreItem* item = GetStoreItem(TextToInt(id));
    if (!item || item->num <= 0) return false;
    item->num--;
    return true;
}
