/*
 * Builds a framed box and gives derived dialogs the pieces to fill it. The constructor makes the
 * frame, sizes it together with the window and centres the window; the helpers then add children
 * whose horizontal place follows from the window's width at that moment. So a dialog that changes
 * its size has to call Resize before it adds centred parts, and MoveToCenter afterwards. Taps on
 * the parts' buttons come back to the virtual OnButtonClick.
 */
#include "screens/WinM3Dialog.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/ButtonEdge.h"
#include "screens/WinM3Message.h"

WinM3Dialog::WinM3Dialog(GeoS& geo, Frame frame, double ref_width, double ref_height) : WinG(geo) {
    bMouse = true;
    // Has to exist before the call of Resize below, which sizes it too.
    winBack = NewChild<WinStyleBack>();
    if (frame == Frame::Message) winBack->Set(128, geo.sWinStyleDialog, 128, 256, "sprite_copy_a", false);
    Resize(Px(ref_width), Px(ref_height));
    MoveToCenter();
}

void WinM3Dialog::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") return Game::me->CloseDialog();
    Game::me->OnButtonClick(win);
}

// Neither centres the window again nor lays out the children that were placed for the old size.
void WinM3Dialog::Resize(double width, double height) {
    SetSize(width, height);
    winBack->SetSize(width, height);
}

void WinM3Dialog::MoveToCenter() {
    Move((geo.lWidth - lWidth) / 2., (geo.lHeight - lHeight) / 2.);
}

void WinM3Dialog::AddCloseButton(const std::string& command) {
    winCloseButton = NewCloseButton(*this, command, Bind(this, &WinM3Dialog::OnButtonClick));
}

void WinM3Dialog::AddTab(const std::string& title, double ref_font_height) {
    winTab = NewChild<WinButton>();
    winTab->SetSize(Px(600), Px(100));
    winTab->SetShader("sprite_copy_a");
    winTab->SetImage("interface/tab_active.png");
    // With 62 of its 100 units above the dialog's edge, the tab overlaps the frame by 38.
    winTab->Move(CenterX(*winTab), -Px(62));
    winTab->fTextFitParam = 0.8;
    winTab->SetText(title, Px(ref_font_height));
    winTab->SetTextColor(0x1668B8);
}

std::shared_ptr<WinG> WinM3Dialog::AddPanel(double ref_y, double ref_height) {
    auto panel = NewChild<WinG>();
    panel->SetSize(0.8 * lWidth, Px(ref_height));
    // The size comes first, because CenterX reads the panel's width: in a dialog 1000 wide the
    // panel is 800 wide and starts at 100.
    panel->Move(CenterX(*panel), Px(ref_y));
    SetPanelFill(*panel);
    return panel;
}

std::shared_ptr<WinG> WinM3Dialog::AddPicture(const std::string& file, double ref_size, double ref_y) {
    auto picture = NewPicture(*this, file, Px(ref_size));
    picture->Move(CenterX(*picture), Px(ref_y));
    return picture;
}

// The caller still has to give the button its caption and its place; until Move is called, nothing
// here positions it.
std::shared_ptr<WinButton> WinM3Dialog::AddButton(ButtonColor color, const std::string& command,
                                                  double ref_width, double ref_height) {
    auto button = NewChild<WinButton>();
    button->SetSize(Px(ref_width), Px(ref_height));
    SetButtonFill(*button, color);
    button->NewChild<ButtonEdge>();
    button->SetText("");  // the caption comes into being, so that it can get its halo
    button->SetTextShadow(kCaptionHalo, 0.6);
    button->SetClickAnimation(true, 0, Px(4));
    button->sCommand = command;
    button->pOnButtonClick = Bind(this, &WinM3Dialog::OnButtonClick);
    return button;
}

std::shared_ptr<WinText> WinM3Dialog::AddParagraph(double ref_width, double ref_height) {
    auto text = NewChild<WinText>();
    text->SetParagraph();
    text->SetSize(Px(ref_width), Px(ref_height));
    text->SetColor(0x4A6C8D);
    return text;
}

// Only compares, and takes no gems away; owning exactly the price is enough.
bool WinM3Dialog::CanPay(int gems) {
    if (geo.lPremNum >= gems) return true;
    Game::me->MessageBox(Game::me->GetString("sid_no_prem"), "close_message_box");
    // SetCause needs the message box that the line above asks for, hence the order and the check
    // for null.
    if (Game::me->winMessage) Game::me->winMessage->SetCause(*this);
    return false;
}
