// Tests the level on a board: plays it over and over, by an automatic player or by somebody's hand, and
// counts how the games end. The board's owner runs the frames.
#pragma once

#include <cstdint>
#include <string>

#include "match3/M3Board.h"

class M3LevelTester {
public:
    // The board as it stands is the first game; every later one begins from the level's text. Games run as
    // for a player who hasn't lost before.
    M3LevelTester(M3Board& board, PlayerState& player);
    ~M3LevelTester();  // puts the level back as it was

    void ProcessFrame();  // after each frame of the board

    // One move: the swap that clears most of what the goals need, else the biggest match. It looks only at
    // tokens and may choose a swap that the board refuses, or takes back: without a better one, for ever.
    void AutoPlay();
    bool bAutoplay = false;

    // Since the test began
    int32_t lPlays = 0, lWins = 0, lFails = 0;
    double fWinRate = 0;
    std::string StatsText() const;

private:
    void CountGame();
    void RestoreLevel();

    M3Board& board;
    std::string sLevelDataString;
    int32_t lStaticFrameCounter = 0;
};
