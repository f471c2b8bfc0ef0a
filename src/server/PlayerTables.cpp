#include "server/PlayerTables.h"

namespace {

struct UsersCollumn {
    const char* name;
    int value;  // of a new player
};
constexpr UsersCollumn kUsers[] = {
    {"COINS", 1500},      // coins
    {"PREM", 15},         // gems
    {"LEVEL", 1},         // the next one to play
    {"LIVES", 5},         // lives
    {"LLT", 0},           // Unix time of the last refill of lives
    {"UNLOCKED", 0},      // highest tank that the player may enter
    {"ACTIVE_TANK", 0},   // the tank shown
    {"OPTIONS", 0},       // bits: 1 sound off, 2 music off
    {"PLAYS", 0},         // levels finished
    {"BONUS0", 3},        // harpoons
    {"BONUS1", 3},        // tridents
    {"LASTDAY", 0},       // day of the year, from 1, on which the game was last started
    {"DAYLIVES", 0},      // number of the last upload of this state to the server
    {"ACCLIVES", 0},      // that of the last one by another device
    {"PLAYRND", 0},       // 1 while a level is being played
    {"PREM_E_CYCLE", 0},  // gems from feeding: step of their cycle
    {"PREM_E_VAL", 0},    // food points left before the next gem
    {"INCOME_PREM", 0},   // gems from feeding in all
    {"BONUS2", 1},        // mines
    {"BONUS3", 1},        // dynamite
    {"BONUS4", 1},        // prisms
    {"DGIFT", 0},         // place of the next daily gift in the list of gifts
    {"LOOSE_ROW", 0},     // levels lost in a row
    {"BONUS5", 3},        // gloves
    {"ULT", 0},           // Unix time at which ULT_VAL was stored
    {"ULT_VAL", 0},       // seconds of unlimited lives left then
    {"DAY_IP", 0},        // gems from feeding today
};

}  // namespace

// The order of tables and columns is that of the save file. None is ever taken away: a save with a column
// that is missing here counts as damaged.
VudaDB PlayerTables::Empty() {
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

VudaDB PlayerTables::NewPlayer() {
    VudaDB db = Empty();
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
