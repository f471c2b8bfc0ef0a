// The part of the game core for signing in. It hands the player's wishes on to the platform's services, and
// what these answer to the server client and the open windows.
#pragma once

#include "game/Game.h"
#include "social/AneServices.h"

class SignIn : public virtual Game {
public:
    SignIn();

    void CallSignIn(std::string_view command, const std::string& text = "") override;
    void ProcessSignIn();  // every frame: what waits for a server client or for the player's id
    void UpdateSignIn();   // the open windows that show the state

    // The player has come from another game, where this is the id. The page around a web build can tell it;
    // the server hears of it once it knows the player.
    bool bNeedQ3EventProcess = false;
    std::string sQ3UidOnLoad;

    void ConnectGameServices(bool v = true) override;  // the reasons for it, and the button that does it
    void OpenOptionsGS(bool v) override;
    void OpenOptionsFB(bool v) override;
    void OpenOptionsX(bool v) override;
    void ServerSyncConflictMessage(bool v, const AquariumFigures& here = {},
                                   const AquariumFigures& there = {}) override;

private:
    void OnAneStateChange(int state);
    void OnAneFBStateChange(int state);
    void OnFBUpdate(int code);
    void ShowConnectButton();
    void TellFailure();

    AneServices services;
    bool bNeedOnNetIDProcess = false;
    bool bNeedFBMLogin = false;
    bool bNeedGetFriendsGameData = false;
    double fFailureDelay = 0;  // seconds until the player hears of it
};
