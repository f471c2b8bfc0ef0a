#include "aquarium/Tanks.h"

#include <algorithm>

#include "aquarium/AquaBack.h"
#include "aquarium/M3Aquarium.h"
#include "engine/GeoS.h"

Tanks::Tanks() = default;
Tanks::~Tanks() = default;

void Tanks::MakeScene() {
    scene = std::make_shared<Core>();
    geo.scene = scene;
    AquaBackground = std::make_shared<AquaBack>(geo);
    scene->Link(AquaBackground);
}

void Tanks::MakeAquariums() {
    for (const ItemDesc& desc : DBAquariumsList) AquariumsList.push_back(std::make_unique<M3Aquarium>(desc));
}

M3Aquarium* Tanks::GetAquarium(int id) {
    for (const auto& tank : AquariumsList)
        if (tank->id == id) return tank.get();
    return nullptr;
}

// Takes the price of each star off the tank's points, one after the other: what is left counts toward the
// next.
void Tanks::SumStars(int id, int& stars, int& rest, int& amount) {
    stars = rest = amount = 0;
    const M3Aquarium* tank = GetAquarium(id);
    if (!tank) return;
    rest = tank->lAquariumSP;
    for (const int price : tank->AquariumSPLevels) {
        amount = price;
        if (rest < price) return;
        rest -= price;
        stars++;
    }
}

int Tanks::GetAquariumLevel(int id) {
    int stars, rest, amount;
    SumStars(id, stars, rest, amount);
    return stars;
}

int Tanks::GetAquariumSPNextLevel(int id) {
    int stars, rest, amount;
    SumStars(id, stars, rest, amount);
    return stars >= 3 ? 0 : amount - rest;
}

double Tanks::GetAquariumLevelProgress(int id) {
    int stars, rest, amount;
    SumStars(id, stars, rest, amount);
    return amount > 0 ? double(std::min(rest, amount)) / amount : 0;
}

int Tanks::GetStarsNum() {
    int stars = 0;
    for (int i = 0; i < int(AquariumsList.size()); i++) stars += GetAquariumLevel(i);
    return stars;
}

bool Tanks::SetActiveTank(int id) {
    if (!DataServer) return ShowEmptyAquarium(id);
    DataServer->SaveDecor();
    DataServer->SetActiveTank(id);
    DataServer->LoadState();
    return true;
}

bool Tanks::NewBackground(std::string_view id) {
    const ItemDesc* desc = GetObjectDesc(id);
    if (!AquaBackground || !desc || desc->Text("cclass") != "back") return false;
    geo.bBackgroundFog = desc->Flag("fog");
    if (geo.bBackgroundFog) {
        geo.fFogBlendMax = desc->Real("fog_blend_max");
        geo.dwFogColor = uint32_t(desc->Int("fog_color"));
    }
    geo.fBackgroundFishesScale = desc->Has("fishes_scale") ? desc->Real("fishes_scale") : 1;
    geo.fSwimZDepth = desc->Has("swim_z_depth") ? desc->Real("swim_z_depth") : 100;
    geo.fDecorMaxYRel = desc->Real("max_y");
    geo.fDecorMinYRel = desc->Real("min_y");
    geo.fDecorZCenterVal = desc->Real("zdivide");
    geo.fDecorMinYScale = desc->Real("min_y_scale");
    AquaBackground->SetBack(desc->Text("file"), desc->Text("filehp"), desc->Text("filehp_comp"));
    if (M3Aquarium* tank = GetAquarium(geo.lCurrentAquariumID)) tank->sBackID = id;
    return true;
}

bool Tanks::ShowEmptyAquarium(int id) {
    const M3Aquarium* tank = GetAquarium(id);
    if (!tank) return false;
    geo.lCurrentAquariumID = id;
    geo.lAquariumSP = 0;
    NewBackground(std::string(tank->sBackID));
    Update();
    return true;
}

void Tanks::SetAquariumSP(int id, int sp) {
    if (M3Aquarium* tank = GetAquarium(id)) tank->lAquariumSP = sp;
}

void Tanks::ClearStore() {
    StoreList.clear();
}

void Tanks::SetStoreItem(int id, int num) {
    for (M3StoreItem& item : StoreList) {
        if (item.id != id) continue;
        item.num = num;
        return;
    }
    StoreList.push_back({id, num});
}

void Tanks::FadeTank(uint32_t color) {
    AquaBackground->Fade(color);
}

bool Tanks::IsTankLoaded() const {
    return AquaBackground && AquaBackground->IsLoaded();
}
