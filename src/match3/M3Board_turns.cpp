// What acts once after each turn, when the board has come to rest: grass, strays, risers, throwers, growing
// covers and transform cells.
#include <algorithm>

#include "match3/M3Board.h"

namespace {

// A plain colour token at rest: what the living things of a board push aside or overgrow.
bool IsUsableToken(const M3Token& token) {
    return token.IsIdle() && token.bPlay && !token.holder && !token.bGround && !token.bBlocker &&
           !token.bCollectable && !token.bNoCollapse && !token.bStatic && !token.bPrism && !token.bBonus;
}

}  // namespace

// The living things act when the board has come to rest. Who moves before that misses nothing: what still
// waits acts now, and what grows doesn't wait at all: a nest's crabs would always come a turn too late.
void M3Board::ProcessGrassOnTurn() {
    const bool bRested = !bNeedProcessStray;  // since the last turn
    ProcessRequests();
    const bool bHasGrass =
        std::any_of(TokensList.begin(), TokensList.end(), [](const auto& token) { return token->bGrass; });
    if (bHasGrass) ++lNeedGrassGen;
    if (!bRested && !bGrassCollapsed) ProcessGrass();
    for (M3Node& cell : map_config) cell.lTransformsDue += cell.bTransformNode;
    ++lUnsettledTurns;
    bNeedProcessStray = bNeedProcessFloatup = bNeedProcessAutoemit = bNeedProcessChildsOnTurn = true;
}

void M3Board::ProcessRequests() {
    if (bNeedProcessStray) ProcessStray();
    if (bNeedProcessFloatup) ProcessFloatup();
    if (bNeedProcessAutoemit) ProcessAutoemit();
    if (bNeedProcessChildsOnTurn) ProcessChildsOnTurn();
}

bool M3Board::IsNearTokenInCollapsedState(int node) const {
    for (int direction = 0; direction < 4; ++direction)
        if (const int beside = Neighbour(node, direction); beside >= 0)
            if (map_config[beside].token && map_config[beside].token->bCollapseMode) return true;
    return false;
}

// --- Grass ---

void M3Board::ProcessGrass() {
    ActingTokens.clear();
    for (const auto& token : TokensList)
        if (token->bGrass && !token->bCollapseMode && !token->bDelete &&
            !IsNearTokenInCollapsedState(token->node))
            ActingTokens.push_back(token.get());
    const int count = int(ActingTokens.size());
    if (count == 0) return;  // the growth waits
    const int first = PickLastFavouring(count), tries = count * std::min(lNeedGrassGen, kMaxListSize);
    for (int i = 0; i < tries && lNeedGrassGen > 0; ++i)
        if (GrowGrass(*ActingTokens[(first + i) % count], random.Below(4))) --lNeedGrassGen;
    if (bStaticFrame) lNeedGrassGen = 0;  // what has found no place on a moving board goes on waiting
}

bool M3Board::GrowGrass(M3Token& grass, int direction) {
    const int id = grass.lEmitToken > 0 ? grass.lEmitToken : grass.id;
    for (int i = 0; i < 4; ++i) {
        const int node = Neighbour(grass.node, (direction + i) % 4);
        if (node < 0 || map_config[node].mobj) continue;
        M3Token* token = map_config[node].token;
        if (token && (token->bGrass || !IsUsableToken(*token))) continue;
        if (token)
            ReplaceToken(*token, id, grass.node);
        else if (M3Token* grown = MakeToken(id, node))
            StartGlide(*grown, grass.node);
        Sound("sound/ui_window_s.mp3");
        return true;
    }
    return false;
}

// The token collapses like any other, and leaves one of this id on its plate.
void M3Board::ReplaceToken(M3Token& token, int id, int from_node) {
    token.lMakeTokenOnDelete = id;
    token.grass_gen_node = from_node;
    token.bKeepPlate = true;
    CollapseToken(token.node);
}

// --- Transform cells ---

void M3Board::ProcessTransform() {
    if (bSwapInProgress) return;
    if (lTurnsNum == lTransformProcessTurn) {
        lUnsettledTurns = 0;
        return;
    }
    lTransformProcessTurn = lTurnsNum;
    for (M3Node& cell : map_config) cell.lTransformsDue = 0;
    for (size_t i = 0; i < TokensList.size(); ++i) Transform(*TokensList[i]);
}

