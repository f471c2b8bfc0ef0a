// Swaps: whether two tokens may trade places, whether the trade stands, and what a move costs.
#include <algorithm>

#include "match3/M3Board.h"

bool M3Board::SwapTokens(int node0, int node1, bool back_swap, bool line_swap) {
    if (!MayMove(node0, node1)) return false;
    if (!line_swap && bSwapInProgress) return false;
    // The pair counts as tried even when it is refused below: a line swap is judged by its last try.
    bBackSwap = back_swap;
    lSwapNode0 = node0;
    lSwapNode1 = node1;
    if (map_config[node0].bCloud || map_config[node1].bCloud || !TradePlaces(node0, node1)) return false;
    bSwapInProgress = true;
    fUnrestTime = 0;
    if (player.lSelectedBonus == M3_BONUS_6) Sound("sound/ui_click.mp3");
    if (pLearnCallback_Swap) pLearnCallback_Swap(node0, node1);
    return true;
}

// A swap that the board makes by itself: nothing is judged or paid when it arrives.
void M3Board::StraySwap(int node0, int node1) {
    if (MayMove(node0, node1)) TradePlaces(node0, node1);
}

bool M3Board::MayMove(int node0, int node1) {
    const auto tutorial = listener.GetTutorial();
    const bool bAwaited = (node0 == tutorial.lTutorialNode0 && node1 == tutorial.lTutorialNode1) ||
                          (node0 == tutorial.lTutorialNode1 && node1 == tutorial.lTutorialNode0);
    if (tutorial.bTutorialControlLock && !bAwaited) return false;
    if (lTurnsNum <= 0 || !IsInside(node0) || !IsInside(node1)) return false;
    lSelectedNode = -1;
    ResetHelp();
    return true;
}

bool M3Board::TradePlaces(int node0, int node1) {
    M3Node &cell0 = map_config[node0], &cell1 = map_config[node1];
    if (!cell0.bUsed || !cell1.bUsed || cell0.mobj || cell1.mobj) return false;
    if (IsHeldInPlace(cell0.token) || IsHeldInPlace(cell1.token)) return false;
    std::swap(cell0.token, cell1.token);
    ++dwMoveCode;
    const auto start = [&](M3Token* token, int from, int to) {
        if (!token) return;
        token->prev_node = from;
        token->node = to;
        token->bSwapMode = true;
        token->bDropMode = token->bJumpAnim = false;  // it turns aside at once
        token->fMoveTime = 0;
        token->move_code = dwMoveCode;
    };
    start(cell0.token, node1, node0);
    start(cell1.token, node0, node1);
    return true;
}

void M3Board::ProcessSwapEnd() {
    if (!bSwapInProgress) return;
    for (const auto& token : TokensList)
        if (token->bSwapMode) return;
    bSwapInProgress = false;
    if (bBackSwap) {
        BookMove(false);
        return;
    }
    const bool bFound = TestCombination(lSwapNode0) || TestCombination(lSwapNode1);
    if (bFound && ProcessCombinations()) bStaticFrame = false;
    if (player.lSelectedBonus == M3_BONUS_6) {
        UseGlove();
        return;
    }
    const bool bFired = FireSwappedBonuses(bFound);
    if (bFound || bFired || IsAlwaysSwap(lSwapNode0) || IsAlwaysSwap(lSwapNode1))
        BookMove(bFound);
    else
        SwapBack();
}

// A swap with the glove stands as it is, fires nothing and costs no turn.
void M3Board::UseGlove() {
    if (!bEditMode) listener.TutorialEvent("event_use_panel_bonus");
    player.lSelectedBonus = -1;
    listener.SelectBonus(-1);
    if (player.BonusNum[M3_BONUS_6] <= 0) return;
    UpdateAchievEventsCounter(AEVENT_HAND);
    SpendBonus(M3_BONUS_6);
}

// The first that fires is enough. Without a match a prism goes first, so that it meets its partner.
bool M3Board::FireSwappedBonuses(bool bFound) {
    const M3Token* token0 = GetToken(lSwapNode0);
    const bool bSecondFirst = !bFound && !(token0 && token0->bPrism);
    const int first = bSecondFirst ? lSwapNode1 : lSwapNode0, second = bSecondFirst ? lSwapNode0 : lSwapNode1;
    return CheckAndUseBonus(first) || CheckAndUseBonus(second);
}

bool M3Board::IsAlwaysSwap(int node) const {
    const M3Token* token = GetToken(node);
    return token && token->bAlwaysSwap;
}

// A swap needs a turn or a second left, so one is lent for the way back. The arrival takes a turn off again;
// on a timed level nothing does.
void M3Board::SwapBack() {
    ++lTurnsNum;
    const bool bReturns = SwapTokens(lSwapNode1, lSwapNode0, true);
    if (bTimeLevel || !bReturns) --lTurnsNum;
}

void M3Board::BookMove(bool bFound) {
    bFirstMove = true;
    if (!bTimeLevel) {
        TakeTurn();
        if (!bBackSwap) ProcessGrassOnTurn();
    }
    lTurnsNum = std::max(lTurnsNum, 0);
    if (bFound && !bEditMode) listener.TutorialEvent("event_swap_combo");
    CountItemDrop();
    listener.SetTurns(lTurnsNum, bTimeLevel);
}

void M3Board::TakeTurn() {
    --lTurnsNum;
    lShufflesOnTurn = 0;
}

// An item falls in every so many moves, until as many have come as a goal on it needs.
void M3Board::CountItemDrop() {
    if (lItemDropTokenID <= 0 || lItemDropRule <= 0) return;
    const auto isServed = [&](int id, int total) {
        return lItemDropTokenID == id && lItemDropCurentNum >= total;
    };
    if (isServed(lLevelTask1TokenID, lLevelDefaultTask1Num)) return;
    if (isServed(lLevelTask2TokenID, lLevelDefaultTask2Num)) return;
    if (++lItemDropCounter < lItemDropRule) return;
    bNeedItemDrop = true;
    lItemDropCounter = 0;
}
