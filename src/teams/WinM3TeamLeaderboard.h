// The first tab: players or teams, best first. Each of the two lists keeps its
// place while the other one shows.
#pragma once

#include "teams/WinM3TeamListFrame.h"

class WinM3TeamLeaderboard : public WinM3TeamListFrame {
public:
    explicit WinM3TeamLeaderboard(GeoS& geo) : WinM3TeamListFrame(geo, Buttons::Above) {}

    void Init() override;
    void SetTabMode(const std::string& mode);  // "players" or "teams"; the present one goes back to its top
    void OnButtonClick(WinG* win) override;

    std::string sTabMode;

private:
    void MakeObjectsList();

    int content_offset_players = 0, content_offset_teams = 0;  // when they were last left
};
