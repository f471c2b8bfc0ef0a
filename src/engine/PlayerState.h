// What the whole game knows of the player and of the tank that is shown: counters, boosters, modes.
// A plain struct, so that rules and economy run without a window. GeoS carries the game's one copy.
// Whoever changes a counter that the player sees calls the game core's Update afterwards.
#pragma once

#include <array>
#include <cstdint>
#include <string>

// Bonus codes: what a player owns and uses in levels. Also the index into the lists of boosters below.
// (Tokens that clear cells are called bonus, too: see M3TokenKind.)
enum M3Bonus : int {
    M3_BONUS_1 = 0,  // harpoon
    M3_BONUS_2 = 1,  // trident
    M3_BONUS_3 = 2,  // mine, chosen before a level
    M3_BONUS_4 = 3,  // dynamite, chosen before a level
    M3_BONUS_5 = 4,  // prism, chosen before a level
    M3_BONUS_6 = 5,  // glove
    M3_BONUSES_NUM = 6,
};

struct PlayerState {
    // Counters
    int32_t lCoinsNum = 1500;
    int32_t lPremNum = 0;                       // gems
    int32_t lCoinsComing = 0, lPremComing = 0;  // earned and stored, but still flying to their counters
    int32_t lLivesNum = 5;
    int32_t lMaxLives = 5;
    int32_t lRefillTimeSeconds = 1800;  // until the next life
    int32_t lRefillTimeMaxSeconds = 1800;
    int32_t lUnlimLivesTimeSeconds = 0;
    int32_t lFoodStateMax = 4;  // of a fish that has eaten enough

    // Levels
    int32_t lCurrentLevel = 1;  // the next one to play; those below are done
    int32_t lMaxGameLevel = 5200;
    int32_t lCurrentLevelPremSpent = 0;
    int32_t lLooseRow = 0;    // levels lost in a row
    int32_t lLevelBonus = 0;  // coins of the level just won, and what came on top
    int32_t lMovesBonus = 0;
    int32_t lStarsBonus = 0;

    // Prices in gems, those of Prices.h
    static const int32_t lAddTurnsPrice, lRefillLivesPrice;
    static const std::array<int32_t, M3_BONUSES_NUM> BonusPrice;  // by bonus code

    // Boosters, by bonus code
    std::array<int32_t, M3_BONUSES_NUM> BonusNum{};
    std::array<int32_t, M3_BONUSES_NUM> BonusLevelUnlock{5, 7, 7, 7, 7, 8};
    std::array<bool, M3_BONUSES_NUM> BonusAutoUse{};  // chosen for the level that starts next
    int32_t lSelectedBonus = -1;                      // tool picked on the play panel, -1 for none
    int32_t lLineBlastOnBonus = 0;  // id of the bonus token that line blasts replace, 0 for none

    // Daily gifts and events
    static const std::array<uint8_t, 280> DailyGiftsList;  // gift codes in the order in which they are given
    int32_t lDailyGiftsIndex = 0;
    int32_t lDailyGiftID = 0;
    bool bNeedAcceptDailyGift = false;
    int32_t lEventID = 0;

    // Tanks
    int32_t lCurrentAquariumID = 0;
    int32_t lUnlockedAquariumIndex = 0;
    int32_t lAquariumSP = 0;                                  // star points of the current tank
    std::array<int32_t, 3> AquariumSPLevels{250, 500, 1000};  // for each star, counted from the one before
    int32_t lServerTime = 0;                                  // whole Unix seconds
    int32_t lCurrentAquariumUpdateTime = 0;

    // Modes
    bool bPlayMode = false;
    bool bPlayRandomLevelMode = false;
    int32_t lCurrentRandomLevel = 1;
    bool bDisableRandomPlayMode = false;

    // Options
    bool bMusic = true;
    bool bSound = true;
    std::string sLanguageID;  // "" and "ru" select the Russian dictionary

    // Sign-in and services
    bool bGameServices = false;
    bool bNeedGSConnect = false;
    std::string sGameServicePlayerName;
    bool bFacebook = false;
    bool bNeedFBConnect = false;
    std::string sFBID, sFBName, sFBIcon;
    bool bAneCallbackInProgress = false;  // for native services; those here never set it
    bool bServerSyncError = false;

    // Versions
    int32_t lAppVersion = 128;
    int32_t lAppVersionMinor = 0;
    int32_t lServerAppVersion = 0;
    int32_t lAppUpdateIndex = 0;  // of the item database in force, 0 for the shipped one
};
