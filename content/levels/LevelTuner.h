// Plays every generated level many times and chooses what it asks for and its turns, so that the share of won
// games follows the plan. A board on which that can't be had is replaced by another one.
#pragma once

#include <filesystem>
#include <vector>

#include "check/DataFolder.h"
#include "levels/GeneratedLevels.h"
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

// The same level and number of games always give the same share.
double ShareOfWins(const TokenDescs& tokens, const ItemDesc& level, int games, int firstSeed = 1000000);

constexpr int kFirstLevelToLose = 12;  // those before it are there to be won
double PlannedShare(int id, bool isDrawn);
