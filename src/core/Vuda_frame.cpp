// What the game core does in every frame, and the layout of the heads-up display.
#include <algorithm>

#include "aquarium/WinM3AquariumSP.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Fx.h"
#include "match3_view/WinM3Map.h"
#include "platform/Clock.h"
#include "screens/WinM3Coins.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Lives.h"
#include "screens/WinM3Options.h"
#include "screens/WinM3OptionsLang.h"
#include "screens/WinM3PlayButton.h"
#include "screens/WinM3PlayPanel.h"
#include "ui/FontSdf.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

void Vuda::ProcessFrame(bool) {
    if (geo.lLivesNum > geo.lMaxLives) {
        geo.lLivesNum = geo.lMaxLives;
        if (winLives) winLives->Update();
    }
    if (!bInitComplete) return;
    ProcessDBLoadXML();
    ProcessDailyGift();

    const bool bFontLoaded = geo.bFontSdfMode ? geo.fmsdf && geo.fmsdf->bLoaded : geo.fm != nullptr;
    if (!bFontTextureLoaded && FontTexture && FontTexture->bValid && bFontLoaded) {
        bFontTextureLoaded = true;
        Update();
    }
    ProcessIdle();
    ProcessIdleSlide();
    ProcessMusicTimer();
    if (DataServer) DataServer->ProcessFrame(geo.fDeltaTime);
    if (geo.bFPSUpdate) ProcessCountdowns();

    if (winmap) {
        if (winmap->board.lLevelState != M3Board::STATE_LEVEL_COMPLETE_STATIC_WAIT) ReportWin();
        if (!geo.bLMBOn) winmap->board.lMoveHostNode = -1;  // a drag ends with the button, wherever that was
        winmap->Freeze(!geo.bPlayMode);
        winmap->bVisible = geo.bPlayMode;
        if (winpanel) {
            winpanel->bVisible = winmap->bVisible;
            winpanel->bFreeze = winmap->bFreeze;
        }
    }
    geo.bShowFishes = !geo.bPlayMode;
    if (geo.bProcessScene) scene->ProcessFrame();
    ShowFrameRate();
    PlaceHudEveryFrame();
    ProcessFx();
}

// Not on the first level, and not in the way of anything.
void Vuda::ProcessDailyGift() {
    if (!bShowDailyGiftOnLoaded || !bLoaderCompleted || geo.lCurrentLevel <= 1 || winmap || winLevelResult)
        return;
    bShowDailyGiftOnLoaded = false;
    AcceptDailyGift(geo.lDailyGiftID);  // as long as gifts have no window to be opened in
}

// For developers, who make it visible where they need it
void Vuda::ShowFrameRate() {
    if (!winFps->bVisible) return;
    winFps->SetText(geo.sDriverInfo + " fps: " + std::to_string(int(geo.fFPS)) + " [" +
                        std::to_string(geo.dwTrianglesRendered) + "," +
                        std::to_string(geo.dwObjectsRendered) +
                        "] textures num: " + std::to_string(geo.lHWTexturesNum),
                    50 * geo.fScreenScale);
    winFps->Move(geo.lWidth - winFps->lWidth, 0);
}

void Vuda::ResetIdleTime() {
    fIdleTime = 0;
    if (lIdleHideMode != HUD_SHOWING) fIdleHideTime = 0;
}

void Vuda::ProcessIdle() {
    const bool bWindowHidesHud = winLevelTask || winLevelBuyBonus;
    if ((geo.bMouseMove && !bWindowHidesHud) || bTutorial || winLoader) ResetIdleTime();

    bIdle = fIdleTime >= fIdleTimeMax;
    if (!bIdle) {
        fIdleTime += geo.fDeltaTime;
        if (fIdleTime >= fIdleTimeMax) {
            bIdle = true;
            fIdleHideTime = 0;
        }
    }
    if (GetFxNum() > 0) ResetIdleTime();

    lIdleHideMode = bIdle && fIdleHideBlend < 1    ? HUD_HIDING
                    : !bIdle && fIdleHideBlend > 0 ? HUD_SHOWING
                                                   : HUD_STILL;
    if (bWindowHidesHud) {
        fIdleTime = fIdleTimeMax;
        bIdle = true;
        lIdleHideMode = HUD_HIDING;
    }
}

void Vuda::ProcessIdleSlide() {
    if (lIdleHideMode == HUD_STILL) return;
    fIdleHideTime = std::min(fIdleHideTime + geo.fDeltaTime, fIdleHideTimeMax);
    const double part = fIdleHideTime / fIdleHideTimeMax;
    fIdleHideBlend = lIdleHideMode == HUD_HIDING ? part : 1 - part;
    if (part >= 1) lIdleHideMode = HUD_STILL;

    const double s = geo.fScreenScale;
    hide_offset_0 = 208 * s * fIdleHideBlend;
    hide_offset_1 = (int(fButtonRelOffset * s) + fButtonRelSize * s + 8) * fIdleHideBlend;
    PlaceHud();
}

void Vuda::Update() {
    UpdateCounters();
    if (winSP) winSP->Update();
    if (winOptionsLang) winOptionsLang->Update();
    if (winLevelTask) winLevelTask->Update();
    if (winpanel) winpanel->UpdateBonusState(-1);
    PlaceHud();
    if (winEdit) winEdit->Update();
}

