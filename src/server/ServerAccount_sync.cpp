// One player on several devices: which of two states goes on.
//
// Before each upload the device asks for the time of the server's copy. If it is the one that this state has
// grown from, what the player has done since is uploaded. Else another device has been there. Between two
// levels the copy is fetched, and both are held against the last state that they had in common (Progress.h):
// - one of them has gone on since: it stays, and the other gives way;
// - both have: the player decides, whatever their levels are. An aquarium that gives way here is kept aside.
//
// What they had in common is the last upload or the last copy taken. The confirmation of an upload can get
// lost: then the copy itself tells by the numbers of its uploads whether it has grown from that one.
//
// A look at the copy counts for a short time. An upload that was held up by a sleep of the game is not sent
// any more: it would write over what was done meanwhile.
#include <algorithm>

#include "base/Numbers.h"
#include "platform/Codec.h"
#include "platform/Log.h"
#include "server/PlayerTables.h"
#include "server/PlayerTexts.h"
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
    constexpr int kFirst = 1 << 30, kStep = 1000;
    geo.bServerSyncError = !settings.KeyWords;
    if (geo.bServerSyncError) return;
    if (!bReplaceCopy && Here() == common) return;  // time alone is no news
    if (bReplaceCopy)  // the server merges: it must hear of each tank that is empty here
        for (size_t tank = 0; tank < items.DBAquariumsList.size(); tank++) VerifyTankRecord(int(tank));
    // By chance, so that two devices don't give the same number to different states.
    const int64_t last = User(PlayerTables::kUpload);
    SetUser(PlayerTables::kUpload, last + 1 + random.Below(last ? kStep : kFirst));
    SetUser(PlayerTables::kOtherUpload, User(PlayerTables::kOtherUpload));
    const std::string dump = nanodb.DumpSyncData(bReplaceCopy);
    sent = Progress::Of(nanodb);
    SetSystem("SERVER_SENT", sent.Text());  // until the confirmation comes
    SaveDB();                               // the server never knows more than this device
    PHPRequest request = login.Call("k7_msync.php");
    request.sPostData =
        Md5(Md5(login.sDBUID) + dump + DataSaveMobile::Hexadecimal(*settings.KeyWords)) + dump;
    request.wanted = [this, looked = lLooked] { return !IsOver(looked); };
    if (requests.PHPCall(request)) Uploads.push_back({sent, nanodb.lWrites});
}

// "msync", the time of the copy that the server has now, and further words; one
// of them may refuse the upload.
void ServerAccount::OnUploaded(ServerReply& reply) {
    const std::string time = reply.Text();
    if (reply.IsCut() || !Uploaded.lWrites) return;
    geo.bServerSyncError = false;
    SetSyncTime(time);
    while (reply.Next())
        if (reply.sWord == "error") return reply.End();
    bReplaceCopy = false;
    SetSystem("DBUID", login.sDBUID);
    nanodb.ClearTable("ItemStats");
    nanodb.ClearUpdateFlags(Uploaded.lWrites);
    SetCommon(Uploaded.state);
    SaveDB();
    if (bEntryWaits) MLink();
}

void ServerAccount::SetSyncTime(const std::string& time) {
    sLocalServerSyncTime = time;
    SetSystem("SERVER_SYNCTIME", time);
}

void ServerAccount::SetCommon(const Progress& state) {
    common = state;
    sent = {};
    SetSystem("SERVER_COMMON", common.Text());
    SetSystem("SERVER_SENT", "");
}

// --- A look at the copy

bool ServerAccount::IsOver(int64_t time) const {
    return std::abs(Now() - time) >= kPatience;
}

bool ServerAccount::IsSyncing() const {
    return geo.bNeedGSConnect && (!bLogged || lAsked || bCopyRequested);
}

void ServerAccount::MSyncGetInfo() {
    if (!IsSignedIn() || bCopyRequested || (lAsked && !IsOver(lAsked))) return;
    lAsked = Now();
    fSinceLook = 0;
    requests.PHPCall(login.Call("k7_msync_info.php"));
}

// "msync_server_state_info", the time of the copy, its level, gems and coins
void ServerAccount::OnServerFigures(ServerReply& reply) {
    const uint32_t time = uint32_t(reply.Number());
    for (int figure = 0; figure < 3; figure++) reply.Number();
    if (reply.IsCut() || !IsSignedIn()) return;
    server_sync_time = std::to_string(time);
    if (!lAsked || bCopyRequested) return;  // nobody waits for it
    lLooked = std::exchange(lAsked, 0);
    if (IsOver(lLooked)) return MSyncGetInfo();
    if (time <= ToTime(sLocalServerSyncTime)) return Upload();
    bLookAgain = !pBetweenLevels();  // nothing changes while one is played
    if (!bLookAgain) RequestCopy();
}

// It may be newer than the time that was told. Then the next look will find it unchanged.
void ServerAccount::RequestCopy() {
    bCopyRequested = requests.PHPCall(login.Call("k7_msync_get.php"));
}

void ServerAccount::MSyncLoad() {
    if (!IsSignedIn()) return;
    GivenUp = Here();
    RequestCopy();
}

// --- Two states

