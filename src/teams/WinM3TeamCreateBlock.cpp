/*
 * Builds one line of the form and runs its spinner. Positions are worked out once, from the sizes
 * at hand, so the order is: the line's size, SetName, then one Setup operation. Presses on the
 * spinner's buttons arrive in OnButtonClick, which tells them apart by command; Step works out the
 * new value and keeps it within its limits, and SetSpinnerVal shows it.
 */
#include "teams/WinM3TeamCreateBlock.h"

#include <cstdlib>

#include "base/Utf8.h"
#include "screens/ScreenLook.h"
#include "teams/TeamLook.h"
#include "ui/WinText.h"

namespace {
constexpr double kRefMargin = 20;
constexpr int kRunForTens = 10, kRunForHundreds = 19;  // presses in a row
}  // namespace

WinM3TeamCreateBlock::WinM3TeamCreateBlock(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetTech("font");
    lRoundRect = int(Px(32));
    SetGradientFill(0xFF3FA9F5, 0xFF1F7FD6);
}

void WinM3TeamCreateBlock::SetName(const std::string& name) {
    winName = NewChild<WinText>();
    winName->SetShadow(0x0B3A78, 0.5);
    winName->SetText(name, Px(50));
    winName->Move(Px(25), (lHeight - winName->lHeight) / 2);
}

// At the right end, where every control stands
std::shared_ptr<WinG> WinM3TeamCreateBlock::AddField(double width, double height) {
    auto field = AddBox(*this, width, height, 0xFF0A4C9E, 0xFF1565C0);
    field->Move(lWidth - Px(kRefMargin) - field->lWidth, (lHeight - field->lHeight) / 2);
    field->lRoundRect = int(Px(24));
    return field;
}

// --- Text

void WinM3TeamCreateBlock::SetupInput(bool bMultiline, const std::string& text, int limit) {
    bMultylineText = bMultiline;
    lTextLenLimit = limit;
    if (bMultiline) {
        // The field takes the full width here, so the label leaves its centred place for the top.
        // It must exist by now.
        winName->Move(winName->x, Px(14));
        winInputBack = AddField(lWidth - 2 * Px(kRefMargin), Px(120));
        winInputBack->Move(winInputBack->x, lHeight - Px(kRefMargin) - winInputBack->lHeight);
    } else {
        winInputBack = AddField(0.6 * lWidth - Px(kRefMargin), Px(80));
    }
    winInput = winInputBack->NewChild<WinText>();
    // A text of several lines wraps and is clipped at the edges of its field; a single line is
    // narrowed by SetInputText instead.
    winInput->bMultyline = winInput->bWordWrap = winInput->bScissorClip = bMultiline;
    winInput->SetSize(winInputBack->lWidth - 2 * Px(8), winInputBack->lHeight);
    SetInputText(text);
}

void WinM3TeamCreateBlock::SetInputText(const std::string& text) {
    // Lines with a picture or a spinner have no text to set.
    if (!winInput) return;
    // A limit of 0 or less leaves the text whole.
    const std::string_view shown = lTextLenLimit > 0 ? FirstUnits(text, lTextLenLimit) : text;
    winInput->SetText(shown, Px(bMultylineText ? 50 : 55));
    if (!bMultylineText) winInput->FitToWidth(winInputBack->lWidth);
    winInput->Move((winInputBack->lWidth - winInput->lWidth) / 2,
                   (winInputBack->lHeight - winInput->lHeight) / 2);
}

// --- Picture

void WinM3TeamCreateBlock::SetupIcon(const std::string& file) {
    // The picture is as high as the line, so it needs no offset from the top.
    const auto icon = NewPicture(*this, file, lHeight);
    icon->Move(lWidth - Px(kRefMargin) - icon->lWidth, 0);
}

// --- Spinner

void WinM3TeamCreateBlock::AddSpinnerValText(const std::string& text) {
    SpinnerValTexts.push_back(text);
}

void WinM3TeamCreateBlock::SetupNumSpinner(int val, int min, int max, bool bWrap, bool bStepControl) {
    lSpinnerVal = val;
    lSpinnerValMin = min;
    lSpinnerValMax = max;
    bSpinnerWrap = bWrap;
    bSpinnerStepControl = bStepControl;
    winSpinnerBack = AddField(0.5 * lWidth, lHeight - 2 * Px(kRefMargin));
    winSpinnerPrev = AddSpinnerButton("<", "spinner_prev", 0);
    // Both buttons are squares as high as the field, so the right one starts one height before the
    // field's end.
    winSpinnerNext = AddSpinnerButton(">", "spinner_next", winSpinnerBack->lWidth - winSpinnerBack->lHeight);
    winSpinnerText = winSpinnerBack->NewChild<WinText>();
    // Comes last, as it writes into the text made above and centres it in the field.
    SetSpinnerVal(val);
}

std::shared_ptr<WinG> WinM3TeamCreateBlock::AddSpinnerButton(const char* caption, const char* command,
                                                             double left) {
    const double side = winSpinnerBack->lHeight;
    auto button = winSpinnerBack->NewChild<WinButton>();
    button->SetSize(side, side);
    button->Move(left, 0);
    button->lRoundRect = winSpinnerBack->lRoundRect;
    button->SetText(caption, 0.7 * side);
    SetPillColor(*button, PillColor::Chosen);
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &WinM3TeamCreateBlock::OnButtonClick);
    return button;
}

void WinM3TeamCreateBlock::OnButtonClick(WinG* win) {
    if (win->sCommand == "spinner_next") Step(1);
    if (win->sCommand == "spinner_prev") Step(-1);
}

void WinM3TeamCreateBlock::Step(int direction) {
    if (bSpinnerStepControl) {
        // The product is above 0 if the press goes the way of the run so far. After four presses
        // of ">", one of "<" turns the balance from 4 to -1, and the step is back at 1.
        const bool bSameWay = lSpinnerClickBalance * direction > 0;
        lSpinnerClickBalance = bSameWay ? lSpinnerClickBalance + direction : direction;
        const int run = std::abs(lSpinnerClickBalance);
        // Presses 1 to 9 move by 1, 10 to 18 by 10, and later ones by 100. From 1, nine presses
        // lead to 10, nine more to 100, and the next one to 200.
        lSpinnerValStep = run >= kRunForHundreds ? 100 : run >= kRunForTens ? 10 : 1;
    }
    lSpinnerVal += direction * lSpinnerValStep;
    // What goes beyond an end isn't carried over. With a maximum of 250, a step of 100 from 200
    // stops at 250, or lands on the minimum if the spinner wraps.
    if (lSpinnerVal > lSpinnerValMax)
        lSpinnerVal = bSpinnerWrap ? lSpinnerValMin : lSpinnerValMax;
    else if (lSpinnerVal < lSpinnerValMin)
        lSpinnerVal = bSpinnerWrap ? lSpinnerValMax : lSpinnerValMin;
    SetSpinnerVal(lSpinnerVal);
}

// With words set, a value that has none leaves the old text standing. The text is centred anew
// each time, as its width changes with the value.
void WinM3TeamCreateBlock::SetSpinnerVal(int val) {
    if (SpinnerValTexts.empty())
        winSpinnerText->SetText(std::to_string(val), Px(55));
    else if (val >= 0 && val < int(SpinnerValTexts.size()))
        winSpinnerText->SetText(SpinnerValTexts[val], Px(55));
    winSpinnerText->Move((winSpinnerBack->lWidth - winSpinnerText->lWidth) / 2,
                         (winSpinnerBack->lHeight - winSpinnerText->lHeight) / 2);
}
