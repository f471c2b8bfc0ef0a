// What the stand-in server answers to the client that keeps the player's state on the device.
#include <algorithm>
#include <sstream>
#include <utility>

#include "platform/Codec.h"
#include "server/M3UserData.h"
#include "server/PHPRequestStack.h"
#include "server/StandInServer.h"

namespace {

using Server = StandInServer;
using Request = StandInServer::Request;

// --- Signing in and synchronisation

std::string LogIn(Server& server, const Request& request) {
    const std::string id = request.Get("id");
    if (id.empty() || request.Get("key") != Server::KeyOf(id)) return "error key";
    const Server::Player& player = server.GetPlayer(id);
    return "login id " + player.uid + " key " + player.key + " net " + request.Get("net") + " newuser " +
           (player.lSyncTime ? "0" : "1") + " netid " + Server::Quote(id) + " synctime " +
           std::to_string(player.lSyncTime);
}

std::string SyncKey() {
    std::string key = Server::kKeyWords;
    std::erase(key, ' ');
    return key;
}

bool IsKey(const std::string& collumn) {
    return collumn == "UID" || collumn == "OWNER" || collumn == "ID";
}

// ":TABLE:Users:(:UID:1:COINS:1500:):;" into the tables that are there.
bool Merge(VudaDB& copy, const std::string& dump) {
    std::istringstream data(dump);
    const auto next = [&] {
        std::string token;
        std::getline(data, token, ':');
        return token;
    };
    if (!next().empty()) return false;
    while (next() == "TABLE") {
        const std::string table = next();
        std::string token;
        while ((token = next()) == "(") {
            std::string key, id;
            for (std::string collumn; (collumn = next()) != ")";) {
                if (!data) return false;
                std::string value = next();
                if (value == " ") value.clear();
                if (key.empty() && IsKey(collumn)) key = collumn, id = value;
                if (copy.UpdateS(table, key, id, collumn, value, true) != NANODB_OK) return false;
            }
        }
        if (token != ";") return false;
    }
    return true;
}

std::string Sync(Server& server, const Request& request) {
    Server::Player& player = *request.player;
    const std::string digest = request.body.substr(0, 32), dump = request.body.substr(digest.size());
    if (digest != Md5(Md5(player.uid) + dump + SyncKey())) return "error digest";
    VudaDB merged = player.copy;
    if (!Merge(merged, dump)) return "error dump";
    player.copy = std::move(merged);
    player.lSyncTime = server.NextSyncTime();
    return "msync " + std::to_string(player.lSyncTime);
}

std::string GetCopy(Server&, const Request& request) {
    Server::Player& player = *request.player;
    if (!player.lSyncTime) return "error no_copy";
    const std::string dump = player.copy.Dump();
    return "sync_data " + dump.substr(0, dump.find("TABLE 'SystemData'"));  // the last one, always empty
}

std::string GetFigures(Server&, const Request& request) {
    Server::Player& player = *request.player;
    std::string reply = "msync_server_state_info " + std::to_string(player.lSyncTime);
    for (const char* collumn : {"LEVEL", "PREM", "COINS"})
        reply += " " + std::to_string(player.copy.GetInt("Users", "UID", "1", collumn));
    return reply;
}

// --- Versions, updates, commands

std::string GetVersion(Server& server, const Request&) {
    return "app_version " + std::to_string(server.lAppVersion);
}

std::string GetUpdate(Server& server, const Request&) {
    return server.sVersionUpdate;
}

std::string GetCommands(Server& server, const Request& request) {
    std::string reply;
    for (const std::string& command : std::exchange(server.GetPlayer(request.Get("netid")).commands, {}))
        reply += "mcom " + command + " ";
    return reply;
}

// --- Leaderboard

std::string GetLeaderboard(Server& server, const Request&) {
    std::string reply = "leaderboard 0";
    for (const auto& entry : server.leaderboard)
        reply += " lbuser " + entry.linkid + " " + entry.level + " " + entry.achiev + " " + entry.icon + " " +
                 Server::Quote(entry.name) + " -";
    return reply + " leaderboard_end";
}

// The same request for a new entry may come twice: a reply may have been lost.
std::string Link(Server& server, const Request& request) {
    auto& list = server.leaderboard;
    const bool bNew = request.Get("linkid") == "0";
    auto entry = bNew ? std::ranges::find(list, request.Get("rqc"), &Server::LeaderboardEntry::code)
                      : std::ranges::find(list, request.Get("linkid"), &Server::LeaderboardEntry::linkid);
    if (bNew && entry == list.end())
        entry = list.insert(entry, {std::to_string(500 + list.size()), GenerateRandomString(),
                                    request.Get("rqc"), "", "", "", ""});
    else if (!bNew && (entry == list.end() || entry->token != request.Get("at")))
        return "link_auth_reset";
    entry->name = request.Get("runame");
    entry->icon = request.Get("icc");
    entry->level = request.Get("lvl");
    entry->achiev = request.Get("ach");
    return bNew ? "link_auth " + entry->linkid + " " + entry->token : "leaderboard_changed";
}

// --- Friends

std::string Register(Server& server, const Request& request) {
    const std::string id = request.Get("id");
    if (id.empty() || request.Get("key") != Server::KeyOf(id)) return "fbm_uid_error";
    return "fbm_uid " + server.GetPlayer(id).uid;
}

std::string UpdateLevel(Server&, const Request& request) {
    request.player->level = std::atoi(request.Get("lv").c_str());
    return "";
}

std::string AskForLife(Server& server, const Request& request) {
    const std::string fid = request.Get("fid");
    const bool bNetID = request.Get("nid") == "1";
    const Server::Player* asked = bNetID ? &server.GetPlayer(fid) : server.FindPlayer(fid);
    if (!asked) return "error no_friend";
    const std::string known = bNetID ? "fbm_user_ntu " + fid + " " + asked->uid + " " : "";
    auto& requests = request.player->requests;
    const auto open = requests.find(asked->uid);
    if (open != requests.end() && open->second != M3UserData::REQUEST_STATUS_TAKEN)
        return known + "request_exist " + asked->uid + " " + std::to_string(open->second);
    requests[asked->uid] = M3UserData::REQUEST_STATUS_SENT;
    return known + "request_created " + asked->uid + " 0";
}

// Moves a request on, if it stands where it should.
bool Move(Server::Player* who, const std::string& asked, int from) {
    if (!who || !who->requests.contains(asked) || who->requests[asked] != from) return false;
    who->requests[asked]++;
    return true;
}

std::string TakeLife(Server&, const Request& request) {
    const std::string fid = request.Get("fid");
    if (!Move(request.player, fid, M3UserData::REQUEST_STATUS_COMPLETED)) return "error no_life";
    return "my_request_status " + fid + " 2";
}

std::string SendLife(Server& server, const Request& request) {
    const std::string fid = request.Get("fid");
    if (!Move(server.FindPlayer(fid), request.player->uid, M3UserData::REQUEST_STATUS_SENT))
        return "error no_request";
    return "friend_request_status " + fid + " 1";
}

std::string GetMyRequests(Server&, const Request& request) {
    std::string reply = "my_requests_list " + std::to_string(request.player->requests.size());
    for (const auto& [uid, status] : request.player->requests)
        reply += " " + uid + " " + std::to_string(status);
    return reply;
}

std::string GetFriendsRequests(Server& server, const Request& request) {
    std::string list;
    int count = 0;
    for (const Server::Player& player : server.Players()) {
        const auto found = player.requests.find(request.player->uid);
        if (found == player.requests.end()) continue;
        list += " " + player.uid + " " + std::to_string(found->second);
        count++;
    }
    return "friends_requests_list " + std::to_string(count) + list;
}

std::string GetFriendsData(Server& server, const Request& request) {
    std::string list;
    int count = 0;
    std::istringstream ids(request.Get("data"));
    for (std::string netid; std::getline(ids, netid, ',');)
        for (const Server::Player& player : server.Players())
            if (player.netid == netid) {
                list += " " + player.uid + " " + netid + " " + std::to_string(player.level);
                count++;
            }
    return "friends_data " + std::to_string(count) + list;
}

const StandInServer::Scripts kScripts({
    {"k7_mreg", Server::ANYBODY, LogIn},
    {"k7_msync", Server::PLAYERS, Sync},
    {"k7_msync_get", Server::PLAYERS, GetCopy},
    {"k7_msync_info", Server::PLAYERS, GetFigures},
    {"k7_version", Server::ANYBODY, GetVersion},
    {"k7_version_update", Server::ANYBODY, GetUpdate},
    {"k7_mcom", Server::ANYBODY, GetCommands},
    {"k7_mleaderboard_get", Server::GUESTS, GetLeaderboard},
    {"k7_mlink", Server::GUESTS, Link},
    {"k7_fbm_reg", Server::ANYBODY, Register},
    {"k7_fbm_update", Server::FRIENDS, UpdateLevel},
    {"k7_fbm_liverequest", Server::FRIENDS, AskForLife},
    {"k7_fbm_getlive", Server::FRIENDS, TakeLife},
    {"k7_fbm_sendlive", Server::FRIENDS, SendLife},
    {"k7_fbm_getfriendsrequests", Server::FRIENDS, GetFriendsRequests},
    {"k7_fbm_getmyrequests", Server::FRIENDS, GetMyRequests},
    {"k7_fbm_getfriendsdata", Server::FRIENDS, GetFriendsData},
});

}  // namespace
