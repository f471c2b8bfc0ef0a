// One player on several devices: which of two states goes on.
//
// Before each upload the device asks for the figures of the server's copy. If it is the
// one that this state has grown from, what the player has done since is uploaded. Else
// another device has played on, and between two levels one of the states gives way:
// - this one, if nothing was done here since, or no level was won on a new device;
// - the copy, if it is this device's own, and only the confirmation got lost;
// - else the one with the lower level. Between equal levels the player decides.
//
// A look at the copy counts for a short time. An upload that was held up by a sleep of the
// game is not sent any more: it would write over what was done meanwhile.
#include <set>

#include "base/Numbers.h"
#include "platform/Codec.h"
#include "platform/Log.h"
#include "server/PlayerTables.h"
#include "server/ServerAccount.h"
#include "server/ServerReply.h"

namespace {

constexpr int64_t kPatience = 30;  // seconds; no request takes longer, unless the game sleeps
constexpr int kLevelMax = 20'000;  // more than there will ever be

uint32_t ToTime(const std::string& text) {
    const double value = ToNumber(text);
    return value >= 0 && value <= UINT32_MAX ? uint32_t(value) : 0;  // also for a text that is no number
}

}  // namespace

// --- Logging in

std::string ServerAccount::KeyOf(const std::string& id) const {
    return Md5(Md5(id) + "_" + settings.APP_SECRET_SIGN);
}

void ServerAccount::OnNetID(const std::string& netid) {
    if (netid != sDBNETID) bLogged = false;  // nothing of one player may go to another one's account
    sNetID = netid;
    Login(netid, KeyOf(netid), lNetCode);
}

void ServerAccount::Login(const std::string& id, const std::string& key, int net) {
    if (!geo.bGameServices) return;
    lAsked = Now();
    geo.bServerSyncError = true;  // until the server has answered
    host.Update();
    requests.PHPCall(
        {"k7_mreg.php",
         {{"id", id}, {"key", key}, {"net", std::to_string(net)}, {"fl", bNoSaveFile ? "1" : "0"}}});
}

void ServerAccount::OnLogin(ServerReply& reply) {
    if (!login.Read(reply) || !reply.Expect("netid")) return;
    sDBNETID = reply.Text();
    if (!reply.Expect("synctime")) return;
    server_sync_time = reply.Text();
    if (reply.IsCut()) return;
    bLogged = true;
    lLooked = std::exchange(lAsked, 0);
    bServerSyncConflict = false;
    host.ServerSyncConflictMessage(false);
    if (login.bNewUser) {
        SetSystemParamI("SERVER_DATA", 1);
        SetSystem("DBNETID", sDBNETID);
    }
    // The time of another account's copy means nothing here.
    sLocalServerSyncTime = System("DBUID") == login.sDBUID ? System("SERVER_SYNCTIME") : "0";
    if (server_sync_time == "0") {
        bReplaceCopy = true;
        Upload();
    } else {
        MSyncGetInfo();
    }
    bEntryWaits = true;
    GetAppVersion();
}

// --- Upload

void ServerAccount::MSync(bool bFullSync) {
    if (!IsSignedIn() || !settings.KeyWords) {
        geo.bServerSyncError = true;
        if (!bLogged && lAsked && IsOver(lAsked)) Login(sNetID, KeyOf(sNetID), lNetCode);
        return;
    }
    if (bServerSyncConflict) return;
    if (bFullSync) ReplaceCopy();
    MSyncGetInfo();
}

// This state wins over the copy that the server last told of.
void ServerAccount::ReplaceCopy() {
    sLocalServerSyncTime = server_sync_time;
    bReplaceCopy = true;
}

