// How long the way through the tanks is. An ordinary player is played in numbers, who wins one level after
// the other and spends the coins on fish and decorations, until every tank has its three stars.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "check/DataFolder.h"

struct TankRoad {
    int opensAt = 0;               // levels won until then
    std::array<int, 3> starsAt{};  // the same for each star; 0: never
    int coins = 0;                 // spent on this tank
    int income = 0;                // coins that a level pays in the end
};

std::vector<TankRoad> PlayThroughTanks(const DataFolder& data);

std::string RoadTable(const DataFolder& data);  // for those who set prices
