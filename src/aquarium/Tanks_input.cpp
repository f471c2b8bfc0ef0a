// The tank is no window: what is pressed beside all windows belongs to it. And
// the order in which it is drawn.
#include <utility>

#include "aquarium/AquaDecor.h"
#include "aquarium/Tanks.h"
#include "engine/GeoS.h"

// Not behind the shop, nor behind a level with all that comes before and after it.
void Tanks::PressTank(double x, double y) {
    if (winShop || geo.bPlayMode || winNoTurns || winLevelResult) return ClearSelection();
    if (Root().GetCursorWin(int(x), int(y))) return;  // the window takes the press
    bDecorHold = false;
    decor = {};
    selected_fish = CursorOverFish();
    for (size_t i = DecorList.size(); i-- > 0;) {  // from the front
        AquaDecor& item = *DecorList[i];
        if (!item.IsCursorOver(geo.lCursorX, geo.lCursorY)) continue;
        decor = &item;
        bDecorHold = true;
        fDecorOffsetX = item.x - geo.lCursorX;
        fDecorOffsetY = item.y - geo.lCursorY;
        return;
    }
    SaveDecor();
}

void Tanks::ReleaseTank() {
    DragDecor();  // the way since the last frame
    if (std::exchange(bDecorHold, false)) SaveDecor();
}

bool Tanks::IsTankBusy() const {
    return (decor && bDecorHold && geo.bLMBOn) || !FoodList.empty() || fFoodUpdateDelayTime > 0;
}

void Tanks::DragDecor() {
    if (!decor || !bDecorHold) return;
    const double x = geo.lCursorX + fDecorOffsetX, y = geo.lCursorY + fDecorOffsetY;
    if (x == decor->x && y == decor->y) return;  // touched, not moved
    decor->SetScreenPos(x, y);
    SaveDecorState(*decor.Get());
}

// Those near the glass there may come.
void Tanks::GlassKnock(double x, double y) {
    constexpr double kDepth = 160, kHaste = 1.5;
    NewFx("glass_knock", x, y, 1);
    CVector point;
    if (!geo.Screen2World(geo.lCursorX, geo.lCursorY, kDepth, point)) return;
    for (const auto& fish : FishList) fish->SetGlassKnock(point, kHaste);
}

// What is farther is drawn earlier. The order hardly changes from frame to frame, so that exchanges are fast.
void Tanks::SceneZSort() {
    const auto sort = [](auto& list) {
        for (size_t i = 1; i < list.size(); ++i)
            for (size_t k = i; k > 0 && list[k - 1]->GetZSortVal() < list[k]->GetZSortVal(); --k)
                std::swap(list[k - 1], list[k]);
    };
    sort(scene->List);
    sort(DecorList);
}
