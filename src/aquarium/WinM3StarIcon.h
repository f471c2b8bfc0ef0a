// A star that fills from below.
#pragma once

#include "ui/WinG.h"

class WinM3StarIcon : public WinG {
public:
    explicit WinM3StarIcon(GeoS& geo);

    void Set(double fill);  // 0 to 1; a star that is nearly full shows three quarters
    void Update();          // after a change of the size

    int lRefWidth = 64, lRefHeight = 64;  // on a screen 1080 high
    double fProgress = 0;
    std::shared_ptr<WinG> winStar;
};