void Vuda::OnScreenResize() {
    const double size = int(fButtonRelSize * geo.fScreenScale);
    for (WinButton* button : {winAchievButton.get(), winSocialButton.get(), winLeaderboardButton.get(),
                              winAquariumsButton.get(), winFoodButton.get()})
        if (button) button->SetSize(size * fButtonSizeScale1, size * fButtonSizeScale1);
    if (winShopButton) winShopButton->SetSize(size, size);
    Update();
    if (winmap && winpanel) winmap->PlaceBeside();
}

void Vuda::UpdateCounters() {
    if (winPlay) winPlay->Update();
    if (winCoins) winCoins->Update();
    if (winGems) winGems->Update();
    if (winLives) winLives->Update();
}

// The left column leaves to the left, the play button to the right, the counters upwards.
void Vuda::PlaceHud() {
    if (!winPlay) return;
    const double s = geo.fScreenScale;
    const double W = geo.lWidth, H = geo.lHeight;
    winLives->Move(winLives->lRefOffsetX * s - hide_offset_0, winLives->lRefOffsetY * s);
    winSP->Move(winSP->lRefOffsetX * s - hide_offset_0, winSP->y);
    winPlay->Move(W - winPlay->lWidth - winPlay->lRefOffsetX * s + hide_offset_1,
                  H - winPlay->lHeight - winPlay->lRefOffsetY * s);
    winCoins->Move(W - winCoins->lRefOffsetX * s - winCoins->lWidth,
                   winCoins->lRefOffsetY * s - hide_offset_1);
    winGems->Move(W - winGems->lRefOffsetX * s - winGems->lWidth,
                  2 * winGems->lRefOffsetY * s + winGems->lHeight - hide_offset_1);
}

void Vuda::PlaceHudEveryFrame() {
    const double s = geo.fScreenScale;
    const double W = geo.lWidth, H = geo.lHeight;
    const int o = int(fButtonRelOffset * s);
    winEdit->Move(W - winEdit->lWidth - o + hide_offset_0, H - winEdit->lHeight - o - 200 * s);
    winAchievButton->Move(o - hide_offset_0, winSP->y + 190 * s);
    if (winSocialButton) winSocialButton->Move(o - hide_offset_0, winSP->y + 320 * s);
    winLeaderboardButton->Move(o - hide_offset_0, winSP->y + 450 * s);
    winShopButton->Move(o - hide_offset_1, H - winShopButton->lHeight - o);
    winAquariumsButton->Move(winShopButton->x + winShopButton->lWidth + 2 * o + hide_offset_1,
                             H - winAquariumsButton->lHeight - o + hide_offset_0);
    winFoodButton->Move(winPlay->x - winFoodButton->lWidth - 2 * o - hide_offset_1,
                        H - winFoodButton->lHeight - o + hide_offset_0);
    winFoodButton->bVisible = winPlay->bVisible && bFoodButton;
}

void Vuda::ProcessMusicTimer() {
    if (winmap || fMusicTimer <= 0) return;
    fMusicTimer -= geo.fDeltaTime;
    if (fMusicTimer <= 0) geo.PlayMusic(GetRandomMusicFilename("ambient", geo.platform.random), 0.7);
}

// Once a second. The server client knows the real time and gives the lives; these counters only show it.
void Vuda::ProcessCountdowns() {
    // A machine that slept with the game open: the counters below have missed the time.
    constexpr int kSleepSeconds = 10;
    const int64_t now = geo.platform.clock.UnixSeconds();
    const int64_t last = std::exchange(lLastCountdown, now);
    if (last > 0 && now - last > kSleepSeconds && DataServer) DataServer->UpdateLives();

    if (geo.lUnlimLivesTimeSeconds > 0) {
        if (--geo.lUnlimLivesTimeSeconds == 0) {
            if (DataServer) {
                DataServer->UpdateLives();
                DataServer->UpdateUnlimLivesTime(true);
            } else {
                winLives->Update();
            }
        }
        winLives->UpdateTimer();
    }
    if (geo.lLivesNum >= geo.lMaxLives || geo.lRefillTimeSeconds < 0) return;
    geo.lRefillTimeSeconds = std::max(0, geo.lRefillTimeSeconds - 1);
    if (geo.lRefillTimeSeconds == 0) {
        if (DataServer) {
            DataServer->UpdateLives();
        } else {
            if (++geo.lLivesNum < geo.lMaxLives) geo.lRefillTimeSeconds = geo.lRefillTimeMaxSeconds;
            winLives->Update();
        }
    }
    winLives->UpdateTimer();
}

WinM3Fx* Vuda::NewFx(const std::string& id, double x, double y, int lparam0, int lparam1,
                     const std::string& sparam0) {
    auto fx = std::make_shared<WinM3Fx>(geo);
    const bool bKeepLast = !FxList.empty() && FxList.back()->bEndOfList;
    FxList.insert(FxList.end() - (bKeepLast ? 1 : 0), fx);
    geo.ui->Link(fx);
    fx->Move(x, y);
    fx->pOnIncome = Bind(this, &Vuda::OnFxIncome);
    fx->Set(id, lparam0, lparam1, sparam0);
    return fx.get();
}

void Vuda::OnFxIncome() {
    if (DataServer) DataServer->ProcessFoodIncome();
    Update();
}

void Vuda::ClearFx() {
    for (auto& fx : FxList) CloseWin(fx);
    FxList.clear();
}

void Vuda::ProcessFx() {
    for (size_t i = 0; i < FxList.size();) {
        if (!FxList[i]->bNeedDelete) {
            i++;
            continue;
        }
        CloseWin(FxList[i]);
        FxList.erase(FxList.begin() + i);
    }
}
