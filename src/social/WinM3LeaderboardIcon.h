// One row of the leaderboard: position, portrait, name, achievements, level.
#pragma once

#include "server/M3LeaderboardUser.h"
#include "social/WinM3RankRow.h"

class WinM3LeaderboardIcon : public WinM3RankRow {
public:
    using WinM3RankRow::WinM3RankRow;

    void Set(int position, const M3LeaderboardUser& user);  // once, after the row has got its size

    std::shared_ptr<WinText> winAchiev, winLevel;
};
