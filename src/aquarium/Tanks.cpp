#include "aquarium/Tanks.h"

#include <algorithm>

#include "aquarium/AquaBack.h"
#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFood.h"
#include "aquarium/FishCircles.h"
#include "aquarium/M3Aquarium.h"
#include "engine/GeoS.h"

Tanks::Tanks() = default;
Tanks::~Tanks() = default;

void Tanks::MakeScene() {
    scene = std::make_shared<Core>();
    geo.scene = scene;
    AquaBackground = std::make_shared<AquaBack>(geo);
    scene->Link(AquaBackground);
    Circles = std::make_shared<FishCircles>(geo);
    scene->Link(Circles);
}

void Tanks::ReadTankParams() {
    if (const int most = GetGameParamI("aquarium_fishes_max"); most > 0) lAquariumFishesMax = most;
    if (const int most = GetGameParamI("aquarium_decor_max"); most > 0) lAquariumDecorMax = most;
    bFishCollision = GetGameParamI("fish_collision") == 1;
    bShowFishCollisionSpheres = GetGameParamI("show_fish_collision_spheres") == 1;
    bShowFishCollisions = GetGameParamI("show_fish_collisions") == 1;
}

void Tanks::MakeAquariums() {
    for (const ItemDesc& desc : DBAquariumsList) AquariumsList.push_back(std::make_unique<M3Aquarium>(desc));
}

M3Aquarium* Tanks::GetAquarium(int id) {
    for (const auto& tank : AquariumsList)
        if (tank->id == id) return tank.get();
    return nullptr;
}

// Takes the price of each star off the tank's points, one after the other: what is
// left counts toward the next.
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

int Tanks::DetAquariumSP() {
    geo.lAquariumSP = 0;
    for (const auto& fish : FishList) geo.lAquariumSP += fish->FishDesc->Int("sp");
    for (const auto& item : DecorList) geo.lAquariumSP += item->DecorDesc->Int("sp");
    return geo.lAquariumSP;
}

void Tanks::ProcessAquariumUnlock() {
    if (DataServer) return;  // it has the rule and stores what comes of it
    const int stars = GetStarsNum();
    for (int i = geo.lUnlockedAquariumIndex + 1; i < int(AquariumsList.size()); i++)
        if (stars >= AquariumsList[i]->lStarsToUnlock) geo.lUnlockedAquariumIndex = i;
}

// What has been moved or eaten in the tank that is left belongs to that tank.
bool Tanks::SetActiveTank(int id) {
    SaveTank();
    if (winShop) OpenShop(false);  // behind it lies a still of the tank that is left
    if (!DataServer) return SetAquarium(id);
    DataServer->SetActiveTank(id);
    DataServer->LoadState();
    return true;
}

// From the tank's own lists
bool Tanks::SetAquarium(int id) {
    if (!ShowEmptyAquarium(id)) return false;
    const M3Aquarium& tank = *GetAquarium(id);
    for (const M3FishData& fish : tank.FishList) NewFish(std::to_string(fish.dbid), false, true, fish.id);
    for (const M3DecorData& entry : tank.DecorList) {
        AquaDecor* item = NewDecor(std::to_string(entry.dbid), false, true, entry.id);
        if (!item) continue;
        item->SetFlip(entry.flip_uv);
        item->SetUserScaleSteps(entry.scale_steps);
        item->SetScreenPos(entry.x, entry.y);
    }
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
    const uint32_t light = desc->Has("light") ? uint32_t(desc->Int("light")) : 0xFFFFFF;
    AquaBackground->dwLightColor = light;
    for (const auto& fish : FishList) fish->dwLightColor = light;
    for (const auto& item : DecorList) item->dwLightColor = light;
    AquaBackground->SetBack(desc->Text("file"), desc->Text("filehp"), desc->Text("filehp_comp"));
    if (M3Aquarium* tank = GetAquarium(geo.lCurrentAquariumID)) tank->sBackID = id;
    return true;
}

bool Tanks::ShowEmptyAquarium(int id) {
    M3Aquarium* tank = GetAquarium(id);
    if (!tank) return false;
    ClearDecor();
    ClearFishes();
    ClearFood();
    if (DataServer) tank->FishList.clear(), tank->DecorList.clear();  // it will place all of them anew
    geo.lCurrentAquariumID = id;
    geo.lAquariumSP = 0;
    NewBackground(std::string(tank->sBackID));
    Update();
    return true;
}

std::string Tanks::GetBackID(int tank) {
    const M3Aquarium* record = GetAquarium(tank);
    return record ? record->sBackID : std::to_string(10000 + tank);
}

void Tanks::SetAquariumSP(int id, int sp) {
    if (M3Aquarium* tank = GetAquarium(id)) tank->lAquariumSP = sp;
}

void Tanks::FadeTank(uint32_t color) {
    AquaBackground->Fade(color);
}

bool Tanks::IsTankLoaded() const {
    return AquaBackground && AquaBackground->IsLoaded();
}
