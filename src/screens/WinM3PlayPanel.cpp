/*
 * Builds the column once and then changes it piece by piece as the setters are called. The goals
 * and the number of turns are made on demand, while the icon, tools and charge exist from the
 * constructor on. Taps on the tools and on the exit button meet in OnButtonClick, which sorts them
 * by command. The picked tool is kept twice, as bActive in its button and as geo.lSelectedBonus,
 * and SelectBonus sets both.
 */
#include "screens/WinM3PlayPanel.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "match3_view/WinM3Map.h"
#include "screens/ScreenLook.h"
#include "screens/WinM3Energy.h"
#include "screens/WinM3PlayPanelBonus.h"
#include "screens/WinM3PlayPanelTask.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

// All sizes are those on a screen 1080 high.
namespace {
constexpr int lBackWidth = 230;  // the picture's soft edge lies over the board
constexpr int lTurnAreaWidth = 183;
constexpr int lTask1OffsetY = 60, lTask2OffsetY = 225, lTurnsOffsetY = 385;
constexpr int lBonusesOffsetY = 460, lBonusButtonOffsetY = 135;
constexpr int lButtonOffsetX = 25, lButtonSize = 140;

struct TurnsLook {
    const char* icon;
    int icon_size, font_height;
};
constexpr TurnsLook kTurnsLook = {"interface/fishka_arrows_s.png", 64, 86};
constexpr TurnsLook kTimeLook = {"interface/clocks_s.png", 60, 78};

const TurnsLook& LookOfTurns(bool bTimeLevel) {
    return bTimeLevel ? kTimeLook : kTurnsLook;
}
}  // namespace

WinM3PlayPanel::WinM3PlayPanel(GeoS& geo, const WinM3Map* winmap) : M3PanelListener(geo) {
    bMouse = true;
    SetSize(Px(lRefWidth), Px(lRefHeight));
    MoveR(R_POS_LEFT, R_POS_BOTTOM);

    AddOptionsButton();
    AddBack();
    winChargeBack = NewChild<WinM3Energy>();
    // The charge takes the fourth place in the column of tools: 460 + 3 * 135 = 865.
    winChargeBack->Move(Px(lButtonOffsetX), Px(lBonusesOffsetY + 3 * lBonusButtonOffsetY));
    bTimeLevel = winmap->board.bTimeLevel;
    winTurnsIcon = NewChild<WinG>();
    winTurnsIcon->SetTech("font");
    ShowTurnsIcon();
    AddBonusButton(M3_BONUS_1, "interface/playpanel_bonus_1");
    AddBonusButton(M3_BONUS_2, "interface/playpanel_bonus_2");
    AddBonusButton(M3_BONUS_6, "interface/playpanel_bonus_3");
    SetTurns(winmap->board.lTurnsNum);
}

// It comes first, so that the panel hides its lower part like that of a tab.
void WinM3PlayPanel::AddOptionsButton() {
    winButtonOptions = NewChild<WinButton>();
    winButtonOptions->SetSize(Px(150), Px(150));
    // A fifth of the button, 30 of its 150, sticks out above the panel. As the panel is 1050 high
    // on a screen of 1080, that reaches just to the screen's upper edge.
    winButtonOptions->Move(Px(8), -0.2 * winButtonOptions->lHeight);
    winButtonOptions->SetImage("interface/button_panel_updown.png");
    winButtonOptions->sCommand = "open_level_exit";
    winButtonOptions->pOnButtonClick = Bind(this, &WinM3PlayPanel::OnButtonClick);
}

void WinM3PlayPanel::AddBack() {
    auto back = NewChild<WinG>();
    back->SetTech("font");
    back->SetSize(Px(lBackWidth), lHeight);
    back->SetImage("interface/leftpanel_4_s.png");
}

void WinM3PlayPanel::AddBonusButton(int code, const std::string& image) {
    auto bonus = NewChild<WinM3PlayPanelBonus>();
    bonus->SetSize(Px(lButtonSize), Px(lButtonSize));
    // The list's size before push_back gives the place: 460, 595 and 730 for the three tools.
    bonus->Move(Px(lButtonOffsetX), Px(lBonusesOffsetY + lBonusButtonOffsetY * int(BonusList.size())));
    bonus->sCommand = "bonus";
    bonus->lParam0 = code;
    // The id counts from the code plus one. OnButtonClick passes it to the tutorial, which can
    // block a single tool by it.
    bonus->id = "id_panel_bonus_" + std::to_string(code + 1);
    bonus->pOnButtonClick = Bind(this, &WinM3PlayPanel::OnButtonClick);
    // Comes after SetSize, because Set may create a badge, and that is placed by the button's
    // width and height.
    bonus->Set(code, image + ".png", image + "_a.png");
    BonusList.push_back(bonus);
}

