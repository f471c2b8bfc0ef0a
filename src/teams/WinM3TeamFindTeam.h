// A team that the player can look at and join.
#pragma once

#include "teams/WinM3TeamRow.h"

class WinM3TeamFindTeam : public WinM3TeamRow {
public:
    using WinM3TeamRow::WinM3TeamRow;
    void Set(const M3TeamInfo& team);
};
