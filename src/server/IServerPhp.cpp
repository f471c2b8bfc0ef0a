// The requests: which script, which parameters.
#include "server/IServerPhp.h"

#include <algorithm>

#include "engine/PlayerState.h"
#include "server/ServerHost.h"

namespace {
constexpr int kDecorPerRequest = 32, kFriendsPerRequest = 50;
}

IServerPhp::IServerPhp(const ServerContext& context, const ServerSettings& settings)
    : geo(context.geo),
      host(context.host),
      items(context.items),
      lNetCode(context.lNetCode),
      requests(context.transport, settings.Secure(),
               [this](const Bytes* reply, const std::string& script) { OnAnswer(reply, script); }) {}

void IServerPhp::ProcessFrame(double) {
    requests.ProcessFrame();
}

void IServerPhp::Call(const std::string& script, const PHPRequest::Params& params) {
    requests.PHPCall(login.Call("k7_" + script + ".php", params));
}

// A few replies are waited for: without them the player must not be left alone.
void IServerPhp::OnAnswer(const Bytes* reply, const std::string& script) {
    if (reply) ProcessDataFromServer(*reply);
    if (script == "k7_updatelives.php") bLivesRequest = false;
    if (script == "k7_play.php") host.OnPlayAnswered();
    if (script == "k7_buyturns.php") host.OnTurnsAnswered();
    const bool bRefused =
        (script == "k7_reg.php" && !bLogged) || (script == "k7_getstate.php" && !host.bServerStateLoaded);
    if (bRefused) host.OnServerRefused();
}

// --- The player

void IServerPhp::Login(const std::string& id, const std::string& key, int net) {
    requests.PHPCall({"k7_reg.php", {{"id", id}, {"key", key}, {"net", std::to_string(net)}}});
}

void IServerPhp::LoadState() {
    Call("getstate");
}

void IServerPhp::ProcessDaily() {
    Call("daily_process_2");
}

void IServerPhp::ProcessEvents() {
    Call("process_events");
}

void IServerPhp::GetAchievements() {
    Call("getachievements");
}

void IServerPhp::GetAquariumsSP() {
    Call("gettankssp");
}

void IServerPhp::GetBuyLog() {
    Call("getbuylog");
}

void IServerPhp::ProcessGameLinkEvent(const std::string& game_id, const std::string& user_id) {
    if (!user_id.empty()) Call("gamelinkevent", {{"lid", user_id}, {"gid", game_id}});
}

void IServerPhp::LoadErrorLog(const std::string& file_name, int error_id, const std::string& error_type,
                              const std::string& error_message) {
    requests.PHPCall(
        {"k7_load_error_log.php",
         {{"fn", file_name}, {"eid", std::to_string(error_id)}, {"tp", error_type}, {"msg", error_message}}});
}

// --- Levels

void IServerPhp::PlayRequest() {
    Call("play");
}

void IServerPhp::UpdateLevelResult(bool bWin, int level, int coins, const LevelReport& board) {
    PHPRequest::Params params = {{"pcc", std::to_string(bWin ? WinCode(dwPlayRndCode) : dwPlayRndCode)},
                                 {"lvl", std::to_string(level)},
                                 {"cns", std::to_string(bWin ? coins : 0)},
                                 {"lps", std::to_string(geo.lCurrentLevelPremSpent)},
                                 {"ltn", std::to_string(board.lTurnsNum)}};
    for (size_t i = 0; i < board.BonusUseCounter.size(); i++)
        params.emplace_back("b" + std::to_string(i), std::to_string(board.BonusUseCounter[i]));
    for (size_t i = 0; i < board.AchievEventsCounter.size(); i++)
        params.emplace_back("e" + std::to_string(i), std::to_string(board.AchievEventsCounter[i]));
    Call("update_2", params);
    UpdateLeaderboard();
}

// The game asks every second while a life is due.
void IServerPhp::UpdateLives() {
    if (!std::exchange(bLivesRequest, true)) Call("updatelives");
}

void IServerPhp::BuyLives() {
    Call("buylives");
}

void IServerPhp::BuyTurns(int time_level) {
    Call("buyturns", {{"tl", time_level == 1 ? "1" : "0"}});
}

void IServerPhp::BuyBonus(int id) {
    Call("buybonus", {{"id", std::to_string(id)}});
}

void IServerPhp::UseBonus(int id) {
    Call("usebonus", {{"id", std::to_string(id)}});
}

// --- Tanks

void IServerPhp::SetActiveTank(int tank_index) {
    Call("settank", {{"tid", std::to_string(tank_index)}});
}

void IServerPhp::BuyFish(const std::string& id, int tank_index, bool bFromStore) {
    Trade("buyfish_2", id, tank_index, bFromStore);
}

