// The player's tables, saving them, and bringing a saved state into the game.
#include <algorithm>

#include "base/Numbers.h"
#include "engine/Parser.h"
#include "server/IServerVudaDB.h"

namespace {

constexpr double kSaveDelay = 2;  // seconds from a change to the save that holds it

struct UsersCollumn {
    const char* name;
    int value;  // of a new player
};
constexpr UsersCollumn kUsers[] = {
    {"COINS", 1500},     {"PREM", 15},       {"LEVEL", 1},
    {"LIVES", 5},        {"LLT", 0},  // Unix time of the last refill of lives
    {"UNLOCKED", 0},     {"ACTIVE_TANK", 0}, {"OPTIONS", 0},
    {"PLAYS", 0},                                             // levels finished
    {"BONUS0", 3},       {"BONUS1", 3},      {"LASTDAY", 0},  // day of the year, from 1
    {"DAYLIVES", 0},     {"ACCLIVES", 0},    {"PLAYRND", 0},  // 1 while a level is being played
    {"PREM_E_CYCLE", 0},                                      // gems from feeding: step of the cycle,
    {"PREM_E_VAL", 0},                                        // food points left before the next gem,
    {"INCOME_PREM", 0},                                       // all of them
    {"BONUS2", 1},       {"BONUS3", 1},      {"BONUS4", 1},
    {"DGIFT", 0},                                         // place of the next daily gift in the list of gifts
    {"LOOSE_ROW", 0},    {"BONUS5", 3},      {"ULT", 0},  // Unix time at which ULT_VAL was stored
    {"ULT_VAL", 0},                                       // seconds of unlimited lives left then
    {"DAY_IP", 0},                                        // gems from feeding today
};

// Each has two columns: what has been counted, and, with "_F" behind the name, the prizes taken.
constexpr const char* kAchievements[] = {
    "PLAYS", "LEVEL", "GGOLD", "COINS", "BLAST", "FEED", "PRISM",  "FISH", "UNLOCKED", "SPENT", "DAILY",
    "DECOR", "BACK",  "BOMB",  "MINE",  "DYNA",  "TPD",  "FISHER", "CRAB", "HARP",     "TRID",  "HAND"};

struct {
    int32_t PlayerState::*counter;
    const char* collumn;
} constexpr kCounters[] = {
    {&PlayerState::lCoinsNum, "COINS"},
    {&PlayerState::lPremNum, "PREM"},
    {&PlayerState::lCurrentLevel, "LEVEL"},
    {&PlayerState::lLivesNum, "LIVES"},
    {&PlayerState::lUnlockedAquariumIndex, "UNLOCKED"},
    {&PlayerState::lCurrentAquariumID, "ACTIVE_TANK"},
    {&PlayerState::lLooseRow, "LOOSE_ROW"},
};

// The order of tables and columns is that of the save file.
VudaDB EmptyTables() {
    VudaDB db;
    VudaDB::Texts users = {"UID"};
    for (const UsersCollumn& collumn : kUsers) users.push_back(collumn.name);
    VudaDB::Ints types(users.size(), NANODB_TYPE_INT);
    types[0] = NANODB_TYPE_STRING;
    db.CreateTable("Users", users, types);
    db.CreateTable("BuyLogs", {"OWNER", "LOG_DATA"});
    db.CreateTable("Aquariums", {"ID", "SP", "STARS", "BACK", "FISH_DATA", "DECOR_DATA", "UPDATETIME"});
    db.CreateTable("Stores", {"OWNER", "STORE_DATA"});
    VudaDB::Texts achievements = {"OWNER"};
    for (const std::string id : kAchievements) {
        achievements.push_back(id);
        achievements.push_back(id + "_F");
    }
    db.CreateTable("Achievements", achievements);
    db.CreateTable("ItemStats", {"ID", "BUY", "SELL"},
                   {NANODB_TYPE_STRING, NANODB_TYPE_INT, NANODB_TYPE_INT});
    db.SetTableSyncDeltaType("ItemStats");
    db.CreateTable("SystemData", {"ID", "VALUE"});
    db.SetTableSystemFlag("SystemData");
    return db;
}

VudaDB NewPlayer() {
    VudaDB db = EmptyTables();
    db.Insert("Users", {"UID"}, {"1"});
    for (const UsersCollumn& collumn : kUsers)
        db.UpdateS("Users", "UID", "1", collumn.name, std::to_string(collumn.value));
    db.Insert("BuyLogs", {"OWNER"}, {"1"});
    db.Insert("Stores", {"OWNER"}, {"1"});
    const VudaDB::Texts& achievements = db.FindTable("Achievements")->Collumns;
    VudaDB::Texts zeros(achievements.size(), "0");
    zeros[0] = "1";
    db.Insert("Achievements", achievements, zeros);
    return db;
}

}  // namespace

IServerVudaDB::IServerVudaDB(const ServerContext& context, const ServerSettings& settings)
    : nanodb(NewPlayer()),
      geo(context.geo),
      host(context.host),
      items(context.items),
      storage(context.storage),
      clock(context.clock),
      random(context.random),
      lNetCode(context.lNetCode),
      requests(context.transport, settings) {
    sNetID = host.sNetID;
    host.lPlayerIconCode = 1 + random.Below(68);
}

void IServerVudaDB::Init() {
    SetUser("DGIFT", random.Below(int(geo.DailyGiftsList.size())));
}

void IServerVudaDB::ProcessFrame(double fDeltaTime) {
    if (bNeedDBSave) {
        fDBSaveTimer -= fDeltaTime;
        if (fDBSaveTimer <= 0) SavePending();
    } else if (nanodb.bDBUpdated) {
        bNeedDBSave = true;
        fDBSaveTimer = kSaveDelay;
    }
    requests.ProcessFrame();
}

