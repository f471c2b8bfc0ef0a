#include "editor/LevelDetector.h"

#include <gtest/gtest.h>

#include "SourceDir.h"
#include "devshots/DevShots.h"
#include "match3/TestBoard.h"

namespace {

// Token, plate and cover of every cell; holes are shorter.
std::vector<std::string> Cells(const M3Board& board) {
    std::vector<std::string> cells;
    for (const M3Node& cell : board.map_config) {
        std::string& text = cells.emplace_back(cell.bUsed ? "" : "hole");
        if (!cell.bUsed) continue;
        const M3Token* holder = cell.token ? cell.token->holder.get() : nullptr;
        for (const M3Token* thing :
             {static_cast<const M3Token*>(cell.token), static_cast<const M3Token*>(cell.plate), holder})
            text += std::to_string(thing ? thing->id : 0) + " ";
    }
    return cells;
}

LevelDetector::Pixels PixelsOf(const Bitmap& picture) {
    return {picture, picture.Width(), picture.Height()};
}

class LevelDetectorTest : public testing::Test {
protected:
    void SetUp() override {
        if (!std::filesystem::exists(SourceDir() / "data/db/k7db.xml")) GTEST_SKIP() << "no data folder";
        data.emplace(SourceDir() / "content", SourceDir() / "data");
        camera.emplace(*data);
        tokens = TakeTokenPictures(*camera);
    }
    // Whether it has built a board
    bool Detect(const Bitmap& picture, M3BoardEditor& board) {
        LevelDetector detector;
        for (size_t i = 0; i < tokens.size(); ++i) detector.SetToken(i, PixelsOf(tokens[i]));
        detector.SetLevelImage(PixelsOf(picture));
        while (!detector.bDetected) detector.Process();
        return detector.BuildMapDyDetectedData(board);
    }

    std::optional<DataFolder> data;
    std::optional<BoardCamera> camera;
    std::vector<Bitmap> tokens;
};

TEST_F(LevelDetectorTest, RebuildsOurOwnLevels) {
    for (const int level : {1, 2, 3, 5, 7, 8, 11, 27}) {
        SCOPED_TRACE(level);
        camera->OpenLevel(level);
        const Bitmap picture = camera->TakePicture();
        picture.SavePng(SourceDir() / ("build/pictures/detector_level_" + std::to_string(level) + ".png"));
        TestBoard rebuilt("1 2\n3 4");
        ASSERT_TRUE(Detect(picture, rebuilt.board));
        EXPECT_EQ(rebuilt.board.map_nodes_x, camera->Board().map_nodes_x);
        EXPECT_EQ(Cells(rebuilt.board), Cells(camera->Board()));
    }
}

TEST_F(LevelDetectorTest, LeavesTheBoardWhenThereIsNone) {
    TestBoard test("1 2\n3 4");
    const std::string before = test.Picture();
    for (const auto& [width, height] : {std::pair(0, 0), std::pair(63, 200), std::pair(300, 200)})
        EXPECT_FALSE(Detect(Bitmap(width, height, 0xFFFF00FF), test.board));
    Bitmap wide(65 * BoardCamera::kCell, BoardCamera::kCell);
    for (int column = 0; column < 65; ++column) wide.Copy(tokens[column % 5], column * BoardCamera::kCell, 0);
    EXPECT_FALSE(Detect(wide, test.board));
    EXPECT_EQ(test.Picture(), before);
}

}  // namespace
