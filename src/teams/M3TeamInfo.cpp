/*
 * Keeps the members of a team in one vector, finds them by id and ranks them.
 */
#include "teams/M3TeamInfo.h"

#include "base/Ranking.h"

void M3TeamInfo::AddTeamMate(const std::string& name, int id, int level, int icon_code, int help, int achiev,
                             bool bLeader) {
    list.push_back({.name = name,
                    .id = id,
                    .level = level,
                    .help = help,
                    .icon_code = icon_code,
                    .achiev = achiev,
                    .bLeader = bLeader});
}

// The pointer leads into list, so adding a member can make it invalid; the same goes for those of
// GetRanking.
const M3TeamMate* M3TeamInfo::GetTeammate(int id) const {
    const auto mate = std::ranges::find(list, id, &M3TeamMate::id);
    return mate == list.end() ? nullptr : &*mate;
}

std::vector<const M3TeamMate*> M3TeamInfo::GetRanking() const {
    // Level decides before achievements: 40 with 2 stands above 39 with 9.
    return Ranked(list, [](const M3TeamMate& mate) { return std::pair(mate.level, mate.achiev); });
}
