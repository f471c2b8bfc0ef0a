#include "match3_view/M3Ground.h"

#include "match3/M3Board.h"

namespace {

// Pieces are numbered row by row in their block of the token atlas, four to a row.
struct Piece {
    int u, v;
};
constexpr Piece At(int code) {
    return {code % 4, code / 4};
}

// What a quarter looks like, by its neighbours above or below, beside, and aslant between them.
enum Joint { ALONE, VERTICAL, HORIZONTAL, INNER_CORNER, FULL };
constexpr int kTopLeft[] = {1, 5, 3, 7, 0};
constexpr int kTopRight[] = {2, 10, 3, 11, 6};
constexpr int kBottomRight[] = {8, 10, 12, 14, 9};
constexpr int kBottomLeft[] = {4, 5, 12, 13, 15};
constexpr int kOverlayLeft[] = {6, 2, 4, 8, 0};
constexpr int kOverlayRight[] = {7, 3, 5, 9, 1};

bool IsGround(const M3Token& token) {
    return token.bGround || (token.holder && token.holder->bGround);
}

Joint DetJoint(const M3Board& board, const M3Node& cell, int dx, int dy) {
    const auto joins = [&](int x, int y) {
        const M3Token* token = board.GetToken(board.NodeIndex(cell.node_x + x, cell.node_y + y));
        return token && IsGround(*token) && !token->bCollapseMode;
    };
    const bool vertical = joins(0, dy), horizontal = joins(dx, 0);
    if (!vertical) return horizontal ? HORIZONTAL : ALONE;
    if (!horizontal) return VERTICAL;
    return joins(dx, dy) ? FULL : INNER_CORNER;
}

}  // namespace

void DetGroundUV(const M3Board& board, M3Token& token) {
    if (!IsGround(token) || !board.IsInside(token.node)) return;
    const M3Node& cell = board.map_config[token.node];
    const Joint topLeft = DetJoint(board, cell, -1, -1), topRight = DetJoint(board, cell, 1, -1);
    const Joint bottomRight = DetJoint(board, cell, 1, 1), bottomLeft = DetJoint(board, cell, -1, 1);

    Piece pieces[] = {At(kTopLeft[topLeft]), At(kTopRight[topRight]), At(kBottomRight[bottomRight]),
                      At(kBottomLeft[bottomLeft])};
    // Straight edges have pieces of their own, so that the pattern doesn't repeat within a cell.
    if (topLeft == ALONE && topRight == ALONE) pieces[1] = {6, 2};
    if (topLeft == ALONE && topRight == HORIZONTAL) pieces[1] = {5, 3};
    if (topLeft == HORIZONTAL && topRight == HORIZONTAL) pieces[0] = {6, 3}, pieces[1] = {4, 3};
    if (bottomLeft == HORIZONTAL && bottomRight == HORIZONTAL) pieces[3] = {7, 2};

    token.ground_code = kTopLeft[topLeft];
    token.ground_u = pieces[0].u, token.ground_v = pieces[0].v;
    token.ground_u1 = pieces[1].u, token.ground_v1 = pieces[1].v;
    token.ground_u2 = pieces[2].u, token.ground_v2 = pieces[2].v;
    token.ground_u3 = pieces[3].u, token.ground_v3 = pieces[3].v;

    M3Token* cover = token.holder.get();
    if (!cover || !cover->bGround || !cover->bGroundOverlay) return;
    const Piece left = At(kOverlayLeft[bottomLeft]), right = At(kOverlayRight[bottomRight]);
    cover->ground_ov_u = left.u, cover->ground_ov_v = left.v;
    cover->ground_ov_u1 = right.u, cover->ground_ov_v1 = right.v;
}

std::array<GroundPiece, 4> GroundPieces(const M3Token& token) {
    constexpr int kColumn = 16;
    return {{{-1, -1, kColumn + token.ground_u, token.ground_v},
             {1, -1, kColumn + token.ground_u1, token.ground_v1},
             {1, 1, kColumn + token.ground_u2, token.ground_v2},
             {-1, 1, kColumn + token.ground_u3, token.ground_v3}}};
}

std::array<GroundPiece, 2> GroundOverlayPieces(const M3Token& holder) {
    constexpr int kColumn = 20;
    return {{{-1, 1, kColumn + holder.ground_ov_u, holder.ground_ov_v},
             {1, 1, kColumn + holder.ground_ov_u1, holder.ground_ov_v1}}};
}
