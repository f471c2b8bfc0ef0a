/*
 * Shows one of two rankings in the same list and switches between them by two buttons. A press
 * reaches SetTabMode, which notes the scroll offset of the list being left, recolours the buttons,
 * rebuilds the rows and scrolls back to where the new list was last left.
 */
#include "teams/WinM3TeamLeaderboard.h"

#include "social/Friends.h"
#include "teams/TeamLook.h"
#include "teams/Teams.h"
#include "teams/WinM3TeamLeaderboardPlayer.h"
#include "teams/WinM3TeamLeaderboardTeam.h"

void WinM3TeamLeaderboard::Init() {
    WinM3TeamListFrame::Init();
    Game::As<Teams>().MakeTestUsers();
    Game::As<Teams>().MakeTestTeams();
    AddButton("set_tab", "players", "Players", 2);
    AddButton("set_tab", "teams", "Teams", 2);
    SetTabMode("players");
}

void WinM3TeamLeaderboard::SetTabMode(const std::string& mode) {
    // Looks at sTabMode on each call: before the assignment below it gives the slot of the tab
    // being left, after it that of the new one.
    const auto offset = [this]() -> int& {
        return sTabMode == "teams" ? content_offset_teams : content_offset_players;
    };
    offset() = int(winList->scroll.Offset());
    const bool bChanged = mode != sTabMode;
    sTabMode = mode;
    for (const auto& button : ButtonsList)
        SetPillColor(*button, button->sCommandArg0 == mode ? PillColor::Chosen : PillColor::Choice);
    MakeObjectsList();
    // Comes after the rows are built, as an empty list has nothing to scroll over. Choosing the
    // present tab again skips it and so stays at the top.
    if (bChanged) winList->ScrollTo(offset());
}

void WinM3TeamLeaderboard::MakeObjectsList() {
    Clear();
    int position = 0;
    if (sTabMode == "teams") {
        for (const M3TeamInfo* team : Game::As<Teams>().GetTeamsBy(&M3TeamInfo::rating))
            AddRow<WinM3TeamLeaderboardTeam>()->Set(++position, *team);
    } else {
        for (const M3LeaderboardUser* user : Game::As<Friends>().GetLeaderboardRanking())
            AddRow<WinM3TeamLeaderboardPlayer>()->Set(++position, *user);
    }
}

void WinM3TeamLeaderboard::OnButtonClick(WinG* win) {
    if (win->sCommand == "set_tab") SetTabMode(win->sCommandArg0);
}
