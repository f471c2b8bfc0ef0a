// The player's tanks as they are stored.
//
// Fish:         "fd" id food                        for each, all joined by spaces
// Decorations:  "dd" id flags x depth 0 scale 0     scale 10 is the size of the model
#include <algorithm>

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

    std::string layout;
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
        // A fish that the item database lacks today keeps its place for the day when it is back.
        layout += (layout.empty() ? "fd " : " fd ") + fish + " " + std::to_string(food);
        host.PlaceFish(fish, index, food);
    }
    if (hungrier)
        nanodb.Update("Aquariums", "ID", tank, {"FISH_DATA", "UPDATETIME"}, {layout, std::to_string(Now())});
}

void IServerVudaDB::LoadDecor(const std::string& tank) {
    const std::string* stored = nanodb.GetString("Aquariums", "ID", tank, "DECOR_DATA");
    if (!stored) return;
    int index = 0;
    for (Parser data(*stored); FindRecord(data, "dd"); index++) {
        const std::string decor = data.GetToken();
        DecorPlacement place;
        place.bFlip = ToInt(data.GetNumber()) & 1;
        place.x = ToInt(data.GetNumber());
        place.lDepth = ToInt(data.GetNumber());
        data.GetToken();
        if (decor.empty() || data.IsEOF()) break;
        place.lScaleSteps = ToInt(data.GetNumber()) - 10;
        if (data.IsEOF()) break;
        data.GetToken();
        host.PlaceDecor(decor, index, place);
    }
}
