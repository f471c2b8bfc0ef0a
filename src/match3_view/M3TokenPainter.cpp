/*
 * Draws a board picture by picture from one small vertex buffer. Draw sets up texture, streams and
 * the board's corner, then goes through plates, tokens and markers in that order, so that later
 * pictures lie over earlier ones. The layers hand their values on through the shared pen, and
 * DrawSquare turns it into shader constants for two triangles. A layer that changes the pen for
 * itself alone has to put it back, as DrawShadow and DrawPiece do.
 */
#include "match3_view/M3TokenPainter.h"

#include <array>
#include <cmath>

#include "engine/GeoS.h"
#include "match3/M3Board.h"
#include "match3_view/AtlasCells.h"
#include "match3_view/M3Ground.h"
#include "match3_view/M3TokenBatch.h"
#include "match3_view/M3TokenLook.h"

namespace {

// The order is that of the squares in the vertex buffer: DrawSquare starts at index 6 * square, so
// QUARTER begins at index 6.
enum Square { CELL, QUARTER };

double CollapsePart(const M3Token& token) {
    return token.bCollapseMode ? token.fCollapseTime / M3Board::fTokenCollapseTimeMax : 0;
}

}  // namespace

M3TokenPainter::M3TokenPainter(GeoS& geo)
    : geo(geo),
      Tech(geo.NewTech("m3tile")),
      TechAdd(geo.NewTech("m3tile_add")),
      TokenShader(geo.NewShader("m3tile")),
      TokenShadowShader(geo.NewShader("m3tile_shadow")) {}

void M3TokenPainter::Draw(const M3Board& board, const GTexture& atlas, double screen_x, double screen_y,
                          int lNodeRefSize) {
    // Filled at the first draw, and again after OnInit3D has cleared the handle. The whole cell
    // has to go in before the quarter, to match Square: 8 vertices of 5 floats.
    if (!TokenVertexBuffer) {
        std::vector<float> squares;
        for (const double part : {1.0, 0.5}) M3TokenBatch::AddUnitSquare(squares, part * M3TokenBatch::kCell);
        TokenVertexBuffer = geo.CreateVertexBuffer(8, 5);
        geo.context3D->UploadVertices(TokenVertexBuffer, 0, squares);
    }
    left = screen_x, top = screen_y;
    node = lNodeRefSize * geo.fScreenScale;
    // A fresh pen for each frame: DrawPlate sets neither side nor brightness and relies on these.
    pen = {.side = node};
    geo.SetTech(Tech);
    geo.SetTextures(atlas.HWTexture);
    geo.SetStreams(TokenVertexBuffer, {{0, 3}, {3, 2}});
    for (const auto& plate : board.PlatesList) DrawPlate(board, *plate);
    for (const auto& token : board.TokensList) DrawToken(board, *token);
    DrawMarkers(board);
}

void M3TokenPainter::DrawSquare(GShader* shader, int square, double u, double v) {
    if (pen.alpha <= 0) return;  // it would shine
    const double width = geo.lWidth, height = geo.lHeight, side = std::trunc(pen.side);
    // Pixels become clip units, 2 across the screen, with y turned round because pixels count
    // downwards. On a screen 1920 wide x = 480 gives 0.5, which counts from the left edge at -1.
    // The side has been cut to whole pixels before.
    const std::array place = {float(2 * pen.x / width), float(-2 * pen.y / height), 0.f,  0.f,
                              float(2 * side / width),  float(-2 * side / height),  -1.f, 1.f};
    const float alpha = float(pen.alpha);
    std::array look = {float(u), float(v), 0.f, 0.f, alpha, float(pen.brightness), 0.f, 0.f};
    // The shadow shader gets its alpha in the last slot, and zeros where the other shader has
    // alpha and brightness.
    if (shader == TokenShadowShader) look = {float(u), float(v), 0, 0, 0, 0, 0, alpha};
    geo.SetShader(shader);
    geo.context3D->SetVertexConstants(0, place);
    geo.context3D->SetFragmentConstants(0, look);
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 6 * square, 2);
    geo.dwTrianglesRendered += 2;
    ++geo.dwObjectsRendered;
}

void M3TokenPainter::MoveTo(const M3Board& board, const M3Token& token) {
    // vPos is the upper left corner of the token within the board; half a cell more gives the
    // centre that the pen needs.
    pen.x = left + token.vPos.x + board.node_size / 2.0;
    pen.y = top + token.vPos.y + board.node_size / 2.0;
}

void M3TokenPainter::DrawPlate(const M3Board& board, const M3Token& plate) {
    MoveTo(board, plate);
    pen.alpha = (1 - CollapsePart(plate)) * WaveFactor(geo, board, pen.x, pen.y);
    DrawCell(plate.u, plate.v);
}

// --- Tokens

