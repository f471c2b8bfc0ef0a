/*
 * Draws between two scissor calls, the first limiting output to the opening's rectangle on screen.
 */
#include "social/WinM3Clip.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"

void WinM3Clip::Render(bool bProcessList) {
    const Point at = opening.screen_pos;
    geo.SetScissorRect(true, ToInt(at.x), ToInt(at.y), opening.lWidth, opening.lHeight);
    WinG::Render(bProcessList);
    geo.SetScissorRect();
}
