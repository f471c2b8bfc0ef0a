/*
 * Asks the server for the ranking when the dialog is made, and turns the ranking that the game
 * holds into numbered rows in Init.
 */
#include "social/WinM3Leaderboard.h"

#include "social/Friends.h"
#include "social/WinM3LeaderboardIcon.h"

WinM3Leaderboard::WinM3Leaderboard(GeoS& geo)
    : WinM3SocialDialog(geo, Game::me->GetString("sid_leaderboard")) {
    winBack->grad_color_0 = 0x2A92FE;
    winList = AddList();
    if (Game::me->DataServer) Game::me->DataServer->GetLeaderboard();
}

void WinM3Leaderboard::Init() {
    // Init can run again with a newer ranking, so the old rows go first; positions count from 1.
    winList->Clear();
    int position = 0;
    for (const M3LeaderboardUser* user : Game::As<Friends>().GetLeaderboardRanking())
        winList->AddRow<WinM3LeaderboardIcon>(Px(110), Px(10))->Set(++position, *user);
}

void WinM3Leaderboard::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") Game::me->OpenLeaderboard(false);
}
