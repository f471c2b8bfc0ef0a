// The player's hand on the board: drags, taps, double taps and thrown tools.
#include "match3/M3Board.h"

// Turns presses, drags and taps into swaps, fired bonuses and thrown tools. Press remembers a
// node, and DragTo uses it up on the first other node it gets; Tap forgets it and works with
// lSelectedNode and lClickNode instead. Both ways ask TestNodesSwapBar before they call
// SwapTokens. A tap on the board has one outcome, tried in the order brush, bonus by double tap,
// chosen tool, selection.
void M3Board::Press(int node) {
    if (bLevelComplete) return;
    lMoveHostNode = IsInside(node) ? node : -1;
    if (!bEditMode) listener.TutorialEvent("event_map_action");
}

void M3Board::DragTo(int node) {
    if (bLevelComplete || lMoveHostNode < 0 || node == lMoveHostNode) return;
    const int host = lMoveHostNode;
    lMoveHostNode = -1;  // one try for each press
    if (!TestNodesSwapBar(host, node)) return;
    // The callback gets the pair before the neighbour test, so it also hears of drags that swap
    // nothing.
    if (pLearnCallback_BuildInput) pLearnCallback_BuildInput(host, node);
    if (AreNeighbours(host, node)) SwapTokens(host, node);
}

void M3Board::Tap(int node, bool bNearLeftEdge) {
    if (bFrozen || bLevelComplete) return;
    // Zero means that no time has passed since the last tap was noted, and doesn't count as a
    // double tap.
    const bool bDoubleTap = fTimeFromClick > 0 && fTimeFromClick <= fDoubleClickTime;
    fTimeFromClick = 0;
    lMoveHostNode = -1;
    if (!IsInside(node)) {
        lSelectedNode = lClickNode = -1;
        return;
    }
    // Must be worked out before lClickNode takes the new node, or each quick second tap would seem
    // to hit the same place.
    const bool bBonusTap = bDoubleTap && node == lClickNode;
    lClickNode = node;

    if (ApplyBrush(node, bNearLeftEdge)) return;
    if (bBonusTap && (lTurnsNum > 0 || bEditMode)) {
        Select(node == lSelectedNode ? -1 : node);
        TapBonus(node);
    } else if (player.lSelectedBonus >= 0 && player.lSelectedBonus != M3_BONUS_6) {
        ThrowTool(node);
    } else if (node == lSelectedNode) {
        Select(-1);
    } else if (IsInside(lSelectedNode) && AreNeighbours(node, lSelectedNode)) {
        // Copied first, since Select(-1) wipes lSelectedNode.
        const int selected = lSelectedNode;
        Select(-1);
        if (TestNodesSwapBar(node, selected)) SwapTokens(node, selected);
    } else {
        Select(node);
    }
}

void M3Board::Select(int node) {
    lSelectedNode = node >= 0 && map_config[node].bUsed ? node : -1;
}

// Fires a bonus without a swap. It costs a turn like a move, but only when this tap has set it off.
void M3Board::TapBonus(int node) {
    M3Token* token = GetToken(node);
    if (!token || !token->bBonus || token->bPrism || IsHeldDown(*token) || map_config[node].bCloud) return;
    const auto tutorial = listener.GetTutorial();
    // While the tutorial holds the controls, a tap passes only if both of its nodes name this one.
    if (tutorial.bTutorialControlLock && (tutorial.lTutorialNode0 != node || tutorial.lTutorialNode1 != node))
        return;

    const int id = token->id;
    const bool bWasCollapsing = token->bCollapseMode;
    CollapseToken(node);
    // The state from before the call is needed here: a bonus that was already collapsing must not
    // cost a second turn.
    const bool bSetOff = !bWasCollapsing && (token->bCollapseMode || token->id != id);
    if (!bSetOff) return;
    fUnrestTime = 0;
    if (lTurnsNum != 0) {
        bFirstMove = true;
        if (!bTimeLevel) {
            lSelectedNode = -1;
            TakeTurn();
            ProcessGrassOnTurn();
            CountItemDrop();
        }
    }
    listener.SetTurns(lTurnsNum, bTimeLevel);
}

// Nothing there would feel a harpoon: a kraken, a squid, a chest or prism without a cover.
bool M3Board::IsHarpoonProof(int node) const {
    if (map_config[node].mobj) return !map_config[node].plate;
    const M3Token* token = GetToken(node);
    return token && (token->bNoCollapse || ((token->bCollectable || token->bPrism) && !token->holder));
}

void M3Board::ThrowTool(int node) {
    const int code = player.lSelectedBonus;
    if (code == M3_BONUS_1 && IsHarpoonProof(node)) {  // the harpoon is kept
        lSelectedNode = -1;
        return;
    }
    // Other codes put nothing in flight, but the choice is still cleared below.
    if (code == M3_BONUS_1 || code == M3_BONUS_2)
        ToolsInFlight.push_back(
            {.number = ++last_flight, .bonus_code = code, .node = node, .fTime = 0, .bHit = false});
    if (!bEditMode) listener.TutorialEvent("event_use_panel_bonus");
    player.lSelectedBonus = -1;
    listener.SelectBonus(-1);
}
