// Builds the records and texts of the game into a folder of its own, holds them against the checks, and then
// spoils one thing at a time to see that the checks notice.
#include "check/Check.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include "Builder.h"
#include "SourceDir.h"

// Declared before the unnamed namespace opens; inside it the names would mean other functions, and
// the program would not link.
void AddDatabase(ContentBuilder& builder);
void AddFont(ContentBuilder& builder);
void AddLicences(ContentBuilder& builder);
void AddTexts(ContentBuilder& builder);

namespace fs = std::filesystem;

namespace {

const fs::path kContent = SourceDir() / "content";
const fs::path kPackages = kContent / "node_modules";

// The built data stays on disk for the whole suite. Each test loads its own DataFolder from it and
// spoils records only in that copy, so the tests don't disturb each other.
class ContentCheckTest : public testing::Test {
protected:
    // The font and the licences are left to the one test that needs the packages, so the others
    // can run where these aren't installed.
    static void SetUpTestSuite() {
        ContentBuilder builder({kContent, kPackages, folder});
        AddDatabase(builder);
        AddTexts(builder);
        ASSERT_TRUE(builder.Run(2));
    }
    static void TearDownTestSuite() { fs::remove_all(folder); }

    // Hands out a reference into data.records, so the checks see a change made through it. A
    // missing record throws, which fails the test instead of letting a row with a stale id pass
    // unnoticed.
    static ItemDesc& Find(DataFolder& data, const std::string& cclass, const std::string& id) {
        for (ItemDesc& record : data.records)
            if (record.Text("cclass") == cclass && record.Text("id") == id) return record;
        throw std::runtime_error("no " + cclass + " " + id);
    }

    // Checking thousands of others would only take time.
    static void KeepFirstLevels(DataFolder& data) {
        // Must not fall below 51, the highest level that the tests with the short list look up.
        constexpr int kLast = 60;
        for (ItemDesc& record : data.records)
            if (record.Text("cclass") == "level" && record.Int("id") > kLast) record.Set("cclass", "off");
    }