// What has changed, or everything
void ServerAccount::Upload() {
    geo.bServerSyncError = !settings.KeyWords;
    if (geo.bServerSyncError) return;
    if (!bReplaceCopy && !HasPlayed()) return;  // time alone is no news
    if (bReplaceCopy)  // the server merges: it must hear of each tank that is empty here
        for (size_t tank = 0; tank < items.DBAquariumsList.size(); tank++) VerifyTankRecord(int(tank));
    const std::string dump = nanodb.DumpSyncData(bReplaceCopy);
    lSent = nanodb.lWrites;
    SetSystem("SERVER_SENT", Digest(nanodb));  // until the confirmation comes
    SaveDB();                                  // the server never knows more than this device
    PHPRequest request = login.Call("k7_msync.php");
    request.sPostData =
        Md5(Md5(login.sDBUID) + dump + DataSaveMobile::Hexadecimal(*settings.KeyWords)) + dump;
    request.wanted = [this, looked = lLooked] { return !IsOver(looked); };
    if (requests.PHPCall(request)) Uploads.push_back(lSent);
}

// "msync", the time of the copy that the server has now, and further words; one
// of them may refuse the upload.
void ServerAccount::OnUploaded(ServerReply& reply) {
    const std::string time = reply.Text();
    if (reply.IsCut()) return;
    geo.bServerSyncError = false;
    SetSyncTime(time);
    while (reply.Next())
        if (reply.sWord == "error") return reply.End();
    bReplaceCopy = false;
    SetSystem("DBUID", login.sDBUID);
    nanodb.ClearTable("ItemStats");
    nanodb.ClearUpdateFlags(lUploaded);
    SaveDB();
    if (bEntryWaits) MLink();
}

// This state and the server's copy are the same as of then.
void ServerAccount::SetSyncTime(const std::string& time) {
    sLocalServerSyncTime = time;
    SetSystem("SERVER_SYNCTIME", time);
    SetSystem("SERVER_SENT", "");
}

// --- Two states

bool ServerAccount::IsOver(int64_t time) const {
    return std::abs(Now() - time) >= kPatience;
}

void ServerAccount::MSyncGetInfo() {
    if (!IsSignedIn() || bCopyRequested || (lAsked && !IsOver(lAsked))) return;
    lAsked = Now();
    requests.PHPCall(login.Call("k7_msync_info.php"));
}

void ServerAccount::OnServerFigures(ServerReply& reply) {
    Figures copy;
    for (uint32_t* figure : {&copy.time, &copy.level, &copy.prem, &copy.coins})
        *figure = uint32_t(reply.Number());
    if (reply.IsCut() || !IsSignedIn()) return;
    server_sync_time = std::to_string(copy.time);
    bCopyTimeKnown = true;
    if (!lAsked || bCopyRequested) return;  // only the time was wanted
    lLooked = std::exchange(lAsked, 0);
    if (IsOver(lLooked)) return MSyncGetInfo();
    if (copy.time <= ToTime(sLocalServerSyncTime)) return Upload();
    bLookAgain = !pBetweenLevels();  // nothing changes while one is played
    if (!bLookAgain) Settle(copy);
}

void ServerAccount::Settle(const Figures& copy) {
    const std::string account = System("DBUID");  // with which this device has synchronised
    const bool bNewPlayer = bNoSaveFile && account.empty() && geo.lCurrentLevel <= 1;
    if (bNewPlayer || !HasPlayed()) return MSyncLoad();
    if (account.empty() || account == login.sDBUID) {  // levels of two players can't be compared
        const int level = int(copy.level);
        if (level > geo.lCurrentLevel) return MSyncLoad();
        if (level < geo.lCurrentLevel) {
            ReplaceCopy();
            return Upload();
        }
        if (!System("SERVER_SENT").empty()) {
            MSyncLoad();
            bCompareCopy = true;
            return;
        }
    }
    bServerSyncConflict = geo.bServerSyncError = true;
    host.ServerSyncConflictMessage(true, copy.time, copy.level, copy.prem, copy.coins);
}

// Since that write. What was moved a moment ago counts, too.
bool ServerAccount::HasPlayed(int64_t write) {
    SaveDecor();
    return nanodb.IsUpdated(write, PlayerTables::kNotPlayed);
}

// --- Taking the server's copy over

