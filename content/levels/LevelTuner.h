// Plays every generated level many times and chooses what it asks for and its turns, so that the share of
// games that a casual player wins follows the plan. A board on which that can't be had is replaced by another
// one; so is one that never comes to rest, on which the player waits too often for a shuffle, or which comes
// early and takes more than a beginner knows.
#pragma once

#include <filesystem>
#include <vector>

#include "check/DataFolder.h"
#include "levels/GeneratedLevels.h"
#include "levels/LevelPlayer.h"
#include "match3/TokenDesc.h"

struct LevelFigures {
    int id = 0;
    LevelTuning tuning;
    double planned = 0, won = 0;  // shares of the games
};

// Renews tuning.txt for the levels from `first` to `last`. Of those drawn by hand the figures tell how often
// they are won as they are, and in tuning.turns what would follow the plan.
std::vector<LevelFigures> TuneLevels(const std::filesystem::path& content, int first, int last, int games,
                                     int threads);

// Plays the levels of the finished data folder as they are, in games that neither tuner nor tests know.
std::vector<LevelFigures> MeasureLevels(const DataFolder& data, int games, int threads);

// The same level, player and number of games always give the same.
struct Outcome {
    double won = 0;         // share of the games
    double waits = 0;       // for shuffles, in each game
    bool hasRested = true;  // after every move
};
Outcome PlayGames(const TokenDescs& tokens, const ItemDesc& level, int games, const LevelPlayer::Skill& skill,
                  int firstSeed = 1000000);

// Until the player is used to bombs: whether it takes more than a double tap on them to win this level.
bool NeedsSwappedBombs(const TokenDescs& tokens, const ItemDesc& level);

// Too often over before it has begun: the presents alone decide. Who taps bombs where they lie may be quicker
// than who swaps them.
bool IsLottery(const TokenDescs& tokens, ItemDesc level);

constexpr int kFirstLevelToLose = 12;                        // those before it are there to be won
constexpr double kWaitsMax = 1;                              // in each game
bool IsDrawn(const std::filesystem::path& content, int id);  // by hand
double PlannedShare(int id, bool isDrawn);  // for a casual player; of levels drawn by hand the least
