// A tab above a list. Its command is "set_tab", with its place among the tabs in lParam0.
#pragma once

#include "ui/WinButton.h"

class WinM3ShopTab : public WinButton {
public:
    explicit WinM3ShopTab(GeoS& geo) : WinButton(geo) {}

    void SetIcon(const std::string& file) {
        if (!winIcon) winIcon = NewChild<WinG>();
        winIcon->SetTech("font");
        winIcon->SetSize(Px(lRefWidth), Px(lRefHeight));
        winIcon->Move((lWidth - winIcon->lWidth) / 2, (lHeight - winIcon->lHeight) / 2);
        winIcon->SetImage(file);
    }
    void SetActive(bool v) { SetImage(v ? "interface/tab_active.png" : "interface/tab_inactive.png"); }

    std::shared_ptr<WinG> winIcon;
    double fListOffset = 0;  // where its list was left, in pixels
    static constexpr int lRefWidth = 128, lRefHeight = 128;
};
