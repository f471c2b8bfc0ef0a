/*
 * Answers questions about the grid, the goals and the colours, and sets the signs of single cells.
 * Pixels become a cell in NodeAt; from there the methods work with cell indices, and go through
 * NodeIndex when they step to other places. The setters of signs ignore a cell outside the grid,
 * but AreNeighbours and Neighbour need a valid one.
 */
#include "match3/M3BoardState.h"

#include <cmath>
#include <cstdlib>

// --- The grid ---

int M3BoardState::NodeAt(double x, double y) const {
    // Rounding down sends -5 to column -1, where a plain cast would give 0. The limits are tested
    // before the cast, so a huge value is never converted. With cells of 110 and 11 columns, (250,
    // 115) is column 2, row 1, cell 13.
    const double column = std::floor(x / node_size), row = std::floor(y / node_size);
    const bool bInside = column >= 0 && column < map_nodes_x && row >= 0 && row < map_nodes_y;
    return bInside ? NodeIndex(int(column), int(row)) : -1;
}

bool M3BoardState::IsNearLeftEdge(double x, double y) const {
    const auto inCell = [&](double v) { return v - std::floor(v / node_size) * node_size; };
    // For (230, 150) and cells of 110 the distances are 10 and 40, so the left edge is nearer. A
    // tie goes to the upper edge.
    return inCell(x) < inCell(y);
}

bool M3BoardState::AreNeighbours(int node0, int node1) const {
    const M3Node &a = map_config[node0], &b = map_config[node1];
    return std::abs(a.node_x - b.node_x) + std::abs(a.node_y - b.node_y) == 1;
}

bool M3BoardState::TestNodesSwapBar(int node0, int node1) const {
    if (!IsInside(node0) || !IsInside(node1)) return false;
    const M3Node &a = map_config[node0], &b = map_config[node1];
    // A bar is stored with the cell at its right or below it, so the one with the larger
    // coordinate is asked. The cells should be neighbours, as nothing between them is looked at.
    const bool bLeft = a.node_x != b.node_x && (a.node_x < b.node_x ? b : a).bLeftBar;
    const bool bTop = a.node_y != b.node_y && (a.node_y < b.node_y ? b : a).bTopBar;
    return !bLeft && !bTop;
}

// The used cell beside this one: 0 above, 1 right, 2 below, 3 left; -1 for none.
int M3BoardState::Neighbour(int node, int direction) const {
    constexpr int kSteps[4][2] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    const M3Node& cell = map_config[node];
    const int beside = NodeIndex(cell.node_x + kSteps[direction][0], cell.node_y + kSteps[direction][1]);
    return beside >= 0 && map_config[beside].bUsed ? beside : -1;
}

bool M3BoardState::IsCardCovered(const M3Card& card) const {
    for (int y = card.node_y; y < card.node_y + card.size_y; ++y)
        for (int x = card.node_x; x < card.node_x + card.size_x; ++x)
            if (map_config[NodeIndex(x, y)].plate) return true;
    return false;
}

// --- Signs ---

void M3BoardState::SetExit(int node, bool v) {
    if (IsInside(node)) map_config[node].bExit = v;
}

void M3BoardState::SetDropNode(int node, bool v) {
    if (IsInside(node)) map_config[node].bDropNode = v;
}

void M3BoardState::SetTransformNode(int node, bool v) {
    if (IsInside(node)) map_config[node].bTransformNode = v;
}

void M3BoardState::SetCloudNode(int node, int cloud_val, bool v) {
    if (!IsInside(node)) return;
    map_config[node].bCloud = v;
    map_config[node].lCloudVal = cloud_val;
}

void M3BoardState::SetBar(int node, bool left, bool top) {
    if (!IsInside(node)) return;
    map_config[node].bLeftBar = left;
    map_config[node].bTopBar = top;
}

void M3BoardState::SetTeleport(int index, int exit_node, int enter_node) {
    // Both ends are tested first, so half a teleport is never written.
    if (!IsInside(exit_node) || !IsInside(enter_node)) return;
    SetTeleportEnd(exit_node, index, 1);
    map_config[exit_node].lTeleportEnterNode = enter_node;
    SetTeleportEnd(enter_node, index, 0);
}

void M3BoardState::SetTeleportEnd(int node, int index, int way) {
    // The callers have tested the cell, and they also set lTeleportEnterNode for an exit.
    map_config[node].bTeleport = true;
    map_config[node].lTeleportIndex = index;
    map_config[node].lTeleportWay = way;
}

// --- Goals and colours ---

bool M3BoardState::IsNeeded(const M3Token* token) const {
    if (!token) return false;
    // A goal with a total of 0 is never open, because 0 reached is not less than 0.
    return (token->id == lLevelTask1TokenID && lLevelTask1Num < lLevelDefaultTask1Num) ||
           (token->id == lLevelTask2TokenID && lLevelTask2Num < lLevelDefaultTask2Num);
}

bool M3BoardState::IsPlayListNormal() const {
    // Only colours in use matter: {1, 2, 3, 9} is normal with three colours, and so is an empty
    // list.
    for (int i = 0; i < lUsedTokensNum && i < int(PlayTokensList.size()); ++i)
        if (PlayTokensList[i] != i + 1) return false;
    return true;
}
