// A greeting on a holiday, with presents that open by themselves. Two bands slide in over the dark tank: the
// title, and under it the presents. "Ok!" pays the gems, whatever has been opened by then.
#pragma once

#include "social/WinM3GiftScreen.h"

class WinM3Event : public WinM3GiftScreen {
public:
    explicit WinM3Event(GeoS& geo);

    bool Set(int event_code);  // false: there is no such event, and nothing to show
    void ProcessFrame(bool bProcessList = true) override;

    std::shared_ptr<WinG> winHeaderBack, winBack;  // the bands; the second hangs under the first

private:
    void AddRim(double y);
    void AddLights();
    void AddGift(int code, int num, int gifts_in_row);
    void ShowBands(double part);  // 0 to 1: of their entry
    void OpenGifts();
    void OnOk(WinG* win) override;

    std::vector<std::shared_ptr<WinG>> RimList;  // gold, above and below each band
    double fMoveTime = 0;                        // seconds
    static constexpr double fMoveTimeMax = 0.3;
};
