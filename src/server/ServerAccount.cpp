#include "server/ServerAccount.h"

#include "server/PlayerTables.h"

ServerAccount::ServerAccount(const ServerContext& context, const ServerSettings& given)
    : IServerVudaDB(context),
      settings(lNetCode == kNetStore2 ? given.Secure() : given),
      requests(
          context.transport, settings,
          [this](const Bytes* answer, const std::string& script) { ProcessDataFromServer(answer, script); }),
      common(Progress::Of(nanodb)) {
    pBetweenLevels = [this] { return !geo.bPlayMode; };
    sNetID = host.sNetID;
    nanodb.ClearUpdateFlags();  // a new player has done nothing yet
    login.lNet = lNetCode;
}

// A game that stays open looks once a minute for what another device has done. One that sleeps has no frames.
void ServerAccount::ProcessFrame(double fDeltaTime) {
    constexpr double kLookPeriod = 60;
    IServerVudaDB::ProcessFrame(fDeltaTime);
    requests.ProcessFrame();
    fSinceLook += fDeltaTime;
    if (!geo.bGameServices || !pBetweenLevels() || (!bLookAgain && fSinceLook < kLookPeriod)) return;
    bLookAgain = false;
    fSinceLook = 0;
    MSync();
}

void ServerAccount::SavePending() {
    const Progress here = Here();
    if (here != latest) SetSystem("PLAYED_TIME", std::to_string(Now()));
    latest = here;
    IServerVudaDB::SavePending();
    if (geo.bGameServices && here != (sent.lUpload ? sent : common)) MSync();
}

void ServerAccount::ComeBack() {
    IServerVudaDB::ComeBack();
    bFriendRequests = bMyRequests = bLeaderboardRequest = false;  // what they have brought is old
}

void ServerAccount::RestoreServerData() {
    if (const std::string time = System("SERVER_SYNCTIME"); !time.empty()) sLocalServerSyncTime = time;
    latest = Progress::Of(nanodb);
    sent = Progress::Read(System("SERVER_SENT")).value_or(Progress());
    if (const auto kept = Progress::Read(System("SERVER_COMMON")))
        common = *kept;
    else if (!System("DBUID").empty())  // saved by a game that kept none, or less of it
        common = nanodb.IsUpdated(PlayerTables::kNotPlayed) ? Progress() : latest;
    sLeaderboardLinkID = System("LINK_ID");
    sLeaderboardLinkAT = System("LINK_AT");
    if (GetSystemParamI("SERVER_DATA") != 1) return;
    sDBAuth = System("DBAUTHKEY");
    login.sDBUID = System("DBUID");
    sDBNETID = System("DBNETID");
    if (!sDBNETID.empty()) host.sNetID = sDBNETID;
}
