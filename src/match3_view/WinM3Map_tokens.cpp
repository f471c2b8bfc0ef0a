// What lies on the cells: plates, tokens with shadow, ground and cover, and the signs of the grid. All of it
// is one draw; here each token gets its place, size, alpha and brightness of this frame.
#include <cmath>
#include <numbers>

#include "engine/GeoS.h"
#include "match3_view/M3TokenLook.h"
#include "match3_view/WinM3Map.h"

namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kTokenInset = 4;  // reference pixels that a token is smaller than its cell

// Sides are whole pixels: pictures that shimmer between two sizes look restless.
double Whole(double side) {
    return std::trunc(side);
}

}  // namespace

// The order of adding is the order of layers: plates, then tokens, then signs. The buffers are
// verified after everything is added and before the draw.
void WinM3Map::RenderTokens() {
    batch.Start();
    // AddToken overwrites both values and AddMarkers reads them. Without this start, the signs on
    // a board with no tokens would keep the values of an earlier frame.
    lastSide = Whole(Cells(1));
    lastBrightness = 1;
    for (const auto& plate : board.PlatesList) AddPlate(*plate);
    for (const auto& token : board.TokensList) AddToken(*token);
    AddMarkers();
    if (batch.VerifyBatchTokenBuffers()) host.ResetDeltaTime();
    batch.Draw(*TokenTexture, bEarlierBatch);
}

// The push of a blast is added to the brightness here, so a pushed token also lights up.
void WinM3Map::AddCell(const Look& look, double u, double v) {
    batch.Add({.x = look.x,
               .y = look.y,
               .side = look.side,
               .alpha = look.alpha,
               .brightness = look.brightness + look.push,
               .u = u,
               .v = v});
}

void WinM3Map::AddPlate(const M3Token& plate) {
    const double half = board.node_size / 2.0;
    Look look = {screen_pos.x + plate.vPos.x + half, screen_pos.y + plate.vPos.y + half,
                 Whole(Cells(plate.bCorall ? 1.15 : 1))};
    // Before WaveFactor, which is asked at the place where the plate is really drawn.
    Sway(plate, look);
    // Plates only fade when they collapse. They do not change size as tokens do in LookOf.
    if (plate.bCollapseMode) look.alpha = 1 - plate.fCollapseTime / M3Board::fTokenCollapseTimeMax;
    look.alpha *= WaveFactor(geo, board, look.x, look.y) * BrushAlpha();
    AddCell(look, plate.u, plate.v);
}

// --- Tokens

void WinM3Map::AddToken(const M3Token& token) {
    const Look look = LookOf(token);
    // Kept for AddMarkers: most signs take the size and brightness of the token added last.
    lastSide = look.side;
    lastBrightness = look.brightness;

    const M3Token* holder = token.holder.get();
    // A holder that shows its token draws it in AddHolder, over itself. Drawing it here as well
    // would put it there twice.
    const bool bBody = !token.bDontDraw && !(holder && holder->bShowHolderToken);
    // The ground may belong to the token or to its holder. Grass gets neither ground nor shadow.
    const bool bGround = !token.bGrass && (token.bGround || (holder && holder->bGround));
    if (bGround) {
        AddGround(token, look);
    } else if (bBody && !token.bGrass) {
        // The shadow is the token's own picture in black, faint and a little aside. It is added
        // before the body so that it lies underneath.
        constexpr double kShadowAside = 3, kShadowAlpha = 0.3;
        AddCell({.x = look.x + kShadowAside,
                 .y = look.y + kShadowAside,
                 .side = look.side,
                 .alpha = look.alpha * kShadowAlpha,
                 .brightness = 0},
                token.u, token.v);
    }
    if (bBody) AddCell(look, token.u, token.v);
    if (holder) AddHolder(token, look);
}

