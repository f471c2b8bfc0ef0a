// A team's summary and its members, best first. Empty for an unknown team.
#pragma once

#include "teams/WinM3TeamListFrame.h"

class WinM3TeamInfoList : public WinM3TeamListFrame {
public:
    WinM3TeamInfoList(GeoS& geo, int team_id) : WinM3TeamListFrame(geo, Buttons::Below), team_id(team_id) {}

    void Init() override;

    const int team_id;
};
