/*
 * Puts a second reason and switch below the common sign-in part, then fits the dialog's height to
 * them.
 */
#include "social/WinM3OptionsX.h"

#include "engine/GeoS.h"
#include "game/Game.h"

WinM3OptionsX::WinM3OptionsX(GeoS& geo) : WinM3OptionsSignIn(geo, 900, GameServiceTexts(geo), "connect_gs") {
    // Gives the account line its place, which the next line needs; Update shows the real state
    // later.
    ShowState(false, false, "");
    winFBText = AddReason("fb_info", winGSID->y + Px(50 + 64));
    winFBButton = AddSwitch("connect_fb");
    Update();
    // Only after Update, which places the lower switch.
    Resize(lWidth, winFBButton->y + winFBButton->lHeight + Px(90));
    MoveToCenter();
}

void WinM3OptionsX::Update() {
    ShowState(geo.bGameServices, geo.bNeedGSConnect, "ID: " + Game::me->sNetID);
    ShowSwitch(*winFBButton, geo.bFacebook ? "fb_on" : "fb_off", geo.bFacebook, *winFBText);
}

void WinM3OptionsX::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") return Game::me->OpenOptionsX(false);
    if (win->sCommand == "connect_gs") ToggleGameServices();
    if (win->sCommand == "connect_fb") geo.bFacebook = !geo.bFacebook;
    Update();
}
