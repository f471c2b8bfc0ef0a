/*
 * Covers the screen with a black back that ProcessFrame makes denser until fFadeTime reaches
 * fFadeTimeMax. Presents made by AddGift belong to a parent window that the derived class chooses,
 * and are also kept in GiftList for later access. The button leads to OnOk, which the derived
 * class must supply.
 */
#include "social/WinM3GiftScreen.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "screens/ButtonEdge.h"
#include "screens/ScreenLook.h"

WinM3GiftScreen::WinM3GiftScreen(GeoS& geo, double fFadeTimeMax) : WinG(geo), fFadeTimeMax(fFadeTimeMax) {
    bMouse = true;
    SetTech("font");
    // Comes before AddOkButton, which places the button by this window's width and height.
    SetSize(geo.lWidth, geo.lHeight);
    SetBackColor(0x000000, 0);
    AddOkButton();
}

void WinM3GiftScreen::AddOkButton() {
    winCloseButton = NewChild<WinButton>();
    winCloseButton->SetSize(Px(512), Px(90));
    SetButtonFill(*winCloseButton, ButtonColor::Green);
    winCloseButton->NewChild<ButtonEdge>();
    winCloseButton->SetText("Ok!", 0.75 * winCloseButton->lHeight);
    winCloseButton->SetTextShadow(kCaptionHalo, 0.6);
    winCloseButton->SetClickAnimation(true, 0, Px(4));
    winCloseButton->Move((lWidth - winCloseButton->lWidth) / 2., lHeight - winCloseButton->lHeight - Px(30));
    winCloseButton->pOnButtonClick = Bind(this, &WinM3GiftScreen::OnOk);
}

std::shared_ptr<WinM3DailyGiftIcon2> WinM3GiftScreen::AddGift(WinG& parent, double ref_size) {
    auto box = parent.NewChild<WinM3DailyGiftIcon2>();
    box->SetSize(Px(ref_size), Px(ref_size));
    box->InitGift();
    GiftList.push_back(box);
    return box;
}

void WinM3GiftScreen::ProcessFrame(bool bProcessList) {
    constexpr double kDark = 0.7;
    WinG::ProcessFrame(bProcessList);
    // A maximum of 0 returns here at once, which avoids the division by zero below but leaves the
    // back transparent.
    if (fFadeTime >= fFadeTimeMax) return;
    fFadeTime = std::min(fFadeTime + geo.fDeltaTime, fFadeTimeMax);
    // With a maximum of 0.2 seconds, the opacity after 0.05 is 0.175; it ends at 0.7 because the
    // time is capped.
    SetBackColor(0x000000, kDark * fFadeTime / fFadeTimeMax);
}
