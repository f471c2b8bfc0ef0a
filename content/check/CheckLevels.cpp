#include <algorithm>
#include <map>
#include <set>

#include "check/Check.h"
#include "levels/GeneratedLevels.h"
#include "levels/LevelRecord.h"
#include "match3/M3Records.h"

namespace {

class LevelCheck {
public:
    LevelCheck(const DataFolder& data, const ItemDesc& record) : data(data), level(record) {}

    Problems Run() {
        CheckForm();
        if (!problems.empty()) return problems;  // the rest reads the lists
        CheckKinds();
        CheckStart();
        CheckRefill();
        CheckAreas();
        CheckTeleportsAndBars();
        CheckGoals();
        CheckDrops();
        if (level.fields.Flag("time_level")) CheckClock();
        return problems;
    }

private:
    void Report(const std::string& rule) {
        problems.push_back("db/k7db.xml: level " + std::to_string(level.id) + ": " + rule);
    }

    // --- Form ---

    void CheckForm() {
        for (const char* key :
             {"nodes_x", "nodes_y", "map", "tokens", "turns", "coins", "play_tokens", "task1", "task1_id"})
            if (!level.fields.Has(key)) Report(std::string("needs ") + key);
        for (const std::string& list : level.broken) Report(list + " has an incomplete group");
        if (level.width < 5 || level.width > 12 || level.height < 3 || level.height > 9)
            Report("must have 5 to 12 columns and at most 9 rows");
        if (int(level.map.size()) != level.Size() || int(level.tokens.size()) != level.Size())
            return Report("map and tokens must have an entry for each cell");
        CheckCells("plates", CellsOf(level.plates));
        CheckCells("holders", CellsOf(level.holders));
        CheckCells("cloud_nodes", CellsOf(level.clouds));
        CheckCells("cards", CellsOf(level.cards));
        CheckCells("objects", CellsOf(level.objects));
        CheckCells("exits", level.exits);
        CheckCells("drop_nodes", level.dropNodes);
        CheckCells("transform_nodes", level.transformNodes);
        for (int cell = 0; cell < level.Size(); ++cell)
            if (!level.IsUsed(cell) && level.tokens[cell] != 0) Report("a token lies in a hole");
    }

    static std::vector<int> CellsOf(const std::vector<LevelRecord::Thing>& things) {
        std::vector<int> cells;
        for (const auto& thing : things) cells.push_back(thing.cell);
        return cells;
    }

    void CheckCells(const std::string& list, const std::vector<int>& cells) {
        std::set<int> seen;
        for (int cell : cells) {
            if (!level.IsUsed(cell)) Report(list + " names cell " + std::to_string(cell) + ", a hole");
            if (!seen.insert(cell).second) Report(list + " names cell " + std::to_string(cell) + " twice");
        }
    }

    // --- Things of the right kind ---

    std::string TypeOf(int id) const {
        const ItemDesc* token = data.FindToken(id);
        return token ? token->Text("type") : "";
    }

    void CheckKinds() {
        for (int id : level.tokens)
            if (const std::string type = TypeOf(id);
                id != 0 &&
                (type.empty() || type == "holder" || type == "plate" || type == "object" || type == "sign"))
                Report("tokens hold " + std::to_string(id) + ", which is no token");
        for (const auto& [list, things, type] :
             {std::tuple("plates", &level.plates, "plate"), std::tuple("holders", &level.holders, "holder"),
              std::tuple("objects", &level.objects, "object")})
            for (const auto& thing : *things)
                if (TypeOf(thing.value) != type)
                    Report(std::string(list) + " hold " + std::to_string(thing.value) + ", which is none");
        for (const auto& holder : level.holders)
            if (level.tokens[holder.cell] == 0) Report("a cover needs a token under it");
    }

    // --- Start ---

    void CheckStart() {
        ColourGrid colours = level.MakeColours();
        if (colours.HasLine()) Report("has a line at the start");
        if (colours.CountMoves() == 0) Report("has no swap that makes a line");
        const int count = level.fields.Int("play_tokens");
        if (count < 3 || count > 6) Report("play_tokens must be 3 to 6");
    }

    // What can be broken doesn't bar the way for good, but a board that stays empty behind it is no fun.
    void CheckRefill() {
        constexpr int kDryMax = 8;
        const std::vector<bool> isFilled = FindFilled(&LevelCheck::IsOpen);
        for (int cell = 0; cell < level.Size(); ++cell)
            if (IsOpen(cell) && !isFilled[cell])
                Report("no token ever reaches cell " + std::to_string(cell) + "; it needs a drop cell");
        const std::vector<bool> isFilledAtOnce = FindFilled(&LevelCheck::IsLoose);
        int dry = 0;
        for (int cell = 0; cell < level.Size(); ++cell)
            dry += IsLoose(cell) && IsColour(cell) && !isFilledAtOnce[cell];
        if (dry > kDryMax)
            Report(std::to_string(dry) + " cells stay empty until a wall is broken; it needs a door");
    }

