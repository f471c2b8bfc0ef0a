/*
 * Ties a board to the screen, the pointer and the frame. Pointer positions lose screen_pos and
 * become cells, which the board hears of as presses, drags and taps. ProcessFrame follows the drag
 * and the effects, ticks the board, and then runs the clocks of the drawing; Render picks one of
 * three ways to draw the result. Sizes come from lNodeRefSize through Cells, so whoever changes it
 * must also give the board its new node size.
 */
#include "match3_view/WinM3Map.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/GeoS.h"

WinM3Map::WinM3Map(GeoS& geo, M3BoardHost& host)
    : WinG(geo),
      board(*this, host.GetTokenDescs(), geo.platform.random, geo),
      host(host),
      background(geo),
      batch(geo),
      painter(geo),
      sprites(geo),
      Tech(geo.NewTech("m3tile")),
      CardShader(geo.NewShader("sprite_copy_a_pma")),
      TokenTexture(geo.LoadTexture(geo.sM3TilesTexture, true)),
      CardTexture(geo.LoadTexture("interface/card_seahorse_2.png", true)),
      BarTexture(geo.LoadTexture("interface/node_bar.png", true)),
      GloveTexture(geo.LoadTexture("interface/fx_glove.png", true)),
      SparkTexture(geo.LoadTexture("interface/light.png", true)),
      HarpoonTexture(geo.LoadTexture("interface/fx_harpoon.png", true)),
      TridentTexture(geo.LoadTexture("interface/fx_trident.png", true)),
      PrismRayTexture(geo.LoadTexture("interface/fx_prism_ray.jpg", true)) {
    bMouse = true;
    WinM3Particles::LoadTextures(geo);
    board.SetNodeSize(ToInt(Cells(1)));
}

// --- The level

bool WinM3Map::SetLevel(int id) {
    const ItemDesc* record = host.GetLevelRecord(id);
    if (record) {
        // The level before may have shrunk the cells to fit its width. Without a record size and
        // card alpha stay as they are.
        lNodeRefSize = lNodeRefSizeMax;
        fCardAlphaOnStart = 0;
    }
    return board.SetLevel(id, record);
}

void WinM3Map::MakeDefaultLevel() {
    board.MakeDefaultLevel();
}

void WinM3Map::BuildMap(int columns, int rows) {
    lNodeRefSize = lNodeRefSizeMax;
    board.map_nodes_x = columns;
    board.map_nodes_y = rows;
    board.BuildMap();
    PlaceBeside();
}

void WinM3Map::Freeze(bool v) {
    bFreeze = board.bFrozen = v;
}

LevelReport WinM3Map::GetLevelReport() const {
    LevelReport report;
    report.lLevelDefaultCoinsNum = board.lLevelDefaultCoinsNum;
    report.lTurnsNum = board.lTurnsNum;
    // The copy doesn't check the room: the report's arrays must be at least as long as the
    // board's.
    std::ranges::copy(board.BonusUseCounter, report.BonusUseCounter.begin());
    std::ranges::copy(board.AchievEventsCounter, report.AchievEventsCounter.begin());
    return report;
}

// --- Place

void WinM3Map::FitNodeSize() {
    const double scale = geo.fScreenScale;
    int size = ToInt(Cells(1));
    if (winpanel && board.map_nodes_x > 0 && scale > 0) {
        constexpr int kMargin = 30;
        const int room =
            ToInt(geo.lWidth - winpanel->screen_pos.x - (M3PanelListener::lRefWidth + kMargin) * scale);
        // Only shrinks; SetLevel and BuildMap bring back the largest size. With a scale of 1, 10
        // columns of 110 need 1100 pixels; if the room is 880, the size becomes 88. The lower
        // limit of 1 holds even when the room is negative.
        if (room < size * board.map_nodes_x) {
            lNodeRefSize = std::max(ToInt(room / board.map_nodes_x / scale), 1);
            size = ToInt(Cells(1));
        }
    }
    board.SetNodeSize(size);
}

void WinM3Map::OnResizeUpdate() {
    // The order matters: the background's buffers and the window's size follow from the node size,
    // and PlaceBeside centres by the window's size.
    board.SetNodeSize(ToInt(Cells(1)));
    background.BuildMapBuffers(board);
    SetSize(board.map_nodes_x * board.node_size, board.map_nodes_y * board.node_size);
    PlaceBeside();
}

void WinM3Map::PlaceBeside() {
    // Without a panel the left edge lies off the screen, which moves the board from the middle by
    // half of Px(230) to the left.
    const double left = winpanel ? winpanel->screen_pos.x + winpanel->lWidth : -Px(230);
    Move(left + (geo.lWidth - left - lWidth) / 2, (geo.lHeight - lHeight) / 2);
}

// --- Input

int WinM3Map::NodeUnder(int x, int y) const {
    return board.NodeAt(x - screen_pos.x, y - screen_pos.y);
}

void WinM3Map::onMouseDown(int x, int y) {
    drag = {double(x), double(y)};
    bPressSwapped = false;
    board.Press(NodeUnder(x, y));
}

void WinM3Map::onMouseMove(int x, int y) {
    DragAlong(x, y);
}

