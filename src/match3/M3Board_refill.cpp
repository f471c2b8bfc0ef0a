// How empty cells fill up: through teleports, with new tokens from above, from the cell above, and at last
// aslant, when nothing falls any more.
#include <algorithm>

#include "match3/M3Board.h"

void M3Board::ProcessRefill() {
    bool bEmptyCells = false, bFilled = false;
    for (size_t i = 0; i < map_config.size(); ++i) {
        if (!map_config[i].IsFillable()) continue;
        bEmptyCells = true;
        bFilled |= FillNode(int(i));
    }
    if (!bEmptyCells || bFilled) return;
    for (const auto& token : TokensList)
        if (token->bDropMode) return;
    for (size_t i = 0; i < map_config.size(); ++i)
        if (map_config[i].IsFillable() && map_config[i].node_y > lDropLineY) SlideInto(int(i));
}

bool M3Board::FillNode(int node) {
    const M3Node& cell = map_config[node];
    if (cell.bTeleport && cell.lTeleportWay == 1) {
        FillTeleportExit(node);
        return false;
    }
    if (cell.node_y <= lDropLineY || cell.bDropNode) {
        MakeToken(NextTokenID(), node, true);
        return true;
    }
    const int above = node - map_nodes_x;
    if (cell.bTopBar || !CanFallFrom(above)) return false;
    DropToken(above, node);
    return true;
}

// New tokens come in this order: prisms won, the level's item, colours.
int M3Board::NextTokenID() {
    if (lPrismDropNum > 0) {
        --lPrismDropNum;
        return TOKEN_PRISM;
    }
    if (lItemDropTokenID > 0 && bNeedItemDrop) {
        ++lItemDropCurentNum;
        bNeedItemDrop = false;
        return lItemDropTokenID;
    }
    return generator.GetRandomToken();
}

// A copy of the entrance's token falls out of the exit, while the token itself vanishes.
void M3Board::FillTeleportExit(int node) {
    const int enter = map_config[node].lTeleportEnterNode;
    if (!CanFallFrom(enter)) return;
    const M3Token& token = *map_config[enter].token;
    if (token.bEmitMode || token.bEmitModeTarget || token.bNoCollapse) return;
    MakeToken(token.id, node, true);
    if (token.holder) MakeHolder(token.holder->id, node);
    CollapseToken(enter, {.bTeleport = true});
}

void M3Board::SlideInto(int node) {
    M3Node& cell = map_config[node];
    for (const int dx : {-cell.lCheckXDelta, cell.lCheckXDelta}) {
        const int source = NodeIndex(cell.node_x + dx, cell.node_y - 1);
        if (!CanFallFrom(source) || IsSlideBarred(node, dx)) continue;
        DropToken(source, node);
        cell.lCheckXDelta = -cell.lCheckXDelta;  // the next one comes from the other side
        return;
    }
}

// A slide goes round a corner: it is barred when both ways round are.
bool M3Board::IsSlideBarred(int node, int dx) const {
    const M3Node& to = map_config[node];
    const M3Node& side = map_config[node + dx];
    const M3Node& above = map_config[node - map_nodes_x];
    const M3Node& from = map_config[node - map_nodes_x + dx];
    if (dx < 0)
        return (to.bTopBar && to.bLeftBar) || (side.bUsed && side.bTopBar && to.bTopBar) ||
               (above.bUsed && above.bLeftBar && to.bLeftBar) || (side.bTopBar && above.bLeftBar);
    return (side.bUsed && side.bTopBar && to.bTopBar) || (side.bLeftBar && to.bTopBar) ||
           (from.bUsed && from.bLeftBar && side.bLeftBar) || (side.bTopBar && from.bLeftBar);
}

bool M3Board::CanFallFrom(int node) const {
    const M3Token* token = GetToken(node);
    return token && !token->bDropMode && !token->bCollapseMode && !token->bStatic &&
           !(token->holder && token->holder->bStatic);
}

void M3Board::DropToken(int node, int new_node) {
    M3Token* token = map_config[node].token;
    if (!token || map_config[new_node].token) return;
    map_config[new_node].token = token;
    map_config[node].token = nullptr;
    token->prev_node = node;
    token->node = new_node;
    token->bDropMode = true;
    token->fMoveTime = 0;
    token->move_code = ++dwMoveCode;
    if (token->IsGround()) listener.DetGroundCodes();
    if (!token->bStray) return;
    token->bDropShock = true;  // another picture until its next walk
    const int code = token->code;
    TokenDesc::SetCode(*token, token->lDropShockCode);
    token->code = code;
}
