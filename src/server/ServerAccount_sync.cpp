// One player on several devices: which of two states goes on.
//
// Before each upload the device asks for the time of the server's copy. If it is the one that this state has
// grown from, what the player has done since is uploaded. Else another device has been there. Between two
// levels the copy is fetched, and both are held against the last state that they had in common (Progress.h):
// - one of them has gone on since: it stays, and the other gives way;
// - both have: the player decides, whatever their levels are. The aquarium that gives way is kept aside.
//
// What they had in common is the last upload or the last copy that was settled with. The confirmation of an
// upload can get lost: then the copy itself tells by the numbers of its uploads whether it has grown from it.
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
    if (netid != sDBNETID) {  // nothing of one player may go to another one's account
        bLogged = false;
        GivenUp.reset();
    }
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
    if (bFullSync) GivenUp = Question;
    if (!IsSignedIn() || !settings.KeyWords) {
        geo.bServerSyncError = true;
        if (!bLogged && lAsked && IsOver(lAsked)) Login(sNetID, KeyOf(sNetID), lNetCode);
        return;
    }
    if (bServerSyncConflict) return;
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
    GivenUp = Here();
    if (IsSignedIn()) RequestCopy();
}

// --- Two states

void ServerAccount::OnServerCopy(std::string_view dump) {
    std::optional<VudaDB> copy = ReadCopy(std::string(dump));
    if (!copy) return Trace("The server's copy can't be read.");
    bLookAgain = !pBetweenLevels();  // it comes too late
    if (!bLookAgain) Settle(*copy);
}

void ServerAccount::Settle(VudaDB& copy) {
    const Progress here = Here(), there = Progress::Of(copy), since = Since(here, there);
    const Verdict verdict = Judge(here, there, since);
    if (verdict == Verdict::ASK) return AskPlayer(copy);
    SetCommon(there);  // whichever goes on has had it, whatever becomes of the next upload
    NumberAfterBoth(here, there, copy);
    if (verdict == Verdict::SAME) {
        bReplaceCopy = false;
        SetSyncTime(server_sync_time);
        SetSystem("DBUID", login.sDBUID);
    } else if (verdict == Verdict::KEEP) {
        SetSyncTime("0");  // until everything has arrived, each start looks at the copy again
        SetSystem("DBUID", login.sDBUID);
        if (GivenUp) KeepAside(copy, server_sync_time);
        AddGains(there, since, copy.GetInt("Users", "UID", "1", "LIVES"));
        ReplaceCopy();
    } else {
        if (GivenUp) KeepAside(nanodb, System("PLAYED_TIME"));
        const int lives = geo.lLivesNum;
        const int unlimited = GivenUp || IsOtherPlayers() ? 0 : geo.lUnlimLivesTimeSeconds;
        TakeServerCopy(copy);
        AddGains(here, since, lives);
        if (unlimited > geo.lUnlimLivesTimeSeconds) SetUnlimLivesTime(unlimited);
    }
    GivenUp.reset();
    latest = Here();
    Upload();
}

// The last state that both have grown from; one that nobody has made, where they have nothing in common. A new
// player's and one that was given up count as such, too: then only the other has gone on.
Progress ServerAccount::Since(const Progress& here, const Progress& there) {
    const bool bNewPlayer = System("DBUID").empty() && geo.lCurrentLevel <= 1;  // in the first minutes
    if (bNewPlayer) return here;
    if (GivenUp) return *GivenUp;
    if (IsOtherPlayers()) return here == common ? here : Progress();
    const Progress& last = there.HasGrownFrom(sent) ? sent : common;
    if (here.deeds == there.deeds && here.deeds != last.deeds) return Progress::Less(here, there);
    // Older games don't ask: one of them has put its own state over what was common.
    return there.lUpload < last.lUpload ? Progress() : last;
}

// What is here is still that of the account that was signed in before.
bool ServerAccount::IsOtherPlayers() {
    const std::string account = System("DBUID");
    return !account.empty() && account != login.sDBUID;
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

// What a state has won and used since joins what is here. Where gems were paid, its lives may have been bought.
void ServerAccount::AddGains(const Progress& state, const Progress& since, int lives) {
    if (state.gains == since.gains) return;
    const auto gain = [&](size_t what) { return ToInt(double(state.gains[what]) - since.gains[what]); };
    Add(&PlayerState::lCoinsNum, gain(Progress::COINS));
    Add(&PlayerState::lPremNum, std::max(gain(Progress::GEMS), -geo.lPremNum));
    if (gain(Progress::GEMS) < 0) Set(&PlayerState::lLivesNum, std::max(geo.lLivesNum, lives));
    for (int code = 0; code < M3_BONUSES_NUM; code++)
        AddBonus(code, std::max(gain(Progress::BOOSTERS + code), -geo.BonusNum[code]));
    for (size_t i = 0; i < PlayerTables::kCounts.size(); i++)
        ProcessAchiev(std::string(PlayerTables::kCounts[i]), gain(Progress::COUNTS + i));
    host.Update();
}

void ServerAccount::AskPlayer(VudaDB& copy) {
    bServerSyncConflict = geo.bServerSyncError = true;
    Question = Progress::Of(copy);
    GivenUp.reset();
    host.ServerSyncConflictMessage(true, FiguresOf(nanodb, System("PLAYED_TIME")),
                                   FiguresOf(copy, server_sync_time));
}

AquariumFigures ServerAccount::FiguresOf(VudaDB& state, const std::string& time) const {
    const auto figure = [&](const char* collumn) { return state.GetInt("Users", "UID", "1", collumn); };
    AquariumFigures figures{ToTime(time), figure("LEVEL"), 0, figure("COINS"), figure("PREM")};
    for (size_t tank = 0; tank < items.DBAquariumsList.size(); tank++)
        figures.lFishes +=
            int(PlayerTexts::ReadFish(state.GetText("Aquariums", "ID", std::to_string(tank), "FISH_DATA"))
                    .size());
    return figures;
}

// Put back into its place, it will have nothing in common with any other, so that the player is asked again.
void ServerAccount::KeepAside(VudaDB state, const std::string& time) {
    KeepSystemData(state);
    const std::pair<const char*, std::string> rows[] = {{"SERVER_COMMON", Progress().Text()},
                                                        {"SERVER_SENT", ""},
                                                        {"SERVER_SYNCTIME", "0"},
                                                        {"PLAYED_TIME", time}};
    for (const auto& [id, value] : rows) state.UpdateS("SystemData", "ID", id, "VALUE", value, true);
    storage.Save(state.Dump(), DataSaveMobile::kSaveFile + (".old" + std::to_string(Now())), true);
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
    if (IsOtherPlayers()) SetLink("", "");  // the entry on the leaderboard belongs to the account
    KeepSystemData(copy);
    copy.ClearUpdateFlags();
    copy.lWrites = nanodb.lWrites;  // by this count an upload on its way knows what it holds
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
    SetSystemParamI("GIFT_WAITS", IsDailyGiftOpen());
    geo.bServerSyncError = false;
    SaveDB();
    SetGameStateFromDB();
    host.Update();
}

// What belongs to this device and is never uploaded: language, name, portrait.
void ServerAccount::KeepSystemData(VudaDB& copy) {
    for (const VudaDBRecord& row : nanodb.FindTable("SystemData")->Records)
        if (!copy.GetString("SystemData", "ID", row.Values[0], "ID"))
            copy.Insert("SystemData", {"ID", "VALUE"}, row.Values);
}
