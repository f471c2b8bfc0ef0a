#include "teams/Teams.h"

#include <algorithm>
#include <functional>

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
    std::vector<const M3TeamInfo*> teams;
    for (const M3TeamInfo& team : TeamsList) teams.push_back(&team);
    std::ranges::stable_sort(teams, std::greater(), [&](const auto* team) { return team->*number; });
    return teams;
}

void Teams::JoinTeam(int id) {
    lTeamID = id;
    if (winTeams) winTeams->SetTeam(id);
}
