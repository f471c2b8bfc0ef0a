// What the editors share: a column of buttons at the left edge of the screen, of which at most one is on, and
// the box beside it into which the number of a button is typed. The wheel scrolls the column.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "ui/Scroll.h"
#include "ui/WinG.h"

class WinM3EditorButton;
class WinTextField;

class WinM3EditorPanel : public WinG {
public:
    WinM3EditorPanel(GeoS& geo, int lButtonRefHeight);

    void Init() override;
    void OnButtonClick(WinG* button, int part = 0);
    virtual void onMouseWheel(int delta);

    WinM3EditorButton* GetButton(std::string_view command) const;  // null for none
    std::vector<std::shared_ptr<WinM3EditorButton>> ButtonsList;   // downwards
    std::shared_ptr<WinTextField> TextEditBox;                     // while a number is typed

protected:
    // The panel's own part of a click: the button is already on or off.
    virtual void OnCommand(WinM3EditorButton& button, int part) = 0;
    // A number was typed and confirmed; the button shows it.
    virtual void OnNumber(WinM3EditorButton& button) = 0;
    virtual void CloseBoxes();  // before each click; a number that wasn't confirmed is forgotten

    std::shared_ptr<WinM3EditorButton> AddButton(const std::string& command);  // without its label
    void OpenTextEditBox(const WinM3EditorButton& button, const std::string& text);
    void SwitchButtonsOff();

    std::shared_ptr<WinG> winButtonsBack;  // the column
    std::string sLastButtonID;             // whose box or picker is open

private:
    double RowHeight() const;
    void PlaceBox();  // beside its button
    void OnTextChange();
    void OnTextEnd(bool bEnter);

    const int lButtonRefHeight;
    Scroll scroll{geo, Scroll::DOWN, Scroll::STAYS};
    int lNumValueBefore = 0;  // on the button whose number is being typed
};
