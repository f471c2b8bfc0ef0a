// The dialog of a player without a life: when the next one comes, and all of them at once for gems.
#pragma once

#include "screens/WinM3Dialog.h"

class WinM3BuyButton;
class WinM3Map;

class WinM3BuyLives : public WinM3Dialog {
public:
    WinM3BuyLives(GeoS& geo, WinM3Map* winmap);

    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinG> winTextBlock;
    std::shared_ptr<WinText> winTimerText;  // as of the opening
    std::shared_ptr<WinText> winInfoText;
    std::shared_ptr<WinG> winIcon;
    std::shared_ptr<WinM3BuyButton> winOk;

private:
    void Buy();
};
