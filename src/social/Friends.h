// The part of the game core that knows the other players: friends and the leaderboard.
#pragma once

#include <functional>

#include "game/Game.h"

class Friends : public virtual Game {
public:
    void OpenLeaderboard(bool v) override;
    void UpdateLeaderboardList() override;
    std::vector<const M3LeaderboardUser*> GetLeaderboardRanking();  // best first
    bool IsNeedLeaderboardUpdate(const std::string& uid) override;

    void OpenSocial(bool v) override;
    void UpdateSocial() override;
    void AskForFriends();  // whoever knows them adds them to FriendsList
    void InviteFriends();
    void ProcessSendLiveIncome(const std::string& uid, int coins, int gems) override;

    // Name and picture of a friend, which the host of a web build knows. True once they are there; until then
    // they are asked for, together with those of other friends who come into sight at the same time.
    bool LoadSocialData(const std::string& netid);
    void ProcessSocialDataLoad();  // every frame

    // What the page around a web build offers; else unset
    std::function<void(const std::vector<std::string>& netids)> pExconGetUsersData;
    std::function<void()> pExconGetFriendsList;
    std::function<void(std::string_view command)> pExconCall;  // "invite"

private:
    std::vector<std::string> SocialDataLoadList;  // network ids that wait to be asked for
    double fSocialDataLoadDelay = 0;              // seconds
};
