// Both sign-ins in one dialog.
#pragma once

#include "social/WinM3OptionsSignIn.h"

class WinM3OptionsX : public WinM3OptionsSignIn {
public:
    explicit WinM3OptionsX(GeoS& geo);

    // Redraws both switches from geo; the constructor needs it before it can measure the dialog.
    void Update();
    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinText> winFBText;
    std::shared_ptr<WinButton> winFBButton;
};
