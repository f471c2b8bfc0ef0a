// Signing in with the social network.
#pragma once

#include "social/WinM3OptionsSignIn.h"

class WinM3OptionsFB : public WinM3OptionsSignIn {
public:
    explicit WinM3OptionsFB(GeoS& geo);

    void Update();
    void OnButtonClick(WinG* win) override;
};
