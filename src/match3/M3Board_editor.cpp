// How the level editor changes a board: setters that loading uses, too, and a brush for each edit mode.
#include <algorithm>

#include "match3/M3Board.h"

// --- Setters; a cell outside the grid is ignored ---

void M3Board::SetExit(int node, bool v) {
    if (IsInside(node)) map_config[node].bExit = v;
}

void M3Board::SetDropNode(int node, bool v) {
    if (IsInside(node)) map_config[node].bDropNode = v;
}

void M3Board::SetTransformNode(int node, bool v) {
    if (IsInside(node)) map_config[node].bTransformNode = v;
}

void M3Board::SetCloudNode(int node, int cloud_val, bool v) {
    if (!IsInside(node)) return;
    map_config[node].bCloud = v;
    map_config[node].lCloudVal = cloud_val;
}

void M3Board::SetBar(int node, bool left, bool top) {
    if (!IsInside(node)) return;
    map_config[node].bLeftBar = left;
    map_config[node].bTopBar = top;
}

void M3Board::SetTeleport(int index, int exit_node, int enter_node) {
    if (!IsInside(exit_node) || !IsInside(enter_node)) return;
    SetTeleportEnd(exit_node, index, 1);
    map_config[exit_node].lTeleportEnterNode = enter_node;
    SetTeleportEnd(enter_node, index, 0);
}

void M3Board::SetTeleportEnd(int node, int index, int way) {
    map_config[node].bTeleport = true;
    map_config[node].lTeleportIndex = index;
    map_config[node].lTeleportWay = way;
}

// --- Brushes ---

