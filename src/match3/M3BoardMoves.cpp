/*
 * Finds out what a swap or a blast would bring by trying it on the real cells and putting them
 * back. A trial runs through CanTrySwap, TestSwap, a look at the runs or the disc, and a second
 * TestSwap; a return between the two swaps would leave the board changed. RunLength measures the
 * runs for the quick yes or no as well as for the scores. The scoring of swaps reuses ScoreNodes,
 * so its cells hold only until the next call.
 */
#include "match3/M3BoardMoves.h"

M3BoardMoves::MoveScore M3BoardMoves::TestSwapNodesComboX(int node0, int node1) {
    MoveScore score;
    if (!CanTrySwap(node0, node1)) return score;
    TestSwap(node0, node1);
    // After the trial swap the token from node0 stands on node1, so its group or blast is measured
    // there.
    score.value = map_config[node1].token->bBonus ? GetBonusAreaNodes(node1, ScoreNodes)
                                                  : GetCombinationNodes(node1, ScoreNodes);
    // Counted before the swap is undone, since the list holds node1 and must find the moved token
    // on it. A blast can cover cells without a token, for which IsNeeded says false.
    for (const int node : ScoreNodes) score.targets += IsNeeded(map_config[node].token);
    TestSwap(node0, node1);
    return score;
}

// The runs through a cell. Their value is one less than in a match for a single run: the players of the level
// tester were tuned with it.
int M3BoardMoves::GetCombinationNodes(int node, std::vector<int32_t>& nodes_list) const {
    nodes_list.clear();
    const M3Token* token = MatchToken(node);
    if (!token) return 0;
    int value = 0;
    for (const bool bRow : {true, false}) {
        const int dx = bRow, dy = !bRow;
        const int before = RunLength(*token, -dx, -dy), after = RunLength(*token, dx, dy);
        if (before + after < 2) continue;
        value += before + after + 1;
        const int step = bRow ? 1 : map_nodes_x;
        for (int i = 1; i <= before; ++i) nodes_list.push_back(node - i * step);
        for (int i = 1; i <= after; ++i) nodes_list.push_back(node + i * step);
    }
    if (value == 0) return 0;
    // The cell itself joins once, after both directions. Three in a row give 3 - 1 = 2 for three
    // cells; a row and a column of three that cross give 3 + 3 - 1 = 5 for five cells.
    nodes_list.push_back(node);
    return value - 1;
}

int M3BoardMoves::GetBonusAreaNodes(int node, std::vector<int32_t>& nodes_list) const {
    nodes_list.clear();
    const M3Token* token = MatchToken(node);
    if (!token) return 0;
    ForDisc(node, BlastRadius(token->lBlast), [&](int cell) { nodes_list.push_back(cell); });
    return int(nodes_list.size());
}

double M3BoardMoves::GetSwapTargetsNum(int node, std::span<const double, 49> pattern) const {
    constexpr int kSide = 7, kReach = kSide / 2;
    if (!IsInside(node)) return 0;
    const bool bPlates = sTypeTask1 == "plate" || sTypeTask2 == "plate";
    const M3Node& middle = map_config[node];
    double targets = 0;
    for (int i = 0; i < int(pattern.size()); ++i) {
        // The pattern is read row by row with its middle at entry 24. Entry 10 is column 3, row 1,
        // so it means the cell two above. NodeIndex gives -1 beyond an edge, where a plain sum of
        // indices would slip into the next row.
        const int cell = NodeIndex(middle.node_x + i % kSide - kReach, middle.node_y + i / kSide - kReach);
        if (pattern[i] == 0 || cell < 0 || !map_config[cell].token) continue;
        // A cell counts up to 2, for a needed token and for a plate under it. The pattern only
        // picks cells, its values are no weights.
        targets += IsNeeded(map_config[cell].token) + (bPlates && map_config[cell].plate);
    }
    return targets;
}

// The smallest blast is a plus of five cells, without the corners.
double M3BoardMoves::BlastRadius(int blast) {
    // With 1.5 the corners, 1.41 away, would be inside. Blast 2 reaches 2.5 and covers 5 x 5 cells
    // without the four corners, 21 in all.
    return blast == 1 ? 1.15 : blast + 0.5;
}

// --- Swaps ---

