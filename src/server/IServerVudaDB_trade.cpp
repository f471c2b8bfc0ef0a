// Buying, selling and feeding: what it costs, what it brings, and what is stored of it. The scene belongs to
// the game, which is told what to make and to take away.
#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "engine/Parser.h"
#include "server/IServerVudaDB.h"
#include "server/PlayerTexts.h"

using PlayerTexts::StoredItem;

namespace {

// Food points between two gems; each third gem of a day makes the next ones dearer.
constexpr std::array kGemBudgets = {100, 80, 90, 150, 70, 130, 95, 200};

// Counts the tokens equal to the tag, one for each record. Three records give 3, which is the
// index of the next item, as indexes start at 0.
int CountRecords(const std::string& layout, std::string_view tag) {
    int count = 0;
    for (Parser data(layout); !data.IsEOF();) count += data.GetToken() == tag;
    return count;
}

}  // namespace

// A tank is stored from its first purchase on.
void IServerVudaDB::VerifyTankRecord(int tank) {
    const std::string id = std::to_string(tank);
    // An existing record is left as it is, so this can be called before each purchase.
    if (nanodb.GetString("Aquariums", "ID", id, "ID")) return;
    nanodb.Insert("Aquariums", {"ID", "SP", "STARS", "BACK", "FISH_DATA", "DECOR_DATA", "UPDATETIME"},
                  {id, "0", "0", host.GetBackID(tank), "", "", "0"});
}

void IServerVudaDB::BuyFish(const std::string& id, int tank_index, bool bFromStore) {
    Buy(kFish, id, tank_index, bFromStore);
}

void IServerVudaDB::BuyDecor(const std::string& id, int tank_index, bool bFromStore) {
    Buy(kDecor, id, tank_index, bFromStore);
}

// The background is free, and is not stored.
void IServerVudaDB::BuyBack(const std::string& id, int, bool) {
    host.NewBackground(id);
}

// Checks the price, places the item in the scene, settles it from the store or with coins, and
// then stores the tank. An item from the store costs nothing; one from the shop must have a price
// above 0.
void IServerVudaDB::Buy(const Goods& goods, const std::string& id, int tank_index, bool bFromStore) {
    const int price = bFromStore ? 0 : items.GetObjectPrice(id);
    if (!bFromStore && price <= 0) return;
    if (price > geo.lCoinsNum) return host.MessageBox(host.GetString("sid_no_coins"), "close_message_box");

    // Must come before the layout is read and before StoreTank writes to the record.
    VerifyTankRecord(tank_index);
    const std::string tank = std::to_string(tank_index);
    const std::string* stored = nanodb.GetString("Aquariums", "ID", tank, goods.layout);
    // Records that the item database doesn't know are counted too, just as LoadFish and LoadDecor
    // advance the index for items they couldn't place.
    const int index = stored ? CountRecords(*stored, goods.tag) : 0;
    // A fish from the store arrives fully fed, a newly bought one with no food at all.
    const bool bMade = goods.bFish ? host.PlaceFish(id, index, bFromStore ? geo.lFoodStateMax : 0)
                                   : host.PlaceNewDecor(id, index);
    if (!bMade) return;  // nothing is taken for what can't be shown
    if (bFromStore) {
        GetItemFromStore(id);
    } else {
        // The achievement for the kind of goods counts different ids only, while "spent" grows
        // with each purchase.
        if (ProcessUniqBuy(id)) ProcessAchiev(goods.achievement, 1);
        ProcessAchiev("spent", price);
        Add(&PlayerState::lCoinsNum, -price);
    }
    // Comes after placing, because the stored text is built from what the host now shows.
    StoreTank(goods, tank);
    UpdateAquariumSP();
    host.Update();
    MSync();
}

void IServerVudaDB::StoreTank(const Goods& goods, const std::string& tank) {
    if (goods.bFish)
        StoreFish(tank);
    else
        Write("Aquariums", "ID", tank, "DECOR_DATA", DecorLayout());
}

void IServerVudaDB::SellFish(const std::string& dbid, int index, int tank_index, bool bStore) {
    // The host takes the fish away first, so that AfterSale stores the tank without it.
    host.Process_ServerSellFish(index, tank_index, !bStore);
    AfterSale(kFish, dbid, tank_index, bStore);
}

void IServerVudaDB::SellDecor(const std::string& dbid, int index, int tank_index, bool bStore) {
    host.Process_ServerSellDecor(index, tank_index, !bStore);
    AfterSale(kDecor, dbid, tank_index, bStore);
}

void IServerVudaDB::AfterSale(const Goods& goods, const std::string& dbid, int tank_index, bool bStore) {
    StoreTank(goods, std::to_string(tank_index));
    // Writes back the coins geo holds after the host has handled the sale; no price is worked out
    // here.
    Set(&PlayerState::lCoinsNum, geo.lCoinsNum);
    if (bStore) StoreItem(dbid);
    UpdateAquariumSP();
    host.Update();
    MSync();
}

// True when the player never bought it before.
bool IServerVudaDB::ProcessUniqBuy(const std::string& id) {
    std::string log = nanodb.GetText("BuyLogs", "OWNER", "1", "LOG_DATA");
    // Whole tokens are compared, so "12" is not found in a log that holds only "123". An id is
    // added once at most.
    for (Parser data(log); !data.IsEOF();)
        if (data.GetToken() == id) return false;
    log += (log.empty() ? "" : " ") + id;
    Write("BuyLogs", "OWNER", "1", "LOG_DATA", log, true);
    items.MarkObjectByLogData(id);
    return true;
}

