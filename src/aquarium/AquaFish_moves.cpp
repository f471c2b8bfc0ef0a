// Where a fish goes: from place to place, after food, to a knock, away from others.
#include <algorithm>

#include "aquarium/AquaFish.h"
#include "aquarium/AquaFood.h"
#include "base/Random.h"
#include "engine/GeoS.h"

namespace {
constexpr double kFoodSenseDist = 70;
constexpr double kFoodCatchDist = 1;
constexpr double kFoodCatchAccelDist = 10;  // from here on it darts
constexpr double kFoodPerFlake = 0.5;
constexpr double kKnockDist = 60;  // within which a knock is heard
constexpr double kArrivalDist = 0.5;
constexpr double kAvoidDist = 2, kAvoidTime = 2;
constexpr double kTurnSpeed = 2;  // of the heading's tip, units a second

CVector Towards(const CVector& from, const CVector& to) {
    CVector way = to;
    way.Sub(from);
    way.Normalize();
    return way;
}
}  // namespace

void AquaFish::SetRandomPos() {
    Random& random = geo.platform.random;
    const auto between = [&](double a, double b) { return a + (b - a) * random.Next(); };
    const double x = between(vBoxMin.x, vBoxMax.x), y = between(vBoxMin.y, vBoxMax.y);
    SetPos(x, y, between(vBoxMin.z, vBoxMax.z));
}

void AquaFish::SetRandomDestination() {
    Random& random = geo.platform.random;
    fCurrentSpeed = 0;
    vDestination.x = vBoxMin.x + (vBoxMax.x - vBoxMin.x) * random.Next();
    vDestination.y = vBoxMin.y + (vBoxMax.y - vBoxMin.y) * random.Next();
    vDestination.z = vBoxMin.z + (vBoxMax.z - vBoxMin.z) * random.Next();
    fDestSpeed = fSpeedMax * (0.5 + 0.5 * random.Next());
    bOnMove = true;
}

void AquaFish::SetTarget(const CVector& point, double speed_boost) {
    vDestination = point;
    const double haste = geo.platform.random.Next() < 0.3 ? 0.3 : 0.15;
    fDestSpeed = std::min(0.1 * fSpeedMax + haste * vPos.Dist(point), fSpeedMax) * speed_boost;
    bOnMove = true;
}

void AquaFish::EnterTowards(const CVector& point) {
    constexpr double kHaste = 3;
    vCurrentDir = Towards(vPos, point);  // so fast, it would turn too late
    SetTarget(point, kHaste);
}

void AquaFish::SetGlassKnock(const CVector& point, double speed_boost) {
    const double distance = vPos.Dist(point);
    if (distance > kKnockDist || geo.platform.random.Next() < distance / kKnockDist) return;
    SetTarget(point, speed_boost);
}

void AquaFish::SetCollisionForce(bool v, const CVector& force) {
    bCollisionForce = v;
    if (v) vCollisionForce = force;
}

void AquaFish::ProcessFrame(bool) {
    if (geo.bFishesOff || !geo.bShowFishes || geo.bShowCover) return;
    const double dt = geo.fDeltaTime;
    SetupBones();
    SetupMesh();
    ProcessFrameBones(dt);
    if (fAvoidTime > 0) fAvoidTime -= dt;
    ProcessCollision();
    fTime += dt;
    ProcessMove(dt);
}

// The heading's tip moves along the straight line to where it should point.
void AquaFish::Navigate(double dt) {
    CVector change = Towards(vPos, vDestination);
    change.Sub(vCurrentDir);
    const double length = change.Normalize();
    change.Mult(std::min(length, kTurnSpeed * dt));
    vCurrentDir.Add(change);
    vCurrentDir.Normalize();
}

