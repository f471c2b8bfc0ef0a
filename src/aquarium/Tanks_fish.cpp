// Fish of the tank shown: coming, and pushing each other.
#include <algorithm>
#include <cmath>

#include "aquarium/AquaBack.h"
#include "aquarium/AquaFishShadow.h"
#include "aquarium/FishCircles.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/Tanks.h"
#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "models/Bones.h"

namespace {
constexpr double kCollisionRadius = 5.6;
constexpr double kPushForce = 0.2;
constexpr double kFreeWater = 3;  // that fish like to have between them
}  // namespace

AquaFish* Tanks::NewFish(const std::string& id, bool bFromStore, bool bFromAquariumData, int list_id,
                         int server_index) {
    const ItemDesc* desc = GetFishDesc(id);
    if (!desc || desc->Text("cclass") != "fish" || (bFromStore && !TakeFromStore(id))) return nullptr;
    auto fish = std::make_shared<AquaFish>(geo, this);
    fish->Set(*desc);
    fish->dwLightColor = AquaBackground->dwLightColor;
    if (bFromStore) {
        fish->SetFoodState(geo.lFoodStateMax);
        fish->lFoodStatePrev = geo.lFoodStateMax;
    }
    int free_id = int(FishList.size());
    for (const auto& other : FishList) free_id = std::max(free_id, other->list_id + 1);
    fish->list_id = bFromAquariumData ? list_id : free_id;
    fish->server_index = server_index;
    FishList.push_back(fish);
    scene->Link(fish);
    fish->fish_shadow = std::make_shared<AquaFishShadow>(geo);
    scene->Link(fish->fish_shadow);
    fish->fish_shadow->Set(*fish);

    geo.lAquariumSP += desc->Int("sp");
    M3Aquarium* tank = GetAquarium(geo.lCurrentAquariumID);
    if (tank && !bFromAquariumData) {
        tank->AddFish(TextToInt(id), fish->list_id);
        tank->lAquariumSP = geo.lAquariumSP;
        ProcessAquariumUnlock();
    }
    return fish.get();
}

bool Tanks::PlaceFish(const std::string& id, int server_index, int lFoodState) {
    AquaFish* fish = NewFish(id, false, false, -1, server_index);
    if (fish) fish->SetFoodState(lFoodState);
    return fish;
}

std::vector<TankFish> Tanks::GetTankFish() {
    std::vector<TankFish> all;
    for (const auto& fish : FishList)
        all.push_back({fish->GetItemID(), fish->lFoodState, fish->lFoodStateDelta});
    return all;
}

// --- Each frame one fish looks around, see AquaFish::ProcessCollision.
void Tanks::NextFishCycle() {
    if (++lFishCycleIndex >= int(FishList.size())) lFishCycleIndex = 0;
}

// --- Balls on their bones, by which they are touched and push each other

// False for bones that turn by themselves (fins, eyes), and for numbers that no bone has.
bool Tanks::SphereOf(const AquaFish& fish, const BoneCollisionSphere& bone, FishSphere& sphere) const {
    const Bones* bones = fish.bonesref;
    if (!bones || !bones->bBonesSetup || bone.lBoneIndex < 0 || bone.lBoneIndex >= bones->dwBonesNum)
        return false;
    if (bones->HasAddMultMatrix(bone.lBoneIndex)) return false;
    bones->GetBoneMatrix(bone.lBoneIndex).GetPos(sphere.centre);
    sphere.centre.Mult(fish.fFishScale);
    sphere.centre.Add(fish.vPos);
    sphere.radius = kCollisionRadius * bone.fRadius;
    return true;
}

AquaFish* Tanks::CursorOverFish(bool bShowSpheres) {
    AquaFish* nearest = nullptr;
    for (const auto& fish : FishList)
        for (const BoneCollisionSphere& bone : fish->CollisionSpheres) {
            FishSphere sphere;
            if (!SphereOf(*fish, bone, sphere)) continue;
            const FishCircles::Circle circle = FishCircles::OnScreen(geo, sphere.centre, sphere.radius);
            if (bShowSpheres) Circles->Show(circle, 0xFFFFFF00);
            const double dx = geo.lCursorX - circle.x, dy = geo.lCursorY - circle.y;
            if (dx * dx + dy * dy > circle.radius * circle.radius) continue;
            if (!nearest || fish->GetZSortVal() < nearest->GetZSortVal()) nearest = fish.get();
        }
    return nearest;
}

void Tanks::ProcessFishCollisions() {
    if (geo.bFishesOff || !geo.bShowFishes) return;
    if (bShowFishCollisionSpheres) CursorOverFish(true);
    if (!bFishCollision) return;
    Bodies.resize(FishList.size());
    for (size_t i = 0; i < FishList.size(); ++i) ReadBody(*FishList[i], Bodies[i]);
    for (size_t i = 0; i < FishList.size(); ++i) {
        CVector force;
        for (size_t other = 0; other < FishList.size(); ++other)
            if (other != i) force.Add(PushFrom(Bodies[other], Bodies[i]));
        const bool bContact = force.Len2() > 0;
        FishList[i]->SetCollisionForce(bContact, force);
        if (bContact && bShowFishCollisions)
            Circles->Show(FishCircles::OnScreen(geo, Bodies[i][0].centre, Bodies[i][0].radius), 0xFFFF0000);
    }
}

// The balls on its bones, and its head before them
void Tanks::ReadBody(const AquaFish& fish, FishBody& body) const {
    body.clear();
    FishSphere sphere;
    for (const BoneCollisionSphere& bone : fish.CollisionSpheres)
        if (SphereOf(fish, bone, sphere)) body.push_back(sphere);
    if (!body.empty()) body.push_back({fish.HeadMiddle(), fish.HeadRadius()});
}

// Where two bodies are nearest to each other, or deepest in each other: the deeper, the harder.
CVector Tanks::PushFrom(const FishBody& other, const FishBody& body) {
    CVector push;
    double hardest = 0;
    for (const FishSphere& a : body)
        for (const FishSphere& b : other) {
            const double reach = a.radius + b.radius + kFreeWater;
            const double force = (reach * reach - a.centre.Dist2(b.centre)) * kPushForce;
            if (force <= hardest) continue;
            hardest = force;
            push = a.centre;
            push.Sub(b.centre);
        }
    push.Normalize();  // none for two balls with one centre
    push.Mult(hardest);
    return push;
}
