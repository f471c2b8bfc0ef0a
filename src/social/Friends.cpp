#include "social/Friends.h"

#include <algorithm>
#include <utility>

#include "engine/GeoS.h"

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
