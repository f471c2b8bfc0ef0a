// The player's state and its economy, on the device: lives and turns, boosters, coins and gems, results,
// achievements, gifts, options, tanks. Every counter stands twice, in the PlayerState that the game reads and
// in the tables that are saved; an operation here always changes both. Saving follows within two seconds.
//
// The game server keeps a copy of it, once the player has signed in: what has changed is uploaded in the
// background, and another device takes the copy over.
//
// The sources are split by subject: _friends, _levels, _load, _profile, _replies, _sync, _tanks, _trade.
#pragma once

#include <cstdint>
#include <deque>
#include <optional>

#include "engine/PlayerState.h"
#include "platform/Clock.h"
#include "records/DataSaveBase.h"
#include "records/ItemDatabase.h"
#include "server/IServer.h"
#include "server/PHPRequestStack.h"
#include "server/ServerContext.h"
#include "server/ServerHost.h"
#include "server/ServerLogin.h"
#include "server/VudaDB.h"

class ServerReply;

class IServerVudaDB : public IServer {
public:
    IServerVudaDB(const ServerContext& context, const ServerSettings& settings);

    const char* GetClass() const override { return "IServerVudaDB"; }
    void Init() override;
    void ProcessFrame(double fDeltaTime) override;

    // --- Save and load ---
    bool LoadDB() override;
    void SaveDB();
    void SavePending() override;
    void SetGameStateFromDB();  // the tables into the game, with everything that time has changed meanwhile

    // --- Signing in and synchronisation ---
    void OnNetID(const std::string& netid) override;
    void Login(const std::string& id, const std::string& key, int net) override;
    void MSync(bool bFullSync = false) override;
    void MSyncLoad();     // the server's copy comes into the place of all that is here
    void MSyncGetInfo();  // the server's figures, by which a conflict is settled: the higher level wins
    void GetAppVersion() override;
    void GetAppUpdate() override;
    void GetMCommands() override;
    size_t Waiting() const { return requests.Waiting(); }  // requests that have not been answered
    bool bServerSyncConflict = false;  // another device has played on; nothing is uploaded meanwhile

    // --- Friends and leaderboard ---
    void FBM_Login(const std::string& fbid) override;
    void FBM_Update() override;
    void GetFriendsGameData() override;
    void LiveRequest(const std::string& uid, int mode = 0) override;
    void GetFriendsRequests() override;
    void GetMyRequests() override;
    void GetLive(const std::string& friend_uid) override;
    void SendLive(const std::string& friend_uid) override;
    void UpdateLeaderboard() override { MLink(); }
    void GetLeaderboard() override;
    void MLink();  // the player's entry, when it has changed

    // --- Levels ---
    void PlayRequest() override;
    void UpdateLevelResult(bool bWin, int level, int coins, const LevelReport& board) override;
    void UpdateLives() override;
    void UpdateUnlimLivesTime(bool bForceUpdate = false) override;
    void BuyLives() override;
    void BuyTurns(int time_level = 0) override;
    void BuyBonus(int id) override;
    void UseBonus(int id) override;

    // --- Achievements, gifts, options, profile ---
    void ProcessAchiev(const std::string& id, int add_val, bool bSetVal = false) override;
    void AcceptAchiev(const std::string& id) override;
    void AcceptDailyGift(int id) override;
    void SetOptions(int options, int set_clear) override;
    void SetLang(const std::string& id) override;
    void UpdatePlayerProfile() override;
    void SetSystemParamI(const std::string& name, int val) override;
    int GetSystemParamI(const std::string& name) override;
    void SetFBConnect(bool v) override;
    void SetGSConnect(bool v) override;

    // --- Tanks ---
    void SetActiveTank(int tank_index) override;
    void LoadAquarium(int tank_index);  // the scene of a tank as it was stored, hungry after some hours
    void BuyFish(const std::string& id, int tank_index, bool bFromStore) override;
    void BuyDecor(const std::string& id, int tank_index, bool bFromStore) override;
    void BuyBack(const std::string& id, int tank_index, bool bFromStore) override;
    void SellFish(const std::string& dbid, int index, int tank_index, bool bStore) override;
    void SellDecor(const std::string& dbid, int index, int tank_index, bool bStore) override;
    void SaveDecor() override;
    void FoodUpdate(int tank_index, const std::string& data) override;
    void ProcessFoodIncome() override;
    int update_prem_cycle(int points);  // gems that so many food points bring: 0 or 1

    VudaDB nanodb;
    bool bNoSaveFile = false;  // the last LoadDB found none that it could use
    int lNewDay = 0;           // 1 once this run has found a new day

private:
    using Counter = int32_t PlayerState::*;

    struct StoredCounter {
        Counter counter;
        const char* collumn;  // of the table "Users"
    };
    static constexpr StoredCounter kCounters[] = {
        {&PlayerState::lCoinsNum, "COINS"},
        {&PlayerState::lPremNum, "PREM"},
        {&PlayerState::lCurrentLevel, "LEVEL"},
        {&PlayerState::lLivesNum, "LIVES"},
        {&PlayerState::lUnlockedAquariumIndex, "UNLOCKED"},
        {&PlayerState::lCurrentAquariumID, "ACTIVE_TANK"},
        {&PlayerState::lLooseRow, "LOOSE_ROW"},
    };

