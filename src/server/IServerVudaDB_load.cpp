// Reading the save file, and bringing the stored state into the game.
#include <algorithm>

#include "base/Numbers.h"
#include "server/IServerVudaDB.h"
#include "server/PlayerTables.h"
#include "server/PlayerTexts.h"

bool IServerVudaDB::LoadDB() {
    lNewDay = 0;
    bNoSaveFile = !ReadSaveFile();
    if (bNoSaveFile) {
        SaveDB();
    } else {
        GrantGloves();
        RestoreSystemData();
    }
    RestorePortrait();
    SetGameStateFromDB();
    host.Update();
    if (bNoSaveFile && storage.HasSetAside())
        host.MessageBox(host.GetString("sid_save_damaged"), "close_message_box");
    return !bNoSaveFile;
}

std::optional<VudaDB> IServerVudaDB::ReadPlayer(const std::string& dump) {
    VudaDB tables, player = PlayerTables::Empty();
    tables.Upload(dump);
    if (!tables.FindTable("Aquariums")) return std::nullopt;  // every version has saved it, if only empty
    if (player.Upload(dump) != NANODB_OK || !player.GetString("Users", "UID", "1", "UID"))
        return std::nullopt;
    player.ClearTable("ItemStats");
    return player;
}

// Takes the saved tables over, or leaves everything as it is. A file that holds no player is kept aside.
bool IServerVudaDB::ReadSaveFile() {
    const std::string text = storage.Load("", true).value_or("");
    if (text.empty()) return false;
    std::optional<VudaDB> saved = ReadPlayer(text);
    if (!saved) {
        storage.SetAside();
        return false;
    }
    nanodb = std::move(*saved);
    return true;
}

// Gloves came into the game later than the other tools: three for everybody, once. Who has more keeps them.
void IServerVudaDB::GrantGloves() {
    if (GetSystemParamI("BONUS5_INIT") != 0) return;
    SetSystemParamI("BONUS5_INIT", 1);
    if (User("BONUS5") < 3) SetUser("BONUS5", 3);
}

void IServerVudaDB::RestoreSystemData() {
    RestoreServerData();
    geo.bNeedFBConnect = GetSystemParamI("FB_CONNECT") == 1;
    geo.bNeedGSConnect = GetSystemParamI("GS_CONNECT") == 1;
    if (geo.bNeedGSConnect) host.CallSignIn("gameservice_signin");
    if (geo.bNeedFBConnect) host.CallSignIn("fb_signin");

    std::string language = System("game_language");
    if (!language.empty()) {
        if (language == "ru") language.clear();
        if (language != geo.sLanguageID) host.SetLang(language);
    }
    const std::string name = System("user_name");
    if (!name.empty()) host.sPlayerName = name;
}

// One that was drawn stays until the player chooses another.
void IServerVudaDB::RestorePortrait() {
    if (GetSystemParamI("icon_code") <= 0) SetSystemParamI("icon_code", host.lPlayerIconCode);
    host.lPlayerIconCode = GetSystemParamI("icon_code");
}

// --- The state of the game

void IServerVudaDB::SetGameStateFromDB() {
    RestoreCounters();
    ApplyOptions();
    if (geo.bMusic) host.SetMusicTimer();
    if (User("PLAYRND") != 0) SetUser("PLAYRND", 0);  // a level left unfinished has cost its life
    const bool newDay = StartDay();
    RefillLives();
    geo.lServerTime = ToInt(double(Now()));
    RestoreTanks();
    RestoreAchievements();
    host.SetLevel(geo.lCurrentLevel);
    if (IsDailyGiftOpen()) return;  // the player may have seen it
    // A gift that still waits was another state's.
    geo.bNeedAcceptDailyGift = host.bShowDailyGiftOnLoaded = false;
    OfferDailyGift(newDay);
}

