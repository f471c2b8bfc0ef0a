// One frame of everything that moves on the grid: falls, swaps, flights, collapses, and what happens when the
// board has come to rest.
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "match3/M3Board.h"

namespace {

// Seconds for one cell of a fall, by the cells fallen before it: a long fall gathers speed.
constexpr int kFastestFall = 6;
const std::array<double, kFastestFall + 1> kFallTimes = [] {
    std::array<double, kFastestFall + 1> times{};
    for (int i = 0; i <= kFastestFall; ++i)
        times[i] =
            M3Board::fTokenDropTimeMax * (1 - 0.75 * std::sin(std::numbers::pi / 2 * i / kFastestFall));
    return times;
}();

int Sign(int value) {
    return (value > 0) - (value < 0);
}

}  // namespace

void M3Board::ProcessTokens(double dt, bool bFrameEnds) {
    const double step = bEditModePlayTest && bEditModePlayTestAuto ? dt * 10 : dt;
    if (!prism_ray && !bSwapInProgress) ProcessRefill();
    ProcessPlates(step);

    bStaticFrame = !prism_ray;
    bJumpAnim = false;
    // A removal puts the last token into the gap: that one waits for the next frame.
    for (size_t i = 0; i < TokensList.size(); ++i) ProcessToken(*TokensList[i], dt, step);
    ProcessSwapEnd();
    ProcessLateTransforms();
    ProcessShuffleEnd();
    ProcessUnrest(step);
    if (bStaticFrame && !bShuffleInProgress) ProcessRest();

    constexpr int kFramesBeforeLoss = 10;
    lStaticFramesNum = bStaticFrame ? lStaticFramesNum + bFrameEnds : 0;
    if (bFrameEnds && lStaticFramesNum > kFramesBeforeLoss && lTurnsNum <= 0) TestLevelFailed();
    if (bStaticFrame) TakeOffExits();
}

void M3Board::ProcessPlates(double step) {
    for (size_t i = 0; i < PlatesList.size(); ++i) {
        M3Token& plate = *PlatesList[i];
        if (!plate.bCollapseMode) continue;
        plate.fCollapseTime += step;
        if (plate.fCollapseTime < fTokenCollapseTimeMax) continue;
        plate.bCollapseMode = false;
        DeletePlate(plate.node);
    }
}

void M3Board::ProcessToken(M3Token& token, double dt, double step) {
    if (token.bAutoCollapseByTime && token.fAutoCollapseTime > 0) bStaticFrame = false;
    if (!token.bDropMode) token.lDropNodes = 0;

    if (token.bCollapseMode) {
        bStaticFrame = false;
        ProcessCollapse(token, step);
    } else if (token.bEmitMode) {
        bStaticFrame = false;
        ProcessEmitFlight(token, step);
    } else if (token.bDropMode) {
        bStaticFrame = false;
        ProcessFall(token, step);
    } else if (token.bJumpAnim) {
        bJumpAnim = true;
        ProcessJump(token, step);
    } else if (token.bSwapMode) {
        bStaticFrame = false;
        ProcessSwapMotion(token, step);
    } else if (token.bShuffleMode) {
        bStaticFrame = false;
        token.bShuffleMode = !Glide(token, step, fShuffleTimeMax);
    } else if (token.bAutoCollapseByTime) {
        token.fAutoCollapseTime -= dt;
        if (token.fAutoCollapseTime <= 0) CollapseToken(token.node, {.bAutoCollapse = true});
    }

    if (token.linked_ps) {
        const CVector centre = Centre(token.vPos);
        if (!listener.MoveParticles(token.linked_ps, centre.x, centre.y)) token.linked_ps = 0;
    }
}

