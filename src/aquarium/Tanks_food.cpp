// Feeding: flakes fall, hungry fish race for them, and what they have eaten brings coins.
#include <algorithm>

#include "aquarium/AquaFood.h"
#include "aquarium/Tanks.h"
#include "base/Counters.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Fx.h"

namespace {
constexpr double kFoodUpdateDelayMax = 5;  // seconds in which changes are gathered
}

// A handful around one point, just above the water that is seen and near the glass.
void Tanks::DropFood() {
    Random& random = geo.platform.random;
    const int flakes = int(5 + 5 * random.Next());
    const double offset = 80 * (random.Next() - 0.5);
    for (int i = 0; i < flakes; ++i) NewFood(offset);
}

void Tanks::NewFood(double offset_x) {
    Random& random = geo.platform.random;
    auto food = std::make_shared<AquaFood>(geo, lCurrenFoodIDCounter++);
    const double x = offset_x + 10 * (random.Next() - 0.5), y = 60 + 10 * random.Next();
    food->SetPos(x, y, 10 * random.Next());
    FoodList.push_back(food);
    scene->Link(food);
}

void Tanks::RemoveEatenFood() {
    for (size_t i = 0; i < FoodList.size();) {
        if (!FoodList[i]->bNeedDelete) {
            ++i;
            continue;
        }
        scene->Unlink(FoodList[i].get());
        FoodList[i]->Release();
        std::swap(FoodList[i], FoodList.back());
        FoodList.pop_back();
    }
}

void Tanks::ClearFood() {
    for (const auto& food : FoodList) food->bNeedDelete = true;
    RemoveEatenFood();
}

void Tanks::ProcessFood() {
    RemoveEatenFood();
    bFoodButton = false;
    bool bChanged = false;
    for (const auto& fish : FishList) {
        fish->ProcessFood();
        bFoodButton |= !fish->IsFull();
        bChanged |= fish->bFoodStateChanged;
    }
    if (bChanged)
        fFoodUpdateDelayTime += geo.fDeltaTime;
    else
        fFoodUpdateDelayTime = 0;  // whoever has eaten may have left with the tank
    if (fFoodUpdateDelayTime >= kFoodUpdateDelayMax) SendFoodStates();
}

void Tanks::SendFoodStates() {
    fFoodUpdateDelayTime = 0;
    if (!DataServer) return;
    std::string states;
    for (const auto& fish : FishList) {
        if (!fish->bFoodStateChanged) continue;
        fish->bFoodStateChanged = false;
        states += "&fs" + std::to_string(fish->server_index) + "=" + std::to_string(fish->lFoodState);
    }
    if (!states.empty()) DataServer->FoodUpdate(geo.lCurrentAquariumID, states);
}

bool Tanks::LowerFood(int steps) {
    bool bHungrier = false;
    for (const auto& fish : FishList) {
        bHungrier |= fish->lFoodState > 0;
        fish->SetFoodState(std::max(0, fish->lFoodState - steps));
    }
    return bHungrier;
}

// One fish after another gives what it has earned; the gems rise from the first.
void Tanks::ProcessFoodIncome(int coins, int gems) {
    double delay = 0;
    for (const auto& fish : FishList) {
        if (coins <= 0) break;
        if (fish->lFoodStateDelta <= 0) continue;
        double x, y;
        geo.World2Screen(fish->vPos, x, y);
        const int earned = std::min(fish->lFoodStateDelta, coins);
        fish->lFoodStateDelta -= earned;
        coins -= earned;
        if (WinM3Fx* fx = NewFx("coin_income", x, y, earned)) fx->fProcessDelay = delay;
        delay += 0.2;
        if (WinM3Fx* fx = gems > 0 ? NewFx("coin_income", x, y, gems, 1) : nullptr) {
            fx->fProcessDelay = 1;
            gems = 0;
        }
    }
    if (coins > 0) {
        AddCapped(geo.lCoinsNum, coins);
        Update();
    }
    if (gems > 0) NewFx("coin_income", geo.lWidth / 2., geo.lHeight / 2., gems, 1);
}
