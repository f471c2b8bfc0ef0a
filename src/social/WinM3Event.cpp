#include "social/WinM3Event.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "game/Game.h"
#include "screens/ScreenLook.h"
#include "screens/WinM3Lettering.h"

namespace {
constexpr double kRefHeaderHeight = 150, kRefBodyHeight = 320;
constexpr int kGiftOfGems = 1;
}  // namespace

WinM3Event::WinM3Event(GeoS& geo) : WinM3GiftScreen(geo, 0.2) {
    winHeaderBack = NewChild<WinG>();
    winHeaderBack->SetSize(lWidth, Px(kRefHeaderHeight));
    winHeaderBack->SetShader("win_light");
    winHeaderBack->SetTech("font");
    winHeaderBack->bShaderImage = true;
    winBack = winHeaderBack->NewChild<WinG>();
    winBack->SetSize(lWidth, Px(kRefBodyHeight));
    winBack->Move(0, winHeaderBack->lHeight);
    AddLights();

    auto title = winHeaderBack->NewChild<WinM3Lettering>();
    title->SetColor(0xF7EFAD);
    title->SetText(Game::me->GetString("sid_happy_new_year"), Px(70));
    title->Move((winHeaderBack->lWidth - title->lWidth) / 2., (winHeaderBack->lHeight - title->lHeight) / 2.);
    winCloseButton->sCommand = "exit";
    for (const double y : {0., kRefHeaderHeight, kRefHeaderHeight + kRefBodyHeight}) AddRim(Px(y));
    ShowBands(0);
}

void WinM3Event::AddRim(double y) {
    auto rim = winHeaderBack->NewChild<WinG>();
    rim->SetSize(lWidth, Px(6));
    rim->Move(0, y - rim->lHeight / 2.);
    rim->SetBackColor(0xFFC23A, 0);
    RimList.push_back(rim);
}

// One picture for each side of the presents. They reach past the ends of most screens.
void WinM3Event::AddLights() {
    for (const bool bLeft : {true, false}) {
        auto lights = NewPicture(*winBack, "interface/event_lights.png", winBack->lHeight);
        lights->SetSize(4 * winBack->lHeight, winBack->lHeight);
        lights->Move(lWidth / 2 - (bLeft ? lights->lWidth : 0), 0);
        if (bLeft) lights->SetUV(1, 0, 0, 1);
    }
}

bool WinM3Event::Set(int event_code) {
    if (event_code != 1) return false;
    AddGift(kGiftOfGems, kNewYearGems, 1);
    return true;
}

void WinM3Event::AddGift(int code, int num, int gifts_in_row) {
    const int i = int(GiftList.size());
    const auto gift = WinM3GiftScreen::AddGift(*winBack);
    const double step = 1.3 * gift->lWidth;
    const int row = ToInt((gifts_in_row - 1) * step + gift->lWidth);
    gift->Move((lWidth - row) / 2. + i * step, (winBack->lHeight - gift->lHeight) / 2.);
    gift->Set(code, num);
    gift->bMouse = false;
}

void WinM3Event::ProcessFrame(bool bProcessList) {
    WinM3GiftScreen::ProcessFrame(bProcessList);
    if (fFadeTime < fFadeTimeMax || fMoveTime >= fMoveTimeMax) return;
    fMoveTime = std::min(fMoveTime + geo.fDeltaTime, fMoveTimeMax);
    ShowBands(fMoveTime / fMoveTimeMax);
    if (fMoveTime >= fMoveTimeMax) OpenGifts();
}

void WinM3Event::ShowBands(double part) {
    const double y = (lHeight - Px(kRefHeaderHeight + kRefBodyHeight)) / 2;
    winHeaderBack->Move(0, y - Px(50) * (1 - part));
    winBack->SetBackColor(0x102936, part);
    for (const auto& rim : RimList) rim->SetAlpha(part);
    winHeaderBack->SetImageAlpha(part);  // everything in it
    winHeaderBack->SetBackColor(0x0A82C5, 0.7 * part);
}

void WinM3Event::OpenGifts() {
    for (size_t i = 0; i < GiftList.size(); i++) {
        WinM3DailyGiftIcon2& gift = *GiftList[i];
        gift.AutoOpen(1 + 0.2 * double(i));
        gift.ForceOnClick();
    }
}

void WinM3Event::OnOk(WinG*) {
    Game& game = *Game::me;
    game.OpenEvent(false);
    geo.lPremNum += kNewYearGems;
    game.Update();
}
