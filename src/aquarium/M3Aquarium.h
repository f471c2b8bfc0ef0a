// The bookkeeping of the tanks, apart from what swims and stands in them.
#pragma once

#include <string>
#include <vector>

#include "base/ItemDesc.h"

class AquaDecor;

// A fish and a decoration of a tank, for a game without a server client; with one, its tables know them.
struct M3FishData {
    int dbid = 0;  // item
    int id = 0;    // list_id of the live one
};
struct M3DecorData {
    int dbid = 0, id = 0;
    double x = 0, y = 0;  // pixels of the screen
    double scale = 1;
    int scale_steps = 0;
    double flip_uv = 1;  // -1: mirrored
};

// One tank. Its id is also its place among the tanks.
struct M3Aquarium {
    explicit M3Aquarium(const ItemDesc& desc);

    void AddFish(int dbid, int list_id) { FishList.push_back({dbid, list_id}); }
    void AddDecor(int dbid, int list_id) { DecorList.push_back({.dbid = dbid, .id = list_id}); }
    void DelFish(int list_id);
    void DelDecor(int list_id);
    void UpdateDecor(const AquaDecor& decor);  // where and how it stands now
    void InitSP(const std::string& text);      // more star points for stars, as numbers parted by blanks

    int id = 0;
    std::string sBackID;     // its background now
    int lAquariumSP = 0;     // star points of the fish and decorations in it
    int lStarsToUnlock = 0;  // stars of all tanks together that open it

    // Star points for the first, second and third star, each counted from the one
    // before. They rise with the id.
    std::vector<int> AquariumSPLevels;

    std::vector<M3FishData> FishList;
    std::vector<M3DecorData> DecorList;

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
