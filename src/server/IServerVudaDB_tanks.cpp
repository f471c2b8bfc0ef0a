// The player's tanks as they are stored, see PlayerTexts.h.
#include <algorithm>

#include "base/Numbers.h"
#include "server/IServerVudaDB.h"
#include "server/PlayerTexts.h"

void IServerVudaDB::SetActiveTank(int tank_index) {
    Set(&PlayerState::lCurrentAquariumID, tank_index);
    LoadAquarium(tank_index);
    host.Update();
}

void IServerVudaDB::LoadAquarium(int tank_index) {
    host.ShowEmptyAquarium(tank_index);
    geo.lAquariumSP = 0;  // each item adds its own
    UnknownFish.clear();
    UnknownDecor.clear();
    const std::string id = std::to_string(tank_index);
    LoadFish(id);
    LoadDecor(id);
}

void IServerVudaDB::LoadFish(const std::string& tank) {
    int index = 0;
    for (const TankFish& fish : PlayerTexts::ReadFish(nanodb.GetText("Aquariums", "ID", tank, "FISH_DATA"))) {
        const int food = std::clamp(fish.lFoodState, 0, geo.lFoodStateMax);
        if (!host.PlaceFish(fish.id, index++, food)) UnknownFish.push_back({fish.id, food});
    }
    UpdateHunger();
}

// Of the tank shown, since its fish were last fed or found hungrier
void IServerVudaDB::UpdateHunger() {
    const std::string tank = std::to_string(geo.lCurrentAquariumID);
    const std::string* fed = nanodb.GetString("Aquariums", "ID", tank, "UPDATETIME");
    if (!fed) return;
    const double elapsed = double(Now()) - ToNumber(*fed);
    if (elapsed < 0)  // the clock was set back: nobody would get hungry until then
        Write("Aquariums", "ID", tank, "UPDATETIME", std::to_string(Now()));
    const int steps = PlayerTexts::HungerSteps(elapsed);
    if (steps == 0) return;
    bool bHungrier = host.LowerFood(steps);
    for (TankFish& fish : UnknownFish) {
        bHungrier |= fish.lFoodState > 0;
        fish.lFoodState = std::max(0, fish.lFoodState - steps);
    }
    if (bHungrier) StoreFish(tank, true);
}

void IServerVudaDB::LoadDecor(const std::string& tank) {
    const std::string* stored = nanodb.GetString("Aquariums", "ID", tank, "DECOR_DATA");
    if (!stored) return;
    int index = 0;
    for (const PlayerTexts::Decor& decor : PlayerTexts::ReadDecor(*stored))
        if (!host.PlaceDecor(decor.id, index++, decor.place))
            UnknownDecor += (UnknownDecor.empty() ? "" : " ") + decor.record;
}

// --- Storing. What the item database doesn't know today stays, behind the others, for the day when it does.

void IServerVudaDB::StoreFish(const std::string& tank, bool bFed) {
    std::vector<TankFish> fish = host.GetTankFish();
    fish.insert(fish.end(), UnknownFish.begin(), UnknownFish.end());
    Write("Aquariums", "ID", tank, "FISH_DATA", PlayerTexts::WriteFish(fish));
    if (bFed) Write("Aquariums", "ID", tank, "UPDATETIME", std::to_string(Now()));
}

std::string IServerVudaDB::DecorLayout() {
    std::string layout = host.MakeDecorDBDataString();
    if (!layout.empty() && !UnknownDecor.empty()) layout += " ";
    return layout + UnknownDecor;
}

// Only what the player has moved: a screen of another shape shows some things elsewhere.
void IServerVudaDB::SaveDecor() {
    if (host.GetDecorDataChangedObjectsNum() == 0) return;
    const std::string tank = std::to_string(geo.lCurrentAquariumID);
    const std::string* stored = nanodb.GetString("Aquariums", "ID", tank, "DECOR_DATA");
    const std::string layout = DecorLayout();
    if (stored && *stored != layout) Write("Aquariums", "ID", tank, "DECOR_DATA", layout);
}
