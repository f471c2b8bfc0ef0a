// The dialog that sells three of a tool during a level.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3BuyButton;
class WinM3Map;

class WinM3BuyBonus : public WinM3Dialog {
public:
    WinM3BuyBonus(GeoS& geo, WinM3Map* winmap);

    void Set(int code);  // once: harpoon, trident or glove
    void OnButtonClick(WinG* win) override;

    Weak<WinM3Map> winmap;
    int lBonusCode = 0;

    std::shared_ptr<WinG> winTextBlock;
    std::shared_ptr<WinText> winInfoText;
    std::shared_ptr<WinG> winIcon;
    std::shared_ptr<WinButton> winXIcon;  // the badge "x3"
    std::shared_ptr<WinM3BuyButton> winOk;
};
