/*
 * Orders matched tokens and wipes a token's running state for reuse.
 */
#include "match3/M3Records.h"

int M3Token::SortOrderDes(const M3Token& a, const M3Token& b) {
    // Negative puts a first: 5 comes before 4, and equal values fall through to move_code.
    if (a.combo_val != b.combo_val) return a.combo_val > b.combo_val ? -1 : 1;
    if (a.move_code != b.move_code) return a.move_code > b.move_code ? -1 : 1;
    return 0;
}

void M3Token::Reset() {
    bCollapseMode = bCollapseByBlast = bCollapseByTeleport = false;
    bDropMode = bEmitMode = bEmitModeTarget = bEmitHolder = bSwapMode = bShuffleMode = false;
    bDelete = bMakeBonusOnDelete = bBonus = bBonusProcessed = bConvertedOnCollapse = false;
    bDropShock = bMakeTokenOnDeleteUnfade = bConvertAnim = false;
    prism_index = lDropNodes = lBonusCode = lDropShockCode = lExtraTurnOnCollapse = 0;
    fMoveTime = fCollapseTime = fUnfadeTime = fRandomPhase = fRandomPhase2 = 0;
    // Not 0, which is a real cell.
    lMakeTokenOnDelete = grass_gen_node = -1;
}
