// Whom the player meets: friends and the leaderboard. Replies of the server and the sign-in fill the lists,
// windows show them; neither is saved.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "server/M3LeaderboardUser.h"
#include "server/M3UserData.h"

class SocialLists {
public:
    void ClearFriends() { FriendsList.clear(); }
    // One friend more, also where there is one with the same ids.
    M3UserData& AddFriendData(const std::string& uid, const std::string& netid, const std::string& name,
                              int level, std::optional<std::string> icon = {});
    // The first one with that id; null for none
    M3UserData* FindFriendData(std::string_view uid) const;
    M3UserData* FindFriendDataByNetID(std::string_view netid) const;
    int GetNotRequestedFriendsDataNum() const;  // whose game data nobody has asked for
    std::string AskForGameData(int limit);      // some of their netids, joined by commas; they count as asked

    void ClearLeaderboard() { LeaderboardList.clear(); }
    // The server's list may be any length: the best of it are kept.
    void LeaderboardAddUser(const std::string& uid, int level, int achiev, int icon_code,
                            const std::string& name, const std::string& icon);
    // Whether the server should hear of the player: the own entry has changed, which this brings up to date,
    // or there is room for a new one.
    bool UpdateLeaderboardUser(const M3LeaderboardUser& player);

    // In the order of arrival
    std::vector<std::shared_ptr<M3UserData>> FriendsList;
    std::vector<M3LeaderboardUser> LeaderboardList;
    static constexpr int lLeaderboardMaxUsers = 100;  // a full list takes those who reach its lowest level
};
