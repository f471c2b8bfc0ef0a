/*
 * Shows and switches the player's wish to be connected. A click changes only the wish, so the
 * caption can say "connecting" until bFacebook is set as well.
 */
#include "social/WinM3OptionsFB.h"

#include "engine/GeoS.h"
#include "game/Game.h"

WinM3OptionsFB::WinM3OptionsFB(GeoS& geo)
    : WinM3OptionsSignIn(geo, 550, {"fb_info", "fb_on", "fb_off"}, "connect_fb") {
    Update();
}

void WinM3OptionsFB::Update() {
    ShowState(geo.bFacebook, geo.bNeedFBConnect, geo.sFBName);
}

void WinM3OptionsFB::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") return Game::me->OpenOptionsFB(false);
    if (win->sCommand != "connect_fb") return;
    geo.bNeedFBConnect = !geo.bNeedFBConnect;
    // Without a server the wish is still kept in geo.
    if (Game::me->DataServer) Game::me->DataServer->SetFBConnect(geo.bNeedFBConnect);
    Update();
}
