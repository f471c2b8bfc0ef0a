/*
 * Fills the list once, in Init: the test teams are made before the lookup, then come a taller
 * summary row and the ranked members, counted from 1.
 */
#include "teams/WinM3TeamInfoList.h"

#include "teams/Teams.h"
#include "teams/WinM3TeamInfoTeam.h"
#include "teams/WinM3TeamPlayer.h"

void WinM3TeamInfoList::Init() {
    WinM3TeamListFrame::Init();
    Game::As<Teams>().MakeTestTeams();
    const M3TeamInfo* team = Game::As<Teams>().GetTeam(team_id);
    if (!team) return;
    AddRow<WinM3TeamInfoTeam>(290)->Set(*team);
    int position = 0;
    for (const M3TeamMate* mate : team->GetRanking()) AddRow<WinM3TeamPlayer>()->Set(++position, *mate);
}
