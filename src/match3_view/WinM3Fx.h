// An effect of the interface: a picture over all windows that runs through a few stages and ends. The game
// core makes it with NewFx and removes it once bNeedDelete is set.
//     "coin_income"    _param0 coins, or gems if _param1 is 1, fly to their counter and are credited there
//     "glass_knock"    a ring where the player taps the glass
// The effects of a board (WinM3Particles.cpp) can be shown, too. An unknown id shows nothing and ends soon.
#pragma once

#include <functional>
#include <string_view>

#include "match3_view/M3Sprites.h"
#include "match3_view/WinM3Particles.h"
#include "ui/WinG.h"

class WinM3Fx : public WinG {
public:
    explicit WinM3Fx(GeoS& geo);

    void Set(std::string_view id, int _param0 = 0, int _param1 = 0, std::string_view _sparam0 = {});

    // Before it starts. The frame step and the drawing both count it down: 1 lasts half a second.
    double fProcessDelay = 0;
    bool bNeedDelete = false;

    // The player's coins or gems have grown: the game core saves and shows them.
    std::function<void()> pOnIncome;

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void OnInit3D() override;
    void Release() override;

private:
    void FlyToCounter();
    int32_t& Coming();  // the player's coins or gems on their way, these among them
    void Credit();

    WinM3Particles effect;
    M3Sprites sprites;
    int lIncome = 0;
    bool bIncome = false, bGems = false;
};
