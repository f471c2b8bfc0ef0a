// The board's window on the recording GPU: where it stands, what a frame costs, and what the pointer does.
#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

#include "match3_view/BoardScreen.h"
#include "platform/Allocations.h"
#include "platform/Bench.h"

namespace {

class WinM3MapTest : public testing::Test {};

// A level as large as the picture, with ids for tokens and 0 for a hole.
ItemDesc Level(int id, int columns, const std::vector<int>& tokens) {
    ItemDesc level;
    std::string map, list;
    for (const int token : tokens) {
        map += token ? '1' : '0';
        list += std::to_string(token) + ",";
    }
    for (const auto& [key, value] : std::initializer_list<std::pair<const char*, std::string>>{
             {"cclass", "level"},
             {"id", std::to_string(id)},
             {"nodes_x", std::to_string(columns)},
             {"nodes_y", std::to_string(tokens.size() / columns)},
             {"map", map},
             {"tokens", list},
             {"turns", "20"},
             {"task1", "1000"},
             {"task1_id", "1"}})
        level.Set(key, value);
    return level;
}

}  // namespace

TEST_F(WinM3MapTest, StandsInTheMiddleOfWhatThePanelLeavesFree) {
    struct {
        int width, height, level, node_size, x, y;
    } const cases[] = {
        {1920, 1080, 6, 110, 459, 100},  // 11 x 8 cells
        {1024, 768, 6, 76, 167, 80},     // too wide at its full size
        {800, 600, 7, 55, 127, 80},      // 12 x 8
        {200, 1080, 7, 1, 198, 536},     // no room at all
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.width);
        BoardScreen screen(expected.width, expected.height);
        screen.Open(expected.level);
        EXPECT_EQ(screen.map->board.node_size, expected.node_size);
        EXPECT_GE(screen.map->lNodeRefSize, 1);
        EXPECT_EQ(screen.map->x, expected.x);
        EXPECT_EQ(screen.map->y, expected.y);
    }
}

TEST_F(WinM3MapTest, DrawsEveryLevelInAFewDrawsAndAllTokensInOne) {
    BoardScreen screen;
    for (const ItemDesc& record : screen.host.records) {
        if (record.Text("cclass") != "level") continue;
        SCOPED_TRACE(record.Text("id"));
        screen.Open(record.Int("id"));
        screen.Draw();
        const auto& draws = screen.machine.stage.gpu.draws;
        const int windows = 2;  // the ground behind and the panel
        EXPECT_LE(int(draws.size()) - windows, 12);
        const GpuTexture atlas = screen.geo.LoadTexture(screen.geo.sM3TilesTexture)->HWTexture;
        EXPECT_EQ(std::ranges::count_if(draws, [&](const auto& draw) { return draw.textures[0] == atlas; }),
                  1);
    }
}

// An editor can make boards that need more quads than one draw reaches.
TEST_F(WinM3MapTest, DrawsTheWholeOfALargeBoard) {
    BoardScreen screen;
    std::vector<int> tokens;
    for (int node = 0; node < 40 * 40; ++node) tokens.push_back(1 + (node + node / 40) % 3);
    screen.host.records.push_back(Level(9001, 40, tokens));
    screen.Open(9001);
    screen.Draw();
    const GpuTexture atlas = screen.geo.LoadTexture(screen.geo.sM3TilesTexture)->HWTexture;
    int quads = 0;
    for (const auto& draw : screen.machine.stage.gpu.draws) {
        if (draw.textures[0] != atlas) continue;
        quads += draw.triangles / 2;
        for (const GpuVertexBuffer stream : draw.streams) EXPECT_TRUE(stream);
    }
    EXPECT_EQ(quads, 2 * 40 * 40);  // each with its shadow
}

TEST_F(WinM3MapTest, TheBorderRunsAroundEveryCorner) {
    BoardScreen screen;
    screen.host.records.push_back(Level(9001, 1, {1}));
    screen.host.records.push_back(Level(9002, 2, {1, 2, 3, 0}));
    for (const auto& [level, quads] : {std::pair(9001, 1 + 12), std::pair(9002, 3 + 20)}) {
        screen.Open(level);
        screen.Draw();
        EXPECT_EQ(screen.machine.stage.gpu.draws[1].triangles, 2 * quads);  // right after the ground behind
    }
}

TEST_F(WinM3MapTest, ADragSwapsAndAFrozenBoardWaitsUnseen) {
    BoardScreen screen;
    screen.Open(1);
    const auto [from, to] = screen.FindMove();
    const int turns = screen.map->board.lTurnsNum;
    screen.Drag(from, to);
    EXPECT_TRUE(screen.map->board.bSwapInProgress);

    screen.map->Freeze(true);
    screen.Run(1);
    EXPECT_TRUE(screen.map->board.bSwapInProgress);
    screen.Draw();
    EXPECT_EQ(screen.machine.stage.gpu.draws.size(), 2u);

    screen.map->Freeze(false);
    EXPECT_TRUE(screen.Settle());
    EXPECT_EQ(screen.map->board.lTurnsNum, turns - 1);
}

