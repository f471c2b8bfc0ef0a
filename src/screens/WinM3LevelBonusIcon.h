// A booster to be chosen before a level: it can be switched on when the player owns one.
#pragma once

#include "ui/WinButton.h"

class WinM3LevelBonusIcon : public WinG {
public:
    explicit WinM3LevelBonusIcon(GeoS& geo);

    void Set(int code, const std::string& image);  // after its size; takes back an earlier choice
    void Update();
    void OnButtonClick(WinG* win);

    int lBonusCode = -1;
    bool bActive = false;  // chosen for the level that starts next

    std::shared_ptr<WinG> winSel;           // a green disc behind the picture of a chosen one
    std::shared_ptr<WinButton> winIcon;     // the picture
    std::shared_ptr<WinButton> winNumBack;  // the number owned
};
