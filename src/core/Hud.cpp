/*
 * Builds the buttons and counters of the main display, lays them out, and slides them off the
 * screen when the player is idle or certain windows are open. ProcessIdle keeps the idle clock and
 * chooses whether to hide, show or rest; ProcessIdleSlide follows that choice and turns the
 * elapsed time into a blend from 0, shown, to 1, hidden. The blend gives two offsets, which
 * PlaceHud and PlaceHudEveryFrame add to the resting places. The latter reads positions set by the
 * former and needs the windows that MakeHud creates.
 */
#include "core/Hud.h"

#include <algorithm>

#include "aquarium/WinM3AquariumSP.h"
#include "engine/GeoS.h"
#include "screens/WinM3Coins.h"
#include "screens/WinM3Lives.h"
#include "screens/WinM3Options.h"
#include "screens/WinM3PlayButton.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

// The display is laid out by Update and by each frame; here it only comes into being, in drawing order.
void Hud::MakeHud() {
    const double size = int(fButtonRelSize * geo.fScreenScale);
    const double small = size * fButtonSizeScale1;
    const WinClick onClick = Commands();
    WinG& root = Root();

    winPlay = root.NewChild<WinM3PlayButton>();
    winPlay->pOnButtonClick = onClick;
    winPlay->sCommand = "play";
    winEdit = root.NewChild<WinM3Options>();
    winEdit->pVudaOnButtonClick = onClick;
    winAchievButton = NewHudButton("interface/button_achiev.png", "achievements", small);
    // In that build the pointer stays null, which is why later code tests this button before using
    // it.
    if (lNetCode != kNetStore2) {
        winSocialButton = NewHudButton("interface/button_friends.png", "social", small);
        winSocialButton->id = "id_social_button";
    }
    winLeaderboardButton = NewHudButton("interface/button_leaderboard.png", "leaderboard", small);
    winShopButton = NewHudButton("interface/button_shop.png", "shop", size);
    winShopButton->id = "id_shop_button";
    winAquariumsButton = NewHudButton("interface/button_aquariums.png", "aquariums", small);
    winFoodButton = NewHudButton("interface/button_food.png", "drop_food", small);
    winCoins = root.NewChild<WinM3Coins>(0);
    winCoins->winIcon->id = "id_main_coins_icon";
    winGems = root.NewChild<WinM3Coins>(1);
    winGems->winIcon->id = "id_main_prem_icon";
    winLives = root.NewChild<WinM3Lives>();
    winLives->pOnButtonClick = onClick;
    winSP = root.NewChild<WinM3AquariumSP>();
    winSP->pOnButtonClick = onClick;
    winSP->winBarBack->pOnButtonClick = onClick;
    winSP->Update();

    winFps = std::make_shared<WinText>(geo);
    winFps->bEndOfList = true;
    winFps->SetBackColor(0x000000, 0.5);
    winFps->bVisible = false;
    root.Link(winFps);
}

std::shared_ptr<WinButton> Hud::NewHudButton(const char* image, const char* command, double size) {
    auto button = Root().NewChild<WinButton>();
    button->SetSize(size, size);
    button->SetImage(image);
    button->sCommand = command;
    button->pOnButtonClick = Commands();
    return button;
}

// Leaves out the food button, whose visibility PlaceHudEveryFrame derives from the play button,
// and the frame rate. The pointers don't own the windows.
std::vector<WinG*> Hud::HudWindows() const {
    std::vector<WinG*> all = {
        winShopButton.get(),   winAquariumsButton.get(), winPlay.get(),  winEdit.get(),
        winAchievButton.get(), winSocialButton.get(),    winCoins.get(), winLeaderboardButton.get(),
        winGems.get(),         winLives.get(),           winSP.get(),
    };
    std::erase(all, nullptr);
    return all;
}

void Hud::ShowHud(bool v) {
    for (WinG* win : HudWindows()) win->bVisible = v;
}

