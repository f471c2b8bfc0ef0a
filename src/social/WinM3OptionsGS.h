// Signing in with the games service of the platform. The small button tells the version of the game and asks
// the server for a newer item database.
#pragma once

#include "social/WinM3OptionsSignIn.h"

class WinM3OptionsGS : public WinM3OptionsSignIn {
public:
    explicit WinM3OptionsGS(GeoS& geo);

    void Update();  // the state of the sign-in, and the version
    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinButton> winVersionButton;
};
