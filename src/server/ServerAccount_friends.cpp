// Lives between friends, and the player's entry on the leaderboard.
#include "platform/Codec.h"
#include "server/ServerAccount.h"
#include "server/ServerReply.h"
#include "server/SocialWords.h"

namespace {

constexpr int kFriendsAtOnce = 25;  // in one request
constexpr int kCoinsForALife = 2;   // thanks for one that was sent

}  // namespace

// --- Signing in to the social side

void ServerAccount::FBM_Login(const std::string& fbid) {
    if (lNetCode != kNetStore) return;
    requests.PHPCall({"k7_fbm_reg.php",
                      {{"id", fbid},
                       {"key", KeyOf(fbid)},
                       {"net", std::to_string(lNetCode)},
                       {"nd", std::to_string(lNewDay)}}});
}

void ServerAccount::OnFBMID(ServerReply& reply) {
    const std::string id = reply.Text();
    if (!reply.IsCut()) sFBMID = id;
}

void ServerAccount::CallSocial(const std::string& script, const PHPRequest::Params& params) {
    if (lNetCode != kNetStore || sFBMID.empty()) return;
    PHPRequest request = {script,
                          {{"id", sFBMID}, {"key", KeyOf(sFBMID)}, {"net", std::to_string(lNetCode)}}};
    request.params.insert(request.params.end(), params.begin(), params.end());
    requests.PHPCall(request);
}

void ServerAccount::FBM_Update() {
    CallSocial("k7_fbm_update.php", {{"lv", std::to_string(geo.lCurrentLevel)}});
}

void ServerAccount::GetFriendsGameData() {
    if (sFBMID.empty() || std::exchange(bFriendsGameDataRequestSent, true)) return;
    for (std::string ids; !(ids = host.AskForGameData(kFriendsAtOnce)).empty();)
        CallSocial("k7_fbm_getfriendsdata.php", {{"data", ids}});
}

// The server knows a friend who has never played by the id of the social network only.
void ServerAccount::OnFriendID(ServerReply& reply) {
    const std::string netid = reply.Text(), uid = reply.Text();
    M3UserData* user = reply.IsCut() ? nullptr : host.FindFriendDataByNetID(netid);
    if (user) user->uid = uid;
}

// --- Lives

void ServerAccount::LiveRequest(const std::string& uid, int mode) {
    CallSocial("k7_fbm_liverequest.php", {{"fid", uid}, {"nid", std::to_string(mode)}});
}

void ServerAccount::GetFriendsRequests() {
    if (sFBMID.empty() || std::exchange(bFriendRequests, true)) return;
    CallSocial("k7_fbm_getfriendsrequests.php");
}

void ServerAccount::GetMyRequests() {
    if (sFBMID.empty() || std::exchange(bMyRequests, true)) return;
    CallSocial("k7_fbm_getmyrequests.php");
}

void ServerAccount::GetLive(const std::string& friend_uid) {
    if (geo.lLivesNum < geo.lMaxLives) CallSocial("k7_fbm_getlive.php", {{"fid", friend_uid}});
}

void ServerAccount::SendLive(const std::string& friend_uid) {
    CallSocial("k7_fbm_sendlive.php", {{"fid", friend_uid}});
}

void ServerAccount::OnMyRequest(ServerReply& reply) {
    const RequestStep step = ReadRequestStep(reply, host, &M3UserData::lMyRequestStatus);
    const bool bTaken =
        step.before == M3UserData::REQUEST_STATUS_COMPLETED && step.now == M3UserData::REQUEST_STATUS_TAKEN;
    if (bTaken && geo.lLivesNum < geo.lMaxLives) {
        Add(&PlayerState::lLivesNum, 1);
        host.Update();
    }
    host.UpdateSocial();
}

void ServerAccount::OnFriendRequest(ServerReply& reply) {
    const RequestStep step = ReadRequestStep(reply, host, &M3UserData::lFriendRequestStatus);
    const bool bSent =
        step.before == M3UserData::REQUEST_STATUS_SENT && step.now == M3UserData::REQUEST_STATUS_COMPLETED;
    if (bSent) host.ProcessSendLiveIncome(step.uid, kCoinsForALife, update_prem_cycle(1));
    host.UpdateSocial();
}

// --- Leaderboard

void ServerAccount::GetLeaderboard() {
    if (std::exchange(bLeaderboardRequest, true)) return;
    requests.PHPCall(login.Call("k7_mleaderboard_get.php"));
}

void ServerAccount::MLink() {
    if (host.sPlayerName.empty()) return;
    const bool bChanged = host.IsNeedLeaderboardUpdate(sLeaderboardLinkID);
    if (!std::exchange(bEntryWaits, false) && !bChanged) return;
    const std::string icon = std::to_string(host.lPlayerIconCode), level = std::to_string(geo.lCurrentLevel),
                      achiev = std::to_string(host.GetAchievsRating());
    const bool bNew = sLeaderboardLinkID.empty();
    if (bNew && sLeaderboardLinkRequestCode.empty())
        sLeaderboardLinkRequestCode = Md5(GenerateRandomString());
    requests.PHPCall(
        login.Call("k7_mlink.php", {{"netid", sDBNETID},
                                    {"runame", host.sPlayerName},
                                    {"icc", icon},
                                    {"lvl", level},
                                    {"ach", achiev},
                                    {"shp", "0"},
                                    {"linkid", bNew ? "0" : sLeaderboardLinkID},
                                    {"at", sLeaderboardLinkAT.empty() ? "0" : sLeaderboardLinkAT},
                                    {"rqc", bNew ? sLeaderboardLinkRequestCode : ""}}));
}

void ServerAccount::OnLink(ServerReply& reply) {
    const std::string id = reply.Text(), token = reply.Text();
    if (reply.IsCut()) return;
    const bool bNew = id != sLeaderboardLinkID;
    SetLink(id, token);
    SaveDB();
    if (!bNew) return;
    bLeaderboardRequest = false;  // the list that is there lacks the player
    GetLeaderboard();
}

void ServerAccount::OnLinkReset(ServerReply&) {
    SetLink("", "");
    SaveDB();
}

void ServerAccount::SetLink(const std::string& id, const std::string& token) {
    sLeaderboardLinkID = id;
    sLeaderboardLinkAT = token;
    SetSystem("LINK_ID", id);
    SetSystem("LINK_AT", token);
}
