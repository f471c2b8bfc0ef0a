/*
 * Gives the team screens their shared look: colours and borders for backgrounds, rounded boxes,
 * and buttons set in a trough. The styles only change the background they are given, while AddBox
 * and AddPill create children of the parent. The colours of the pills come from one table, so a
 * button can be recoloured later through SetPillColor.
 */
#include "teams/TeamLook.h"

#include "teams/M3TeamInfo.h"
#include "ui/WinStyleBack2.h"
#include "ui/WinText.h"

namespace {

constexpr uint32_t kPanel[] = {0x80D6FF, 0x3F9BFF};  // at the top and the bottom of the screen
constexpr uint32_t kSunken[] = {0x2E8BE8, 0x1650C8};

// Indexed by int(PillColor), so the rows must keep the order of that enum, and a new colour needs
// a row in the same place.
constexpr struct {
    uint32_t top, bottom, letters;
} kPills[] = {
    {0xFF39AAF6, 0xFF206DCF, 0xC2FCEF},  // tab
    {0xFFADEBF1, 0xFF20C5CF, 0x186E73},  // chosen tab
    {0xFF37A6F3, 0xFF2170D1, 0xA3E5EC},  // choice
    {0xFFA5E9EF, 0xFF23C6D0, 0x186E73},  // chosen
    {0xFF6BF58C, 0xFF0FA83E, 0xFFFFFF},  // green
    {0xFF5CC2FF, 0xFF1668D0, 0xFFFFFF},  // blue
    {0xFFFFF6CF, 0xFFEBD691, 0x8A6A34},  // pale
    {0xFF154787, 0xFF154787, 0xDFE8F4},  // field
};

}  // namespace

void SetPanelStyle(WinStyleBack& back) {
    back.Set(256, "interface/window_style_win_v2.png", 256, 512, "style_back_shader_v2_no_mask", false);
    back.grad_color_0 = kPanel[0];
    back.grad_color_1 = kPanel[1];
}

void SetSunkenStyle(WinStyleBack2& back) {
    back.SetUseMask(false);
    back.SetBorderTexture("interface/window_style_win_v2_inv.png");
    back.SetGradientColors(kSunken[0], kSunken[1]);
}

void SetRimStyle(WinStyleBack2& back) {
    back.SetUseMask(false);
    back.SetTech("font_pma");
    back.SetBorderTexture("interface/window_style_win_v2_inv_mask.png");
    // The same two colours as in SetPanelStyle, so a rim matches the panels.
    back.SetGradientColors(kPanel[0], kPanel[1]);
}

std::shared_ptr<WinG> AddBox(WinG& parent, double width, double height, uint32_t top, uint32_t bottom) {
    auto box = parent.NewChild<WinG>();
    box->SetSize(width, height);
    box->SetTech("font");
    // Half the height makes the ends round, so the size has to be set first.
    box->lRoundRect = box->lHeight / 2;
    box->SetGradientFill(top, bottom);
    return box;
}

// Returns the button, not the trough around it. The button is a child of the trough, so moving it
// shifts it within the trough; to move the whole pill, move its parent.
std::shared_ptr<WinButton> AddPill(WinG& parent, const Pill& pill, WinClick onClick) {
    auto trough = parent.NewChild<WinG>();
    trough->SetSize(pill.width, pill.height);
    trough->Move(pill.left, pill.top);
    trough->SetTech("font");
    trough->lRoundRect = trough->lHeight / 2;
    trough->SetBackColor(0x000000, 0.1);

    auto button = trough->NewChild<WinButton>();
    // The inset is cut to whole pixels in the size and in the place alike, so the rim is even: a
    // height of 90 and an inset of 6.5 give a button 78 high with 6 above and below.
    button->SetSize(trough->lWidth - 2 * int(pill.inset), trough->lHeight - 2 * int(pill.inset));
    button->Move(int(pill.inset), int(pill.inset));
    button->lRoundRect = button->lHeight / 2;
    button->SetText(pill.caption, pill.letters);
    SetPillColor(*button, pill.color);
    button->SetClickAnimation(true, 0, parent.Px(4));
    button->sCommand = pill.command;
    button->pOnButtonClick = std::move(onClick);
    return button;
}

// Changes the fill and the letters and nothing else, so it can be called again when a choice
// changes.
void SetPillColor(WinButton& button, PillColor color) {
    const auto& [top, bottom, letters] = kPills[int(color)];
    button.SetGradientFill(top, bottom);
    button.SetTextColor(letters);
}

std::string MembersText(int members) {
    // Twelve members give "12/30".
    return std::to_string(members) + "/" + std::to_string(M3TeamInfo::kMaxMembers);
}
