/*
 * Lists the members of the player's own team under a button that opens the team's details. Without
 * a known team the button stands over an empty list.
 */
#include "teams/WinM3TeamMyTeam.h"

#include "teams/Teams.h"
#include "teams/WinM3TeamMyTeamPlayer.h"

void WinM3TeamMyTeam::Init() {
    WinM3TeamListFrame::Init();
    Teams& game = Game::As<Teams>();
    game.MakeTestTeams();
    AddButton("open_my_team_info", "", "Team Info");
    const M3TeamInfo* team = game.GetTeam(game.lTeamID);
    if (!team) return;
    int position = 0;
    for (const M3TeamMate* mate : team->GetRanking()) AddRow<WinM3TeamMyTeamPlayer>()->Set(++position, *mate);
}

void WinM3TeamMyTeam::OnButtonClick(WinG* win) {
    const int team = Game::As<Teams>().lTeamID;
    // The id is read at the press, not when the tab was built, and without a team the press does
    // nothing.
    if (win->sCommand == "open_my_team_info" && team > 0) Game::me->OpenTeamInfo(true, team);
}
