#include "social/AneServices.h"

#include <utility>

#include "engine/GeoS.h"

AneServices::AneServices(GeoS& geo) : geo(geo), games(geo.platform.games), social(geo.platform.social) {}

// --- Games service

void AneServices::SetGSAuthState(GSAuthState state) {
    lGameServicesAuthState = state;
    if (pStateChangeCallback) pStateChangeCallback(state);
}

std::string AneServices::GetGSAuthStateString() const {
    static constexpr const char* kNames[] = {
        "GS_AUTH_NOT_INITIALIZED",         "GS_AUTH_IN_PROGRESS", "GS_AUTH_COMPLETED_CONNECTED",
        "GS_AUTH_COMPLETED_NOT_CONNECTED", "GS_AUTH_SIGNED_OUT",  "GS_AUTH_OUT_IN_PROGRESS",
        "GS_AUTH_CONNECTED_WAITING_FOR_ID"};
    return kNames[lGameServicesAuthState];
}

void AneServices::GameServicesSignIn() {
    bWantGameServices = true;
    if (lGameServicesAuthState == GS_AUTH_NOT_INITIALIZED) return InitGameServices();
    const bool bSignedOut = lGameServicesAuthState == GS_AUTH_COMPLETED_NOT_CONNECTED ||
                            lGameServicesAuthState == GS_AUTH_SIGNED_OUT;
    if (!bSignedOut) return;
    if (!bGameServicesAvailable) return SetGSAuthState(GS_AUTH_COMPLETED_NOT_CONNECTED);
    SetGSAuthState(GS_AUTH_IN_PROGRESS);
    games.SignIn(false, Bind(this, &AneServices::OnGamesSignIn));
}

void AneServices::InitGameServices() {
    SetGSAuthState(GS_AUTH_IN_PROGRESS);
    if (!games.Start(Bind(this, &AneServices::OnGamesReady))) SetGSAuthState(GS_AUTH_COMPLETED_NOT_CONNECTED);
}

void AneServices::OnGamesReady() {
    bGameServicesAvailable = true;
    if (games.CurrentPlayer()) return TakePlayer();
    bSilentSignIn = true;
    games.SignIn(true, Bind(this, &AneServices::OnGamesSignIn));
}

void AneServices::OnGamesSignIn() {
    const bool bWasSilent = std::exchange(bSilentSignIn, false);
    if (games.CurrentPlayer()) return TakePlayer();
    if (bWasSilent && bWantGameServices) return games.SignIn(false, Bind(this, &AneServices::OnGamesSignIn));
    sGameServiceID.clear();
    SetGSAuthState(GS_AUTH_COMPLETED_NOT_CONNECTED);
}

void AneServices::TakePlayer() {
    if (!bWantGameServices) return LeaveGameServices();
    if (WaitForUserID().empty()) SetGSAuthState(GS_AUTH_CONNECTED_WAITING_FOR_ID);
}

std::string AneServices::WaitForUserID() {
    const auto player = games.CurrentPlayer();
    if (!player || player->id.empty()) return "";
    sGameServiceID = player->id;
    if (!player->name.empty()) geo.sGameServicePlayerName = player->name;
    SetGSAuthState(GS_AUTH_COMPLETED_CONNECTED);
    return player->id;
}

void AneServices::GameServicesSignOut() {
    bWantGameServices = false;
    if (lGameServicesAuthState == GS_AUTH_COMPLETED_CONNECTED ||
        lGameServicesAuthState == GS_AUTH_CONNECTED_WAITING_FOR_ID)
        LeaveGameServices();
}

void AneServices::LeaveGameServices() {
    SetGSAuthState(GS_AUTH_OUT_IN_PROGRESS);
    games.SignOut(Bind(this, &AneServices::OnGamesSignOut));
}