// Most of what these cells bring are cascades. Who moves on without waiting for them gets them on the moving
// board, between the swaps: matches first, as at rest, then the changes that are due, once a cell's token
// stands still. Only those of the last turn wait for the rest.
void M3Board::ProcessLateTransforms() {
    if (lTransformNodesNum == 0 || lUnsettledTurns < 2 || bSwapInProgress || bLevelComplete) return;
    if (ProcessCombinations()) bStaticFrame = false;
    for (M3Node& cell : map_config) {
        if (cell.lTransformsDue < 2 || !cell.token || !cell.token->IsIdle()) continue;
        --cell.lTransformsDue;
        Transform(*cell.token);
        bStaticFrame = false;
    }
}

void M3Board::Transform(M3Token& token) {
    const M3Node& cell = map_config[token.node];
    if (!cell.bTransformNode || cell.token != &token || token.holder) return;
    if (!token.bPlay || token.bCollapseMode || token.bDelete || token.bDropMode) return;
    token.bMakeTokenOnDeleteUnfade = true;
    ReplaceToken(token, generator.GetRandomToken(), token.node);
    Sound("sound/ui_window_s.mp3");
}

// --- Strays and risers ---

void M3Board::ProcessStray() {
    bNeedProcessStray = false;
    CollectActing([](const M3Token& token) { return token.bStray; });
    for (M3Token* token : ActingTokens) {
        if (token->bDropShock) {
            token->bDropShock = false;
            TokenDesc::SetCode(*token, token->code);
        }
        int ways[4], count = 0;
        for (int direction = 0; direction < 4; ++direction) {
            const int node = Neighbour(token->node, direction);
            if (node < 0) continue;
            const M3Token* other = map_config[node].token;
            const bool bUpwards = direction == 0;
            if (other ? IsUsableToken(*other) : !bUpwards) ways[count++] = node;
        }
        if (count > 0) StraySwap(token->node, ways[PickFirstFavouring(count)]);
    }
}

void M3Board::ProcessFloatup() {
    bNeedProcessFloatup = false;
    CollectActing(
        [](const M3Token& token) { return token.bFloatup || (token.holder && token.holder->bFloatup); });
    for (M3Token* token : ActingTokens) {
        const int side = random.Next() > 0.5 ? -1 : 1;
        const M3Node& cell = map_config[token->node];
        for (const int dx : {0, side, -side}) {
            const int node = NodeIndex(cell.node_x + dx, cell.node_y - 1);
            if (node < 0 || !map_config[node].bUsed) continue;
            const M3Token* other = map_config[node].token;
            if (other ? !IsUsableToken(*other) : dx == 0) continue;
            StraySwap(token->node, node);
            break;
        }
    }
}

// A match hits what is beside it only when it vanishes. On a moving board it may have just been made, so what
// stands there stays: it would escape the hit that the player aimed at it.
template <class Test>
void M3Board::CollectActing(Test test) {
    ActingTokens.clear();
    for (const auto& token : TokensList) {
        if (token->bCollapseMode || token->bDelete || !test(*token)) continue;
        if (bStaticFrame || !IsNearTokenInCollapsedState(token->node)) ActingTokens.push_back(token.get());
    }
}

// --- Throwers ---

void M3Board::ProcessAutoemit() {
    bNeedProcessAutoemit = false;
    for (size_t i = 0; i < TokensList.size(); ++i)  // the list grows
        if (TokensList[i]->bEmitter && TokensList[i]->bAutoEmit) ProcessEmitter(*TokensList[i]);
    for (const auto& object : ObjectsList) ProcessEmitterObject(*object);
}

void M3Board::ProcessEmitter(M3Token& emitter) {
    if (emitter.holder || !emitter.bEmitter || !emitter.desc || emitter.lEmitFrame == lCurrentFrame) return;
    if (emitter.lEmitterPhasesNum > 0 && !NextPhase(emitter)) return;
    emitter.lEmitFrame = lCurrentFrame;
    const TokenDesc* thrown = tokens.Find(emitter.lEmitToken);
    const bool bCover = thrown && thrown->sType == "holder";
    M3Token* target = FindEmitterTarget(bCover, &emitter, nullptr, 0);
    if (target) ThrowToken(emitter.lEmitToken, *target, emitter.node, emitter.vPos, bCover);
}