void M3Board::ProcessCollapse(M3Token& token, double step) {
    token.fCollapseTime += token.bCollapseByTeleport ? step * 1.5 : step;
    if (token.fCollapseTime < fTokenCollapseTimeMax) return;
    token.fCollapseTime = fTokenCollapseTimeMax;
    token.bCollapseMode = false;
    token.vPos = map_config[token.node].vPos;

    // A bonus that a blast has reached covers its own cell, too.
    if (!token.bCollapseByTeleport && map_config[token.node].token == &token)
        CheckAndUseBonus(token.node, token.bCollapseByBlast);

    if (token.bEmitModeTarget) {  // what was thrown at it has its place already
        DeleteTokenX(&token);
        return;
    }
    DeleteToken(token.node, false, &token);
    LeaveBehind(token);
}

// A match of four or more leaves a bonus, grass leaves grass, a transform cell another colour.
void M3Board::LeaveBehind(const M3Token& gone) {
    if (gone.bMakeBonusOnDelete) {
        int id = gone.lBonusCode;
        if (player.lLineBlastOnBonus > 0 && player.lLineBlastOnBonus == id)
            id = random.Next() > 0.5 ? TOKEN_ROW_BLAST : TOKEN_COLUMN_BLAST;
        if (M3Token* bonus = MakeToken(id, gone.node)) {
            const CVector centre = Centre(bonus->vPos);
            bonus->linked_ps = listener.NewParticles("combo_bonus", centre.x, centre.y);
        }
    } else if (gone.lMakeTokenOnDelete >= 0 && gone.grass_gen_node >= 0) {
        M3Token* token = MakeToken(gone.lMakeTokenOnDelete, gone.node);
        if (!token) return;
        StartGlide(*token, gone.grass_gen_node);
        if (gone.bMakeTokenOnDeleteUnfade) token->fUnfadeTime = fUnfadeTimeMax;
    }
}

void M3Board::StartGlide(M3Token& token, int from_node) {
    token.prev_node = from_node;
    token.vPos = map_config[from_node].vPos;
    token.bShuffleMode = true;
    token.fMoveTime = 0;
}

// Straight on from where it is to its cell. True when it has arrived.
bool M3Board::Glide(M3Token& token, double step, double duration) {
    const CVector& to = map_config[token.node].vPos;
    const double left = duration - token.fMoveTime;
    token.fMoveTime = std::min(token.fMoveTime + step, duration);
    const bool bArrived = step >= left;
    token.vPos = bArrived ? to
                          : CVector(token.vPos.x + (to.x - token.vPos.x) * step / left,
                                    token.vPos.y + (to.y - token.vPos.y) * step / left);
    return bArrived;
}

void M3Board::ProcessFall(M3Token& token, double step) {
    const M3Node& cell = map_config[token.node];
    const int fallen = std::min(token.lDropNodes, kFastestFall);
    const double duration = kFallTimes[fallen];
    token.fMoveTime += step;
    if (token.fMoveTime < duration) {
        const double part = token.fMoveTime / duration;
        const bool bFromAbove = token.prev_node < 0;
        const double fromX = bFromAbove ? cell.vPos.x : map_config[token.prev_node].vPos.x;
        const double fromY = bFromAbove ? cell.vPos.y - node_size : map_config[token.prev_node].vPos.y;
        token.vPos.x = fromX + (cell.vPos.x - fromX) * part;
        token.vPos.y = fromY + node_size * part;
        return;
    }
    token.fMoveTime = duration;
    token.bDropMode = false;
    ++token.lDropNodes;
    token.vPos = cell.vPos;
    if (token.IsGround()) listener.DetGroundUV(token);
    if (token.bCollectable && cell.bExit) CollapseToken(token.node, {.bExit = true});

    const bool bHeavy = token.bGround || (token.holder && !token.holder->bGround);
    if (token.bCollapseMode || bHeavy) return;
    token.bJumpAnim = true;
    token.fJumpTime = 0;
    token.fJumpAmp = (fallen + 1) * 8.0 / 6;
}

