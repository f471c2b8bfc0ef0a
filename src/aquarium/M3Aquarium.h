// The bookkeeping of the tanks, apart from what swims and stands in them.
#pragma once

#include <array>
#include <string>

#include "base/ItemDesc.h"

// One tank. Its id is also its place among the tanks.
struct M3Aquarium {
    explicit M3Aquarium(const ItemDesc& desc);

    int id = 0;
    std::string sBackID;     // its background now
    int lAquariumSP = 0;     // star points of the fish and decorations in it
    int lStarsToUnlock = 0;  // stars of all tanks together that open it

    // Star points for the first, second and third star, each counted from the one before. They rise with the
    // id.
    std::array<int, 3> AquariumSPLevels;

    // On the tank map
    int pos_x = 0, pos_y = 0;
    int lSplineDummy = 0;  // way from the tank before: 0 straight, 1 first across, 2 first up or down
    int spline_offset_x = 0, spline_offset_y = 0;
};

// Fish or decorations of one kind that the player owns and has not placed.
struct M3StoreItem {
    int id = 0;
    int num = 0;
};
