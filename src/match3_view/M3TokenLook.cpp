/*
 * Turns a token's clocks and its place on the screen into plain factors for size, brightness,
 * alpha and shift. The looks are worked out once, in their constructors, and the board is only
 * read.
 */
#include "match3_view/M3TokenLook.h"

#include <algorithm>
#include <cmath>

#include "engine/GeoS.h"
#include "match3/M3Board.h"

CollapseLook::CollapseLook(double seconds) {
    const double part = seconds / M3Board::fTokenCollapseTimeMax;
    // Both halves meet at part 0.5 with size 1.2, brightness 2 and alpha 1. At 0.75 the size is
    // 0.9 and alpha 0.5; at 1 alpha reaches 0.
    const bool bSwells = part <= 0.5;
    size = bSwells ? 1 + 0.4 * part : 1.2 * (1.5 - part);
    brightness = bSwells ? 1 + 2 * part : 2;
    alpha = bSwells ? 1 : 2 - 2 * part;
}

HintLook::HintLook(const M3Board& board, const M3Token& token) {
    if (!board.bHelpInProgress || token.node != board.lHelpNode1) return;
    // Runs from 0 to 2, so the token swells by a tenth at most.
    const double beat = std::sin(8 * (board.fHelpTime - M3Board::fHelpTimeMax)) + 1;
    pulse = 1 + 0.05 * beat;
    // With both hint nodes the same there is nothing to lean to: the token only pulses.
    if (board.lHelpNode0 == board.lHelpNode1) return;
    const double lean = beat * 0.15 * board.node_size;
    if (board.fHelpAnimDeltaX != 0)
        dx = lean * board.fHelpAnimDeltaX;
    else
        dy = lean * board.fHelpAnimDeltaY;
}

double WaveFactor(const GeoS& geo, const M3Board& board, double x, double y) {
    if (board.lLevelState != M3Board::STATE_START_ANIM) return 1;
    const double dx = x / geo.lWidth - (board.fWaveCenterX + 1) / 2;
    const double dy = y / geo.lHeight - (1 - board.fWaveCenterY) / 2;
    const double radius = board.fOpenWaveRadius;
    // Sideways distance counts double, so the front is an ellipse in fractions of the screen.
    return std::clamp(radius * radius - (4 * dx * dx + dy * dy), 0.0, 1.0);
}
