/*
 * Chooses the pictures for ground by asking which of a cell's eight neighbours join it.
 * DetGroundUV treats the cell as four quarters, looks up a piece for each and stores the places in
 * the token, and those of the overlay in its cover; GroundPieces and GroundOverlayPieces later
 * turn these numbers into atlas places. DetGroundUV_old packs the joins into one number and finds
 * a single picture for the whole cell. Both write only to the given token and its cover, so when
 * ground changes or starts to break, its neighbours have to be worked out again too.
 */
#include "match3_view/M3Ground.h"

#include "match3/M3Board.h"
#include "match3_view/AtlasCells.h"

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
// Indexed by Joint, so the order of the enum and of these columns must change together. An upper
// left quarter with ground above but not beside it is VERTICAL: entry 1 is 5, which At turns into
// column 1, row 1.
constexpr int kTopLeft[] = {1, 5, 3, 7, 0};
constexpr int kTopRight[] = {2, 10, 3, 11, 6};
constexpr int kBottomRight[] = {8, 10, 12, 14, 9};
constexpr int kBottomLeft[] = {4, 5, 12, 13, 15};
constexpr int kOverlayLeft[] = {6, 2, 4, 8, 0};
constexpr int kOverlayRight[] = {7, 3, 5, 9, 1};

bool IsGround(const M3Token& token) {
    return token.bGround || (token.holder && token.holder->bGround);
}

// A neighbour in collapse mode counts as absent although its token is still on the node.
// IsGroundNode must be asked first, because it rules out a null token.
bool Joins(const M3Board& board, const M3Node& cell, int dx, int dy) {
    const int node = board.NodeIndex(cell.node_x + dx, cell.node_y + dy);
    return IsGroundNode(board, node) && !board.GetToken(node)->bCollapseMode;
}

// dx and dy are -1 or 1 and name the quarter: -1, -1 is the upper left one. The neighbour aslant
// is asked only when both sides join, since otherwise it can't change the result.
Joint DetJoint(const M3Board& board, const M3Node& cell, int dx, int dy) {
    const bool vertical = Joins(board, cell, 0, dy), horizontal = Joins(board, cell, dx, 0);
    if (!vertical) return horizontal ? HORIZONTAL : ALONE;
    if (!horizontal) return VERTICAL;
    return Joins(board, cell, dx, dy) ? FULL : INNER_CORNER;
}

}  // namespace

bool IsGroundNode(const M3Board& board, int node) {
    const M3Token* token = board.GetToken(node);
    return token && IsGround(*token);
}

void DetGroundUV(const M3Board& board, M3Token& token) {
    if (!IsGround(token) || !board.IsInside(token.node)) return;
    const M3Node& cell = board.map_config[token.node];
    const Joint topLeft = DetJoint(board, cell, -1, -1), topRight = DetJoint(board, cell, 1, -1);
    const Joint bottomRight = DetJoint(board, cell, 1, 1), bottomLeft = DetJoint(board, cell, -1, 1);

    // Clockwise from the upper left, the order in which GroundPieces reads the fields back.
    Piece pieces[] = {At(kTopLeft[topLeft]), At(kTopRight[topRight]), At(kBottomRight[bottomRight]),
                      At(kBottomLeft[bottomLeft])};
    // Straight edges have pieces of their own, so that the pattern doesn't repeat within a cell.
    if (topLeft == ALONE && topRight == ALONE) pieces[1] = {6, 2};
    // Both upper quarters share the neighbour above, so at most one of the three upper cases
    // applies. Columns from 4 on lie to the right of the numbered block, out of reach of At.
    if (topLeft == ALONE && topRight == HORIZONTAL) pieces[1] = {5, 3};
    if (topLeft == HORIZONTAL && topRight == HORIZONTAL) pieces[0] = {6, 3}, pieces[1] = {4, 3};
    if (bottomLeft == HORIZONTAL && bottomRight == HORIZONTAL) pieces[3] = {7, 2};

    token.ground_code = kTopLeft[topLeft];
    token.ground_u = pieces[0].u, token.ground_v = pieces[0].v;
    token.ground_u1 = pieces[1].u, token.ground_v1 = pieces[1].v;
    token.ground_u2 = pieces[2].u, token.ground_v2 = pieces[2].v;
    token.ground_u3 = pieces[3].u, token.ground_v3 = pieces[3].v;

    // The overlay hangs over the lower half, so the two lower joints alone decide it. Its places
    // are kept in the cover, not in the token.
    M3Token* cover = token.holder.get();
    if (!cover || !cover->bGround || !cover->bGroundOverlay) return;
    const Piece left = At(kOverlayLeft[bottomLeft]), right = At(kOverlayRight[bottomRight]);
    cover->ground_ov_u = left.u, cover->ground_ov_v = left.v;
    cover->ground_ov_u1 = right.u, cover->ground_ov_v1 = right.v;
}