void AneServices::OnGamesSignOut() {
    sGameServiceID.clear();
    if (!bWantGameServices) return SetGSAuthState(GS_AUTH_SIGNED_OUT);
    SetGSAuthState(GS_AUTH_IN_PROGRESS);
    games.SignIn(false, Bind(this, &AneServices::OnGamesSignIn));
}

// --- Social network

void AneServices::SetFBState(FBAuthState state) {
    lFBState = state;
    if (pFBStateChangeCallback) pFBStateChangeCallback(state);
}

void AneServices::FBSignIn() {
    bWantFB = true;
    if (lFBState == FB_AUTH_NOT_INITIALIZED) return InitFacebookApi();
    const bool bMayOpen = lFBState == FB_AUTH_COMPLETED_NOT_CONNECTED || lFBState == FB_AUTH_SIGNED_OUT;
    if (bFBAvailable && bMayOpen) OpenFBSession();
}

void AneServices::InitFacebookApi() {
    bFBAvailable = social.Start();
    if (!bFBAvailable) return SetFBState(FB_AUTH_IN_PROGRESS);
    OpenFBSession();
}

void AneServices::OpenFBSession() {
    SetFBState(FB_AUTH_IN_PROGRESS);
    social.OpenSession(Bind(this, &AneServices::OnFBSession));
}

void AneServices::OnFBSession(SocialNetwork::Session event, std::string reason) {
    using Session = SocialNetwork::Session;
    switch (event) {
        case Session::Opened:
            SetFBState(FB_AUTH_COMPLETED_CONNECTED);
            if (!bWantFB) FBSignOut();
            break;
        case Session::ProfileArrived: {
            const SocialNetwork::Person player = social.Player();
            geo.sFBID = player.id;
            geo.sFBName = player.name;
            geo.sFBIcon = player.picture;
            geo.Log("User name: " + player.name);
            if (pFBUpdateCallback) pFBUpdateCallback(FB_SESSION_INFO);
            break;
        }
        case Session::Failed:
            geo.Log("Session open error: " + reason);
            SetFBState(FB_AUTH_COMPLETED_NOT_CONNECTED);
            break;
        case Session::Disabled:
            geo.Log("Session login is disabled");
            SetFBState(FB_AUTH_COMPLETED_NOT_CONNECTED);
            break;
        case Session::Cancelled:
            geo.Log("User cancelled sign-in");
            SetFBState(FB_AUTH_COMPLETED_NOT_CONNECTED);
            break;
        case Session::Closed:
            geo.Log("Session closed");
            if (bWantFB && lFBState == FB_AUTH_OUT_IN_PROGRESS) return OpenFBSession();
            SetFBState(FB_AUTH_SIGNED_OUT);
            break;
        case Session::CloseFailed:
            geo.Log("There was an error closing the session");
            break;
    }
}

void AneServices::FBSignOut() {
    bWantFB = false;
    if (!bFBAvailable || lFBState != FB_AUTH_COMPLETED_CONNECTED) return;
    SetFBState(FB_AUTH_OUT_IN_PROGRESS);
    social.CloseSession();
}

void AneServices::FBGetFriends() {
    if (!bFBAvailable || std::exchange(bFBGetFriends, true)) return;
    social.GetFriends(Bind(this, &AneServices::OnFBFriends));
}

void AneServices::OnFBFriends(bool ok, std::vector<SocialNetwork::Person> friends) {
    if (!ok) return geo.Log("The list of friends didn't come");
    geo.Log("Friends: " + std::to_string(friends.size()));
    for (SocialNetwork::Person& person : friends) {
        FBFriend = std::move(person);
        geo.Log("f: " + FBFriend.id + "," + FBFriend.name + "," + WithoutQuery(FBFriend.picture));
        if (pFBUpdateCallback) pFBUpdateCallback(FB_FRIEND_DATA);
    }
    if (pFBUpdateCallback) pFBUpdateCallback(FB_FRIEND_DATA_COMPLETE);
}

void AneServices::FBInvite(const std::string& text) {
    if (bFBAvailable) social.Invite(text);
}
