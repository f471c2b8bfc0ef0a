// The frame of the teams screens: as WinStyleBack, with colours and mask for each screen to choose.
#pragma once

#include "ui/WinStyleBack.h"

class WinStyleBack2 : public WinStyleBack {
public:
    explicit WinStyleBack2(GeoS& geo);

    void SetBorderTexture(const std::string& texture) { SetStyleTexture(texture); }
    void SetGradientColors(uint32_t color0 = 0xFFFFFFFF, uint32_t color1 = 0xFFFFFFFF);
    void SetUseMask(bool v);  // false: the gradient tints the whole picture
};
