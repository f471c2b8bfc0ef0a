// What gems buy, what gifts hold and what levels and achievements pay. The server client, the dialogs, the
// development build and the program that builds the data folder all read these tables.
#pragma once

#include <array>

#include "engine/PlayerState.h"

// --- Sold for gems

struct Offer {
    int price;   // gems
    int amount;  // what they bring
};

inline constexpr std::array<Offer, M3_BONUSES_NUM> kBoosters{{
    {19, 3},  // harpoon
    {49, 3},  // trident
    {12, 1},  // mine
    {16, 1},  // dynamite
    {16, 1},  // prism
    {19, 3},  // glove
}};

constexpr Offer kLives{9, 5};
constexpr Offer kTurns{9, 5};
constexpr int kSeconds = 30;  // in place of turns when the clock runs, for the same price

// --- Won in a level, besides its own coins

constexpr int kCoinsPerTurn = 5;   // that is left
constexpr int kCoinsPerStar = 20;  // of all tanks

// --- Gifts

enum class GiftKind { Coins, Gems, Booster, UnlimLives };

struct Gift {
    GiftKind kind;
    int amount;                  // of unlimited lives: seconds
    M3Bonus bonus = M3_BONUS_1;  // which booster
};

// By gift code. PlayerState::DailyGiftsList tells which one comes when.
inline constexpr std::array kGifts{
    Gift{GiftKind::Coins, 500},
    Gift{GiftKind::Gems, 1},
    Gift{GiftKind::Gems, 2},
    Gift{GiftKind::Gems, 3},
    Gift{GiftKind::Booster, 1, M3_BONUS_3},
    Gift{GiftKind::Booster, 1, M3_BONUS_4},
    Gift{GiftKind::Booster, 1, M3_BONUS_5},
    Gift{GiftKind::Booster, 1, M3_BONUS_1},
    Gift{GiftKind::UnlimLives, 15 * 60},
};

constexpr int kNewYearGems = 50;

// --- Achievements

inline constexpr std::array kAchievementPrizes{5, 7, 10, 15, 20};  // gems, for each level