// --- Turns and goals

void WinM3PlayPanel::SetTurns(int value, bool bTimeLevel) {
    // The parameter hides the member of the same name, hence this->. The icon is changed only when
    // the kind of level changes, not at every turn or second.
    if (this->bTimeLevel != bTimeLevel) {
        this->bTimeLevel = bTimeLevel;
        ShowTurnsIcon();
    }
    if (!winTurns) {
        winTurns = NewChild<WinText>();
        winTurns->id = "id_panel_turns_num";
    }
    const TurnsLook& look = LookOfTurns(bTimeLevel);
    // What the icon leaves of the area: 183 - 64 = 119 for turns, 183 - 60 = 123 for time. The
    // text is centred in this room, so it has to be placed again whenever its width changes.
    const double room = Px(lTurnAreaWidth - look.icon_size);
    winTurns->SetText(bTimeLevel ? TimeText(value) : std::to_string(value), Px(look.font_height));
    winTurns->FitToWidth(room - Px(8));  // ten minutes and more
    winTurns->Move(Px(look.icon_size) + (room - winTurns->lWidth) / 2,
                   Px(lTurnsOffsetY) + (Px(look.font_height) - winTurns->lHeight) / 2);
}

void WinM3PlayPanel::ShowTurnsIcon() {
    const TurnsLook& look = LookOfTurns(bTimeLevel);
    winTurnsIcon->SetSize(Px(look.icon_size), Px(look.icon_size));
    // Centres the icon on the line of text: the arrows sit (86 - 64) / 2 = 11 below the line's
    // top, the clock (78 - 60) / 2 = 9.
    winTurnsIcon->Move(Px(2), Px(lTurnsOffsetY + (look.font_height - look.icon_size) / 2.));
    winTurnsIcon->SetImage(look.icon);
}

void WinM3PlayPanel::SetTaskIcon1(int token_id) {
    SetTaskIcon(winTask1, token_id, lTask1OffsetY);
}

void WinM3PlayPanel::SetTaskIcon2(int token_id) {
    SetTaskIcon(winTask2, token_id, lTask2OffsetY);
}

// Takes the member itself by reference, so one method serves both goals. The old goal goes first,
// and with it its number and check mark; an id of 0 or less leaves none. Progress that is told
// while there is no goal is dropped, so the icon has to be set before the progress.
void WinM3PlayPanel::SetTaskIcon(std::shared_ptr<WinM3PlayPanelTask>& task, int token_id, double ref_y) {
    CloseWin(task);
    if (token_id <= 0) return;
    task = NewChild<WinM3PlayPanelTask>();
    task->Move(0, Px(ref_y));
    task->SetIcon(token_id);
}

void WinM3PlayPanel::SetTaskProgress1(int progress, int total) {
    if (winTask1) winTask1->SetProgress(progress, total);
}

void WinM3PlayPanel::SetTaskProgress2(int progress, int total) {
    if (winTask2) winTask2->SetProgress(progress, total);
}

void WinM3PlayPanel::ClearChecks() {
    if (winTask1) winTask1->ClearCheck();
    if (winTask2) winTask2->ClearCheck();
}

// --- Charge and tools

void WinM3PlayPanel::SetCharge(double part) {
    winChargeBack->SetCharge(part);
}

void WinM3PlayPanel::SetChargeGlow() {
    winChargeBack->SetChargeGlow();
}

// Works as a toggle: the tool with this code becomes active unless it already was, and all the
// others are switched off. Tapping the active tool again therefore leaves lSelectedBonus at -1,
// and so does a code that no tool has.
void WinM3PlayPanel::SelectBonus(int code) {
    geo.lSelectedBonus = -1;
    for (const auto& bonus : BonusList) {
        bonus->SetActive(bonus->lBonusCode == code && !bonus->bActive);
        // Read back from the button rather than assumed, because a locked tool ignores SetActive
        // and must not become the selected one.
        if (bonus->bActive) geo.lSelectedBonus = code;
    }
}

// A code of -1 refreshes every tool.
void WinM3PlayPanel::UpdateBonusState(int code) {
    for (const auto& bonus : BonusList)
        if (code == -1 || bonus->lBonusCode == code) bonus->Update();
}

void WinM3PlayPanel::OnButtonClick(WinG* win) {
    if (Game::me->IsTutorialControlBlock(win->id)) return;
    if (win->sCommand == "open_level_exit") {
        Game::me->OpenOptionsLevelExit(true);
    } else if (win->sCommand == "bonus") {
        const int code = win->lParam0;
        // With none left, the tap leads to the purchase dialog instead, and the selection stays as
        // it is.
        if (geo.BonusNum[code] > 0)
            SelectBonus(code);
        else
            Game::me->OpenBuyBonus(true, code);
    }
}
