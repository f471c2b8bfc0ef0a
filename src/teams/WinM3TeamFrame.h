// What stands in a panel of the teams' windows: a sunken panel of its own, and room for buttons above or
// below it. Its owner links it, gives it its size, and then calls Init.
#pragma once

#include "ui/WinStyleBack2.h"

class WinM3TeamFrame : public WinG {
public:
    enum class Buttons { Above, Below };
    WinM3TeamFrame(GeoS& geo, Buttons place) : WinG(geo), place(place) { bMouse = true; }

    void Init() override;
    virtual void OnButtonClick(WinG* /*win*/) {}  // of every button in it

    std::shared_ptr<WinStyleBack2> winBack;

private:
    const Buttons place;
};
