// The second tab: who is in the player's team, best first.
#pragma once

#include "teams/WinM3TeamListFrame.h"

class WinM3TeamMyTeam : public WinM3TeamListFrame {
public:
    explicit WinM3TeamMyTeam(GeoS& geo) : WinM3TeamListFrame(geo, Buttons::Above) {}

    void Init() override;
    void OnButtonClick(WinG* win) override;
};
