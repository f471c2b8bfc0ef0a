// Ids of tokens that need more than a line in LevelThing::kAll.
#pragma once

constexpr int kPlate = 20, kPictureGoal = 58, kGold = 19, kStone = 54, kThickStone = 55, kRiddleShell = 65;
constexpr int kBox = 27, kThickBox = 30, kThickestBox = 32, kJelly = 37, kSeaweed = 40;
constexpr int kBomb = 8, kMine = 9, kDynamite = 10, kTorpedo = 11, kPrism = 12;
constexpr int kRowBlast = 67, kColumnBlast = 68, kAnyBlast = 77, kPuffer = 66, kHourglass = 70, kFizz = 71;
constexpr int kYellow = 4, kLuckyStar = 81, kSpeedboat = 80;
