/*
 * Lays out a banner as wide as the screen and moves it in, one step of SlideIn per frame.
 */
#include "screens/WinM3Banner.h"

#include "engine/GeoS.h"
#include "screens/ScreenLook.h"

WinM3Banner::WinM3Banner(GeoS& geo, const std::string& close_command) : WinG(geo) {
    bMouse = true;
    SetSize(geo.lWidth, Px(lRefHeight));
    SetShader("sprite_copy_a");
    SetTech("font");
    SetImage("interface/bonus_list_back.png");

    winCloseButton = NewCloseButton(*this, close_command, Bind(this, &WinM3Banner::OnButtonClick), 135);
    // Half of the cross stands above the banner's top edge.
    winCloseButton->Move(winCloseButton->x, -winCloseButton->lHeight / 2);
    // Needs the height set above. With 1080 pixels and a banner of 500 it rests at 290 - 50 = 240
    // and starts at 190.
    entry.Start(*this, 0, (geo.lHeight - lHeight) / 2. - Px(50));
}

void WinM3Banner::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    entry.Step(*this, geo.fDeltaTime);
}
