// A team that the player may join.
#pragma once

#include "teams/Teams.h"
#include "teams/WinM3TeamPopup.h"

class WinM3TeamInfo : public WinM3TeamPopup {
public:
    WinM3TeamInfo(GeoS& geo, int team_id) : WinM3TeamPopup(geo, team_id, "Join", "join_team") {}

    // Tells the join button from the close one by command; closing is asked of the game core, not
    // done by the window itself.
    void OnButtonClick(WinG* win) override {
        if (win->sCommand == "join_team") Game::As<Teams>().JoinTeam(team_id);
        if (win->sCommand == "close") Game::me->OpenTeamInfo(false);
    }
};
