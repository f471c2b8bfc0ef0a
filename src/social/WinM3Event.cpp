/*
 * Builds a strip with a title and lights over the darkening screen, and fills it with presents
 * once Set knows the event. Set also starts the slide, placing the strip by the button that the
 * base class has already made. ProcessFrame then runs the stages in order: the fade, the slide,
 * the opening of the presents. OnOk does not look at these stages, so the gems can be paid during
 * any of them.
 */
#include "social/WinM3Event.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "game/Game.h"
#include "screens/ScreenLook.h"
#include "screens/WinM3Lettering.h"

namespace {
// The strip from top to bottom: title, lights with the presents, gold edge. The presents are below the bulbs.
constexpr double kRefTitle = 150, kRefLights = 400, kRefEdge = 30;
constexpr double kRefBulbs = 40, kRefGiftSize = 310;
constexpr int kGiftOfGems = 1;
}  // namespace

WinM3Event::WinM3Event(GeoS& geo) : WinM3GiftScreen(geo, 0.2) {
    winBack = NewPicture(*this, "interface/bonus_list_back.png", Px(kRefTitle + kRefLights + kRefEdge));
    winBack->SetSize(lWidth, winBack->lHeight);
    AddTitle();
    AddLights();
    winCloseButton->sCommand = "exit";
}

void WinM3Event::AddTitle() {
    auto title = winBack->NewChild<WinM3Lettering>();
    title->SetColor(0xF7EFAD);
    title->SetText(Game::me->GetString("sid_happy_new_year"), Px(84));
    title->Move((lWidth - title->lWidth) / 2., (Px(kRefTitle) - title->lHeight) / 2. + Px(14));
}

// One picture for each side of the presents. They reach past the ends of most screens.
void WinM3Event::AddLights() {
    const double height = Px(kRefLights);
    for (const bool bLeft : {true, false}) {
        auto lights = NewPicture(*winBack, "interface/event_lights.png", height);
        lights->SetSize(4 * height, height);
        lights->Move(lWidth / 2 - (bLeft ? lights->lWidth : 0), Px(kRefTitle));
        // The horizontal texture coordinates are swapped, so that the left picture mirrors the
        // right one at the middle of the strip.
        if (bLeft) lights->SetUV(1, 0, 0, 1);
    }
}

bool WinM3Event::Set(int event_code) {
    if (event_code != 1) return false;
    AddGift(kGiftOfGems, kNewYearGems, 1);
    // Halfway between the top of the screen and the button: with the button at 960 and a strip 580
    // high, y is 190, which leaves 190 free above and below.
    entry.Start(*winBack, 0, (winCloseButton->y - winBack->lHeight) / 2);
    return true;
}

void WinM3Event::AddGift(int code, int num, int gifts_in_row) {
    // Taken before the base class appends the new present to the list, so the first one gets 0.
    // With presents 100 wide and three in a row on a strip 1000 wide, the step is 130 and the row
    // 360, so they begin at 320, 450 and 580.
    const int i = int(GiftList.size());
    const auto gift = WinM3GiftScreen::AddGift(*winBack, kRefGiftSize);
    const double step = 1.3 * gift->lWidth;
    const int row = ToInt((gifts_in_row - 1) * step + gift->lWidth);
    gift->Move((lWidth - row) / 2. + i * step,
               Px(kRefTitle + kRefBulbs) + (Px(kRefLights - kRefBulbs) - gift->lHeight) / 2.);
    gift->Set(code, num);
    gift->bMouse = false;
}

void WinM3Event::ProcessFrame(bool bProcessList) {
    WinM3GiftScreen::ProcessFrame(bProcessList);
    // The second condition also ends the work after the slide, so OpenGifts runs once, in the
    // frame that completes it.
    if (fFadeTime < fFadeTimeMax || entry.fAnimateTime >= entry.fAnimateTimeMax) return;
    entry.Step(*winBack, geo.fDeltaTime);
    if (entry.fAnimateTime >= entry.fAnimateTimeMax) OpenGifts();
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
    // The same constant fills the present in Set, so the number shown and the number paid agree.
    geo.lPremNum += kNewYearGems;
    game.Update();
}
