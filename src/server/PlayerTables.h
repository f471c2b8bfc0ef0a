// The tables that hold a player, and what a new one starts with.
#pragma once

#include <array>

#include "server/VudaDB.h"

namespace PlayerTables {

// Each has two columns in "Achievements": what has been counted, and, with "_F"
// behind the name, the prizes taken.
inline constexpr std::array kAchievements = {
    "PLAYS", "LEVEL", "GGOLD", "COINS", "BLAST", "FEED", "PRISM",  "FISH", "UNLOCKED", "SPENT", "DAILY",
    "DECOR", "BACK",  "BOMB",  "MINE",  "DYNA",  "TPD",  "FISHER", "CRAB", "HARP",     "TRID",  "HAND"};

// The server's copy has these, if only empty.
inline constexpr std::array kCopied = {"Users",  "BuyLogs",      "Aquariums",
                                       "Stores", "Achievements", "ItemStats"};

// Columns that change without the player: by time, a new day, hunger or a look around. A trade in fish shows
// in the coins or the store as well.
inline constexpr std::array<std::string_view, 13> kNotPlayed = {
    "LIVES", "LLT",     "ULT",         "ULT_VAL", "LASTDAY",   "DAILY",     "DAY_IP",
    "DGIFT", "PLAYRND", "ACTIVE_TANK", "OPTIONS", "FISH_DATA", "UPDATETIME"};

VudaDB Empty();  // no records, to read a save into
VudaDB NewPlayer();

}  // namespace PlayerTables
