// A bar of buttons at the top of the screen for what is selected in the tank. It doesn't cover the tank: a
// touch beside it lets go of the selection.
#pragma once

#include <string>
#include <vector>

#include "ui/WinG.h"

class WinButton;

class WinM3EditBar : public WinG {
public:
    explicit WinM3EditBar(GeoS& geo);
    void OnButtonClick(WinG* win);  // "..._store" and "..._sell" here, the rest in the game core

    std::vector<std::shared_ptr<WinButton>> ButtonsList;

protected:
    void AddButton(const std::string& command, const std::string& image);
    void Arrange(int ref_size, int ref_gap);
};

class WinM3EditFish : public WinM3EditBar {
public:
    explicit WinM3EditFish(GeoS& geo);
};

class WinM3EditDecor : public WinM3EditBar {
public:
    explicit WinM3EditDecor(GeoS& geo);
};
