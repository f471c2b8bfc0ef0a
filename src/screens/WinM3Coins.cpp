#include "screens/WinM3Coins.h"

#include "engine/GeoS.h"
#include "ui/WinText.h"

WinM3Coins::WinM3Coins(GeoS& geo, int lType) : WinG(geo), lType(lType) {
    bMouse = true;  // a tap on it doesn't reach the tank
    SetTech("font");
    SetBackColor(0, 0.5);
    winVal = NewChild<WinText>();
    winVal->SetColor(0xF9FFFD);
    winIcon = NewChild<WinG>();
    winIcon->SetTech("font");
    winIcon->SetImage(lType == GEMS ? "interface/prem_shop_item_gem_2.png" : "interface/coin.png");
    Update();
}

// The picture straddles the left edge; the right edge stays where it is.
void WinM3Coins::Update() {
    lRoundRect = int(Px(30));
    winIcon->SetSize(Px(lRefIconSize), Px(lRefIconSize));
    winIcon->Move(-winIcon->lWidth / 2, Px(lRefHeight - lRefIconSize) / 2);
    winVal->SetText(Int2String(lType == GEMS ? geo.lPremNum : geo.lCoinsNum), Px(60));

    SetSize(Px(32) + winVal->lWidth + winIcon->lWidth / 2, Px(lRefHeight));
    winVal->Move(Px(0.65 * lRefIconSize), (lHeight - winVal->lHeight) / 2);
    Move(geo.lWidth - Px(lRefOffsetX) - lWidth,
         lType == GEMS ? Px(2 * lRefOffsetY) + lHeight : Px(lRefOffsetY));
}
