#include "server/SocialWords.h"

#include <utility>

#include "server/IServer.h"
#include "server/ServerHost.h"
#include "server/ServerReply.h"

namespace {

void ReadLeaderboardUser(ServerReply& reply, ServerHost& host) {
    const std::string uid = reply.Text();
    const int level = reply.Number(), achiev = reply.Number(), icon_code = reply.Number();
    const std::string name = reply.Text();
    const std::string icon = reply.Text();
    if (!reply.IsCut()) host.LeaderboardAddUser(uid, level, achiev, icon_code, name, icon);
}

void ReadFriend(ServerReply& reply, ServerHost& host) {
    const std::string uid = reply.Text(), netid = reply.Text();
    const int level = reply.Number();
    M3UserData* user = reply.IsCut() ? nullptr : host.FindFriendDataByNetID(netid);
    if (!user) return;
    user->uid = uid;
    user->level = level;
    user->bGameDataRecieved = true;
}

// A list begins with the number of its entries. Nobody promises that they are all there.
template <class Read>
void ReadList(ServerReply& reply, ServerHost& host, Read readEntry) {
    for (int left = reply.Number(); left > 0 && !reply.IsCut(); left--) readEntry(reply, host);
    host.UpdateSocial();
}

template <int M3UserData::*request>
void ReadRequest(ServerReply& reply, ServerHost& host) {
    ReadRequestStep(reply, host, request);
}

template <int M3UserData::*request>
void ReadOneRequest(ServerReply& reply, ServerHost& host) {
    ReadRequestStep(reply, host, request);
    host.UpdateSocial();
}

template <int M3UserData::*request>
void ReadRequests(ServerReply& reply, ServerHost& host) {
    ReadList(reply, host, ReadRequest<request>);
}

constexpr struct {
    std::string_view word;
    void (*act)(ServerReply&, ServerHost&);
} kWords[] = {
    {"leaderboard",
     [](ServerReply& reply, ServerHost& host) {
         reply.Text();  // unused
         if (!reply.IsCut()) host.ClearLeaderboard();
     }},
    {"lbuser", ReadLeaderboardUser},
    {"leaderboard_end", [](ServerReply&, ServerHost& host) { host.UpdateLeaderboardList(); }},
    {"friends_data", [](ServerReply& reply, ServerHost& host) { ReadList(reply, host, ReadFriend); }},
    {"request_created", ReadOneRequest<&M3UserData::lMyRequestStatus>},
    {"request_exist", ReadOneRequest<&M3UserData::lMyRequestStatus>},
    {"my_request_status", ReadOneRequest<&M3UserData::lMyRequestStatus>},
    {"friend_request_status", ReadOneRequest<&M3UserData::lFriendRequestStatus>},
    {"my_requests_list", ReadRequests<&M3UserData::lMyRequestStatus>},
    {"friends_requests_list", ReadRequests<&M3UserData::lFriendRequestStatus>},
};

}  // namespace

RequestStep ReadRequestStep(ServerReply& reply, ServerHost& host, int M3UserData::*request) {
    const std::string uid = reply.Text();
    const int status = reply.Number();
    M3UserData* user = reply.IsCut() ? nullptr : host.FindFriendData(uid);
    if (!user) return {};
    return {uid, std::exchange(user->*request, status), status};
}

bool ReadSocialWord(ServerReply& reply, IServer& client, ServerHost& host) {
    if (reply.sWord == "leaderboard_changed") {
        client.bLeaderboardRequest = false;  // the next look at it asks anew
        return true;
    }
    const auto* row = FindWord(kWords, reply.sWord);
    if (row) row->act(reply, host);
    return row != nullptr;
}
