// A row about a team or one of its members: the parts that several lists show.
#pragma once

#include "social/WinM3RankRow.h"
#include "teams/M3TeamInfo.h"

class WinM3TeamIcon;

class WinM3TeamRow : public WinM3RankRow {
public:
    using WinM3RankRow::WinM3RankRow;

    std::shared_ptr<WinM3TeamIcon> winTeamIcon;

protected:
    void Highlight();              // it is the row to look for
    void AddBadge(int icon_code);  // loads once the row is in sight
    void AddAchiev(int achiev);    // a cup and its number; a column
    void AddMate(int position, const M3TeamMate& mate);
    void AddMateName(const M3TeamMate& mate);  // after the columns, with a star for the leader

    void ShowPicture() override;

private:
    std::string sIconFileName;  // of the badge, until it is in sight
};
