/*
 * Builds a ranked player's row in two lines, the name above and the team's badge with its text
 * below.
 */
#include "teams/WinM3TeamLeaderboardPlayer.h"

#include "social/Social.h"
#include "teams/WinM3TeamIcon.h"

void WinM3TeamLeaderboardPlayer::Set(int position, const M3LeaderboardUser& user) {
    const double h = lHeight;
    AddPosition(position);
    AddPortrait(user.icon_code, user.icon);
    AddColumn("Level", std::to_string(user.level), 1.2 * h);
    AddAchiev(user.achiev);
    AddName(user.name, 0.48 * h);
    // Centres the name in the upper half; the badge below takes 0.48 to 0.98 of the height.
    winName->Move(winName->x, (0.5 * h - winName->lHeight) / 2);

    // An entry knows its team's number alone.
    const auto badge = NewChild<WinM3TeamIcon>();
    // This badge is kept out of winTeamIcon, so ShowPicture doesn't set it later and its picture
    // is given here at once.
    badge->SetSize(0.5 * h, 0.5 * h);
    badge->Move(winName->x, 0.48 * h);
    badge->Set(Social::GetTeamIconCodeFileName(user.team_id, true), true);
    const auto team = AddText("Devad Ozev", Px(40));
    team->Move(badge->x + badge->lWidth + Px(8), badge->y + (badge->lHeight - team->lHeight) / 2);
}