void IServerPhp::BuyDecor(const std::string& id, int tank_index, bool bFromStore) {
    Trade("buydecor", id, tank_index, bFromStore);
}

void IServerPhp::BuyBack(const std::string& id, int tank_index, bool bFromStore) {
    Trade("buyback", id, tank_index, bFromStore);
}

void IServerPhp::Trade(const std::string& script, const std::string& id, int tank_index, bool bFromStore) {
    Call(script, {{"id", id}, {"tid", std::to_string(tank_index)}, {"store", bFromStore ? "1" : "0"}});
}

void IServerPhp::SellFish(const std::string& dbid, int index, int tank_index, bool bStore) {
    Sell("sellfish_2", dbid, index, tank_index, bStore);
}

void IServerPhp::SellDecor(const std::string& dbid, int index, int tank_index, bool bStore) {
    Sell("selldecor", dbid, index, tank_index, bStore);
}

void IServerPhp::Sell(const std::string& script, const std::string& dbid, int index, int tank_index,
                      bool bStore) {
    Call(script, {{"dbid", dbid},
                  {"idx", std::to_string(index)},
                  {"tid", std::to_string(tank_index)},
                  {"store", bStore ? "1" : "0"}});
}

void IServerPhp::SaveDecor() {
    const std::string tank = std::to_string(geo.lCurrentAquariumID);
    while (host.GetDecorDataChangedObjectsNum() > 0)
        Call("updatedecor", {{"tid", tank}, {"data", host.MakeDecorDataStringDiff(kDecorPerRequest)}});
}

// data: "&name=value" for each fish that has eaten
void IServerPhp::FoodUpdate(int tank_index, const std::string& data) {
    PHPRequest::Params params = {{"tid", std::to_string(tank_index)}};
    for (size_t begin = 0; begin < data.size();) {
        const size_t end = std::min(data.find('&', begin + 1), data.size());
        const std::string pair = data.substr(begin + 1, end - begin - 1);
        const size_t sign = pair.find('=');
        if (sign != std::string::npos) params.emplace_back(pair.substr(0, sign), pair.substr(sign + 1));
        begin = end;
    }
    Call("foodupdate", params);
}

// --- Achievements and options

void IServerPhp::AcceptAchiev(const std::string& id) {
    Call("accept_achiev", {{"id", id}});
}

void IServerPhp::SetOptions(int options, int set_clear) {
    Call("setoptions", {{"op", std::to_string(options)}, {"sc", set_clear == 1 ? "1" : "0"}});
}

// --- Friends and leaderboard

void IServerPhp::GetFriendsGameData() {
    if (std::exchange(bFriendsGameDataRequestSent, true)) return;
    for (std::string ids; !(ids = host.AskForGameData(kFriendsPerRequest)).empty();)
        Call("getfriendsdata", {{"data", ids}});
}

void IServerPhp::LoadFriendState(const std::string& friend_uid) {
    Call("getfriendstate", {{"fid", friend_uid}});
}

void IServerPhp::LiveRequest(const std::string& uid, int) {
    Call("liverequest", {{"fid", uid}});
}

void IServerPhp::GetFriendsRequests() {
    if (!std::exchange(bFriendRequests, true)) Call("getfriendsrequests");
}

void IServerPhp::GetMyRequests() {
    if (!std::exchange(bMyRequests, true)) Call("getmyrequests");
}

void IServerPhp::GetLive(const std::string& friend_uid) {
    Call("getlive", {{"fid", friend_uid}});
}

void IServerPhp::SendLive(const std::string& friend_uid) {
    Call("sendlive", {{"fid", friend_uid}});
}

void IServerPhp::UpdateLeaderboard() {
    if (!host.IsNeedLeaderboardUpdate(login.sDBUID)) return;
    Call("update_leaderboard", {{"runame", host.sPlayerName.empty() ? "player" : host.sPlayerName},
                                {"ic", host.sPlayerIcon.empty() ? "-" : host.sPlayerIcon},
                                {"icc", std::to_string(host.lPlayerIconCode)},
                                {"ach", std::to_string(host.GetAchievsRating())}});
}

void IServerPhp::GetLeaderboard() {
    if (!std::exchange(bLeaderboardRequest, true))
        Call(login.lNet == kNetDevelopment ? "get_leaderboard_test" : "get_leaderboard");
}

// --- Development

void IServerPhp::LoadTestFriendsList() {
    Call("test_get_friends_list");
}

void IServerPhp::DevLoadModTable() {
    Call("dev_loadmodtable");
}

void IServerPhp::DevUpdateItem(int id, int price, int level, int shop) {
    Call("dev_updateitem", {{"id", std::to_string(id)},
                            {"price", std::to_string(price)},
                            {"level", std::to_string(level)},
                            {"shop", std::to_string(shop)}});
}
