// A team in the teams' leaderboard. The player's own one stands out.
#pragma once

#include "teams/WinM3TeamRow.h"

class WinM3TeamLeaderboardTeam : public WinM3TeamRow {
public:
    using WinM3TeamRow::WinM3TeamRow;
    void Set(int position, const M3TeamInfo& team);
};
