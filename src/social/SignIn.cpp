#include "social/SignIn.h"

#include <utility>

#include "engine/GeoS.h"
#include "screens/WinM3Message.h"
#include "social/WinM3OptionsFB.h"
#include "social/WinM3OptionsGS.h"
#include "social/WinM3OptionsX.h"
#include "social/WinM3ServerSync.h"

SignIn::SignIn() : services(*GeoS::me) {
    services.pStateChangeCallback = [this](int state) { OnAneStateChange(state); };
    services.pFBStateChangeCallback = [this](int state) { OnAneFBStateChange(state); };
    services.pFBUpdateCallback = [this](int code) { OnFBUpdate(code); };
}

void SignIn::CallSignIn(std::string_view command, const std::string& text) {
    static constexpr struct {
        std::string_view command;
        void (*action)(AneServices&);
    } kCommands[] = {
        {"gameservice_signin", [](AneServices& services) { services.GameServicesSignIn(); }},
        {"gameservice_signout", [](AneServices& services) { services.GameServicesSignOut(); }},
        {"fb_signin", [](AneServices& services) { services.FBSignIn(); }},
        {"fb_signout", [](AneServices& services) { services.FBSignOut(); }},
        {"fb_get_friends", [](AneServices& services) { services.FBGetFriends(); }},
    };
    for (const auto& row : kCommands)
        if (row.command == command) return row.action(services);
    if (command == "fb_invite") services.FBInvite(text);
}

void SignIn::ProcessSignIn() {
    if (geo.bFPSUpdate && services.GetGSAuthState() == AneServices::GS_AUTH_CONNECTED_WAITING_FOR_ID)
        services.WaitForUserID();
    if (fFailureDelay > 0 && (fFailureDelay -= geo.fDeltaTime) <= 0) TellFailure();
    if (!DataServer) return;
    if (std::exchange(bNeedOnNetIDProcess, false)) DataServer->OnNetID(sNetID);
    if (std::exchange(bNeedFBMLogin, false)) DataServer->FBM_Login(geo.sFBID);
    if (bNeedGetFriendsGameData && !DataServer->sFBMID.empty()) {
        bNeedGetFriendsGameData = false;
        DataServer->GetFriendsGameData();
    }
    if (bNeedQ3EventProcess && DataServer->IsLogged()) {
        bNeedQ3EventProcess = false;
        DataServer->ProcessGameLinkEvent("q3", sQ3UidOnLoad);
    }
}

// --- What the services answer

void SignIn::OnAneStateChange(int state) {
    geo.Log(services.GetGSAuthStateString());
    geo.bGameServices = state == AneServices::GS_AUTH_COMPLETED_CONNECTED;
    if (geo.bGameServices) {
        sNetID = services.sGameServiceID;
        bNeedOnNetIDProcess = true;
    } else {
        sNetID = "-";
        bNeedOnNetIDProcess = false;
    }
    constexpr double kFailureDelay = 1.5;  // "Connecting…" can be read
    fFailureDelay = state == AneServices::GS_AUTH_COMPLETED_NOT_CONNECTED ? kFailureDelay : 0;
    if (state == AneServices::GS_AUTH_SIGNED_OUT) geo.bNeedGSConnect = false;
    if (geo.bGameServices || state == AneServices::GS_AUTH_SIGNED_OUT) Update();
}

// The stored wish stays, so that the next start tries again. Only who is looking at the switch is told.
void SignIn::TellFailure() {
    if (!std::exchange(geo.bNeedGSConnect, false)) return;
    Update();
    if (winOptionsGS || winOptionsX) MessageBox(GetString("sid_sign_in_failed"), "close_message_box");
}

void SignIn::OnAneFBStateChange(int state) {
    geo.bFacebook = state == AneServices::FB_AUTH_COMPLETED_CONNECTED;
    if (state == AneServices::FB_AUTH_SIGNED_OUT) geo.bNeedFBConnect = false;
    if (state != AneServices::FB_AUTH_IN_PROGRESS && state != AneServices::FB_AUTH_OUT_IN_PROGRESS) Update();
}

void SignIn::OnFBUpdate(int code) {
    if (code == AneServices::FB_SESSION_INFO && !FindFriendDataByNetID(geo.sFBID))
        AddFriendData("0", geo.sFBID, geo.sFBName, geo.lCurrentLevel, geo.sFBIcon);
    if (code == AneServices::FB_FRIEND_DATA) {
        const SocialNetwork::Person& person = services.FBFriend;
        AddFriendData("0", person.id, person.name, 1, person.picture);
        return;  // more are coming
    }
    if (code == AneServices::FB_FRIEND_DATA_COMPLETE) bNeedFBMLogin = bNeedGetFriendsGameData = true;
    Update();
}

// --- Windows

void SignIn::UpdateSignIn() {
    if (winOptionsGS) winOptionsGS->Update();
    if (winOptionsFB) winOptionsFB->Update();
    if (winOptionsX) winOptionsX->Update();
    if (winMessage && winMessage->bGamesService) ShowConnectButton();
}

void SignIn::ConnectGameServices(bool) {
    MessageBox(GetString("google_play_info"), "close_message_box");
    winMessage->bGamesService = true;
    ShowConnectButton();
}

void SignIn::ShowConnectButton() {
    if (geo.bGameServices && !geo.bServerSyncError)
        winMessage->SetExtraButton(GetString("google_play_on"), "disconnect_game_services", 0xFFFC00);
    else
        winMessage->SetExtraButton(GetString("google_play_off"), "connect_game_services", 0xEBF2F4,
                                   ButtonColor::Grey);
}

void SignIn::OpenOptionsGS(bool v) {
    OpenModal(winOptionsGS, v);
}

void SignIn::OpenOptionsFB(bool v) {
    OpenModal(winOptionsFB, v);
}

void SignIn::OpenOptionsX(bool v) {
    OpenModal(winOptionsX, v);
}

void SignIn::ServerSyncConflictMessage(bool v, const AquariumFigures& here, const AquariumFigures& there) {
    if (v) {
        ClosePopups();       // nothing beside the question can be touched
        SetTutorialState();  // a lesson may have waited for what was closed
    }
    if (OpenModal(winServerSync, v)) winServerSync->Set(here, there);
}
