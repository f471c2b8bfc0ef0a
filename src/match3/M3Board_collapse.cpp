// Everything that is hit, breaks or leaves the board. All of it goes through CollapseToken: the order of its
// rules decides whether a hit removes the token, breaks a layer or its cover, or does nothing.
#include <algorithm>

#include "match3/M3Board.h"

void M3Board::CollapseToken(int node, Hit hit) {
    if (!IsRestless()) fWinAnimTime = fWinStaticWaitTime = 0;  // a cascade makes the celebration wait
    if (!IsInside(node)) return;

    M3Token* token = map_config[node].token;
    if (!token) {
        if (hit.bBlast) HitPlate(node);
        return;
    }
    // Each of these is true when it has dealt with the hit and the token stays.
    if (SpareUnbreakable(*token, hit)) return;
    if (token->bDropMode || token->bEmitMode || token->bEmitModeTarget) return;
    if (SparePrism(*token, hit)) return;
    if (SpareFromMatches(*token, hit)) return;
    if (token->bCollapseMode) return;
    if (SpareCollectable(*token, hit)) return;
    if (BreakLayer(*token, hit)) return;
    if (BreakCover(*token, hit)) return;

    StartCollapse(*token, hit);
    if (!hit.bTeleport) BookCollapse(*token, hit);
}

// A hit makes some emitters throw. Only their own time removes tokens of this kind.
bool M3Board::SpareUnbreakable(M3Token& token, const Hit& hit) {
    if (!token.bNoCollapse) return false;
    if (token.bEmitter && !token.bAutoEmit) ProcessEmitter(token);
    return !hit.bAutoCollapse;
}

bool M3Board::SparePrism(M3Token& token, const Hit& hit) {
    if (!token.bPrism || hit.bPrismRemove || hit.bTeleport) return false;
    CollapsePlate(token.node);
    CollapseHolder(token);
    return true;
}

bool M3Board::SpareFromMatches(M3Token& token, const Hit& hit) {
    if (!token.bBlastCollapse || hit.bBlast || hit.bTeleport) return false;
    if (token.holder && (token.holder->bGround || token.holder->bBlockerCollapse)) CollapseHolder(token);
    return true;
}

bool M3Board::SpareCollectable(M3Token& token, const Hit& hit) {
    if (!token.bCollectable || hit.bExit || hit.bTeleport) return false;
    CollapseHolder(token);
    return true;
}

// A blocker with a parent steps down one layer and stays.
bool M3Board::BreakLayer(M3Token& token, const Hit& hit) {
    if (!token.bBlocker || token.parent_id <= 0 || hit.bTeleport || hit.bIgnoreParents) return false;
    if (!token.sBreakTexture.empty()) {
        BreakPieces(token.bBreakGravity ? "blocker_collapse_g" : "blocker_collapse", token, token.fIniScale);
        Sound(token.sBreakSound, 0.5);
    } else if (token.bConvertAnim) {
        Effect("token_collapse", Centre(token.vPos));
        Sound(token.sBreakSound, 2);
    }
    ConvertToken(token, token.parent_id);
    if (hit.bBlast && !token.bKeepPlate) HitPlate(token.node);
    return true;
}

// A cover takes the hit for its token, except one that floats up: both go.
bool M3Board::BreakCover(M3Token& token, const Hit& hit) {
    if (!token.holder || hit.bTeleport) return false;
    const bool bBoth = token.holder->bFloatup;
    CollapseHolder(token);
    return !bBoth;
}

