// The green button that buys something for gems: a label, a gem and the price.
#pragma once

#include "ui/WinButton.h"

class WinM3BuyButton : public WinButton {
public:
    explicit WinM3BuyButton(GeoS& geo);

    void Set(const std::string& label, int price);
    void Update();  // back to its own size
    void OnInit3D() override;

    std::shared_ptr<WinG> winIcon;    // the gem
    std::shared_ptr<WinText> winVal;  // the price
    std::string sText;
    int lPrice = 0;

    int lRefWidth = 512, lRefHeight = 128;
};
