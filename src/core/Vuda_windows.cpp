// Opening and closing windows. A window is linked under the root, or, when it is modal, under the one blocker
// that dims everything behind it.
#include "aquarium/AquaBack.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "screens/WinM3BuyBonus.h"
#include "screens/WinM3BuyLives.h"
#include "screens/WinM3LastLevel.h"
#include "screens/WinM3LevelBuyBonus.h"
#include "screens/WinM3LevelResult.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Loader.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3Message2B.h"
#include "screens/WinM3NoTurns.h"
#include "screens/WinM3OptionsLang.h"
#include "screens/WinM3OptionsLevelExit.h"

namespace {
WinG& Root(GeoS& geo) {
    return static_cast<WinG&>(*geo.ui);
}
}  // namespace

// True when the window was made by this call and wants its set-up.
template <class T, class... Args>
bool Vuda::OpenModal(std::shared_ptr<T>& win, bool v, Args&&... args) {
    if (!v) {
        CloseWin(win);
        CloseModalBlocker();
        return false;
    }
    if (win) return false;
    if (!winModalBlocker) {
        winModalBlocker = Root(geo).NewChild<WinG>();
        winModalBlocker->bMouse = true;
        winModalBlocker->SetSize(geo.lWidth, geo.lHeight);
        winModalBlocker->SetBackColor(0x000000, 0.5);
    }
    win = winModalBlocker->NewChild<T>(std::forward<Args>(args)...);
    return true;
}

void Vuda::CloseModalBlocker() {
    if (winModalBlocker && winModalBlocker->List.empty()) CloseWin(winModalBlocker);
}

void Vuda::OpenLoader(bool v) {
    if (!v) {
        if (winLoader) bLoaderCompleted = true;
        return CloseWin(winLoader);
    }
    if (winLoader) return;
    winLoader = std::make_shared<WinM3Loader>(geo);
    winLoader->bEndOfList = true;
    geo.ui->Link(winLoader);
    winLoader->Init();
}

void Vuda::OpenLevelTask(bool v) {
    if (!v) return CloseWin(winLevelTask);
    if (winLevelTask) return;
    winLevelTask = Root(geo).NewChild<WinM3LevelTask>();
    winLevelTask->Init();
    if (const ItemDesc* level = GetLevelDesc(std::to_string(geo.lCurrentLevel)))
        winLevelTask->SetTask(level->Int("turns"), level->Int("task1_id"), level->Int("task1"),
                              level->Int("task2_id"), level->Int("task2"), level->Flag("time_level"));
}

void Vuda::OpenLevelBuyBonus(bool v, int code) {
    if (v) OpenLevelTask(false);
    if (!v) return CloseWin(winLevelBuyBonus);
    if (winLevelBuyBonus) return;
    winLevelBuyBonus = Root(geo).NewChild<WinM3LevelBuyBonus>();
    winLevelBuyBonus->Set(code);
}

void Vuda::OpenLastLevel(bool v) {
    if (!v) return CloseWin(winLastLevel);
    if (winLastLevel) return;
    winLastLevel = Root(geo).NewChild<WinM3LastLevel>();
    winLastLevel->Init();
}

void Vuda::OpenBuyLives(bool v) {
    if (OpenModal(winBuyLives, v, winmap.get())) winBuyLives->Init();
}

void Vuda::OpenBuyBonus(bool v, int code) {
    if (OpenModal(winBuyBonus, v, winmap.get())) winBuyBonus->Set(code);
}

void Vuda::OpenOptionsLang(bool v) {
    if (OpenModal(winOptionsLang, v)) winOptionsLang->Init();
}

void Vuda::OpenOptionsLevelExit(bool v) {
    if (OpenModal(winOptionsLevelExit, v)) winOptionsLevelExit->Init();
}

void Vuda::OpenNoTurns(bool v, bool bContinueLevel) {
    if (v) CloseBoardDialogs();
    if (!v) CloseWin(winNoTurns);
    if (v && !winNoTurns) {
        winNoTurns = Root(geo).NewChild<WinM3NoTurns>(winmap.get());
        winNoTurns->pOnButtonClick = Bind(this, &Vuda::OnButtonClick);
        winNoTurns->AnimateTo((geo.lWidth - winNoTurns->lWidth) / 2, (geo.lHeight - winNoTurns->lHeight) / 2);
        winNoTurns->Init();
    }
    if (winmap && (v || bContinueLevel)) {
        winmap->Freeze(v);
        geo.bPlayMode = !v;
    }
    // The tank shows behind the dialog, and its still behind the board.
    geo.SetCover(!v);
}

void Vuda::OpenLevelResult(bool v) {
    if (v) CloseBoardDialogs();
    if (!v) CloseWin(winLevelResult);
    if (v && !winLevelResult) {
        winLevelResult = Root(geo).NewChild<WinM3LevelResult>(winmap.get());
        winLevelResult->pOnButtonClick = Bind(this, &Vuda::OnButtonClick);
        winLevelResult->AnimateTo((geo.lWidth - winLevelResult->lWidth) / 2,
                                  (geo.lHeight - winLevelResult->lHeight) / 2);
        winLevelResult->Init();
        const int item = geo.bPlayRandomLevelMode ? -1 : GetShopLevelObjID(geo.lCurrentLevel);
        if (item >= 0) winLevelResult->SetNewShopItem(std::to_string(item));
    }
    if (v)
        geo.SetCover(false);
    else
        AquaBackground->Fade(0xFFFFFF);
}

void Vuda::MessageBox(const std::string& text, const std::string& ok_button_command, int pos_code) {
    if (text.empty()) return CloseWin(winMessage);
    if (!winMessage) {
        winMessage = Root(geo).NewChild<WinM3Message>(winmap.get());
        winMessage->Init();
    }
    winMessage->sCommandArg0.clear();
    winMessage->ClearExtraButton();
    winMessage->SetText(text);
    if (ok_button_command.empty())
        winMessage->ClearButton();
    else
        winMessage->SetButton("OK", ok_button_command);
    winMessage->Align(pos_code);
}

void Vuda::MessageBox2B(bool v, const std::string& text, const std::string& label0,
                        const std::string& command0, const std::string& label1, const std::string& command1) {
    if (!v) return CloseWin(winMessage2B);
    if (winMessage2B) return;
    winMessage2B = Root(geo).NewChild<WinM3Message2B>();
    winMessage2B->Set(text, label0, command0, label1, command1);
}

void Vuda::ClosePopups() {
    OpenAchievements(false);
    OpenShop(false);
    OpenEditFish(false);
    OpenEditDecor(false);
    OpenSocial(false);
    OpenLeaderboard(false);
    OpenPlayerProfile(false);
}

void Vuda::OpenMainInterface(bool v) {
    for (WinG* win : HudWindows()) win->bVisible = v;
    if (v) {
        OpenNoTurns(false);
        OpenLevelResult(false);
        OpenLevel(false);
        AquaBackground->Fade(0xFFFFFF);
        Update();
    }
    geo.bPlayMode = !v;
}