void M3Board::StartCollapse(M3Token& token, const Hit& hit) {
    token.bCollapseMode = true;
    token.bCollapseByBlast = hit.bBlast;
    token.bCollapseByTeleport = hit.bTeleport;
    token.fMoveTime = token.fCollapseTime = 0;

    if (token.bGrass) bGrassCollapsed = true;
    if (token.bPlay) {
        static constexpr std::string_view kSounds[] = {"sound/token_single1.mp3", "sound/token_single2.mp3",
                                                       "sound/token_single3.mp3"};
        Sound(kSounds[PickFirstFavouring(int(std::size(kSounds)))]);
    }
    if (!hit.bTeleport) {
        UpdateBonusCounter(token);
        if (token.id == TOKEN_FISH) UpdateAchievEventsCounter(AEVENT_FISH_CATCH);
        if (token.id == TOKEN_CRAB) UpdateAchievEventsCounter(AEVENT_CRAB_CATCH);
        CollapseCloud(token.node);
    }
    if (token.IsGround()) {
        listener.DetGroundCodes();
        Sound("sound/break_dirt.mp3", 0.5);
    }
}

// What a removal brings is booked when it starts, not when its animation has ended.
void M3Board::BookCollapse(M3Token& token, const Hit& hit) {
    BookPrismCharge(token);
    BookExtraTurns(token);
    CountGoals(token.id);
    if (!token.bKeepPlate) CollapsePlate(token.node);
    TestLevelComplete();

    if (!token.sBreakTexture.empty()) {
        BreakPieces(token.bBreakGravity ? "blocker_collapse_g" : "blocker_collapse", token);
        token.bDontDraw = true;
    }
    Effect("token_collapse", Centre(token.vPos));
    Sound(token.sBreakSound, 0.95);
    if (hit.bIgnoreParents) return;
    BecomeParent(token);
    BecomeRandomToken(token);
}

void M3Board::BookPrismCharge(const M3Token& token) {
    if (token.lPrismCharge == 0) return;
    lPrismCharge += token.lPrismCharge;
    const bool bWon = lPrismCharge >= lPrismChargeMax;
    if (bWon) {
        lPrismCharge -= lPrismChargeMax;
        ++lPrismDropNum;
    }
    listener.SetCharge(std::clamp(double(lPrismCharge) / lPrismChargeMax, 0.0, 1.0));
    if (bWon) listener.SetChargeGlow();
}

void M3Board::BookExtraTurns(M3Token& token) {
    if (token.lExtraTurnOnCollapse == 0) return;
    lTurnsNum += token.lExtraTurnOnCollapse * (bTimeLevel ? 2 : 1);
    token.lExtraTurnOnCollapse = 0;
    listener.SetTurns(lTurnsNum, bTimeLevel);
}

void M3Board::BecomeParent(M3Token& token) {
    if (token.parent_id <= 0 || !tokens.Find(token.parent_id)) return;
    token.bCollapseMode = false;
    token.bDontDraw = false;
    ConvertToken(token, token.parent_id);
    token.bConvertedOnCollapse = true;
}

void M3Board::BecomeRandomToken(M3Token& token) {
    const int id = token.bRandomTokenOnCollapse ? generator.GetRandomListTokenID() : 0;
    if (id <= 0 || !tokens.Find(id)) return;
    BreakPieces(token.sBreakTexture.empty() ? "blocker_collapse_mask" : "blocker_collapse", token);
    Sound(token.sBreakSound, 0.5);
    ReleaseSparkTarget(token);
    token.Reset();
    token.bDontDraw = false;
    MakeToken(id, token.node, false, &token);
    token.bConvertedOnCollapse = true;
    token.dwFrameIgnoreCombo = dwProcessFrame;
}

// Breaks the outer layer of a token's cover.
void M3Board::CollapseHolder(M3Token& host) {
    if (!host.holder) return;
    M3Token& holder = *host.holder;
    if (holder.bNoBreakAnim) {
        Effect("token_collapse", Centre(host.vPos));
        Sound(holder.sBreakSound, 2);
    } else {
        holder.node = host.node;
        BreakPieces(holder.sBreakTexture.empty() ? "blocker_collapse_mask" : "blocker_collapse", holder);
        Sound(holder.sBreakSound, 0.5);
    }
    CountGoals(holder.id);
    if (holder.parent_id > 0 && tokens.Find(holder.parent_id)) {
        ConvertToken(holder, holder.parent_id);
        holder.collapse_frame = lProcessChildsTurn;  // it doesn't grow back in the same turn
        return;
    }
    const bool bWasGround = holder.bGround;
    host.holder.reset();
    if (bWasGround) listener.DetGroundCodes();
}

