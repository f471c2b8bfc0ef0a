#include "server/PlayerTexts.h"

#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "engine/Parser.h"
#include "records/ItemDatabase.h"

namespace {

constexpr double kHungerTime = 4 * 3600;  // seconds after which a fish has lost a step of its food
constexpr int kModelScale = 10;

bool FindRecord(Parser& data, std::string_view tag) {
    while (!data.IsEOF())
        if (data.GetToken() == tag) return true;
    return false;
}

}  // namespace

std::vector<TankFish> PlayerTexts::ReadFish(const std::string& layout) {
    std::vector<TankFish> all;
    for (Parser data(layout); FindRecord(data, "fd");) {
        const std::string id = data.GetToken();
        const std::string food = data.GetToken();
        if (id.empty() || food.empty()) break;
        all.push_back({id, TextToInt(food)});
    }
    return all;
}

std::string PlayerTexts::WriteFish(const std::vector<TankFish>& fish) {
    std::string layout;
    for (const TankFish& one : fish)
        layout += (layout.empty() ? "fd " : " fd ") + one.id + " " + std::to_string(one.lFoodState);
    return layout;
}

int PlayerTexts::HungerSteps(double elapsed) {
    return elapsed > 0 ? int(std::min(elapsed / kHungerTime, 1e6)) : 0;
}

std::vector<PlayerTexts::Decor> PlayerTexts::ReadDecor(const std::string& layout) {
    std::vector<Decor> all;
    for (Parser data(layout); FindRecord(data, "dd");) {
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
                                   .lScaleSteps = std::clamp(TextToInt(field[5]), 0, 20) - kModelScale};
        all.push_back({field[0], place, record});
    }
    return all;
}

std::string PlayerTexts::WriteDecor(const std::string& id, const DecorPlacement& place) {
    return id + (place.bFlip ? " 1 " : " 0 ") + std::to_string(ToInt(place.x)) + " " +
           std::to_string(place.lDepth) + " 0 " + std::to_string(place.lScaleSteps + kModelScale) + " 0";
}

std::vector<PlayerTexts::StoredItem> PlayerTexts::ReadStore(const std::string& store) {
    std::vector<StoredItem> items;
    for (Parser data(store); !data.IsEOF();) {
        const std::string id = data.GetToken();
        const std::string count = data.GetToken();
        if (!count.empty()) items.push_back({id, TextToInt(count)});
    }
    return items;
}

std::string PlayerTexts::WriteStore(const std::vector<StoredItem>& items) {
    std::string text;
    for (const StoredItem& item : items)
        text += (text.empty() ? "" : " ") + item.id + " " + std::to_string(item.count);
    return text;
}

void PlayerTexts::ShowStore(const std::string& store, ServerHost& host) {
    host.ClearStore();
    for (const StoredItem& item : ReadStore(store)) host.SetStoreItem(TextToInt(item.id), item.count);
}

void PlayerTexts::MarkBought(const std::string& log, ItemDatabase& items) {
    for (Parser data(log); !data.IsEOF();) items.MarkObjectByLogData(data.GetToken());
}
