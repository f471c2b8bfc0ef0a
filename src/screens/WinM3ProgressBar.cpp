/*
 * Lays a rounded line into a rounded track, with a margin of 8 on every side. Set computes the
 * line from the track's present size, so it must be called again after a resize.
 */
#include "screens/WinM3ProgressBar.h"

#include <algorithm>

WinM3ProgressBar::WinM3ProgressBar(GeoS& geo) : WinG(geo) {
    SetTech("font");
    lRoundRect = int(Px(30));
    SetGradientFill3(0xFF0A4C9E, 0xFF0F62BE, 0xFF1676D8, 0, 0.5, 1);
    SetBackColor(0xFFFFFF);
    bGradientFades = true;
    winProgressLine = NewChild<WinG>();
    winProgressLine->SetTech("font");
    winProgressLine->lRoundRect = int(Px(24));
    winProgressLine->SetGradientFill3(0xFFFFD65C, 0xFFFFB01F, 0xFFF08A00, 0, 0.5, 1);
    winProgressLine->SetBackColor(0xFFFFFF);
    winProgressLine->bGradientFades = true;
}

void WinM3ProgressBar::Set(double part) {
    // Never narrower than its two round ends: in a track of 416 pixels with a radius of 24, a part
    // of 0.5 gives 200, but 0.05 gives 48 instead of 20.
    const double width = std::max((lWidth - Px(16)) * part, 2. * winProgressLine->lRoundRect);
    winProgressLine->SetSize(width, lHeight - Px(16));
    winProgressLine->Move(Px(8), (lHeight - winProgressLine->lHeight) / 2);
}
