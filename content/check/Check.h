// Holds a finished data folder against everything that the game needs from it. Mistakes here show in the game
// as a token that can't be seen, a level that can't be won, or a loading screen that never closes.
#pragma once

#include <string>
#include <vector>

#include "check/DataFolder.h"

// One line for each problem, naming the file (or the record in it) and the rule.
using Problems = std::vector<std::string>;

Problems CheckPictures(const DataFolder& data);  // there, with the right sides and alpha
Problems CheckSounds(const DataFolder& data);    // there, with their records
Problems CheckHearing(const DataFolder& data);   // sounds in tune, loud enough and clean
Problems CheckLicences(const DataFolder& data);  // of all packages that things come from
Problems CheckTexts(const DataFolder& data);     // all languages alike, every letter in the font
Problems CheckFish(const DataFolder& data);      // each has its files, each design its record
Problems CheckRecords(const DataFolder& data);   // parameters, tanks, achievements, shop
Problems CheckRoad(const DataFolder& data);      // prices let the player reach every tank
Problems CheckTokens(const DataFolder& data);    // what lies on the boards
Problems CheckLevels(const DataFolder& data);    // form, start and goals
Problems CheckPlay(const DataFolder& data);      // the tutorial goes on, every level can be won

Problems CheckEverything(const DataFolder& data);
