#include <chrono>
#include <cmath>
#include <deque>
#include <mutex>
#include <set>
#include <thread>

#include "check/Check.h"
#include "levels/GeneratedLevels.h"
#include "levels/LevelPlayer.h"
#include "levels/LevelTuner.h"
#include "tutorial/TutorialSteps.h"

namespace {

constexpr int kTutorialGames = 1000;
constexpr int kGames = 200;  // in which a level must be won and lost at least once
constexpr int kAlwaysPlayed = 41;
constexpr std::chrono::seconds kTimeForOthers(3);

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
        (LevelPlayer(tokens, level, seed).Play().isWon ? isWon : isLost) = true;
    const std::string games = std::to_string(kGames) + " games";
    return !isWon ? "was never won in " + games : !isLost ? "was never lost in " + games : "";
}

// A generated level is won as often as planned. A few games tell when it is worth looking closer.
std::string PlayForShare(const TokenDescs& tokens, const ItemDesc& level) {
    constexpr int kFewGames = 25;
    constexpr double kOffMax = 0.2;
    const double planned = PlannedShare(level.Int("id"), false);
    double won = 0;
    for (const int games : {kFewGames, kGames}) {
        won = ShareOfWins(tokens, level, games);
        if (std::abs(won - planned) < kOffMax) return "";
    }
    return "is won " + std::to_string(int(won * 100)) + " times of 100, planned are " +
           std::to_string(int(planned * 100));
}

// The first levels and those drawn by hand, then the others in an order that is new on every run: there is
// time for some of them only.
std::vector<const ItemDesc*> ChooseLevels(std::vector<const ItemDesc*> levels) {
    Random random(std::chrono::system_clock::now().time_since_epoch().count());
    for (int i = int(levels.size()) - 1; i > kAlwaysPlayed; --i)
        std::swap(levels[i], levels[kAlwaysPlayed + random.Below(i + 1 - kAlwaysPlayed)]);
    return levels;
}

}  // namespace

Problems CheckPlay(const DataFolder& data) {
    std::deque<ItemDesc> records;
    for (const ItemDesc* token : data.OfClass("token")) records.push_back(*token);
    const TokenDescs tokens(records);
    const std::vector<const ItemDesc*> levels = ChooseLevels(data.OfClass("level"));
    std::mutex mutex;
    std::set<std::string> problems;
    const auto start = std::chrono::steady_clock::now();
    DoInParallel(int(levels.size()), std::max(int(std::thread::hardware_concurrency()), 1), [&](int i) {
        if (i >= kAlwaysPlayed && std::chrono::steady_clock::now() - start > kTimeForOthers) return;
        std::vector plays{PlayTutorial, PlayToBothEnds};
        if (i >= kAlwaysPlayed) plays.push_back(PlayForShare);
        for (const auto play : plays)
            if (const std::string problem = play(tokens, *levels[i]); !problem.empty()) {
                const std::scoped_lock lock(mutex);
                problems.insert("db/k7db.xml: level " + levels[i]->Text("id") + ": " + problem);
            }
    });
    return {problems.begin(), problems.end()};
}
