// Clocks that only the drawing reads. They stand still while the board isn't drawn.
#include <algorithm>

#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"

// Runs after the board's tick, so it sees the level state of this frame. The earlier batch needs
// no more than tokens and cards, as it draws neither objects nor the glove.
void WinM3Map::ProcessClocks(double dt) {
    ProcessTokenClocks(dt);
    const bool bWave = board.lLevelState == M3Board::STATE_START_ANIM;
    // Cards stay hidden during the opening wave, then take a second to appear. Until their texture
    // is there the value waits, so the fade isn't missed.
    if (CardTexture->bValid) fCardAlphaOnStart = bWave ? 0 : std::min(fCardAlphaOnStart + dt, 1.0);
    if (bEarlierBatch) return;
    ProcessObjectClocks(dt);
    ProcessGlove(dt);
}

void WinM3Map::ProcessTokenClocks(double dt) {
    for (const auto& token : board.TokensList) {
        if (Breathes(*token)) token->fBonusAnimTime += 6 * dt;
        // The last step may end slightly below 0.
        if (token->fUnfadeTime > 0) token->fUnfadeTime -= dt;
    }
}

void WinM3Map::ProcessObjectClocks(double dt) {
    for (const auto& object : board.ObjectsList) {
        if (!IsDrawn(*object)) continue;
        // Full after half a second.
        object->fObjAlphaOnStart = std::min(object->fObjAlphaOnStart + 2 * dt, 1.0);
        object->fEmitFlashTime = std::min(object->fEmitFlashTime + dt, object->fEmitFlashTimeMax);
    }
}

void WinM3Map::ProcessGlove(double dt) {
    if (geo.lSelectedBonus != M3_BONUS_6 || !geo.bLMBOn) {
        // The place is left alone here, so the glove fades where it last was.
        fGloveFXTime = std::max(fGloveFXTime - dt, 0.0);
        return;
    }
    fGloveFXTime = fGloveFXTimeMax;
    fGloveFX_X = geo.lCursorX - screen_pos.x;
    fGloveFX_Y = geo.lCursorY - screen_pos.y;
}
