// The tables that hold a player, and what a new one starts with.
#pragma once

#include <array>
#include <span>
#include <string_view>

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

// Columns of "Users" that number the uploads of a state, see Progress.h. They once held something else: older
// games carry them along unread.
inline constexpr const char *kUpload = "DAYLIVES", *kOtherUpload = "ACCLIVES";

// Columns that change without a deed of the player: by time, a new day, hunger, a look around or an upload.
// What a gift or a meal brings isn't one either, nor what a lost level takes; a trade and a level won show in
// other columns as well.
inline constexpr std::array<std::string_view, 42> kNotPlayed = {
    "LIVES",  "LLT",        "ULT",          "ULT_VAL",    "LASTDAY",     "DAILY",  "DAY_IP",
    "DGIFT",  "PLAYRND",    "ACTIVE_TANK",  "OPTIONS",    "FISH_DATA",   "BACK",   "UPDATETIME",
    kUpload,  kOtherUpload, "PREM_E_CYCLE", "PREM_E_VAL", "INCOME_PREM", "COINS",  "PREM",
    "BONUS0", "BONUS1",     "BONUS2",       "BONUS3",     "BONUS4",      "BONUS5", "LOOSE_ROW",
    "FEED",   "PLAYS",      "GGOLD",        "BLAST",      "PRISM",       "BOMB",   "MINE",
    "DYNA",   "TPD",        "FISHER",       "CRAB",       "HARP",        "TRID",   "HAND"};

// The last of them: achievements that a meal and a lost level bring nearer
inline constexpr auto kCounts = std::span(kNotPlayed).last<14>();
static_assert(kCounts.front() == "FEED");

VudaDB Empty();  // no records, to read a save into
VudaDB NewPlayer();

}  // namespace PlayerTables
