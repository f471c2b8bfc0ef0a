/*
 * Adds a version button to the common sign-in dialog and handles both that button and the switch.
 * Update redraws the two from the values in geo, so it must run after any of them changes.
 */
#include "social/WinM3OptionsGS.h"

#include "engine/GeoS.h"
#include "game/Game.h"

WinM3OptionsGS::WinM3OptionsGS(GeoS& geo)
    : WinM3OptionsSignIn(geo, 650, GameServiceTexts(geo), "connect_gs") {
    winVersionButton = AddButton(ButtonColor::Grey, "check_app_update", 400, 64);
    winVersionButton->bAutosize = true;
    winVersionButton->Move(Px(80), lHeight - winVersionButton->lHeight - Px(80));
    Update();
}

void WinM3OptionsGS::Update() {
    ShowState(geo.bGameServices, geo.bNeedGSConnect, "ID: " + Game::me->sNetID);
    std::string version = "V " + std::to_string(geo.lAppVersion) + "." + std::to_string(geo.lAppVersionMinor);
    // Version 3, minor 12 and update index 4 give "V 3.12 (4)"; an index of 0 gives "V 3.12".
    if (geo.lAppUpdateIndex > 0) version += " (" + std::to_string(geo.lAppUpdateIndex) + ")";
    winVersionButton->SetText(version, 0.8 * winVersionButton->lHeight);
    winVersionButton->SetTextColor(0xEBF2F4);
}

void WinM3OptionsGS::OnButtonClick(WinG* win) {
    // May be null, so the update request checks it; closing and switching do not depend on it.
    IServer* server = Game::me->DataServer.get();
    if (win->sCommand == "close") return Game::me->OpenOptionsGS(false);
    if (win->sCommand == "connect_gs") {
        ToggleGameServices();
        Update();
    }
    if (win->sCommand == "check_app_update" && server) {
        server->GetAppUpdate();
        server->GetMCommands();
    }
}
