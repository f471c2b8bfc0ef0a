/*
 * Holds what the message boxes share: the text, the dolphin, the fade-in and the path of a tap.
 * LayText sets fAnimateTime back to 0, and ProcessFrame then raises the alpha of the image to 1.
 * OnButtonClick offers a command to the tutorial, then to ProcessCommand of the derived class, and
 * last to the game.
 */
#include "screens/WinM3MessageBase.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "game/Game.h"

WinM3MessageBase::WinM3MessageBase(GeoS& geo, double ref_height)
    : WinM3Dialog(geo, Frame::Message, lRefWidth, ref_height) {
    winTextBlock = AddParagraph(lRefWidth - 2 * kRefMargin, ref_height - 2 * kRefMargin);
    winTextBlock->Move(Px(kRefMargin), Px(kRefMargin));
    winIcon = AddPicture("interface/tutorial_dolphin.png", 300, 0);
    PlaceIcon();
}

void WinM3MessageBase::PlaceIcon() {
    winIcon->Move(lWidth - Px(154), -0.27 * winIcon->lHeight);
}

void WinM3MessageBase::LayText(const std::string& text, double ref_font_height) {
    fAnimateTime = 0;
    SetImageAlpha(0);
    Appear();
    winTextBlock->SetText(text, Px(ref_font_height));
}

void WinM3MessageBase::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (fAnimateTime >= fAnimateTimeMax) return;
    // The cap makes the last step land on an alpha of exactly 1, after which the check above ends
    // the work.
    fAnimateTime = std::min(fAnimateTime + geo.fDeltaTime, fAnimateTimeMax);
    SetImageAlpha(fAnimateTime / fAnimateTimeMax);
}

// The tutorial may answer by filling this very box anew. What the button stands
// for then is still to be pressed.
void WinM3MessageBase::OnButtonClick(WinG* win) {
    // A copy, because the comparison below needs the command as it was pressed, even if sCommand
    // has changed since.
    const std::string command = win->sCommand;
    if (Game::me->bTutorial) Game::me->TutorialEvent(command);
    if (ProcessCommand(command) || win->sCommand != command) return;
    Game::me->OnButtonClick(win);
}
