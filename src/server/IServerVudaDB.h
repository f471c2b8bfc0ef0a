// The player's state and its economy, on the device: lives and turns, boosters, coins and gems, results,
// achievements, gifts, options, tanks. Every counter stands twice, in the PlayerState that the game reads and
// in the tables that are saved; an operation here always changes both. Saving follows within two seconds.
//
// It needs no server. What has changed is reported with MSync, FBM_Update and UpdateLeaderboard, which do
// nothing here: ServerAccount overrides them.
//
// The sources are split by subject: _levels, _load, _profile, _tanks, _trade.
#pragma once

#include <cstdint>
#include <optional>

#include "engine/PlayerState.h"
#include "platform/Clock.h"
#include "records/DataSaveBase.h"
#include "records/ItemDatabase.h"
#include "server/IServer.h"
#include "server/ServerContext.h"
#include "server/ServerHost.h"
#include "server/VudaDB.h"

struct Gift;

class IServerVudaDB : public IServer {
public:
    explicit IServerVudaDB(const ServerContext& context);

    const char* GetClass() const override { return "IServerVudaDB"; }
    void Init() override;
    void ProcessFrame(double fDeltaTime) override;

    // --- Save and load ---
    bool LoadDB() override;
    void SaveDB();
    void SavePending() override;
    void SetGameStateFromDB();  // the tables into the game, with everything that time has changed meanwhile
    bool IsNewDay() override;
    void ComeBack() override;

    // --- Levels ---
    void PlayRequest() override;
    void UpdateLevelResult(bool bWin, int level, int coins, const LevelReport& board) override;
    void UpdateLives() override;
    void UpdateUnlimLivesTime(bool bForceUpdate = false) override;
    void BuyLives() override;
    void BuyTurns(int time_level = 0) override;
    void BuyBonus(int id) override;
    void UseBonus(int id) override;
    void StoreBonus(int id) override;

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

protected:
    // What the server has said in earlier runs; called as soon as the save file has been read.
    virtual void RestoreServerData() {}
    static std::optional<VudaDB> ReadPlayer(const std::string& dump);  // nothing for a text that holds none

    using Counter = int32_t PlayerState::*;

    struct StoredCounter {
        Counter counter;
        const char* collumn;  // of the table "Users"
        Counter coming;       // what is on its way to the counter is stored with it
    };
    static constexpr StoredCounter kCounters[] = {
        {&PlayerState::lCoinsNum, "COINS", &PlayerState::lCoinsComing},
        {&PlayerState::lPremNum, "PREM", &PlayerState::lPremComing},
        {&PlayerState::lCurrentLevel, "LEVEL", nullptr},
        {&PlayerState::lLivesNum, "LIVES", nullptr},
        {&PlayerState::lUnlockedAquariumIndex, "UNLOCKED", nullptr},
        {&PlayerState::lCurrentAquariumID, "ACTIVE_TANK", nullptr},
        {&PlayerState::lLooseRow, "LOOSE_ROW", nullptr},
    };

    // A counter of the player and its stored value, changed together.
    void Set(Counter counter, int64_t value);
    void Add(Counter counter, int64_t amount) { Set(counter, int64_t(geo.*counter) + amount); }
    void AddBonus(int code, int amount);
    void TakeGift(const Gift& gift);
    void SetUnlimLivesTime(int64_t seconds);

    bool IsDailyGiftOpen() const { return geo.bNeedAcceptDailyGift && !host.bShowDailyGiftOnLoaded; }
    void VerifyTankRecord(int tank);  // the tank's row is there, if only empty

    // Into the record whose column `key` holds `id`. Warns of a value that the tables have no place for: it
    // would be gone at the next start.
    void Write(const std::string& table, std::string_view key, std::string_view id,
               const std::string& collumn, const std::string& value, bool bInsert = false);

    // Stored values that no counter mirrors
    int64_t User(std::string_view collumn);
    void SetUser(const std::string& collumn, int64_t value);
    std::string System(std::string_view id);
    void SetSystem(const std::string& id, const std::string& value);

    int64_t Now() const { return clock.UnixSeconds(); }

    PlayerState& geo;
    ServerHost& host;
    ItemDatabase& items;
    DataSaveBase& storage;
    const Clock& clock;
    Random& random;
    const int lNetCode;

private:
    // Steps of LoadDB and SetGameStateFromDB
    bool ReadSaveFile();
    void GrantGloves();
    void RestoreSystemData();
    void RestorePortrait();
    void RestoreCounters();
    void RestoreTanks();
    void RestoreAchievements();
    bool StartDay();
    void OfferDailyGift(bool bNewDay);

    bool RefillLives();
    bool RunOnUnlimLives();
    void ApplyOptions();

    // Tanks. The trades work on the tank that is shown.
    struct Goods {
        const char *layout, *tag, *achievement;
        bool bFish;
    };
    static constexpr Goods kFish{"FISH_DATA", "fd", "fish", true}, kDecor{"DECOR_DATA", "dd", "decor", false};
    void Buy(const Goods& goods, const std::string& id, int tank_index, bool bFromStore);
    void AfterSale(const Goods& goods, const std::string& dbid, int tank_index, bool bStore);
    bool ProcessUniqBuy(const std::string& id);
    void StoreItem(const std::string& id);
    bool GetItemFromStore(const std::string& id);
    void UpdateAquariumSP();
    void ProcessAquariumUnlock();
    void LoadFish(const std::string& tank);
    void UpdateHunger();
    void LoadDecor(const std::string& tank);
    void StoreTank(const Goods& goods, const std::string& tank);
    void StoreFish(const std::string& tank, bool bFed = false);
    std::string DecorLayout();

    // Records of the tank shown that the item database doesn't know
    std::vector<TankFish> UnknownFish;
    std::string UnknownDecor;

    double fDBSaveTimer = 0;  // seconds until the pending save
    bool bNeedDBSave = false;
    bool bSaveFailureTold = false;  // once in a run
};
