// How tokens come, break and hint, whichever way they are drawn.
#pragma once

class GeoS;
class M3Board;
struct M3Token;

// Swells and lights up for half the time, then shrinks and fades.
struct CollapseLook {
    explicit CollapseLook(double seconds);
    double size, brightness, alpha;
};

// The token on the second cell of a hint swells and leans towards the first.
struct HintLook {
    HintLook(const M3Board& board, const M3Token& token);
    double pulse = 1;
    double dx = 0, dy = 0;  // in pixels
};

// The opening wave brings the tokens into view, from a corner of the screen: 0 to 1, by pixels of the screen.
double WaveFactor(const GeoS& geo, const M3Board& board, double x, double y);
