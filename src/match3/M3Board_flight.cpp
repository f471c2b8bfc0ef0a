// What flies over the board and hits it later: sparks, thrown tools, the rays of a prism. And the push waves
// of blasts, which only the drawing sees.
#include <algorithm>
#include <cmath>

#include "match3/M3Board.h"

namespace {

// How far the cross must turn until one of its arms points there. They start along row and column.
double AngleToNextArm(double dx, double dy) {
    if (dx == 0 && dy == 0) return 0;
    while (dx < 0 || dy <= 0) {  // into the quarter that begins below the centre
        const double turned = -dy;
        dy = dx;
        dx = turned;
    }
    return std::atan2(dx, dy);
}

}  // namespace

void M3Board::ProcessFlights(double dt) {
    ProcessSparks(dt);
    ProcessTools(dt);
    for (M3PrismRay& ray : PrismRays) ray.fTime += dt;
}

void M3Board::Spark(int node0, int node1) {
    if (node1 < 0) {
        M3Token* target = FindSparkTarget();
        if (!target) return;
        node1 = target->node;
        M3Token& marked = target->holder ? *target->holder : *target;
        marked.bSparkTarget = marked.bStatic = marked.bNoSwap = true;
    }
    if (!IsInside(node0) || !IsInside(node1)) return;
    const double flight = 0.5 + 0.5 * random.Next();
    fSparkTimeDelay = std::max(fSparkTimeDelay, flight + 0.5);
    Sparks.push_back({.number = ++last_flight,
                      .node0 = node0,
                      .node1 = node1,
                      .fTime = 0,
                      .fFlightTime = flight,
                      .lApexSign = random.Next() >= 0.5 ? 1 : -1});
}

// Tokens that the goals need come first.
M3Token* M3Board::FindSparkTarget() {
    const auto isCandidate = [](const M3Token& token) {
        return token.IsIdle() && !token.bCollectable && !token.bNoCollapse && !token.bPrism &&
               !token.bSparkTarget && !(token.holder && token.holder->bSparkTarget);
    };
    for (const bool bTargets : {true, false}) {
        TargetTokens.clear();
        for (const auto& token : TokensList)
            if (isCandidate(*token) && IsLevelTarget_Token(*token) == bTargets)
                TargetTokens.push_back(token.get());
        if (!TargetTokens.empty()) return TargetTokens[PickFirstFavouring(int(TargetTokens.size()))];
    }
    return nullptr;
}

void M3Board::ReleaseSparkTarget(M3Token& token) {
    if (token.bSparkTarget) token.bSparkTarget = token.bStatic = token.bNoSwap = false;
}

void M3Board::ProcessSparks(double dt) {
    for (M3Spark& spark : Sparks) spark.fTime += dt;
    for (size_t i = 0; i < Sparks.size();) {  // a hit may set off more sparks
        if (Sparks[i].fTime < Sparks[i].fFlightTime + M3Spark::fFadeTimeMax) {
            ++i;
            continue;
        }
        const int node = Sparks[i].node1;
        Sparks.erase(Sparks.begin() + i);
        CollapseToken(node, {.bBlast = true});
        Sound("sound/ui_task.mp3");
    }
}

void M3Board::ProcessTools(double dt) {
    for (size_t i = 0; i < ToolsInFlight.size(); ++i) {
        M3ToolFlight& tool = ToolsInFlight[i];
        tool.fTime += dt;
        if (tool.bHit || tool.fTime < M3ToolFlight::fInTimeMax) continue;
        tool.bHit = true;
        Effect("combo_bonus", Centre(map_config[tool.node].vPos));
        OnFXPanelBonus(tool.bonus_code, tool.node);
    }
    std::erase_if(ToolsInFlight,
                  [](const M3ToolFlight& tool) { return tool.fTime >= M3ToolFlight::fTimeMax; });
}

void M3Board::AddBlast(const CVector& corner, double radius, double timemax) {
    BlastList.push_back({corner.x, corner.y, radius * radius, 0, timemax});
}

void M3Board::ProcessBlast(double dt) {
    for (size_t i = 0; i < BlastList.size();) {
        BlastList[i].time += dt;
        if (BlastList[i].time < BlastList[i].timemax) {
            ++i;
            continue;
        }
        BlastList[i] = BlastList.back();
        BlastList.pop_back();
    }
}

// A cross sweeps before it leaves: one long frame may have been all of its time.
void M3Board::ProcessPrismSweep() {
    const auto isOver = [](const M3PrismRay& ray) { return ray.fTime >= M3PrismRay::fTimeMax; };
    const auto latest = std::ranges::find(PrismRays, prism_ray, &M3PrismRay::number);
    if (latest != PrismRays.end()) {
        SweepColour(*latest);
        if (isOver(*latest)) prism_ray = 0;
    }
    std::erase_if(PrismRays, isOver);
}

// Each token of the swept kind goes when one of the four arms of the cross passes it.
void M3Board::SweepColour(const M3PrismRay& cross) {
    const M3Node& centre = map_config[cross.node];
    const double turned = cross.Angle();
    for (size_t i = 0; i < TokensList.size(); ++i) {
        M3Token& token = *TokensList[i];
        if (token.id != lPrismCollapseID || token.prism_index == lPrismIndex) continue;
        if (token.bEmitMode || token.bDropMode || token.bCollapseMode) continue;
        if (token.holder && token.holder->bNoPrism) continue;
        const M3Node& cell = map_config[token.node];
        if (AngleToNextArm(cell.node_x - centre.node_x, cell.node_y - centre.node_y) > turned) continue;
        token.prism_index = lPrismIndex;
        CollapseToken(token.node);
        Effect("node_glow", Centre(token.vPos));
    }
}