// The pointer leaps from frame to frame: the board learns of each cell on its way, in their order.
void WinM3Map::DragAlong(int x, int y) {
    const double size = board.node_size;
    // Rounds down, not towards 0: a pixel just left of the board belongs to column -1, not to
    // column 0.
    const auto cell = [size](double pixels) { return int(std::floor(pixels / size)); };
    const Point from = {drag.x - screen_pos.x, drag.y - screen_pos.y};
    const double dx = x - drag.x, dy = y - drag.y;
    // Remembered even when no token is held, so the next call starts from here and not from an old
    // place.
    drag = {double(x), double(y)};

    int column = cell(from.x), row = cell(from.y);
    const int lastColumn = cell(from.x + dx), lastRow = cell(from.y + dy);
    // Ends at the pointer's cell, or as soon as the board lets go of the token, which DragTo may
    // bring about. With cells of 100, a way from (50, 50) to (250, 150) leaves column 0 after 0.25
    // and row 0 after 0.5, so it passes (1, 0), (1, 1) and (2, 1).
    while (board.lMoveHostNode >= 0 && (column != lastColumn || row != lastRow)) {
        // After which part of the way it leaves this column and this row: both at once in the very corner
        const double leavesColumn = column == lastColumn ? 2 : ((column + (dx > 0)) * size - from.x) / dx;
        // A direction that has arrived gets 2, more than any real part of the way, so the other
        // one steps. This also avoids dividing by a distance of 0.
        const double leavesRow = row == lastRow ? 2 : ((row + (dy > 0)) * size - from.y) / dy;
        if (leavesColumn <= leavesRow) column += dx > 0 ? 1 : -1;
        if (leavesRow <= leavesColumn) row += dy > 0 ? 1 : -1;
        const int node = board.NodeIndex(column, row);
        const bool bWasSwapping = board.bSwapInProgress;
        // Places without a node are skipped, but the walk goes on, so a drag can leave the grid
        // and come back.
        if (node >= 0) board.DragTo(node);
        // Only a swap that begins in this step counts, not one that was already running.
        bPressSwapped |= board.bSwapInProgress && !bWasSwapping;
    }
}

// Nobody tells the board of a pointer beside it.
void WinM3Map::ProcessDrag() {
    if (!bFreeze && !IsCursorOver(geo.lCursorX, geo.lCursorY)) DragAlong(geo.lCursorX, geo.lCursorY);
    // Comes after the last stretch has been walked, so a swap at its end still happens before the
    // hold is dropped.
    if (!geo.bLMBOn) board.lMoveHostNode = -1;
}

// A short drag ends as a click, too.
void WinM3Map::ProcessClick(int x, int y) {
    // Otherwise the release that ends a swap would also tap the cell under the pointer.
    if (bPressSwapped) return;
    board.Tap(NodeUnder(x, y), board.IsNearLeftEdge(x - screen_pos.x, y - screen_pos.y));
}

// --- The frame

void WinM3Map::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    ProcessDrag();
    const double dt = geo.fDeltaTime;
    if (!bFreeze && board.bLevelLoaded) {
        for (WinM3Particles& effect : ParticlesList) effect.ProcessFrame(dt);
        std::erase_if(ParticlesList, [](const WinM3Particles& effect) { return effect.bNeedDelete; });
    }
    // Falls look smooth at every frame rate. What took longer than a second was no motion.
    constexpr int kStepsPerSecond = 480;
    // A frame of 0.02 seconds makes 9.6, rounded up to 10 steps. A frame of no length still gets
    // one step, and a very long one no more than 480.
    board.Tick(dt, std::clamp(ToInt(std::ceil(dt * kStepsPerSecond)), 1, kStepsPerSecond));
    if (IsDrawn() && bBatchRender) ProcessClocks(dt);
}

bool WinM3Map::IsDrawn() const {
    // Textures may not be there yet: until the atlas and the background are ready, nothing is
    // drawn and the drawing's clocks wait.
    return bVisible && !bFreeze && board.bLevelLoaded && TokenTexture->bValid && background.IsReady();
}

void WinM3Map::Render(bool) {
    if (!IsDrawn()) return;
    background.Render(board, screen_pos.x, screen_pos.y);
    if (!bBatchRender) {
        painter.Draw(board, *TokenTexture, screen_pos.x, screen_pos.y, lNodeRefSize);
        RenderEffects();
    } else if (bEarlierBatch) {
        Render_new();
    } else {
        Render_new2();
    }
}

// The order is the layering: cards lie under the tokens, bars over them, and collapsing cards and
// the glove even over the effects.
void WinM3Map::Render_new2() {
    RenderObjects();
    RenderCardBrush();
    RenderCards();
    RenderTokens();
    RenderBarBrush();
    RenderBars();
    RenderEffects();
    RenderCollapsingCards();
    RenderGlove();
}

void WinM3Map::Render_new() {
    RenderCardBrush();
    RenderCards();
    RenderTokens();
    RenderEffects();
    RenderCollapsingCards();
}

void WinM3Map::OnInit3D() {
    WinG::OnInit3D();
    background.OnInit3D();
    batch.OnInit3D();
    painter.OnInit3D();
    sprites.OnInit3D();
    // Last, because it fills the background's buffers, which must first have forgotten those of
    // the old context.
    OnResizeUpdate();
}

void WinM3Map::Release() {
    // Makes a second call do nothing.
    if (IsReleased()) return;
    board.Close();
    ParticlesList.clear();
    background.Release();
    batch.Release();
    painter.Release();
    sprites.Release();
    WinG::Release();
}
