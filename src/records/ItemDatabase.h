// The item database: every fish, decoration, background, tank, token, level, game parameter, achievement,
// sound and piece of music of the game is one record. Records are found by id; the first in the order of the
// file wins. Parsing is cut into steps, so that the loading screen keeps moving.
#pragma once

#include <deque>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/ItemDesc.h"
#include "base/Random.h"

struct PlayerState;

class ItemDatabase {
public:
    using List = std::deque<ItemDesc>;  // records never move: others keep pointers to them

    // --- Loading ---
    static constexpr int kRecordsPerStep = 500;
    bool ParseXml(std::span<const uint8_t> bytes);  // false: no item database
    bool ConvertRecords(int lMaxGameLevel);         // one step; true when the last record is in its list
    // Merges a downloaded update: levels, fish, decorations and parameters, added or changed field by field.
    // It may open new levels to the player. An update that can't be read changes nothing.
    bool DBUpdate(std::span<const uint8_t> bytes, PlayerState& player);
    std::string ExportDB() const;  // the lists as such a file

    // --- Look-ups; null when there is none ---
    ItemDesc* GetObjectDesc(std::string_view id);  // fish, decorations, backgrounds
    ItemDesc* GetFishDesc(std::string_view id) { return GetObjectDesc(id); }
    ItemDesc* GetDecorDesc(std::string_view id) { return GetObjectDesc(id); }
    ItemDesc* GetTokenDesc(std::string_view id);
    ItemDesc* GetLevelDesc(std::string_view id);
    ItemDesc* GetAchievDesc(std::string_view id);
    ItemDesc* GetParamDesc(std::string_view id);
    int GetGameParamI(std::string_view id);                // 0 when missing
    const std::string* GetGameParam(std::string_view id);  // null when missing
    int GetObjectPrice(std::string_view id);
    int GetShopLevelObjID(int level,
                          std::string_view cclass = {});  // the item that a level unlocks, -1 for none
    std::string GetRandomMusicFilename(std::string_view type,
                                       Random& random);  // "ambient", "gameplay"; "" for none
    void MarkObjectByLogData(std::string_view id);       // bought before

    static int PriceToSP(int price);  // star points that an item of this price is worth

    List DBList;  // fish, decorations, backgrounds
    List DBTokensList;
    List DBLevelsList;
    List DBParamsList;
    List DBAchievList;
    List DBSoundsList;
    List DBMusicList;
    List DBAquariumsList;

private:
    void AddObject(ItemDesc& desc, int lMaxGameLevel);

    std::vector<ItemDesc> waiting;  // parsed, not yet in a list
    size_t next = 0;
    int atlas_index = 0;
};
