// Who the player is to the game server: what the reply to a login has told, and what opens the parameters of
// every later request.
#pragma once

#include "server/PHPRequestStack.h"

class ServerReply;

struct ServerLogin {
    // The arguments of the word "login", up to "newuser". False, and the end of the reading, at the first one
    // that isn't what it should be; those before it count.
    bool Read(ServerReply& reply);

    // A request in the player's name: uid, key and net, then the parameters of its own.
    PHPRequest Call(const std::string& script, PHPRequest::Params params = {}) const;

    std::string sDBUID;  // the player on the game server, "" before the first login
    std::string sDBKey;  // never logged
    int lNet = 0;        // net code
    bool bNewUser = false;
};
