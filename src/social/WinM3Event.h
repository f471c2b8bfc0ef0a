// A greeting on a holiday, with presents that open by themselves. A strip slides in over the dark tank. "Ok!"
// pays the gems, whatever has been opened by then.
#pragma once

#include "screens/SlideIn.h"
#include "social/WinM3GiftScreen.h"

class WinM3Event : public WinM3GiftScreen {
public:
    explicit WinM3Event(GeoS& geo);

    bool Set(int event_code);  // false: there is no such event, and nothing to show
    void ProcessFrame(bool bProcessList = true) override;

    std::shared_ptr<WinG> winBack;  // the strip, with everything but the button

private:
    void AddTitle();
    void AddLights();
    void AddGift(int code, int num, int gifts_in_row);
    void OpenGifts();
    void OnOk(WinG* win) override;

    SlideIn entry{.fAnimateTimeMax = 0.3, .fRefDistance = 50};
};
