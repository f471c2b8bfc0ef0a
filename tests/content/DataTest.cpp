// Holds the data folder that the game runs with against what the game needs.
#include <gtest/gtest.h>

#include "SourceDir.h"
#include "check/Check.h"

namespace {

class ContentDataTest : public testing::Test {
protected:
    const std::filesystem::path built = SourceDir() / "data";
};

TEST_F(ContentDataTest, NothingIsMissing) {
    const DataFolder data(SourceDir() / "content", built);
    // Each check returns its problems as text, so comparing with an empty list makes a failure
    // print what is wrong.
    for (const auto check : {CheckPictures, CheckSounds, CheckHearing, CheckFish, CheckTokens})
        EXPECT_EQ(check(data), Problems());
}

TEST_F(ContentDataTest, AFishNeedsItsFilesAndADesignItsFish) {
    DataFolder data(SourceDir() / "content", built);
    // Renaming the file in memory causes two problems at once: the record names a file that
    // doesn't exist, and the neon design is left without its fish.
    for (ItemDesc& record : data.records)
        if (record.Text("file") == "fishes/neon.model") record.Set("file", "fishes/noen.model");
    EXPECT_EQ(CheckFish(data), Problems({"db/k7db.xml: fish 1007: its file \"fishes/noen.model\" is missing",
                                         "fish/neon.txt: without a line in db/fish.tsv nobody can buy it"}));
}

}  // namespace
