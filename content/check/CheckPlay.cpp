#include <cmath>
#include <deque>
#include <mutex>
#include <set>
#include <thread>

#include "check/Check.h"
#include "levels/GeneratedLevels.h"
#include "levels/LevelPlan.h"
#include "levels/LevelPlayer.h"
#include "levels/LevelTuner.h"
#include "tutorial/TutorialSteps.h"

namespace {

constexpr int kTutorialGames = 1000;
constexpr int kGames = 200;  // in which a level must be won and lost at least once
constexpr const char* kRemedy = "after a change of rules renew levels/tuning.txt, see content/README.md";

using Step = LevelPlayer::Step;

// The swaps that the tutorial asks for in a level, and what each must bring.
std::vector<Step> StepsOf(const std::string& level) {
    std::vector<Step> steps;
    for (const auto* step = FindTutorialStep("open_level_" + level); step;
         step = FindTutorialStep(step->sLink))
        if (step->HasSwap() && step->sEventBlock != "event_map_action")
            steps.push_back({step->lNode0, step->lNode1, step->sEventBlock, step->DropList});
    return steps;
}

// In the levels of the tutorial the player may do one thing only and can't leave. If that doesn't bring what
// the tutorial waits for, the game is stuck for good: so every step is played with many different refills, by
// players who wait until the board is still and by hasty ones.
std::string PlayTutorial(const TokenDescs& tokens, const ItemDesc& level) {
    const std::vector<Step> steps = StepsOf(level.Text("id"));
    if (steps.empty()) return "";
    for (int seed = 0; seed < kTutorialGames; ++seed) {
        const int stuck = LevelPlayer(tokens, level, seed).PlayTutorial(steps, seed % 2 == 0);
        if (stuck != 0)
            return "the tutorial is stuck at step " + std::to_string(stuck) + " in game " +
                   std::to_string(seed);
    }
    return "";
}

// Every level can be won, and soon also lost.
std::string PlayToBothEnds(const TokenDescs& tokens, const ItemDesc& level) {
    bool isWon = false, isLost = level.Int("id") < kFirstLevelToLose;
    for (int seed = 0; seed < kGames && !(isWon && isLost); ++seed)
        (LevelPlayer(tokens, level, seed).Play(LevelPlayer::kCasual).isWon ? isWon : isLost) = true;
    const std::string games = std::to_string(kGames) + " games";
    return !isWon ? "was never won in " + games : !isLost ? "was never lost in " + games : "";
}

// A level is won about as often as planned, one drawn by hand not less often; and there is always something
// to do. A few games tell when it is worth looking closer.
std::string PlayAsPlanned(const TokenDescs& tokens, const ItemDesc& level, bool isDrawn) {
    constexpr int kFewGames = 25;
    constexpr double kOffMax = 0.15, kDrawnOffMax = 0.03;
    const double planned = PlannedShare(level.Int("id"), isDrawn);
    Outcome outcome;
    for (const int games : {kFewGames, kGames}) {
        outcome = PlayGames(tokens, level, games, LevelPlayer::kCasual);
        const double off = planned - outcome.won;
        const bool isWonAsPlanned = isDrawn ? off < kDrawnOffMax : std::abs(off) < kOffMax;
        if (isWonAsPlanned && outcome.waits <= kWaitsMax) return "";
    }
    if (outcome.waits > kWaitsMax)
        return "has no move " + std::to_string(int(outcome.waits)) + " times a game: " + kRemedy;
    return "is won " + std::to_string(int(outcome.won * 100)) + " times of 100, planned are " +
           std::to_string(int(planned * 100)) + ": " + kRemedy;
}

// A teleport that feeds itself keeps its board in motion for ever.
std::string PlayToRest(const TokenDescs& tokens, const ItemDesc& level) {
    constexpr int kFewGames = 25;
    const bool isAtRest = PlayGames(tokens, level, kFewGames, LevelPlayer::kCasual).hasRested;
    return isAtRest ? "" : "never comes to rest: a teleport feeds itself";
}

// Always the same: the first levels, those drawn by hand, and some from everywhere else.
bool IsInSample(const DataFolder& data, int id) {
    constexpr int kLastOfAll = 41, kStep = 97;
    return id <= kLastOfAll || id % kStep == 0 || IsDrawn(data.content, id);
}

}  // namespace

Problems CheckPlay(const DataFolder& data) {
    std::deque<ItemDesc> records;
    for (const ItemDesc* token : data.OfClass("token")) records.push_back(*token);
    const TokenDescs tokens(records);
    const std::vector<const ItemDesc*> levels = data.OfClass("level");
    std::mutex mutex;
    std::set<std::string> problems;
    DoInParallel(int(levels.size()), std::max(int(std::thread::hardware_concurrency()), 1), [&](int i) {
        const ItemDesc& level = *levels[i];
        const auto report = [&](const std::string& problem) {
            if (problem.empty()) return;
            const std::scoped_lock lock(mutex);
            problems.insert("db/k7db.xml: level " + level.Text("id") + ": " + problem);
        };
        if (!level.Text("teleports").empty()) report(PlayToRest(tokens, level));
        if (NeedsSwappedBombs(tokens, level)) report("is hardly won by those who only tap their bombs");
        if (level.Int("id") < LevelPlan::kSwappedBombsFrom && IsLottery(tokens, level))
            report("is often over in a quarter of its turns");
        if (!IsInSample(data, level.Int("id"))) return;
        report(PlayTutorial(tokens, level));
        report(PlayToBothEnds(tokens, level));
        report(PlayAsPlanned(tokens, level, IsDrawn(data.content, level.Int("id"))));
    });
    return {problems.begin(), problems.end()};
}
