// What a swap would bring, for the automatic player.
#include "match3/M3Board.h"

// The swap is tried on the board itself and undone by the second TestSwap, so nothing may return
// between the two calls. A refused swap gives the default score.
M3Board::MoveScore M3Board::TestSwapNodesComboX(int node0, int node1) {
    MoveScore score;
    if (!CanTrySwap(node0, node1)) return score;
    TestSwap(node0, node1);
    // Only what arrives at node1 is scored; a run through node0 needs a call with the nodes
    // exchanged.
    score.value = map_config[node1].token->bBonus ? GetBonusAreaNodes(node1, ScoreNodes)
                                                  : GetCombinationNodes(node1, ScoreNodes);
    for (const int node : ScoreNodes) score.targets += IsNeeded(map_config[node].token);
    TestSwap(node0, node1);
    return score;
}

// A goal already reached no longer makes its token count.
bool M3Board::IsNeeded(const M3Token* token) const {
    if (!token) return false;
    return (token->id == lLevelTask1TokenID && lLevelTask1Num < lLevelDefaultTask1Num) ||
           (token->id == lLevelTask2TokenID && lLevelTask2Num < lLevelDefaultTask2Num);
}

// The runs through a cell. Their value is one less than in a match for a single run: the players of the level
// tester were tuned with it.
int M3Board::GetCombinationNodes(int node, std::vector<int32_t>& nodes_list) const {
    nodes_list.clear();
    const M3Token* token = MatchToken(node);
    if (!token) return 0;
    int value = 0;
    for (const bool bRow : {true, false}) {
        const int dx = bRow, dy = !bRow;
        const int before = RunLength(*token, -dx, -dy), after = RunLength(*token, dx, dy);
        // The cell itself is in neither length, so two neighbours make a run of three.
        if (before + after < 2) continue;
        value += before + after + 1;
        const int step = bRow ? 1 : map_nodes_x;
        for (int i = 1; i <= before; ++i) nodes_list.push_back(node - i * step);
        for (int i = 1; i <= after; ++i) nodes_list.push_back(node + i * step);
    }
    if (value == 0) return 0;
    nodes_list.push_back(node);
    // A row and a column of three that cross here give 3 + 3 - 1 = 5, the number of cells listed;
    // a lone three gives 2.
    return value - 1;
}

int M3Board::GetBonusAreaNodes(int node, std::vector<int32_t>& nodes_list) const {
    nodes_list.clear();
    const M3Token* token = MatchToken(node);
    if (!token) return 0;
    ForDisc(node, BlastRadius(token->lBlast), [&](int cell) { nodes_list.push_back(cell); });
    return int(nodes_list.size());
}

double M3Board::GetSwapTargetsNum(int node, std::span<const double, 49> pattern) const {
    constexpr int kSide = 7, kReach = kSide / 2;
    if (!IsInside(node)) return 0;
    const bool bPlates = sTypeTask1 == "plate" || sTypeTask2 == "plate";
    const M3Node& middle = map_config[node];
    double targets = 0;
    for (int i = 0; i < int(pattern.size()); ++i) {
        // The pattern lies row by row around the node: index 0 is three cells left and up, 24 the
        // node itself.
        const int cell = NodeIndex(middle.node_x + i % kSide - kReach, middle.node_y + i / kSide - kReach);
        // The pattern is only a mask: a weight of 0.5 counts like 1.
        if (pattern[i] == 0 || cell < 0 || !map_config[cell].token) continue;
        // A needed token on a plate can add 2.
        targets += IsNeeded(map_config[cell].token) + (bPlates && map_config[cell].plate);
    }
    return targets;
}
