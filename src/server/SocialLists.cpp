#include "server/SocialLists.h"

#include <algorithm>

namespace {

M3UserData* FindFriend(const std::vector<std::shared_ptr<M3UserData>>& friends, std::string M3UserData::*id,
                       std::string_view value) {
    for (const auto& user : friends)
        if ((*user).*id == value) return user.get();
    return nullptr;
}

}  // namespace

M3UserData& SocialLists::AddFriendData(const std::string& uid, const std::string& netid,
                                       const std::string& name, int level, std::optional<std::string> icon) {
    auto user = std::make_shared<M3UserData>();
    user->uid = uid;
    user->netid = netid;
    user->name = name;
    user->level = level;
    user->icon = std::move(icon);
    return *FriendsList.emplace_back(std::move(user));
}

M3UserData* SocialLists::FindFriendData(std::string_view uid) const {
    return FindFriend(FriendsList, &M3UserData::uid, uid);
}

M3UserData* SocialLists::FindFriendDataByNetID(std::string_view netid) const {
    return FindFriend(FriendsList, &M3UserData::netid, netid);
}

int SocialLists::GetNotRequestedFriendsDataNum() const {
    return int(
        std::ranges::count(FriendsList, false, [](const auto& user) { return user->bGameDataRequestSent; }));
}

std::string SocialLists::AskForGameData(int limit) {
    std::string ids;
    for (const auto& user : FriendsList) {
        if (user->bGameDataRequestSent) continue;
        if (limit-- == 0) break;
        user->bGameDataRequestSent = true;
        ids += (ids.empty() ? "" : ",") + user->netid;
    }
    return ids;
}

void SocialLists::LeaderboardAddUser(const std::string& uid, int level, int achiev, int icon_code,
                                     const std::string& name, const std::string& icon) {
    M3LeaderboardUser& user = LeaderboardList.emplace_back();
    user.uid = uid;
    user.level = level;
    user.achiev = achiev;
    user.icon_code = icon_code;
    user.name = name;
    user.icon = icon;
    if (int(LeaderboardList.size()) <= lLeaderboardMaxUsers) return;
    const auto last = std::ranges::min_element(LeaderboardList.rbegin(), LeaderboardList.rend(), {},
                                               &M3LeaderboardUser::Rank);
    LeaderboardList.erase(std::prev(last.base()));
}

bool SocialLists::UpdateLeaderboardUser(const M3LeaderboardUser& player) {
    const auto own = std::ranges::find(LeaderboardList, player.uid, &M3LeaderboardUser::uid);
    if (own == LeaderboardList.end()) {
        if (int(LeaderboardList.size()) < lLeaderboardMaxUsers) return true;
        return player.level >= std::ranges::min(LeaderboardList, {}, &M3LeaderboardUser::level).level;
    }
    const bool bChanged = own->level < player.level || own->achiev < player.achiev ||
                          own->name != player.name || own->icon_code != player.icon_code;
    own->level = std::max(own->level, player.level);
    own->achiev = std::max(own->achiev, player.achiev);
    own->name = player.name;
    own->icon_code = player.icon_code;
    return bChanged;
}