// A plate that is hit on its own, not through its token.
void M3Board::HitPlate(int node) {
    CollapsePlate(node);
    TestLevelComplete();
}

void M3Board::CollapsePlate(int node) {
    M3Token* plate = map_config[node].plate;
    if (!plate || plate->bCollapseMode || plate->bCollectable) return;
    CountGoals(plate->id, plate->bCorall ? std::string_view() : plate->sType);
    if (plate->parent_id > 0 && tokens.Find(plate->parent_id)) {
        ConvertToken(*plate, plate->parent_id);
        return;
    }
    plate->bCollapseMode = true;
    plate->fCollapseTime = 0;
}

// Off the board, without any consequence.
void M3Board::RemovePlate(int node) {
    const auto found = std::find_if(PlatesList.begin(), PlatesList.end(),
                                    [&](const auto& plate) { return plate->node == node; });
    if (found == PlatesList.end()) return;
    map_config[node].plate = nullptr;
    std::swap(*found, PlatesList.back());
    PlatesList.pop_back();
}

void M3Board::DeletePlate(int node) {
    RemovePlate(node);
    if (map_config[node].card) ProcessCardCollapse(*map_config[node].card);
}

void M3Board::ProcessCardCollapse(M3Card& card) {
    if (card.bCollapseMode || IsCardCovered(card)) return;
    card.bCollapseMode = true;
    Sound("sound/ui_window_s.mp3");
}

void M3Board::CollapseCloud(int node) {
    M3Node& cell = map_config[node];
    if (!cell.bCloud) return;
    Effect("token_collapse", Centre(cell.vPos));
    if (cell.lCloudVal > 0) {
        cell.lCloudVal = 0;
        return;
    }
    cell.bCloud = false;
    CountGoals(TOKEN_CLOUD);
}

void M3Board::DeleteToken(int node, bool bEditMode, M3Token* token) {
    if (!token) {
        const auto found = std::find_if(TokensList.begin(), TokensList.end(),
                                        [&](const auto& entry) { return entry->node == node; });
        if (found == TokensList.end()) return;
        token = found->get();
    }
    token->bDelete = true;
    token->linked_ps = 0;
    const bool bHitsNeighbours = !bEditMode && !token->bBonus && !token->bCollapseByTeleport &&
                                 !token->bBlocker && token->grass_gen_node < 0;
    if (bHitsNeighbours) ProcessBlockers(node);
    DeleteTokenX(token);
}

void M3Board::ReleaseTokens() {
    for (auto& token : TokensList) removed.push_back(std::move(token));
    TokensList.clear();
    for (M3Node& cell : map_config) cell.token = nullptr;
}

// Off the list alone: no neighbour is hit. Its cell may hold the token that took its place.
void M3Board::DeleteTokenX(M3Token* token) {
    const auto found = std::find_if(TokensList.begin(), TokensList.end(),
                                    [&](const auto& entry) { return entry.get() == token; });
    if (found == TokensList.end()) return;
    token->bDelete = true;
    token->linked_ps = 0;
    if (IsInside(token->node) && map_config[token->node].token == token)
        map_config[token->node].token = nullptr;

    const size_t index = found - TokensList.begin();
    removed.push_back(std::move(*found));
    if (index + 1 < TokensList.size()) *found = std::move(TokensList.back());
    TokensList.pop_back();
    if (index < TokensList.size() && TokensList[index]->bEmitMode) SortEmitToken(index);
}

// Tokens in flight stay behind the others in the list, so that they are drawn over them.
void M3Board::SortEmitToken(size_t index) {
    for (size_t i = TokensList.size() - 1; i > index; --i) {
        if (TokensList[i]->bEmitMode) continue;
        std::swap(TokensList[i], TokensList[index]);
        return;
    }
}

void M3Board::TokenListTop(const M3Token* token) {
    for (auto& entry : TokensList) {
        if (entry.get() != token) continue;
        std::swap(entry, TokensList.back());
        return;
    }
}
