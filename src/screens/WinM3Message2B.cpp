/*
 * Asks a question with two buttons. The constructor fixes their places across the box, and Set
 * moves them down to the lower edge once the height of the text is known. ProcessCommand closes
 * the box for the two closing commands and leaves others to the base class, which passes them to
 * the game.
 */
#include "screens/WinM3Message2B.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "game/Game.h"

namespace {
bool OnlyCloses(const std::string& command) {
    return command == "close" || command == "close_message_box_2b";
}
}  // namespace

WinM3Message2B::WinM3Message2B(GeoS& geo) : WinM3MessageBase(geo, 300) {
    winLoadButton = MakeButton(0);
    winContinueButton = MakeButton(1);
}

// The gaps beside and between the two are equal.
std::shared_ptr<WinButton> WinM3Message2B::MakeButton(int number) {
    auto button = AddButton(ButtonColor::Grey, "", lOkButtonRefWidth, lOkButtonRefHeight);
    // At scale 1 a box of 800 leaves 180 beside two buttons of 310, so the gap is 60 and they
    // start at 60 and 430.
    const int gap = ToInt((lWidth - 2 * Px(lOkButtonRefWidth)) / 3);
    button->Move(gap + number * (gap + Px(lOkButtonRefWidth)), 0);
    button->SetTextOffset(0, -0.08 * button->lHeight * geo.fScreenScale);
    return button;
}

void WinM3Message2B::Set(const std::string& text, const std::string& label0, const std::string& command0,
                         const std::string& label1, const std::string& command1) {
    LayText(text, 40);
    // The text begins 64 below the top and the buttons 150 above the lower edge, so 248 leaves 34
    // between them.
    Resize(lWidth, winTextBlock->lHeight + Px(248));
    SetButton(*winLoadButton, label0, command0);
    SetButton(*winContinueButton, label1, command1);
    MoveToCenter();
}

void WinM3Message2B::SetButton(WinButton& button, const std::string& label, const std::string& command) {
    button.Move(button.x, lHeight - Px(150));
    button.SetText(label, 0.5 * button.lHeight);
    button.SetTextColor(0xD1F5FE);
    button.sCommand = command;
    button.bCross = OnlyCloses(command);
}

bool WinM3Message2B::ProcessCommand(const std::string& command) {
    if (!OnlyCloses(command)) return false;
    Game::me->MessageBox2B(false);
    return true;
}
