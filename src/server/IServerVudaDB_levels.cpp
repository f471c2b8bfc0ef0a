// What a level costs and brings: lives, turns, boosters, results.
#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "engine/Prices.h"
#include "server/IServerVudaDB.h"

namespace {

constexpr const char* kBonusAchievements[] = {"bomb", "mine", "dyna", "tpd", "prism", "ggold"};
constexpr const char* kEventAchievements[] = {"harp", "trid", "hand", "fisher", "crab"};

// The stored time of unlimited lives is renewed when the countdown is this far from it.
constexpr int kUnlimLivesTolerance = 180;

}  // namespace

void IServerVudaDB::PlayRequest() {
    if (geo.lLivesNum <= 0 && geo.lUnlimLivesTimeSeconds <= 0) return;
    if (geo.lUnlimLivesTimeSeconds <= 0) Add(&PlayerState::lLivesNum, -1);
    UpdateUnlimLivesTime(true);
    SetUser("PLAYRND", 1);
    SaveDB();
    host.OpenLevel(true);
}

void IServerVudaDB::UpdateLevelResult(bool bWin, int /*level*/, int coins, const LevelReport& board) {
    const int income = board.lLevelDefaultCoinsNum + coins + geo.lStarsBonus;
    SetUser("PLAYRND", 0);
    SetUser("PLAYS", User("PLAYS") + 1);
    if (bWin) {
        Add(&PlayerState::lCoinsNum, income);
        if (geo.lLivesNum < geo.lMaxLives) Add(&PlayerState::lLivesNum, 1);
        Set(&PlayerState::lLooseRow, 0);
    } else {
        Add(&PlayerState::lLooseRow, 1);
    }
    // The board has paid the level's coins once already, and moved on to the next level.
    for (Counter counter : {&PlayerState::lCoinsNum, &PlayerState::lCurrentLevel, &PlayerState::lLivesNum})
        Set(counter, geo.*counter);

    ProcessAchiev("plays", 1);
    if (bWin) {
        ProcessAchiev("level", 1);
        ProcessAchiev("coins", income);
    }
    for (size_t i = 0; i < board.BonusUseCounter.size(); i++)
        ProcessAchiev(kBonusAchievements[i], board.BonusUseCounter[i]);
    ProcessAchiev("blast", std::accumulate(board.BonusUseCounter.begin(), board.BonusUseCounter.end(), 0));
    for (size_t i = 0; i < board.AchievEventsCounter.size(); i++)
        ProcessAchiev(kEventAchievements[i], board.AchievEventsCounter[i]);

    MSync();
    FBM_Update();
    UpdateLeaderboard();
}

void IServerVudaDB::UpdateLives() {
    const bool bRefilled = RefillLives();
    if (RunOnUnlimLives() || bRefilled) host.Update();
    if (bRefilled) MSync();
    UpdateUnlimLivesTime();
}

// Their time runs on while the game sleeps, as it does while it is closed. True when it has missed some.
bool IServerVudaDB::RunOnUnlimLives() {
    const int64_t left = std::max<int64_t>(0, User("ULT_VAL") - (Now() - User("ULT")));
    if (left >= geo.lUnlimLivesTimeSeconds) return false;
    SetUnlimLivesTime(left);
    return true;
}

// One life for each whole refill time since the last life that came this way; true when there was any.
// Playing, winning and buying leave that moment alone.
bool IServerVudaDB::RefillLives() {
    if (User("LLT") > Now()) SetUser("LLT", Now());  // the clock was set back: no life would come until then
    const int64_t period = geo.lRefillTimeMaxSeconds;
    const int64_t elapsed = Now() - User("LLT");
    const int64_t lives = elapsed / period;
    geo.lRefillTimeSeconds = int32_t(period - elapsed % period);
    if (lives == 0 || geo.lLivesNum >= geo.lMaxLives) return false;
    Set(&PlayerState::lLivesNum, std::min<int64_t>(geo.lMaxLives, geo.lLivesNum + lives));
    SetUser("LLT", Now());
    return true;
}

void IServerVudaDB::UpdateUnlimLivesTime(bool bForceUpdate) {
    const int64_t difference = std::abs(User("ULT_VAL") - geo.lUnlimLivesTimeSeconds);
    if (difference > kUnlimLivesTolerance || (bForceUpdate && difference > 0))
        SetUnlimLivesTime(geo.lUnlimLivesTimeSeconds);
}

void IServerVudaDB::BuyLives() {
    if (geo.lLivesNum != 0 || geo.lPremNum < geo.lRefillLivesPrice) return;
    Add(&PlayerState::lPremNum, -geo.lRefillLivesPrice);
    Set(&PlayerState::lLivesNum, kLives.amount);
    host.OpenBuyLives(false);
    host.Update();
    MSync();
}

void IServerVudaDB::BuyTurns(int time_level) {
    if (geo.lPremNum < geo.lAddTurnsPrice) return;
    Add(&PlayerState::lPremNum, -geo.lAddTurnsPrice);
    host.AddLevelTurns(time_level == 1 ? kSeconds : kTurns.amount);
    geo.lCurrentLevelPremSpent = 1;
}

void IServerVudaDB::BuyBonus(int id) {
    if (id < 0 || id >= M3_BONUSES_NUM || geo.BonusNum[id] > 0) return;
    const auto& [price, amount] = kBoosters[id];
    if (geo.lPremNum < price) {
        host.MessageBox(host.GetString("sid_no_prem"), "close_message_box");
        return;
    }
    Add(&PlayerState::lPremNum, -price);
    AddBonus(id, amount);
    if (geo.bPlayMode && !host.UpdateBonusState(id)) host.Update();
    geo.lCurrentLevelPremSpent = 1;
}

void IServerVudaDB::UseBonus(int id) {
    if (id < 0 || id >= M3_BONUSES_NUM) return;
    StoreBonus(id);
    if (geo.bPlayMode) host.UpdateBonusState(id);
}
