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

VudaDB Empty();  // no records, to read a save into
VudaDB NewPlayer();

}  // namespace PlayerTables
