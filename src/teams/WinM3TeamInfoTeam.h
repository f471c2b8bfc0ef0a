// The summary of a team, above its members: badge, name and size at the left, numbers at the right.
#pragma once

#include "teams/WinM3TeamRow.h"

class WinM3TeamInfoTeam : public WinM3TeamRow {
public:
    using WinM3TeamRow::WinM3TeamRow;
    void Set(const M3TeamInfo& team);

private:
    void AddHead(const M3TeamInfo& team);
    void AddDescription();
    void AddBlock(const std::string& label, const std::string& value, int index, int count);
};
