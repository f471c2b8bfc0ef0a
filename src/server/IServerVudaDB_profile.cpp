// Achievements, the daily gift, options, language, profile and sign-in wishes.
#include <algorithm>
#include <iterator>

#include "server/IServerVudaDB.h"

namespace {

constexpr int kPrizes[] = {5, 7, 10, 15, 20};  // gems for the levels of an achievement
constexpr int kGiftCoins = 500;
constexpr int kGiftSeconds = 900;  // of unlimited lives

std::string AchievCollumn(std::string id) {
    for (char& c : id)
        if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
    return id;
}

}  // namespace

void IServerVudaDB::ProcessAchiev(const std::string& id, int add_val, bool bSetVal) {
    if (add_val <= 0) return;
    const std::string collumn = AchievCollumn(id);
    const int64_t counted = bSetVal ? 0 : nanodb.GetInt("Achievements", "OWNER", "1", collumn);
    const int counter = int(std::min<int64_t>(counted + add_val, INT32_MAX));
    nanodb.UpdateS("Achievements", "OWNER", "1", collumn, std::to_string(counter), true);
    host.UpdateAchievState(id, counter, -1);
}

void IServerVudaDB::AcceptAchiev(const std::string& id) {
    ItemDesc* record = items.GetAchievDesc(id);
    if (!record) return;
    const std::string collumn = AchievCollumn(id);
    const int level = nanodb.GetInt("Achievements", "OWNER", "1", collumn + "_F");
    if (level < 0 || level >= int(std::size(kPrizes))) return;
    const int needed = record->Int("level_counter" + std::to_string(level));
    if (nanodb.GetInt("Achievements", "OWNER", "1", collumn) < needed) return;

    Add(&PlayerState::lPremNum, kPrizes[level]);
    const std::string reached = std::to_string(level + 1);
    record->Set("achiev_prize_state", reached);
    nanodb.UpdateS("Achievements", "OWNER", "1", collumn + "_F", reached);
    host.Update();
    MSync();
    host.OpenAchievements(false);
}

void IServerVudaDB::AcceptDailyGift(int id) {
    if (!geo.bNeedAcceptDailyGift) return;
    geo.bNeedAcceptDailyGift = false;
    SetSystemParamI("GIFT_WAITS", 0);
    switch (id) {
        case 0:
            return Add(&PlayerState::lCoinsNum, kGiftCoins);
        case 1:
        case 2:
        case 3:
            return Add(&PlayerState::lPremNum, id);
        case 4:
            return AddBonus(M3_BONUS_3, 1);
        case 5:
            return AddBonus(M3_BONUS_4, 1);
        case 6:
            return AddBonus(M3_BONUS_5, 1);
        case 7:
            return AddBonus(M3_BONUS_1, 1);
        case 8:
            return SetUnlimLivesTime(int64_t(geo.lUnlimLivesTimeSeconds) + kGiftSeconds);
    }
}

void IServerVudaDB::SetOptions(int options, int set_clear) {
    const int stored = int(User("OPTIONS"));
    SetUser("OPTIONS", set_clear == 1 ? stored | options : stored & ~options);
    ApplyOptions();
}

void IServerVudaDB::ApplyOptions() {
    const int64_t options = User("OPTIONS");
    geo.bSound = !(options & OPTIONS_SOUND_OFF);
    geo.bMusic = !(options & OPTIONS_MUSIC_OFF);
}

void IServerVudaDB::SetLang(const std::string& id) {
    SetSystem("game_language", id);
}

void IServerVudaDB::UpdatePlayerProfile() {
    SetSystem("user_name", host.sPlayerName);
    SetSystemParamI("icon_code", host.lPlayerIconCode);
}

void IServerVudaDB::SetSystemParamI(const std::string& name, int val) {
    SetSystem(name, std::to_string(val));
}

int IServerVudaDB::GetSystemParamI(const std::string& name) {
    return nanodb.GetInt("SystemData", "ID", name, "VALUE");
}

void IServerVudaDB::SetFBConnect(bool v) {
    if (lNetCode == kNetStore2) return;
    SetSystemParamI("FB_CONNECT", v);
    geo.bNeedFBConnect = v;
    SaveDB();
    host.CallSignIn(v ? "fb_signin" : "fb_signout");
}

void IServerVudaDB::SetGSConnect(bool v) {
    SetSystemParamI("GS_CONNECT", v);
    geo.bNeedGSConnect = v;
    SaveDB();
    host.CallSignIn(v ? "gameservice_signin" : "gameservice_signout");
}
