// A player in the teams' leaderboard, with the badge of the team.
#pragma once

#include "server/M3LeaderboardUser.h"
#include "teams/WinM3TeamRow.h"

class WinM3TeamLeaderboardPlayer : public WinM3TeamRow {
public:
    using WinM3TeamRow::WinM3TeamRow;
    void Set(int position, const M3LeaderboardUser& user);
};
