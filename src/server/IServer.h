// The one type through which the game talks to the game server and to the player's stored state.
// It serves nothing itself: every operation is empty or gives a neutral result, and a client overrides what
// it serves. No operation reports a failure; one that can't be served does nothing or shows a message.
#pragma once

#include <array>
#include <string>

// What the board counted in the level that has just ended.
struct LevelReport {
    int lLevelDefaultCoinsNum = 0;  // the level's own coins
    int lTurnsNum = 0;              // left, or seconds on a timed level
    // Special tokens set off: bomb, mine, dynamite, torpedo, prism, gold
    std::array<int, 6> BonusUseCounter{};
    // Harpoon, trident, glove, fisher, crab
    std::array<int, 5> AchievEventsCounter{};
};

enum Options : int { OPTIONS_SOUND_OFF = 1, OPTIONS_MUSIC_OFF = 2 };  // bits that are kept with the player

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"  // the defaults do nothing

class IServer {
public:
    virtual ~IServer() = default;

    virtual const char* GetClass() const { return nullptr; }
    virtual void Init() {}                           // the first call after creation
    virtual bool LoadDB() { return false; }          // the saved state, applied to the game
    virtual void SavePending() {}                    // before sleep and at the end: what is not saved yet
    virtual void ProcessFrame(double fDeltaTime) {}  // once a frame, in seconds

    // --- A game that stays open ---
    virtual bool IsNewDay() { return false; }  // one has begun since
    virtual void ComeBack() {}                 // of the player: what a start would bring

    // --- Signing in and synchronisation ---
    virtual void Login(const std::string& id, const std::string& key, int net) {}
    virtual bool IsLogged() const { return false; }
    virtual void OnNetID(const std::string& netid) {}  // the games-service id has become known
    virtual std::string MyNetID() const { return sNetID; }
    virtual void SetFBConnect(bool v) {}  // the player wants the social-network sign-in, or no longer
    virtual void SetGSConnect(bool v) {}  // the same for the games service
    virtual void MSync(bool bFullSync = false) {}     // uploads what has changed; in full: this state stays
    virtual bool IsSyncing() const { return false; }  // what another device has done may come at any moment
    virtual size_t Waiting() const { return 0; }      // requests that have not been answered
    virtual void LoadState() {}
    virtual void ProcessDaily() {}
    virtual void ProcessEvents() {}
    virtual void GetAchievements() {}
    virtual void GetBuyLog() {}
    virtual void GetAppVersion() {}
    virtual void GetAppUpdate() {}
    virtual void GetMCommands() {}  // account commands that the server holds for the player
    virtual void ProcessGameLinkEvent(const std::string& game_id, const std::string& user_id) {}
    virtual void LoadErrorLog(const std::string& file_name, int error_id, const std::string& error_type,
                              const std::string& error_message) {}
    virtual void SetServerSaveRemindLevel() {}

    // --- Levels ---
    virtual void PlayRequest() {}  // takes a life and opens the current level
    virtual void UpdateLevelResult(bool bWin, int level, int coins, const LevelReport& board) {}
    virtual void UpdateLives() {}  // lives earned by time, and the countdown to the next
    virtual void UpdateUnlimLivesTime(bool bForceUpdate = false) {}
    virtual void BuyLives() {}
    virtual void BuyTurns(int time_level = 0) {}  // 1: time for a timed level
    virtual void BuyBonus(int id) {}
    virtual void UseBonus(int id) {}    // BonusNum is already lowered
    virtual void StoreBonus(int id) {}  // the tutorial has raised BonusNum

    // --- Tanks. bFromStore: an item the player owns already; bStore: back to those instead of sold ---
    virtual void SetActiveTank(int tank_index) {}
    virtual void BuyFish(const std::string& id, int tank_index, bool bFromStore) {}
    virtual void BuyDecor(const std::string& id, int tank_index, bool bFromStore) {}
    virtual void BuyBack(const std::string& id, int tank_index, bool bFromStore) {}
    virtual void SellFish(const std::string& dbid, int index, int tank_index, bool bStore) {}
    virtual void SellDecor(const std::string& dbid, int index, int tank_index, bool bStore) {}
    virtual void SaveDecor() {}  // the layout of the tank shown
    virtual void FoodUpdate(int tank_index, const std::string& data) {}
    virtual void ProcessFoodIncome() {}  // coins and gems have been earned, or have reached their counter

    // --- Achievements, gifts, options, profile ---
    virtual void ProcessAchiev(const std::string& id, int add_val, bool bSetVal = false) {}
    virtual void AcceptAchiev(const std::string& id) {}
    virtual void AcceptDailyGift(int id) {}
    virtual void SetOptions(int options, int set_clear) {}  // 1 sets the bits, anything else clears them
    virtual void SetLang(const std::string& id) {}
    virtual void UpdatePlayerProfile() {}
    virtual void SetSystemParamI(const std::string& name, int val) {}
    virtual int GetSystemParamI(const std::string& name) { return 0; }

    // --- Friends and leaderboard ---
    virtual void FBM_Login(const std::string& fbid) {}
    virtual void FBM_Update() {}
    virtual void GetFriendsGameData() {}
    virtual void LoadFriendState(const std::string& friend_uid) {}
    virtual void LiveRequest(const std::string& uid, int mode = 0) {}
    virtual void GetFriendsRequests() {}
    virtual void GetMyRequests() {}
    virtual void GetLive(const std::string& friend_uid) {}
    virtual void SendLive(const std::string& friend_uid) {}
    virtual void UpdateLeaderboard() {}
    virtual void GetLeaderboard() {}

    // --- Development ---
    virtual void LoadTestFriendsList() {}
    virtual void DevUpdateItem(int id, int price, int level, int shop) {}

    std::string sNetID;  // the player's id on the network that signed in
    std::string sFBMID;  // the player's id on the server's social side, "" until it is known
    std::string sLocalServerSyncTime = "0";  // of the last synchronisation, as the save file tells

    // Sent once in a run, and again after a while away
    bool bFriendRequests = false;
    bool bMyRequests = false;
    bool bFriendsGameDataRequestSent = false;
    bool bLeaderboardRequest = false;  // until the server reports a change
};

#pragma GCC diagnostic pop
