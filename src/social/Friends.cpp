#include "social/Friends.h"

#include <algorithm>
#include <utility>

#include "base/Ranking.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Fx.h"
#include "social/WinM3Leaderboard.h"
#include "social/WinM3Social.h"

// Who has no name is told once how to take part.
void Friends::OpenLeaderboard(bool v) {
    if (OpenPlain(winLeaderboard, v)) winLeaderboard->Init();
    if (!v || lNetCode != kNetStore || !DataServer || !sPlayerName.empty()) return;
    if (DataServer->GetSystemParamI("leaderboard_info") != 0) return;
    MessageBox(GetString("sid_leaderboard_info"), "close_message_box");
    DataServer->SetSystemParamI("leaderboard_info", 1);
}

void Friends::UpdateLeaderboardList() {
    if (winLeaderboard) winLeaderboard->Init();
}

std::vector<const M3LeaderboardUser*> Friends::GetLeaderboardRanking() {
    for (M3LeaderboardUser& user : LeaderboardList)
        if (user.icon == "-" && user.icon_code <= 0) user.icon_code = 1;
    return Ranked(LeaderboardList, &M3LeaderboardUser::Rank);
}

bool Friends::IsNeedLeaderboardUpdate(const std::string& uid) {
    if (!DataServer) return false;
    M3LeaderboardUser player;
    player.uid = uid;
    player.level = geo.lCurrentLevel;
    player.achiev = GetAchievsRating();
    player.name = sPlayerName;
    player.icon_code = lPlayerIconCode;
    return UpdateLeaderboardUser(player);
}

void Friends::OpenSocial(bool v) {
    OpenPlain(winSocial, v);
}

void Friends::UpdateSocial() {
    if (winSocial) winSocial->MakeObjectsList();
}

void Friends::AskForFriends() {
    if (lNetCode != kNetDevelopment && pExconGetFriendsList) pExconGetFriendsList();
    if (IsStoreBuild()) CallSignIn("fb_get_friends");
}

void Friends::InviteFriends() {
    if (IsStoreBuild())
        CallSignIn("fb_invite", GetString("sid_fbm_invite_text"));
    else if (pExconCall)
        pExconCall("invite");
}

// From the friend's button, else from the button that opens the friends, else from the middle.
void Friends::ProcessSendLiveIncome(const std::string& uid, int coins, int gems) {
    const WinG* from = static_cast<const WinG*>(geo.ui->GetByID("id_social_button"));
    if (const WinM3SocialIcon* row = winSocial ? winSocial->GetIconByFriendID(uid) : nullptr)
        from = row->winActionButton ? static_cast<const WinG*>(row->winActionButton.get()) : row;
    const double x = from ? from->screen_pos.x + from->lWidth / 2. : geo.lWidth / 2.;
    const double y = from ? from->screen_pos.y + from->lHeight / 2. : geo.lHeight / 2.;
    NewFx("coin_income", x, y, coins);
    if (WinM3Fx* fx = gems > 0 ? NewFx("coin_income", x, y, gems, 1) : nullptr) fx->fProcessDelay = 1;
}

bool Friends::LoadSocialData(const std::string& netid) {
    M3UserData* user = FindFriendDataByNetID(netid);
    if (!user) return false;
    if (user->bSocialDataRecieved) return true;
    if (std::exchange(user->bSocialDataRequestSent, true)) return false;
    if (std::ranges::count(SocialDataLoadList, netid)) return false;
    SocialDataLoadList.push_back(netid);
    fSocialDataLoadDelay = 0.5;
    return false;
}

void Friends::ProcessSocialDataLoad() {
    if (fSocialDataLoadDelay > 0) {
        fSocialDataLoadDelay -= geo.fDeltaTime;
        return;
    }
    if (SocialDataLoadList.empty() || !pExconGetUsersData) return;
    pExconGetUsersData(std::exchange(SocialDataLoadList, {}));
}
