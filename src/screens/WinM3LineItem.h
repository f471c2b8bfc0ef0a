// One line of a list in a dialog: a label at the left, an amount and a picture at the right.
#pragma once

#include "ui/WinText.h"

class WinM3LineItem : public WinG {
public:
    using WinG::WinG;

    // Once, after the line has got its size. The label shrinks to what the amount leaves.
    void Set(const std::string& label, const std::string& amount, uint32_t color = 0xEAF6FF);

    std::shared_ptr<WinText> winName, winCoinsNum;
    std::shared_ptr<WinG> winIcon;  // a coin, unless another picture is set

    double fRefIconSize = 65;
};