    static const fs::path folder;
};

const fs::path ContentCheckTest::folder =
    fs::temp_directory_path() / ("content_check_" + std::to_string(getpid()));

std::string Join(const Problems& problems) {
    std::string text;
    for (const std::string& problem : problems) text += problem + "\n";
    return text;
}

TEST_F(ContentCheckTest, RecordsTokensAndLevelsAreSound) {
    const DataFolder data(kContent, folder);
    for (const auto check : {CheckRecords, CheckRoad, CheckTokens, CheckLevels, CheckPlay})
        EXPECT_EQ(Join(check(data)), "");
}

TEST_F(ContentCheckTest, TextsAndLicencesAreSound) {
    if (!fs::exists(kPackages)) GTEST_SKIP() << "the packages with the font are not installed";
    // Adds the database and the texts again: the builder removes outputs that no job makes any
    // more, and other tests still read these.
    ContentBuilder builder({kContent, kPackages, folder});
    AddDatabase(builder);
    AddTexts(builder);
    AddFont(builder);
    AddLicences(builder);
    ASSERT_TRUE(builder.Run(2));
    DataFolder data(kContent, folder);
    EXPECT_EQ(Join(CheckTexts(data)), "");
    EXPECT_EQ(Join(CheckLicences(data)), "");
    // The file goes after data was loaded, and CheckLicences must still notice, so it has to look
    // at the folder itself.
    fs::remove(folder / "licences/@fontsource/nunito.txt");
    EXPECT_TRUE(Join(CheckLicences(data)).starts_with("licences/@fontsource/nunito.txt: is missing"));

    // Five faults go in at once, each under another key and in another text, so each message below
    // points to one of them.
    data.texts[2]["sid_beat_n_levels"] = "Noch %d Level";
    data.texts[3]["sid_level"] = "\u6C34";
    data.texts[4].erase("sid_buy");
    data.texts[5]["sid_sell"] = "Vender agora";
    data.texts[0].erase("sid_no_prem");
    const std::string found = Join(CheckTexts(data));
    EXPECT_NE(found.find("sid_beat_n_levels: other placeholders"), std::string::npos) << found;
    EXPECT_NE(found.find("sid_level: the font has no \u6C34"), std::string::npos) << found;
    EXPECT_NE(found.find("sid_buy: is missing"), std::string::npos) << found;
    EXPECT_NE(found.find("sid_sell: is too long"), std::string::npos) << found;
    EXPECT_NE(found.find("sid_no_prem: is missing, WinM3Dialog.cpp shows it"), std::string::npos) << found;
}

TEST_F(ContentCheckTest, NoticesWhatWouldBreakTheGame) {
    const struct {
        const char *cclass, *id, *field, *value;
        Problems (*check)(const DataFolder&);
        const char* problem;
    } kCases[] = {
        {"aquarium", "1", "stars", "3", CheckRecords, "aquarium 1: stars"},
        {"achiev", "plays", "levels", "10 1 5 10 1 7 200 1 10 500 1 15 1000 1 20", CheckRecords,
         "targets must rise"},
        {"back", "10001", "id", "10000", CheckRecords, "the id is taken"},
        {"back", "10000", "min_y", "0.8", CheckRecords, "back 10000: the floor must reach"},
        {"fish", "1002", "price", "50000", CheckRecords, "fish 1002: price"},
        {"decor", "2001", "iniscale", "0.2", CheckRecords, "decor 2001: ih x iniscale"},
        {"token", "8", "blats", "1", CheckRecords, "token 8: there is no field blats"},
        {"token", "50", "type", "colect", CheckTokens, "token 50: there is no such type"},
        {"token", "84", "id", "99", CheckTokens, "token 99: no level has it"},
        {"param", "fish_collision", "id", "fish_colision", CheckRecords, "reads no such parameter"},
        {"token", "55", "pos_v", "1", CheckTokens, "belongs to the ground pieces"},
        {"token", "32", "parent", "999", CheckTokens, "which has no record"},
        {"token", "66", "parent", "3", CheckTokens, "write collapse_random_token"},
        {"token", "50", "blast_collapse", "1", CheckTokens, "must be able to leave"},
        {"token", "1", "color_id", "2", CheckTokens, "a colour has no color_id"},
        {"level", "1", "task1", "99", CheckLevels, "level 1: the goal must be the number on the board"},
        {"level", "2", "map", "1111", CheckLevels, "level 2: map and tokens"},
        {"level", "3", "plates", "3,20,4", CheckLevels, "level 3: plates has an incomplete group"},
        {"level", "7", "task1", "21", CheckLevels, "level 7: the goal wants 21 of 19"},
        {"level", "8", "holders", "40,27,41,27,42,27,43,27,44,27,45,27,46,27,47,27,", CheckLevels,
         "level 8: 16 cells stay empty"},
        {"level", "10", "exits", ";", CheckLevels, "level 10: needs exits"},
        {"level", "10", "task1_id", "1", CheckLevels, "level 10: no goal asks for 50"},
        {"level", "10", "exits", "4,75,", CheckLevels, "level 10: a thing to bring down begins on an exit"},
        {"level", "30", "id", "9999", CheckLevels, "level 30: is missing"},
    };
    DataFolder data(kContent, folder);
    KeepFirstLevels(data);
    // The 60 levels left don't pay enough for the road, so the shortened data is itself the spoilt
    // case for CheckRoad.
    const std::string road = Join(CheckRoad(data));
    EXPECT_NE(road.find("aquarium 0: all levels don't pay enough"), std::string::npos) << road;
    for (const auto& spoilt : kCases) {
        // The reference stays on the record even when the row changes its id: back 10001 becomes
        // 10000, and a new search for 10001 would throw.
        ItemDesc& record = Find(data, spoilt.cclass, spoilt.id);
        // A copy, not a reference. Putting the whole record back also removes a field that the row
        // added, such as blats on token 8, so the next row starts from sound data.
        const ItemDesc sound = record;
        record.Set(spoilt.field, spoilt.value);
        const std::string found = Join(spoilt.check(data));
        record = sound;
        EXPECT_NE(found.find(spoilt.problem), std::string::npos) << spoilt.problem << "\nfound: " << found;
    }
}

TEST_F(ContentCheckTest, NoticesLevelsThatGetStuck) {
    std::string chained;  // all but the two upper rows
    // Cells count row by row, eight to a row, so 16 begins the third row. The condition also
    // leaves out the four cells in the middle, 27, 28, 35 and 36, so the text begins 16,34,17,34,
    // and names 44 cells.
    for (int cell = 16; cell < 64; ++cell)
        if (cell / 8 < 3 || cell / 8 > 4 || cell % 8 < 3 || cell % 8 > 4)
            chained += std::to_string(cell) + ",34,";
    const struct {
        // level is the one played; the spoilt record may be another, as in the first row, where
        // token 34 changes and level 11 gets stuck. value may point into chained, which must
        // outlive the table unchanged.
        const char *level, *cclass, *id, *field, *value, *problem;
    } kCases[] = {
        {"11", "token", "34", "blocker_collapse", "1", "level 11: the tutorial is stuck at step 1"},
        {"2", "token", "8", "prism", "1", "level 2: the tutorial is stuck at step 2"},
        {"9", "level", "9", "turns", "1", "level 9: was never won"},
        {"12", "level", "12", "turns", "9", "level 12: is won"},
        {"8", "level", "8", "holders", chained.c_str(), "level 8: has no move"},
        {"8", "level", "8", "teleports", "0,17,25,", "level 8: never comes to rest"},
    };
    for (const auto& spoilt : kCases) {
        // Loaded afresh for each row, as switching off the other levels is not undone.
        DataFolder data(kContent, folder);
        Find(data, spoilt.cclass, spoilt.id).Set(spoilt.field, spoilt.value);
        for (ItemDesc& record : data.records)  // playing the others would only take time
            if (record.Text("cclass") == "level" && record.Text("id") != spoilt.level)
                record.Set("cclass", "off");
        const std::string found = Join(CheckPlay(data));
        EXPECT_NE(found.find(spoilt.problem), std::string::npos) << spoilt.problem << "\nfound: " << found;
    }
}

TEST_F(ContentCheckTest, NoticesTwinsAmongTheLevels) {
    DataFolder data(kContent, folder);
    KeepFirstLevels(data);
    const std::string before = Join(CheckLevels(data));
    ItemDesc twin = Find(data, "level", "50");
    twin.Set("id", "51");
    // Another number of turns must not hide the twin: id and turns are set anew, and the check
    // still has to report 51 as the same as 50.
    twin.Set("turns", "99");
    // Takes the place of the real 51, so that no id is used twice.
    Find(data, "level", "51") = twin;
    EXPECT_EQ(before.find("is the same as"), std::string::npos) << before;
    EXPECT_NE(Join(CheckLevels(data)).find("level 51: is the same as 50"), std::string::npos);
}

}  // namespace
