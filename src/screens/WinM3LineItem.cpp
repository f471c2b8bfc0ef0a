/*
 * Lays out one line from right to left: the picture takes its place first, the amount stands
 * beside it, and the label is fitted to the width that remains.
 */
#include "screens/WinM3LineItem.h"

void WinM3LineItem::Set(const std::string& label, const std::string& amount, uint32_t color) {
    const auto add = [&](const std::string& text) {
        auto win = NewChild<WinText>();
        win->SetColor(color);
        win->SetText(text, Px(64));
        return win;
    };
    winIcon = NewChild<WinG>();
    winIcon->SetSize(Px(fRefIconSize), Px(fRefIconSize));
    winIcon->Move(lWidth - winIcon->lWidth, (lHeight - winIcon->lHeight) / 2);
    winIcon->SetShader("sprite_copy_a");
    winIcon->SetTech("font");

    winCoinsNum = add(amount);
    const double left = winIcon->x - Px(10) - winCoinsNum->lWidth;
    winCoinsNum->Move(left, (lHeight - winCoinsNum->lHeight) / 2);
    winName = add(label);
    winName->FitToWidth(left - Px(8));
    winName->Move(0, (lHeight - winName->lHeight) / 2);
}