TEST_F(WinM3MapTest, AFlickSwapsAndSelectsNothing) {
    BoardScreen screen;
    screen.Open(1);
    const auto [from, to] = screen.FindMove();
    screen.Drag(from, to);
    const WinG::Point end = screen.Centre(to);
    screen.map->ProcessClick(int(end.x), int(end.y));
    EXPECT_TRUE(screen.map->board.bSwapInProgress);
    EXPECT_EQ(screen.map->board.lSelectedNode, -1);

    screen.Settle();
    screen.Tap(to);
    EXPECT_EQ(screen.map->board.lSelectedNode, to);
}

// Down a column of eight empty cells, ever faster: no frame may lag behind the one before.
TEST_F(WinM3MapTest, FallsAreSmoothAndLastAsLongAtEveryFrameRate) {
    for (const int rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        BoardScreen screen;
        screen.host.records.push_back(Level(9001, 1, {1, 2, 1, 2, 1, 2, 1, 2, 1}));
        screen.Open(9001);
        screen.Settle();
        screen.geo.fDeltaTime = 1. / rate;
        M3Board& board = screen.map->board;
        for (int node = 1; node < 9; ++node) board.DeleteToken(node, true);
        const M3Token& token = *board.GetToken(0);

        int frames = 0;
        double y = 0, way = 0;
        for (bool bFalls = true; bFalls; ++frames) {
            screen.Step();
            const double moved = token.vPos.y - std::exchange(y, token.vPos.y);
            bFalls = token.node < 8 || token.bDropMode;
            if (bFalls) {
                EXPECT_GT(moved, 0.8 * way) << frames;
            }
            way = moved;
        }
        EXPECT_NEAR(double(frames) / rate, 0.42, 0.02);
    }
}

// Nothing moves, so each frame counts as one, however long it took.
TEST_F(WinM3MapTest, WhatGoesByFramesCountsWholeOnes) {
    BoardScreen screen;
    screen.Open(1);
    screen.Settle();
    M3Board& board = screen.map->board;
    const int before = board.lStaticFramesNum;
    screen.Step();
    EXPECT_EQ(board.lStaticFramesNum, before + 1);
    board.bTimeLevel = board.bFirstMove = true;
    screen.geo.fDeltaTime = 5;
    const int seconds = board.lTurnsNum;
    screen.Step();
    EXPECT_EQ(board.lTurnsNum, seconds - 1);
}

TEST_F(WinM3MapTest, AWonBoardHandsItselfOverAndMayBeClosedAtOnce) {
    BoardScreen screen;
    screen.Open(1);
    std::string command;
    screen.map->pOnButtonClick = [&](WinG* win) {
        EXPECT_EQ(win, screen.map.get());
        command = win->sCommand;
        CloseWin(screen.map);
    };
    M3Board& board = screen.map->board;
    board.lLevelTask1Num = board.lLevelDefaultTask1Num;
    board.TestLevelComplete();
    EXPECT_TRUE(screen.RunUntil([&] { return !screen.map; }));
    EXPECT_EQ(command, "open_level_result");
    screen.Step();
    screen.Draw();
}

TEST_F(WinM3MapTest, LooksTheSameAfterALostContext) {
    BoardScreen screen;
    screen.Open(12);
    screen.Draw();
    const size_t draws = screen.machine.stage.gpu.draws.size();
    screen.machine.stage.gpu.LoseObjects();
    screen.geo.onContext3DCreate(screen.machine.stage.gpu);
    for (int i = 0; i < 60; ++i) screen.Draw();
    EXPECT_FALSE(screen.geo.bTextureRestoreMode);
    EXPECT_EQ(screen.machine.stage.gpu.draws.size(), draws);
}

TEST_F(WinM3MapTest, AFrameAtRestAllocatesNothing) {
    if (!CountsAllocations()) GTEST_SKIP();
    BoardScreen screen;
    screen.Open(12);
    screen.Settle();
    screen.Draw();
    screen.Draw();
    screen.machine.stage.gpu.Reset();
    const auto frame = [&] {
        screen.map->ProcessFrame();
        screen.map->Render();
    };
    EXPECT_EQ(AllocationsIn(frame), 0);
}

TEST(Bench, BoardWindowFrame) {
    if (!IsMeasuring()) GTEST_SKIP();
    BoardScreen screen;
    screen.Open(41);
    const double frame = MedianMilliseconds(1000, [&] {
        screen.machine.stage.gpu.Reset();
        screen.map->ProcessFrame();
        screen.map->Render();
    });
    EXPECT_FALSE(screen.machine.stage.gpu.draws.empty());
    Report("frame of the board's window, without the GPU", frame, "ms", "below 0.5");
}