// --- Items owned but not placed

void IServerVudaDB::StoreItem(const std::string& id) {
    auto store = PlayerTexts::ReadStore(nanodb.GetText("Stores", "OWNER", "1", "STORE_DATA"));
    // There is one record for each id, so a second copy raises its count instead of adding a
    // record.
    const auto found = std::ranges::find(store, id, &StoredItem::id);
    if (found != store.end())
        found->count++;
    else
        store.push_back({id, 1});
    Write("Stores", "OWNER", "1", "STORE_DATA", PlayerTexts::WriteStore(store), true);
    host.AddStoreItem(TextToInt(id), 1);
}

// False, with nothing changed, when the store has none of it. A record whose count falls to 0 is
// removed.
bool IServerVudaDB::GetItemFromStore(const std::string& id) {
    auto store = PlayerTexts::ReadStore(nanodb.GetText("Stores", "OWNER", "1", "STORE_DATA"));
    const auto found = std::ranges::find(store, id, &StoredItem::id);
    if (found == store.end() || found->count <= 0) return false;
    found->count--;
    std::erase_if(store, [](const StoredItem& item) { return item.count <= 0; });
    Write("Stores", "OWNER", "1", "STORE_DATA", PlayerTexts::WriteStore(store));
    host.AddStoreItem(TextToInt(id), -1);
    return true;
}

// --- Stars

void IServerVudaDB::UpdateAquariumSP() {
    // Works on the current tank. The host gets the new SP before it is asked for the level, and
    // the unlocking comes last because it depends on the stars.
    const int tank = geo.lCurrentAquariumID;
    const int sp = host.DetAquariumSP();
    host.SetAquariumSP(tank, sp);
    Write("Aquariums", "ID", std::to_string(tank), "SP", std::to_string(sp));
    Write("Aquariums", "ID", std::to_string(tank), "STARS", std::to_string(host.GetAquariumLevel(tank)));
    ProcessAquariumUnlock();
}

// What was opened once stays open.
void IServerVudaDB::ProcessAquariumUnlock() {
    const int stars = host.GetStarsNum();
    int unlocked = geo.lUnlockedAquariumIndex;
    // Doesn't stop at a tank that needs too many stars; the last one within reach counts, and
    // those before it open with it. If the next three need 10, 30 and 20, then 25 stars open all
    // three.
    for (int i = unlocked + 1; i < int(items.DBAquariumsList.size()); i++)
        if (stars >= items.DBAquariumsList[i].Int("stars")) unlocked = i;
    if (unlocked == geo.lUnlockedAquariumIndex) return;
    Set(&PlayerState::lUnlockedAquariumIndex, unlocked);
    // The index starts at 0 and the achievement counts tanks, so index 3 is stored as 4, replacing
    // the old counter.
    ProcessAchiev("unlocked", unlocked + 1, true);
}

// --- Food

// A coin for each step that a fish has eaten, and now and then a gem.
void IServerVudaDB::FoodUpdate(int tank_index, const std::string&) {
    int points = 0, full = 0;
    for (const TankFish& fish : host.GetTankFish()) {
        points += std::clamp(fish.lFoodStateDelta, 0, geo.lFoodStateMax);
        // Counts fish that became full by this feeding; one that was full already has no delta and
        // is left out.
        full += fish.lFoodStateDelta > 0 && fish.lFoodState == geo.lFoodStateMax;
    }
    StoreFish(std::to_string(tank_index), true);
    // The second argument is the number of gems, 0 or 1, however many points came in.
    host.ProcessFoodIncome(points, update_prem_cycle(points));
    if (full > 0) ProcessAchiev("feed", full);
    host.Update();
}

// Counts the food points down from PREM_E_VAL and returns 1 when they are used up. With 100 left,
// 30 points leave 70 and bring no gem. With 20 left, 50 points bring one gem, and the 30 beyond
// the budget are dropped.
int IServerVudaDB::update_prem_cycle(int points) {
    const int64_t budget = User("PREM_E_VAL") - points;
    if (budget > 0) {
        SetUser("PREM_E_VAL", budget);
        return 0;
    }
    const int64_t today = std::max<int64_t>(User("DAY_IP"), 0);
    // Steps to the next budget and wraps around: after 7 comes 0. A negative stored value ends up
    // at 0 or above, so the index stays inside the table.
    const size_t cycle = size_t(std::max<int64_t>(User("PREM_E_CYCLE") + 1, 0)) % kGemBudgets.size();
    SetUser("PREM_E_CYCLE", int64_t(cycle));
    // `today` is the number of gems before this one, and StartDay resets it. With 4 of them the
    // factor is 4 / 3 + 1 = 2, so cycle 3 asks for 150 * 2 = 300 points.
    SetUser("PREM_E_VAL", kGemBudgets[cycle] * (today / 3 + 1));
    SetUser("INCOME_PREM", User("INCOME_PREM") + 1);
    SetUser("DAY_IP", today + 1);
    return 1;
}

// Stores the coins and gems as geo holds them now, so it belongs after the income has been added
// there.
void IServerVudaDB::ProcessFoodIncome() {
    Set(&PlayerState::lCoinsNum, geo.lCoinsNum);
    Set(&PlayerState::lPremNum, geo.lPremNum);
}