// The steps depend on their order: Push and Sway move the place, WaveFactor is asked at the moved
// place, and Pulse then leans the token without changing the wave. In the earlier batch blasts
// push nothing.
WinM3Map::Look WinM3Map::LookOf(const M3Token& token) const {
    const double half = board.node_size / 2.0;
    Look look = {screen_pos.x + token.vPos.x + half, screen_pos.y + token.vPos.y + half, 0};
    if (!bEarlierBatch) Push(token, look);
    Sway(token, look);
    // Kept apart from alpha, because AddHolder needs the wave without the token's own fading.
    look.wave = WaveFactor(geo, board, look.x, look.y);
    const double pulse = Pulse(token, look);

    const bool bFullCell = token.bBlocker || token.bPlate;
    // With a reference size of 64 an ordinary token is 60 reference pixels wide. Blockers and
    // plates fill the cell.
    const double inset = (lNodeRefSize - kTokenInset) * geo.fScreenScale;
    if (token.bCollapseMode) {
        const CollapseLook collapse(token.fCollapseTime);
        // Same choice of size as for a token at rest, except that a token with its own scale
        // pulses here too and grass has no case of its own. Whole is applied before and after the
        // shrinking, so every step has whole pixels.
        const double base = bFullCell              ? Cells(1)
                            : token.fIniScale != 1 ? Cells(token.fIniScale) * pulse
                                                   : inset * pulse;
        look.side = Whole(Whole(base) * collapse.size);
        look.alpha = collapse.alpha;
        look.brightness = collapse.brightness;
    } else {
        // The first match wins: own scale, then grass, then full cell. Only the last case pulses.
        look.side = Whole(token.fIniScale != 1 ? Cells(token.fIniScale)
                          : token.bGrass       ? Cells(1.1)
                          : bFullCell          ? Cells(1)
                                               : inset * pulse);
        // Grass fades in during a shuffle as its move time grows. A running unfade comes second
        // and replaces that value: with a quarter of its time left, alpha is 0.75.
        if (token.bGrass && token.bShuffleMode) look.alpha = token.fMoveTime / M3Board::fShuffleTimeMax;
        if (token.fUnfadeTime > 0) look.alpha = 1 - token.fUnfadeTime / M3Board::fUnfadeTimeMax;
    }
    look.alpha *= look.wave * BrushAlpha();
    return look;
}

// A blast pushes the tokens around it outwards for a moment.
void WinM3Map::Push(const M3Token& token, Look& look) const {
    if (token.bGround) return;
    double aside = 0;
    const double reach = Cells(0.125);
    for (const BlastDesc& blast : board.BlastList) {
        const double dx = token.vPos.x - blast.x, dy = token.vPos.y - blast.y;
        const double distance2 = dx * dx + dy * dy;
        // The radius is stored squared, so far tokens are sorted out without a root. A token
        // exactly in the middle has no direction, and dividing by its distance would be a division
        // by zero.
        if (distance2 > blast.radius2 || distance2 == 0) continue;
        // The push is strongest near the middle and at half time. The division by the distance
        // makes dx and dy a pure direction: at half the radius and half the time the token moves
        // 0.75 of the reach.
        const double way = (1 - distance2 / blast.radius2) * reach *
                           std::sin(kPi * blast.time / blast.timemax) / std::sqrt(distance2);
        look.x += dx * way;
        look.y += dy * way;
        aside += dx * way;
    }
    // Only the sideways share counts, with its sign until the sum is done: blasts to the left and
    // right cancel out, and a push straight up or down adds no light.
    look.push = std::abs(aside) / reach;
}

void WinM3Map::Sway(const M3Token& token, Look& look) const {
    const M3Token* holder = token.holder.get();
    // Two ways to move: floating, by the token's extra turns or its holder, and the slight wave of
    // ordinary tokens.
    const bool bFloats = token.lExtraTurnOnCollapse > 0 || (holder && holder->bFloatup);
    double speed = 1;
    if (bFloats) {
        // A holder that does not float itself keeps a token with extra turns still.
        if (holder && !holder->bFloatup) return;
    } else {
        // The wave needs the token's flag, stops under a static holder and is left out of the
        // earlier batch. Floating goes on in that batch.
        if (!token.bWaveAnim || (holder && holder->bStatic) || bEarlierBatch) return;
        speed = token.fWaveAnimTimeMult;
    }
    const double reach = 3 * geo.fScreenScale;
    // Speeds 2 and 3 with two random phases give a loop of the token's own, at most 3 reference
    // pixels each way.
    look.x += reach * std::sin(2 * speed * board.fTime + token.fRandomPhase);
    look.y += reach * std::cos(3 * speed * board.fTime + token.fRandomPhase2);
}

// What a token grows by: a hint, which also leans towards its partner, a bonus that waits, a throw.
double WinM3Map::Pulse(const M3Token& token, Look& look) const {
    const HintLook hint(board, token);
    double pulse = hint.pulse;
    if (!token.bStatic) {
        look.x += hint.dx;
        look.y += hint.dy;
    }
    // Between 1 and 1.1.
    if (Breathes(token)) pulse = 1 + 0.05 * (std::sin(token.fBonusAnimTime) + 1);
    if (token.bEmitMode) {
        const double part = token.fMoveTime / M3Board::fEmitTimeMax;
        // 1.15 at the start of the throw, 1.825 in the middle and 1.5 at its end.
        pulse = 0.65 + 0.35 * part + 0.5 * (std::sin(kPi * part) + 1);
    }
    return pulse;
}

