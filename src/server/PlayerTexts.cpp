#include "server/PlayerTexts.h"

#include <algorithm>
#include <array>

#include "base/Numbers.h"
#include "engine/Parser.h"
#include "records/ItemDatabase.h"

namespace {

constexpr double kHungerTime = 4 * 3600;  // seconds after which a fish has lost a step of its food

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
                                   .lScaleSteps = std::clamp(TextToInt(field[5]), 0, 20) - 10};
        all.push_back({field[0], place, record});
    }
    return all;
}

void PlayerTexts::ShowStore(const std::string& store, ServerHost& host) {
    host.ClearStore();
    for (Parser data(store); !data.IsEOF();) {
        const int id = ToInt(data.GetNumber());
        host.SetStoreItem(id, ToInt(data.GetNumber()));
    }
}

void PlayerTexts::MarkBought(const std::string& log, ItemDatabase& items) {
    for (Parser data(log); !data.IsEOF();) items.MarkObjectByLogData(data.GetToken());
}
