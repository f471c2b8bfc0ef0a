// A player of a server that owns the economy. The rules are the game's own, IServerVudaDB; this is what they
// ask of a game: a tank without a picture, and windows that only remember what they would have told.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/ClockReal.h"
#include "platform/TestPlatform.h"
#include "records/DataSaveBase.h"
#include "server/IServerVudaDB.h"

class ScriptPlayer : public ServerHost {
public:
    ScriptPlayer();

    // Goes on with other values in the table "Users", as on the morning after.
    void WakeUp(const std::map<std::string, int>& values);

    // A value of the player's tables, "" for none
    std::string Stored(const char* table, const char* key, const std::string& id,
                       const std::string& collumn) {
        return rules.nanodb.GetText(table, key, id, collumn);
    }
    std::string StoredTank(const std::string& collumn) {
        return Stored("Aquariums", "ID", std::to_string(geo.lCurrentAquariumID), collumn);
    }

    // --- What the last operations have told the game; whoever answers with it takes it away ---
    std::string sError;     // "not_enough_coins"
    bool bPlaying = false;  // a level has been opened
    int lTurns = 0;         // bought
    int lFoodCoins = 0, lFoodGems = 0;

    int lEvent = 0;                 // to be told once, 0 for none
    uint32_t lPlayCode = 0;         // of the level that is played, 0 for none
    std::vector<std::string> mods;  // items that a developer has changed: "id price level shop"

    // --- The tank shown ---
    std::vector<TankFish> fish;
    std::vector<std::string> decor;  // "id flags x depth 0 scale 0"

    void MessageBox(const std::string& text, const std::string&, int) override;
    void OpenLevel(bool v, bool) override { bPlaying = v; }
    void AddLevelTurns(int amount) override { lTurns = amount; }
    void UpdateAchievState(const std::string& id, int counter, int prize_state, bool, bool) override;
    int GetAquariumLevel(int id) override;
    int GetStarsNum() override;
    void SetAquariumSP(int id, int sp) override { StarPoints[id] = sp; }
    int DetAquariumSP() override;
    bool ShowEmptyAquarium(int id) override;
    bool PlaceFish(const std::string& id, int server_index, int lFoodState) override;
    bool PlaceDecor(const std::string& id, int server_index, const DecorPlacement& place) override;
    bool PlaceNewDecor(const std::string& id, int server_index) override;
    std::vector<TankFish> GetTankFish() override { return fish; }
    int GetDecorDataChangedObjectsNum() const override { return int(decor.size()); }
    std::string MakeDecorDBDataString() override;
    void Process_ServerSellFish(int server_index, int tank, bool bProcessCoins) override;
    void Process_ServerSellDecor(int server_index, int tank, bool bProcessCoins) override;
    void ProcessFoodIncome(int coins, int gems) override;

    PlayerState geo;
    ItemDatabase items;
    std::map<int, int> StarPoints;  // by tank

private:
    void PayHalf(const std::string& id);

    DataSaveBase nowhere;
    ClockReal clock;
    Random random{1};
    TestWorkers workers;
    TestTransport transport{workers};

public:
    IServerVudaDB rules;  // last: it uses the others
};
