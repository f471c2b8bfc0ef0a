/*
 * Fills the constant tables of PlayerState: gem prices copied from Prices.h, and the sequence of
 * daily gifts.
 */
#include "engine/PlayerState.h"

#include "engine/Prices.h"

const int32_t PlayerState::lAddTurnsPrice = kTurns.price;
const int32_t PlayerState::lRefillLivesPrice = kLives.price;

// Built once by a function called on the spot, since the array is constant. kBoosters is read by
// bonus code, so its first six entries must stand in the order of M3Bonus; otherwise a booster
// gets another one's price.
const std::array<int32_t, M3_BONUSES_NUM> PlayerState::BonusPrice = [] {
    // Starts without values; the loop has to fill each entry before the array is returned.
    std::array<int32_t, M3_BONUSES_NUM> prices;
    for (size_t code = 0; code < prices.size(); code++) prices[code] = kBoosters[code].price;
    return prices;
}();

// Positions in kGifts; equal gifts seldom follow. A saved game holds a position in this list,
// so its order never changes.
const std::array<uint8_t, 280> PlayerState::DailyGiftsList = {
    2, 5, 3, 3, 7, 1, 4, 6, 1, 1, 8, 2, 0, 1, 2, 5, 3, 0, 4, 0, 4, 1, 5, 1, 5, 4, 2, 3, 8, 2, 1, 0, 3, 5, 3,
    5, 2, 1, 2, 4, 7, 6, 5, 4, 0, 5, 3, 1, 0, 0, 5, 1, 1, 1, 1, 1, 1, 3, 1, 3, 1, 3, 1, 6, 1, 6, 1, 5, 4, 1,
    0, 3, 6, 0, 1, 7, 1, 0, 2, 0, 4, 0, 1, 0, 2, 8, 2, 1, 3, 2, 1, 2, 6, 2, 1, 0, 5, 2, 2, 0, 3, 2, 3, 0, 5,
    0, 1, 0, 6, 0, 1, 3, 8, 0, 1, 8, 5, 3, 0, 5, 1, 0, 6, 0, 2, 3, 7, 3, 1, 7, 3, 1, 3, 1, 8, 3, 1, 2, 1, 2,
    4, 2, 2, 8, 2, 8, 2, 1, 3, 0, 3, 2, 0, 3, 7, 5, 0, 5, 2, 4, 5, 4, 6, 1, 0, 7, 4, 3, 1, 3, 7, 3, 1, 3, 0,
    2, 7, 2, 3, 8, 2, 1, 0, 8, 3, 6, 6, 1, 2, 2, 1, 3, 1, 5, 2, 1, 2, 0, 4, 2, 2, 2, 3, 1, 8, 2, 6, 2, 6, 2,
    3, 2, 1, 4, 0, 1, 6, 1, 1, 0, 8, 2, 6, 2, 1, 2, 8, 6, 3, 5, 1, 6, 1, 2, 8, 2, 1, 2, 6, 4, 2, 1, 3, 2, 6,
    0, 2, 3, 0, 1, 0, 8, 0, 8, 0, 3, 1, 5, 4, 8, 3, 3, 4, 4, 0, 4, 2, 8, 0, 8, 1, 3, 4, 7, 6, 8, 1, 2, 0, 1};
