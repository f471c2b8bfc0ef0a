// The words of a reply that tell of other players: leaderboard, friends, requests for lives. They mean the
// same to every server client.
#pragma once

#include <string>

#include "server/M3UserData.h"

class IServer;
class ServerHost;
class ServerReply;

// Acts on the reply's word. False for one that is not among them; its arguments are still there.
bool ReadSocialWord(ServerReply& reply, IServer& client, ServerHost& host);

// How a request for a life has moved on. `uid` is "" when no friend has the id that the reply tells.
struct RequestStep {
    std::string uid;
    int before = M3UserData::REQUEST_STATUS_DEFAULT;
    int now = M3UserData::REQUEST_STATUS_DEFAULT;
};
// Takes a friend and a status from the reply and stores it with that friend: `request` is
// lMyRequestStatus or lFriendRequestStatus.
RequestStep ReadRequestStep(ServerReply& reply, ServerHost& host, int M3UserData::*request);