// The first token of a hint is left out, since its breathing would replace the pulse of the hint.
bool WinM3Map::Breathes(const M3Token& token) const {
    return token.bBonus && !token.holder && token.node != board.lHelpNode1;
}

// --- Ground and covers

void WinM3Map::AddCell(const Look& look, const AtlasCell& cell) {
    // The cast comes before the division: whole numbers would give 0 for every cell. Column 3 of
    // 16 gives 0.1875.
    AddCell(look, double(cell.column) / geo.lM3TextureTilesU, double(cell.row) / geo.lM3TextureTilesV);
}

// A piece is half a cell wide and sits a quarter of a cell from the middle, so with right = 1 it
// runs from the middle to the cell's edge. The atlas place counts in half tiles, hence the doubled
// divisor.
void WinM3Map::AddQuarter(const Look& look, const GroundPiece& piece) {
    const double aside = Cells(0.25);
    batch.Add({.x = look.x + piece.right * aside,
               .y = look.y + piece.down * aside,
               .side = 2 * aside,
               .alpha = look.alpha,
               .brightness = look.brightness + look.push,
               .u = piece.u / (2.0 * geo.lM3TextureTilesU),
               .v = piece.v / (2.0 * geo.lM3TextureTilesV),
               .bQuarter = true});
}

// The look is a copy, so widening it to the full cell does not touch the token drawn after the
// ground.
void WinM3Map::AddGround(const M3Token& token, Look look) {
    if (bEarlierBatch) {
        look.side = Cells(1);
        AddCell(look, kLoneGroundCell);
        return;
    }
    for (const GroundPiece& piece : GroundPieces(token)) AddQuarter(look, piece);
}

// The holder keeps the token's place, size and push but takes the bare wave as alpha and full
// brightness, so it does not fade or darken with a collapsing token. Layers from below: holder,
// shown token, ground overlay, overlay picture.
void WinM3Map::AddHolder(const M3Token& token, const Look& body) {
    const M3Token& holder = *token.holder;
    Look look = body;
    look.alpha = body.wave;
    look.brightness = 1;
    if (!holder.bDontDraw) AddCell(look, holder.u, holder.v);
    if (holder.bShowHolderToken) AddCell(look, token.u, token.v);
    if (holder.bGroundOverlay && bEarlierBatch)
        AddCell(look, kLoneGroundOverlayCell);
    else if (holder.bGroundOverlay)
        for (const GroundPiece& piece : GroundOverlayPieces(holder)) AddQuarter(look, piece);
    if (holder.bShowOverlay) AddCell(look, holder.ov_u, holder.ov_v);
}

// --- Signs of the grid: exits, ends of teleports, transformers, clouds, the selected cell

void WinM3Map::AddMarker(double column, double row, const AtlasCell& sign, double side, double brightness) {
    const double size = board.node_size;
    const Look look = {.x = screen_pos.x + column * size,
                       .y = screen_pos.y + row * size,
                       .side = Whole(side),
                       .alpha = BrushAlpha(),
                       .brightness = brightness};
    AddCell(look, sign);
}

void WinM3Map::AddMarkers() {
    const double transformer = Cells(1.25);
    for (const M3Node& cell : board.map_config) {
        if (!cell.bUsed) continue;
        // The middle of the cell across, but its upper edge down. An offset of 0.5 is therefore
        // the cell's middle, and 1.4 lies in the cell below.
        const double x = cell.node_x + 0.5, y = cell.node_y;
        const double side = cell.bTransformNode ? transformer : lastSide;
        const double brightness = cell.bTransformNode ? 1 : lastBrightness;
        // One sign at most from this chain, and the exit comes first. Outlets of drop nodes show
        // only while editing. The signs for transformers and clouds are added on top of it.
        if (cell.bExit)
            AddMarker(x, y + 1.4, kExitCell, side, brightness);
        else if (cell.bTeleport && cell.lTeleportWay == 0)
            AddMarker(x, y + 1.5, kWayInCell, side, brightness);
        else if (cell.bTeleport || (cell.bDropNode && board.bEditMode))
            AddMarker(x, y, kWayOutCell, side, brightness);
        if (cell.bTransformNode) AddMarker(x, y + 0.5, kTransformerCell, transformer);
        if (cell.bCloud && !bEarlierBatch)
            AddMarker(x, y + 0.5, cell.lCloudVal ? kThickCloudCell : kCloudCell, Cells(1.1));
    }
    // Guards the index below, so a selection outside the map simply draws no sign.
    if (!board.IsInside(board.lSelectedNode)) return;
    const M3Node& cell = board.map_config[board.lSelectedNode];
    AddMarker(cell.node_x + 0.5, cell.node_y + 0.5, kSelectionCell,
              (lNodeRefSize - kTokenInset) * geo.fScreenScale);
}
