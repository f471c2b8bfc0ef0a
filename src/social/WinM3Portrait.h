// A player's portrait: one of the game's own, or a picture from the web. One that
// fails leaves its square empty.
#pragma once

#include "ui/WinG.h"

class WinM3Portrait : public WinG {
public:
    explicit WinM3Portrait(GeoS& geo) : WinG(geo) {}

    // A code from 1 goes before the address.
    void Set(int icon_code, const std::string& address = "", const std::string& mask = "");
};
