/*
 * Changes a level in place, either cell by cell with the brush of lEditMode or as a whole when the
 * grid is built anew. A tap comes in through ApplyBrush, which hands the cell to one toggle or
 * process method; these check the cell themselves, so they can also be called directly. When a
 * cell becomes used or a hole, the counts and the drop line are renewed before the listener hears
 * of it. The token lists at the end are kept in step with their counters.
 */
#include "match3/M3BoardEditor.h"

#include <algorithm>

// --- Brushes ---

bool M3BoardEditor::ApplyBrush(int node, bool bNearLeftEdge) {
    constexpr std::pair<EditMode, void (M3BoardEditor::*)(int)> kBrushes[] = {
        {EDIT_MAP, &M3BoardEditor::ToggleNode},
        {EDIT_PLATES, &M3BoardEditor::ProcessPlateBrush},
        {EDIT_TOKENS, &M3BoardEditor::ProcessTokenBrush},
        {EDIT_HOLDERS, &M3BoardEditor::ProcessHolderBrush},
        {EDIT_EXITS, &M3BoardEditor::ToggleExit},
        {EDIT_DROP_NODES, &M3BoardEditor::ToggleDropNode},
        {EDIT_TRANSFORMERS, &M3BoardEditor::ToggleTransformNode},
        {EDIT_CARDS, &M3BoardEditor::ProcessCardBrush},
        {EDIT_OBJECTS, &M3BoardEditor::ProcessObjectBrush},
        {EDIT_CLOUDS, &M3BoardEditor::ToggleCloudNode},
    };
    // Teleports and bars stay outside the table because their methods take more than the cell. In
    // EDIT_PLAY nothing matches, so nothing is changed and the result is false.
    for (const auto& [mode, brush] : kBrushes) {
        if (lEditMode != mode) continue;
        (this->*brush)(node);
        return true;
    }
    if (lEditMode == EDIT_TELEPORTS) ToggleTeleport(node, lTeleportBrushID, lTeleportBrushWay);
    if (lEditMode == EDIT_BARS) ToggleBar(node, bNearLeftEdge);
    return lEditMode == EDIT_TELEPORTS || lEditMode == EDIT_BARS;
}

// A new hole loses what lies on it, with the whole of a card or object. Its signs stay for the case that it
// is used again.
void M3BoardEditor::ToggleNode(int node) {
    if (!IsInside(node)) return;
    M3Node& cell = map_config[node];
    cell.bUsed = !cell.bUsed;
    if (!cell.bUsed) {
        DeleteToken(node, true);
        RemovePlate(node);
        DeleteCard(cell.card);
        DeleteObject(cell.mobj);
    }
    // Both depend on which cells are used, so they run for a new hole as well as for a cell that
    // comes back, and before the listener looks at the board.
    CountNodes();
    DetDropLine();
    listener.OnMapChanged();
}

void M3BoardEditor::ToggleExit(int node) {
    if (IsInside(node)) SetExit(node, !map_config[node].bExit);
}

void M3BoardEditor::ToggleDropNode(int node) {
    if (IsInside(node)) SetDropNode(node, !map_config[node].bDropNode);
}

void M3BoardEditor::ToggleTransformNode(int node) {
    if (!IsInside(node)) return;
    SetTransformNode(node, !map_config[node].bTransformNode);
    // SetTransformNode leaves the count to its caller. The sign is read after the change: 1 is
    // added when it is now set, and taken off when it is gone.
    lTransformNodesNum += map_config[node].bTransformNode ? 1 : -1;
}

void M3BoardEditor::ToggleCloudNode(int node) {
    if (!IsInside(node)) return;
    const bool bCloud = !map_config[node].bCloud;
    SetCloudNode(node, bCloud ? lCloudBrushID : 0, bCloud);
}

// Each teleport has one entrance and one exit. A cell is the end of one only, and may have been another's.
void M3BoardEditor::ToggleTeleport(int node, int index, int way) {
    if (!IsInside(node)) return;
    // Asked before the removal, which would wipe out the answer. With entrance 2 on cell 5 and a
    // touch on cell 9, this is false: cell 5 is cleared and cell 9 becomes the entrance. A second
    // touch on cell 9 only clears it.
    const bool bRemove = IsTeleportEnd(map_config[node], index, way);
    RemoveTeleport(index, way);
    if (!bRemove) SetTeleportEnd(node, index, way);
    // An exit keeps the cell of its entrance. The steps above may have moved or removed that
    // entrance, or overwritten one of another index, so every exit looks its own up again. Without
    // an entrance it gets -1.
    for (M3Node& cell : map_config)
        if (cell.bTeleport && cell.lTeleportWay == 1)
            cell.lTeleportEnterNode = FindTeleport(cell.lTeleportIndex, 0);
}

bool M3BoardEditor::IsTeleportEnd(const M3Node& cell, int index, int way) {
    return cell.bTeleport && cell.lTeleportIndex == index && cell.lTeleportWay == way;
}

int M3BoardEditor::FindTeleport(int index, int way) const {
    for (size_t i = 0; i < map_config.size(); ++i)
        if (IsTeleportEnd(map_config[i], index, way)) return int(i);
    return -1;
}

