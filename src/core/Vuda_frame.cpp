// What the game core does in every frame.
#include <algorithm>

#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/Clock.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Lives.h"
#include "screens/WinM3OptionsLang.h"
#include "screens/WinM3PlayPanel.h"
#include "ui/FontSdf.h"

void Vuda::ProcessFrame(bool) {
    if (geo.lLivesNum > geo.lMaxLives) {
        geo.lLivesNum = geo.lMaxLives;
        UpdateCounters();
    }
    if (!bInitComplete) return;
    ProcessDBLoadXML();
    if (lInitPhase != INIT_PHASE_FAILED && TilesTexture && TilesTexture->HasFailed())
        OnDataFailed(geo.sM3TilesTexture);  // a level would have no board
    ProcessDailyGift();
    ProcessEvent();
    ProcessFontLoad();
    // Whoever has walked away lets go of what was selected, but not under the dialog that asks about it.
    if (ProcessIdle(GetFxNum() > 0 || IsTankBusy()) && !winSell) ClearSelection();
    ProcessIdleSlide();
    ProcessMusicTimer();
    NextFishCycle();
    if (DataServer) DataServer->ProcessFrame(geo.fDeltaTime);
    ProcessSocialDataLoad();
    ProcessAreaShade();
    if (geo.bFPSUpdate) ProcessCountdowns();
    ShowEditBars();
    DragDecor();
    if (!geo.bPlayMode) {
        SceneZSort();
        ProcessFood();
    }
    ShowBoard();
    geo.bShowFishes = !geo.bPlayMode;
    if (geo.bProcessScene) scene->ProcessFrame();
    ShowFrameRate();
    PlaceHudEveryFrame(bFoodButton);
    ProcessFishCollisions();
    ProcessFx();
}

// The display needs the letters for its layout.
void Vuda::ProcessFontLoad() {
    const bool bFontLoaded = geo.bFontSdfMode ? geo.fmsdf && geo.fmsdf->bLoaded : geo.fm != nullptr;
    if (bFontTextureLoaded || !FontTexture || !FontTexture->bValid || !bFontLoaded) return;
    bFontTextureLoaded = true;
    Update();
}

// Not on the first level, and not in the way of anything. The player may have had it on another device: for
// some seconds the server is heard first.
void Vuda::ProcessDailyGift() {
    constexpr double kPatience = 5;  // seconds
    if (!bShowDailyGiftOnLoaded || !bLoaderCompleted || geo.lCurrentLevel <= 1 || !IsMainScreenFree()) {
        fGiftDue = geo.fShownTime + kPatience;
        return;
    }
    if (DataServer && DataServer->IsSyncing() && geo.fShownTime < fGiftDue) return;
    bShowDailyGiftOnLoaded = false;
    OpenDailyGift(true);
}

// The player is back, and may have been at another device meanwhile.
void Vuda::ResetIdleTime() {
    if (IsIdle() && !geo.bPlayMode && DataServer) DataServer->MSync();
    Hud::ResetIdleTime();
}

void Vuda::Update() {
    UpdateHud();
    if (winOptionsLang) winOptionsLang->Update();
    UpdateSignIn();
    UpdateSocial();
    if (winLevelTask) winLevelTask->Update();
    if (winpanel) winpanel->UpdateBonusState(-1);
}

void Vuda::OnScreenResize() {
    ResizeHud();
    Update();
    if (winmap && winpanel) winmap->PlaceBeside();
}

// Once a second. The server client knows the real time and gives the lives; these counters only show it.
void Vuda::ProcessCountdowns() {
    // Back from the background, or a machine that slept with the game open: the counters below have missed
    // the time, and another device may have been used.
    constexpr int kSleepSeconds = 10;
    const int64_t now = geo.platform.clock.UnixSeconds();
    const int64_t last = std::exchange(lLastCountdown, now);
    if (last > 0 && now - last > kSleepSeconds && DataServer) {
        DataServer->UpdateLives();
        DataServer->MSync();
        ResetIdleTime();  // the display is there, as after a start
    }
    if (DataServer && bServerStateLoaded) ProcessTimeAway(now);
    if (geo.lUnlimLivesTimeSeconds > 0) ProcessUnlimLives();
    if (geo.lLivesNum < geo.lMaxLives && geo.lRefillTimeSeconds >= 0) ProcessRefill();
}

// The game may stay open for days. At midnight, and for whoever hasn't touched it for an hour, awake or
// asleep, it is as if it were started anew. A gift that is there from yesterday is taken first.
void Vuda::ProcessTimeAway(int64_t now) {
    constexpr int kLongAway = 3600;
    if (winDailyGift) return;
    const bool bLongAway = now - lLastTouch >= kLongAway;
    if (std::exchange(bTouched, false)) lLastTouch = now;
    if (!bLongAway && !DataServer->IsNewDay()) return;
    SaveTank();  // who has just eaten isn't hungry
    DataServer->ComeBack();
}

void Vuda::ProcessUnlimLives() {
    if (--geo.lUnlimLivesTimeSeconds == 0) {
        if (DataServer) {
            DataServer->UpdateLives();
            DataServer->UpdateUnlimLivesTime(true);
        } else {
            UpdateCounters();
        }
    }
    winLives->UpdateTimer();
}

void Vuda::ProcessRefill() {
    geo.lRefillTimeSeconds = std::max(0, geo.lRefillTimeSeconds - 1);
    if (geo.lRefillTimeSeconds == 0) {
        if (DataServer) {
            DataServer->UpdateLives();
        } else {
            if (++geo.lLivesNum < geo.lMaxLives) geo.lRefillTimeSeconds = geo.lRefillTimeMaxSeconds;
            UpdateCounters();
        }
    }
    winLives->UpdateTimer();
}
