// A banner across the whole screen, shown before a level.
#pragma once

#include <memory>
#include <string>

#include "screens/SlideIn.h"
#include "ui/WinButton.h"

class WinM3Banner : public WinG {
public:
    explicit WinM3Banner(GeoS& geo, const std::string& close_command);

    void ProcessFrame(bool bProcessList = true) override;
    virtual void OnButtonClick(WinG* win) = 0;

    std::shared_ptr<WinButton> winCloseButton;

    static constexpr int lRefHeight = 500;

private:
    SlideIn entry{.fAnimateTimeMax = 0.3, .fRefDistance = 50};
};
