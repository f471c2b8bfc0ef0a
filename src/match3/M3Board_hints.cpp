// Hints for a player who hesitates, and the shuffle of a board without a move.
#include <algorithm>

#include "match3/M3Board.h"

// Points a hesitating player to a move and mixes up a board that has none. ProcessHelp adds up
// idle time and, once fHelpTimeMax is reached, shows the pair named by the tutorial or lets
// FindHelp search; when the search fails, Shuffle takes over. LevelTestFindMove goes the same way
// without the wait. The result is left in lHelpNode0, lHelpNode1 and bHelpInProgress, and that
// flag keeps ProcessHelp from searching again while a hint is showing.
void M3Board::ResetHelp() {
    fHelpTime = 0;
    bHelpInProgress = false;
    bShuffleInProgress = false;
}

void M3Board::ProcessHelp(double dt) {
    fHelpTime += dt;
    // Below the limit the flag is dropped on each call, so setting the timer back to zero is
    // enough to end a running hint.
    if (fHelpTime < fHelpTimeMax) bHelpInProgress = false;
    if (fHelpTime < fHelpTimeMax || bHelpInProgress) return;

    const auto tutorial = listener.GetTutorial();
    if (tutorial.bTutorialControlLock && tutorial.lTutorialNode0 >= 0 && tutorial.lTutorialNode1 >= 0)
        ShowHelp(tutorial.lTutorialNode0, tutorial.lTutorialNode1);
    else if (!FindHelp())
        Shuffle();
}

void M3Board::LevelTestFindMove() {
    bHelpInProgress = false;
    if (!FindHelp(true)) Shuffle();
}

// A swap that makes a match, else a bonus to fire. The level tester also takes one under a cloud.
bool M3Board::FindHelp(bool bUnderClouds) {
    const auto isFree = [](const M3Token& token) {
        return !token.bDelete && !token.bCollapseMode && !token.bDropMode && !token.bEmitMode &&
               !token.bSwapMode && !IsHeldDown(token);
    };
    for (const auto& token : TokensList) {
        // ShowHelp is given lHelpNode0 and lHelpNode1 next, so they must hold the pair once this
        // test has succeeded.
        if (!isFree(*token) || !TestNodeForSwapCombo(token->node)) continue;
        ShowHelp(lHelpNode0, lHelpNode1);
        return true;
    }
    for (const auto& token : TokensList) {
        if (!isFree(*token) || !token->bBonus) continue;
        if (map_config[token->node].bCloud && !bUnderClouds) continue;
        if (token->bPrism && !HasPrismPartner(token->node)) continue;
        // The same node twice stands for a tap instead of a swap; TapBonus checks the tutorial
        // nodes in the same form.
        lHelpNode0 = lHelpNode1 = token->node;
        bHelpInProgress = true;
        TokenToTop(token->node);
        return true;
    }
    return false;
}

void M3Board::ShowHelp(int node0, int node1) {
    if (!IsInside(node0) || !IsInside(node1)) return;
    const M3Node &to = map_config[node0], &from = map_config[node1];
    lHelpNode0 = node0;
    lHelpNode1 = node1;
    // The offset leads from node1 to node0: with node0 in column 3 and node1 in column 4 it is -1
    // in x.
    fHelpAnimDeltaX = to.node_x - from.node_x;
    fHelpAnimDeltaY = to.node_y - from.node_y;
    bHelpInProgress = true;
    TokenToTop(node1);
}

// Drawn last, so over its neighbours.
void M3Board::TokenToTop(int node) {
    for (const auto& token : TokensList) {
        if (token->node != node) continue;
        TokenListTop(token.get());
        return;
    }
}

// Up to four pairs trade places. When that hasn't helped five times, empty cells get tokens.
void M3Board::Shuffle() {
    constexpr int kShufflesBeforeFix = 5, kPairs = 4, kPicks = 1000;
    if (TokensList.empty()) return;
    bShuffleInProgress = true;
    LetMove();
    // Calls one to five swap pairs; the sixth makes the counter 6, resets it and fills cells
    // instead.
    if (++lShufflesOnTurn > kShufflesBeforeFix) {
        lShufflesOnTurn = 0;
        CycleShuffleFix();
        return;
    }
    std::array<M3Token*, kPairs * 2> chosen{};
    int count = 0;
    // The picks are limited because a board may hold fewer than eight suitable tokens, and the
    // loop would then never end.
    for (int pick = 0; pick < kPicks && count < int(chosen.size()); ++pick) {
        M3Token* token = TokensList[random.Below(int(TokensList.size()))].get();
        if (token->bBlocker || token->bCollectable || token->bBonus || token->holder) continue;
        if (std::find(chosen.begin(), chosen.end(), token) != chosen.end()) continue;
        chosen[count++] = token;
        if (count % 2 == 0) ShuffleTokens(chosen[count - 2]->node, token->node);
    }
}

void M3Board::ShuffleTokens(int node0, int node1) {
    if (!map_config[node0].token || !map_config[node1].token) return;
    TestSwap(node0, node1);
    StartGlide(*map_config[node0].token, node1);
    StartGlide(*map_config[node1].token, node0);
}

void M3Board::CycleShuffleFix() {
    for (size_t i = 0; i < map_config.size(); ++i)
        if (map_config[i].IsFillable()) MakeToken(generator.GetRandomToken(), int(i));
}