    // New tokens enter in the rows down to the first with a used cell and at drop cells,
    // fall straight and slide aside.
    std::vector<bool> FindFilled(bool (LevelCheck::*isPassable)(int) const) const {
        std::vector<bool> isFilled(level.Size());
        const int firstRow = int(level.map.find('1')) / level.width;
        for (int cell = 0; cell < (firstRow + 1) * level.width; ++cell)
            isFilled[cell] = (this->*isPassable)(cell);
        for (int cell : level.dropNodes) isFilled[cell] = (this->*isPassable)(cell);
        for (const auto& teleport : level.teleports) isFilled[teleport.exit] = true;
        for (int row = 1; row < level.height; ++row)
            for (int column = 0; column < level.width; ++column) {
                const int cell = row * level.width + column;
                if (!(this->*isPassable)(cell)) continue;
                for (const int side : {-1, 0, 1})
                    if (IsReached(isFilled, cell, side)) isFilled[cell] = true;
            }
        return isFilled;
    }

    // From the cell above, or aslant past a bar that doesn't go on at that side.
    bool IsReached(const std::vector<bool>& isFilled, int cell, int side) const {
        const int column = cell % level.width + side;
        if (column < 0 || column >= level.width || !isFilled[cell - level.width + side]) return false;
        return !HasUpperBar(cell) || (side != 0 && !HasUpperBar(cell + side));
    }

    bool IsOpen(int cell) const {
        if (!level.IsUsed(cell) || level.tokens[cell] == 0) return false;
        const ItemDesc* token = data.FindToken(level.tokens[cell]);
        return !token || !token->Flag("no_collapse");
    }

    // Nothing holds the token in its place.
    bool IsLoose(int cell) const {
        const auto isStatic = [&](int id) {
            const ItemDesc* token = data.FindToken(id);
            return token && token->Flag("static");
        };
        return IsOpen(cell) && !isStatic(level.tokens[cell]) &&
               std::none_of(level.holders.begin(), level.holders.end(), [&](const auto& holder) {
                   return holder.cell == cell && isStatic(holder.value);
               });
    }

    bool IsColour(int cell) const { return TypeOf(level.tokens[cell]) == "play"; }

    bool HasUpperBar(int cell) const {
        return std::any_of(level.bars.begin(), level.bars.end(),
                           [&](const auto& bar) { return bar.cell == cell && bar.isUpper; });
    }

    // Objects and hidden pictures lie wholly on the board and don't overlap.
    void CheckAreas() {
        std::vector<bool> isTaken(level.Size());
        const auto take = [&](int cell, int width, int height, const std::string& what) {
            bool fits =
                cell % level.width + width <= level.width && cell / level.width + height <= level.height;
            for (int i = 0; fits && i < width * height; ++i) {
                const int part = cell + i / width * level.width + i % width;
                fits = level.IsUsed(part) && !isTaken[part];
                isTaken[part] = true;
            }
            if (!fits) Report(what + " on cell " + std::to_string(cell) + " overlaps something");
        };
        for (const auto& object : level.objects) {
            const ItemDesc* desc = data.FindToken(object.value);
            if (!desc) continue;
            take(object.cell, std::max(desc->Int("size_x"), 1), std::max(desc->Int("size_y"), 1),
                 "the object");
        }
        for (const auto& card : level.cards) take(card.cell, card.value / 10, card.value % 10, "the picture");
    }

    void CheckTeleportsAndBars() {
        std::set<int> ends;
        for (const auto& teleport : level.teleports)
            for (int cell : {teleport.exit, teleport.entrance})
                if (!level.IsUsed(cell) || !ends.insert(cell).second)
                    Report("teleport " + std::to_string(teleport.number) + " has no cells of its own");
        for (const auto& bar : level.bars)
            if ((bar.isLeft && bar.cell % level.width == 0) || (bar.isUpper && bar.cell < level.width))
                Report("the bar at cell " + std::to_string(bar.cell) + " does nothing at the rim");
    }

    // --- Goals ---

    void CheckGoals() {
        const int turns = level.fields.Int("turns"), first = level.fields.Int("task1");
        const int id1 = level.fields.Int("task1_id"), id2 = level.fields.Int("task2_id");
        if (turns <= 0) Report("turns must be above 0");
        if (first <= 0) Report("a level without a goal is won by its first match");
        if (id1 == id2) Report("both goals are the same");
        CheckGoal(id1, first);
        if (level.fields.Int("task2") > 0) CheckGoal(id2, level.fields.Int("task2"));
        for (const int id : std::set<int>(level.tokens.begin(), level.tokens.end()))
            if (TypeOf(id) == "collect" && id != id1 && id != id2)
                Report("no goal asks for " + std::to_string(id) + ", which is there to be brought down");
    }

    void CheckGoal(int id, int wanted) {
        const ItemDesc* token = data.FindToken(id);
        if (!token) return Report("the goal " + std::to_string(id) + " has no record");
        if (token->Int("parent") != 0) Report("a goal names the last layer");
        const std::string& type = token->Text("type");
        if (type == "play" || type == "bonus") return;  // always more to come
        const int count = Count(id);
        const bool isExact = type == "plate" || id == TOKEN_CARD;
        if (isExact && wanted != count)
            Report("the goal must be the number on the board, " + std::to_string(count));
        if (wanted > count + Arriving(id))
            Report("the goal wants " + std::to_string(wanted) + " of " + std::to_string(id) + ", there are " +
                   std::to_string(count + Arriving(id)));
        if (type == "collect") CheckExits(id);
    }

