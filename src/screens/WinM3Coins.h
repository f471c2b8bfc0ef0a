// The number of coins or gems, in the upper right corner of the screen. The box grows with its number.
#pragma once

#include <memory>

#include "ui/WinG.h"

class WinText;

class WinM3Coins : public WinG {
public:
    static constexpr int COINS = 0, GEMS = 1;

    WinM3Coins(GeoS& geo, int lType);

    void Update();  // from the player's counters

    std::shared_ptr<WinText> winVal;
    std::shared_ptr<WinG> winIcon;
    const int lType;

    static constexpr int lRefIconSize = 92;
    static constexpr int lRefHeight = 64;
    static constexpr int lRefOffsetX = 16, lRefOffsetY = 32;  // from the right and the upper edge
};
