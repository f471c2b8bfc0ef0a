/*
 * Runs the shared column of editor buttons. A click switches the buttons, closes an open number
 * box and then hands over to the derived panel through OnCommand, which may open a new box. Typing
 * shows on the button at once, but reaches the derived panel through OnNumber only when it is
 * confirmed. sLastButtonID ties the box to its button, so it has to name that button as long as
 * the box is open.
 */
#include "editor/WinM3EditorPanel.h"

#include "base/Numbers.h"
#include "editor/WinM3EditorButton.h"
#include "engine/GeoS.h"
#include "ui/WinTextField.h"

WinM3EditorPanel::WinM3EditorPanel(GeoS& geo, int lButtonRefHeight)
    : WinG(geo), lButtonRefHeight(lButtonRefHeight) {
    bMouse = true;
    winButtonsBack = NewChild<WinG>();
}

void WinM3EditorPanel::Init() {
    geo.pOnMouseWheel = Bind(this, &WinM3EditorPanel::onMouseWheel);
}

// At the lower edge of the screen one is cut, so that everybody sees that the column goes on.
double WinM3EditorPanel::RowHeight() const {
    constexpr double kCut = 0.4;  // of it shows
    const double row = Px(lButtonRefHeight) + 1;
    // On a screen 600 high with rows of 58, ten rows fit; each becomes (600 - 23.2) / 10 = 57.68,
    // which leaves 23.2 pixels for the eleventh.
    return (geo.lHeight - kCut * row) / int(geo.lHeight / row);
}

std::shared_ptr<WinM3EditorButton> WinM3EditorPanel::AddButton(const std::string& command) {
    auto button = winButtonsBack->NewChild<WinM3EditorButton>();
    const int place = int(ButtonsList.size());
    // Both edges are truncated from the same product, so fractions don't add up down the column:
    // at 57.68 the tops are 0, 57 and 115.
    const int top = int(place * RowHeight()), next = int((place + 1) * RowHeight());
    button->SetSize(lWidth, next - top - 1);
    button->Move(0, top);
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &WinM3EditorPanel::OnButtonClick);
    ButtonsList.push_back(button);
    winButtonsBack->SetSize(lWidth, next);
    scroll.SetLength(next, geo.lHeight);
    return button;
}

WinM3EditorButton* WinM3EditorPanel::GetButton(std::string_view command) const {
    for (const auto& button : ButtonsList)
        if (button->sCommand == command) return button.get();
    return nullptr;
}

void WinM3EditorPanel::SwitchButtonsOff() {
    for (const auto& button : ButtonsList) button->SetActive(false);
}

// An arrow acts at once and leaves its button off.
void WinM3EditorPanel::OnButtonClick(WinG* win, int part) {
    WinM3EditorButton* button = win ? GetButton(win->sCommand) : nullptr;
    if (!button) return;
    // Read before all buttons go off, so that a second click on a lit button leaves it off.
    const bool bWasActive = button->bActive;
    const bool bArrow = part == WinM3EditorButton::PREV || part == WinM3EditorButton::NEXT;
    SwitchButtonsOff();
    if (!bArrow) button->SetActive(!bWasActive);
    // Must run while sLastButtonID still names the old button, whose number it restores.
    CloseBoxes();
    sLastButtonID = button->sCommand;
    OnCommand(*button, part);
}

// A notch moves it by three buttons.
void WinM3EditorPanel::onMouseWheel(int delta) {
    scroll.MoveTo(scroll.Offset() + delta * RowHeight());
    winButtonsBack->Move(0, scroll.Offset());
    // The box is a child of the panel and not of the column, so it has to be moved separately.
    if (TextEditBox) PlaceBox();
}

// --- The number box

void WinM3EditorPanel::OpenTextEditBox(const WinM3EditorButton& button, const std::string& text) {
    lNumValueBefore = button.lNumValue;
    TextEditBox = NewChild<WinTextField>();
    TextEditBox->SetSize(2 * button.lHeight, button.lHeight);
    PlaceBox();
    TextEditBox->SetText(text, button.lHeight / 2.);
    TextEditBox->pOnChange = Bind(this, &WinM3EditorPanel::OnTextChange);
    TextEditBox->pOnEnd = Bind(this, &WinM3EditorPanel::OnTextEnd);
}

void WinM3EditorPanel::PlaceBox() {
    TextEditBox->Move(lWidth, winButtonsBack->y + GetButton(sLastButtonID)->y);
}

void WinM3EditorPanel::CloseBoxes() {
    if (!TextEditBox) return;
    CloseWin(TextEditBox);
    GetButton(sLastButtonID)->SetNumVal(lNumValueBefore);
}

void WinM3EditorPanel::OnTextChange() {
    GetButton(sLastButtonID)->SetNumVal(TextToInt(TextEditBox->Text()));
}

void WinM3EditorPanel::OnTextEnd(bool bEnter) {
    const int number = TextToInt(TextEditBox->Text());
    // Closing puts the old number back, so the typed one is read before and set again once
    // confirmed.
    CloseBoxes();
    WinM3EditorButton& button = *GetButton(sLastButtonID);
    button.SetActive(false);
    if (!bEnter) return;
    button.SetNumVal(number);
    OnNumber(button);
}
