// The screen grows dark, presents are opened on it, and the button "Ok!" leaves it.
#pragma once

#include <vector>

#include "social/WinM3DailyGiftIcon2.h"
#include "ui/WinButton.h"

class WinM3GiftScreen : public WinG {
public:
    void ProcessFrame(bool bProcessList = true) override;

    std::vector<std::shared_ptr<WinM3DailyGiftIcon2>> GiftList;
    std::shared_ptr<WinButton> winCloseButton;

protected:
    WinM3GiftScreen(GeoS& geo, double fFadeTimeMax);

    // Closed, and in no place yet
    std::shared_ptr<WinM3DailyGiftIcon2> AddGift(WinG& parent, double ref_size = 230);
    virtual void OnOk(WinG* win) = 0;

    double fFadeTime = 0;  // seconds
    const double fFadeTimeMax;

private:
    void AddOkButton();
};
