// What a screen, a tank or a board may ask of the game around it; nobody needs to know more. It is
// reached as Game::me. Beside the operations below it answers for the item database
// (ItemDatabase), the texts and the player's state.
//
// The game core, Vuda, is one object made of parts: Messages, LevelRoad, Tanks, Social, Tutorial and others.
// Each part lives in the folder of its subject, derives from Game, and overrides what it serves. What nobody
// serves does nothing, so a test can start a single part.
//
// To add a dialog that only opens and closes, write its class, a WinM3Dialog with a button "close", and in
// Vuda_commands.cpp the row of the command that opens it:
//
//     {"hello", [](Vuda& game, WinG*) { game.OpenDialog<WinM3Hello>(); }},
//
// Any button with this command opens it: one of another dialog (AddButton), one among the options (a row of
// kGrid in WinM3Options.cpp, like that of "edit_level"), or one of the main screen (Hud.cpp makes and places
// them).
//
// Only a window that others ask for, or that does more when it opens or closes, has a field in OpenWindows,
// an open operation here, which the part of its folder overrides with OpenPlain or OpenModal, and a row in
// Vuda_windows.cpp, which knows what closes when another window opens.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "base/NetCode.h"
#include "game/OpenWindows.h"
#include "match3_view/M3BoardHost.h"
#include "records/ItemDatabase.h"
#include "server/IServer.h"
#include "server/ServerHost.h"
#include "ui/WinG.h"

class WinM3Fx;

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"  // the defaults do nothing

class Game : public OpenWindows, public ItemDatabase, public ServerHost, public M3BoardHost {
public:
    static Game* me;
    // A part of the game core, for the windows of its own folder: Game::As<Tanks>().GetAquariumLevel(0)
    template <class Part>
    static Part& As() {
        return dynamic_cast<Part&>(*me);
    }

    Game();  // of the engine that runs
    ~Game() override;
    Game(const Game&) = delete;
    Game& operator=(const Game&) = delete;

    GeoS& geo;
    const int lNetCode;
    bool IsStoreBuild() const { return lNetCode == kNetStore || lNetCode == kNetStore2; }
    std::unique_ptr<IServer> DataServer;  // null at first, and mostly in the build kNetDevelopment

    std::string GetString(std::string_view sid) const override;  // a text in the player's language

    // --- Windows: true opens, false closes; opening an open one changes nothing ----------------------------
    virtual void OpenLoader(bool v) {}
    // One message box for the whole game: a new text replaces the old one, no text closes it.
    void MessageBox(const std::string& text = "", const std::string& ok_button_command = "",
                    int pos_code = 0) override {}
    void MessageBox2B(bool v, const std::string& text = "", const std::string& label0 = "",
                      const std::string& command0 = "", const std::string& label1 = "",
                      const std::string& command1 = "") override {}

    virtual void OpenLevelTask(bool v) {}
    virtual void OpenLevelBuyBonus(bool v, int code = 0) {}
    virtual void OpenLastLevel(bool v) {}
    virtual void OpenLevelResult(bool v) {}
    void OpenNoTurns(bool v, bool bContinueLevel = false) override {}
    void OpenBuyLives(bool v) override {}
    virtual void OpenBuyBonus(bool v, int code = 0) {}
    virtual void OpenOptionsLevelExit(bool v) {}

    virtual void OpenShop(bool v) {}
    virtual void OpenShopBuy(bool v, const std::string& item_id = "") {}
    virtual void OpenSell(bool v) {}
    virtual void OpenAquariums(bool v) {}
    virtual void OpenEditDecor(bool v) {}
    virtual void OpenEditFish(bool v) {}

    void OpenAchievements(bool v) override {}
    virtual void OpenLeaderboard(bool v) {}
    virtual void OpenPlayerProfile(bool v) {}
    virtual void OpenProfileIconSelector(bool v) {}
    virtual void OpenSocial(bool v) {}
    void OpenDailyGift(bool v) override {}
    virtual void OpenTeams(bool v) {}
    virtual void OpenTeamInfo(bool v, int team_id = 0) {}
    virtual void OpenTeamMailbox(bool v) {}

