// The lives that the team has sent, one day. Nothing comes yet, so it shows an empty list.
#pragma once

#include "game/Game.h"
#include "teams/WinM3TeamPopup.h"

class WinM3TeamMailbox : public WinM3TeamPopup {
public:
    explicit WinM3TeamMailbox(GeoS& geo) : WinM3TeamPopup(geo, 0, "Request", "open_request_lives") {}

    void OnButtonClick(WinG* win) override {
        if (win->sCommand == "close") Game::me->OpenTeamMailbox(false);
    }
};
