// Plays levels with the pointer on the real GPU and writes what the player sees into build/pictures/.
#include <gtest/gtest.h>

#include "match3_view/BoardScreen.h"
#include "platform/GlStage.h"

namespace {

class BoardPictures : public testing::Test {
protected:
    void SetUp() override {
        if (!TestBoardHost::HasData()) GTEST_SKIP() << "no data folder: build it with ./test";
    }
    void Open(int level, int width = 1920, int height = 1080, bool bWave = false) {
        screen.reset();
        gl = std::make_unique<GlStage>(width, height);
        screen = std::make_unique<BoardScreen>(width, height, gl->gpu);
        screen->Open(level, bWave);
    }
    void Save(const std::string& name) {
        screen->Draw();
        const auto folder = std::filesystem::path(SOURCE_DIR) / "build/pictures";
        std::filesystem::create_directories(folder);
        EXPECT_TRUE(gl->gpu->ReadBackBuffer().SavePng(folder / ("board_" + name + ".png")));
    }

    std::unique_ptr<GlStage> gl;
    std::unique_ptr<BoardScreen> screen;
};

}  // namespace

TEST_F(BoardPictures, ALevelFromItsOpeningToTheWin) {
    Open(1, 1920, 1080, true);
    for (const char* name : {"wave_1", "wave_2", "wave_3"}) {
        screen->Run(0.6);
        Save(name);
    }
    screen->Run(1.5);
    Save("rest");

    M3Board& board = screen->map->board;
    const auto [from, to] = screen->FindMove();
    ASSERT_GE(from, 0);
    screen->Drag(from, to);
    screen->Run(0.1);
    Save("swap");
    screen->Run(0.25);
    Save("match");
    screen->Run(0.1);
    Save("match_late");
    screen->RunUntil([&] {
        return std::ranges::any_of(board.TokensList, [](const auto& token) { return token->bDropMode; });
    });
    screen->Run(0.1);
    Save("fall");
    EXPECT_TRUE(screen->Settle());

    board.lLevelTask1Num = board.lLevelDefaultTask1Num;
    board.TestLevelComplete();
    EXPECT_TRUE(screen->RunUntil([&] { return board.lLevelState == M3Board::STATE_LEVEL_COMPLETE_ANIM; }));
    screen->Run(0.3);
    Save("win_1");
    screen->Run(0.7);
    Save("win_2");
    screen->Run(2.2);
    Save("closing");
}

TEST_F(BoardPictures, Tools) {
    Open(5);
    screen->Put(40, 10);
    screen->Run(0.2);
    screen->Tap(40);
    screen->Run(0.1);
    screen->Tap(40);
    screen->Run(0.5);
    Save("blast_1");
    screen->Run(0.2);
    Save("blast_2");
    EXPECT_TRUE(screen->Settle());

    screen->Put(31, 12);
    screen->Drag(31, 32);
    screen->Run(0.65);
    Save("prism_1");
    screen->Run(0.6);
    Save("prism_2");
    screen->Run(0.7);
    Save("prism_3");
    EXPECT_TRUE(screen->Settle());

    screen->Put(31, 67);
    screen->Tap(31);
    screen->Run(0.1);
    screen->Tap(31);
    screen->Run(0.8);
    Save("line");
    EXPECT_TRUE(screen->Settle());

    screen->geo.BonusNum.fill(5);
    for (const int code : {M3_BONUS_1, M3_BONUS_2}) {
        screen->geo.lSelectedBonus = code;
        screen->Tap(41);
        screen->Run(0.1);
        Save("tool_" + std::to_string(code) + "_flies");
        screen->Run(0.3);
        Save("tool_" + std::to_string(code) + "_hits");
        EXPECT_TRUE(screen->Settle());
    }
}

TEST_F(BoardPictures, EveryLevelAtRest) {
    for (const ItemDesc& record : TestBoardHost().records) {
        if (record.Text("cclass") != "level") continue;
        Open(record.Int("id"));
        screen->Run(0.5);
        Save("level_" + record.Text("id"));
    }
}

TEST_F(BoardPictures, OddScreens) {
    const int sizes[][2] = {{1024, 600}, {2400, 1080}, {800, 600}};
    for (const auto& [width, height] : sizes) {
        Open(7, width, height);
        Save("screen_" + std::to_string(width) + "x" + std::to_string(height));
    }
}
