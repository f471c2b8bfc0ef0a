// The dark line and the shadow around a button that is filled with a colour: they lift it off its ground, so
// that it looks like something to press. First child of its button, whose size, corners and dip it follows.
#pragma once

#include "ui/WinStyleBack.h"

class ButtonEdge : public WinStyleBack {
public:
    explicit ButtonEdge(GeoS& geo);
    void Render(bool bProcessList = true) override;
};
