// What the stand-in server answers to the client that leaves the economy to it.
#include <algorithm>
#include <sstream>
#include <utility>

#include "engine/Prices.h"
#include "server/IServerPhp.h"
#include "server/PlayerTables.h"
#include "server/PlayerTexts.h"
#include "server/ScriptPlayer.h"
#include "server/StandInServer.h"

namespace {

using Server = StandInServer;
using Request = StandInServer::Request;

// The space at the end lets words be joined without a separator.
std::string Word(const std::string& word, int64_t value) {
    return word + " " + std::to_string(value) + " ";
}

int Number(const Request& request, const std::string& name) {
    // Text that is no number gives 0, so a value that was not sent looks like a real 0.
    return std::atoi(request.Get(name).c_str());
}

// The first request that needs the economy creates it, and later ones go on with the same object.
// It reads request.player without a check, so it is only for scripts that demand a player.
ScriptPlayer& Of(const Request& request) {
    auto& scripts = request.player->scripts;
    if (!scripts) scripts = std::make_shared<ScriptPlayer>();
    return *scripts;
}

// --- The player

std::string LogIn(Server& server, const Request& request) {
    if (request.Get("id").empty() || request.Get("key") != Server::kTestKey) return "error key";
    const Server::Player& player = server.GetPlayer(request.Get("id"));
    // Logging in does not create the economy itself. A player therefore counts as new until
    // another script has called Of.
    return "login id " + player.uid + " key " + player.key + " net " + request.Get("net") + " newuser " +
           (player.scripts ? "0" : "1");
}

std::string Lives(ScriptPlayer& player) {
    // Brought up to the present moment first, since lives and the time to the next one depend on
    // the clock.
    player.rules.UpdateLives();
    return Word("lives", player.geo.lLivesNum) + Word("live_regen_time", player.geo.lRefillTimeSeconds) +
           Word("ults", player.geo.lUnlimLivesTimeSeconds);
}

std::string Counters(ScriptPlayer& player) {
    std::string reply = Word("srvtm", std::time(nullptr)) + Word("coins", player.geo.lCoinsNum) +
                        Word("prem", player.geo.lPremNum) + Lives(player) +
                        Word("lsrow", player.geo.lLooseRow);
    for (int code = 0; code < M3_BONUSES_NUM; code++)
        reply += Word("bns" + std::to_string(code), player.geo.BonusNum[code]);
    return reply + Word("unlck", player.geo.lUnlockedAquariumIndex);
}

std::string Tank(ScriptPlayer& player) {
    // A tank without a stored time still needs a word here, or the client would take "tank_fishes"
    // for the time.
    const std::string fed = player.StoredTank("UPDATETIME");
    // The texts of fish and decor hold a varying number of words, so each is closed by an end word
    // of its own.
    return Word("atank", player.geo.lCurrentAquariumID) + "tank_ut " + (fed.empty() ? "0" : fed) +
           " tank_fishes " + player.StoredTank("FISH_DATA") + " tank_fishes_end tank_decor " +
           player.StoredTank("DECOR_DATA") + " tank_decor_end " + Word("tank_sp", player.DetAquariumSP());
}

std::string GetState(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    return Counters(player) + "opts " + player.Stored("Users", "UID", "1", "OPTIONS") + " " + Tank(player) +
           "store_data " + player.Stored("Stores", "OWNER", "1", "STORE_DATA") + " store_data_end " +
           Word("level", player.geo.lCurrentLevel);
}

std::string GetFriendState(Server& server, const Request& request) {
    const Server::Player* user = server.FindPlayer(request.Get("fid"));
    // A player who has never used the economy has no tank to show and is answered like an unknown
    // one.
    if (!user || !user->scripts) return "error no_friend";
    return "friend_view_mode " + user->uid + " " + Tank(*user->scripts);
}

std::string GetTestFriends(Server& server, const Request&) {
    std::string reply = "test_friends_list " + std::to_string(server.Players().size());
    // The level in the economy goes first. Players without one have only the level of their server
    // record.
    for (const Server::Player& player : server.Players())
        reply += " " + player.uid + " " + player.netid + " " +
                 std::to_string(player.scripts ? player.scripts->geo.lCurrentLevel : player.level);
    return reply;
}

// The gift is the player's before its window has opened. Nobody gets one in the middle of the first lesson.
std::string StartDay(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    if (!player.geo.bNeedAcceptDailyGift || player.geo.lCurrentLevel == 1) return "";
    player.rules.AcceptDailyGift(player.geo.lDailyGiftID);
    // Counted after the gift was accepted, so the counters already include it.
    return Counters(player) + Word("daily_gift", player.geo.lDailyGiftID);
}

std::string GetAchievements(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    std::string reply;
    // Each achievement has two columns, one named by its id and one with "_F" behind it. Both
    // values follow the id in that order.
    for (const std::string id : PlayerTables::kAchievements)
        reply += "ach " + id + " " + player.Stored("Achievements", "OWNER", "1", id) + " " +
                 player.Stored("Achievements", "OWNER", "1", id + "_F") + " ";
    return reply;
}

// Gems, which the game adds itself when its player takes them.
std::string GetEvents(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    // Taking the event sets it to 0, so the gems are added once however often the client asks.
    const int event = std::exchange(player.lEvent, 0);
    if (event == 0) return "";
    player.geo.lPremNum += kNewYearGems;
    player.rules.ProcessFoodIncome();
    return Word("event_completed", event);
}

std::string GetStars(Server&, const Request& request) {
    const auto& tanks = Of(request).StarPoints;
    // The count tells the client how many pairs follow. Tanks with 0 points are listed too if
    // anyone has asked for their stars.
    std::string reply = "tanks_stars " + std::to_string(tanks.size());
    for (const auto& [tank, points] : tanks)
        reply += " " + std::to_string(tank) + " " + std::to_string(points);
    return reply;
}

std::string GetPurchases(Server&, const Request& request) {
    return "buy_log_data " + Of(request).Stored("BuyLogs", "OWNER", "1", "LOG_DATA") + " buy_log_data_end";
}

std::string AcceptAchievement(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    player.rules.AcceptAchiev(request.Get("id"));
    // Looked up after AcceptAchiev, so that the reply carries the state and gems as they are after
    // it.
    const ItemDesc* achiev = player.items.GetAchievDesc(request.Get("id"));
    if (!achiev) return "error no_achievement";
    return "achiev_accept " + request.Get("id") + " " + std::to_string(achiev->Int("achiev_prize_state")) +
           " " + Word("prem_update", player.geo.lPremNum);
}

std::string SetOptions(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    player.rules.SetOptions(Number(request, "op"), Number(request, "sc"));
    return "opts " + player.Stored("Users", "UID", "1", "OPTIONS");
}

// --- Levels

std::string Play(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    player.rules.PlayRequest();
    // PlayRequest returns nothing here. That it agreed shows only in OpenLevel having set
    // bPlaying, which is cleared at once so that a later refusal is not taken for a start.
    if (!std::exchange(player.bPlaying, false)) return "lives 0";
    // Every play gets another code: 7919 for the first, 15838 for the second. A report with the
    // code of the play before no longer fits.
    player.lPlayCode += 7919;
    return Word("lives", player.geo.lLivesNum) + Word("play_start", player.lPlayCode);
}

LevelReport ReadReport(const Request& request) {
    LevelReport report;
    // The counters come as b0, b1 and so on, the events as e0, e1 and so on. One that was not sent
    // counts as 0.
    for (size_t i = 0; i < report.BonusUseCounter.size(); i++)
        report.BonusUseCounter[i] = Number(request, "b" + std::to_string(i));
    for (size_t i = 0; i < report.AchievEventsCounter.size(); i++)
        report.AchievEventsCounter[i] = Number(request, "e" + std::to_string(i));
    return report;
}

// A play counts once, and only with the code that it was given.
std::string EndLevel(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    const uint32_t code = uint32_t(std::strtoul(request.Get("pcc").c_str(), nullptr, 10));
    // The code also tells the outcome: the play code itself means a loss, the code that WinCode
    // makes from it a win, and anything else is refused.
    const bool bWin = code == IServerPhp::WinCode(player.lPlayCode);
    // Zero is checked on its own, because a missing code also reads as 0 and would otherwise fit a
    // player who has not played yet.
    if (player.lPlayCode == 0 || (!bWin && code != player.lPlayCode)) return "error play_code";

    LevelReport report = ReadReport(request);
    // A level that is unknown or names no coins is worth 50.
    if (const ItemDesc* level = player.items.GetLevelDesc(request.Get("lvl")); level && level->Has("coins"))
        report.lLevelDefaultCoinsNum = level->Int("coins");
    else
        report.lLevelDefaultCoinsNum = 50;
    const int level = Number(request, "lvl");
    // Only winning the current level opens the next. With level 4 current, winning level 2 again
    // leaves it at 4.
    if (bWin && level == player.geo.lCurrentLevel) player.geo.lCurrentLevel++;
    // Counted anew for each report, since purchases may have changed the stars: 3 stars over all
    // tanks give 60.
    player.geo.lStarsBonus = 20 * player.GetStarsNum();
    player.rules.UpdateLevelResult(bWin, level, Number(request, "cns"), report);
    return Word("coins", player.geo.lCoinsNum) + Word("lives", player.geo.lLivesNum) +
           Word("lsrow", player.geo.lLooseRow) + (bWin ? Word("level", player.geo.lCurrentLevel) : "");
}

std::string UpdateLives(Server&, const Request& request) {
    return Lives(Of(request));
}

std::string BuyLives(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    player.rules.BuyLives();
    if (player.geo.lLivesNum == 0) return "error not_enough_prem";
    return Word("prem", player.geo.lPremNum) + Word("lives", player.geo.lLivesNum);
}

std::string BuyTurns(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    player.rules.BuyTurns(Number(request, "tl"));
    // The rules hand the turns over through AddLevelTurns. Taking them leaves 0 behind, so a
    // refused purchase later on cannot give the same turns again.
    const int turns = std::exchange(player.lTurns, 0);
    if (turns == 0) return "error not_enough_prem";
    return Word("prem_update", player.geo.lPremNum) + Word("add_turns", turns);
}

std::string BuyBonus(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    // The number is used as an index into BonusNum, so it is forced into the range. One that is
    // too high means the last bonus, a negative one the first.
    const int code = std::clamp(Number(request, "id"), 0, M3_BONUSES_NUM - 1);
    player.rules.BuyBonus(code);
    // The error is cleared as it is told, or it would also refuse the next purchase.
    if (!player.sError.empty()) return "error " + std::exchange(player.sError, "");
    return Word("bns" + std::to_string(code), player.geo.BonusNum[code]) + Word("prem", player.geo.lPremNum);
}

std::string UseBonus(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    const int code = std::clamp(Number(request, "id"), 0, M3_BONUSES_NUM - 1);
    // Lowered before the rules hear of the use, and never below 0, even if the client reports more
    // uses than it had.
    player.geo.BonusNum[code] = std::max(0, player.geo.BonusNum[code] - 1);
    player.rules.UseBonus(code);
    return Word("bns" + std::to_string(code), player.geo.BonusNum[code]);
}

// --- Tanks

std::string SetTank(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    const int tank = Number(request, "tid");
    // The unlocked index is itself open: with 2, the tanks 0, 1 and 2 may be chosen.
    if (tank < 0 || tank > player.geo.lUnlockedAquariumIndex) return "error tank_closed";
    player.rules.SetActiveTank(tank);
    return "";
}

std::string Coins(const ScriptPlayer& player) {
    return Word("coins_update", player.geo.lCoinsNum);
}

// What has come into the tank stands at its end.
template <void (IServerVudaDB::*buy)(const std::string&, int, bool), bool bFish>
std::string Buy(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    const std::string id = request.Get("id");
    const bool bFromStore = request.Get("store") == "1";
    const auto count = [&] { return bFish ? player.fish.size() : player.decor.size(); };
    // The purchase is judged by whether the list has grown. The old size is also the index of the
    // newcomer: with 4 fish in the tank, the new one is number 4.
    const size_t before = count();
    (player.rules.*buy)(id, player.geo.lCurrentAquariumID, bFromStore);
    if (!player.sError.empty()) return "error " + std::exchange(player.sError, "");
    if (count() == before) return "error no_item";
    const std::string index = std::to_string(before) + " ";
    const std::string made =
        bFish ? "new_fish " + id + " " + std::to_string(player.fish.back().lFoodState) + " " + index
              : "new_decor " + id + " " + index;
    // Something from the store costs nothing, so the reply names what to take out of it instead of
    // the new coins. The space before "unlck" keeps it apart from that id.
    return made + (bFromStore ? "get_from_store " + id : Coins(player)) +
           Word(" unlck", player.geo.lUnlockedAquariumIndex);
}

std::string BuyBackground(Server&, const Request& request) {
    return Coins(Of(request));
}

template <void (IServerVudaDB::*sell)(const std::string&, int, int, bool)>
std::string Sell(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    // One template serves both kinds, and the name of the script alone decides between the two
    // replies. Renaming it in the table below without changing it here would turn sold fish into
    // decor.
    const bool bStore = request.Get("store") == "1", bFish = request.script == "k7_sellfish_2";
    (player.rules.*sell)(request.Get("dbid"), Number(request, "idx"), Number(request, "tid"), bStore);
    return (bFish ? "sell_fish " : "sell_decor ") + request.Get("idx") + " " + request.Get("tid") + " " +
           (bStore ? "add_to_store " + request.Get("dbid") : Coins(player));
}

std::string Feed(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    // Kept before the rules pay, because the client is told the old amount and the income
    // separately.
    const int64_t before = player.geo.lCoinsNum;
    for (size_t i = 0; i < player.fish.size(); i++) {
        const std::string name = "fs" + std::to_string(i);
        // A fish that the client does not name keeps its food and brings no change.
        if (!request.params.contains(name)) continue;
        TankFish& fish = player.fish[i];
        const int food = std::clamp(Number(request, name), 0, player.geo.lFoodStateMax);
        // The change has to be taken before the state is overwritten: a fish at 2 that is fed to 5
        // has a change of 3.
        fish.lFoodStateDelta = food - fish.lFoodState;
        fish.lFoodState = food;
    }
    player.rules.FoodUpdate(player.geo.lCurrentAquariumID, "");
    const std::string coins = std::to_string(player.lFoodCoins);
    return Word("coins_before_food", before) +
           (player.lFoodGems ? "foodcoinsprem " + coins + " " + std::to_string(player.lFoodGems)
                             : "foodcoins " + coins);
}

// data: count, then for each "place id flags x depth 0 scale 0"
std::string MoveDecor(Server&, const Request& request) {
    ScriptPlayer& player = Of(request);
    std::istringstream data(request.Get("data"));
    int count = 0;
    data >> count;
    for (size_t place; count > 0 && data >> place; count--) {
        std::string record, field;
        // The seven fields are joined by single spaces into the form that PlaceDecor makes.
        for (int i = 0; i < 7 && data >> field; i++) record += (i ? " " : "") + field;
        // A place beyond the list is ignored, but only after its fields were read. Skipping them
        // earlier would make the next entry start in the middle of this one.
        if (place < player.decor.size()) player.decor[place] = record;
    }
    player.rules.SaveDecor();
    return "";
}

// --- Friends and leaderboard: as the other client's scripts, and the thanks on top

std::string TakeLife(Server& server, const Request& request) {
    const std::string reply = server.AnswerAs("k7_fbm_getlive", request);
    PlayerState& geo = Of(request).geo;
    // The other script decides whether there is a life to take. The count goes up only if it
    // agreed and there is room below the maximum.
    if (!reply.starts_with("error") && geo.lLivesNum < geo.lMaxLives) geo.lLivesNum++;
    // The word carries the new total, not the difference.
    return reply.starts_with("error") ? reply : Word("live_add", geo.lLivesNum) + reply;
}

std::string SendLife(Server& server, const Request& request) {
    const std::string reply = server.AnswerAs("k7_fbm_sendlive", request);
    if (reply.starts_with("error")) return reply;
    ScriptPlayer& player = Of(request);
    // The same 2 coins and 0 gems stand as text in the reply. Both places have to change together,
    // or client and server would count differently.
    player.geo.lCoinsNum += 2;
    player.rules.ProcessFoodIncome();
    return reply + " sendlivecoinssprem " + request.Get("fid") + " 2 0";
}

template <const char* script>
std::string As(Server& server, const Request& request) {
    return server.AnswerAs(script, request);
}
// Arrays with names, because a string literal cannot be a template argument.
constexpr char kLeaderboard[] = "k7_mleaderboard_get", kAskForLife[] = "k7_fbm_liverequest",
               kMyRequests[] = "k7_fbm_getmyrequests", kFriendsRequests[] = "k7_fbm_getfriendsrequests",
               kFriendsData[] = "k7_fbm_getfriendsdata";

std::string UpdateLeaderboard(Server& server, const Request& request) {
    // A player has one row, found by uid. For a new one emplace returns the iterator to go on
    // with, as the old one may no longer be valid after the list has grown.
    auto entry =
        std::ranges::find(server.leaderboard, request.player->uid, &Server::LeaderboardEntry::linkid);
    if (entry == server.leaderboard.end()) entry = server.leaderboard.emplace(entry);
    entry->linkid = request.player->uid;
    entry->name = request.Get("runame");
    entry->icon = request.Get("icc");
    // Taken from the economy and not from the request, unlike name, icon and achievements.
    entry->level = std::to_string(Of(request).geo.lCurrentLevel);
    entry->achiev = request.Get("ach");
    return "leaderboard_changed";
}

// --- Development

std::string GetChangedItems(Server&, const Request& request) {
    std::string reply;
    for (const std::string& item : Of(request).mods) reply += "item_mod_data " + item + " ";
    return reply;
}

std::string ChangeItem(Server&, const Request& request) {
    // Added at the end without looking for an earlier change. An item changed twice is listed
    // twice, the latest last, and only for the player who changed it.
    Of(request).mods.push_back(request.Get("id") + " " + request.Get("price") + " " + request.Get("level") +
                               " " + request.Get("shop"));
    return "";
}

std::string Nothing(Server&, const Request&) {
    return "";
}

// A script that calls Of or reads request.player has to be entered with PLAYERS. The ones open to
// anybody do neither.
const StandInServer::Scripts kScripts({
    {"k7_reg", Server::ANYBODY, LogIn},
    {"k7_getstate", Server::PLAYERS, GetState},
    {"k7_getfriendstate", Server::PLAYERS, GetFriendState},
    {"k7_test_get_friends_list", Server::PLAYERS, GetTestFriends},
    {"k7_daily_process_2", Server::PLAYERS, StartDay},
    {"k7_getachievements", Server::PLAYERS, GetAchievements},
    {"k7_process_events", Server::PLAYERS, GetEvents},
    {"k7_gettankssp", Server::PLAYERS, GetStars},
    {"k7_getbuylog", Server::PLAYERS, GetPurchases},
    {"k7_accept_achiev", Server::PLAYERS, AcceptAchievement},
    {"k7_setoptions", Server::PLAYERS, SetOptions},

    {"k7_play", Server::PLAYERS, Play},
    {"k7_update_2", Server::PLAYERS, EndLevel},
    {"k7_updatelives", Server::PLAYERS, UpdateLives},
    {"k7_buylives", Server::PLAYERS, BuyLives},
    {"k7_buyturns", Server::PLAYERS, BuyTurns},
    {"k7_buybonus", Server::PLAYERS, BuyBonus},
    {"k7_usebonus", Server::PLAYERS, UseBonus},

    {"k7_settank", Server::PLAYERS, SetTank},
    {"k7_buyfish_2", Server::PLAYERS, Buy<&IServerVudaDB::BuyFish, true>},
    {"k7_buydecor", Server::PLAYERS, Buy<&IServerVudaDB::BuyDecor, false>},
    {"k7_buyback", Server::PLAYERS, BuyBackground},
    {"k7_sellfish_2", Server::PLAYERS, Sell<&IServerVudaDB::SellFish>},
    {"k7_selldecor", Server::PLAYERS, Sell<&IServerVudaDB::SellDecor>},
    {"k7_foodupdate", Server::PLAYERS, Feed},
    {"k7_updatedecor", Server::PLAYERS, MoveDecor},

    {"k7_get_leaderboard", Server::PLAYERS, As<kLeaderboard>},
    {"k7_get_leaderboard_test", Server::PLAYERS, As<kLeaderboard>},
    {"k7_update_leaderboard", Server::PLAYERS, UpdateLeaderboard},
    {"k7_liverequest", Server::PLAYERS, As<kAskForLife>},
    {"k7_getlive", Server::PLAYERS, TakeLife},
    {"k7_sendlive", Server::PLAYERS, SendLife},
    {"k7_getfriendsrequests", Server::PLAYERS, As<kFriendsRequests>},
    {"k7_getmyrequests", Server::PLAYERS, As<kMyRequests>},
    {"k7_getfriendsdata", Server::PLAYERS, As<kFriendsData>},

    {"k7_dev_loadmodtable", Server::PLAYERS, GetChangedItems},
    {"k7_dev_updateitem", Server::PLAYERS, ChangeItem},
    {"k7_gamelinkevent", Server::PLAYERS, Nothing},
    {"k7_load_error_log", Server::ANYBODY, Nothing},
});

}  // namespace
