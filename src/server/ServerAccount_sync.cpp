// One player on several devices: the login, the server's copy of the state, and which of two states wins.
//
// A login is followed by one of these:
// - the server has no copy yet: this state is uploaded;
// - this device knows nothing of the account that has signed in: the copy is taken over;
// - another device has played on since this one last synchronised: the higher level wins;
// - else what has changed here is uploaded, and from then on after every change.
#include "base/Numbers.h"
#include "platform/Codec.h"
#include "platform/Log.h"
#include "server/ServerAccount.h"
#include "server/ServerReply.h"

namespace {

uint32_t ToTime(const std::string& text) {
    const double value = ToNumber(text);
    return value >= 0 && value <= UINT32_MAX ? uint32_t(value) : 0;  // also for a text that is no number
}

}  // namespace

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
    bServerSyncConflict = bCopyNeeded = false;
    ServerCopy.reset();
    if (login.bNewUser) {
        SetSystemParamI("SERVER_DATA", 1);
        SetSystem("DBNETID", sDBNETID);
    }

    const std::string lastAccount = System("DBUID");  // with which this device has synchronised
    const bool bCopy = server_sync_time != "0";
    if (!bCopy && !lastAccount.empty()) {
        MSync(true);
    } else if (bNoSaveFile || (!lastAccount.empty() && lastAccount != login.sDBUID)) {
        MSyncLoad();
    } else if (bCopy && ToTime(sLocalServerSyncTime) < ToTime(server_sync_time)) {
        bServerSyncConflict = true;
        MSyncGetInfo();
    } else {
        MSync();
    }
    GetAppVersion();
}

// --- Upload

void ServerAccount::MSync(bool bFullSync) {
    if (!IsSignedIn() || !settings.KeyWords) {
        geo.bServerSyncError = true;
        return;
    }
    if (bServerSyncConflict) return;
    if (bCopyNeeded) return MSyncLoad();  // again, if the last try has failed
    const std::string dump = nanodb.DumpSyncData(bFullSync);
    if (dump.empty()) return;
    PHPRequest request = login.Call("k7_msync.php");
    request.sPostData =
        Md5(Md5(login.sDBUID) + dump + DataSaveMobile::Hexadecimal(*settings.KeyWords)) + dump;
    if (requests.PHPCall(request)) Uploads.push_back(nanodb.lWrites);
}

// "msync", the time of the copy that the server has now, and further words; one
// of them may refuse the upload.
void ServerAccount::OnUploaded(ServerReply& reply) {
    const std::string time = reply.Text();
    if (reply.IsCut()) return;
    geo.bServerSyncError = false;
    SetSystem("SERVER_SYNCTIME", time);
    while (reply.Next())
        if (reply.sWord == "error") return reply.End();
    SetSystem("DBUID", login.sDBUID);
    nanodb.ClearTable("ItemStats");
    nanodb.ClearUpdateFlags(lUploaded);
    SaveDB();
}

// --- Taking the server's copy over

void ServerAccount::MSyncLoad() {
    if (!IsSignedIn()) return;
    bCopyNeeded = true;
    if (!bCopyRequested && !ServerCopy) bCopyRequested = requests.PHPCall(login.Call("k7_msync_get.php"));
}

// Called once the reply has been read, and when there is none. Only where the server has no copy is it made
// of this state; one that exists is never written over unseen: the next MSync asks for it again.
void ServerAccount::OnCopyAnswered() {
    bCopyRequested = false;
    if (!bCopyNeeded || ServerCopy || server_sync_time != "0") return;
    bCopyNeeded = false;
    MSync(true);
}

// Nothing changes in the middle of a level: the copy waits until the player is back.
void ServerAccount::OnServerCopy(std::string_view dump) {
    geo.bServerSyncError = false;
    ServerCopy = ReadPlayer(std::string(dump));
    if (!ServerCopy) return Trace("The server's copy can't be read.");
    if (!geo.bPlayMode) TakeServerCopy();
}

void ServerAccount::TakeServerCopy() {
    KeepSystemData(*ServerCopy);
    nanodb = std::move(*ServerCopy);
    ServerCopy.reset();
    bCopyNeeded = false;
    SetSystemParamI("SERVER_DATA", 1);
    SetSystem("DBUID", login.sDBUID);
    SetSystem("DBNETID", sDBNETID);
    SetSystem("DBAUTHKEY", sDBAuth);
    SetSystem("SERVER_SYNCTIME", server_sync_time);
    SetSystemParamI("FB_CONNECT", geo.bNeedFBConnect);
    SetSystemParamI("GS_CONNECT", geo.bNeedGSConnect);
    SetSystemParamI("BONUS5_INIT", 1);
    SetSystemParamI("GIFT_WAITS", 0);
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

// --- A conflict

void ServerAccount::MSyncGetInfo() {
    if (IsSignedIn()) requests.PHPCall(login.Call("k7_msync_info.php"));
}

// Equal levels leave the conflict as it is: nothing is uploaded until the next login.
void ServerAccount::OnServerFigures(ServerReply& reply) {
    if (!bServerSyncConflict) return;
    reply.Number();  // time
    const int level = reply.Number();
    reply.Number();  // gems
    reply.Number();  // coins
    if (reply.IsCut() || level == geo.lCurrentLevel) return;
    bServerSyncConflict = false;
    if (level > geo.lCurrentLevel)
        MSyncLoad();
    else
        MSync(true);
}
