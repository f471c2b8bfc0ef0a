/*
 * Lays out a question with two buttons below it and tells the answers apart by the command of the
 * tapped button. Every command but "level_quit" merely closes the dialog.
 */
#include "screens/WinM3OptionsLevelExit.h"

#include "base/Numbers.h"
#include "game/Game.h"
#include "match3_view/WinM3Map.h"
#include "screens/GiveUpLevel.h"

namespace {
constexpr double kRefWidth = 1100, kRefHeight = 450;
}

WinM3OptionsLevelExit::WinM3OptionsLevelExit(GeoS& geo)
    : WinM3Dialog(geo, Frame::Message, kRefWidth, kRefHeight) {
    winGameServiceText = AddParagraph(kRefWidth - 2 * 70, 50);
    const WinM3Map* winmap = Game::me->winmap.get();
    const bool bEditor = winmap && winmap->board.bEditMode;  // where no level can be lost
    winGameServiceText->SetText(bEditor ? "EXIT EDITOR" : Game::me->GetString("sid_level_quit"), Px(50));
    // Must be placed before the buttons are made: MakeButton takes their row from this text's y
    // and height.
    winGameServiceText->Move(Px(70), Px(90));
    winGSButton = MakeButton(ButtonColor::Red, "sid_quit", "level_quit", 0);
    winContButton = MakeButton(ButtonColor::Grey, "sid_continue", "level_continue", 1);
    AddCloseButton();
}

// The two buttons and the gaps around them fill the width.
std::shared_ptr<WinButton> WinM3OptionsLevelExit::MakeButton(ButtonColor color, const char* sid,
                                                             const char* command, int number) {
    // With a width of 1100 the spacing is 110 and each button (1100 - 330) / 2 = 385 wide, so they
    // start at 110 and 605 and the last gap is 110 again.
    const int spacing = ToInt(0.1 * lWidth);
    const int width = (lWidth - 3 * spacing) / 2;
    auto button = AddButton(color, command, 0, 118);
    button->SetSize(width, button->lHeight);
    button->SetText(Game::me->GetString(sid), 0.45 * button->lHeight);
    button->SetTextColor(0xEBF2F4);
    button->Move(spacing + number * (width + spacing),
                 winGameServiceText->y + winGameServiceText->lHeight + Px(64));
    return button;
}

// The level may have ended while the dialog was open: then there is nothing left to quit.
void WinM3OptionsLevelExit::OnButtonClick(WinG* win) {
    WinM3Map* winmap = Game::me->winmap.get();
    // Settled before the dialog is closed, since closing may release the button that win points
    // to. Without a map the answer is no.
    const bool bQuit = win->sCommand == "level_quit" && winmap && !winmap->board.bLevelComplete;
    Game::me->OpenOptionsLevelExit(false);
    if (bQuit) GiveUpLevel(winmap);
}