    // A counter of the player and its stored value, changed together.
    void Set(Counter counter, int64_t value);
    void Add(Counter counter, int64_t amount) { Set(counter, int64_t(geo.*counter) + amount); }
    void AddBonus(int code, int amount);
    void StoreBonus(int code);
    void SetUnlimLivesTime(int64_t seconds);

    // Stored values that no counter mirrors
    int64_t User(std::string_view collumn);
    void SetUser(const std::string& collumn, int64_t value);
    std::string System(std::string_view id);
    void SetSystem(const std::string& id, const std::string& value);

    // Synchronisation
    bool IsSignedIn() const { return geo.bGameServices && bLogged; }
    std::string KeyOf(const std::string& id) const;  // proves to the server that this is the game
    void OnLogin(ServerReply& reply);
    void OnServerFigures(ServerReply& reply);
    void OnUploaded(ServerReply& reply);
    void OnServerCopy(std::string_view dump);
    void TakeServerCopy();
    void OnCopyAnswered();
    void KeepSystemData(VudaDB& copy);

    // Replies. An answer of null is a request that has failed.
    void ProcessDataFromServer(const Bytes* answer, const std::string& script);
    void ReadWords(const Bytes& answer);
    void OnError(ServerReply& reply);
    void KeepText(ServerReply& reply, std::string& field, const char* row);  // row of "SystemData"
    void OnAuthKey(ServerReply& reply);
    void OnNewNetID(ServerReply& reply);
    void OnAppVersion(ServerReply& reply);
    void OnUpdateOffered(ServerReply& reply);
    void OnUpdateWithdrawn(ServerReply& reply);
    void InstallUpdate(const Bytes& file, const std::string& script);
    void OnMCommand(ServerReply& reply);
    void ProcessMCommand(ServerReply& reply);
    void OnFBMID(ServerReply& reply);
    void OnFriendID(ServerReply& reply);
    void OnMyRequest(ServerReply& reply);
    void OnFriendRequest(ServerReply& reply);
    void OnLink(ServerReply& reply);
    void OnLinkReset(ServerReply& reply);
    void SetLink(const std::string& id, const std::string& token);

    // A request to the server's social side; nothing before it knows the player.
    void CallSocial(const std::string& script, const PHPRequest::Params& params = {});

    // Steps of LoadDB and SetGameStateFromDB
    static std::optional<VudaDB> ReadPlayer(const std::string& dump);  // nothing for a text that holds none
    bool ReadSaveFile();
    void GrantGloves();
    void RestoreSystemData();
    void RestoreServerData();
    void RestoreCounters();
    void RestoreTanks();
    void RestoreAchievements();
    bool StartDay();
    void OfferDailyGift();

    bool RefillLives();
    void ApplyOptions();

    // Tanks. The trades work on the tank that is shown.
    struct Goods {
        const char *layout, *tag, *achievement;
        bool bFish;
    };
    static constexpr Goods kFish{"FISH_DATA", "fd", "fish", true}, kDecor{"DECOR_DATA", "dd", "decor", false};
    void Buy(const Goods& goods, const std::string& id, int tank_index, bool bFromStore);
    void AfterSale(const Goods& goods, const std::string& dbid, int tank_index, bool bStore);
    void VerifyTankRecord(int tank);
    bool ProcessUniqBuy(const std::string& id);
    void StoreItem(const std::string& id);
    bool GetItemFromStore(const std::string& id);
    void UpdateAquariumSP();
    void ProcessAquariumUnlock();
    void LoadFish(const std::string& tank);
    void LoadDecor(const std::string& tank);
    void StoreTank(const Goods& goods, const std::string& tank);
    void StoreFish(const std::string& tank, bool bFed = false);
    std::string DecorLayout();

    int64_t Now() const { return clock.UnixSeconds(); }

    PlayerState& geo;
    ServerHost& host;
    ItemDatabase& items;
    DataSaveBase& storage;
    const Clock& clock;
    Random& random;
    const int lNetCode;
    const ServerSettings settings;
    PHPRequestStack requests;

    // The player on the server
    bool bLogged = false;  // since this run's login
    ServerLogin login;
    std::string sDBNETID;  // the games-service id that the server holds
    std::string sDBAuth;   // issued by the server, and kept for it

    // Synchronisation
    std::string server_sync_time = "0";  // of the server's copy, as the login has told; "0": there is none
    bool bCopyNeeded = false;            // it must be taken over before anything may be uploaded
    bool bCopyRequested = false;         // and is on its way
    std::optional<VudaDB> ServerCopy;    // it has come, and waits for the end of a level
    std::deque<int64_t> Uploads;         // not yet answered: up to which write of the store each one goes
    int64_t lUploaded = 0;               // of the one whose answer is being read

    // The entry on the leaderboard, "" for none
    std::string sLeaderboardLinkID, sLeaderboardLinkAT;
    std::string sLeaderboardLinkRequestCode;  // of this run: an entry is made once, whatever gets lost

    // Records of the tank shown that the item database doesn't know
    std::vector<TankFish> UnknownFish;
    std::string UnknownDecor;

    double fDBSaveTimer = 0;  // seconds until the pending save
    bool bNeedDBSave = false;
    bool bSaveFailureTold = false;  // once in a run
};
