/*
 * Fades a window in while it moves down. Start sets the path, and Step must then be called each
 * frame.
 */
#include "screens/SlideIn.h"

#include <algorithm>

#include "ui/WinG.h"

void SlideIn::Start(WinG& win, double x, double y) {
    fAnimateTime = 0;
    fY1 = y;
    fY0 = y - win.Px(fRefDistance);
    win.Move(x, fY0);
    win.SetImageAlpha(0);
}

void SlideIn::Step(WinG& win, double dt) {
    if (fAnimateTime >= fAnimateTimeMax) return;
    // Capped, so that a long last frame does not carry the window past fY1.
    fAnimateTime = std::min(fAnimateTime + dt, fAnimateTimeMax);
    const double a = fAnimateTime / fAnimateTimeMax;
    win.SetImageAlpha(a);
    win.Move(win.x, fY0 + (fY1 - fY0) * a);
}
