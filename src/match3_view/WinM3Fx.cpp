/*
 * Runs one effect and, for income, carries an amount from the coming count to the player's
 * balance. Set enters the amount as coming, ProcessFrame leads the effect through its stages, and
 * its end credits the amount. Set copies the window's x and y into the effect, so the window must
 * have its place before.
 */
#include "match3_view/WinM3Fx.h"

#include <algorithm>

#include "base/Counters.h"
#include "engine/GeoS.h"

WinM3Fx::WinM3Fx(GeoS& geo) : WinG(geo), sprites(geo) {}

void WinM3Fx::Set(std::string_view id, int _param0, int _param1, std::string_view _sparam0) {
    bIncome = id == "coin_income";
    bGems = bIncome && _param1 == 1;
    lIncome = _param0;
    // Coming() chooses by bGems, which therefore has to be set first.
    if (bIncome) AddCapped(Coming(), lIncome);
    effect.x = x, effect.y = y;
    effect.Set(geo, geo.platform.random, bGems ? "gem_income" : id,
               {.param0 = _param0, .param1 = _param1, .file = _sparam0});
}

void WinM3Fx::ProcessFrame(bool) {
    if (fProcessDelay > 0) {
        fProcessDelay -= 2 * geo.fDeltaTime;
        return;
    }
    if (bNeedDelete) return;
    const int stage = effect.lStage;
    effect.ProcessFrame(geo.fDeltaTime);
    // Each change of stage looks the counter up again and aims at where it is now.
    if (bIncome && effect.lStage != stage) FlyToCounter();
    if (!effect.bNeedDelete) return;
    // Set before crediting: later frames return above, so the income is credited only once.
    bNeedDelete = true;
    if (bIncome) Credit();
}

void WinM3Fx::FlyToCounter() {
    const Core* found =
        geo.ui ? geo.ui->GetByID(bGems ? "id_main_prem_icon" : "id_main_coins_icon") : nullptr;
    const auto* icon = static_cast<const WinG*>(found);
    if (icon)
        effect.FlyTo(icon->screen_pos.x + icon->lWidth / 2.0, icon->screen_pos.y + icon->lHeight / 2.0);
    else
        effect.FlyTo(0, 0);
}

int32_t& WinM3Fx::Coming() {
    return bGems ? geo.lPremComing : geo.lCoinsComing;
}

// Nothing is left for it when another saved game has come into the place of the one that earned it.
void WinM3Fx::Credit() {
    geo.PlaySound("sound/ui_coin.mp3", 0, 4);
    // With an income of 50 and only 20 still coming, 20 are credited and the count ends at 0, not
    // below.
    const int arrived = std::min(lIncome, Coming());
    Coming() -= arrived;
    AddCapped(bGems ? geo.lPremNum : geo.lCoinsNum, arrived);
    if (pOnIncome) pOnIncome();
}

void WinM3Fx::Render(bool) {
    if (fProcessDelay > 0) return;
    sprites.Add(effect.Sprite());
    sprites.Draw();
}

void WinM3Fx::OnInit3D() {
    WinG::OnInit3D();
    sprites.OnInit3D();
}

void WinM3Fx::Release() {
    sprites.Release();
    WinG::Release();
}