void M3TokenPainter::DrawToken(const M3Board& board, const M3Token& token) {
    const M3Token* holder = token.holder.get();
    const bool bShown = !(holder && holder->bShowHolderToken);
    const bool bFullCell = token.bBlocker || token.bPlate;
    const HintLook hint(board, token);
    // Blockers and plates fill their cell and don't pulse. Others leave a margin: with a cell of
    // 110 and a scale of 1, side(8) is 102 for the shadow and side(4) is 106 for the token, before
    // the pulse.
    const auto side = [&](int inset) {
        return bFullCell ? node : (node - inset * geo.fScreenScale) * hint.pulse;
    };

    MoveTo(board, token);
    // Taken before the hint moves the pen, so a leaning token keeps the wave of its own cell.
    const double wave = WaveFactor(geo, board, pen.x, pen.y);
    pen.x += hint.dx;
    pen.y += hint.dy;
    if (bShown && !token.bGround) DrawShadow(token, side(8), wave);

    pen.side = side(4);
    // Ground lies under the token and fades with the collapse, but keeps its size, since DrawPiece
    // takes its side from the cell.
    if (token.bGround || (holder && holder->bGround)) {
        pen.side = node;
        pen.alpha = (1 - CollapsePart(token)) * wave;
        pen.brightness = 1;
        for (const GroundPiece& piece : GroundPieces(token)) DrawPiece(piece);
    }
    if (bShown) {
        // Set again, as the ground may have left its own side and alpha in the pen.
        pen.side = side(4);
        pen.alpha = wave;
        pen.brightness = 1;
        if (token.bCollapseMode) {
            const CollapseLook collapse(token.fCollapseTime);
            pen.side *= collapse.size;
            pen.alpha *= collapse.alpha;
            pen.brightness = collapse.brightness;
        }
        if (!token.bDontDraw) DrawCell(token.u, token.v);
    }
    // The holder comes last, over the token, and takes the pen's place and side as they were left,
    // with a hint's shift and a collapse's size.
    if (holder) DrawHolder(token, wave);
}

void M3TokenPainter::DrawShadow(const M3Token& token, double side, double wave) {
    constexpr double kAside = 3;
    const double rest = 1 - CollapsePart(token);
    const Pen body = pen;
    pen.x += kAside;
    pen.y += kAside;
    // Halfway through a collapse the shadow has half its side and, under a full wave, an alpha of
    // 0.1.
    pen.side = side * rest;
    pen.alpha = (token.bCollapseMode ? 0.2 * rest : 0.3) * wave;
    DrawSquare(TokenShadowShader, CELL, token.u, token.v);
    pen = body;
}

void M3TokenPainter::DrawHolder(const M3Token& token, double wave) {
    const M3Token& holder = *token.holder;
    pen.alpha = wave;
    pen.brightness = 1;
    if (!holder.bDontDraw) {
        geo.SetTech(holder.bTechAdd ? TechAdd : Tech);
        DrawCell(holder.u, holder.v);
        // The blending of one holder must not reach the pictures after it, which expect the plain
        // tech.
        geo.SetTech(Tech);
    }
    // DrawToken has left this token out, so it is drawn here, over its holder. The wave no longer
    // counts for it, nor for the overlays that follow.
    if (holder.bShowHolderToken) {
        pen.alpha = pen.brightness = 1;
        DrawCell(token.u, token.v);
    }
    if (holder.bGroundOverlay)
        for (const GroundPiece& piece : GroundOverlayPieces(holder)) DrawPiece(piece);
    if (holder.bShowOverlay) DrawCell(holder.ov_u, holder.ov_v);
}

void M3TokenPainter::DrawPiece(const GroundPiece& piece) {
    const Pen whole = pen;
    // Moves from the centre of the cell to that of a quarter: with a cell of 110, a right of 1
    // means 27.5 pixels.
    pen.x += piece.right * node / 4;
    pen.y += piece.down * node / 4;
    pen.side = node / 2;
    // The piece counts in half cells of the atlas: with 8 tiles across, a u of 3 becomes 3/16.
    DrawSquare(TokenShader, QUARTER, piece.u / (2.0 * geo.lM3TextureTilesU),
               piece.v / (2.0 * geo.lM3TextureTilesV));
    pen = whole;
}

// --- Signs of the grid, as large and bright as the last token

void M3TokenPainter::DrawMarkers(const M3Board& board) {
    pen.alpha = 1;
    const auto draw = [&](double column, double row, const AtlasCell& sign) {
        pen.x = left + column * board.node_size;
        pen.y = top + row * board.node_size;
        DrawCell(double(sign.column) / geo.lM3TextureTilesU, double(sign.row) / geo.lM3TextureTilesV);
    };
    for (const M3Node& cell : board.map_config) {
        if (!cell.bUsed) continue;
        // x is the middle of the cell and y its upper edge, so y + 1.5 is the middle of the cell
        // below, and a sign drawn at y straddles the edge.
        const double x = cell.node_x + 0.5, y = cell.node_y;
        const bool bEntrance = cell.bTeleport && cell.lTeleportWay == 0;
        if (cell.bExit) draw(x, y + 1.5, kExitCell);
        if (bEntrance) draw(x, y + 1.5, kWayInCell);
        if (cell.bTeleport && !bEntrance) draw(x, y, kWayOutCell);
        if (cell.bDropNode && board.bEditMode) draw(x, y, kWayOutCell);
    }
    // The selected number serves as an index below, so it has to be checked first.
    if (!board.IsInside(board.lSelectedNode)) return;
    const M3Node& cell = board.map_config[board.lSelectedNode];
    pen.side = node - 4 * geo.fScreenScale;
    pen.brightness = 1;
    draw(cell.node_x + 0.5, cell.node_y + 0.5, kSelectionCell);
}

void M3TokenPainter::Release() {
    if (TokenVertexBuffer) geo.context3D->Release(TokenVertexBuffer);
    // Clearing the handle makes a second Release harmless and lets the next Draw build the buffer
    // anew.
    OnInit3D();
}

void M3TokenPainter::OnInit3D() {
    TokenVertexBuffer = {};
}
