// What a server client asks of the game around it. The game core implements it; a test counts the calls or
// leaves the neutral defaults. Nothing here needs a window, so the player's economy runs without one.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "server/SocialLists.h"

// Where and how a decoration stands in its tank, as the stored layout tells.
struct DecorPlacement {
    bool bNew = false;  // at the place of one just bought, wherever x and depth say
    bool bFlip = false;
    double x = 0;         // 0 to 2000, of the screen's width
    int lDepth = 0;       // 0 at the back edge of the floor, 1000 at the front
    int lScaleSteps = 0;  // above or below the size of the model
};

// A fish of the tank shown, as it is stored
struct TankFish {
    std::string id;
    int lFoodState = 0;
    int lFoodStateDelta = 0;  // steps eaten and not yet paid for
};

// What tells a player one aquarium from another
struct AquariumFigures {
    int64_t lTime = 0;  // Unix time when somebody last played with it; 0: not known
    int lLevel = 0, lFishes = 0, lCoins = 0, lGems = 0;
};

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"  // the defaults do nothing

class ServerHost : public SocialLists {
public:
    virtual ~ServerHost() = default;

    // --- Interface ---
    virtual void Update() {}  // the player's counters have changed
    virtual void MessageBox(const std::string& text = "", const std::string& ok_button_command = "",
                            int pos_code = 0) {}
    virtual void MessageBox2B(bool v, const std::string& text = "", const std::string& label0 = "",
                              const std::string& command0 = "", const std::string& label1 = "",
                              const std::string& command1 = "") {}
    // Asks the player which of two aquariums stays.
    virtual void ServerSyncConflictMessage(bool v, const AquariumFigures& here = {},
                                           const AquariumFigures& there = {}) {}
    virtual std::string GetString(std::string_view sid) const { return std::string(sid); }
    virtual void SetLang(const std::string& lang_id) {}  // and Update once the texts are there
    virtual void OpenBuyLives(bool v) {}
    virtual void OpenAchievements(bool v) {}
    virtual void UpdateAchievState(const std::string& id, int counter, int prize_state,
                                   bool bDeltaCounter = false, bool bPrizeState = false) {}
    virtual void SetTutorialState(const std::string& id = "") {}  // "" ends it
    virtual void SetMusicTimer(bool bForceSet = false) {}

    // --- Levels ---
    virtual void SetLevel(int level) {}  // the next one to play
    virtual void OpenLevel(bool v, bool bEditMode = false) {}
    // The answer to a wish has been read. What is not there by now will not come, and
    // the player goes on without it.
    virtual void OnPlayAnswered() {}   // no level: back to the main screen
    virtual void OnTurnsAnswered() {}  // no more turns: the level is still lost
    // The running level goes on with that many more turns, or seconds on a timed one; its panel shows them
    // and its count of purchases grows. Nothing without a board.
    virtual void AddLevelTurns(int amount) {}
    virtual bool UpdateBonusState(int code) { return false; }  // on the play panel; false: none is open

    // --- Tanks ---
    virtual int GetStarsNum() { return 0; }  // of all tanks
    virtual void SetAquariumSP(int id, int sp) {}
    // Takes every fish and decoration away and shows that tank's background; false when there is no such
    // tank. The tank shown before is not saved.
    virtual bool ShowEmptyAquarium(int id) { return false; }
    // One item of the stored layout; server_index is its position there. False for an unknown item.
    virtual bool PlaceFish(const std::string& id, int server_index, int lFoodState) { return true; }
    virtual bool PlaceDecor(const std::string& id, int server_index, const DecorPlacement& place) {
        return true;
    }
    virtual bool PlaceNewDecor(const std::string& id, int server_index) { return true; }  // in the middle
    virtual bool LowerFood(int steps) { return false; }  // of every fish; false: none had any left
    virtual void ClearFishes() {}
    virtual void ClearDecor() {}
    virtual bool NewBackground(std::string_view id) { return false; }
    virtual std::string GetBackID(int tank) { return {}; }  // its background
    virtual int GetAquariumLevel(int id) { return 0; }      // stars

    // --- The tank shown, to be stored ---
    virtual std::vector<TankFish> GetTankFish() { return {}; }
    virtual std::string MakeDecorDBDataString() { return {}; }  // its decorations, see PlayerTexts.h
    // Decorations that have changed since they were last asked for, and those as a text, `limit` at most
    virtual int GetDecorDataChangedObjectsNum() const { return 0; }
    virtual std::string MakeDecorDataStringDiff(int limit = 0) { return "0"; }
    virtual int DetAquariumSP() { return 0; }  // star points of all that is in it
    // An item has been sold, or stored; those behind it move up by one. Pays half its price, if asked to.
    virtual void Process_ServerSellFish(int server_index, int tank, bool bProcessCoins) {}
    virtual void Process_ServerSellDecor(int server_index, int tank, bool bProcessCoins) {}
    virtual void ProcessFoodIncome(int coins, int gems) {}  // they rise from the fish that have eaten

    // --- Items owned but not placed ---
    virtual void ClearStore() {}
    virtual void SetStoreItem(int id, int num) {}
    virtual void AddStoreItem(int id, int delta) {}

    // --- Friends, leaderboard, gifts: what is shown after a reply. The lists are in SocialLists. ---
    virtual void OpenDailyGift(bool v) {}                  // the gift lDailyGiftID has come
    virtual void OpenEvent(bool v, int event_code = 0) {}  // a reward; it waits for the gift's window
    virtual void UpdateSocial() {}                         // a friend, or a request for a life, has changed
    virtual void UpdateLeaderboardList() {}                // the whole list has arrived
    virtual int GetAchievsRating() { return 0; }           // levels reached of all achievements
    // Whether the player's entry, which has that id, must be sent; brings the one in the list up to date.
    virtual bool IsNeedLeaderboardUpdate(const std::string& uid) { return false; }
    // The thanks for a life sent: they fly from the friend to the counters, which grow when they arrive.
    virtual void ProcessSendLiveIncome(const std::string& uid, int coins, int gems) {}
    virtual void SetFriendMode(const std::string& uid) {}  // that friend's tank is shown now

    // --- Start ---
    bool bServerStateLoaded = false;   // the loading screen waits for it
    virtual void OnServerRefused() {}  // it will never come: the player is told

    // --- Sign-in ---
    // "gameservice_signin", "gameservice_signout", "fb_signin", "fb_signout", "fb_get_friends", and
    // "fb_invite" with the text of the invitation
    virtual void CallSignIn(std::string_view command, const std::string& text = "") {}

    // The profile, written by both sides
    std::string sNetID = "-";  // the games-service id, "-" until sign-in
    std::string sPlayerName;
    std::string sPlayerIcon;
    static constexpr int kIconCodes = 68;  // portraits to choose from
    int lPlayerIconCode = 1;
    bool bShowDailyGiftOnLoaded = false;  // the gift window opens once the loading screen has gone
};

#pragma GCC diagnostic pop
