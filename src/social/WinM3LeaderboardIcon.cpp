/*
 * Fills one row from a player's record, with every size taken from the row's height.
 */
#include "social/WinM3LeaderboardIcon.h"

void WinM3LeaderboardIcon::Set(int position, const M3LeaderboardUser& user) {
    const double h = lHeight;
    AddPosition(position);
    AddPortrait(user.icon_code, user.icon);
    winLevel = AddColumn("Level", std::to_string(user.level), 1.2 * h);
    AddName(user.name, 0.45 * h);
    // Centred in the upper half: in a row 110 high, a name 44 high gets y 5.5. The cup starts at
    // the half, 55.
    winName->Move(winName->x, (0.5 * h - winName->lHeight) / 2);

    const auto cup = AddPicture("interface/achiev_cup_s.png", 0.4 * h, winName->x, 0.5 * h);
    winAchiev = AddText(std::to_string(user.achiev), 0.39 * h);
    winAchiev->Move(cup->x + cup->lWidth + Px(8), cup->y + (cup->lHeight - winAchiev->lHeight) / 2);
}
