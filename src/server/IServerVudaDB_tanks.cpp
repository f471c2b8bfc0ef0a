// The player's tanks as they are stored.
//
// Fish:         "fd" id food                        for each, all joined by spaces
// Decorations:  "dd" id flags x depth 0 scale 0     scale 10 is the size of the model
#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "engine/Parser.h"
#include "server/IServerVudaDB.h"

namespace {

constexpr int64_t kHungerTime = 4 * 3600;  // seconds after which a fish has lost a step of its food

bool FindRecord(Parser& data, std::string_view tag) {
    while (!data.IsEOF())
        if (data.GetToken() == tag) return true;
    return false;
}

}  // namespace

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
    const std::string* stored = nanodb.GetString("Aquariums", "ID", tank, "FISH_DATA");
    if (!stored) return;
    const std::string* fed = nanodb.GetString("Aquariums", "ID", tank, "UPDATETIME");
    const double elapsed = double(Now()) - ToNumber(*fed);
    const int steps = elapsed > 0 ? int(std::min(elapsed / kHungerTime, 1e6)) : 0;

    bool hungrier = false;
    int index = 0;
    for (Parser data(*stored); FindRecord(data, "fd"); index++) {
        const std::string fish = data.GetToken();
        const std::string state = data.GetToken();
        if (fish.empty() || state.empty()) break;
        int food = std::clamp(TextToInt(state), 0, geo.lFoodStateMax);
        if (food > 0 && steps > 0) {
            food = std::max(0, food - steps);
            hungrier = true;
        }
        if (!host.PlaceFish(fish, index, food)) UnknownFish.push_back({fish, food});
    }
    if (hungrier) StoreFish(tank, true);
}

void IServerVudaDB::LoadDecor(const std::string& tank) {
    const std::string* stored = nanodb.GetString("Aquariums", "ID", tank, "DECOR_DATA");
    if (!stored) return;
    int index = 0;
    for (Parser data(*stored); FindRecord(data, "dd"); index++) {
        std::string record = "dd";
        std::array<std::string, 7> field;
        for (std::string& text : field) {
            text = data.GetToken();
            record += " " + text;
        }
        if (field[0].empty() || field[5].empty()) break;
        const DecorPlacement place{.bFlip = (TextToInt(field[1]) & 1) != 0,
                                   .x = double(TextToInt(field[2])),
                                   .lDepth = std::clamp(TextToInt(field[3]), 0, 1000),
                                   .lScaleSteps = std::clamp(TextToInt(field[5]), 0, 20) - 10};
        if (!host.PlaceDecor(field[0], index, place))
            UnknownDecor += (UnknownDecor.empty() ? "" : " ") + record;
    }
}

// --- Storing. What the item database doesn't know today stays, behind the others, for the day when it does.

void IServerVudaDB::StoreFish(const std::string& tank, bool bFed) {
    std::string layout;
    const auto add = [&](const TankFish& fish) {
        layout += (layout.empty() ? "fd " : " fd ") + fish.id + " " + std::to_string(fish.lFoodState);
    };
    std::ranges::for_each(host.GetTankFish(), add);
    std::ranges::for_each(UnknownFish, add);
    nanodb.UpdateS("Aquariums", "ID", tank, "FISH_DATA", layout);
    if (bFed) nanodb.UpdateS("Aquariums", "ID", tank, "UPDATETIME", std::to_string(Now()));
}

std::string IServerVudaDB::DecorLayout() {
    std::string layout = host.MakeDecorDBDataString();
    if (!layout.empty() && !UnknownDecor.empty()) layout += " ";
    return layout + UnknownDecor;
}

void IServerVudaDB::SaveDecor() {
    const std::string tank = std::to_string(geo.lCurrentAquariumID);
    const std::string* stored = nanodb.GetString("Aquariums", "ID", tank, "DECOR_DATA");
    const std::string layout = DecorLayout();
    if (stored && *stored != layout) nanodb.UpdateS("Aquariums", "ID", tank, "DECOR_DATA", layout);
}
