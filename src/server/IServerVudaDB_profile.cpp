// Achievements, the daily gift, options, language, profile and sign-in wishes.
#include <algorithm>

#include "engine/Prices.h"
#include "server/IServerVudaDB.h"

namespace {

// Turns an id into the name of its column: "plays" becomes "PLAYS". Only a to z change, so digits
// and other characters pass through.
std::string AchievCollumn(std::string id) {
    for (char& c : id)
        if (c >= 'a' && c <= 'z') c -= 'a' - 'A';
    return id;
}

}  // namespace

// Adds to the stored counter, or replaces it when bSetVal is true, since counting then starts from
// 0. An add_val of 0 or less changes nothing. The sum is made in 64 bits and stops at INT32_MAX.
void IServerVudaDB::ProcessAchiev(const std::string& id, int add_val, bool bSetVal) {
    if (add_val <= 0) return;
    const std::string collumn = AchievCollumn(id);
    const int64_t counted = bSetVal ? 0 : nanodb.GetInt("Achievements", "OWNER", "1", collumn);
    const int counter = int(std::min<int64_t>(counted + add_val, INT32_MAX));
    Write("Achievements", "OWNER", "1", collumn, std::to_string(counter), true);
    host.UpdateAchievState(id, counter, -1);
}

// The "_F" column holds the number of prizes already taken, which is also the index of the next
// one. With 1 stored, the counter must reach level_counter1, kAchievementPrizes[1] is paid and 2
// is stored.
void IServerVudaDB::AcceptAchiev(const std::string& id) {
    ItemDesc* record = items.GetAchievDesc(id);
    if (!record) return;
    const std::string collumn = AchievCollumn(id);
    const int level = nanodb.GetInt("Achievements", "OWNER", "1", collumn + "_F");
    // After the last prize the level equals the size of the table, so nothing more is paid.
    if (level < 0 || level >= int(kAchievementPrizes.size())) return;
    const int needed = record->Int("level_counter" + std::to_string(level));
    if (nanodb.GetInt("Achievements", "OWNER", "1", collumn) < needed) return;

    Add(&PlayerState::lPremNum, kAchievementPrizes[level]);
    const std::string reached = std::to_string(level + 1);
    record->Set("achiev_prize_state", reached);
    Write("Achievements", "OWNER", "1", collumn + "_F", reached);
    host.Update();
    MSync();
    host.OpenAchievements(false);
}

void IServerVudaDB::AcceptDailyGift(int id) {
    if (!geo.bNeedAcceptDailyGift) return;
    // Cleared before paying, so a second call for the same offer brings nothing. An id outside
    // kGifts pays nothing but still uses the offer up.
    geo.bNeedAcceptDailyGift = false;
    if (id >= 0 && id < int(kGifts.size())) TakeGift(kGifts[id]);
    SetSystemParamI("GIFT_WAITS", std::max(0, GetSystemParamI("GIFT_WAITS") - 1));
    // OfferDailyGift compares this with LASTDAY and adds no further gift for the same day.
    SetSystemParamI("GIFT_DAY", int(User("LASTDAY")));
}

void IServerVudaDB::TakeGift(const Gift& gift) {
    switch (gift.kind) {
        case GiftKind::Coins:
            return Add(&PlayerState::lCoinsNum, gift.amount);
        case GiftKind::Gems:
            return Add(&PlayerState::lPremNum, gift.amount);
        case GiftKind::Booster:
            return AddBonus(gift.bonus, gift.amount);
        case GiftKind::UnlimLives:
            // Added to the time still left, in 64 bits so that the sum can't overflow an int.
            return SetUnlimLivesTime(int64_t(geo.lUnlimLivesTimeSeconds) + gift.amount);
    }
}

void IServerVudaDB::SetOptions(int options, int set_clear) {
    const int stored = int(User("OPTIONS"));
    // The options are bits: with 5 stored, option 4 stays set for set_clear 1, and any other value
    // leaves 1.
    SetUser("OPTIONS", set_clear == 1 ? stored | options : stored & ~options);
    ApplyOptions();
}

void IServerVudaDB::ApplyOptions() {
    const int64_t options = User("OPTIONS");
    // The bits mean "off", so a stored 0 has both sound and music on.
    geo.bSound = !(options & OPTIONS_SOUND_OFF);
    geo.bMusic = !(options & OPTIONS_MUSIC_OFF);
}

void IServerVudaDB::SetLang(const std::string& id) {
    // Stored only; RestoreSystemData hands it to the host at the next load.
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
    // Stored as 1 or 0; RestoreSystemData signs in again only for 1.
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
