// Decorations of the tank shown: coming, and the texts in which a layout is kept (see PlayerTexts).
#include <algorithm>
#include <cmath>
#include <limits>

#include "aquarium/AquaBack.h"
#include "aquarium/AquaDecor.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/Tanks.h"
#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "server/PlayerTexts.h"

namespace {

constexpr double kSaveWidth = 2000, kSaveDepth = 1000;  // of a DecorPlacement

std::string LayoutRecord(const AquaDecor& item) {
    return PlayerTexts::WriteDecor(item.GetItemID(),
                                   {.bFlip = item.fFlipU < 0,
                                    .x = std::floor(item.fRelX * kSaveWidth + 0.5),
                                    .lDepth = ToInt(std::floor(item.fDecorZVal * kSaveDepth + 1e-6)),
                                    .lScaleSteps = item.lUserScaleDiff});
}

}  // namespace

AquaDecor* Tanks::NewDecor(const std::string& id, bool bFromStore, bool bFromAquariumData, int list_id,
                           int server_index) {
    const ItemDesc* desc = GetDecorDesc(id);
    if (!desc || desc->Text("cclass") != "decor") return nullptr;
    if (geo.bMobile && desc->Int("level") > geo.lMaxGameLevel) return nullptr;
    if (bFromStore && !TakeFromStore(id)) return nullptr;
    auto item = std::make_shared<AquaDecor>(geo);
    item->Set(*desc);
    item->dwLightColor = AquaBackground->dwLightColor;
    int free_id = int(DecorList.size());
    for (const auto& other : DecorList) free_id = std::max(free_id, other->list_id + 1);
    item->list_id = bFromAquariumData ? list_id : free_id;
    item->server_index = server_index;
    DecorList.push_back(item);
    scene->Link(item);
    item->SetScreenPos(geo.lWidth / 2., geo.lHeight);

    geo.lAquariumSP += desc->Int("sp");
    M3Aquarium* tank = GetAquarium(geo.lCurrentAquariumID);
    if (tank && !bFromAquariumData) {
        tank->AddDecor(TextToInt(id), item->list_id);
        tank->UpdateDecor(*item);
        tank->lAquariumSP = geo.lAquariumSP;
        ProcessAquariumUnlock();
    }
    return item.get();
}

bool Tanks::PlaceNewDecor(const std::string& id, int server_index) {
    AquaDecor* item = NewDecor(id, false, false, -1, server_index);
    if (item) PlaceOnSand(*item);
    return item;
}

// How much of it lies before or behind others: 0 for none, 1 for as much as it covers itself.
double Tanks::OverlapOf(const AquaDecor& item) const {
    const auto width = [](const AquaDecor& one) { return one.lDecorWidth * one.fDecorScale; };
    const auto height = [](const AquaDecor& one) { return one.lDecorHeight * one.fDecorScale; };
    double area = 0;
    for (const auto& other : DecorList) {
        if (other.get() == &item) continue;
        const double w = (width(item) + width(*other)) / 2 - std::abs(item.x - other->x);
        const double h = (height(item) + height(*other)) / 2 - std::abs(item.y - other->y);
        if (w > 0 && h > 0) area += std::min(w, width(item)) * std::min(h, height(item));
    }
    return area / (width(item) * height(item));
}

// What is new stands whole on the sand, beside the others where there is room, else where it hides least of
// them; as near to the middle of the front as that allows.
void Tanks::PlaceOnSand(AquaDecor& item) {
    constexpr int kRows = 4, kColumns = 16;          // places that are tried, on each side of the middle
    constexpr double kLowest = 0.98, kAside = 0.33;  // parts of the screen, whose corners have buttons
    const double middle = geo.lWidth / 2., band = geo.fDecorMaxYRel - geo.fDecorMinYRel;
    const double front = std::min(1000., 1000 * (kLowest - geo.fDecorMinYRel) / band);
    double x = middle, depth = front, least = std::numeric_limits<double>::max();
    for (int row = 0; row < kRows; ++row) {
        const double row_depth = front * (kRows - row) / kRows;
        item.SetScreenPosByZVal(middle, row_depth);  // gives it its size there
        const double room = std::max(0., kAside * geo.lWidth - item.lDecorWidth * item.fDecorScale / 2);
        for (int column = -kColumns; column <= kColumns; ++column) {
            const double aside = room * column / kColumns;
            item.SetScreenPosByZVal(middle + aside, row_depth);
            const double cost = 10 * OverlapOf(item) + std::abs(aside) / middle + 0.4 * row;
            if (cost >= least) continue;
            least = cost, x = middle + aside, depth = row_depth;
        }
    }
    item.SetScreenPosByZVal(x, depth);
    item.SetScreenPos(item.x, item.y);  // the depth that a hand would give it there
}

bool Tanks::PlaceDecor(const std::string& id, int server_index, const DecorPlacement& place) {
    AquaDecor* item = NewDecor(id, false, false, -1, server_index);
    if (!item) return false;
    if (place.bFlip) item->SetFlip(-1);
    item->SetUserScaleSteps(place.lScaleSteps);
    if (place.bNew)
        PlaceOnSand(*item);
    else
        item->SetScreenPosByZVal(geo.lWidth * place.x / kSaveWidth, place.lDepth);
    return true;
}

// --- The layout as texts

std::vector<AquaDecor*> Tanks::DecorByServerIndex() const {
    std::vector<AquaDecor*> all;
    for (const auto& item : DecorList) all.push_back(item.get());
    std::ranges::stable_sort(all, {}, &AquaDecor::server_index);
    return all;
}

std::string Tanks::MakeDecorDBDataString() {
    std::string layout;
    for (AquaDecor* item : DecorByServerIndex()) {
        item->bChanged = false;
        layout += (layout.empty() ? "dd " : " dd ") + LayoutRecord(*item);
    }
    return layout;
}

std::string Tanks::MakeDecorDataStringDiff(int limit) {
    int count = GetDecorDataChangedObjectsNum();
    if (limit > 0) count = std::min(count, limit);
    std::string diff = std::to_string(count);
    const std::vector<AquaDecor*> all = DecorByServerIndex();
    for (size_t place = 0; place < all.size() && count > 0; ++place) {
        if (!all[place]->bChanged) continue;
        all[place]->bChanged = false;
        diff += " " + std::to_string(place) + " " + LayoutRecord(*all[place]);
        count--;
    }
    return diff;
}

int Tanks::GetDecorDataChangedObjectsNum() const {
    return int(std::ranges::count_if(DecorList, [](const auto& item) { return item->bChanged; }));
}

void Tanks::SaveDecorState(AquaDecor& item) {
    item.bChanged = true;
    if (M3Aquarium* tank = GetAquarium(geo.lCurrentAquariumID)) tank->UpdateDecor(item);
}

void Tanks::SaveDecor() {
    if (DataServer) DataServer->SaveDecor();
}

void Tanks::SaveTank() {
    SaveDecor();
    SendFoodStates();
}
