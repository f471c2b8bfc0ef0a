// A button of the editors' columns: a label and, by its flags, a number, a picture, arrows, or a row of
// pictures of which one is chosen. Its click tells which of them was hit.
//
//     button->SetSize(128, 54);                           // size first
//     button->Set("TURNS", BUTTON_NUM_VALUE, 20);
//     button->pOnButtonClick = [](WinG* button, int part) { ... };
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/WinG.h"

class WinButton;
class WinM3Map;
class WinText;

enum EditorButtonFlags : unsigned {
    BUTTON_NUM_VALUE = 1,
    BUTTON_ICON = 2,
    BUTTON_LPARAM_ON_NUM = 4,  // the number is a part of its own
    BUTTON_ICONS_LIST = 8,
    BUTTON_PREV_NEXT = 16,
};

class WinM3EditorButton : public WinG {
public:
    enum Part { BODY, ICON, NUMBER, PREV, NEXT };

    explicit WinM3EditorButton(GeoS& geo);

    void Set(const std::string& label, unsigned flags = 0, int number = 0, int token_id = 0);
    void SetActive(bool v);  // on or off
    void SetNumVal(int number);
    void SetTokenIcon(int token_id, WinG* icon = nullptr);  // null: the button's own
    void SetIconColor(uint32_t color);

    // The row of pictures: the colours in play, or the tokens to draw from
    void UpdateIconsList(int count);
    void UpdateIconsRandomList(int count);
    void OnIconListClick(WinG* icon);

    void ProcessClick(int x, int y) override;

    Weak<WinM3Map> winmap;  // whose lists the row shows
    bool bActive = false;
    int lNumValue = 0;
    std::vector<std::shared_ptr<WinButton>> IconsList;
    int lSelectedIcon = 0;

private:
    std::shared_ptr<WinButton> AddArrow(const char* text, int x);
    void AddRowIcon(int token_id);
    void ClearRow();
    void FitRow();
    int Side() const { return lHeight - 16; }  // of a picture, below the label
    int RowX(int slot) const { return 2 + slot * (Side() + 1); }

    unsigned flags = 0;
    std::shared_ptr<WinText> winText, winNumValue;
    std::shared_ptr<WinG> winIcon;  // in a row it marks what is chosen
    std::shared_ptr<WinButton> winPrev, winNext;
};
