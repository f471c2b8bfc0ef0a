/*
 * Photographs boards that the game itself draws, gives the pictures to the level detector and
 * compares the board it builds with the one in the picture. LevelDetectorTest loads the data, the
 * camera and the token pictures and steps a detector directly. DetectorWindow puts the same
 * pictures into the transport's files and runs the detector's window beside a running board. Cells
 * turns a board into text, so that an expected board can be kept after its camera has gone.
 */
#include "editor/LevelDetector.h"

#include <gtest/gtest.h>

#include "SourceDir.h"
#include "devshots/DevShots.h"
#include "editor/WinM3EditorLevelDetector.h"
#include "match3/TestBoard.h"
#include "match3_view/BoardScreen.h"
#include "platform/GlStage.h"

namespace {

// Token, plate and cover of every cell; holes are shorter.
std::vector<std::string> Cells(const M3Board& board) {
    std::vector<std::string> cells;
    for (const M3Node& cell : board.map_config) {
        // Token 1 on plate 21 without a holder gives "1 21 0 ", since whatever is missing counts
        // as 0.
        std::string& text = cells.emplace_back(cell.bUsed ? "" : "hole");
        if (!cell.bUsed) continue;
        // The holder hangs on the token, so a cell without a token has none to report.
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
        data.emplace(SourceDir() / "content", SourceDir() / "data");
        camera.emplace(*data);
        tokens = TakeTokenPictures(*camera);
    }
    LevelDetector MakeDetector(const Bitmap& picture) const {
        LevelDetector detector;
        for (size_t i = 0; i < tokens.size(); ++i) detector.SetToken(i, PixelsOf(tokens[i]));
        detector.SetLevelImage(PixelsOf(picture));
        return detector;
    }
    // Whether it has built a board
    bool Detect(const Bitmap& picture, M3BoardEditor& board) {
        LevelDetector detector = MakeDetector(picture);
        while (!detector.bDetected) detector.Process();
        return detector.BuildMapDyDetectedData(board);
    }

    // The camera is built on the data, so the data is declared first and, as members go in reverse
    // order, destroyed last.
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
        // Starts at two by two with other contents, so that size and cells can only match if they
        // come from the picture.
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
    // One row of 65 real token pictures, the first five in turn: it must be refused for its shape,
    // not for want of tokens.
    Bitmap wide(65 * BoardCamera::kCell, BoardCamera::kCell);
    for (int column = 0; column < 65; ++column) wide.Copy(tokens[column % 5], column * BoardCamera::kCell, 0);
    EXPECT_FALSE(Detect(wide, test.board));
    EXPECT_EQ(test.Picture(), before);
}

TEST_F(LevelDetectorTest, OlderSearchesFindTokensWithoutAGrid) {
    camera->OpenLevel(1);
    const auto& cells = camera->Board().map_config;
    // Reads the token of each cell without a check, so the level opened here must have one
    // everywhere.
    const int reds =
        int(std::ranges::count_if(cells, [](const M3Node& cell) { return cell.token->id == 1; }));
    // Both start as copies of one detector that hasn't searched yet, so neither search sees what
    // the other found.
    LevelDetector all = MakeDetector(camera->TakePicture()), red = all;
    while (!all.bDetected) all.Detect();
    EXPECT_GE(all.DetectedList.size(), cells.size() * 8 / 10);  // it leaps over some
    // A fixed number of calls, without asking bDetected. The list must then hold exactly the
    // tokens with id 1.
    for (int i = 0; i < 1000; ++i) red.Detect_old();
    EXPECT_EQ(int(red.DetectedList.size()), reds);
}

// The window beside a running board, with pictures from the data folder
class DetectorWindow : public LevelDetectorTest {
protected:
    void Open(const Bitmap& picture, Gpu* gpu = nullptr) {
        screen.emplace(1920, 1080, gpu);
        screen->Open(5);
        // The files must be in place before Run creates the window that asks for them.
        for (const auto& [name, shot] : NameDevShots(tokens, picture))
            screen->machine.transport.files[name] = shot.EncodePng();
    }
    void Run(int frames) {
        // Each call opens a new window and lets go of the previous one, so a second Run starts the
        // detection afresh.
        window = screen->root->NewChild<WinM3EditorLevelDetector>(*screen->map, [this] { ++built; });
        for (int i = 0; i < frames && !window->bFinished; ++i) {
            screen->LoadPictures();
            screen->Step();
        }
    }

    std::optional<BoardScreen> screen;
    std::shared_ptr<WinM3EditorLevelDetector> window;
    int built = 0;
};

TEST_F(DetectorWindow, BuildsTheLevelOnTheRunningBoard) {
    camera->OpenLevel(11);
    const Bitmap picture = camera->TakePicture();
    // Kept as text, because the camera and its board are gone by the time of the comparison.
    const std::vector<std::string> expected = Cells(camera->Board());
    camera.reset();  // only one of them can have the GPU
    GlStage gl(1920, 1080);
    Open(picture, gl.gpu);
    Run(40);
    screen->Draw();
    gl.Save("detector_at_work");
    CloseWin(window);  // any moment will do
    Run(1000);
    screen->Draw();
    gl.Save("detector_done");
    // The first window was closed after at most 40 steps and the second ran to its end, so one
    // build means that the closed one built nothing.
    EXPECT_EQ(built, 1);
    EXPECT_EQ(window->sError, "");
    EXPECT_EQ(Cells(screen->map->board), expected);
    EXPECT_TRUE(screen->Settle());
    screen.reset();  // before the GPU
}

TEST_F(DetectorWindow, NamesAMissingPictureAndEnds) {
    Open(tokens[0]);
    screen->machine.transport.failing.insert("devshots/tokens/token_bomb.png");
    const std::vector<std::string> before = Cells(screen->map->board);
    Run(100);
    EXPECT_TRUE(window->bFinished);
    EXPECT_NE(window->sError.find("devshots/tokens/token_bomb.png"), std::string::npos) << window->sError;
    EXPECT_EQ(built, 0);
    // A search that ends in an error must leave the running board as it was.
    EXPECT_EQ(Cells(screen->map->board), before);
}

}  // namespace