bool M3Board::ApplyBrush(int node, bool bNearLeftEdge) {
    constexpr std::pair<EditMode, void (M3Board::*)(int)> kBrushes[] = {
        {EDIT_MAP, &M3Board::ToggleNode},
        {EDIT_PLATES, &M3Board::ProcessPlateBrush},
        {EDIT_TOKENS, &M3Board::ProcessTokenBrush},
        {EDIT_HOLDERS, &M3Board::ProcessHolderBrush},
        {EDIT_EXITS, &M3Board::ToggleExit},
        {EDIT_DROP_NODES, &M3Board::ToggleDropNode},
        {EDIT_TRANSFORMERS, &M3Board::ToggleTransformNode},
        {EDIT_CARDS, &M3Board::ProcessCardBrush},
        {EDIT_OBJECTS, &M3Board::ProcessObjectBrush},
        {EDIT_CLOUDS, &M3Board::ToggleCloudNode},
    };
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
void M3Board::ToggleNode(int node) {
    if (!IsInside(node)) return;
    M3Node& cell = map_config[node];
    cell.bUsed = !cell.bUsed;
    if (!cell.bUsed) {
        DeleteToken(node, true);
        RemovePlate(node);
        DeleteCard(cell.card);
        DeleteObject(cell.mobj);
    }
    CountNodes();
    DetDropLine();
    listener.OnMapChanged();
}

void M3Board::ToggleExit(int node) {
    if (IsInside(node)) SetExit(node, !map_config[node].bExit);
}

void M3Board::ToggleDropNode(int node) {
    if (IsInside(node)) SetDropNode(node, !map_config[node].bDropNode);
}

void M3Board::ToggleTransformNode(int node) {
    if (!IsInside(node)) return;
    SetTransformNode(node, !map_config[node].bTransformNode);
    lTransformNodesNum += map_config[node].bTransformNode ? 1 : -1;
}

void M3Board::ToggleCloudNode(int node) {
    if (!IsInside(node)) return;
    const bool bCloud = !map_config[node].bCloud;
    SetCloudNode(node, bCloud ? lCloudBrushID : 0, bCloud);
}

// Each teleport has one entrance and one exit; the exit knows its entrance.
void M3Board::ToggleTeleport(int node, int index, int way) {
    if (!IsInside(node)) return;
    const bool bRemove = IsTeleportEnd(map_config[node], index, way);
    RemoveTeleport(index, way);
    if (bRemove) return;
    SetTeleportEnd(node, index, way);
    const int other = FindTeleport(index, 1 - way);
    if (other < 0) return;
    if (way == 0)
        map_config[other].lTeleportEnterNode = node;
    else
        map_config[node].lTeleportEnterNode = other;
}

bool M3Board::IsTeleportEnd(const M3Node& cell, int index, int way) {
    return cell.bTeleport && cell.lTeleportIndex == index && cell.lTeleportWay == way;
}

int M3Board::FindTeleport(int index, int way) const {
    for (size_t i = 0; i < map_config.size(); ++i)
        if (IsTeleportEnd(map_config[i], index, way)) return int(i);
    return -1;
}

void M3Board::RemoveTeleport(int index, int way) {
    for (M3Node& cell : map_config) {
        if (!IsTeleportEnd(cell, index, way)) continue;
        cell.bTeleport = false;
        cell.lTeleportIndex = cell.lTeleportWay = 0;
    }
}

void M3Board::ToggleBar(int node, bool bNearLeftEdge) {
    if (!IsInside(node)) return;
    bool& bBar = bNearLeftEdge ? map_config[node].bLeftBar : map_config[node].bTopBar;
    bBar = !bBar;
}

void M3Board::ProcessPlateBrush(int node) {
    if (!IsInside(node) || !map_config[node].bUsed) return;
    if (map_config[node].plate)
        RemovePlate(node);
    else
        MakePlate(lBrushID, node);
}

void M3Board::ProcessTokenBrush(int node) {
    if (!IsInside(node)) return;
    const bool bFillsHoles = lBrushID >= 52 && lBrushID <= 55;  // sand and stone
    if (!map_config[node].bUsed && !bFillsHoles) return;
    if (!map_config[node].bUsed) ToggleNode(node);
    DeleteToken(node, true);
    MakeToken(lBrushID, node);
    listener.DetGroundCodes();
}

void M3Board::ProcessHolderBrush(int node) {
    M3Token* token = GetToken(node);
    if (!token) return;
    if (token->holder) {
        token->holder.reset();
        return;
    }
    MakeHolder(lBrushID, node);
    listener.DetGroundCodes();
}

void M3Board::ProcessCardBrush(int node) {
    if (!IsInside(node) || !map_config[node].bUsed) return;
    if (map_config[node].card)
        DeleteCard(map_config[node].card);
    else
        MakeCard(0, node, lCardSizeBrushID);
}

void M3Board::ProcessObjectBrush(int node) {
    if (!IsInside(node) || !map_config[node].bUsed) return;
    if (map_config[node].mobj)
        DeleteObject(map_config[node].mobj);
    else
        MakeObject(lBrushID, node);
}

// --- Colours ---

void M3Board::RebuildPlayTokens() {
    for (size_t i = 0; i < TokensList.size();) {
        if (TokensList[i]->bPlay)
            DeleteToken(TokensList[i]->node, true, TokensList[i].get());
        else
            ++i;
    }
}

void M3Board::ReleaseTokens() {
    for (auto& token : TokensList) removed.push_back(std::move(token));
    TokensList.clear();
    for (M3Node& cell : map_config) cell.token = nullptr;
}

void M3Board::SetRandomTokensNum(int count) {
    RandomTokensList.resize(std::clamp(count, 0, kMaxListSize), {.id = 1, .count = 0});
    lRandomTokensNum = int(RandomTokensList.size());
}

void M3Board::SetRandomToken(int id, int index) {
    if (index < 0) return;
    if (index >= int(RandomTokensList.size())) {
        RandomTokensList.push_back({.id = id, .count = 0});
        lRandomTokensNum = int(RandomTokensList.size());
    } else {
        RandomTokensList[index].id = id;
    }
}

void M3Board::SetPlayToken(int id, int index) {
    if (index < 0 || index >= lUsedTokensNumMax) return;
    if (index >= int(PlayTokensList.size())) FillPlayTokensList(lUsedTokensNumMax);
    PlayTokensList[index] = id;
}

void M3Board::FillPlayTokensList(int count) {
    PlayTokensList.resize(std::clamp(count, 0, kMaxListSize));
    for (size_t i = 0; i < PlayTokensList.size(); ++i) PlayTokensList[i] = int(i) + 1;
}

bool M3Board::IsPlayListNormal() const {
    for (int i = 0; i < lUsedTokensNum && i < int(PlayTokensList.size()); ++i)
        if (PlayTokensList[i] != i + 1) return false;
    return true;
}
