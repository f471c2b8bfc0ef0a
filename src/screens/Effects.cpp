/*
 * Adds effect windows, drops the finished ones and can end them all at once. NewFx puts an effect
 * both into FxList and into the ui, so ClearFx and ProcessFx close the window as well as drop the
 * entry.
 */
#include "screens/Effects.h"

#include <utility>

#include "base/Counters.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Fx.h"

WinM3Fx* Effects::NewFx(const std::string& id, double x, double y, int lparam0, int lparam1,
                        const std::string& sparam0) {
    auto fx = std::make_shared<WinM3Fx>(geo);
    // An effect with bEndOfList stays last: if one is at the back, the new effect goes in just
    // before it.
    const bool bKeepLast = !FxList.empty() && FxList.back()->bEndOfList;
    FxList.insert(FxList.end() - (bKeepLast ? 1 : 0), fx);
    geo.ui->Link(fx);
    fx->Move(x, y);
    fx->pOnIncome = [] {
        if (!me) return;
        if (me->DataServer) me->DataServer->ProcessFoodIncome();
        me->Update();
    };
    fx->Set(id, lparam0, lparam1, sparam0);
    if (DataServer && id == "coin_income") DataServer->ProcessFoodIncome();  // whatever happens to it now
    return fx.get();
}

void Effects::ClearFx() {
    for (auto& fx : FxList) CloseWin(fx);
    FxList.clear();
    // The exchange sets the coming amount to 0, so that the same coins cannot be added twice.
    AddCapped(geo.lCoinsNum, std::exchange(geo.lCoinsComing, 0));
    AddCapped(geo.lPremNum, std::exchange(geo.lPremComing, 0));
}

void Effects::ProcessFx() {
    // The index moves on only past an effect that stays, because erase brings the next one to
    // place i.
    for (size_t i = 0; i < FxList.size();) {
        if (!FxList[i]->bNeedDelete) {
            i++;
            continue;
        }
        CloseWin(FxList[i]);
        FxList.erase(FxList.begin() + i);
    }
}
