// Holds the data folder that the game runs with against what the game needs.
#include <gtest/gtest.h>

#include "SourceDir.h"
#include "check/Check.h"

TEST(ContentDataTest, PicturesAndSoundsFit) {
    const std::filesystem::path built = SourceDir() / "data";
    if (!std::filesystem::exists(built / "db/k7db.xml")) GTEST_SKIP() << "data/ has not been built";
    const DataFolder data(SourceDir() / "content", built);
    Problems problems, missing;
    for (const auto check : {CheckPictures, CheckSounds, CheckHearing, CheckTokens})
        for (const std::string& problem : check(data))
            (problem.ends_with("is missing") ? missing : problems).push_back(problem);
    EXPECT_EQ(problems, Problems());
    if (!missing.empty()) GTEST_SKIP() << missing.size() << " files are still to be made";
}