    virtual void OpenNews(bool v) {}
    void OpenEvent(bool v, int event_code = 0) override {}
    virtual void OpenOptionsLang(bool v) {}
    virtual void OpenOptionsX(bool v) {}
    virtual void OpenOptionsGS(bool v) {}
    virtual void OpenOptionsFB(bool v) {}
    virtual void ConnectGameServices(bool v) {}  // a message with the button that signs in and out
    void ServerSyncConflictMessage(bool v, const AquariumFigures& here = {},
                                   const AquariumFigures& there = {}) override {}
    virtual void OpenLevelEditor(bool v) {}
    virtual void OpenItemEditor(bool v) {}

    // A dialog of any class, modal. There is one at a time.
    template <class T>
    void OpenDialog();
    void CloseDialog();

    virtual void ClosePopups() {}              // whatever is open on the main screen
    virtual void OpenMainInterface(bool v) {}  // back from wherever the player is

    // --- Buttons -------------------------------------------------------------------------------------------
    virtual void OnButtonClick(WinG* win) {}  // every command that a window doesn't handle itself
    static WinClick Commands();               // a handler that leads there
    virtual void UpdateInterfaceOnPlayMode() {}
    virtual void ResetIdleTime() {}  // brings the heads-up display back

    // --- Levels --------------------------------------------------------------------------------------------
    virtual bool HasLevelRecord(int level) { return true; }  // false: the player is back on the main screen
    virtual void SaveDB(const std::string& text) {}          // an exported item database

    // --- Tank ----------------------------------------------------------------------------------------------
    int GetStarsNum() override { return 0; }
    virtual void FadeTank(uint32_t color) {}  // 0xRRGGBB, white for full light
    virtual bool IsTankLoaded() const { return true; }
    virtual WinM3Fx* NewFx(const std::string& id, double x, double y, int lparam0 = 0, int lparam1 = 0,
                           const std::string& sparam0 = "") {
        return nullptr;
    }

    // --- Tutorial ------------------------------------------------------------------------------------------
    bool bTutorial = false;
    bool bTutorialControlLock = false;  // only the awaited control may act
    std::string sTutorialButtonID;      // its id; "" for none
    virtual void StartTutorial() {}     // if the player is new
    virtual void OnMessageClosed() {}   // the message box has gone; a text that still counts comes back
    virtual bool IsTutorialControlBlock(std::string_view id) { return false; }  // true: drop the click
    void TutorialEvent(std::string_view sid, int lParam0 = 0) override {}

    // Start-up
    bool bLoaderCompleted = false;

protected:
    // For the open operations. True when this call made the window, which then wants its set-up.
    // A plain window lies above everything that is open, a modal one also keeps clicks from all of it.
    template <class T, class... Args>
    bool OpenPlain(std::shared_ptr<T>& win, bool v, Args&&... args);
    template <class T, class... Args>
    bool OpenModal(std::shared_ptr<T>& win, bool v, Args&&... args);
    WinG& Root() const;

    // A window has opened and is kept in this field of OpenWindows: makes room for it.
    virtual void OnWindowOpened(const void* field) {}

private:
    WinG& ModalBlocker();
    void CloseModalBlocker();
};

#pragma GCC diagnostic pop

template <class T, class... Args>
bool Game::OpenPlain(std::shared_ptr<T>& win, bool v, Args&&... args) {
    if (!v) CloseWin(win);
    if (!v || win) return false;
    win = Root().NewChild<T>(std::forward<Args>(args)...);
    win->Appear();
    OnWindowOpened(&win);
    return true;
}

template <class T, class... Args>
bool Game::OpenModal(std::shared_ptr<T>& win, bool v, Args&&... args) {
    if (!v) {
        CloseWin(win);
        CloseModalBlocker();
    }
    if (!v || win) return false;
    win = ModalBlocker().template NewChild<T>(std::forward<Args>(args)...);
    win->Appear();
    OnWindowOpened(&win);
    return true;
}

template <class T>
void Game::OpenDialog() {
    CloseDialog();
    winDialog = ModalBlocker().NewChild<T>();
    winDialog->Appear();
    OnWindowOpened(&winDialog);
}
