// The item database: one file of all records, from the tables beside this source and the level files.
#include <algorithm>
#include <iterator>
#include <sstream>

#include "Builder.h"
#include "Files.h"
#include "db/Records.h"
#include "engine/Prices.h"
#include "levels/GeneratedLevels.h"
#include "levels/LevelDesign.h"

namespace {

// ReadTable takes the class of its records from the name of the file, so these are also the values
// of cclass. Their order is the order in the database.
const char* const kTables[] = {"param", "sound", "music",  "back", "aquarium",
                               "fish",  "decor", "achiev", "token"};

void AddTables(const std::filesystem::path& folder, Records& records) {
    for (const std::string table : kTables) {
        const Records more = ReadTable(folder / (table + ".tsv"));
        records.insert(records.end(), more.begin(), more.end());
    }
}

// The game reads a level of an achievement as three numbers: its target, 1 for gems, and how many.
void AddPrizes(Records& records) {
    for (ItemDesc& record : records) {
        if (record.Text("cclass") != "achiev") continue;
        std::istringstream targets(record.Text("levels"));
        const std::vector<std::string> words{std::istream_iterator<std::string>(targets), {}};
        if (words.size() != kAchievementPrizes.size())
            throw std::runtime_error("achiev.tsv: " + record.Text("id") + " needs five targets");
        // Targets "5 10 20 ..." become "5 1 a 10 1 b 20 1 c ...", where a, b and c are the first
        // prizes. This may run only once, since the longer list would fail the count above.
        std::string levels;
        for (size_t i = 0; i < words.size(); i++)
            levels += (i > 0 ? " " : "") + words[i] + " 1 " + std::to_string(kAchievementPrizes[i]);
        record.Set("levels", levels);
    }
}

// Levels made by hand, and those that fill the gaps between them.
void AddLevels(const std::filesystem::path& folder, Records& records) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (std::isdigit(entry.path().filename().string()[0]) && entry.path().extension() == ".txt")
            files.push_back(entry.path());
    // A directory is listed in no fixed order; sorting makes the ids in drawn, and the file blamed
    // for a duplicate, the same on every run.
    std::sort(files.begin(), files.end());
    Records levels;
    std::vector<int> drawn;
    for (const auto& file : files) {
        levels.push_back(ReadLevelFile(file));
        const int id = levels.back().Int("id");
        if (std::ranges::count(drawn, id))
            throw std::runtime_error(file.string() + ": another file has this level, too");
        drawn.push_back(id);
    }
    // Needs the complete list of ids drawn by hand, so it comes after the loop.
    for (ItemDesc& level : GenerateLevels(folder, drawn)) levels.push_back(std::move(level));
    // PlayThroughTanks wins the levels in the order of the file, so they have to stand there by id
    // and not by origin.
    std::sort(levels.begin(), levels.end(),
              [](const ItemDesc& a, const ItemDesc& b) { return a.Int("id") < b.Int("id"); });
    records.insert(records.end(), levels.begin(), levels.end());
}

void MakeDatabase(const ContentPaths& paths) {
    Records records;
    AddTables(paths.content / "db", records);
    // Has to follow AddTables, which brings in the achievements.
    AddPrizes(records);
    AddLevels(paths.content / "levels", records);
    WriteFile(paths.data / "db/k7db.xml", WriteDatabase(records));
}

}  // namespace

void AddDatabase(ContentBuilder& builder) {
    // The prizes stand in code and not in the two source folders, so they are handed to the
    // builder as text of their own.
    std::string prizes;
    for (const int gems : kAchievementPrizes) prizes += std::to_string(gems) + " ";
    builder.Add({{"db/k7db.xml"}, {"db", "levels"}, MakeDatabase, prizes});
}
