/*
 * Keeps the records of one tank: its fish and decorations, its star levels and its place on the
 * map. Entries are found by the list_id of the live object, and an unknown one changes nothing.
 */
#include "aquarium/M3Aquarium.h"

#include <algorithm>

#include "aquarium/AquaDecor.h"
#include "base/Numbers.h"
#include "engine/Parser.h"

namespace {

int CutToTens(double value) {
    return int(value / 10) * 10;
}

// The base grows with each id by a factor that shrinks, but not below 1.05. Id 0 gives 3000, 3900
// and 4800; id 1 gives 3990, 5180 and 6380, the last two cut from 5187 and 6384.
std::vector<int> DetAquariumSPLevels(int id) {
    double base = 3000, factor = 1.33;
    for (int k = 0; k < id; k++) {
        factor = std::max(factor - 0.001 * k, 1.05);
        base = int(base * factor);
    }
    if (id > 0) base = CutToTens(base);
    return {int(base), CutToTens(base * 1.3), CutToTens(base * 1.6)};
}

}  // namespace

// id is declared before AquariumSPLevels, so it is set when the levels are worked out from it.
M3Aquarium::M3Aquarium(const ItemDesc& desc)
    : id(desc.Int("id")),
      sBackID(desc.Text("back_id")),
      lStarsToUnlock(desc.Int("stars")),
      AquariumSPLevels(DetAquariumSPLevels(std::clamp(id, 0, 100))),
      pos_x(desc.Int("pos_x")),
      pos_y(desc.Int("pos_y")),
      lSplineDummy(desc.Int("spline_dummy")),
      spline_offset_x(desc.Int("spline_offset_x")),
      spline_offset_y(desc.Int("spline_offset_y")) {}

void M3Aquarium::DelFish(int list_id) {
    std::erase_if(FishList, [list_id](const M3FishData& fish) { return fish.id == list_id; });
}

void M3Aquarium::DelDecor(int list_id) {
    std::erase_if(DecorList, [list_id](const M3DecorData& decor) { return decor.id == list_id; });
}

// Appends behind the three levels worked out by the constructor.
void M3Aquarium::InitSP(const std::string& text) {
    for (Parser data(text); !data.IsEOF();) AquariumSPLevels.push_back(TextToInt(data.GetToken()));
}

void M3Aquarium::UpdateDecor(const AquaDecor& decor) {
    const auto entry = std::ranges::find(DecorList, decor.list_id, &M3DecorData::id);
    if (entry == DecorList.end()) return;
    entry->x = decor.x, entry->y = decor.y;
    entry->scale = decor.fUserScale;
    entry->scale_steps = decor.lUserScaleDiff;
    entry->flip_uv = decor.fFlipU;
}
