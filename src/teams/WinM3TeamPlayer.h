// A member of a team that the player looks at, with the achievements.
#pragma once

#include "teams/WinM3TeamRow.h"

class WinM3TeamPlayer : public WinM3TeamRow {
public:
    using WinM3TeamRow::WinM3TeamRow;

    void Set(int position, const M3TeamMate& mate) {
        AddMate(position, mate);
        AddColumn("Level", std::to_string(mate.level), 1.2 * lHeight);
        AddAchiev(mate.achiev);
        AddMateName(mate);
    }
};
