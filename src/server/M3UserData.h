// A friend of the player, and how the requests for a life stand between the two.
#pragma once

#include <optional>
#include <string>

struct M3UserData {
    // Of a request for a life; the server counts them on
    enum RequestStatus : int {
        REQUEST_STATUS_DEFAULT = -1,   // none
        REQUEST_STATUS_SENT = 0,       // asked
        REQUEST_STATUS_COMPLETED = 1,  // the life has been sent
        REQUEST_STATUS_TAKEN = 2,
    };

    std::string uid;    // on the game server; "0" until it knows the friend, "" for one that is never listed
    std::string netid;  // on the social network
    std::string name;
    int level = 1;                    // the next one to play
    std::optional<std::string> icon;  // full address of the picture

    int lMyRequestStatus = REQUEST_STATUS_DEFAULT;      // the player asked this friend
    int lFriendRequestStatus = REQUEST_STATUS_DEFAULT;  // this friend asked the player

    // Each is asked for once
    bool bSocialDataRequestSent = false, bSocialDataRecieved = false;  // name and picture, of the web host
    bool bGameDataRequestSent = false, bGameDataRecieved = false;      // uid and level, of the game server
};
