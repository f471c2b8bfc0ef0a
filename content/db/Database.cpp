// The item database: one file of all records, from the tables beside this source and the level files.
#include <algorithm>

#include "Builder.h"
#include "Files.h"
#include "db/Records.h"
#include "levels/LevelDesign.h"

namespace {

// A table that isn't there yet adds nothing.
const char* const kTables[] = {"param", "sound", "music",  "back", "aquarium",
                               "fish",  "decor", "achiev", "token"};

void AddTables(const std::filesystem::path& folder, Records& records) {
    for (const std::string table : kTables) {
        const std::filesystem::path file = folder / (table + ".tsv");
        if (!std::filesystem::exists(file)) continue;
        const Records more = ReadTable(file);
        records.insert(records.end(), more.begin(), more.end());
    }
}

// Levels drawn by hand. Whoever generates levels adds them after these, leaving out the numbers taken here.
void AddLevelFiles(const std::filesystem::path& folder, Records& records) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    for (const auto& file : files) records.push_back(ReadLevelFile(file).MakeRecord());
}

void MakeDatabase(const ContentPaths& paths) {
    Records records;
    AddTables(paths.content / "db", records);
    AddLevelFiles(paths.content / "levels", records);
    WriteFile(paths.data / "db/k7db.xml", WriteDatabase(records));
}

}  // namespace

void AddDatabase(ContentBuilder& builder) {
    builder.Add({{"db/k7db.xml"}, {"db", "levels"}, MakeDatabase});
}
