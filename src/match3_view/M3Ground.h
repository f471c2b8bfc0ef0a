// How ground joins: every ground token, or token under a ground cover, is drawn as four quarters that depend
// on the ground beside them. Ground that has begun to break joins nothing.
#pragma once

#include <array>

class M3Board;
struct M3Token;

bool IsGroundNode(const M3Board& board, int node);  // its token, or the cover on it
void DetGroundUV(const M3Board& board, M3Token& token);

struct GroundPiece {
    int right, down;  // side of the cell, -1 or 1 each
    int u, v;         // place in the token atlas, in quarters of a cell
};
std::array<GroundPiece, 4> GroundPieces(const M3Token& token);
std::array<GroundPiece, 2> GroundOverlayPieces(const M3Token& holder);  // grown over the lower half

// The earlier form: a picture for the whole cell, by its place in a sheet of 8 x 8. The token atlas has room
// for two of them only, those that join nothing.
void DetGroundUV_old(const M3Board& board, M3Token& token);