std::array<GroundPiece, 4> GroundPieces(const M3Token& token) {
    // Two quarters make a cell, so cell column 8 becomes 16, and a ground_u of 3 gives 19. The
    // block starts in row 0, so v needs no shift.
    constexpr int kColumn = 2 * kGroundCells.column;
    return {{{-1, -1, kColumn + token.ground_u, token.ground_v},
             {1, -1, kColumn + token.ground_u1, token.ground_v1},
             {1, 1, kColumn + token.ground_u2, token.ground_v2},
             {-1, 1, kColumn + token.ground_u3, token.ground_v3}}};
}

// Takes the cover, not the token under it. The numbers must come from DetGroundUV: the fractions
// that DetGroundUV_old stores are all below 1 and would be cut to 0 here.
std::array<GroundPiece, 2> GroundOverlayPieces(const M3Token& holder) {
    constexpr int kColumn = 2 * kGroundCells.column + 4;
    return {{{-1, 1, kColumn + int(holder.ground_ov_u), int(holder.ground_ov_v)},
             {1, 1, kColumn + int(holder.ground_ov_u1), int(holder.ground_ov_v1)}}};
}

// --- Whole cells

namespace {

enum Neighbour {
    UP_LEFT = 1,
    UP = 2,
    UP_RIGHT = 4,
    LEFT = 8,
    RIGHT = 16,
    DOWN_LEFT = 32,
    DOWN = 64,
    DOWN_RIGHT = 128,
    OVERLAY = 256,  // grown over a token: what lies above doesn't matter
    NONE = 512,     // no picture
};
constexpr int kSheetSide = 8;
// The neighbours that each picture of the sheet joins.
constexpr int kSheet[kSheetSide][kSheetSide] = {
    {255, 208, 104, 248, 0, 64, 8, 2},
    {22, 214, 126, 254, 16, 90, 24, 66},
    {11, 219, 107, 251, OVERLAY + 120, OVERLAY + 216, OVERLAY + 88, NONE},
    {31, 223, 127, NONE, OVERLAY + 80, OVERLAY + 72, NONE, NONE},
    {122, 91, 94, 218, 30, 210, 120, 75},
    {250, 123, 95, 222, 27, 86, 216, 106},
    {26, 82, 88, 74, OVERLAY + 248, OVERLAY + 24, OVERLAY + 208, OVERLAY + 16},
    {18, 80, 72, 10, OVERLAY + 104, OVERLAY + 8, OVERLAY, OVERLAY + 64},
};

// The search has no bound and relies on the sheet holding every sum that can be asked for. It
// does, because DetJoined drops corners without both sides: 47 sums remain, and 13 for overlays.
// An entry taken out of kSheet would send the loop past its end.
int SheetCode(int joined) {
    int code = 0;
    while (kSheet[code / kSheetSide][code % kSheetSide] != joined) ++code;
    return code;
}

// A corner counts only between two sides that join.
int DetJoined(const M3Board& board, const M3Node& cell) {
    const auto bit = [&](int dx, int dy, Neighbour value) { return Joins(board, cell, dx, dy) ? value : 0; };
    const int up = bit(0, -1, UP), down = bit(0, 1, DOWN), left = bit(-1, 0, LEFT), right = bit(1, 0, RIGHT);
    int joined = up + down + left + right;
    if (up && left) joined += bit(-1, -1, UP_LEFT);
    if (up && right) joined += bit(1, -1, UP_RIGHT);
    if (down && left) joined += bit(-1, 1, DOWN_LEFT);
    if (down && right) joined += bit(1, 1, DOWN_RIGHT);
    return joined;
}

}  // namespace

void DetGroundUV_old(const M3Board& board, M3Token& token) {
    if (!IsGround(token) || !board.IsInside(token.node)) return;
    const int joined = DetJoined(board, board.map_config[token.node]);
    token.ground_code = SheetCode(joined);
    token.ground_u = token.ground_code % kSheetSide;
    token.ground_v = token.ground_code / kSheetSide;

    M3Token* cover = token.holder.get();
    if (!cover || !cover->bGround || !cover->bGroundOverlay) return;
    // Dropping the upper bits leaves a sum that the overlay entries know. With no neighbours it is
    // 256, found in row 7, column 6: code 62, stored as 6/16 and 7/8.
    const int code = SheetCode(OVERLAY + (joined & (LEFT | RIGHT | DOWN_LEFT | DOWN | DOWN_RIGHT)));
    constexpr double kColumns = 16, kRows = 8;  // of the token atlas
    cover->ground_ov_u = code % kSheetSide / kColumns;
    cover->ground_ov_v = code / kSheetSide / kRows;
}
