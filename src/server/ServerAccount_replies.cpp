// What the server's replies do: a table of words, the commands to an account, and
// updates of the item database.
#include <algorithm>
#include <charconv>

#include "platform/Codec.h"
#include "platform/Log.h"
#include "server/ServerAccount.h"
#include "server/ServerReply.h"
#include "server/SocialWords.h"

namespace {

// "k7db_update_7_hash_0123456789abcdef0123456789abcdef.xml"
struct UpdateName {
    int index = 0;
    std::string digest;
};

constexpr std::string_view kUpdate = "k7db_update_", kHash = "_hash_", kEnding = ".xml";

// Nothing for any other name: it becomes part of an address.
std::optional<UpdateName> ReadUpdateName(std::string_view name) {
    UpdateName update;
    if (!name.starts_with(kUpdate)) return std::nullopt;
    name.remove_prefix(kUpdate.size());
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), update.index);
    if (error != std::errc() || update.index < 0 || !std::isdigit(uint8_t(name[0]))) return std::nullopt;
    name.remove_prefix(size_t(end - name.data()));
    if (name.size() != kHash.size() + 32 + kEnding.size() || !name.starts_with(kHash) ||
        !name.ends_with(kEnding))
        return std::nullopt;
    update.digest = name.substr(kHash.size(), 32);
    if (update.digest.find_first_not_of("0123456789abcdef") != std::string::npos) return std::nullopt;
    return update;
}

// A saved table inside a reply: its texts are no words.
void SkipTable(ServerReply& reply) {
    while (!reply.tokens.IsEOF()) {
        const bool bText = reply.tokens.IsNextQuoted();
        if (reply.tokens.GetToken() == ";" && !bText) return;
    }
}

}  // namespace

void ServerAccount::ProcessDataFromServer(const Bytes* answer, const std::string& script) {
    const bool bWasError = geo.bServerSyncError;
    if (script.starts_with("k7_msync")) geo.bServerSyncError = true;  // unless the answer shows otherwise
    Uploaded = {};
    if (script == "k7_msync.php") {
        Uploaded = Uploads.front();
        Uploads.pop_front();
    }
    if (answer && script.find(kUpdate) != std::string::npos)
        InstallUpdate(*answer, script);
    else if (answer)
        ReadWords(*answer);
    if (script == "k7_msync_get.php") bCopyRequested = false;
    if (script == "k7_mlink.php" && !answer) bEntryWaits = true;
    if (geo.bServerSyncError != bWasError) host.Update();
}

void ServerAccount::ReadWords(const Bytes& answer) {
    static constexpr struct {
        std::string_view word;
        void (ServerAccount::*act)(ServerReply&);
    } kWords[] = {
        {"error", &ServerAccount::OnError},
        {"login", &ServerAccount::OnLogin},
        {"authkey", &ServerAccount::OnAuthKey},
        {"msync_gsid_update", &ServerAccount::OnNewNetID},
        {"msync_server_state_info", &ServerAccount::OnServerFigures},
        {"msync", &ServerAccount::OnUploaded},
        {"mcom", &ServerAccount::OnMCommand},
        {"app_version", &ServerAccount::OnAppVersion},
        {"db_update_file", &ServerAccount::OnUpdateOffered},
        {"version_update_clear", &ServerAccount::OnUpdateWithdrawn},
        {"fbm_uid", &ServerAccount::OnFBMID},
        {"fbm_user_ntu", &ServerAccount::OnFriendID},
        {"my_request_status", &ServerAccount::OnMyRequest},
        {"friend_request_status", &ServerAccount::OnFriendRequest},
        {"link_auth", &ServerAccount::OnLink},
        {"link_auth_reset", &ServerAccount::OnLinkReset},
    };
    // The whole state of the player comes as a saved game, which takes the rest of the reply.
    constexpr std::string_view kState = "sync_data";
    const std::string_view text(reinterpret_cast<const char*>(answer.data()), answer.size());
    if (text.starts_with(kState)) OnServerCopy(text.substr(std::min(kState.size() + 1, text.size())));

    ServerReply reply(answer);
    while (reply.Next()) {
        if (reply.sWord == "TABLE") {
            SkipTable(reply);
            continue;
        }
        if (const auto* row = FindWord(kWords, reply.sWord))
            (this->*row->act)(reply);
        else
            ReadSocialWord(reply, *this, host);
    }
}

void ServerAccount::OnError(ServerReply& reply) {
    reply.Error();  // a question to the player stays open
}

void ServerAccount::KeepText(ServerReply& reply, std::string& field, const char* row) {
    const std::string text = reply.Text();
    if (reply.IsCut()) return;
    field = text;
    SetSystem(row, text);
    SaveDB();
}

