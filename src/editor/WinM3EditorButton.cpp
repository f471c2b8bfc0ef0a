/*
 * Builds one clickable tile from child windows picked by flag bits, and maps the position of a
 * click to the part it fell on. Set creates the children, and the other setters skip what was not
 * created. Sizes derive from the tile's height through Side and RowX, so the height must be final
 * before Set. A row of pictures also needs winmap, whose board supplies the tokens; a click on one
 * of them only moves the marker and stores the slot.
 */
#include "editor/WinM3EditorButton.h"

#include <algorithm>

#include "game/Game.h"
#include "match3_view/WinM3Map.h"
#include "screens/ScreenLook.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

namespace {
constexpr uint32_t kGround = 0x2F3C2F, kLetters = 0x95C795, kActiveGround = 0x7FCC7F, kEmpty = 0x202020;
constexpr int kLabelHeight = 16, kNumberHeight = 28;  // pixels of every screen
}  // namespace

WinM3EditorButton::WinM3EditorButton(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetBackColor(kGround);
}

void WinM3EditorButton::Set(const std::string& label, unsigned flags, int number, int token_id) {
    this->flags = flags;
    winText = NewChild<WinText>();
    winText->SetColor(kLetters);
    winText->SetText(label, kLabelHeight);
    winText->Move(3, 0);
    // At a height of 54, Side is 38: the picture fills the space under the 16-pixel label, and
    // slot 2 of a row starts at 2 + 2 * 39 = 80.
    if (flags & (BUTTON_ICON | BUTTON_ICONS_LIST)) {
        winIcon = NewChild<WinG>();
        winIcon->SetSize(Side(), Side());
        winIcon->Move(RowX(0), 16);
        SetTokenIcon(token_id);
    }
    if (flags & BUTTON_PREV_NEXT) {
        winPrev = AddArrow("<<-", 2);
        winNext = AddArrow("->>", 2 + Side() + 2);
    }
    if (flags & BUTTON_NUM_VALUE) {
        winNumValue = NewChild<WinText>();
        winNumValue->SetColor(kLetters);
        SetNumVal(number);
    }
    // This takes effect only if winmap is set by now; without it UpdateIconsList returns at once
    // and the row stays empty.
    if (flags & BUTTON_ICONS_LIST) UpdateIconsList(number);
}

std::shared_ptr<WinButton> WinM3EditorButton::AddArrow(const char* text, int x) {
    auto arrow = NewChild<WinButton>();
    arrow->bMouse = false;  // the button tells what was hit
    arrow->SetSize(Side(), Side());
    arrow->SetBackColor(0x465A46);
    arrow->SetText(text, Side());
    arrow->SetTextColor(0xCCCCCC);
    arrow->Move(x, 16);
    return arrow;
}

void WinM3EditorButton::SetNumVal(int number) {
    if (!winNumValue) return;
    lNumValue = number;
    winNumValue->SetText(std::to_string(number), kNumberHeight);
    winNumValue->Move(lWidth - winNumValue->lWidth - 4, (lHeight - winNumValue->lHeight) / 2);
}

void WinM3EditorButton::SetActive(bool v) {
    bActive = v;
    SetBackColor(v ? kActiveGround : kGround);
    for (WinText* text : {winText.get(), winNumValue.get()})
        if (text) text->SetColor(v ? kGround : kLetters);
}

void WinM3EditorButton::SetTokenIcon(int token_id, WinG* icon) {
    if (!icon) icon = winIcon.get();
    if (!icon) return;
    const ItemDesc* desc = Game::me->GetTokenDesc(std::to_string(token_id));
    // An id with no description clears the picture and leaves a dark square, so the token shown
    // before doesn't stay on view.
    if (!desc) {
        icon->SetImage();
        return icon->SetBackColor(kEmpty);
    }
    const std::string& goal = desc->Text("task_icon");
    SetTokenPicture(*icon, *desc, goal.empty() ? desc->Text("icon") : goal, false);
}

void WinM3EditorButton::SetIconColor(uint32_t color) {
    if (winIcon && flags & BUTTON_ICON) winIcon->SetBackColor(color);
}

// --- The row of pictures

void WinM3EditorButton::UpdateIconsList(int count) {
    if (!(flags & BUTTON_ICONS_LIST) || !winmap) return;
    ClearRow();
    const M3BoardEditor& board = winmap->board;
    const bool bNormal = board.IsPlayListNormal();
    // The normal list is simply ids 1, 2, 3 and so on. With a custom list of {4, 7} and a count of
    // 3 the row shows 4, 7 and, past the list's end, 3.
    for (int i = 0; i < std::min(count, board.lUsedTokensNumMax); ++i)
        AddRowIcon(bNormal || i >= int(board.PlayTokensList.size()) ? i + 1 : board.PlayTokensList[i]);
    FitRow();
}

void WinM3EditorButton::UpdateIconsRandomList(int count) {
    if (!(flags & BUTTON_ICONS_LIST) || !winmap) return;
    ClearRow();
    const auto& tokens = winmap->board.RandomTokensList;
    for (int i = 0; i < std::min(count, int(tokens.size())); ++i) AddRowIcon(tokens[i].id);
    FitRow();
}

void WinM3EditorButton::ClearRow() {
    for (auto& icon : IconsList) CloseWin(icon);
    IconsList.clear();
}

void WinM3EditorButton::AddRowIcon(int token_id) {
    auto icon = NewChild<WinButton>();
    icon->SetSize(Side(), Side());
    // The slot is the list's size before push_back, so the first picture gets 0.
    icon->Move(RowX(int(IconsList.size())), 16);
    icon->sCommand = "icon_list_select";
    icon->lParam0 = int(IconsList.size());
    icon->pOnButtonClick = Bind(this, &WinM3EditorButton::OnIconListClick);
    SetTokenIcon(token_id, icon.get());
    IconsList.push_back(icon);
}

// A long row reaches over the edge of the column, and the button with it.
void WinM3EditorButton::FitRow() {
    // Six pictures at a height of 54 need 2 + 6 * 39 + 1 = 237 pixels, so in a column of 128 the
    // button grows; with two, the column's width holds.
    const int column = static_cast<const WinG*>(CoreParent)->lWidth;
    SetSize(std::max(column, RowX(int(IconsList.size())) + 1), lHeight);
}

void WinM3EditorButton::OnIconListClick(WinG* icon) {
    lSelectedIcon = icon->lParam0;
    winIcon->Move(RowX(lSelectedIcon), 16);
}

// --- Clicks

void WinM3EditorButton::ProcessClick(int x, int y) {
    const auto hit = [&](const WinG* part) { return part && part->IsCursorOver(x, y); };
    // Later tests win over earlier ones, and a miss on all of them leaves BODY. A number without
    // BUTTON_LPARAM_ON_NUM counts as BODY, too.
    Part part = BODY;
    if (flags & BUTTON_LPARAM_ON_NUM && hit(winNumValue.get())) part = NUMBER;
    if (flags & BUTTON_ICON && hit(winIcon.get())) part = ICON;
    if (hit(winPrev.get())) part = PREV;
    if (hit(winNext.get())) part = NEXT;
    pOnButtonClick(this, part);
}
