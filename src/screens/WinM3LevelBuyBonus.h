// The banner that sells one booster before a level. When it closes, the banner with
// the level's goals comes back.
#pragma once

#include "screens/WinM3Banner.h"

class WinM3BuyButton;
class WinText;

class WinM3LevelBuyBonus : public WinM3Banner {
public:
    explicit WinM3LevelBuyBonus(GeoS& geo);

    void Set(int code);  // once: mine, dynamite or prism
    void OnButtonClick(WinG* win) override;

    int lBonusCode = -1;

    std::shared_ptr<WinText> winHeader, winDesc;
    std::shared_ptr<WinG> winIcon;
    std::shared_ptr<WinM3BuyButton> winBuy;
};