// --- Counters and stored values

void IServerVudaDB::Set(Counter counter, int64_t value) {
    geo.*counter = ToInt(double(value));
    for (const auto& known : kCounters)
        if (known.counter == counter) SetUser(known.collumn, geo.*counter);
}

void IServerVudaDB::AddBonus(int code, int amount) {
    geo.BonusNum[code] += amount;
    StoreBonus(code);
}

void IServerVudaDB::StoreBonus(int code) {
    SetUser("BONUS" + std::to_string(code), geo.BonusNum[code]);
}

void IServerVudaDB::SetUnlimLivesTime(int64_t seconds) {
    geo.lUnlimLivesTimeSeconds = ToInt(double(seconds));
    SetUser("ULT", Now());
    SetUser("ULT_VAL", geo.lUnlimLivesTimeSeconds);
}

int64_t IServerVudaDB::User(std::string_view collumn) {
    const std::string* text = nanodb.GetString("Users", "UID", "1", collumn);
    const double value = text ? ToNumber(*text) : 0;
    return std::abs(value) < 1e15 ? int64_t(value) : 0;  // wide enough for times after 2038
}

void IServerVudaDB::SetUser(const std::string& collumn, int64_t value) {
    nanodb.UpdateS("Users", "UID", "1", collumn, std::to_string(value));
}

std::string IServerVudaDB::System(std::string_view id) {
    const std::string* value = nanodb.GetString("SystemData", "ID", id, "VALUE");
    return value ? *value : "";
}

void IServerVudaDB::SetSystem(const std::string& id, const std::string& value) {
    nanodb.UpdateS("SystemData", "ID", id, "VALUE", value, true);
}

// --- The save file

void IServerVudaDB::SaveDB() {
    storage.Save(nanodb.Dump(), "", true);
}

void IServerVudaDB::SavePending() {
    if (!bNeedDBSave && !nanodb.bDBUpdated) return;
    bNeedDBSave = false;
    nanodb.bDBUpdated = false;
    SaveDB();
}

bool IServerVudaDB::LoadDB() {
    lNewDay = 0;
    bNoSaveFile = !ReadSaveFile();
    if (bNoSaveFile) {
        SaveDB();
    } else {
        GrantGloves();
        RestoreSystemData();
    }
    SetGameStateFromDB();
    host.Update();
    return !bNoSaveFile;
}

// Takes the saved tables over, or leaves everything as it is. A file that holds no player is kept aside.
bool IServerVudaDB::ReadSaveFile() {
    const std::string text = storage.Load("", true).value_or("");
    if (text.empty()) return false;
    VudaDB saved = EmptyTables();
    if (saved.Upload(text) != NANODB_OK || !saved.GetString("Users", "UID", "1", "UID")) {
        storage.SetAside();
        return false;
    }
    nanodb = std::move(saved);
    nanodb.ClearTable("ItemStats");
    return true;
}

// Gloves came into the game later than the other tools: three for everybody, once.
void IServerVudaDB::GrantGloves() {
    if (GetSystemParamI("BONUS5_INIT") != 0) return;
    SetSystemParamI("BONUS5_INIT", 1);
    SetUser("BONUS5", 3);
}

void IServerVudaDB::RestoreSystemData() {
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
    geo.bNeedAcceptDailyGift = false;
    if (newDay) OfferDailyGift();
}

void IServerVudaDB::RestoreCounters() {
    for (const auto& known : kCounters)
        geo.*known.counter = nanodb.GetInt("Users", "UID", "1", known.collumn);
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

// True when the last state was applied on another day, earlier or later.
bool IServerVudaDB::StartDay() {
    const int today = clock.Day(Now()).dayOfYear + 1;
    if (User("LASTDAY") == today) return false;
    lNewDay = 1;
    SetUser("LASTDAY", today);
    ProcessAchiev("daily", 1);
    SetUser("DAY_IP", 0);
    return true;
}

void IServerVudaDB::RestoreTanks() {
    const int last = std::min<int>(geo.lUnlockedAquariumIndex, int(items.DBAquariumsList.size()) - 1);
    for (int id = 0; id <= last; id++)
        host.SetAquariumSP(id, nanodb.GetInt("Aquariums", "ID", std::to_string(id), "SP"));
    LoadAquarium(geo.lCurrentAquariumID);

    host.ClearStore();
    const std::string* store = nanodb.GetString("Stores", "OWNER", "1", "STORE_DATA");
    for (Parser data(store ? *store : ""); !data.IsEOF();) {
        const int id = ToInt(data.GetNumber());
        host.SetStoreItem(id, ToInt(data.GetNumber()));
    }
    const std::string* log = nanodb.GetString("BuyLogs", "OWNER", "1", "LOG_DATA");
    for (Parser data(log ? *log : ""); !data.IsEOF();) items.MarkObjectByLogData(data.GetToken());
}

void IServerVudaDB::RestoreAchievements() {
    for (const std::string id : kAchievements)
        host.UpdateAchievState(id, nanodb.GetInt("Achievements", "OWNER", "1", id),
                               nanodb.GetInt("Achievements", "OWNER", "1", id + "_F"));
}

void IServerVudaDB::OfferDailyGift() {
    const int64_t count = int64_t(geo.DailyGiftsList.size());
    int64_t index = User("DGIFT");
    if (index < 0 || index >= count) index = 0;
    geo.lDailyGiftID = geo.DailyGiftsList[index];
    geo.bNeedAcceptDailyGift = true;
    host.bShowDailyGiftOnLoaded = true;
    geo.lDailyGiftsIndex = int32_t((index + 1) % count);
    SetUser("DGIFT", geo.lDailyGiftsIndex);
}
