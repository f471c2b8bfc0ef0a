/*
 * Makes the records of the levels that aren't drawn by hand, and keeps the tuner's table as text.
 * GenerateLevels reads the table, lists the missing numbers and spreads them over threads, each of
 * which calls MakeLevelRecord with the tuning of its level or the defaults.
 */
#include "levels/GeneratedLevels.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <sstream>
#include <thread>

#include "Files.h"
#include "levels/LevelMaker.h"

TuningTable ReadTuning(const std::filesystem::path& file) {
    TuningTable table;
    // Without a file the table is empty and every level gets the default tuning.
    if (!std::filesystem::exists(file)) return table;
    std::istringstream lines(ReadFile(file));
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with('#')) continue;
        std::istringstream words(line);
        int id = 0;
        words >> id;
        // A word that doesn't parse leaves its level out but still counts: "7 0:30:50:90 -
        // 1:25:40:80" fills 7 and 9.
        for (std::string word; words >> word; ++id) {
            LevelTuning tuning;
            if (std::sscanf(word.c_str(), "%d:%d:%d:%d", &tuning.variant, &tuning.turns, &tuning.casual,
                            &tuning.perfect) == 4)
                table[id] = tuning;
        }
    }
    return table;
}

void WriteTuning(const std::filesystem::path& file, const TuningTable& table) {
    std::string text =
        "# Written by makedata --tune: the number of a level, then for it and the next ones variant:turns "
        "and how\n"
        "# many games of 100 are won by a casual and by a perfect player.\n";
    int column = 0, next = 0;
    for (const auto& [id, tuning] : table) {
        // Only the first number of a line is written, so a gap in the ids has to begin a new line.
        if (id != next || column == 10) {
            text += (next ? "\n" : "") + std::to_string(id);
            column = 0;
        }
        text += " " + std::to_string(tuning.variant) + ":" + std::to_string(tuning.turns) + ":" +
                std::to_string(tuning.casual) + ":" + std::to_string(tuning.perfect);
        next = id + 1;
        ++column;
    }
    WriteFile(file, text + "\n");
}

// Variants wrap round from the tuned one on and keep its turns. Once all have failed, the first is
// tried again and its error goes out.
ItemDesc MakeLevelRecord(const LevelMaker& maker, int id, LevelTuning tuning) {
    constexpr int kVariants = LevelMaker::kVariants;
    for (int i = 0;; ++i) try {
            return maker.Make(id, (tuning.variant + i) % kVariants, tuning.turns).MakeRecord();
        } catch (const std::runtime_error&) {
            if (i == kVariants) throw;
        }
}

void DoInParallel(int count, int threads, const std::function<void(int)>& work) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers;
    // The threads share one counter, so a slow item holds up only its own thread. The destructors
    // of the jthreads join them, so the call returns when all work is done. An exception that
    // leaves work ends the program.
    for (int i = 0; i < threads; ++i)
        workers.emplace_back([&] {
            for (int number; (number = next++) < count;) work(number);
        });
}

std::vector<ItemDesc> GenerateLevels(const std::filesystem::path& folder, const std::vector<int>& drawn) {
    const LevelMaker maker(folder / "drawings.txt");
    const TuningTable table = ReadTuning(folder / "tuning.txt");
    std::vector<int> ids;
    for (int id = 1; id <= kLastLevel; ++id)
        if (std::find(drawn.begin(), drawn.end(), id) == drawn.end()) ids.push_back(id);

    // Sized beforehand, so that each thread writes to a place of its own without a lock and the
    // order of the ids stays.
    std::vector<ItemDesc> records(ids.size());
    DoInParallel(int(ids.size()), std::max(int(std::thread::hardware_concurrency()), 1), [&](int i) {
        const auto tuning = table.find(ids[i]);
        records[i] = MakeLevelRecord(maker, ids[i], tuning == table.end() ? LevelTuning() : tuning->second);
    });
    return records;
}
