// What each word of a reply does. The reader doesn't know which request is answered:
// any word may come in any reply.
#include <algorithm>

#include "base/Numbers.h"
#include "engine/PlayerState.h"
#include "records/ItemDatabase.h"
#include "server/IServerPhp.h"
#include "server/ServerHost.h"
#include "server/ServerReply.h"
#include "server/SocialWords.h"

void IServerPhp::ProcessDataFromServer(std::span<const uint8_t> bytes) {
    ServerReply reply(bytes);
    // What is no word is passed over.
    while (reply.Next())
        ApplyCounter(reply) || ApplyWord(reply) || ApplyList(reply) || ReadSocialWord(reply, *this, host);
    host.Update();
}

bool IServerPhp::ApplyCounter(ServerReply& reply) {
    static constexpr struct {
        std::string_view word;
        int32_t PlayerState::*counter;
        int32_t PlayerState::*coming = nullptr;  // what flies there: the server has paid it already
    } kCounters[] = {
        {"coins", &PlayerState::lCoinsNum, &PlayerState::lCoinsComing},
        {"coins_update", &PlayerState::lCoinsNum, &PlayerState::lCoinsComing},
        {"coins_before_food", &PlayerState::lCoinsNum, &PlayerState::lCoinsComing},
        {"prem", &PlayerState::lPremNum, &PlayerState::lPremComing},
        {"prem_update", &PlayerState::lPremNum, &PlayerState::lPremComing},
        {"lives", &PlayerState::lLivesNum},
        {"live_add", &PlayerState::lLivesNum},
        {"live_regen_time", &PlayerState::lRefillTimeSeconds},
        {"ults", &PlayerState::lUnlimLivesTimeSeconds},
        {"lsrow", &PlayerState::lLooseRow},
        {"unlck", &PlayerState::lUnlockedAquariumIndex},
        {"srvtm", &PlayerState::lServerTime},
        {"tank_ut", &PlayerState::lCurrentAquariumUpdateTime},
    };
    const auto* row = FindWord(kCounters, reply.sWord);
    if (!row) return false;
    const int32_t value = reply.Number();
    if (reply.IsCut()) return true;
    geo.*row->counter = value;
    if (row->coming) geo.*row->coming = 0;
    return true;
}

// Words with a fixed number of arguments. They act only when all of these are there.
bool IServerPhp::ApplyWord(ServerReply& reply) {
    using Php = IServerPhp;
    using Args = Arguments;
    static constexpr auto Int = [](const std::string& text) { return TextToInt(text); };
    static constexpr auto Pass = [](Php&, const Args&) {};
    static constexpr struct {
        std::string_view word;
        size_t arguments;
        void (*apply)(Php& me, const Args& args);
    } kWords[] = {
        {"netid", 1, Pass},
        {"synctime", 1, Pass},
        {"llt", 1, Pass},

        // Levels
        {"level", 1, [](Php& me, const Args& args) { me.SetLevel(Int(args[0])); }},
        {"play_start", 1,
         [](Php& me, const Args& args) {
             me.dwPlayRndCode = uint32_t(Int(args[0]));
             me.host.OpenLevel(true);
         }},
        {"add_turns", 1,
         [](Php& me, const Args& args) {
             me.host.AddLevelTurns(Int(args[0]));
             me.geo.lCurrentLevelPremSpent = 1;
         }},
        {"bns0", 1, [](Php& me, const Args& args) { me.SetBonus(M3_BONUS_1, Int(args[0])); }},
        {"bns1", 1, [](Php& me, const Args& args) { me.SetBonus(M3_BONUS_2, Int(args[0])); }},
        {"bns2", 1, [](Php& me, const Args& args) { me.SetBonus(M3_BONUS_3, Int(args[0])); }},
        {"bns3", 1, [](Php& me, const Args& args) { me.SetBonus(M3_BONUS_4, Int(args[0])); }},
        {"bns4", 1, [](Php& me, const Args& args) { me.SetBonus(M3_BONUS_5, Int(args[0])); }},
        {"bns5", 1, [](Php& me, const Args& args) { me.SetBonus(M3_BONUS_6, Int(args[0])); }},

        // Achievements, gifts, options
        {"ach", 3,
         [](Php& me, const Args& args) { me.host.UpdateAchievState(args[0], Int(args[1]), Int(args[2])); }},
        {"achd", 2,
         [](Php& me, const Args& args) { me.host.UpdateAchievState(args[0], Int(args[1]), -1, true); }},
        {"achiev_accept", 2,
         [](Php& me, const Args& args) { me.host.UpdateAchievState(args[0], 0, Int(args[1]), false, true); }},
        {"daily_gift", 1,
         [](Php& me, const Args& args) {
             me.geo.lDailyGiftID = Int(args[0]);
             me.host.OpenDailyGift(true);
         }},
        {"event_completed", 1, [](Php& me, const Args& args) { me.host.OpenEvent(true, Int(args[0])); }},
        {"opts", 1, [](Php& me, const Args& args) { me.SetOptionBits(Int(args[0])); }},

        // Tanks
        {"atank", 1, [](Php& me, const Args& args) { me.ShowTank(Int(args[0])); }},
        {"tank_sp", 1,
         [](Php& me, const Args& args) {
             me.geo.lAquariumSP = Int(args[0]);
             me.host.SetAquariumSP(me.geo.lCurrentAquariumID, me.geo.lAquariumSP);
         }},
        {"new_fish", 3,
         [](Php& me, const Args& args) {
             me.host.PlaceFish(args[0], Int(args[2]), Int(args[1]));
             me.items.MarkObjectByLogData(args[0]);
         }},
        {"new_decor", 2,
         [](Php& me, const Args& args) {
             me.host.PlaceNewDecor(args[0], Int(args[1]));
             me.items.MarkObjectByLogData(args[0]);
         }},
        {"sell_fish", 2,
         [](Php& me, const Args& args) {
             me.host.Process_ServerSellFish(Int(args[0]), Int(args[1]), false);
         }},
        {"sell_decor", 2,
         [](Php& me, const Args& args) {
             me.host.Process_ServerSellDecor(Int(args[0]), Int(args[1]), false);
         }},
        {"get_from_store", 1, [](Php& me, const Args& args) { me.host.AddStoreItem(Int(args[0]), -1); }},
        {"add_to_store", 1, [](Php& me, const Args& args) { me.host.AddStoreItem(Int(args[0]), 1); }},
        {"foodcoins", 1, [](Php& me, const Args& args) { me.host.ProcessFoodIncome(Int(args[0]), 0); }},
        {"foodcoinsprem", 2,
         [](Php& me, const Args& args) { me.host.ProcessFoodIncome(Int(args[0]), Int(args[1])); }},

        // Friends
        {"sendlivecoinssprem", 3,
         [](Php& me, const Args& args) {
             me.host.ProcessSendLiveIncome(args[0], Int(args[1]), Int(args[2]));
         }},
        {"friend_view_mode", 1, [](Php& me, const Args& args) { me.host.SetFriendMode(args[0]); }},

        // Development
        {"item_mod_data", 4, [](Php& me, const Args& args) { me.ModifyItem(args); }},
    };
    const auto* row = FindWord(kWords, reply.sWord);
    if (!row) return false;
    Arguments args;
    while (args.size() < row->arguments) args.push_back(reply.Text());
    if (!reply.IsCut()) row->apply(*this, args);
    return true;
}