bool M3BoardMoves::TestNodeForSwapCombo(int node) {
    const M3Node& cell = map_config[node];
    // Clouds and bars are tested in this method because TestSwapNodesCombo doesn't ask about them.
    if (!cell.token || cell.bCloud || (cell.token->bBlocker && cell.token->bNoSwap) ||
        IsHeldDown(*cell.token))
        return false;
    constexpr int kSides[4][2] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
    for (const auto& side : kSides) {
        const int beside = NodeIndex(cell.node_x + side[0], cell.node_y + side[1]);
        if (beside < 0 || map_config[beside].bCloud || !map_config[beside].token) continue;
        if (TestNodesSwapBar(node, beside) && TestSwapNodesCombo(node, beside)) return true;
    }
    return false;
}

// Sets the hint to the token that completes the run.
bool M3BoardMoves::TestSwapNodesCombo(int node0, int node1) {
    if (!CanTrySwap(node0, node1)) return false;
    TestSwap(node0, node1);
    // Both ends are tested while the tokens are swapped; if both complete a run, node0 wins.
    const bool bFirst = TestCombination(node0), bFound = bFirst || TestCombination(node1);
    TestSwap(node0, node1);
    if (!bFound) return false;
    // The run was found with the tokens swapped, so the one that completes it now stands on the
    // other cell again. For a run at 13 after swapping 12 and 13, the hint leads from 12 to 13.
    lHelpNode0 = bFirst ? node0 : node1;
    lHelpNode1 = bFirst ? node1 : node0;
    return true;
}

// A prism goes off only by a swap; every other bonus also by a double tap.
bool M3BoardMoves::HasPrismPartner(int node) const {
    const auto isFree = [&](int place) {
        return !map_config[place].bCloud && !map_config[place].mobj && !IsHeldInPlace(GetToken(place));
    };
    for (int direction = 0; direction < 4; ++direction) {
        const int beside = Neighbour(node, direction);
        const M3Token* partner = GetToken(beside);
        // The partner is tested first: beside may be -1, which GetToken turns into null, and
        // isFree would index the grid with it.
        if (partner && IsPrismPartner(*partner) && isFree(node) && isFree(beside) &&
            TestNodesSwapBar(node, beside))
            return true;
    }
    return false;
}

bool M3BoardMoves::CanTrySwap(int node0, int node1) const {
    if (!IsInside(node0) || !IsInside(node1)) return false;
    const M3Token *token0 = map_config[node0].token, *token1 = map_config[node1].token;
    // Whether the cells touch, or a bar or cloud is in the way, is left to the caller.
    return token0 && token1 && !IsHeldDown(*token0) && !IsHeldDown(*token1) && !token0->bNoSwap &&
           !token1->bNoSwap;
}

void M3BoardMoves::TestSwap(int node0, int node1) {
    M3Token *&token0 = map_config[node0].token, *&token1 = map_config[node1].token;
    if (!token0 || !token1) return;
    std::swap(token0, token1);
    // The references now name the new occupants. Their node must follow, because WalkRun starts
    // from the node of the token and not from the cell that was asked for.
    token0->node = node0;
    token1->node = node1;
}

// Under a cover that doesn't float up.
bool M3BoardMoves::IsHeldDown(const M3Token& token) {
    return token.holder && !token.holder->bFloatup;
}

bool M3BoardMoves::IsHeldInPlace(const M3Token* token) {
    if (!token) return false;
    if (token->bNoSwap && (token->bBlocker || token->bEmitter)) return true;
    if (token->holder && (token->holder->bStatic || token->holder->bNoSwap)) return true;
    return token->bPlate || token->bEmitModeTarget || token->bSparkTarget;
}

// --- Runs of a kind ---

// The token of a cell, when it can be the centre of a run.
const M3Token* M3BoardMoves::MatchToken(int node) const {
    const M3Token* token = GetToken(node);
    const bool bOut =
        !token || token->bDelete || token->bBlocker || token->bCollectable || token->bEmitModeTarget;
    return bOut ? nullptr : token;
}

// The quick test of a swap: it doesn't ask whether the neighbours can be cleared, the scan below does.
bool M3BoardMoves::TestCombination(int node) const {
    const M3Token* token = MatchToken(node);
    if (!token) return false;
    // RunLength leaves out the token itself, so two mates make a run of three, also with one on
    // each side.
    return RunLength(*token, -1, 0) + RunLength(*token, 1, 0) >= 2 ||
           RunLength(*token, 0, -1) + RunLength(*token, 0, 1) >= 2;
}

int M3BoardMoves::RunLength(const M3Token& token, int dx, int dy) const {
    int length = 0;
    WalkRun(token, dx, dy, [&](const M3Token& mate) {
        // A mate that can't be cleared ends the run, so nothing behind it is counted.
        const bool bSame = !(mate.holder && mate.holder->bBlockerCollapse) && !mate.bEmitModeTarget;
        length += bSame;
        return bSame;
    });
    return length;
}
