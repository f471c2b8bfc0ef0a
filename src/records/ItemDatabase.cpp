/*
 * Fills the lists of game records from XML, answers look-ups in them and writes them out again.
 * ParseXml puts the records into waiting; ConvertRecords must then be called until it returns
 * true, moving a batch at a time into the lists of their classes and adding derived fields on the
 * way. DBUpdate changes the finished lists in place, so it belongs after that. ExportDB leaves out
 * the fields that IsDerived matches.
 */
#include "records/ItemDatabase.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/Parser.h"
#include "engine/PlayerState.h"
#include "platform/Log.h"
#include "platform/Xml.h"

namespace {

ItemDesc* FindById(ItemDatabase::List& list, std::string_view id) {
    for (ItemDesc& desc : list)
        if (desc.Text("id") == id) return &desc;
    return nullptr;
}

// Shells lie with the corals in the shop.
void ShellIsCoral(ItemDesc& desc) {
    if (desc.Text("type") == "shell") desc.Set("type", "coral");
}

// "levels" lists the five levels of an achievement: target, kind of prize, number of prizes. Each gets fields
// of its own.
void ExtractAchievLevelsInfo(ItemDesc& achiev) {
    if (!achiev.Has("levels")) return Trace("Error: no achievement levels info");
    // The numbers 10, 1, 5, 20, 1, 8 give level_counter0 = 10, level_prize_type0 = 1,
    // level_prize_num0 = 5, the same fields ending in 1 for the rest, and levels_num = 2. The end
    // is tested only between levels, so the list must hold whole groups of three.
    Parser numbers;
    numbers.Set(achiev.Text("levels"));
    int level = 0;
    for (; !numbers.IsEOF(); level++)
        for (const char* field : {"level_counter", "level_prize_type", "level_prize_num"})
            achiev.Set(field + std::to_string(level), std::to_string(ToInt(numbers.GetNumber())));
    achiev.Set("levels_num", std::to_string(level));
}

// Fields that the game adds for itself, some of them about the player: they are no part of the database.
bool IsDerived(std::string_view field) {
    // ExportDB writes out whatever isn't matched here: "levels", from which the level fields come,
    // and also defaults such as sp and shop that AddObject fills in.
    return field == "atlas_index" || field == "bInBuyLogData" || field == "levels_num" ||
           field.starts_with("achiev_") || field.starts_with("level_counter") ||
           field.starts_with("level_prize_");
}

}  // namespace

bool ItemDatabase::ParseXml(std::span<const uint8_t> bytes) {
    XmlRecords xml;
    // A failed parse returns before waiting and next are touched.
    if (!xml.Parse(bytes, "objects")) return false;
    waiting = std::move(xml.records);
    next = 0;
    return true;
}

bool ItemDatabase::ConvertRecords(int lMaxGameLevel) {
    // A class that isn't listed here, such as fish, decor or back, goes to DBList.
    const std::pair<std::string_view, List*> lists[] = {
        {"token", &DBTokensList},       {"level", &DBLevelsList}, {"param", &DBParamsList},
        {"achiev", &DBAchievList},      {"sound", &DBSoundsList}, {"music", &DBMusicList},
        {"aquarium", &DBAquariumsList},
    };
    // 1200 records take three calls: 500, 500 and 200, the last of which returns true.
    const size_t end = std::min(waiting.size(), next + kRecordsPerStep);
    for (; next < end; next++) {
        ItemDesc& desc = waiting[next];
        ShellIsCoral(desc);
        const std::string cclass = desc.Text("cclass");  // a copy: new fields move the record's texts
        const auto list =
            std::find_if(std::begin(lists), std::end(lists), [&](auto& l) { return l.first == cclass; });
        if (list == std::end(lists)) AddObject(desc, lMaxGameLevel);
        if (cclass == "achiev") ExtractAchievLevelsInfo(desc);
        (list == std::end(lists) ? DBList : *list->second).push_back(std::move(desc));
    }
    if (next < waiting.size()) return false;
    waiting = {};
    return true;
}

// What the shop and the tanks expect of every fish, decoration and background.
void ItemDatabase::AddObject(ItemDesc& desc, int lMaxGameLevel) {
    // A price overrides an sp from the file; 100 stands in only when there is neither.
    if (desc.Has("price")) desc.Set("sp", std::to_string(PriceToSP(desc.Int("price"))));
    if (!desc.Has("sp")) desc.Set("sp", "100");
    if (!desc.Has("shop")) desc.Set("shop", "1");
    const std::string cclass = desc.Text("cclass");
    // NAN compares false with every number, so an object without a level gets no atlas_index.
    const double level = desc.Has("level") ? ToNumber(desc.Text("level")) : NAN;
    // The counter is a member, so the numbering goes on from one step to the next.
    if ((cclass == "fish" || cclass == "decor") && level <= lMaxGameLevel && desc.Flag("shop"))
        desc.Set("atlas_index", std::to_string(atlas_index++));
    if (cclass == "decor" && !desc.Has("shader")) desc.Set("shader", "0");
}