bool IServerPhp::ApplyList(ServerReply& reply) {
    static constexpr struct {
        std::string_view word;
        void (IServerPhp::*read)(ServerReply& reply);
    } kLists[] = {
        {"login", &IServerPhp::ReadLogin},
        {"error", &IServerPhp::ReadError},
        {"test_friends_list", &IServerPhp::ReadFriends},
        {"tanks_stars", &IServerPhp::ReadTanksStars},
        {"tank_fishes", &IServerPhp::ReadFish},
        {"tank_decor", &IServerPhp::ReadDecor},
        {"store_data", &IServerPhp::ReadStore},
        {"buy_log_data", &IServerPhp::ReadBuyLog},
    };
    const auto* row = FindWord(kLists, reply.sWord);
    if (!row) return false;
    (this->*row->read)(reply);
    return true;
}

// Everything that the game must know follows.
void IServerPhp::ReadLogin(ServerReply& reply) {
    if (!login.Read(reply)) return;
    bLogged = true;
    if (bShowDevOptions) DevLoadModTable();
    LoadState();
    GetAchievements();
    GetAquariumsSP();
    GetBuyLog();
    if (lNetCode == kNetDevelopment) LoadTestFriendsList();
    ProcessDaily();
    ProcessEvents();
}

void IServerPhp::ReadError(ServerReply& reply) {
    const std::string text = reply.Error();
    if (text == "not_enough_coins") host.MessageBox(host.GetString("sid_no_coins"), "close_message_box");
    if (text == "not_enough_prem") host.MessageBox(host.GetString("sid_no_prem"), "close_message_box");
}

void IServerPhp::SetLevel(int level) {
    host.SetLevel(level);
    host.bServerStateLoaded = true;
    if (M3UserData* own = host.FindFriendDataByNetID(sNetID)) own->level = level;
}

void IServerPhp::SetBonus(int code, int amount) {
    geo.BonusNum[code] = amount;
    const bool bTool = code == M3_BONUS_1 || code == M3_BONUS_2 || code == M3_BONUS_6;
    if (bTool && geo.bPlayMode) host.UpdateBonusState(code);
    geo.lCurrentLevelPremSpent = 1;
}

void IServerPhp::SetOptionBits(int options) {
    geo.bSound = !(options & OPTIONS_SOUND_OFF);
    geo.bMusic = !(options & OPTIONS_MUSIC_OFF);
    if (geo.bMusic) host.SetMusicTimer();
}

// The friends of a test account have no names; the player is one of them.
void IServerPhp::ReadFriends(ServerReply& reply) {
    host.ClearFriends();
    for (int count = reply.Number(); count > 0; count--) {
        const std::string uid = reply.Text(), netid = reply.Text();
        const int level = reply.Number();
        if (reply.IsCut()) return;
        M3UserData& user = host.AddFriendData(uid, netid, "user_" + uid, level);
        if (netid != sNetID) continue;
        user.icon = host.sPlayerIcon;
        user.name = host.sPlayerName;
    }
}

// What a developer has changed of an item, beside what the game was shipped with
void IServerPhp::ModifyItem(const Arguments& args) {
    ItemDesc* item = items.GetObjectDesc(args[0]);
    if (!item) return;
    const int price = TextToInt(args[1]), level = TextToInt(args[2]), shop = TextToInt(args[3]);
    if (price == item->Int("price") && level == item->Int("level") && shop == item->Int("shop")) return;
    item->Set("mod_data", "true");
    item->Set("mod_price", std::to_string(price));
    item->Set("mod_level", std::to_string(level));
    item->Set("mod_shop", std::to_string(shop));
}