void ServerAccount::OnServerCopy(std::string_view dump) {
    std::optional<VudaDB> copy = ReadCopy(std::string(dump));
    if (!copy) return Trace("The server's copy can't be read.");
    bLookAgain = !pBetweenLevels();  // it comes too late
    if (!bLookAgain) Settle(*copy);
}

void ServerAccount::Settle(VudaDB& copy) {
    const Progress here = Here(), there = Progress::Of(copy);
    const std::string account = System("DBUID");  // with which this device has synchronised
    const bool bOtherPlayer = !account.empty() && account != login.sDBUID;
    const bool bNewPlayer = account.empty() && geo.lCurrentLevel <= 1;  // whose first minutes are no loss
    Progress since = bNewPlayer ? here : there.HasGrownFrom(sent) ? sent : common;
    if (here.deeds == there.deeds && here.deeds != since.deeds) since = Progress::Less(here, there);
    // Older games don't ask: one of them has put its own state over what was common.
    const bool bOverwritten = !bOtherPlayer && there.lUpload < since.lUpload;
    const bool bHere = bOverwritten || here.HasGoneOnSince(since) || (bOtherPlayer && here != since);
    const bool bThere = bOverwritten || there.HasGoneOnSince(since) || bOtherPlayer;
    NumberAfterBoth(here, there, copy);

    if (GivenUp == here) {
        KeepAside();
        TakeServerCopy(copy);
    } else if (here == there) {
        bReplaceCopy = false;
        SetSyncTime(server_sync_time);
        SetSystem("DBUID", login.sDBUID);
        SetCommon(here);
    } else if (bHere && bThere) {
        return AskPlayer(copy);
    } else if (bHere) {
        AddGains(there, since);
        ReplaceCopy();
    } else {
        const int unlimited = bOtherPlayer ? 0 : geo.lUnlimLivesTimeSeconds;
        TakeServerCopy(copy);
        AddGains(here, since);
        if (unlimited > geo.lUnlimLivesTimeSeconds) SetUnlimLivesTime(unlimited);
    }
    latest = Here();
    Upload();
}

// What was moved a moment ago counts, too.
Progress ServerAccount::Here() {
    SaveDecor();
    return Progress::Of(nanodb);
}

// Whichever stays has grown from both.
void ServerAccount::NumberAfterBoth(const Progress& here, const Progress& there, VudaDB& copy) {
    if (here.lUpload == there.lUpload) return;
    for (VudaDB* state : {&nanodb, &copy})
        state->Update("Users", "UID", "1", {PlayerTables::kUpload, PlayerTables::kOtherUpload},
                      {std::to_string(std::max(here.lUpload, there.lUpload)), std::to_string(there.lUpload)});
}

// What a state has won since joins what is here.
void ServerAccount::AddGains(const Progress& state, const Progress& since) {
    if (state.gains == since.gains) return;
    const auto gain = [&](int what) { return std::max(0, state.gains[what] - since.gains[what]); };
    Add(&PlayerState::lCoinsNum, gain(Progress::COINS));
    Add(&PlayerState::lPremNum, gain(Progress::GEMS));
    ProcessAchiev("feed", gain(Progress::FED));
    for (int code = 0; code < M3_BONUSES_NUM; code++) AddBonus(code, gain(Progress::BOOSTERS + code));
    host.Update();
}

void ServerAccount::AskPlayer(VudaDB& copy) {
    bServerSyncConflict = geo.bServerSyncError = true;
    host.ServerSyncConflictMessage(true, FiguresOf(nanodb, System("PLAYED_TIME")),
                                   FiguresOf(copy, server_sync_time));
}

AquariumFigures ServerAccount::FiguresOf(VudaDB& state, const std::string& time) {
    const auto figure = [&](const char* collumn) { return state.GetInt("Users", "UID", "1", collumn); };
    AquariumFigures figures{ToTime(time), figure("LEVEL"), 0, figure("COINS"), figure("PREM")};
    for (int tank = 0; tank <= figure("UNLOCKED"); tank++)
        figures.lFishes +=
            int(PlayerTexts::ReadFish(state.GetText("Aquariums", "ID", std::to_string(tank), "FISH_DATA"))
                    .size());
    return figures;
}

// Put back into its place, it will have nothing in common with any other, so that the player is asked again.
void ServerAccount::KeepAside() {
    SetCommon({});
    storage.Save(nanodb.Dump(), DataSaveMobile::kSaveFile + (".old" + std::to_string(Now())), true);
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
    copy.lWrites = nanodb.lWrites;  // by this count an upload on its way knows what it holds
    nanodb = std::move(copy);
    bReplaceCopy = false;
    SetSyncTime(server_sync_time);
    SetCommon(Progress::Of(nanodb));
    SetSystemParamI("SERVER_DATA", 1);
    SetSystem("DBUID", login.sDBUID);
    SetSystem("DBNETID", sDBNETID);
    SetSystem("DBAUTHKEY", sDBAuth);
    SetSystemParamI("FB_CONNECT", geo.bNeedFBConnect);
    SetSystemParamI("GS_CONNECT", geo.bNeedGSConnect);
    SetSystemParamI("BONUS5_INIT", 1);
    SetSystemParamI("GIFT_WAITS", IsDailyGiftOpen());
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
