/*
 * Places the sunken panel at 95% by 85% of the frame, against the edge away from the buttons.
 */
#include "teams/WinM3TeamFrame.h"

#include "teams/TeamLook.h"

void WinM3TeamFrame::Init() {
    winBack = NewChild<WinStyleBack2>();
    SetSunkenStyle(*winBack);
    winBack->SetSize(0.95 * lWidth, 0.85 * lHeight);
    const double margin = 0.025 * lWidth;
    // In a frame of 1000 by 1000 the margin is 25 and the panel 850 high: it starts at 125 with
    // buttons above, at 25 with buttons below.
    winBack->Move(margin, place == Buttons::Above ? lHeight - margin - winBack->lHeight : margin);
}
