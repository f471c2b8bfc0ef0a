// A present that floats in a bubble. Opened, it shows what is in it, and light shines behind it: for a
// moment, or for good on the box that was chosen.
//
//     auto box = NewChild<WinM3DailyGiftIcon2>();
//     box->SetSize(Px(230), Px(230));
//     box->InitGift();
//     box->Move(x, y);
//     box->Set(gift_code);
//     box->AutoOpen(0.7);                                  // or it waits for a tap
#pragma once

#include <functional>
#include <string>

#include "ui/WinText.h"

class WinM3DailyGiftIcon2 : public WinG {
public:
    explicit WinM3DailyGiftIcon2(GeoS& geo);

    void InitGift();  // closed; the box has its size
    // What is in it, by its place in kGifts. A number above 0 replaces the amount.
    void Set(int code, int num_override = 0);

    void ProcessClick(int x = 0,
                      int y = 0) override;  // chosen: calls pOnClick, which may still Set, and opens
    void ForceOnClick();                    // chosen, but waits for AutoOpen
    void AutoOpen(double delay);            // in so many seconds; takes no tap any more
    void ProcessFrame(bool bProcessList = true) override;

    std::function<void()> pOnClick;
    bool bClicked = false;    // chosen: larger and brighter, and its light stays
    bool bOpenState = false;  // open, and at rest
    std::shared_ptr<WinText> winNum;

private:
    std::shared_ptr<WinG> AddPart(const char* tech, const char* picture);
    void SetNum(int val, const std::string& suffix);
    void EnlargeNum();
    void OpenGift();

    void Float();
    void StepOpening();
    void StepGlow();
    void PlaceParts();

    std::shared_ptr<WinG> winGift, winRays, winBonus, winBubble;

    // Seconds
    double fFloatTime = 0;
    double fAutoOpenDelay = -1;                               // below 0: it doesn't open by itself
    double fOpenAnimationTime = -1, fGlowAnimationTime = -1;  // below 0: not under way

    // How far the bubble has drifted, and the present in it, which follows a little later; pixels
    double fPhase0, fPhase1;
    Point offset, offset2;
};