void M3BoardEditor::RemoveTeleport(int index, int way) {
    for (M3Node& cell : map_config) {
        if (!IsTeleportEnd(cell, index, way)) continue;
        cell.bTeleport = false;
        cell.lTeleportIndex = cell.lTeleportWay = 0;
    }
}

void M3BoardEditor::ToggleBar(int node, bool bNearLeftEdge) {
    if (!IsInside(node)) return;
    // A cell owns only its left and its upper bar. The bar at its right belongs to the next cell,
    // as TestNodesSwapBar expects.
    bool& bBar = bNearLeftEdge ? map_config[node].bLeftBar : map_config[node].bTopBar;
    bBar = !bBar;
}

void M3BoardEditor::ProcessPlateBrush(int node) {
    if (!IsInside(node) || !map_config[node].bUsed) return;
    if (map_config[node].plate)
        RemovePlate(node);
    else
        MakePlate(lBrushID, node);
}

void M3BoardEditor::ProcessTokenBrush(int node) {
    if (!IsInside(node)) return;
    const bool bFillsHoles = lBrushID >= 52 && lBrushID <= 55;  // sand and stone
    if (!map_config[node].bUsed && !bFillsHoles) return;
    // The hole becomes a used cell by the same way as with the map brush, so the counts are right
    // before the token is made.
    if (!map_config[node].bUsed) ToggleNode(node);
    // This brush replaces: a second touch makes the token again instead of taking it away.
    DeleteToken(node, true);
    MakeToken(lBrushID, node);
    listener.DetGroundCodes();
}

void M3BoardEditor::ProcessHolderBrush(int node) {
    M3Token* token = GetToken(node);
    if (!token) return;
    if (token->holder) {
        token->holder.reset();
        return;
    }
    MakeHolder(lBrushID, node);
    listener.DetGroundCodes();
}

void M3BoardEditor::ProcessCardBrush(int node) {
    if (!IsInside(node) || !map_config[node].bUsed) return;
    if (map_config[node].card)
        DeleteCard(map_config[node].card);
    else
        MakeCard(0, node, lCardSizeBrushID);
}

void M3BoardEditor::ProcessObjectBrush(int node) {
    if (!IsInside(node) || !map_config[node].bUsed) return;
    if (map_config[node].mobj)
        DeleteObject(map_config[node].mobj);
    else
        MakeObject(lBrushID, node);
}

// --- The whole level ---

void M3BoardEditor::BuildMap(const std::function<bool(int node)>& is_used) {
    // The edges are limited before the grid is made, so there is at least one cell even if 0 was
    // asked for.
    map_nodes_x = std::clamp(map_nodes_x, 1, kMaxEdge);
    map_nodes_y = std::clamp(map_nodes_y, 1, kMaxEdge);
    ClearLists();
    lTransformNodesNum = 0;
    MakeGrid();
    // An empty function tests as false, which skips the loop; calling it would throw. The cells
    // then stay as MakeGrid has made them.
    for (size_t i = 0; i < map_config.size() && is_used; ++i) map_config[i].bUsed = is_used(int(i));
    CountNodes();
    DetDropLine();
    bLevelLoaded = true;
    listener.OnMapChanged();
}

bool M3BoardEditor::MakeDefaultLevel() {
    BuildMap();
    for (size_t i = 0; i < map_config.size(); ++i)
        MakeToken(1 + random.Below(generator.ColoursNum()), int(i));
    return true;
}

void M3BoardEditor::SetPlayTokensNum(int count) {
    lUsedTokensNum = std::min(count, lUsedTokensNumMax);
    // Missing colours get their own number as id: {3, 1} with a count of 4 becomes {3, 1, 3, 4}. A
    // smaller count leaves the list as long as it was.
    while (int(PlayTokensList.size()) < lUsedTokensNum)
        PlayTokensList.push_back(int(PlayTokensList.size()) + 1);
    RebuildPlayTokens();
}

void M3BoardEditor::RebuildPlayTokens() {
    for (size_t i = 0; i < TokensList.size();) {
        // After a deletion the index stays, because the last token has moved into the gap and must
        // be tested too.
        if (TokensList[i]->bPlay)
            DeleteToken(TokensList[i]->node, true, TokensList[i].get());
        else
            ++i;
    }
}

void M3BoardEditor::SetRandomTokensNum(int count) {
    // Entries that stay keep their id and count; only added ones start with id 1, and a smaller
    // number cuts off the end.
    RandomTokensList.resize(std::clamp(count, 0, kMaxListSize), {.id = 1, .count = 0});
    lRandomTokensNum = int(RandomTokensList.size());
}

void M3BoardEditor::SetRandomToken(int id, int index) {
    if (index < 0) return;
    if (index >= int(RandomTokensList.size())) {
        RandomTokensList.push_back({.id = id, .count = 0});
        lRandomTokensNum = int(RandomTokensList.size());
    } else {
        RandomTokensList[index].id = id;
    }
}

void M3BoardEditor::SetPlayToken(int id, int index) {
    if (index < 0 || index >= lUsedTokensNumMax) return;
    // The list must reach beyond the index before the write below. It is filled to the maximum at
    // once, and the index was tested against the same maximum.
    if (index >= int(PlayTokensList.size())) FillPlayTokensList(lUsedTokensNumMax);
    PlayTokensList[index] = id;
}
