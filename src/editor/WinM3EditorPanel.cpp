#include "editor/WinM3EditorPanel.h"

#include <algorithm>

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

std::shared_ptr<WinM3EditorButton> WinM3EditorPanel::AddButton(const std::string& command) {
    auto button = winButtonsBack->NewChild<WinM3EditorButton>();
    const int height = int(Px(lButtonRefHeight));
    button->SetSize(lWidth, height);
    button->Move(0, double(ButtonsList.size()) * (height + 1));
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &WinM3EditorPanel::OnButtonClick);
    ButtonsList.push_back(button);
    winButtonsBack->SetSize(lWidth, button->y + height + 1);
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
    const bool bWasActive = button->bActive;
    const bool bArrow = part == WinM3EditorButton::PREV || part == WinM3EditorButton::NEXT;
    SwitchButtonsOff();
    if (!bArrow) button->SetActive(!bWasActive);
    CloseBoxes();
    sLastButtonID = button->sCommand;
    OnCommand(*button, part);
}

void WinM3EditorPanel::onMouseWheel(int delta) {
    constexpr int kStep = 5;  // pixels
    int y = std::min(winButtonsBack->y + kStep * delta, 0);
    if (y + winButtonsBack->lHeight < geo.lHeight) y = geo.lHeight - winButtonsBack->lHeight;
    winButtonsBack->Move(0, y);
}

// --- The number box

void WinM3EditorPanel::OpenTextEditBox(const WinM3EditorButton& button, const std::string& text) {
    lNumValueBefore = button.lNumValue;
    TextEditBox = NewChild<WinTextField>();
    TextEditBox->SetSize(2 * button.lHeight, button.lHeight);
    TextEditBox->Move(lWidth, button.screen_pos.y - screen_pos.y);
    TextEditBox->SetText(text, button.lHeight / 2.);
    TextEditBox->pOnChange = Bind(this, &WinM3EditorPanel::OnTextChange);
    TextEditBox->pOnEnd = Bind(this, &WinM3EditorPanel::OnTextEnd);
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
    CloseBoxes();
    WinM3EditorButton& button = *GetButton(sLastButtonID);
    button.SetActive(false);
    if (!bEnter) return;
    button.SetNumVal(number);
    OnNumber(button);
}
