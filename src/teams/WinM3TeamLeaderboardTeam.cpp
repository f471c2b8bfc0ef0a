/*
 * Builds a ranked team's row: place and badge from the left, score and members as columns, then
 * the name. Comparing ids with lTeamID picks the player's own row.
 */
#include "teams/WinM3TeamLeaderboardTeam.h"

#include "engine/GeoS.h"
#include "teams/TeamLook.h"
#include "teams/Teams.h"

void WinM3TeamLeaderboardTeam::Set(int position, const M3TeamInfo& team) {
    if (team.id == Game::As<Teams>().lTeamID) Highlight();
    AddPosition(position);
    AddBadge(team.icon_code);
    AddColumn("Score", Int2String(team.rating, " "), 1.5 * lHeight);
    AddColumn("Members", MembersText(team.members_num), 1.2 * lHeight);
    AddName(team.name, 0.48 * lHeight);
}
