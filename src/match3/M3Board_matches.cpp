// Matches: runs of three and more of a kind, the bonus that a bigger one leaves, and the damage that cleared
// tokens do beside them.
#include <algorithm>

#include "match3/M3Board.h"

// The scan counts only what can be cleared now.
int M3Board::CountRun(const M3Token& token, int dx, int dy) const {
    // The token that the walk starts from isn't included, so a run of three gives 2 in total.
    int count = 0;
    WalkRun(token, dx, dy, [&](const M3Token& mate) {
        if (mate.bBlocker || mate.bBonus || mate.bCollectable) return false;
        if (mate.bEmitModeTarget) return true;  // stepped over
        if (mate.bDelete || mate.bDropMode || mate.bCollapseMode) return false;
        if (mate.holder && mate.holder->bBlockerCollapse) return false;
        ++count;
        return true;
    });
    return count;
}

bool M3Board::ProcessCombinations() {
    ComboTokensList.clear();
    // All tokens are measured before any is marked, because a token marked for deletion no longer
    // counts as a mate and would shorten the runs of the others.
    for (const auto& token : TokensList) {
        MeasureCombo(*token);
        if (token->combo_val) ComboTokensList.push_back(token.get());
    }
    if (ComboTokensList.empty()) return false;

    // The best token comes first and marks its mates, which the loop below then skips. A row of
    // five thus leaves one bonus and not five.
    std::sort(ComboTokensList.begin(), ComboTokensList.end(),
              [](const M3Token* a, const M3Token* b) { return M3Token::SortOrderDes(*a, *b) < 0; });
    for (M3Token* token : ComboTokensList) {
        if (token->bDelete || token->bEmitModeTarget) continue;
        token->bDelete = true;
        // Groups of three need no marking of mates here: each token has its own combo_val and
        // marks itself.
        if (token->combo_val >= 4) MakeComboBonus(*token);
    }

    bool bCleared = false;
    // Goes by index and reads the size anew on each round, so the loop stays valid if the list
    // grows during a collapse.
    for (size_t i = 0; i < TokensList.size(); ++i) {
        M3Token& token = *TokensList[i];
        if (!token.bDelete) continue;
        CollapseToken(token.node);
        token.bDelete = false;
        bCleared = true;
    }
    if (bCleared) listener.TutorialEvent("event_combo");
    return bCleared;
}

void M3Board::MeasureCombo(M3Token& token) const {
    token.combo_val = token.combo_val_x = token.combo_val_y = 0;
    if (token.bBlocker || token.bCollectable || token.bDelete || token.bDropMode || token.bCollapseMode ||
        token.bEmitModeTarget || token.bEmitMode || (token.holder && token.holder->bBlockerCollapse))
        return;
    const int x = CountRun(token, -1, 0) + CountRun(token, 1, 0);
    const int y = CountRun(token, 0, -1) + CountRun(token, 0, 1);
    // A direction counts only with two mates or more. Two across and two down give 2 + 2 + 1 = 5;
    // one across and three down give 0 + 3 + 1 = 4.
    token.combo_val_x = x >= 2 ? x : 0;
    token.combo_val_y = y >= 2 ? y : 0;
    if (x >= 2 || y >= 2) token.combo_val = token.combo_val_x + token.combo_val_y + 1;
}

// The best placed token of a group of four or more leaves a bonus; the others just go.
void M3Board::MakeComboBonus(M3Token& token) {
    constexpr int kBonusesNum = 4;
    // Turns the size of the group into an index: 4 gives 0, 5 gives 1, and 7 or more gives 3, the
    // last entry.
    const int size = std::min(token.combo_val - 4, kBonusesNum - 1);
    const int own[kBonusesNum] = {token.combo_4, token.combo_5, token.combo_6, token.combo_7};
    token.bMakeBonusOnDelete = true;
    // The token's own bonus for this size goes first; without one, the ids from TOKEN_BOMB upward
    // are used in order of size.
    token.lBonusCode = own[size] > 0 ? own[size] : TOKEN_BOMB + size;
    Sound("sound/token_group.mp3", 0.5);
    MarkComboTokens(token);
}

void M3Board::MarkComboTokens(const M3Token& token) {
    const auto mark = [](M3Token& mate) {
        if (mate.bBlocker || mate.bBonus || mate.bCollectable) return false;
        if (mate.holder && mate.holder->bBlockerCollapse) return false;
        mate.bDelete = true;
        return true;
    };
    // Only directions that made a run are walked, so a single mate to the side of a column stays
    // on the board.
    if (token.combo_val_x) WalkRun(token, -1, 0, mark), WalkRun(token, 1, 0, mark);
    if (token.combo_val_y) WalkRun(token, 0, -1, mark), WalkRun(token, 0, 1, mark);
}

// A cleared token hits the clouds and blockers beside it. Blasts reach them by themselves.
void M3Board::ProcessBlockers(int node) {
    const M3Token* cleared = GetToken(node);
    // The token must still be linked to its cell when this is called, or its neighbours feel
    // nothing.
    if (!cleared || cleared->bCollapseByBlast || cleared->bCollectable) return;
    constexpr int kSides[4][2] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    for (const auto& side : kSides) {
        const int beside = NodeIndex(map_config[node].node_x + side[0], map_config[node].node_y + side[1]);
        if (beside < 0) continue;
        CollapseCloud(beside);
        const M3Token* token = map_config[beside].token;
        if (!token) continue;
        // An ordinary token is hit only through a cover that breaks, while a blocker is hit
        // directly.
        const bool bBreakingCover = token->holder && token->holder->bBlockerCollapse;
        // A collectable under a cover that doesn't break is left alone, and so is grass under any
        // cover.
        const bool bSpared =
            (token->bCollectable && token->holder && !bBreakingCover) || (token->bGrass && token->holder);
        if ((token->bBlocker || bBreakingCover) && !bSpared) CollapseToken(beside);
    }
}
