// A headline: letters with a dark outline, which can be read over any picture.
#pragma once

#include "ui/WinText.h"

class WinM3Lettering : public WinText {
public:
    using WinText::WinText;

    void Render(bool bProcessList = true) override;

    uint32_t dwOutlineColor = 0x0A2A86;
    double fRefOutline = 4;  // its width on a screen 1080 high
};
