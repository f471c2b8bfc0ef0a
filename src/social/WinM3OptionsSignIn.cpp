/*
 * Stacks a reason, a switch and an account line, and derives the state of the switch from the
 * wish, the connection and the server's sync error. The constructor only creates the switch and
 * the account line; ShowState gives them their text and place, so a derived class has to call it
 * before it relies on their positions. Each item is placed under the one before it, from the top
 * down.
 */
#include "social/WinM3OptionsSignIn.h"

#include "engine/GeoS.h"
#include "game/Game.h"

namespace {
constexpr double kRefWidth = 1100, kRefMargin = 70;
}

// The texts follow the network code; every code except kNetStore2 gets the Google Play texts.
WinM3OptionsSignIn::Texts WinM3OptionsSignIn::GameServiceTexts(const GeoS& geo) {
    if (geo.net_code == kNetStore2) return {"game_center_info", "game_center_on", "game_center_off"};
    return {"google_play_info", "google_play_on", "google_play_off"};
}

WinM3OptionsSignIn::WinM3OptionsSignIn(GeoS& geo, double ref_height, const Texts& texts,
                                       const std::string& command)
    : WinM3Dialog(geo, Frame::Message, kRefWidth, ref_height), texts(texts) {
    winGameServiceText = AddReason(texts.info, Px(90));
    winGSButton = AddSwitch(command);
    winGSID = AddParagraph(kRefWidth - 2 * kRefMargin, 64);
    AddCloseButton();
}

std::shared_ptr<WinText> WinM3OptionsSignIn::AddReason(const char* text_id, double y) {
    auto reason = AddParagraph(kRefWidth - 2 * kRefMargin, 50);
    reason->SetText(Game::me->GetString(text_id), Px(50));
    reason->Move(Px(kRefMargin), y);
    return reason;
}

std::shared_ptr<WinButton> WinM3OptionsSignIn::AddSwitch(const std::string& command) {
    auto button = AddButton(ButtonColor::Grey, command, kRefWidth - 128, 128);
    button->bAutosize = true;
    return button;
}

void WinM3OptionsSignIn::ShowState(bool bConnected, bool bWanted, const std::string& account) {
    // No wish shows "off", even while still connected. A wish without a connection, or with a sync
    // error, shows "connecting" in grey. Only with all three conditions met does the switch turn
    // green.
    const bool bOn = bConnected && bWanted && !geo.bServerSyncError;
    const char* caption = !bWanted ? texts.off : bOn ? texts.on : "sid_connecting";
    ShowSwitch(*winGSButton, caption, bOn, *winGameServiceText);
    winGSID->SetText(bOn ? account : "", Px(50));
    // Placed after ShowSwitch, which has just set the position and height of the switch.
    winGSID->Move(Px(kRefMargin), winGSButton->y + winGSButton->lHeight + Px(kRefGap));
}

// Under its reason
void WinM3OptionsSignIn::ShowSwitch(WinButton& button, const char* text_id, bool bOn, const WinText& reason) {
    button.SetSize(Px(kRefWidth - 128), Px(128));  // the room that the next caption has
    SetButtonFill(button, bOn ? ButtonColor::Green : ButtonColor::Grey);
    button.SetText(Game::me->GetString(text_id), 0.45 * button.lHeight);
    button.SetTextColor(bOn ? 0xFFFC00 : 0xEBF2F4);
    // Centred only now, because the caption can have changed the width of a button with bAutosize.
    button.Move(CenterX(button), reason.y + reason.lHeight + Px(kRefGap));
}

void WinM3OptionsSignIn::ToggleGameServices() {
    // The wish changes first, so the server is told the new value.
    geo.bNeedGSConnect = !geo.bNeedGSConnect;
    if (Game::me->DataServer) Game::me->DataServer->SetGSConnect(geo.bNeedGSConnect);
}
