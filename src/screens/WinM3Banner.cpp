#include "screens/WinM3Banner.h"

#include "engine/GeoS.h"

WinM3Banner::WinM3Banner(GeoS& geo, const std::string& close_command) : WinG(geo) {
    bMouse = true;
    SetSize(geo.lWidth, Px(lRefHeight));
    SetShader("sprite_copy_a");
    SetTech("font");
    SetImage("interface/bonus_list_back.png");

    winCloseButton = NewChild<WinButton>();
    winCloseButton->SetSize(Px(135), Px(135));
    winCloseButton->SetShader("sprite_copy_a");
    winCloseButton->SetImage("interface/button_close.png");
    winCloseButton->Move(lWidth - winCloseButton->lWidth, -winCloseButton->lHeight / 2);
    winCloseButton->sCommand = close_command;
    winCloseButton->pOnButtonClick = Bind(this, &WinM3Banner::OnButtonClick);
    entry.Start(*this, 0, (geo.lHeight - lHeight) / 2. - Px(50));
}

void WinM3Banner::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    entry.Step(*this, geo.fDeltaTime);
}