bool ItemDatabase::DBUpdate(std::span<const uint8_t> bytes, PlayerState& player) {
    XmlRecords xml;
    if (!xml.Parse(bytes, "objects")) {
        Trace("db update: can't be read");
        return false;
    }
    for (ItemDesc& change : xml.records) {
        const std::string cclass = change.Text("cclass");
        const std::string id = change.Text("id");
        List* list = cclass == "level"                       ? &DBLevelsList
                     : cclass == "param"                     ? &DBParamsList
                     : cclass == "fish" || cclass == "decor" ? &DBList
                                                             : nullptr;
        if (!list) continue;
        ItemDesc* known = FindById(*list, id);
        Trace(known ? "db update: change parameters for '" + cclass + "' ID: " + id
                    : "db update: added '" + cclass + "' ID: " + id);
        if (!known) {
            list->push_back(std::move(change));
            continue;
        }
        // Fields that the update doesn't name keep their values, and the record stays at its
        // address for those who hold a pointer to it.
        for (const auto& [name, value] : change.Fields()) {
            known->Set(name, value);
            Trace("parameter [" + name + "] = " + value);
        }
    }
    // Both settings move one way: the top level can only rise, and the flag is only switched on. A
    // missing parameter reads as 0.
    player.lMaxGameLevel = std::max(player.lMaxGameLevel, GetGameParamI("max_game_level"));
    if (GetGameParamI("disable_random_play") == 1) player.bDisableRandomPlayMode = true;
    return true;
}

std::string ItemDatabase::ExportDB() const {
    // True puts each field on a line of its own, indented by a tab; false keeps the record on one
    // line.
    struct {
        const List& list;
        bool lineForEachField;
    } const parts[] = {{DBList, true},        {DBLevelsList, true},    {DBTokensList, false},
                       {DBParamsList, false}, {DBAchievList, true},    {DBSoundsList, false},
                       {DBMusicList, false},  {DBAquariumsList, false}};
    std::string out = "<xml><objects>\r\n";
    for (const auto& part : parts) {
        for (const ItemDesc& desc : part.list) {
            out += part.lineForEachField ? "<obj\r\n" : "<obj ";
            for (const auto& [name, value] : desc.Fields()) {
                if (IsDerived(name)) continue;
                if (part.lineForEachField) out += "\t";
                out += name + "=\"" + XmlEscape(value) + "\"";
                out += part.lineForEachField ? "\r\n" : " ";
            }
            out += "></obj>\r\n";
        }
        out += "\r\n";
    }
    return out + "</objects></xml>";
}

ItemDesc* ItemDatabase::GetObjectDesc(std::string_view id) {
    return FindById(DBList, id);
}
ItemDesc* ItemDatabase::GetTokenDesc(std::string_view id) {
    return FindById(DBTokensList, id);
}
ItemDesc* ItemDatabase::GetLevelDesc(std::string_view id) {
    return FindById(DBLevelsList, id);
}
ItemDesc* ItemDatabase::GetAchievDesc(std::string_view id) {
    return FindById(DBAchievList, id);
}
ItemDesc* ItemDatabase::GetParamDesc(std::string_view id) {
    return FindById(DBParamsList, id);
}

int ItemDatabase::GetGameParamI(std::string_view id) {
    const std::string* value = GetGameParam(id);
    return value ? TextToInt(*value) : 0;
}

const std::string* ItemDatabase::GetGameParam(std::string_view id) {
    ItemDesc* desc = GetParamDesc(id);
    return desc ? desc->Find("val") : nullptr;
}

int ItemDatabase::GetObjectPrice(std::string_view id) {
    ItemDesc* desc = GetObjectDesc(id);
    return desc ? std::max(0, desc->Int("price")) : 0;
}

int ItemDatabase::GetShopLevelObjID(int level, std::string_view cclass) {
    for (const ItemDesc& desc : DBList) {
        const std::string& own = desc.Text("cclass");
        // Backgrounds are passed over even when cclass asks for "back", which therefore gives -1.
        if (own == "back" || !desc.Flag("shop") || !desc.Has("level") ||
            ToNumber(desc.Text("level")) != level)
            continue;
        if (cclass.empty() || own == cclass) return desc.Int("id");
    }
    return -1;
}

std::string ItemDatabase::GetRandomMusicFilename(std::string_view type, Random& random) {
    std::vector<const ItemDesc*> fitting;
    for (const ItemDesc& desc : DBMusicList)
        if (desc.Text("type") == type) fitting.push_back(&desc);
    // The empty case is settled first, so Below is never asked to choose out of none.
    return fitting.empty() ? "" : fitting[random.Below(int(fitting.size()))]->Text("file");
}

void ItemDatabase::MarkObjectByLogData(std::string_view id) {
    // An unknown id is ignored. The mark is one of the fields that ExportDB leaves out.
    if (ItemDesc* desc = GetObjectDesc(id)) desc->Set("bInBuyLogData", "1");
}

// Dear items are worth more points for each coin.
int ItemDatabase::PriceToSP(int price) {
    // The divisor slides from 4 for cheap items to 2.1 at 30000 and stays there above. For 15000,
    // t is 0.5 and the divisor 3.05, which gives 4918; the integer division then rounds down to a
    // multiple of 5, 4915.
    const double t = std::min(price / 30000.0, 1.0);
    const double divisor = 4 * (1 - t) + 2.1 * t;
    return ToInt(price / divisor) / 5 * 5;
}
