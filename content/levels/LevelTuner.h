// Plays every generated level many times and chooses its turns, so that the share of won games follows the
// plan. A board that would take too long, or be over too soon, is replaced by its next variant.
#pragma once

#include <filesystem>
#include <vector>

#include "levels/GeneratedLevels.h"

struct LevelFigures {
    int id = 0;
    LevelTuning tuning;
    double planned = 0, won = 0;  // shares of the games
};

// Renews tuning.txt for the levels from `first` to `last`. Of those drawn by hand the figures tell how often
// they are won as they are, and in tuning.turns what would follow the plan.
std::vector<LevelFigures> TuneLevels(const std::filesystem::path& content, int first, int last, int games,
                                     int threads);
