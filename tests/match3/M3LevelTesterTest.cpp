#include "match3/M3LevelTester.h"

#include <gtest/gtest.h>

#include "match3/TestBoard.h"
#include "platform/Bench.h"

namespace {

// Colours as they may lie in a level: big enough that the games of a test never run out of moves.
std::string DrawColours(int columns, int rows) {
    Random random(7);
    std::string picture;
    for (int i = 0; i < columns * rows; ++i)
        picture += std::to_string(1 + random.Below(4)) + ((i + 1) % columns ? " " : "\n");
    return picture;
}

// What the automatic player chose, as two cells.
std::pair<int, int> ChosenMove(TestBoard& test) {
    M3LevelTester tester(test.board, test.player);
    std::pair<int, int> move(-1, -1);
    test.board.pLearnCallback_Swap = [&](int host, int neighbour) { move = {host, neighbour}; };
    test.Settle();
    tester.AutoPlay();
    return move;
}

// False when that takes too long.
bool PlayGame(M3Board& board, M3LevelTester& tester) {
    constexpr double kFrame = 0.1;  // a cell of a fall takes one
    constexpr int kFramesMax = 10000;
    const int plays = tester.lPlays;
    for (int frame = 0; frame < kFramesMax && tester.lPlays == plays; ++frame) {
        board.Tick(kFrame);
        tester.ProcessFrame();
    }
    return tester.lPlays > plays;
}

TEST(M3LevelTester, CountsGamesAndBeginsEachFromTheSameLevel) {
    TestBoard test(
        DrawColours(8, 8),
        {{"turns", "3"}, {"task1", "16"}, {"task1_id", "1"}, {"play_tokens", "4"}, {"coins", "70"}});
    const std::string before = test.Picture();
    const int coins = test.player.lCoinsNum, level = test.player.lCurrentLevel;
    {
        M3LevelTester tester(test.board, test.player);
        EXPECT_EQ(tester.StatsText(), "PLAY: 0 WIN: 0 FAIL: 0 WINRATE: 0");
        tester.bAutoplay = true;
        for (int i = 0; i < 20; ++i) ASSERT_TRUE(PlayGame(test.board, tester));
        EXPECT_EQ(tester.lPlays, 20);
        EXPECT_EQ(tester.lWins + tester.lFails, 20);
        EXPECT_GT(tester.lFails, 0);
        // Won test games pay, and raise the player's level.
        EXPECT_EQ(test.player.lCoinsNum, coins + tester.lWins * 70);
        EXPECT_EQ(test.player.lCurrentLevel, level + tester.lWins);
        EXPECT_EQ(test.Picture(), before);
    }
    EXPECT_FALSE(test.board.bEditModePlayTest);
    EXPECT_EQ(test.Picture(), before);
}

TEST(M3LevelTester, AWonGameLeavesNothingToTheNextOne) {
    // The crab walks after each turn. The first turn wins, so in the next game it has to stand still.
    TestBoard test("2 3 1 4\n1 1 2 5\n3 4 5 33\n", {{"task1", "3"}, {"task1_id", "1"}});
    M3LevelTester tester(test.board, test.player);
    ASSERT_TRUE(test.board.SwapTokens(2, 6));
    while (tester.lWins == 0) {
        test.board.Tick(TestBoard::kStep);
        tester.ProcessFrame();
    }
    ASSERT_TRUE(test.Settle());
    EXPECT_EQ(test.Id(11), 33);
}

TEST(M3LevelTester, TheFirstGameHasTheGoalsThatTheEditorHasSet) {
    TestBoard test("2 3 1 4\n1 1 2 5\n3 4 5 3\n",
                   {{"task1", "3"}, {"task1_id", "20"}, {"plates", "4,20,5,20,6,20,"}});
    test.board.lLevelTask1TokenID = 1;  // no longer the plates
    test.board.lLevelDefaultTask1Num = 9;
    M3LevelTester tester(test.board, test.player);
    ASSERT_TRUE(test.board.SwapTokens(2, 6));
    test.Run(0.5);
    EXPECT_EQ(test.board.lLevelTask1Num, 3);
}

TEST(M3LevelTester, WinRateIsCutNotRounded) {
    TestBoard test(DrawColours(8, 8));
    M3LevelTester tester(test.board, test.player);
    for (const bool isLost : {false, true, false}) {
        test.board.bLevelComplete = true;
        test.board.bEditModeLevelFailed = isLost;
        tester.ProcessFrame();
    }
    EXPECT_EQ(tester.StatsText(), "PLAY: 3 WIN: 2 FAIL: 1 WINRATE: 0.66");
}

TEST(M3LevelTester, AGoalGoesBeforeTheBiggestMatch) {
    // Three reds above, four greens below.
    const char* board =
        "1 5 1 3 4 5\n"
        "4 1 3 5 5 3\n"
        "2 2 5 2 3 4\n"
        "5 3 2 4 5 3\n";
    TestBoard red(board, {{"task1_id", "1"}});
    EXPECT_EQ(ChosenMove(red), std::pair(7, 1));
    TestBoard none(board, {{"task1_id", "19"}});
    EXPECT_EQ(ChosenMove(none), std::pair(20, 14));
}

}  // namespace

TEST(Bench, LevelTesterGames) {
    if (!IsMeasuring()) GTEST_SKIP();

    TestBoard test(DrawColours(9, 9), {{"turns", "30"}, {"task1", "60"}, {"task1_id", "1"}});
    M3LevelTester tester(test.board, test.player);
    tester.bAutoplay = true;
    const Stopwatch time;
    int unfinished = 0;
    while (time.Seconds() < 1) unfinished += !PlayGame(test.board, tester);
    Report("games of the automatic player", tester.lPlays / time.Seconds(), "a second", "above 100");
    EXPECT_EQ(unfinished, 0);
}
