// The moves that a board offers: what stands in a row, and what a swap would bring, without making it.
// Nothing here changes the board, and nothing allocates.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "match3/M3BoardState.h"

class M3BoardMoves : public M3BoardState {
public:
    struct MoveScore {
        int32_t targets = 0;  // cleared tokens that the goals still need
        int32_t value = 0;    // of the group, or cells of the blast
    };
    MoveScore TestSwapNodesComboX(int node0, int node1);  // of the token that comes from node0

    // The cells that the token of this one would clear, as a match or as a blast. They return the value.
    int GetCombinationNodes(int node, std::vector<int32_t>& nodes_list) const;
    int GetBonusAreaNodes(int node, std::vector<int32_t>& nodes_list) const;
    int TestCombinationX(int node) { return GetCombinationNodes(node, ScoreNodes); }
    static double BlastRadius(int blast);  // in cells, for the size of a blast

    // What the goals still need under a pattern of 7 x 7 cells around this one, those with 0 left out.
    double GetSwapTargetsNum(int node, std::span<const double, 49> pattern) const;

protected:
    // Swaps. The first two set the hint to what they have found.
    bool TestNodeForSwapCombo(int node);
    bool TestSwapNodesCombo(int node0, int node1);
    bool HasPrismPartner(int node) const;
    static bool IsPrismPartner(const M3Token& token) { return token.bPlay || token.bBonus; }
    bool CanTrySwap(int node0, int node1) const;
    void TestSwap(int node0, int node1);              // silent; a second call undoes it
    static bool IsHeldDown(const M3Token& token);     // by a cover: no match moves it
    static bool IsHeldInPlace(const M3Token* token);  // no swap moves it

    // Runs of a kind
    const M3Token* MatchToken(int node) const;
    bool TestCombination(int node) const;
    int RunLength(const M3Token& token, int dx, int dy) const;
    // Visits the tokens of the same kind beside this one until there is another or visit says no.
    template <class Visit>
    void WalkRun(const M3Token& token, int dx, int dy, Visit visit) const;

    template <class Visit>
    void ForDisc(int node, double radius, Visit visit) const;  // used cells, row by row

    std::vector<int32_t> ScoreNodes;  // reused
};

template <class Visit>
void M3BoardMoves::WalkRun(const M3Token& token, int dx, int dy, Visit visit) const {
    const M3Node& start = map_config[token.node];
    const int along = dx ? start.node_x : start.node_y, size = dx ? map_nodes_x : map_nodes_y;
    const int cells = dx + dy < 0 ? along : size - 1 - along;
    const int step = dx + dy * map_nodes_x;
    for (int i = 1; i <= cells; ++i) {
        M3Token* mate = map_config[token.node + i * step].token;
        if (!mate || mate->match_id != token.match_id || !visit(*mate)) return;
    }
}

template <class Visit>
void M3BoardMoves::ForDisc(int node, double radius, Visit visit) const {
    const int centreX = map_config[node].node_x, centreY = map_config[node].node_y;
    for (size_t i = 0; i < map_config.size(); ++i) {
        const double dx = map_config[i].node_x - centreX, dy = map_config[i].node_y - centreY;
        if (map_config[i].bUsed && dx * dx + dy * dy <= radius * radius) visit(int(i));
    }
}