void AquaFish::ProcessMove(double dt) {
    fCurrentSpeed = fDestSpeed;
    if (!bOnMove) return SetRandomDestination();

    const double distance = vPos.Dist(vDestination);
    const bool bDart = lCurrentFoodIndex >= 0 && distance < kFoodCatchAccelDist;
    if (bDart && distance > 0)
        vCurrentDir = Towards(vPos, vDestination);
    else
        Navigate(dt);

    const double wanted = dt * fCurrentSpeed * (bDart ? 3 : 1);
    const bool bReached = wanted > distance;
    CVector step = vCurrentDir, pos = vPos;
    step.Mult(std::min(wanted, distance));
    pos.Add(step);
    if (pos.Dist(vDestination) < kArrivalDist) bOnMove = false;
    if (const CVector free = pos; KeepInBox(pos)) {
        // A flake caught above the water leaves no way to go; the fish then looks where it did.
        if (CVector way = Towards(free, vDestination); way.Len2() > 0) vCurrentDir = way;
        bOnMove = false;
    }
    if (bCollisionForce) {
        step = vCollisionForce;
        step.Mult(dt);
        pos.Add(step);
    }
    SetPosV(pos);
    if (bReached) ProcessCatchFood();
}

// Not along z: food and knocks may lie before the box. True: it had left.
bool AquaFish::KeepInBox(CVector& pos) const {
    const CVector free = pos;
    pos.x = std::clamp(pos.x, vBoxMin.x, vBoxMax.x);
    pos.y = std::clamp(pos.y, vBoxMin.y, vBoxMax.y);
    return pos != free;
}

// Each fish looks around in its own frame, so that a full tank costs no more than an empty one.
void AquaFish::ProcessCollision() {
    if (!tank || tank->lFishCycleIndex != server_index || fAvoidTime > 0) return;
    for (const auto& other : tank->FishList) {
        if (other.get() == this || vPos.Dist2(other->vPos) >= kAvoidDist * kAvoidDist) continue;
        SetRandomDestination();
        fAvoidTime = kAvoidTime;
        return ForgetFood();
    }
}

// --- Food

void AquaFish::SetFoodState(int state) {
    lFoodState = state;
    fFloatFoodState = state;
}

AquaFood* AquaFish::ChasedFood() const {
    if (lCurrentFoodIndex < 0 || lCurrentFoodIndex >= int(tank->FoodList.size())) return nullptr;
    AquaFood& food = *tank->FoodList[lCurrentFoodIndex];
    return food.lFoodID == lCurrentFoodID && !food.bUsed ? &food : nullptr;
}

void AquaFish::ProcessFood() {
    if (!tank || fAvoidTime > 0 || IsFull()) return;
    if (lCurrentFoodIndex >= 0) {
        if (AquaFood* food = ChasedFood()) {
            vDestination = food->vPos;
            bOnMove = true;
            if (vPos.Dist(food->vPos) > kFoodCatchDist) return;
            UseFood(*food);
            ForgetFood();
            return SetRandomDestination();
        }
        ForgetFood();
        SetRandomDestination();
    }
    FindFood();
}

void AquaFish::FindFood() {
    double nearest = kFoodSenseDist;
    for (size_t i = 0; i < tank->FoodList.size(); ++i) {
        const AquaFood& food = *tank->FoodList[i];
        const double distance = vPos.Dist(food.vPos);
        if (food.bUsed || food.bNeedDelete || distance >= nearest) continue;
        nearest = distance;
        lCurrentFoodIndex = int(i);
        lCurrentFoodID = food.lFoodID;
    }
    if (lCurrentFoodIndex >= 0) SetTarget(tank->FoodList[lCurrentFoodIndex]->vPos, 2);
}

void AquaFish::UseFood(AquaFood& food) {
    if (food.bUsed || food.bNeedDelete) return;
    food.bUsed = food.bNeedDelete = true;
    if (IsFull()) return;
    fFloatFoodState += kFoodPerFlake;
    const int state = int(fFloatFoodState);
    if (state <= lFoodState) return;
    lFoodStateDelta += state - lFoodState;
    lFoodStatePrev = lFoodState;
    lFoodState = state;
    bFoodStateChanged = true;
}

void AquaFish::ProcessCatchFood() {
    if (!tank) return;
    AquaFood* food = ChasedFood();
    if (!food) return;
    UseFood(*food);
    ForgetFood();
    SetRandomDestination();
}
