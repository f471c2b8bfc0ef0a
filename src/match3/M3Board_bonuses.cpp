// What bonus tokens and the tools of the panel do to the board.
#include <algorithm>
#include <cmath>

#include "match3/M3Board.h"

bool M3Board::CheckAndUseBonus(int node, bool bCollapseCenterNode) {
    M3Token* token = GetToken(node);
    if (!token || !token->bBonus || token->bBonusProcessed || token->bCollapseMode) return false;
    if (token->dwFrameIgnoreCombo == dwProcessFrame) return false;

    // Under a cover that allows swaps the bonus breaks its cover only, and can fire again.
    const bool bCovered = bCollapseCenterNode && IsHeldDown(*token);
    if (token->bPrism) {
        constexpr int kTwoPrismsBlast = 7;
        M3Token* partner = token->prev_node != node ? GetToken(token->prev_node) : nullptr;
        if (!partner || !IsPrismPartner(*partner)) return false;
        if (!partner->bPrism) {
            FirePrism(*token, *partner);
            token->bBonusProcessed = !bCovered;
            return true;
        }
        partner->bBonusProcessed = !IsHeldDown(*partner);
        CollapseToken(node, {.bPrismRemove = true});
        CollapseToken(partner->node, {.bPrismRemove = true});
        token->lBlast = kTwoPrismsBlast;
    }
    if (token->lLineBlast > 0)
        FireLine(*token, bCollapseCenterNode);
    else
        FireBlast(*token, bCollapseCenterNode);
    token->bBonusProcessed = !bCovered && !token->bConvertedOnCollapse;
    token->bConvertedOnCollapse = false;
    return true;
}

// Collects everything of its partner's kind; ProcessPrismSweep does it while the rays turn.
void M3Board::FirePrism(M3Token& prism, const M3Token& partner) {
    ++lPrismIndex;
    lPrismCollapseID = partner.id;
    prism_ray = ++last_flight;
    PrismRays.push_back({.number = prism_ray, .node = prism.node, .fTime = 0});
    Sound("sound/bonus_prism.mp3");
    CollapseToken(prism.node, {.bPrismRemove = true});
    if (!bEditMode) listener.TutorialEvent("event_prism");
}

void M3Board::FireLine(const M3Token& token, bool bCollapseCenterNode) {
    const M3Node& centre = map_config[token.node];
    const bool bRow = token.lLineBlast == 1, bColumn = token.lLineBlast == 2;
    Sound("sound/ui_task.mp3");
    Effect("line_blast", Centre(centre.vPos), token.lLineBlast - 1);
    for (size_t i = 0; i < map_config.size(); ++i) {
        const M3Node& cell = map_config[i];
        const bool bHit = (bRow && cell.node_y == centre.node_y) || (bColumn && cell.node_x == centre.node_x);
        if (bHit && (bCollapseCenterNode || int(i) != token.node)) BlastNode(int(i));
    }
    if (!bEditMode) listener.TutorialEvent("event_line_blast");
}

void M3Board::FireBlast(const M3Token& token, bool bCollapseCenterNode) {
    static constexpr double kVolumes[] = {1, 0.6, 0.7, 0.8, 0.9};
    const int node = token.node, blast = token.lBlast;
    const double radius = BlastRadius(blast);
    AddBlast(token.vPos, (radius + 2 + blast - 1) * node_size, 0.5);
    ForDisc(node, radius, [&](int cell) {
        if (bCollapseCenterNode || cell != node) BlastNode(cell);
    });
    Effect("bonus_explode", Centre(map_config[node].vPos), blast);
    if (!bEditMode) listener.TutorialEvent("event_map_blast");
    Sound("sound/bonus_exp.mp3", blast >= 0 && blast < int(std::size(kVolumes)) ? kVolumes[blast] : 1);
}

void M3Board::BlastNode(int node) {
    M3Token* token = map_config[node].token;
    if (!token) {
        if (map_config[node].plate) CollapseToken(node, {.bBlast = true});
    } else if (token->bCollectable) {
        CollapseHolder(*token);
    } else if (token->bPrism) {
        CollapseToken(node, {.bBlast = true});
    } else if (token->bDropMode) {
        return;
    } else if (token->bCollapseMode) {
        CollapsePlate(node);
    } else {
        CollapseToken(node, {.bBlast = true});
    }
}

void M3Board::OnFXPanelBonus(int bonus_code, int node) {
    if (bonus_code != M3_BONUS_1 && bonus_code != M3_BONUS_2) return;
    if (player.BonusNum[bonus_code] > 0 && UsePanelBonus(node, bonus_code)) SpendBonus(bonus_code);
    UpdateAchievEventsCounter(bonus_code == M3_BONUS_1 ? AEVENT_HARPOON : AEVENT_TRIDENT);
}

void M3Board::SpendBonus(int bonus_code) {
    --player.BonusNum[bonus_code];
    listener.UpdateBonusState(bonus_code);
    listener.UseBonus(bonus_code);
}

bool M3Board::UsePanelBonus(int node, int bonus_code) {
    if (!IsInside(node) || !map_config[node].bUsed) return false;
    Sound("sound/bonus_trident.mp3");
    ForDisc(node, bonus_code == M3_BONUS_1 ? 0.1 : 2.5, [&](int cell) {
        M3Token* token = map_config[cell].token;
        if (token && (token->bCollectable || token->bPrism))
            CollapseHolder(*token);
        else if (token ? !token->bDropMode && !token->bCollapseMode : map_config[cell].plate != nullptr)
            CollapseToken(cell, {.bBlast = true});
    });
    return true;
}