void ServerAccount::MSyncLoad() {
    if (!IsSignedIn()) return;
    bCompareCopy = bCopyTimeKnown = false;
    lAsked = 0;
    lDecided = nanodb.lWrites;
    requests.PHPCall(login.Call("k7_msync_info.php"));  // tells the time of what comes next
    bCopyRequested = requests.PHPCall(login.Call("k7_msync_get.php"));
}

void ServerAccount::OnServerCopy(std::string_view dump) {
    std::optional<VudaDB> copy = ReadCopy(std::string(dump));
    if (!copy) return Trace("The server's copy can't be read.");
    if (bCompareCopy && bCopyTimeKnown) return CompareCopy(*copy);
    bLookAgain = !bCopyTimeKnown || !pBetweenLevels() || HasPlayed(lDecided);  // it comes too late
    if (!bLookAgain) TakeServerCopy(*copy);
}

// The confirmation of an upload got lost. Is this what was sent, or has another device been there?
void ServerAccount::CompareCopy(VudaDB& copy) {
    if (Digest(copy) == System("SERVER_SENT")) {
        SetSystem("DBUID", login.sDBUID);
        SetSyncTime(server_sync_time);
    }
    SetSystem("SERVER_SENT", "");
    bLookAgain = true;
}

// Of all that the server knows, in whatever order it keeps it
std::string ServerAccount::Digest(VudaDB& state) {
    std::set<std::string> rows;
    for (const char* name : PlayerTables::kCopied)
        for (const VudaDBRecord& record : state.FindTable(name)->Records) {
            std::string row = name;
            for (const std::string& value : record.Values) row += "|" + value;
            rows.insert(row);
        }
    std::string text;
    for (const std::string& row : rows) text += row + "\n";
    return Md5(text);
}

// The copy, if it is whole. A table that is missing would empty a part of the aquarium.
std::optional<VudaDB> ServerAccount::ReadCopy(const std::string& dump) {
    VudaDB tables;
    tables.Upload(dump);
    for (const char* name : PlayerTables::kCopied)
        if (!tables.FindTable(name)) return std::nullopt;
    std::optional<VudaDB> copy = ReadPlayer(dump);
    if (!copy) return std::nullopt;
    for (const StoredCounter& stored : kCounters) {
        const bool bLevel = stored.counter == &PlayerState::lCurrentLevel;
        const std::string text = copy->GetText("Users", "UID", "1", stored.collumn);
        const bool bDigits = !text.empty() && text.find_first_not_of("0123456789") == std::string::npos;
        const double number = ToNumber(text);
        if (!bDigits || number < bLevel || number > (bLevel ? kLevelMax : INT32_MAX)) return std::nullopt;
    }
    return copy;
}

void ServerAccount::TakeServerCopy(VudaDB& copy) {
    KeepSystemData(copy);
    copy.ClearUpdateFlags();
    copy.lWrites = nanodb.lWrites;  // lDecided and lSent are numbers of this count
    nanodb = std::move(copy);
    bReplaceCopy = false;
    SetSyncTime(server_sync_time);
    SetSystemParamI("SERVER_DATA", 1);
    SetSystem("DBUID", login.sDBUID);
    SetSystem("DBNETID", sDBNETID);
    SetSystem("DBAUTHKEY", sDBAuth);
    SetSystemParamI("FB_CONNECT", geo.bNeedFBConnect);
    SetSystemParamI("GS_CONNECT", geo.bNeedGSConnect);
    SetSystemParamI("BONUS5_INIT", 1);
    SetSystemParamI("GIFT_WAITS", 0);
    geo.bServerSyncError = false;
    SaveDB();
    SetGameStateFromDB();
    host.Update();
}

// What belongs to this device and is never uploaded: language, name, portrait. The entry on the leaderboard
// belongs to the account.
void ServerAccount::KeepSystemData(VudaDB& copy) {
    const std::string lastAccount = System("DBUID");
    if (!lastAccount.empty() && lastAccount != login.sDBUID) SetLink("", "");
    for (const VudaDBRecord& row : nanodb.FindTable("SystemData")->Records)
        if (!copy.GetString("SystemData", "ID", row.Values[0], "ID"))
            copy.Insert("SystemData", {"ID", "VALUE"}, row.Values);
}
