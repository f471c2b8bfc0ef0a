// The fifth tab: what the player's team writes, the newest first. Nobody can answer yet.
#pragma once

#include "teams/WinM3TeamListFrame.h"

class WinM3TeamEvents : public WinM3TeamListFrame {
public:
    explicit WinM3TeamEvents(GeoS& geo) : WinM3TeamListFrame(geo, Buttons::Above) {}

    void Init() override;
    void MakeObjectsList();  // from the game's feed as it is now
};