void Hud::UpdateHud() {
    UpdateCounters();
    if (winSP) winSP->Update();
    if (winEdit) winEdit->Update();
}

void Hud::UpdateCounters() {
    if (winPlay) winPlay->Update();
    if (winCoins) winCoins->Update();
    if (winGems) winGems->Update();
    if (winLives) winLives->Update();
    // Placed last, because the counters are aligned to the right edge by their widths, which an
    // update may change.
    PlaceHud();
}

void Hud::ResizeHud() {
    // The same sizes as in MakeHud; if only one of the two were changed, the buttons would jump at
    // the next resize.
    const double size = int(fButtonRelSize * geo.fScreenScale);
    for (WinButton* button : {winAchievButton.get(), winSocialButton.get(), winLeaderboardButton.get(),
                              winAquariumsButton.get(), winFoodButton.get()})
        if (button) button->SetSize(size * fButtonSizeScale1, size * fButtonSizeScale1);
    if (winShopButton) winShopButton->SetSize(size, size);
}

void Hud::ResetIdleTime() {
    fIdleTime = 0;
    // A slide back into view keeps its clock. Otherwise a mouse that moves in every frame would
    // restart it each time, and the display would never fully return.
    if (lIdleHideMode != HUD_SHOWING) fIdleHideTime = 0;
}

// Returns true only in the frame in which the idle clock reaches its limit. The mode set here is
// what ProcessIdleSlide carries out.
bool Hud::ProcessIdle(bool bBusy) {
    const bool bWindowHidesHud = winLevelTask || winLevelBuyBonus || winDailyGift || winEvent;
    const bool bTouched = geo.bMouseMove || geo.bLMBOn;
    if ((bTouched && !bWindowHidesHud) || bTutorial || winLoader) ResetIdleTime();

    const bool bWasIdle = fIdleTime >= fIdleTimeMax;
    if (!bWasIdle) fIdleTime += geo.fDeltaTime;
    bIdle = fIdleTime >= fIdleTimeMax;
    const bool bBecameIdle = bIdle && !bWasIdle;
    if (bBecameIdle) fIdleHideTime = 0;
    // Comes after bIdle has been settled, so being busy takes effect on the clock from the next
    // frame on.
    if (bBusy && !bWindowHidesHud) ResetIdleTime();

    lIdleHideMode = bIdle && fIdleHideBlend < 1    ? HUD_HIDING
                    : !bIdle && fIdleHideBlend > 0 ? HUD_SHOWING
                                                   : HUD_STILL;
    // These windows override the clock and everything that reset it above. Setting it to the limit
    // also makes the next frame start as already idle, unless it is reset again, so hiding for a
    // window isn't reported as newly idle.
    if (bWindowHidesHud) {
        fIdleTime = fIdleTimeMax;
        bIdle = true;
        lIdleHideMode = HUD_HIDING;
    }
    return bBecameIdle;
}

void Hud::ProcessIdleSlide() {
    if (lIdleHideMode == HUD_STILL) return;
    fIdleHideTime = std::min(fIdleHideTime + geo.fDeltaTime, fIdleHideTimeMax);
    const double part = fIdleHideTime / fIdleHideTimeMax;
    // While hiding, the blend never falls: if the clock restarts with the display 0.4 hidden, it
    // stays at 0.4 until the new part exceeds that. Showing runs the other way, so a part of 0.25
    // gives 0.75.
    fIdleHideBlend = lIdleHideMode == HUD_HIDING ? std::max(fIdleHideBlend, part) : 1 - part;
    if (part >= 1) lIdleHideMode = HUD_STILL;

    const double s = geo.fScreenScale;
    hide_offset_0 = 208 * s * fIdleHideBlend;
    // Far enough to clear the screen edge: at scale 1, with an offset of 20 and a size of 150,
    // this is 178 when fully hidden. The shop button then moves from 20 to -158 and ends 8 pixels
    // outside.
    hide_offset_1 = (int(fButtonRelOffset * s) + fButtonRelSize * s + 8) * fIdleHideBlend;
    PlaceHud();
}

