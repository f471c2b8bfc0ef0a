// A game server for tests, and for playing against it. It keeps players, checks signatures and keys, and
// answers each script by a row of a table. A source beside this one brings its own rows:
//
//     const StandInServer::Scripts kMyScripts({{"k7_version", StandInServer::ANYBODY, AnswerVersion}});
//
// It listens on this machine only. Everything that it knows is gone when it ends.
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "platform/HttpPeer.h"
#include "server/ServerSettings.h"
#include "server/VudaDB.h"

class ScriptPlayer;

class StandInServer {
public:
    explicit StandInServer(int port = 0);  // 0: any that is free

    std::string Address() const { return peer.Address(); }
    ServerSettings Settings() const;   // what a game needs to reach it
    std::string SettingsFile() const;  // the same as the text of "coralvina.settings"
    static constexpr char kSecret[] = "0123456789abcdef0123456789abcdef0123456";
    static constexpr char kTestKey[] = "open-sesame";  // of the development build
    static constexpr char kKeyWords[] = "1f 2e3d 4c5b6a 79880716";

    // --- How it answers, by script; "" for all. Any other answers as it should ---
    enum Mood {
        FRIENDLY,
        LATE,      // by a fifth of a second
        REFUSES,   // "error" and nothing more
        HALF,      // the connection breaks in the middle of each reply
        NONSENSE,  // letters that mean nothing
        SILENT,    // takes the request, and that is all
        BROKEN,    // status 500
    };
    void SetMood(Mood mood, const std::string& script = "");

    // --- Players ---
    struct Player {
        std::string uid, key;                 // as issued
        std::string netid;                    // of the games service or the social network
        VudaDB copy;                          // the store client's state, as last uploaded
        uint32_t lSyncTime = 0;               // 0: nothing uploaded
        int level = 1;                        // as friends see it
        std::map<std::string, int> requests;  // for a life, by the uid of who was asked: M3UserData's states
        std::vector<std::string> commands;    // "set coins 5": handed out once
        std::shared_ptr<ScriptPlayer> scripts;  // the state of one whose economy is the server's
    };
    Player& GetPlayer(const std::string& netid);  // a new one, if nobody has that id
    Player* FindPlayer(const std::string& uid);
    void Forget(const std::string& netid);
    const std::deque<Player>& Players() const { return players; }
    uint32_t NextSyncTime() { return ++lTime; }

    struct LeaderboardEntry {
        std::string linkid, token, code;  // code: of the request that has made it
        std::string name, icon, level, achiev;
    };
    std::vector<LeaderboardEntry> leaderboard;

    // --- Versions and updates of the item database ---
    int lAppVersion = 128;
    std::string sVersionUpdate = "version_update_no";  // reply to whoever asks for updates
    std::map<std::string, std::string> updates;        // files by name

    // --- Scripts ---
    struct Request {
        std::string script;                         // "k7_msync"
        std::map<std::string, std::string> params;  // "" for a missing one, by Get
        std::string body;
        Player* player = nullptr;  // whose uid and key the request brings; null in a script for ANYBODY

        std::string Get(const std::string& name) const {
            const auto found = params.find(name);
            return found == params.end() ? "" : found->second;
        }
    };
    enum Access {
        ANYBODY,  // who has signed the request
        GUESTS,   // a player, or somebody without a key
        PLAYERS,  // a player: uid and key
        FRIENDS,  // a player of the social side: id, and the key made of it
    };
    struct Script {
        const char* name;
        Access access;
        std::string (*answer)(StandInServer& server, const Request& request);
    };
    struct Scripts {
        Scripts(std::initializer_list<Script> rows);
    };

    // A text of a reply, in quotes
    static std::string Quote(std::string text);
    // What proves to know the secret: the key of an id
    static std::string KeyOf(const std::string& id);

    // The answer of another script; who may ask has been settled
    std::string AnswerAs(const std::string& script, const Request& request);

    // The whole answer to a request, as it goes over the wire
    std::string Answer(const std::string& http);

    // The scripts that have been asked for, in order
    std::vector<std::string> Asked();

private:
    std::string Reply(const Request& request);
    static bool IsSigned(const Request& request);
    bool Admit(Access access, Request& request);

    static std::map<std::string, Script>& Table();

    std::mutex mutex;  // moods and the list of scripts; the rest belongs to whoever waits for the reply
    std::map<std::string, Mood> moods;
    std::vector<std::string> asked;
    std::deque<Player> players;  // in the order in which they came
    int lLastUID = 0;
    uint32_t lTime = 1'750'000'000;
    HttpPeer peer;  // last: its thread uses the others
};
