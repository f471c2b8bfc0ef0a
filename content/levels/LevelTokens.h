// Ids of tokens that need more than a line in LevelThing::kAll.
#pragma once

#include "match3/M3Records.h"

// Names token ids, partly through TOKEN_ constants, partly as plain numbers that must agree with
// LevelThing::kAll where it has them too: kBox 27 and kThickBox 30 are id and strong of its boxes.
constexpr int kPlate = TOKEN_PLATE, kPictureGoal = TOKEN_CARD, kGold = TOKEN_GOLD;
constexpr int kStone = 54, kThickStone = 55, kRiddleShell = 65;
constexpr int kBox = 27, kThickBox = 30, kThickestBox = 32, kJelly = 37, kSeaweed = 40;
constexpr int kBomb = TOKEN_BOMB, kMine = TOKEN_MINE, kDynamite = TOKEN_DYNAMITE, kTorpedo = TOKEN_TORPEDO;
constexpr int kPrism = TOKEN_PRISM, kRowBlast = TOKEN_ROW_BLAST, kColumnBlast = TOKEN_COLUMN_BLAST;
constexpr int kAnyBlast = 77, kPuffer = 66, kHourglass = 70, kFizz = 71;
constexpr int kYellow = 4, kLuckyStar = 81, kSpeedboat = 80;
