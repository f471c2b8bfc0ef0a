/*
 * Opens the teams' windows and answers look-ups straight from TeamsList. The pointers it hands out
 * lead into that list, so they go stale once it grows or is cleared.
 */
#include "teams/Teams.h"

#include "base/Ranking.h"
#include "teams/WinM3TeamInfo.h"
#include "teams/WinM3TeamMailbox.h"
#include "teams/WinM3Teams.h"

void Teams::OpenTeams(bool v) {
    if (OpenPlain(winTeams, v)) winTeams->Init();
}

void Teams::OpenTeamInfo(bool v, int team_id) {
    OpenPlain(winTeamInfo, v, team_id);
}

void Teams::OpenTeamMailbox(bool v) {
    OpenPlain(winTeamMailbox, v);
}

const M3TeamInfo* Teams::GetTeam(int id) const {
    const auto team = std::ranges::find(TeamsList, id, &M3TeamInfo::id);
    return team == TeamsList.end() ? nullptr : &*team;
}

std::vector<const M3TeamInfo*> Teams::GetTeamsBy(int M3TeamInfo::*number) const {
    return Ranked(TeamsList, number);
}

// The id isn't checked against TeamsList; a window that exists already is told at once.
void Teams::JoinTeam(int id) {
    lTeamID = id;
    if (winTeams) winTeams->SetTeam(id);
}
