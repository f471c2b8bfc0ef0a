/*
 * Runs game after game on one board and books the results. The constructor restarts the board and
 * keeps the level as text; ProcessFrame then books a finished game, rebuilds the level from that
 * text and restarts it. With autoplay on, it also lets AutoPlay swap once the board has come to
 * rest.
 */
#include "match3/M3LevelTester.h"

#include <cstdio>

#include "match3/LevelText.h"

M3LevelTester::M3LevelTester(M3Board& board, PlayerState& player) : board(board) {
    board.LevelTestRestart();
    // M3TokenGenerator reads this count: a long row of losses makes it drop its balancing of
    // colours.
    player.lLooseRow = 0;
    sLevelDataString = MakeLevelDataString(board);
    board.bEditModePlayTest = true;
    board.bEditModePlayTestAuto = false;
}

M3LevelTester::~M3LevelTester() {
    board.bEditModePlayTest = board.bLevelComplete = false;
    board.pLearnCallback_Swap = board.pLearnCallback_BuildInput = nullptr;
    RestoreLevel();
}

void M3LevelTester::ProcessFrame() {
    if (board.bLevelComplete) CountGame();
    if (!bAutoplay) return;
    const bool bAtRest = board.bStaticFrame && !board.bSwapInProgress && !board.bJumpAnim;
    // Any motion starts the count again, so a move needs two resting frames in a row. A swap that
    // moves nothing is followed by another try in the next frame.
    lStaticFrameCounter = bAtRest ? lStaticFrameCounter + 1 : 0;
    if (lStaticFrameCounter >= 2) AutoPlay();
}

void M3LevelTester::CountGame() {
    ++lPlays;
    ++(board.bEditModeLevelFailed ? lFails : lWins);
    // lPlays is already raised, so it is at least 1 here.
    fWinRate = double(lWins) / lPlays;
    RestoreLevel();
    board.LevelTestRestart();
    lStaticFrameCounter = 0;
}

void M3LevelTester::RestoreLevel() {
    ItemDesc record;
    // A text that can't be read leaves the board as it is.
    if (ReadLevelText(sLevelDataString, record)) board.SetLevel(board.lLevelID, &record);
}

void M3LevelTester::AutoPlay() {
    if (!board.bStaticFrame) return;
    struct Move {
        int host = -1, neighbour = -1, score = 0;
    };
    Move goal, combination;
    // The first swap is taken whatever its score; on a tie the earlier one stays.
    const auto better = [](Move& best, int host, int neighbour, int score) {
        if (best.host < 0 || score > best.score) best = {host, neighbour, score};
    };
    constexpr int kSides[4][2] = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}};
    for (int host = 0; host < int(board.map_config.size()); ++host) {
        const M3Node& cell = board.map_config[host];
        if (!cell.token || !(cell.token->bPlay || cell.token->bBonus)) continue;
        for (const auto& side : kSides) {
            const int neighbour = board.NodeIndex(cell.node_x + side[0], cell.node_y + side[1]);
            if (neighbour < 0) continue;
            const M3Board::MoveScore score = board.TestSwapNodesComboX(host, neighbour);
            better(goal, host, neighbour, score.targets);
            better(combination, host, neighbour, score.value);
        }
    }
    // One needed target outweighs any match: targets 1 with value 3 beats targets 0 with value 9.
    const Move& move = goal.score > 0 ? goal : combination;
    if (move.host >= 0) board.SwapTokens(move.host, move.neighbour);
}

std::string M3LevelTester::StatsText() const {
    char rate[16];
    // Cut to two places, not rounded: 2 wins in 3 plays give 66, shown as 0.66.
    std::snprintf(rate, sizeof rate, "%g", int(fWinRate * 100) / 100.0);
    return "PLAY: " + std::to_string(lPlays) + " WIN: " + std::to_string(lWins) +
           " FAIL: " + std::to_string(lFails) + " WINRATE: " + rate;
}
