// One player over many starts of the game, without a window: time moves by hand,
// the save file lies in memory.
#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "platform/TestPlatform.h"
#include "records/DataSaveMobile.h"
#include "server/IServerVudaDB.h"

class TestServerHost : public ServerHost {
public:
    std::vector<std::string> calls;
    bool playPanel = true;
    std::vector<TankFish> fish;  // in the tank shown
    std::string sUnknownItem;    // can't be shown
    std::string sDecor;          // the layout of the tank shown
    bool bDecorMoved = false;
    bool bQuestion = false;     // which of two states wins
    bool bEntryChanged = true;  // from what the leaderboard shows of the player

    bool Called(const std::string& call) const {
        return std::find(calls.begin(), calls.end(), call) != calls.end();
    }

    void Update() override { calls.push_back("Update"); }
    void MessageBox(const std::string& text, const std::string&, int) override { calls.push_back(text); }
    void MessageBox2B(bool, const std::string& text, const std::string&, const std::string& command0,
                      const std::string&, const std::string& command1) override {
        calls.push_back(text + " " + command0 + " " + command1);
    }
    void ProcessSendLiveIncome(const std::string&, int coins, int gems) override {
        calls.push_back("Thanks " + std::to_string(coins) + " " + std::to_string(gems));
    }
    bool IsNeedLeaderboardUpdate(const std::string&) override { return bEntryChanged; }
    void SetLang(const std::string& id) override { calls.push_back("SetLang " + id); }
    void ServerSyncConflictMessage(bool v, const AquariumFigures&, const AquariumFigures&) override {
        bQuestion = v;
    }
    void OpenLevel(bool v, bool) override { calls.push_back(v ? "OpenLevel" : "CloseLevel"); }
    void OpenBuyLives(bool) override { calls.push_back("CloseBuyLives"); }
    void OpenAchievements(bool) override { calls.push_back("CloseAchievements"); }
    void AddLevelTurns(int amount) override { calls.push_back("AddLevelTurns " + std::to_string(amount)); }
    bool UpdateBonusState(int) override { return playPanel; }
    void CallSignIn(std::string_view command, const std::string&) override { calls.emplace_back(command); }
    void SetStoreItem(int id, int num) override {
        calls.push_back("Store " + std::to_string(id) + " " + std::to_string(num));
    }
    bool PlaceFish(const std::string& id, int index, int food) override {
        if (id == sUnknownItem) return false;
        calls.push_back("Fish " + id + " " + std::to_string(index) + " " + std::to_string(food));
        fish.push_back({id, food});
        return true;
    }
    bool ShowEmptyAquarium(int) override {
        fish.clear();
        sDecor.clear();
        return true;
    }
    std::vector<TankFish> GetTankFish() override { return fish; }
    void Process_ServerSellFish(int index, int, bool bProcessCoins) override {
        calls.push_back(bProcessCoins ? "Paid" : "Stored");
        fish.erase(fish.begin() + index);
    }
    bool LowerFood(int steps) override {
        calls.push_back("Hunger " + std::to_string(steps));
        for (TankFish& one : fish) one.lFoodState = std::max(0, one.lFoodState - steps);
        return true;
    }
    void ProcessFoodIncome(int coins, int gems) override {
        calls.push_back("Income " + std::to_string(coins) + " " + std::to_string(gems));
    }
    bool PlaceDecor(const std::string& id, int index, const DecorPlacement& at) override {
        calls.push_back("Decor " + id + " " + std::to_string(index) + " " + std::to_string(int(at.x)) + " " +
                        std::to_string(at.lDepth) + " " + std::to_string(at.lScaleSteps) +
                        (at.bFlip ? " flip" : ""));
        sDecor += (sDecor.empty() ? "dd " : " dd ") + id + (at.bFlip ? " 1 " : " 0 ") +
                  std::to_string(int(at.x)) + " " + std::to_string(at.lDepth) + " 0 " +
                  std::to_string(at.lScaleSteps + 10) + " 0";
        return true;
    }
    void Arrange(const std::string& layout) {
        sDecor = layout;
        bDecorMoved = true;
    }
    int GetDecorDataChangedObjectsNum() const override { return bDecorMoved; }
    std::string MakeDecorDBDataString() override {
        bDecorMoved = false;
        return sDecor;
    }
};

class PlayerTest : public testing::Test {
protected:
    TestStorage storage;
    TestClock clock;
    TestWorkers workers;
    TestTransport transport{workers};
    Random random{1};
    ItemDatabase items;
    int lNetCode = kNetStore;

    // One run of the game
    struct Run {
        PlayerState geo;
        TestServerHost host;
        DataSaveMobile save;
        std::unique_ptr<IServerVudaDB> server;
    };
    std::unique_ptr<Run> run;

    void SetUp() override { Start(); }

    // Ends the run as a crash would, and starts the game anew. What was not saved is gone.
    bool Start() {
        run.reset();
        run.reset(new Run{{}, {}, DataSaveMobile(storage, clock), nullptr});
        const ServerContext context{run->geo,  run->host, items,  run->save,
                                    transport, clock,     random, lNetCode};
        run->server = std::make_unique<IServerVudaDB>(context);
        run->server->Init();
        return run->server->LoadDB();
    }

    void Restart() {  // the way a player ends the game
        run->server->SavePending();
        ASSERT_TRUE(Start());
    }

    // The countdowns that the game core runs once a second.
    void Wait(int seconds) {
        PlayerState& geo = run->geo;
        while (seconds-- > 0) {
            clock.Advance(1000);
            run->server->ProcessFrame(1);
            if (geo.lUnlimLivesTimeSeconds > 0 && --geo.lUnlimLivesTimeSeconds == 0) {
                run->server->UpdateLives();
                run->server->UpdateUnlimLivesTime(true);
            }
            if (geo.lLivesNum < geo.lMaxLives && --geo.lRefillTimeSeconds <= 0) run->server->UpdateLives();
        }
    }

    int Stored(const char* collumn) { return run->server->nanodb.GetInt("Users", "UID", "1", collumn); }
    int Counted(const char* achievement) {
        return run->server->nanodb.GetInt("Achievements", "OWNER", "1", achievement);
    }
    void Store(const std::string& collumn, int64_t value) {
        run->server->nanodb.UpdateS("Users", "UID", "1", collumn, std::to_string(value));
    }
};
