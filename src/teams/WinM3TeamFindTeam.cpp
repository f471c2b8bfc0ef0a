/*
 * Fills one row of the team search, working inwards from the Join pill at its right end.
 */
#include "teams/WinM3TeamFindTeam.h"

#include "game/Game.h"
#include "teams/TeamLook.h"

void WinM3TeamFindTeam::Set(const M3TeamInfo& team) {
    const double h = lHeight;
    const Pill join{.left = lWidth - Px(10 + 180),
                    .top = 0.1 * h,
                    .width = Px(180),
                    .height = 0.8 * h,
                    .inset = Px(8),
                    .color = PillColor::Green,
                    .caption = "Join",
                    .letters = 0.4 * h,
                    .command = "join"};
    // The id is copied into the handler, as the press comes long after the reference to team may
    // have ended.
    AddPill(*this, join, [id = team.id](WinG*) { Game::me->OpenTeamInfo(true, id); });
    fLeft = Px(10);
    // Columns count from the right edge, so this start keeps them left of the pill: 192.5 against
    // its 190 in a row 110 high.
    fColumns = 1.75 * h;
    AddBadge(team.icon_code);
    AddColumn("Players", MembersText(team.members_num), 1.2 * h);
    AddName(team.name, 0.48 * h);
}
