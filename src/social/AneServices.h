// Signing in to the platform's two services: the state of each, which their answers and the operations below
// move on. Whoever wants to follow sets the callbacks.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/GamesService.h"
#include "platform/SocialNetwork.h"

class GeoS;

class AneServices {
public:
    explicit AneServices(GeoS& geo);

    // --- Games service
    enum GSAuthState {
        GS_AUTH_NOT_INITIALIZED,
        GS_AUTH_IN_PROGRESS,
        GS_AUTH_COMPLETED_CONNECTED,      // sGameServiceID is known
        GS_AUTH_COMPLETED_NOT_CONNECTED,  // none here, or the sign-in has failed
        GS_AUTH_SIGNED_OUT,
        GS_AUTH_OUT_IN_PROGRESS,
        GS_AUTH_CONNECTED_WAITING_FOR_ID,
    };
    void GameServicesSignIn();  // the first time without a question to the player, if that is possible
    void GameServicesSignOut();
    std::string WaitForUserID();  // asks for the id once more; "" while there is none

    int GetGSAuthState() const { return lGameServicesAuthState; }
    std::string GetGSAuthStateString() const;
    std::string sGameServiceID;

    // --- Social network
    enum FBAuthState {
        FB_AUTH_NOT_INITIALIZED,
        FB_AUTH_IN_PROGRESS,  // also for good, where there is none
        FB_AUTH_COMPLETED_CONNECTED,
        FB_AUTH_COMPLETED_NOT_CONNECTED,
        FB_AUTH_SIGNED_OUT,
        FB_AUTH_OUT_IN_PROGRESS,
    };
    enum FBUpdateCode {
        FB_SESSION_INFO = 6,      // the player's own profile is in the PlayerState
        FB_FRIEND_DATA,           // a friend is in FBFriend
        FB_FRIEND_DATA_COMPLETE,  // that was the last one
    };
    void FBSignIn();
    void FBSignOut();
    void FBGetFriends();  // once in a run
    void FBInvite(const std::string& text);

    int GetFBState() const { return lFBState; }
    SocialNetwork::Person FBFriend;

    std::function<void(int state)> pStateChangeCallback, pFBStateChangeCallback;
    std::function<void(int code)> pFBUpdateCallback;

    std::weak_ptr<const void> Life() const { return life; }  // for Bind

private:
    void SetGSAuthState(GSAuthState state);
    void InitGameServices();
    void OnGamesReady();
    void OnGamesSignIn();
    void LeaveGameServices();
    void OnGamesSignOut();
    void TakePlayer();

    void SetFBState(FBAuthState state);
    void InitFacebookApi();
    void OpenFBSession();
    void OnFBSession(SocialNetwork::Session event, std::string reason);
    void OnFBFriends(bool ok, std::vector<SocialNetwork::Person> friends);

    GeoS& geo;
    GamesService& games;
    SocialNetwork& social;

    GSAuthState lGameServicesAuthState = GS_AUTH_NOT_INITIALIZED;
    FBAuthState lFBState = FB_AUTH_NOT_INITIALIZED;
    bool bGameServicesAvailable = false, bFBAvailable = false;
    bool bSilentSignIn = false;  // the one under way
    bool bFBGetFriends = false;  // has been asked for
    // What the player wanted last. It can change while an answer is awaited, and counts then.
    bool bWantGameServices = false, bWantFB = false;

    std::shared_ptr<const void> life = std::make_shared<char>();
};
