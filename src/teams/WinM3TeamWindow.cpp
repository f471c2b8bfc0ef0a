/*
 * Makes a square of 97.5% of the screen's shorter side. Centring and the close button both depend
 * on that size, so Resize comes first.
 */
#include "teams/WinM3TeamWindow.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "teams/TeamLook.h"

WinM3TeamWindow::WinM3TeamWindow(GeoS& geo) : WinM3Dialog(geo, Frame::Window, 0, 0) {
    SetPanelStyle(*winBack);
    const double side = int(0.975 * std::min(geo.lWidth, geo.lHeight));
    Resize(side, side);
    MoveToCenter();
    AddCloseButton();
    winCloseButton->Move(lWidth - 1.1 * winCloseButton->lWidth, 0);
}
