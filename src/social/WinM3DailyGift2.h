// The gift of the day: eight presents, of which the player taps one. It holds the day's gift, whichever it
// is; the others open after it and show what else there could have been. "Ok!" takes the gift.
#pragma once

#include <vector>

#include "social/WinM3DailyGiftIcon2.h"
#include "ui/WinButton.h"

class WinM3DailyGift2 : public WinG {
public:
    explicit WinM3DailyGift2(GeoS& geo);

    void ProcessFrame(bool bProcessList = true) override;

    std::vector<std::shared_ptr<WinM3DailyGiftIcon2>> GiftList;  // in two rows
    std::shared_ptr<WinButton> winCloseButton;

private:
    void AddTitle();
    void AddOkButton();
    void AddGift();

    void OnItemClick(int chosen);
    void OnOk(WinG* win);

    bool bGiftSelected = false;
    double fFadeTime = 0;  // seconds
};
