// All levels that nobody drew by hand, as records: made by LevelMaker with what the tuner has found out.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <vector>

#include "base/ItemDesc.h"

// What the tuner chose for a level, and what came of it.
struct LevelTuning {
    int variant = 0;              // see LevelMaker::Make
    int turns = 30;               // moves, or seconds
    int casual = 0, perfect = 0;  // how many games of 100 are won by LevelPlayer::kCasual and kPerfect
};
using TuningTable = std::map<int, LevelTuning>;

inline constexpr int kLastLevel = 5200;

// A line holds the number of its first level and then variant:turns:casual:perfect for each.
TuningTable ReadTuning(const std::filesystem::path& file);
void WriteTuning(const std::filesystem::path& file, const TuningTable& table);

// One level as it opens. A variant without a fair start gives way to the next one.
class LevelMaker;
ItemDesc MakeLevelRecord(const LevelMaker& maker, int id, LevelTuning tuning);

// Levels up to the last one whose numbers are not among `drawn`, in order; on all cores.
std::vector<ItemDesc> GenerateLevels(const std::filesystem::path& folder, const std::vector<int>& drawn);

// Calls work(i) for every i below count, on so many threads.
void DoInParallel(int count, int threads, const std::function<void(int)>& work);