// True when the emitter has gone through all its phases and throws.
bool M3Board::NextPhase(M3Token& emitter) {
    Effect("token_collapse", Centre(emitter.vPos));
    Sound("sound/ui_window_s.mp3", 2);
    const bool bThrows = ++emitter.lEmitterPhase >= emitter.lEmitterPhasesNum;
    if (bThrows) emitter.lEmitterPhase = 0;
    const std::vector<int32_t>& phases = emitter.desc->phases;
    if (emitter.lEmitterPhase < int(phases.size()))
        TokenDesc::SetCode(emitter, phases[emitter.lEmitterPhase]);
    return bThrows;
}

void M3Board::ProcessEmitterObject(M3Object& object) {
    if (!object.bOnTurnEmit || object.lEmitFrame == lCurrentFrame) return;
    object.lEmitFrame = lCurrentFrame;
    const TokenDesc* thrown = tokens.Find(object.lEmitToken);
    if (!thrown) return;
    const bool bCover = thrown->sType == "holder";
    M3Token* target = FindEmitterTarget(bCover, nullptr, &object, object.lEmitToken);
    if (!target) return;
    object.SetFlash(1);
    if (!bCover) {
        ThrowToken(object.lEmitToken, *target, object.node, object.vPos, false);
        return;
    }
    const bool bGrows = target->holder && target->holder->id == object.lEmitToken;
    MakeHolder(bGrows ? target->holder->child_id : object.lEmitToken, target->node);
    Effect("token_collapse", Centre(target->vPos));
    Sound("sound/ui_window_s.mp3", 2);
}

void M3Board::ThrowToken(int id, M3Token& target, int from_node, const CVector& from, bool bEmitHolder) {
    M3Token* token = MakeToken(id, -1);
    if (!token) return;
    token->node = target.node;
    token->prev_node = from_node;
    token->vPos = from;
    token->bEmitMode = true;
    token->bEmitHolder = bEmitHolder;
    token->fMoveTime = 0;
    target.bEmitModeTarget = target.bStatic = target.bNoSwap = true;
}

// An emitter takes the first in the list, an object draws one of those around it.
M3Token* M3Board::FindEmitterTarget(bool bCover, const M3Token* emitter, const M3Object* mobj,
                                    int holder_id) {
    TargetTokens.clear();
    for (const auto& token : TokensList) {
        if (!IsEmitterTarget(*token, bCover, mobj ? holder_id : 0)) continue;
        const M3Node& cell = map_config[token->node];
        if (mobj) {
            M3Area reach = *mobj;
            --reach.node_x, --reach.node_y, reach.size_x += 2, reach.size_y += 2;
            if (reach.IsNodeInside(cell.node_x, cell.node_y)) TargetTokens.push_back(token.get());
            continue;
        }
        const M3Node& from = map_config[emitter->node];
        const int distance =
            std::max(std::abs(cell.node_x - from.node_x), std::abs(cell.node_y - from.node_y));
        if (emitter->lEmitRange <= 0 || distance <= emitter->lEmitRange) return token.get();
    }
    return TargetTokens.empty() ? nullptr : TargetTokens[PickFirstFavouring(int(TargetTokens.size()))];
}

bool M3Board::IsEmitterTarget(const M3Token& token, bool bCover, int holder_id) const {
    if (!token.IsIdle() || token.parent_id > 0 || token.bGround || token.bStatic || token.bEmitter ||
        token.bNoCollapse || map_config[token.node].bTransformNode)
        return false;
    if (token.holder) {  // an object lays a bigger cover over its own
        const M3Token& holder = *token.holder;
        const bool bGrows = bCover && holder_id > 0 && holder.id == holder_id && holder.child_id != 0;
        if (holder.bGround || !bGrows) return false;
    }
    if (bCover) return token.bPlay || token.bBonus || token.bPrism || token.bBlocker;
    return token.bPlay && !token.bCollectable && !token.bPrism && !token.bBonus && !token.bBlocker;
}

// --- Growing covers ---

void M3Board::ProcessChildsOnTurn() {
    bNeedProcessChildsOnTurn = false;
    for (size_t i = 0; i < TokensList.size(); ++i) {
        M3Token* holder = TokensList[i]->holder.get();
        if (!holder || holder->turnchild != 1 || holder->child_id <= 0) continue;
        if (holder->collapse_frame == lProcessChildsTurn) continue;  // broken in this very turn
        ConvertToken(*holder, holder->child_id);
        Effect("token_collapse", Centre(TokensList[i]->vPos));
        Sound("sound/ui_window_s.mp3", 2);
    }
    ++lProcessChildsTurn;
}
