// Where a fish goes: from place to place, after food, to a knock, away from others.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "aquarium/AquaFish.h"
#include "aquarium/AquaFood.h"
#include "base/Random.h"
#include "engine/GeoS.h"

namespace {
constexpr double kFoodSenseDist = 70;
constexpr double kFoodCatchAccelDist = 10;  // from here on it darts
constexpr double kFoodPerFlake = 0.5;
constexpr double kKnockDist = 60;  // within which a knock is heard
constexpr double kArrivalDist = 0.5, kArrivalDistInCrowd = 12;
constexpr double kAvoidDist = 2, kAvoidTime = 2;
constexpr double kSlope = 0.6;  // at most, on a trip that nothing hurries

// How fast the heading turns, in radians a second. Fish that are longer are slower.
constexpr double kTurnSpeed = 2, kNimbleLength = 19;
constexpr double kSteepest = 1.05;  // that it leans up or down, in radians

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
    const double rise = kSlope * std::hypot(vDestination.x - vPos.x, vDestination.z - vPos.z);
    vDestination.y = std::clamp(vDestination.y, vPos.y - rise, vPos.y + rise);
    if (vAfterDetour) vDestination = *std::exchange(vAfterDetour, std::nullopt);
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
    constexpr double kLongestFrame = 0.1;  // after a pause of the machine it goes on from where it was
    const double dt = std::min(geo.fDeltaTime, kLongestFrame);
    SetupBones();
    SetupMesh();
    ProcessFrameBones(dt);
    if (fAvoidTime > 0) fAvoidTime -= dt;
    ProcessCollision();
    fTime += dt;
    ProcessMove(dt);
}

double AquaFish::TurnSpeed() const {
    return kTurnSpeed * std::min(1.0, kNimbleLength / fFishScale);
}

// The head swings round level, and leans up or down: so a fish never rolls over. It starts and ends a turn
// gently.
void AquaFish::Navigate(double dt) {
    constexpr double kSteer = 4, kSwing = 8;  // a second
    const CVector way = Towards(vPos, vDestination);
    const auto yaw_of = [](const CVector& way) { return std::atan2(way.z, way.x); };
    const auto lean_of = [](const CVector& way) { return std::atan2(way.y, std::hypot(way.x, way.z)); };
    const auto turn = [dt](double& speed, double angle, double most) {
        speed += (std::clamp(kSteer * angle, -most, most) - speed) * std::min(1.0, kSwing * dt);
        return speed * dt;
    };
    double yaw = yaw_of(vCurrentDir), lean = lean_of(vCurrentDir);
    // Steeply up or down, a swing would be a spin about its own length.
    const double level = std::min(std::hypot(way.x, way.z), std::cos(lean));
    yaw += turn(fYawSpeed, std::remainder(yaw_of(way) - yaw, 2 * std::numbers::pi), TurnSpeed() * level);
    lean += turn(fLeanSpeed, std::clamp(lean_of(way), -kSteepest, kSteepest) - lean, TurnSpeed());
    vCurrentDir.SetN(std::cos(yaw) * std::cos(lean), std::sin(lean), std::sin(yaw) * std::cos(lean));
}

// Whoever must turn slows down until his turn leads there: else he would circle around a place nearby, and on a
// longer way swing out through the glass.
void AquaFish::Brake(double distance, double speed, double dt) {
    constexpr double kSlowDown = 5, kSpeedUp = 2;  // a second
    constexpr double kWidestTurn = 8;              // radius
    const double cosine = vCurrentDir.Dot(Towards(vPos, vDestination));
    const double sine = cosine > 0 ? std::sqrt(std::max(1 - cosine * cosine, 0.0)) : 1;
    const double most = TurnSpeed() * std::min(distance / 2.5, kWidestTurn) / std::max(sine, 0.01);
    const double part = std::min(1.0, most / std::max(speed, 0.01));
    fBrake += std::clamp(part - fBrake, -kSlowDown * dt, kSpeedUp * dt);
}

void AquaFish::ProcessMove(double dt) {
    fCurrentSpeed = fDestSpeed;
    if (!bOnMove) return SetRandomDestination();

    const double distance = vPos.Dist(vDestination);
    const bool bDart = IsChasing() && distance < kFoodCatchAccelDist;
    const double speed = fCurrentSpeed * (bDart ? 3 : 1);
    Navigate(dt);
    Brake(distance, speed, dt);

    CVector step = vCurrentDir, pos = vPos;
    step.Mult(std::min(dt * speed * fBrake, distance));
    if (bCollisionForce) GiveWay(step, dt);
    pos.Add(step);
    // Where others are already, they would push each other for ever.
    if (pos.Dist(vDestination) < (bCollisionForce ? kArrivalDistInCrowd : kArrivalDist)) bOnMove = false;
    // At a wall the trip goes on, if it doesn't lead beyond.
    if (CVector beyond = vDestination; KeepInBox(pos) && KeepInBox(beyond)) bOnMove = false;
    SetPosV(pos);
}

// Nobody swims into another, as hard as he may dart, and who is too near drifts away. Who barely touches is
// barely held back: between all and nothing he would tremble.
void AquaFish::GiveWay(CVector& step, double dt) const {
    constexpr double kFirmPush = 9;            // holds back fully
    constexpr double kLongestDrift = 1 / 30.;  // seconds; in a longer one he would come out at the far side
    CVector away = vCollisionForce;
    const double force = away.Normalize();
    const double held = std::max(-step.Dot(away), 0.0) * std::min(force / kFirmPush, 1.0);
    away.Mult(held + force * std::min(dt, kLongestDrift));
    step.Add(away);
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

CVector AquaFish::HeadMiddle() const {
    CVector middle = vCurrentDir;
    middle.Mult(HeadRadius());
    middle.Add(vPos);
    return middle;
}

void AquaFish::ProcessFood() {
    if (!tank || fAvoidTime > 0 || IsFull()) return ForgetFood();
    const bool bWasChasing = IsChasing();
    AquaFood* food = FindFood();
    lChasedFoodID = food ? food->lFoodID : kNoFood;
    if (!food) return;  // it swims on
    if (!bWasChasing) SetTarget(food->vPos, 2);
    vDestination = food->vPos;
    bOnMove = true;
    if (HeadMiddle().Dist(food->vPos) > HeadRadius()) return;
    UseFood(*food);
    ForgetFood();
    SetRandomDestination();
}

// The nearest flake that no other fish reaches first: so each has one of its own, and they don't end up in one
// heap.
AquaFood* AquaFish::FindFood() const {
    AquaFood* found = nullptr;
    double nearest = kFoodSenseDist;
    for (const auto& food : tank->FoodList) {
        const double distance = vPos.Dist(food->vPos);
        if (food->bUsed || food->bNeedDelete || distance >= nearest) continue;
        const auto isFirst = [&](const auto& other) {
            return other->lChasedFoodID == food->lFoodID && other->vPos.Dist(food->vPos) < distance;
        };
        if (std::ranges::any_of(tank->FishList, isFirst)) continue;
        nearest = distance;
        found = food.get();
    }
    return found;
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