void ServerAccount::OnAuthKey(ServerReply& reply) {
    KeepText(reply, sDBAuth, "DBAUTHKEY");
}

void ServerAccount::OnNewNetID(ServerReply& reply) {
    KeepText(reply, sDBNETID, "DBNETID");
}

// --- Commands to the account: "mcom set coins 5", "mcom add bonus 4 1"

void ServerAccount::GetMCommands() {
    if (geo.bGameServices)
        requests.PHPCall({"k7_mcom.php", {{"net", std::to_string(login.lNet)}, {"netid", sNetID}}});
}

void ServerAccount::OnMCommand(ServerReply& reply) {
    ProcessMCommand(reply);
    host.Update();
}

// The greatest value counts for what the command brings, not for what the player has afterwards.
void ServerAccount::ProcessMCommand(ServerReply& reply) {
    static constexpr struct {
        std::string_view word;
        int max;
        Counter counter;
    } kCommands[] = {
        {"prem", 10'000, &PlayerState::lPremNum},
        {"coins", 1'000'000, &PlayerState::lCoinsNum},
        {"level", 20'000, &PlayerState::lCurrentLevel},
        {"utanks", 100, &PlayerState::lUnlockedAquariumIndex},
        {"ulive", 86'400, &PlayerState::lUnlimLivesTimeSeconds},
        {"bonus", 100, nullptr},
    };
    const std::string how = reply.Text();
    if (how != "add" && how != "set") return;
    const bool bAdd = how == "add";
    const std::string name = reply.Text();
    const auto* command = FindWord(kCommands, name);
    if (!command) return;
    const int tanks = int(items.DBAquariumsList.size());
    if (name == "utanks" && tanks == 0) return;
    const int code = name == "bonus" ? reply.Number() : 0;
    if (code < 0 || code >= M3_BONUSES_NUM) return;
    const int value = reply.Number();
    if (reply.IsCut() || value < 0 || value > command->max) return;

    if (name == "bonus") {
        AddBonus(code, bAdd ? value : value - geo.BonusNum[code]);
    } else {
        int64_t result = bAdd ? int64_t(geo.*command->counter) + value : value;
        if (name == "level") result = std::clamp<int64_t>(result, 1, geo.lMaxGameLevel + 1);
        if (name == "utanks") result = std::clamp<int64_t>(result, 0, tanks - 1);
        if (name == "ulive")
            SetUnlimLivesTime(result);
        else
            Set(command->counter, result);
    }
    SaveDB();
}

// --- Versions of the game and updates of the item database

void ServerAccount::GetAppVersion() {
    requests.PHPCall({"k7_version.php", {{"net", std::to_string(login.lNet)}}});
}

void ServerAccount::OnAppVersion(ServerReply& reply) {
    const int version = reply.Number();
    if (reply.IsCut()) return;
    if (geo.lServerAppVersion != version) {
        geo.lServerAppVersion = version;
        host.Update();
    }
    if (geo.lAppVersion < version)
        host.MessageBox2B(true, host.GetString("sid_new_version"), host.GetString("sid_load"),
                          "open_app_page", host.GetString("sid_not_now"), "close");
}

void ServerAccount::GetAppUpdate() {
    requests.PHPCall({"k7_version_update.php",
                      {{"net", std::to_string(login.lNet)}, {"ver", std::to_string(geo.lAppVersion)}}});
}

void ServerAccount::OnUpdateOffered(ServerReply& reply) {
    const int version = reply.Number(), index = reply.Number();
    const std::string file = reply.Text();
    if (reply.IsCut() || version != geo.lAppVersion || index <= GetSystemParamI("DB_UPDATE_INDEX")) return;
    if (ReadUpdateName(file)) requests.PHPCall({"updates/" + file});
}

void ServerAccount::OnUpdateWithdrawn(ServerReply&) {
    SetSystemParamI("DB_UPDATE_INDEX", 0);
    geo.lAppUpdateIndex = 0;
}

// It lasts until the game ends: the next start begins with the item database that came with the game.
void ServerAccount::InstallUpdate(const Bytes& file, const std::string& script) {
    const auto update = ReadUpdateName(script.substr(script.rfind('/') + 1));
    if (!update || Md5(file) != update->digest) return Trace("hash error: " + script);
    storage.SaveFile(file, "k7db_update.xml", true);
    SetSystemParamI("DB_UPDATE_INDEX", update->index);
    SaveDB();
    geo.lAppUpdateIndex = update->index;
    items.DBUpdate(file, geo);
    host.Update();
}
