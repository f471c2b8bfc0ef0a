// Holds windows that are drawn only as far as they lie inside another one. It
// limits the drawing, not the clicks.
#pragma once

#include "ui/WinG.h"

class WinM3Clip : public WinG {
public:
    WinM3Clip(GeoS& geo, const WinG& opening) : WinG(geo), opening(opening) {}

    void Render(bool bProcessList = true) override;

private:
    const WinG& opening;  // a window that lives as long as this one
};
