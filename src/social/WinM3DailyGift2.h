// The gift of the day: eight presents, of which the player taps one. It holds the day's gift, whichever it
// is; the others open after it and show what else there could have been. "Ok!" takes the gift.
#pragma once

#include "social/WinM3GiftScreen.h"

class WinM3DailyGift2 : public WinM3GiftScreen {
public:
    explicit WinM3DailyGift2(GeoS& geo);

    bool bGiftSelected = false;  // a box is open, and shows the gift

private:
    void AddTitle();
    void PlaceGift();  // the next one, in two rows

    void OnItemClick(int chosen);
    void OnOk(WinG* win) override;
};