    // There is a way to go for everything that is to be brought down.
    void CheckExits(int id) {
        if (level.exits.empty()) Report("needs exits to bring things down to");
        const bool isFallingIn = level.fields.Int("item_drop_id") == id;
        const int firstRow = int(level.map.find('1')) / level.width;
        for (const int cell : level.exits) {
            if (level.tokens[cell] == id) Report("a thing to bring down begins on an exit");
            const bool isEntrance =
                cell / level.width <= firstRow ||
                std::find(level.dropNodes.begin(), level.dropNodes.end(), cell) != level.dropNodes.end();
            if (isFallingIn && isEntrance) Report("a thing to bring down falls in onto an exit");
        }
    }

    // How often a goal can be counted with what lies on the board.
    int Count(int id) const {
        if (id == TOKEN_CARD) return int(level.cards.size());
        if (id == TOKEN_CLOUD) return int(level.clouds.size());
        int count = 0;
        for (const auto& plate : level.plates)
            if (id == TOKEN_PLATE)
                count += plate.value == TOKEN_DOUBLE_PLATE ? 2 : plate.value == TOKEN_PLATE ? 1 : 0;
            else
                count += plate.value == id;
        for (const auto& holder : level.holders) count += LastLayer(holder.value) == id;
        for (int token : level.tokens) count += token != 0 && LastLayer(token) == id;
        return count;
    }

    int LastLayer(int id) const {
        for (int layer = 0; layer < 5; ++layer)
            if (const ItemDesc* token = data.FindToken(id); token && token->Int("parent") != 0)
                id = token->Int("parent");
        return id;
    }

    // Things that fall in during the game, with a third to spare; seaweed and thrown
    // things make more themselves.
    int Arriving(int id) const {
        const ItemDesc& fields = level.fields;
        if (const ItemDesc* token = data.FindToken(id); token && token->Flag("grass")) return 1000;
        std::vector<int> throwers = level.tokens;
        for (const auto& object : level.objects) throwers.push_back(object.value);
        for (int other : throwers)
            if (const ItemDesc* token = data.FindToken(other); token && token->Int("emit_token") == id)
                return 1000;
        if (fields.Int("extra_token_id") == id) return 1000;
        if (LastLayer(fields.Int("item_drop_id")) != id || fields.Int("item_drop_rule") <= 0) return 0;
        return fields.Int("turns") / fields.Int("item_drop_rule") * 2 / 3;
    }

    void CheckDrops() {
        const ItemDesc& fields = level.fields;
        if (fields.Int("extra_token_id") != 0 && fields.Int("extra_token_val") == 0)
            Report("extra_token_id needs extra_token_val");
        if ((fields.Int("item_drop_id") != 0) != (fields.Int("item_drop_rule") != 0))
            Report("item_drop_id and item_drop_rule belong together");
        if (!level.cards.empty() && fields.Int("card_id") != TOKEN_CARD)
            Report("hidden pictures need card_id 58");
    }

    // What acts after each move does nothing here.
    void CheckClock() {
        std::set<int> ids(level.tokens.begin(), level.tokens.end());
        for (const auto* things : {&level.holders, &level.objects})
            for (const auto& thing : *things) ids.insert(thing.value);
        for (int id : ids)
            if (const ItemDesc* token = data.FindToken(id))
                for (const char* habit : {"grass", "stray", "floatup", "autoemit", "turnchild", "on_turn"})
                    if (token->Flag(habit) || token->Text(habit) == "emit")
                        Report(std::to_string(id) + " never acts on the clock (" + habit + ")");
    }

    const DataFolder& data;
    const LevelRecord level;
    Problems problems;
};

void CheckGapsAndTwins(const std::vector<const ItemDesc*>& levels, Problems& problems) {
    std::set<int> ids;
    std::map<std::string, std::string> seen;
    for (const ItemDesc* level : levels) {
        const std::string& id = level->Text("id");
        ids.insert(level->Int("id"));
        const auto [twin, isNew] = seen.emplace(LevelRecord(*level).Idea(), id);
        if (!isNew) problems.push_back("db/k7db.xml: level " + id + ": is the same as " + twin->second);
    }
    for (int id = 1; id <= kLastLevel; ++id)
        if (!ids.contains(id)) {
            problems.push_back("db/k7db.xml: level " + std::to_string(id) + ": is missing");
            return;  // one gap tells enough
        }
}

}  // namespace

Problems CheckLevels(const DataFolder& data) {
    Problems problems;
    const std::vector<const ItemDesc*> levels = data.OfClass("level");
    CheckGapsAndTwins(levels, problems);
    for (const ItemDesc* record : levels) {
        const Problems more = LevelCheck(data, *record).Run();
        problems.insert(problems.end(), more.begin(), more.end());
    }
    return problems;
}
