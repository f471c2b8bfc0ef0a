/*
 * Covers the screen with black rectangles that leave the requested cells and windows bare, and
 * fades them in and out. On hands a request to Start, which measures the holes; ProcessFrame then
 * counts down the wait, moves the alpha and changes the mode when the fade ends. A request that
 * comes during a fade-out is kept in state and starts when that is over.
 */
#include "tutorial/WinM3AreaShade.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "engine/RSPNode.h"
#include "game/Game.h"
#include "match3_view/WinM3Map.h"

WinM3AreaShade::WinM3AreaShade(GeoS& geo) : WinG(geo) {
    SetTech("noz_nocull");
    SetSize(geo.lWidth, geo.lHeight);
    FadeTo(fDefaultAlpha);
}

void WinM3AreaShade::On(const Holes& holes) {
    if (lMode == MODE_OFF)
        state = holes;
    else
        Start(holes);
}

void WinM3AreaShade::Start(const Holes& holes) {
    lMode = MODE_ON;
    fAnimateTime = 0;
    fWaitTime = holes.fWaitTime;
    FadeTo(0);

    // The holes are measured just here, so a window that moves later is not followed until the
    // next Start.
    std::vector<RECT> open;
    if (const WinM3Map* map = Game::me->winmap.get())
        for (const int node : holes.NodesList) {
            // Cells count row by row: on a board 9 wide, node 20 is column 2 of row 2.
            const double size = map->board.node_size;
            const double x = map->screen_pos.x + node % map->board.map_nodes_x * size;
            const double y = map->screen_pos.y + node / map->board.map_nodes_x * size;
            open.emplace_back(x, y, x + size, y + size);
        }
    for (const std::string& id : holes.WinIDList)
        if (const auto* win = static_cast<const WinG*>(geo.ui->GetByID(id)))
            open.emplace_back(win->screen_pos.x, win->screen_pos.y, win->screen_pos.x + win->lWidth,
                              win->screen_pos.y + win->lHeight);
    CoverRectsList.clear();
    RSPNode screen;
    screen.SetFrame(0, 0, geo.lWidth, geo.lHeight);
    screen.Process(open, 0, CoverRectsList);
}

void WinM3AreaShade::Off(double wait) {
    lMode = MODE_OFF;
    fAnimateTime = 0;
    fWaitTime = wait;
}

void WinM3AreaShade::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    // While the wait runs the alpha stays as it is, before a fade-out too.
    if (fWaitTime > 0) {
        fWaitTime -= geo.fDeltaTime;
        return;
    }
    if (lMode != MODE_ON && lMode != MODE_OFF) return;
    fAnimateTime = std::min(fAnimateTime + geo.fDeltaTime, fAnimateTimeMax);
    const double part = fAnimateTime / fAnimateTimeMax;
    FadeTo(fDefaultAlpha * (lMode == MODE_ON ? part : 1 - part));
    if (part < 1) return;
    if (lMode == MODE_ON)
        lMode = MODE_IDLE;
    else if (state)
        Start(*std::exchange(state, std::nullopt));
    else
        lMode = MODE_WAIT_FOR_DELETE;
}

void WinM3AreaShade::Render(bool) {
    if (!bVisible || IsReleased() || fBackAlpha <= 0) return;
    geo.SetTech(WinTech);
    // Only the alpha byte is filled, so the colour is black: 0.6 gives 0x99000000.
    geo.SetColorFill(uint32_t(fBackAlpha * 255) << 24);
    for (const RECT& rect : CoverRectsList) geo.DisplayRectX(rect.x1, rect.y1, rect.Width(), rect.Height());
}
