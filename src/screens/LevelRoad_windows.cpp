// The windows around a level.
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "screens/LevelRoad.h"
#include "screens/WinM3BuyBonus.h"
#include "screens/WinM3BuyLives.h"
#include "screens/WinM3LastLevel.h"
#include "screens/WinM3LevelBuyBonus.h"
#include "screens/WinM3LevelResult.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3NoTurns.h"
#include "screens/WinM3OptionsLevelExit.h"

// Opens and closes the windows around a level. OpenPlain and OpenModal do the common work, and a
// window is filled only when they return true. The dialog for a level without turns also stops and
// resumes the board, and both it and the result window switch the cover that hides the tank.
// Dialogs that act on a running level are closed before either of them opens.
void LevelRoad::OpenLevelTask(bool v) {
    if (!OpenPlain(winLevelTask, v)) return;
    winLevelTask->Init();
    // Without a record the window still opens, but no task is set.
    if (const ItemDesc* level = GetLevelDesc(std::to_string(geo.lCurrentLevel)))
        winLevelTask->SetTask(level->Int("turns"), level->Int("task1_id"), level->Int("task1"),
                              level->Int("task2_id"), level->Int("task2"), level->Flag("time_level"));
}

void LevelRoad::OpenLevelBuyBonus(bool v, int code) {
    // The task window gives way to this one; closing this one does not bring it back.
    if (v) OpenLevelTask(false);
    if (OpenPlain(winLevelBuyBonus, v)) winLevelBuyBonus->Set(code);
}

void LevelRoad::OpenLastLevel(bool v) {
    if (OpenPlain(winLastLevel, v)) winLastLevel->Init();
}

void LevelRoad::OpenBuyLives(bool v) {
    if (OpenModal(winBuyLives, v, winmap.get())) winBuyLives->Init();
}

void LevelRoad::OpenBuyBonus(bool v, int code) {
    if (OpenModal(winBuyBonus, v, winmap.get())) winBuyBonus->Set(code);
}

void LevelRoad::OpenOptionsLevelExit(bool v) {
    if (OpenModal(winOptionsLevelExit, v)) winOptionsLevelExit->Init();
}

// They would act on a level that is over.
void LevelRoad::CloseLevelDialogs() {
    OpenLevelEditor(false);
    OpenOptionsLevelExit(false);
    OpenBuyBonus(false);
}

void LevelRoad::OpenNoTurns(bool v, bool bContinueLevel) {
    if (v) {
        SetTutorialState();  // a lost level teaches nothing more
        CloseLevelDialogs();
    }
    if (OpenPlain(winNoTurns, v, winmap.get())) {
        winNoTurns->pOnButtonClick = Commands();
        // A window 1000 wide on a screen 1920 wide is sent to x = 460.
        winNoTurns->AnimateTo((geo.lWidth - winNoTurns->lWidth) / 2, (geo.lHeight - winNoTurns->lHeight) / 2);
        winNoTurns->Init();
    }
    // Opening freezes the board and ends play mode. Closing undoes both only with bContinueLevel;
    // a plain close leaves them as they are.
    if (winmap && (v || bContinueLevel)) {
        winmap->Freeze(v);
        geo.bPlayMode = !v;
    }
    // The tank shows behind the dialog, and its still behind the board.
    geo.SetCover(!v);
}

void LevelRoad::OpenLevelResult(bool v) {
    if (v) CloseLevelDialogs();
    if (OpenPlain(winLevelResult, v, winmap.get())) {
        winLevelResult->pOnButtonClick = Commands();
        winLevelResult->AnimateTo((geo.lWidth - winLevelResult->lWidth) / 2,
                                  (geo.lHeight - winLevelResult->lHeight) / 2);
        winLevelResult->Init();
        // A random level brings nothing new into the shop, hence -1. After a win at level 12
        // without a server client, ReportWin has already set lCurrentLevel to 13, so this finds
        // the item that PreloadNextShopItem looked up as 12 + 1.
        const int item = geo.bPlayRandomLevelMode ? -1 : GetShopLevelObjID(geo.lCurrentLevel);
        if (item >= 0) winLevelResult->SetNewShopItem(std::to_string(item));
    }
    if (v)
        geo.SetCover(false);
    else
        FadeTank(0xFFFFFF);
}
