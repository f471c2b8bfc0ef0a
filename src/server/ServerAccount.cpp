#include "server/ServerAccount.h"

ServerAccount::ServerAccount(const ServerContext& context, const ServerSettings& given)
    : IServerVudaDB(context),
      settings(lNetCode == kNetStore2 ? given.Secure() : given),
      requests(context.transport, settings, [this](const Bytes* answer, const std::string& script) {
          ProcessDataFromServer(answer, script);
      }) {
    pBetweenLevels = [this] { return !geo.bPlayMode; };
    sNetID = host.sNetID;
    nanodb.ClearUpdateFlags();  // a new player has done nothing yet
    login.lNet = lNetCode;
}

void ServerAccount::ProcessFrame(double fDeltaTime) {
    IServerVudaDB::ProcessFrame(fDeltaTime);
    requests.ProcessFrame();
    if (!bLookAgain || !pBetweenLevels()) return;
    bLookAgain = false;
    MSync();
}

void ServerAccount::SavePending() {
    IServerVudaDB::SavePending();
    if (geo.bGameServices && HasPlayed(lSent)) MSync();
}

void ServerAccount::ComeBack() {
    IServerVudaDB::ComeBack();
    bFriendRequests = bMyRequests = bLeaderboardRequest = false;  // what they have brought is old
}

void ServerAccount::RestoreServerData() {
    if (const std::string time = System("SERVER_SYNCTIME"); !time.empty()) sLocalServerSyncTime = time;
    sLeaderboardLinkID = System("LINK_ID");
    sLeaderboardLinkAT = System("LINK_AT");
    if (GetSystemParamI("SERVER_DATA") != 1) return;
    sDBAuth = System("DBAUTHKEY");
    login.sDBUID = System("DBUID");
    sDBNETID = System("DBNETID");
    if (!sDBNETID.empty()) host.sNetID = sDBNETID;
}