// The left column leaves to the left, the play button to the right, the counters upwards.
void Hud::PlaceHud() {
    // The play button is the first that MakeHud creates and stands for all the others here;
    // UpdateCounters may come before any of them exists.
    if (!winPlay) return;
    const double s = geo.fScreenScale;
    const double W = geo.lWidth, H = geo.lHeight;
    winLives->Move(winLives->lRefOffsetX * s - hide_offset_0, winLives->lRefOffsetY * s);
    winSP->Move(winSP->lRefOffsetX * s - hide_offset_0, winSP->lRefOffsetY * s);
    winPlay->Move(W - winPlay->lWidth - winPlay->lRefOffsetX * s + hide_offset_1,
                  H - winPlay->lHeight - winPlay->lRefOffsetY * s);
    winCoins->Move(W - winCoins->lRefOffsetX * s - winCoins->lWidth,
                   winCoins->lRefOffsetY * s - hide_offset_1);
    // One counter height and a second gap below the coins: if both have an offset of 10 and a
    // height of 60 at scale 1, the coins fill 10 to 70 and the gems begin at 80.
    winGems->Move(W - winGems->lRefOffsetX * s - winGems->lWidth,
                  2 * winGems->lRefOffsetY * s + winGems->lHeight - hide_offset_1);
}

void Hud::PlaceHudEveryFrame(bool bFoodButton) {
    const double s = geo.fScreenScale;
    const double W = geo.lWidth, H = geo.lHeight;
    const int o = int(fButtonRelOffset * s);
    winEdit->Move(W - winEdit->lWidth - o + hide_offset_0, H - winEdit->lHeight - o - 200 * s);
    winAchievButton->Move(o - hide_offset_0, winSP->y + 190 * s);
    if (winSocialButton) winSocialButton->Move(o - hide_offset_0, winSP->y + 320 * s);
    // Moves up into the social button's place when there is none.
    winLeaderboardButton->Move(o - hide_offset_0, winSP->y + (winSocialButton ? 450 : 320) * s);
    // Their pictures stand on one axis with the heart and the stars above.
    for (WinButton* button : {winAchievButton.get(), winSocialButton.get(), winLeaderboardButton.get()})
        if (button) button->SetImageOffset(winSP->x + (winSP->lWidth - button->lWidth) / 2. - button->x, 0);
    winShopButton->Move(o - hide_offset_1, H - winShopButton->lHeight - o);
    // Adding hide_offset_1 cancels the slide already contained in the shop button's x, so this
    // button keeps its column and leaves downwards. The food button does the same with the play
    // button's x.
    winAquariumsButton->Move(winShopButton->x + winShopButton->lWidth + 2 * o + hide_offset_1,
                             H - winAquariumsButton->lHeight - o + hide_offset_0);
    winFoodButton->Move(winPlay->x - winFoodButton->lWidth - 2 * o - hide_offset_1,
                        H - winFoodButton->lHeight - o + hide_offset_0);
    winFoodButton->bVisible = winPlay->bVisible && bFoodButton;
}

// For developers, who make it visible where they need it
void Hud::ShowFrameRate() {
    if (!winFps->bVisible) return;
    winFps->SetText(geo.sDriverInfo + " fps: " + std::to_string(int(geo.fFPS)) + " [" +
                        std::to_string(geo.dwTrianglesRendered) + "," +
                        std::to_string(geo.dwObjectsRendered) +
                        "] textures num: " + std::to_string(geo.lHWTexturesNum),
                    50 * geo.fScreenScale);
    // Moved after SetText, since the right alignment depends on the width of the new text.
    winFps->Move(geo.lWidth - winFps->lWidth, 0);
}
