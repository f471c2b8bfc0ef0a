// What is counted: the level's goals, the counters of the player's achievements, and the end of the level.
#include <algorithm>

#include "base/Counters.h"
#include "engine/Prices.h"
#include "match3/M3Board.h"

// Counts toward each goal on this id, and toward goals on all plates of a type when one is given.
void M3Board::CountGoals(int id, std::string_view plate_type) {
    const auto count = [&](int goal, int token_id, const std::string& type, int total, int32_t& reached) {
        const bool bCounts = token_id == id || (!plate_type.empty() && type == plate_type);
        if (total <= 0 || !bCounts) return false;
        reached = std::min(reached + 1, total);
        listener.SetTaskProgress(goal, reached, total);
        return reached == total;
    };
    const bool bGoal1 = count(1, lLevelTask1TokenID, sTypeTask1, lLevelDefaultTask1Num, lLevelTask1Num);
    const bool bGoal2 = count(2, lLevelTask2TokenID, sTypeTask2, lLevelDefaultTask2Num, lLevelTask2Num);
    if (bGoal1 || bGoal2) TestLevelComplete();
}

// A spark looks for these: what a goal names, what becomes it layer by layer, and what lies on a plate.
bool M3Board::IsLevelTarget_Token(const M3Token& token) const {
    if (token.id == lLevelTask1TokenID || token.id == lLevelTask2TokenID) return true;
    if (map_config[token.node].plate) return true;
    return token.parent_id != 0 && IsLevelTarget_ID(token.parent_id, token.id);
}

bool M3Board::IsLevelTarget_ID(int id, int root_id) const {
    constexpr int kMaxParents = 16;  // a longer chain is a loop
    for (int i = 0; i < kMaxParents; ++i) {
        if (id == lLevelTask1TokenID || id == lLevelTask2TokenID) return true;
        const TokenDesc* desc = id != root_id ? tokens.Find(id) : nullptr;
        if (!desc || desc->kind.parent_id == 0) return false;
        id = desc->kind.parent_id;
    }
    return false;
}

void M3Board::TestLevelComplete() {
    if ((bEditMode && !bEditModePlayTest) || bLevelComplete || !AreGoalsReached()) return;
    bLevelComplete = true;
    AddCapped(player.lCoinsNum, lLevelDefaultCoinsNum);
    if (!player.bPlayRandomLevelMode) ++player.lCurrentLevel;
    player.lLevelBonus = lLevelDefaultCoinsNum * (bStoreBuild ? 2 : 1);
    player.lMovesBonus = kCoinsPerTurn * std::max(lTurnsNum, 0);
    player.lStarsBonus = kCoinsPerStar * listener.GetStarsNum();
    if (!bEditModePlayTest) SetState(STATE_LEVEL_COMPLETE_STATIC_WAIT);
}

void M3Board::TestLevelFailed() {
    if ((bEditMode && !bEditModePlayTest) || bLevelComplete) return;
    if (!bStaticFrame || lTurnsNum > 0 || AreGoalsReached()) return;
    if (fSparkTimeDelay > 0 || IsCardOpening() || IsToolComing()) return;
    bLevelComplete = true;
    if (bEditModePlayTest)
        bEditModeLevelFailed = true;
    else
        listener.OpenNoTurns();
}

// A card counts a second after its last plate has gone: the last turn may have won the level.
bool M3Board::IsCardOpening() const {
    return std::any_of(CardsList.begin(), CardsList.end(),
                       [](const auto& card) { return card->bCollapseMode; }) ||
           std::any_of(PlatesList.begin(), PlatesList.end(), [&](const auto& plate) {
               return plate->bCollapseMode && map_config[plate->node].card;
           });
}

bool M3Board::IsToolComing() const {
    return std::any_of(ToolsInFlight.begin(), ToolsInFlight.end(),
                       [](const M3ToolFlight& tool) { return !tool.bHit; });
}

void M3Board::UpdateBonusCounter(const M3Token& token) {
    if (token.bBonus && token.id >= TOKEN_BOMB && token.id <= TOKEN_PRISM)
        ++BonusUseCounter[token.id - TOKEN_BOMB];
    if (!token.bBonus && token.id == TOKEN_GOLD) ++BonusUseCounter.back();
}