void IServerVudaDB::RestoreCounters() {
    for (const StoredCounter& stored : kCounters) {
        geo.*stored.counter = int32_t(std::clamp<int64_t>(User(stored.collumn), INT32_MIN, INT32_MAX));
        if (stored.coming) geo.*stored.coming = 0;
    }
    geo.lCurrentLevel = std::max(geo.lCurrentLevel, 1);
    const int tanks = int(items.DBAquariumsList.size());
    if (tanks > 0) {
        if (geo.lCurrentAquariumID < 0 || geo.lCurrentAquariumID >= tanks) geo.lCurrentAquariumID = 0;
        geo.lUnlockedAquariumIndex = std::clamp(geo.lUnlockedAquariumIndex, 0, tanks - 1);
    }
    for (int code = 0; code < M3_BONUSES_NUM; code++)
        geo.BonusNum[code] = nanodb.GetInt("Users", "UID", "1", "BONUS" + std::to_string(code));
    if (geo.lCurrentLevel > 1 && !geo.bPlayMode) host.SetTutorialState();

    const int64_t stored = User("ULT_VAL");
    const int64_t elapsed = Now() - User("ULT");
    if (elapsed > 0)
        SetUnlimLivesTime(std::max<int64_t>(0, stored - elapsed));
    else
        geo.lUnlimLivesTimeSeconds = ToInt(double(stored));
}

// The last state was applied on another day of the year, earlier or later.
bool IServerVudaDB::IsNewDay() {
    return User("LASTDAY") != clock.Day(Now()).dayOfYear + 1;
}

bool IServerVudaDB::StartDay() {
    if (!IsNewDay()) return false;
    lNewDay = 1;
    SetUser("LASTDAY", clock.Day(Now()).dayOfYear + 1);
    ProcessAchiev("daily", 1);
    SetUser("DAY_IP", 0);
    return true;
}

void IServerVudaDB::ComeBack() {
    OfferDailyGift(StartDay());
    UpdateHunger();
}

void IServerVudaDB::RestoreTanks() {
    const int last = std::min<int>(geo.lUnlockedAquariumIndex, int(items.DBAquariumsList.size()) - 1);
    for (int id = 0; id <= last; id++)
        host.SetAquariumSP(id, nanodb.GetInt("Aquariums", "ID", std::to_string(id), "SP"));
    LoadAquarium(geo.lCurrentAquariumID);

    PlayerTexts::ShowStore(nanodb.GetText("Stores", "OWNER", "1", "STORE_DATA"), host);
    PlayerTexts::MarkBought(nanodb.GetText("BuyLogs", "OWNER", "1", "LOG_DATA"), items);
}

void IServerVudaDB::RestoreAchievements() {
    for (const std::string id : PlayerTables::kAchievements)
        host.UpdateAchievState(id, nanodb.GetInt("Achievements", "OWNER", "1", id),
                               nanodb.GetInt("Achievements", "OWNER", "1", id + "_F"));
    // Nobody has opened the first tank, but it counts.
    if (nanodb.GetInt("Achievements", "OWNER", "1", "UNLOCKED") <= 0)
        host.UpdateAchievState("unlocked", 1, -1);
}

// A gift waits until the player has taken it, however the game ends meanwhile. With more than one, each start
// offers the oldest. A day that begins again, with the state of another device, brings no second one.
void IServerVudaDB::OfferDailyGift(bool bNewDay) {
    const int count = int(geo.DailyGiftsList.size());
    int waiting = std::clamp(GetSystemParamI("GIFT_WAITS"), 0, count - 1);
    int64_t next = User("DGIFT");
    if (next < 0 || next >= count) next = 0;
    if (bNewDay && GetSystemParamI("GIFT_DAY") != User("LASTDAY")) {
        next = (next + 1) % count;
        SetUser("DGIFT", next);
        SetSystemParamI("GIFT_WAITS", ++waiting);
    }
    if (waiting == 0) return;
    geo.lDailyGiftsIndex = int32_t(next);
    geo.lDailyGiftID = geo.DailyGiftsList[(next + count - waiting) % count];
    geo.bNeedAcceptDailyGift = host.bShowDailyGiftOnLoaded = true;
}
