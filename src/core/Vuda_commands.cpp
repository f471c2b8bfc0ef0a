// Button commands that become actions of the game.
#include <algorithm>

#include "aquarium/WinM3AquariumSP.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/Log.h"
#include "screens/WinM3Coins.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Lives.h"
#include "screens/WinM3Options.h"
#include "screens/WinM3PlayButton.h"
#include "ui/WinButton.h"

Vuda::Command Vuda::FindCommand(std::string_view command) {
    static constexpr std::pair<std::string_view, Command> table[] = {
        {"play", &Vuda::OnPlay},
        {"play_start", &Vuda::OnPlayStart},
        {"play_random_level", &Vuda::OnPlayRandomLevel},
        {"open_level_result", &Vuda::OnOpenLevelResult},
        {"close_level_result", &Vuda::OnCloseLevelResult},
        {"open_buy_lives", &Vuda::OnOpenBuyLives},
        {"open_stars_info", &Vuda::OnOpenStarsInfo},
        {"shop", &Vuda::OnShop},
    };
    for (const auto& [name, action] : table)
        if (name == command) return action;
    return nullptr;
}

void Vuda::OnButtonClick(WinG* win) {
    ResetIdleTime();
    if (!win) return;
    // A level that is over ends its tutorial: the event that it waits for can't come any more.
    if (win->sCommand == "open_level_result") SetTutorialState();
    if (IsTutorialControlBlock(win->id)) return;
    if (const Command action = FindCommand(win->sCommand)) (this->*action)(win);
}

bool Vuda::IsTutorialControlBlock(std::string_view id) {
    if (!bTutorial || !bTutorialControlLock) return false;
    if (sTutorialButtonID.empty() || id != sTutorialButtonID) return true;
    TutorialEvent(id);
    return false;
}

bool Vuda::CanPlay(bool bOfferRandomLevels) {
    if (!geo.bDevMode && geo.lCurrentLevel > geo.lMaxGameLevel) {
        if (bOfferRandomLevels && !geo.bDisableRandomPlayMode)
            OpenLastLevel(true);
        else
            MessageBox(GetString("sid_play_max_level"), "close_message_box");
        return false;
    }
    if (geo.lLivesNum <= 0 && geo.lUnlimLivesTimeSeconds <= 0) {
        OpenBuyLives(true);
        return false;
    }
    return true;
}

bool Vuda::HasLevelRecord(int level) {
    if (GetLevelDesc(std::to_string(level))) return true;
    Trace("There is no record of level " + std::to_string(level));
    geo.bPlayMode = false;
    geo.bPlayRandomLevelMode = false;
    UpdateInterfaceOnPlayMode();
    MessageBox(GetString("sid_play_max_level"), "close_message_box");
    return false;
}

void Vuda::OnPlay(WinG*) {
    if (winLevelTask && winLevelTask->IsEntering()) return;  // the second click of a double click
    if (!CanPlay(true) || !HasLevelRecord(geo.lCurrentLevel)) return;
    geo.bPlayMode = !geo.bPlayMode;
    OpenShop(false);
    OpenAchievements(false);
    OpenSocial(false);
    OpenTeams(false);
    OpenLeaderboard(false);
    OpenPlayerProfile(false);
    if (!IsTutorialLevel(geo.lCurrentLevel)) return OpenLevelTask(!winLevelTask);
    StartLevel();
}

// The player has seen the goals, and play mode is on.
void Vuda::OnPlayStart(WinG*) {
    if (!CanPlay(IsStoreBuild())) {
        if (winmap) return;
        geo.bPlayMode = false;
        return UpdateInterfaceOnPlayMode();
    }
    if (!HasLevelRecord(geo.lCurrentLevel)) return;
    geo.bPlayMode = true;
    OpenShop(false);
    OpenAchievements(false);
    OpenSocial(false);
    StartLevel();
}

void Vuda::OnPlayRandomLevel(WinG*) {
    if (geo.lLivesNum <= 0 && geo.lUnlimLivesTimeSeconds <= 0) return OpenBuyLives(true);
    if (!DataServer) return;
    lNextRandomLevel = PickRandomLevel();
    if (!HasLevelRecord(lNextRandomLevel)) return;
    geo.bPlayMode = true;
    OpenShop(false);
    OpenAchievements(false);
    OpenSocial(false);
    geo.bPlayRandomLevelMode = true;
    StartLevel();
}

void Vuda::StartLevel() {
    if (DataServer)
        DataServer->PlayRequest();  // takes a life and opens the level
    else
        OpenLevel(!winmap);
    UpdateInterfaceOnPlayMode();
}

// The board sends it after its closing animation.
void Vuda::OnOpenLevelResult(WinG*) {
    OpenLevelResult(true);
    geo.bPlayMode = false;
    ReportWin();
    OpenLevel(false);
}

void Vuda::OnCloseLevelResult(WinG*) {
    OpenLevelResult(false);
    UpdateInterfaceOnPlayMode();
}

void Vuda::OnOpenBuyLives(WinG*) {
    if (geo.lLivesNum <= 0 && geo.lUnlimLivesTimeSeconds <= 0) OpenBuyLives(true);
}

void Vuda::OnShop(WinG*) {
    OpenShop(true);
}

void Vuda::OnOpenStarsInfo(WinG*) {
    const int tank = geo.lCurrentAquariumID;
    std::string text = GetString(GetAquariumLevel(tank) >= 3 ? "stars_max_info" : "stars_info");
    const size_t place = text.find("%d");
    if (place != std::string::npos) text.replace(place, 2, Int2String(GetAquariumSPNextLevel(tank)));
    MessageBox(text, "close_message_box");
}

std::vector<WinG*> Vuda::HudWindows() const {
    std::vector<WinG*> all = {
        winShopButton.get(),   winAquariumsButton.get(), winPlay.get(),  winEdit.get(),
        winAchievButton.get(), winSocialButton.get(),    winCoins.get(), winLeaderboardButton.get(),
        winGems.get(),         winLives.get(),           winSP.get(),
    };
    std::erase(all, nullptr);
    return all;
}

void Vuda::UpdateInterfaceOnPlayMode() {
    for (WinG* win : HudWindows()) win->bVisible = !geo.bPlayMode;
    UpdateCounters();
    if (geo.bPlayMode) OpenLastLevel(false);
}

void Vuda::ProcessClick(double x, double y) {
    if (!geo.bPlayMode && bLoaderCompleted) NewFx("glass_knock", x, y, 1);
}
