// Sand that joins over several cells. Each cell shows four quarter pieces, chosen by its neighbours; all of
// them are cut from one painting of the same ground, so they fit however they meet.
#include "art/Ground.h"

#include <set>
#include <utility>

#include "match3_view/AtlasCells.h"
#include "platform/Bitmap.h"

namespace {

constexpr int kPiece = 32;  // pixels; also the length after which the grain repeats, since pieces are shared

using Cells = std::set<std::pair<int, int>>;  // neighbours of the cell that are ground too: column, row

struct Piece {
    int u, v;
    int right, low;  // which quarter of the cell
    Cells ground;
    bool isCover = false;  // covers the lower half of a token
    int side = 1;          // 2: the whole cell
};
const Piece kPieces[] = {
    // Upper left
    {0, 0, 0, 0, {{0, -1}, {-1, 0}, {-1, -1}}},
    {1, 0, 0, 0, {}},
    {3, 0, 0, 0, {{-1, 0}}},
    {6, 3, 0, 0, {{-1, 0}, {1, 0}}},
    {1, 1, 0, 0, {{0, -1}}},
    {3, 1, 0, 0, {{0, -1}, {-1, 0}}},
    // Upper right
    {2, 1, 1, 0, {{0, -1}, {1, 0}, {1, -1}}},
    {2, 0, 1, 0, {{-1, 0}}},
    {6, 2, 1, 0, {}},
    {4, 3, 1, 0, {{-1, 0}, {1, 0}}},
    {5, 3, 1, 0, {{1, 0}}},
    {2, 2, 1, 0, {{0, -1}}},
    {3, 2, 1, 0, {{0, -1}, {1, 0}}},
    // Lower right
    {1, 2, 1, 1, {{0, 1}, {1, 0}, {1, 1}}},
    {0, 2, 1, 1, {}},
    {0, 3, 1, 1, {{1, 0}}},
    {2, 3, 1, 1, {{0, 1}, {1, 0}}},
    // Lower left
    {3, 3, 0, 1, {{0, 1}, {-1, 0}, {-1, 1}}},
    {0, 1, 0, 1, {}},
    {7, 2, 0, 1, {{-1, 0}, {1, 0}}},
    {1, 3, 0, 1, {{0, 1}, {-1, 0}}},
    // Covers, lower left and lower right
    {4, 0, 0, 1, {{0, 1}, {-1, 0}, {-1, 1}}, true},
    {5, 0, 1, 1, {{0, 1}, {1, 0}, {1, 1}}, true},
    {6, 0, 0, 1, {{0, 1}}, true},
    {7, 0, 1, 1, {{0, 1}}, true},
    {4, 1, 0, 1, {{-1, 0}}, true},
    {5, 1, 1, 1, {{1, 0}}, true},
    {6, 1, 0, 1, {}, true},
    {7, 1, 1, 1, {}, true},
    {4, 2, 0, 1, {{0, 1}, {-1, 0}}, true},
    {5, 2, 1, 1, {{0, 1}, {1, 0}}, true},
};

// A cell is 64 units and lies in the middle of 3 x 3 cells. Only the surroundings of the quarter are painted.
Bitmap PaintPiece(const Piece& piece) {
    constexpr float kMargin = 24;  // more than any rounding or shade reaches
    const int side = kPiece * piece.side;
    const float left = 32.f * piece.right - kMargin, top = 32.f * piece.low - kMargin;
    Picture p(side + 2 * kMargin, side + 2 * kMargin, 3);

    Cells ground = piece.ground;
    ground.insert({0, 0});
    Shape cells;
    for (const auto& [column, row] : ground) {
        // A cover begins below the middle of its cell; what lies under it is whole.
        const float clear = piece.isCover && row == 0 ? 43 : 0;
        cells = cells + Box(column * 64.f - left, row * 64.f + clear - top, 64.02f, 64.02f - clear);
    }
    // Open edges step back a little, and outer corners are rounded. Inner ones stay sharp: the next cell's edge,
    // which runs straight up to them, is shared with places that have no corner.
    const Mask sand = p.Of(cells).Grown(-10).Grown(10).Grown(-2);

    const auto grain = [&](float size, int seed, int period) {
        return [=](float x, float y) { return Noise(x + left, y + top, size, 2, seed, period); };
    };
    const auto dunes = grain(16, 4, 2), dots = grain(2, 9, 16);
    p.Fill(sand, Paint([&](float x, float y) {
               const float dot = dots(x, y);
               Color color = Mix(0xE3B464, 0xF7D894, dunes(x, y));
               color = Mix(color, 0xB47C34, Smooth(0.66f, 0.8f, dot) * 0.55f);
               return Mix(color, 0xFFF6D8, Smooth(0.34f, 0.2f, dot) * 0.6f);
           }));
    // Light from above: the upper edge shines, the lower one lies in the shade
    const Mask inside = sand.Soft(2.5f);
    p.Fill(sand - inside.Moved(0, 2.6f), Color(0xFFFBE0, 0.95f));
    p.Fill(sand - inside.Moved(0, -3), Color(0x8A4E14, 0.75f));
    p.Fill(sand - sand.Grown(-1.5f), Color(0x7A4A16, 0.95f));

    // The outermost pixel of a piece is not shown: the rest covers its place exactly.
    const float shown = float(side * side) / (side - 2);
    Picture cut(shown, shown, 3);
    cut.Put(p, shown / 2, shown / 2, p.Width());
    return cut.Shrink(side, side);
}

}  // namespace

void PaintGround(Bitmap& atlas) {
    for (const Piece& piece : kPieces)
        atlas.Copy(PaintPiece(piece), (2 * kGroundCells.column + piece.u) * kPiece,
                   (2 * kGroundCells.row + piece.v) * kPiece);
    for (const auto& [cell, isCover] :
         {std::pair(kLoneGroundCell, false), std::pair(kLoneGroundOverlayCell, true)})
        atlas.Copy(PaintPiece({0, 0, 0, 0, {}, isCover, 2}), 2 * cell.column * kPiece, 2 * cell.row * kPiece);
}
