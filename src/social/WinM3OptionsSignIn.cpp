#include "social/WinM3OptionsSignIn.h"

#include "game/Game.h"

namespace {
constexpr double kRefWidth = 1100, kRefMargin = 70, kRefGap = 32;
}

WinM3OptionsSignIn::WinM3OptionsSignIn(GeoS& geo, double ref_height, const Texts& texts,
                                       const std::string& command)
    : WinM3Dialog(geo, Frame::Message, kRefWidth, ref_height), texts(texts) {
    winGameServiceText = AddParagraph(kRefWidth - 2 * kRefMargin, 50);
    winGameServiceText->SetText(Game::me->GetString(texts.info), Px(50));
    winGameServiceText->Move(Px(kRefMargin), Px(90));
    winGSButton = AddButton(ButtonColor::Grey, command, kRefWidth - 128, 128);
    winGSButton->bAutosize = true;
    winGSID = AddParagraph(kRefWidth - 2 * kRefMargin, 64);
    AddCloseButton();
}

void WinM3OptionsSignIn::ShowState(bool bConnected, bool bWanted, const std::string& account) {
    const bool bOn = bConnected && bWanted;
    winGSButton->SetSize(Px(kRefWidth - 128), Px(128));  // the room that the next caption has
    SetButtonFill(*winGSButton, bOn ? ButtonColor::Green : ButtonColor::Grey);
    winGSButton->SetText(Game::me->GetString(!bWanted ? texts.off
                                             : bOn    ? texts.on
                                                      : "sid_connecting"),
                         0.45 * winGSButton->lHeight);
    winGSButton->SetTextColor(bOn ? 0xFFFC00 : 0xEBF2F4);
    winGSButton->Move(CenterX(*winGSButton),
                      winGameServiceText->y + winGameServiceText->lHeight + Px(kRefGap));
    winGSID->SetText(bOn ? account : "", Px(50));
    winGSID->Move(Px(kRefMargin), winGSButton->y + winGSButton->lHeight + Px(kRefGap));
}
