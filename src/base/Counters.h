// Whole numbers that count what the player has.
#pragma once

#include <algorithm>
#include <cstdint>

// Stops at the highest number: the richest player doesn't turn into one with debts.
inline void AddCapped(int32_t& counter, int64_t amount) {
    counter = int32_t(std::clamp<int64_t>(counter + amount, INT32_MIN, INT32_MAX));
}