void M3Board::ProcessJump(M3Token& token, double step) {
    token.vPos = map_config[token.node].vPos;
    token.fJumpTime += step;
    token.bJumpAnim = token.fJumpTime < token.fJumpTimeMax;
    if (!token.bJumpAnim) return;
    const double height = std::sin(std::numbers::pi * token.fJumpTime / token.fJumpTimeMax);
    token.vPos.y -= node_size * 0.025 * token.fJumpAmp * height;
}

void M3Board::ProcessEmitFlight(M3Token& token, double step) {
    if (!Glide(token, step, fEmitTimeMax)) return;
    Sound("sound/ui_task.mp3", 0.5);
    if (token.bEmitHolder)
        LandHolder(token);
    else
        LandToken(token);
}

void M3Board::LandHolder(M3Token& thrown) {
    MakeHolder(thrown.id, thrown.node);
    if (M3Token* target = map_config[thrown.node].token)
        target->bEmitModeTarget = target->bStatic = target->bNoSwap = false;
    DeleteTokenX(&thrown);
}

// The thrown token takes the cell of its target, which goes on collapsing beneath it.
void M3Board::LandToken(M3Token& thrown) {
    if (M3Token* target = map_config[thrown.node].token) {
        target->bEmitModeTarget = false;
        CollapseToken(thrown.node);
        target->bEmitModeTarget = true;
        if (!target->bCollapseMode) DeleteTokenX(target);
    }
    map_config[thrown.node].token = &thrown;
    thrown.bEmitMode = false;
}

void M3Board::ProcessSwapMotion(M3Token& token, double step) {
    const double duration = token.swap_line ? fTokenSwapTimeMax * 0.75 : fTokenSwapTimeMax;
    if (!Glide(token, step, duration)) return;
    token.fMoveTime = 0;
    token.bSwapMode = false;
    if (token.swap_line && !bBackSwap) SwapOn(token);
}

// A line-swap token goes on in the direction of its last step until something stops it. Another one does, too:
// it would set off in its turn, and the two might push each other for ever.
void M3Board::SwapOn(M3Token& token) {
    const M3Node &from = map_config[token.prev_node], &to = map_config[token.node];
    const int dx = Sign(to.node_x - from.node_x);
    const int dy = dx ? 0 : to.node_y > from.node_y ? 1 : -1;
    const int next = NodeIndex(to.node_x + dx, to.node_y + dy);
    if (next < 0 || !map_config[next].bUsed) return;
    if (map_config[next].token && map_config[next].token->swap_line) return;
    TokenListTop(&token);
    SwapTokens(token.node, next, false, true);
}

void M3Board::ProcessShuffleEnd() {
    if (!bShuffleInProgress) return;
    for (const auto& token : TokensList)
        if (token->bShuffleMode) return;
    bShuffleInProgress = false;
    fHelpTime = fHelpTimeMax;  // look for a move at once
}

// Some boards never come to rest, such as one whose teleport feeds itself. So that they have hints, shuffles
// and an end, too, what moves too long after a move no longer counts.
void M3Board::ProcessUnrest(double step) {
    fUnrestTime = bStaticFrame ? 0 : fUnrestTime + step;
    if (IsRestless()) bStaticFrame = true;
}

// Nothing moves: first the matches that have come about, then, once, what acts after each turn.
void M3Board::ProcessRest() {
    if (ProcessCombinations()) {
        LetMove();
        return;
    }
    if (lNeedGrassGen) {
        if (bGrassCollapsed)
            lNeedGrassGen = 0, bGrassCollapsed = false;
        else
            ProcessGrass();
    }
    if (!bJumpAnim) ProcessRequests();
    if (lTransformNodesNum > 0) ProcessTransform();
}

void M3Board::TakeOffExits() {
    for (size_t i = 0; i < TokensList.size(); ++i) {
        const M3Token& token = *TokensList[i];
        if (token.bCollectable && map_config[token.node].bExit) CollapseToken(token.node, {.bExit = true});
    }
}
