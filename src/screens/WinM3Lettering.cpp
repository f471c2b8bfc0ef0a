/*
 * Draws the text twelve times in the outline colour, shifted around a circle, and then once in its
 * own colour on top.
 */
#include "screens/WinM3Lettering.h"

#include <cmath>
#include <numbers>
#include <utility>

void WinM3Lettering::Render(bool bProcessList) {
    constexpr int kDirections = 12;
    // The passes of the outline borrow dwColor, so the letters' own colour is kept here and put
    // back before the last pass.
    const uint32_t color = std::exchange(dwColor, dwOutlineColor);
    for (int i = 0; i < kDirections; i++) {
        const double angle = 2 * std::numbers::pi * i / kDirections;
        SetTextOffset(Px(fRefOutline) * std::cos(angle), Px(fRefOutline) * std::sin(angle));
        WinText::Render(false);
    }
    SetTextOffset(0, 0);
    dwColor = color;
    WinText::Render(bProcessList);
}
