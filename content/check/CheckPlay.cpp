// In the levels of the tutorial the player may do one thing only and can't leave. If that doesn't bring what
// the tutorial waits for, the game is stuck for good: so every step is played here, with many different
// refills, by players who wait until the board is still and by hasty ones.
#include <deque>

#include "check/Check.h"
#include "levels/LevelPlayer.h"

namespace {

constexpr int kTutorialGames = 1000;
constexpr int kWinTries = 200;

using Step = LevelPlayer::Step;

const std::map<int, std::vector<Step>> kLevels = {
    {1, {{25, 17, "event_combo"}}},
    {2,
     {{26, 18, "event_combo"},
      {34, 26, "event_map_blast"},
      {38, 39, "event_swap_combo", {1, 3, 4, 2}},
      {54, 54, "event_map_blast"}}},
    {3, {{27, 26, "event_prism"}}},
    {6, {{28, 17, "event_combo"}}},
    {11, {{10, 11, "event_combo"}}},
    {41, {{7, 19, "event_combo"}, {19, 19, "event_map_blast"}}},
};

// In the levels of the tutorial the player may do one thing only and can't leave. If that doesn't bring what
// the tutorial waits for, the game is stuck for good: so every step is played with many different refills, by
// players who wait until the board is still and by hasty ones.
std::string PlayTutorial(const TokenDescs& tokens, const ItemDesc& level) {
    const auto steps = kLevels.find(level.Int("id"));
    if (steps == kLevels.end()) return "";
    for (int seed = 0; seed < kTutorialGames; ++seed) {
        const int stuck = LevelPlayer(tokens, level, seed).PlayTutorial(steps->second, seed % 2 == 0);
        if (stuck != 0)
            return "the tutorial is stuck at step " + std::to_string(stuck) + " in game " +
                   std::to_string(seed);
    }
    return "";
}

std::string PlayToWin(const TokenDescs& tokens, const ItemDesc& level) {
    for (int seed = 0; seed < kWinTries; ++seed)
        if (LevelPlayer(tokens, level, seed).Play().isWon) return "";
    return "was never won in " + std::to_string(kWinTries) + " games";
}

}  // namespace

Problems CheckPlay(const DataFolder& data) {
    std::deque<ItemDesc> records;
    for (const ItemDesc* token : data.OfClass("token")) records.push_back(*token);
    const TokenDescs tokens(records);
    Problems problems;
    for (const ItemDesc* level : data.OfClass("level"))
        for (const auto play : {PlayTutorial, PlayToWin})
            if (const std::string problem = play(tokens, *level); !problem.empty())
                problems.push_back("db/k7db.xml: level " + level->Text("id") + ": " + problem);
    return problems;
}
