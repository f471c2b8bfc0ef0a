/*
 * Skips drawing for rows wholly above or below the clipping rectangle; without such a rectangle,
 * each row counts as in sight.
 */
#include "social/WinM3ListRow.h"

#include <utility>

#include "engine/GeoS.h"

bool WinM3ListRow::IsInSight() const {
    const auto& opening = geo.ScissorRect;
    return !geo.bScissorRect ||
           (screen_pos.y <= opening.y + opening.height && screen_pos.y + lHeight >= opening.y);
}

void WinM3ListRow::Render(bool bProcessList) {
    if (!bVisible || !IsInSight()) return;
    // The flag falls before the call, so one raising loads one picture.
    if (std::exchange(bNeedIconSet, false)) ShowPicture();
    WinG::Render(bProcessList);
}
