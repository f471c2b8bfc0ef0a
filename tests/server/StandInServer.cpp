#include "server/StandInServer.h"

#include <algorithm>
#include <sstream>

#include "platform/Codec.h"
#include "server/PHPRequestStack.h"
#include "server/PlayerTables.h"

namespace {

std::string Decode(const std::string& text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); i++) {
        if (text[i] == '%' && i + 2 < text.size()) {
            plain += char(std::stoi(text.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

// "GET /k7_version.php?net=10&ssign=... HTTP/1.1"
StandInServer::Request Read(const std::string& http) {
    StandInServer::Request request;
    std::istringstream line(http);
    std::string method, target;
    line >> method >> target;
    const size_t query = std::min(target.find('?'), target.size());
    request.script = target.substr(1, query - 1);
    if (request.script.ends_with(".php")) request.script.resize(request.script.size() - 4);
    std::istringstream pairs(target.substr(std::min(query + 1, target.size())));
    for (std::string pair; std::getline(pairs, pair, '&');) {
        const size_t equals = std::min(pair.find('='), pair.size());
        request.params[pair.substr(0, equals)] = Decode(pair.substr(std::min(equals + 1, pair.size())));
    }
    const size_t head = http.find("\r\n\r\n");
    if (head != std::string::npos) request.body = http.substr(head + 4);
    return request;
}

}  // namespace

StandInServer::StandInServer(int port)
    : peer([this](const std::string& http) { return Answer(http); }, port) {}

ServerSettings StandInServer::Settings() const {
    ServerSettings settings;
    settings.sServerName = Address();
    settings.APP_SECRET_SIGN = kSecret;
    settings.KeyWords = DataSaveMobile::ReadKeyWords(kKeyWords);
    return settings;
}

std::string StandInServer::SettingsFile() const {
    return "CORALVINA_SERVER=" + Address() + "\nCORALVINA_SIGN_SECRET=" + kSecret +
           "\nCORALVINA_KEY_WORDS=" + kKeyWords + "\nCORALVINA_TEST_KEY=" + kTestKey + "\n";
}

// --- Scripts

std::map<std::string, StandInServer::Script>& StandInServer::Table() {
    static std::map<std::string, Script> table;
    return table;
}

StandInServer::Scripts::Scripts(std::initializer_list<Script> rows) {
    for (const Script& row : rows) Table().emplace(row.name, row);
}

void StandInServer::SetMood(Mood mood, const std::string& script) {
    std::lock_guard lock(mutex);
    if (script.empty()) moods.clear();
    moods[script] = mood;
}

std::vector<std::string> StandInServer::Asked() {
    std::lock_guard lock(mutex);
    return asked;
}

std::string StandInServer::Answer(const std::string& http) {
    const Request request = Read(http);
    Mood mood;
    {
        std::lock_guard lock(mutex);
        asked.push_back(request.script);
        const auto found = moods.find(request.script);
        mood = found == moods.end() ? moods[""] : found->second;
    }
    switch (mood) {
        case LATE:
            std::this_thread::sleep_for(std::chrono::milliseconds(200));
            break;
        case REFUSES:
            return HttpPeer::Ok("error refused");
        case NONSENSE:
            return HttpPeer::Ok("\x01 ) lorem 'ipsum ; { 7");
        case SILENT:
            return "";
        case BROKEN:
            return "HTTP/1.1 500 Broken\r\nContent-Length: 0\r\n\r\n";
        default:
            break;
    }
    const std::string reply = HttpPeer::Ok(Reply(request));
    return mood == HALF ? reply.substr(0, reply.size() - 5) : reply;
}

std::string StandInServer::Reply(const Request& received) {
    Request request = received;
    if (request.script.starts_with("updates/")) {
        const auto file = updates.find(request.script.substr(8));
        return file == updates.end() ? "error no_file" : file->second;
    }
    const auto script = Table().find(request.script);
    if (script == Table().end()) return "error no_script";
    if (!IsSigned(request)) return "error signature";
    if (!Admit(script->second.access, request)) return "error key";
    return script->second.answer(*this, request);
}

std::string StandInServer::AnswerAs(const std::string& script, const Request& request) {
    return Table().at(script).answer(*this, request);
}

// Over the values in the order of their names; those of players are free.
bool StandInServer::IsSigned(const Request& request) {
    std::string text;
    for (const auto& [name, value] : request.params)
        if (name != "ssign" && name != "runame" && name != "runame2") text += name + "=" + value;
    return request.Get("ssign") == Md5(text + kSecret);
}

bool StandInServer::Admit(Access access, Request& request) {
    if (access == ANYBODY) return true;
    if (access == FRIENDS) {
        request.player = FindPlayer(request.Get("id"));
        return request.player && request.Get("key") == KeyOf(request.Get("id"));
    }
    if (access == GUESTS && request.Get("key").empty()) return true;
    request.player = FindPlayer(request.Get("uid"));
    return request.player && request.Get("key") == request.player->key;
}

std::string StandInServer::KeyOf(const std::string& id) {
    return Md5(Md5(id) + "_" + kSecret);
}

std::string StandInServer::Quote(std::string text) {
    std::erase(text, '"');  // there is no escape
    return '"' + text + '"';
}

// --- Players

StandInServer::Player& StandInServer::GetPlayer(const std::string& netid) {
    const auto found = std::ranges::find(players, netid, &Player::netid);
    if (found != players.end()) return *found;
    Player& player = players.emplace_back();
    player.netid = netid;
    player.uid = std::to_string(1000 + ++lLastUID);
    player.key = GenerateRandomString();
    player.copy = PlayerTables::Empty();
    player.copy.bDontSetUpdateFlags = true;
    return player;
}

StandInServer::Player* StandInServer::FindPlayer(const std::string& uid) {
    const auto found = std::ranges::find(players, uid, &Player::uid);
    return found == players.end() ? nullptr : &*found;
}

void StandInServer::Forget(const std::string& netid) {
    std::erase_if(players, [&](const Player& player) { return player.netid == netid; });
}
