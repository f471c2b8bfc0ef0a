// The part of the game core that knows the player among others: achievements, gifts, profile.
#pragma once

#include "game/Game.h"

class Social : public virtual Game {
public:
    // --- Achievements ---
    void UpdateAchievState(const std::string& id, int counter, int prize_state, bool bDeltaCounter = false,
                           bool bPrizeState = false) override;
    static int GetAchievRating(const ItemDesc& achiev);  // levels reached, 0 to 5
    int GetAchievsRating() override;
    void ProcessAchiev(const std::string& id, int add_val);

    void OpenAchievements(bool v) override;

    // --- Gifts ---
    void OpenDailyGift(bool v) override;
    void AcceptDailyGift(int id);
    void OpenEvent(bool v, int event_code = 0) override;  // waits until the gift of the day has been taken
    void ProcessEvent();                                  // every frame: opens one that has waited
    void OpenNews(bool v) override;

    // --- Profile ---
    void OpenPlayerProfile(bool v) override;
    void OpenProfileIconSelector(bool v) override;
    void UpdatePlayerProfile();  // name and portrait have changed
    static std::string GetIconCodeFileName(int icon_code);
    static std::string GetTeamIconCodeFileName(int icon_code, bool bSmall = false);

    // --- A friend's tank in the place of one's own, where the server client is logged in ---
    void RequestFriendMode(const std::string& uid);
    void SetFriendMode(const std::string& uid) override;  // the tank is there
    void ExitFriendMode();
    bool bFriendViewMode = false;
};
