// A member of the player's team, with the lives given. The leader stands out.
#pragma once

#include "teams/WinM3TeamRow.h"

class WinM3TeamMyTeamPlayer : public WinM3TeamRow {
public:
    using WinM3TeamRow::WinM3TeamRow;

    void Set(int position, const M3TeamMate& mate) {
        if (mate.bLeader) Highlight();
        AddMate(position, mate);
        AddColumn("Level", std::to_string(mate.level), 1.2 * lHeight);
        AddColumn("Help", std::to_string(mate.help), 0.8 * lHeight);
        AddMateName(mate);
    }
};
