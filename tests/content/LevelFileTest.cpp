// Levels made by hand, in either of their forms.
#include <gtest/gtest.h>

#include "Files.h"
#include "levels/LevelDesign.h"
#include "match3/LevelText.h"
#include "match3/TestBoard.h"

namespace fs = std::filesystem;

TEST(LevelFile, TheEditorsTextIsTakenAsItStands) {
    const fs::path folder = fs::temp_directory_path() / ("level_file_test_" + std::to_string(getpid()));
    fs::create_directories(folder);
    TestBoard test("1 2 . 4\n19 3 2 4\n", {{"plates", "0,20,1,21,"}, {"bars_nodes", "5,1,0,"}});
    const std::string text = MakeLevelDataString(test.board);
    WriteFile(folder / "31.txt", text);
    EXPECT_EQ(FindLevelFile(folder, 31), folder / "31.txt");
    // 3 is only the beginning of 31, so the name must match as a whole number; no match gives an
    // empty path.
    EXPECT_EQ(FindLevelFile(folder, 3), fs::path());

    const ItemDesc record = ReadLevelFile(folder / "31.txt");
    EXPECT_EQ(record.Text("id"), "31");  // it was level 12
    EXPECT_EQ(record.Text("cclass"), "level");
    ASSERT_TRUE(test.board.SetLevel(12, &record));
    // Loading under the old number 12 and writing again must give the same text, so nothing is
    // lost on the way.
    EXPECT_EQ(MakeLevelDataString(test.board), text);

    // Cuts the text in half, right after the first two digits of a number, and after a single
    // character; each must throw instead of giving half a level.
    for (const size_t length : {text.size() / 2, text.find("\"1101") + 3, size_t(1)}) {
        WriteFile(folder / "0032.txt", text.substr(0, length));
        EXPECT_THROW(ReadLevelFile(folder / "0032.txt"), std::runtime_error) << length;
    }
    fs::remove_all(folder);
}
