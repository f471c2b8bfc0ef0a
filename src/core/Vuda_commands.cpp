// Button commands that become actions of the game.
#include "aquarium/AquaDecor.h"
#include "core/Vuda.h"
#include "engine/GeoS.h"
#include "match3_view/WinM3Map.h"
#include "platform/Settings.h"
#include "platform/Stage.h"
#include "screens/WinM3LevelTask.h"

void Vuda::OnButtonClick(WinG* win) {
    static constexpr struct {
        std::string_view command;
        void (*action)(Vuda&, WinG*);
    } kCommands[] = {
        {"play", [](Vuda& game, WinG*) { game.OnPlay(); }},
        {"play_start", [](Vuda& game, WinG*) { game.OnPlayStart(); }},
        {"play_random_level", [](Vuda& game, WinG*) { game.OnPlayRandomLevel(); }},
        {"open_level_result", [](Vuda& game, WinG*) { game.OnOpenLevelResult(); }},
        {"close_level_result",
         [](Vuda& game, WinG*) {
             game.OpenLevelResult(false);
             game.UpdateInterfaceOnPlayMode();
         }},
        {"open_buy_lives",
         [](Vuda& game, WinG*) {
             if (game.geo.lLivesNum <= 0 && game.geo.lUnlimLivesTimeSeconds <= 0) game.OpenBuyLives(true);
         }},
        {"open_stars_info", [](Vuda& game, WinG*) { game.OnOpenStarsInfo(); }},
        {"shop", [](Vuda& game, WinG*) { game.OpenShop(true); }},
        {"aquariums", [](Vuda& game, WinG*) { game.OpenAquariums(!game.winAquariums); }},
        {"achievements", [](Vuda& game, WinG*) { game.OpenAchievements(!game.winAchiev); }},
        {"leaderboard", [](Vuda& game, WinG*) { game.OpenLeaderboard(!game.winLeaderboard); }},
        {"player_profile", [](Vuda& game, WinG*) { game.OpenPlayerProfile(!game.winPlayerProfile); }},
        {"social", [](Vuda& game, WinG*) { game.OnSocial(); }},
        {"open_app_page", [](Vuda& game, WinG*) { game.OnOpenAppPage(); }},
        {"connect_game_services", [](Vuda& game, WinG*) { game.CallSignIn("gameservice_signin"); }},
        {"disconnect_game_services", [](Vuda& game, WinG*) { game.CallSignIn("gameservice_signout"); }},
        {"decor_plus",
         [](Vuda& game, WinG*) { game.EditDecor([](AquaDecor& decor) { decor.AddUserScale(1); }); }},
        {"decor_minus",
         [](Vuda& game, WinG*) { game.EditDecor([](AquaDecor& decor) { decor.AddUserScale(-1); }); }},
        {"decor_flip", [](Vuda& game, WinG*) { game.EditDecor([](AquaDecor& decor) { decor.Flip(); }); }},
        {"drop_food", [](Vuda& game, WinG*) { game.DropFood(); }},
        {"edit_level", [](Vuda& game, WinG*) { game.ToggleLevelEditor(); }},
        {"close_editor", [](Vuda& game, WinG*) { game.CloseLevelEditor(); }},
    };
    ResetIdleTime();
    if (!win) return;
    // A level that is over ends its tutorial: the event that it waits for can't come any more.
    if (win->sCommand == "open_level_result") SetTutorialState();
    if (winServerSync || IsTutorialControlBlock(win->id)) return;  // the question comes first
    for (const auto& row : kCommands)
        if (row.command == win->sCommand) return row.action(*this, win);
    geo.Log("No action for the button \"" + win->sCommand + "\"");
}

// Of the selected decoration
void Vuda::EditDecor(void (*change)(AquaDecor&)) {
    if (!decor) return;
    change(*decor.Get());
    SaveDecorState(*decor.Get());
    SaveDecor();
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

void Vuda::OnPlay() {
    if (!CanPlay(true) || !HasLevelRecord(geo.lCurrentLevel)) return;
    geo.bPlayMode = !geo.bPlayMode;
    ClosePopups();
    if (!IsTutorialLevel(geo.lCurrentLevel)) return OpenLevelTask(!winLevelTask);
    StartLevel();
}

// The player has seen the goals, and play mode is on.
void Vuda::OnPlayStart() {
    if (!CanPlay(IsStoreBuild())) {
        if (winmap) return;
        geo.bPlayMode = false;
        return UpdateInterfaceOnPlayMode();
    }
    if (!HasLevelRecord(geo.lCurrentLevel)) return;
    geo.bPlayMode = true;
    ClosePopups();
    StartLevel();
}

void Vuda::OnPlayRandomLevel() {
    if (geo.lLivesNum <= 0 && geo.lUnlimLivesTimeSeconds <= 0) return OpenBuyLives(true);
    if (!DataServer) return;
    lNextRandomLevel = PickRandomLevel();
    if (!HasLevelRecord(lNextRandomLevel)) return;
    geo.bPlayMode = true;
    ClosePopups();
    geo.bPlayRandomLevelMode = true;
    StartLevel();
}

void Vuda::StartLevel() {
    SaveTank();
    ClearFx();  // no coins fly over the board
    if (DataServer)
        DataServer->PlayRequest();  // takes a life and opens the level
    else
        OpenLevel(!winmap);
    UpdateInterfaceOnPlayMode();
}

// The board sends it after its closing animation.
void Vuda::OnOpenLevelResult() {
    OpenLevelResult(true);
    geo.bPlayMode = false;
    ReportWin();
    OpenLevel(false);
}

void Vuda::OnOpenStarsInfo() {
    const int tank = geo.lCurrentAquariumID;
    std::string text = GetString(GetAquariumLevel(tank) >= 3 ? "stars_max_info" : "stars_info");
    const size_t place = text.find("%d");
    if (place != std::string::npos) text.replace(place, 2, Int2String(GetAquariumSPNextLevel(tank)));
    MessageBox(text, "close_message_box");
}

// Friends, where the build has a page around it that knows them; else the news.
void Vuda::OnSocial() {
    if (lNetCode == kNetStore2) return;
    if (lNetCode != kNetStore && lNetCode != kNetDevelopment) return OpenSocial(!winSocial);
    const bool bOpen = !winNews;
    ClosePopups();
    OpenNews(bOpen);
}

void Vuda::OnOpenAppPage() {
    const std::string address = Settings(geo.platform.storage).Get("CORALVINA_STORE_PAGE");
    if (lNetCode == kNetStore && !address.empty()) geo.platform.stage.OpenAddress(address);
    MessageBox2B(false);
}

// A finger sends no moves, and idleness hides the buttons and drops what is selected.
void Vuda::onMouseDown(double x, double y) {
    bTouched = true;
    ResetIdleTime();
    PressTank(x, y);
}

void Vuda::onMouseUp() {
    geo.bCameraLock = false;
    ReleaseTank();
    if (winmap) winmap->ProcessDrag();
}

void Vuda::ProcessClick(double x, double y) {
    if (!geo.bPlayMode && bLoaderCompleted) GlassKnock(x, y);
}
