// The button that invites friends: a picture and a caption, as wide as both.
#pragma once

#include "ui/WinButton.h"

class WinM3InviteButton : public WinButton {
public:
    explicit WinM3InviteButton(GeoS& geo);

    void Set(const std::string& text);
    void Update() { Set(sText); }  // for a new GPU context or screen
    void OnInit3D() override;
    void ProcessClick(int, int) override { pOnButtonClick(this); }

private:
    static constexpr int lRefWidth = 512, lRefHeight = 90;
    std::string sText;
    std::shared_ptr<WinG> winIcon;
};
