/*
 * Turns the counters in geo into a picture, a number, a countdown and a plus button. Update lays
 * out everything anew, while UpdateTimer refreshes the countdown and touches the rest only when
 * unlimited lives begin or end. Child windows are made when first needed and closed once their
 * condition fails, so the updates can be repeated at will. A change of lLivesNum alone needs
 * Update, because UpdateTimer does not rewrite the number for it.
 */
#include "screens/WinM3Lives.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/ButtonEdge.h"
#include "screens/ScreenLook.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

WinM3Lives::WinM3Lives(GeoS& geo) : WinG(geo) {
    bMouse = true;
    sCommand = "open_buy_lives";
    SetTech("font");
    SetImage("interface/lives_u.png");  // kept in memory for its moment
    // The image set last is the one that stays. It matches bUnlimLivesImage, which starts as
    // false.
    SetImage("interface/lives.png");
    Update();
}

void WinM3Lives::Update() {
    SetSize(Px(lRefWidth), Px(lRefHeight));
    Move(Px(lRefOffsetX), Px(lRefOffsetY));
    UpdateVal();
    UpdateAddButton();
    UpdateTimer();
}

void WinM3Lives::UpdateVal() {
    if (geo.lUnlimLivesTimeSeconds > 0) {
        CloseWin(winVal);
        return;
    }
    if (!winVal) winVal = NewChild<WinText>();
    winVal->SetColor(0xF9FFFD);
    winVal->SetText(std::to_string(geo.lLivesNum), Px(80));
    winVal->MoveR(R_POS_CENTER, R_POS_CENTER);
}

void WinM3Lives::UpdateTimer() {
    UpdateLivesImage();
    if (geo.lUnlimLivesTimeSeconds > 0)
        SetTimerVal(geo.lUnlimLivesTimeSeconds);
    else if (geo.lLivesNum < geo.lMaxLives)
        SetTimerVal(geo.lRefillTimeSeconds);
    else
        CloseWin(winTimer);
}

void WinM3Lives::UpdateLivesImage() {
    const bool bUnlimited = geo.lUnlimLivesTimeSeconds > 0;
    // This runs with each tick, so it goes on only when the state has flipped.
    if (bUnlimited == bUnlimLivesImage) return;
    bUnlimLivesImage = bUnlimited;
    SetImage(bUnlimited ? "interface/lives_u.png" : "interface/lives.png");
    UpdateVal();
    UpdateAddButton();
}

void WinM3Lives::SetTimerVal(int seconds) {
    if (!winTimer) {
        winTimer = NewChild<WinButton>();
        winTimer->bMouse = false;
        winTimer->SetBackColor(0, 0.5);
    }
    winTimer->lRoundRect = int(Px(30));
    winTimer->SetSize(0.9 * lWidth, Px(40));
    // The timer hangs over the lower edge: with a height of 40 in a window of 128 it reaches from
    // 100 to 140.
    winTimer->Move((lWidth - winTimer->lWidth) / 2, lHeight - 0.7 * winTimer->lHeight);
    winTimer->SetText(TimeText(seconds), Px(40));
    winTimer->SetTextColor(0xF8FEFC);
}

void WinM3Lives::UpdateAddButton() {
    // Unlimited time counts as having lives, so the button goes even when lLivesNum is 0.
    if (geo.lLivesNum > 0 || geo.lUnlimLivesTimeSeconds > 0) {
        CloseWin(winAddButton);
        return;
    }
    if (!winAddButton) {
        winAddButton = NewChild<WinButton>();
        winAddButton->NewChild<ButtonEdge>();
        winAddButton->sCommand = "open_buy_lives";
        winAddButton->pOnButtonClick = Bind(this, &WinM3Lives::OnButtonClick);
    }
    SetButtonFill(*winAddButton, ButtonColor::Green);
    winAddButton->SetSize(Px(64), Px(64));
    winAddButton->Move(lWidth - Px(32), (lHeight - winAddButton->lHeight) / 2);
    winAddButton->SetText("+", Px(70));
}

void WinM3Lives::OnButtonClick(WinG* win) {
    if (win->sCommand == "open_buy_lives") Game::me->OpenBuyLives(true);
}

void WinM3Lives::ProcessClick(int, int) {
    pOnButtonClick(this);
}
