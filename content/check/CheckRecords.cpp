/*
 * Holds the records of db/k7db.xml against the names that the program reads and against the rules
 * of shop, tanks, backs and achievements. CheckRecords makes a RecordCheck for a single call, and
 * its Run takes one group of rules after the other. All of them add to the same list of problems
 * and none stops the run, so one pass brings up everything at once. No group builds on the result
 * of another: their order decides only the order of the messages. An empty list means that no rule
 * was broken.
 */
#include <algorithm>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "base/Numbers.h"
#include "check/Check.h"
#include "levels/GeneratedLevels.h"

namespace {

// Every field that the program reads, without the number that some of them end in (combo_4, comp0). A name
// that is not here has a slip in it, or belongs to what the program notes in a record while it runs.
const std::map<std::string, std::string> kFields = {
    {"param", "val"},
    {"sound", "file"},
    {"music", "file type"},
    {"back",
     "file filehp filehp_comp min_y max_y min_y_scale zdivide fishes_scale swim_z_depth fog fog_color "
     "fog_blend_max light"},
    {"aquarium", "back_id stars pos_x pos_y spline_dummy spline_offset_x spline_offset_y"},
    {"achiev", "name desc inctype levels"},
    {"fish",
     "name icon type level price sp shop file bones scale shader dlightm ambientm elastic elasticg bend speed "
     "eye_amp cs jpga"},
    {"decor", "name icon type level price sp shop file iw ih tw th iniscale shader anim anim_amp anim_freq"},
    {"token",
     "type pos_u pos_v icon task_icon ov_icon type_task parent static noswap ground no_draw break_texture "
     "break_sound break_gravity iniscale waveanim spark_on_convert convert_anim "
     "prism_charge color_id combo_ blast line_blast prism alwaysswap swap_line extra_turn collectable "
     "no_collapse "
     "blast_collapse keep_plate collapse_random_token auto_collapse_time grass variants stray drop_shock_u "
     "drop_shock_v floatup emit_token autoemit emitrange phases_num u v components_num comp "
     "blocker_collapse child turnchild show_token ov_u ov_v ground_ov noprism no_break_anim tech corall "
     "size_x size_y image ov_image ov_float on_turn"},
    {"level",
     "nodes_x nodes_y map tokens time_level turns coins play_tokens play_tokens_list random_tokens "
     "random_tokens_list task task1_id task2_id item_drop_rule item_drop_id extra_token_val extra_token_id "
     "plates "
     "holders exits teleports drop_nodes transform_nodes cloud_nodes card_id cards objects bars_nodes"},
};

// The ids that a record of class param may have. CheckParams compares whole names, so a new
// parameter has to be entered here as well as in the data.
const char* const kParams[] = {"interface_image_preload",
                               "fish_collision",
                               "aquarium_fishes_max",
                               "aquarium_decor_max",
                               "test_line_blast_on_bonus",
                               "tile_texture",
                               "max_game_level",
                               "disable_random_play",
                               "db_test_login_id",
                               "show_fish_collisions",
                               "show_fish_collision_spheres"};

// Parts a text at any white space, which is why the long lists above can be spread over several
// literals. Each literal but the last of a list must end in a blank, or two names would melt into
// one.
std::set<std::string> Words(const std::string& text) {
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

// Refers to the data without copying it, so the DataFolder must outlive the check. The problems
// gather in a member: a second Run on the same object would return those of the first once more.
class RecordCheck {
public:
    explicit RecordCheck(const DataFolder& data) : data(data) {}

    Problems Run() {
        CheckIds();
        CheckFields();
        CheckParams();
        CheckBacks();
        CheckTanks();
        CheckAchievements();
        CheckItems();
        CheckDecorations();
        CheckShop();
        return problems;
    }

private:
    // For problems that one record is to blame for. What concerns the whole file, such as a record
    // that is missing, goes straight into the list.
    void Report(const ItemDesc& record, const std::string& rule) {
        problems.push_back("db/k7db.xml: " + record.Text("cclass") + " " + record.Text("id") + ": " + rule);
    }

    void CheckIds() {
        std::set<std::string> seen;
        for (const ItemDesc& record : data.records) {
            const std::string& cclass = record.Text("cclass");
            // Sounds and music may go without an id or share one; CheckSounds tells them apart by
            // their file.
            if (cclass == "sound" || cclass == "music") continue;
            // Fish, decorations and backs draw their ids from one common pool: a fish 12 and a
            // decor 12 both become "item 12" and clash, while a token 12 and a level 12 don't.
            const bool isItem = cclass == "fish" || cclass == "decor" || cclass == "back";
            if (!record.Has("id")) Report(record, "has no id");
            if (!seen.insert((isItem ? "item" : cclass) + " " + record.Text("id")).second)
                Report(record, "the id is taken");
        }
    }

    void CheckFields() {
        std::map<std::string, std::set<std::string>> known;
        // cclass and id are allowed in each class, so kFields doesn't repeat them.
        for (const auto& [cclass, fields] : kFields) known[cclass] = Words("cclass id " + fields);
        for (const ItemDesc& record : data.records) {
            const auto fields = known.find(record.Text("cclass"));
            // The fields of an unknown class can't be judged, so it brings one message and not one
            // for each field.
            if (fields == known.end()) {
                Report(record, "there is no such class");
                continue;
            }
            // A name is looked up as it stands and then without the digits at its end: combo_4 is
            // found as combo_, comp0 as comp. Digits in the middle stay, so task1_id has to be
            // listed in full. A name of digits only shrinks to an empty one, as npos + 1 is 0, and
            // is reported.
            for (const auto& [name, value] : record.Fields())
                if (!fields->second.contains(name) &&
                    !fields->second.contains(name.substr(0, name.find_last_not_of("0123456789") + 1)))
                    Report(record, "there is no field " + name);
        }
    }

    void CheckParams() {
        bool hasPreload = false;
        for (const ItemDesc* param : data.OfClass("param")) {
            const std::string& id = param->Text("id");
            if (std::find(std::begin(kParams), std::end(kParams), id) == std::end(kParams))
                Report(*param, "the program reads no such parameter");
            if (id == "test_line_blast_on_bonus" && param->Int("val") == 8)
                Report(*param, "levels 2 and 41 need the plain bomb");
            // Only the presence of the record counts here, not its value.
            hasPreload = hasPreload || id == "interface_image_preload";
        }
        if (!hasPreload)
            problems.push_back("db/k7db.xml: without interface_image_preload the game opens too early");
    }

    void CheckBacks() {
        for (const ItemDesc* back : data.OfClass("back")) {
            if (back->Real("min_y") == back->Real("max_y")) Report(*back, "min_y and max_y must differ");
            for (const char* field : {"min_y_scale", "zdivide"})
                if (!back->Has(field)) Report(*back, std::string("needs ") + field);
            // Where the game's camera sees the floor under the hindmost fish
            const double depth = back->Has("swim_z_depth") ? back->Real("swim_z_depth") : 100;
            // The farther back the fish swim, the less min_y may be. With the default depth of 100
            // the limit is 0.51 + 58.8 / 250 = 0.7452, with a depth of 250 it is 0.51 + 58.8 / 400
            // = 0.657.
            if (back->Real("min_y") > 0.51 + 58.8 / (150 + depth))
                Report(*back,
                       "the floor must reach as far back as fish swim, or their shadows hang in the water");
        }
    }

    void CheckTanks() {
        const auto tanks = data.OfClass("aquarium");
        std::set<std::string> backs;
        for (const ItemDesc* back : data.OfClass("back")) backs.insert(back->Text("id"));
        // The order of the records matters: the first tank must have id 0, the next id 1, and so
        // on without a gap.
        for (int i = 0; i < int(tanks.size()); ++i) {
            const ItemDesc& tank = *tanks[i];
            if (tank.Int("id") != i) Report(tank, "the id must be its place, " + std::to_string(i));
            if (!backs.contains(tank.Text("back_id")))
                Report(tank, "there is no back " + tank.Text("back_id"));
            // Tanks 0, 1, 2 and 3 need 0, 2, 5 and 8 stars. The first is an exception, since the
            // formula would give it -1.
            if (tank.Int("stars") != (i == 0 ? 0 : 3 * i - 1)) Report(tank, "stars must be 3 x id - 1");
        }
        // The number of tanks is tested first, as back() must not be called on an empty list.
        if (tanks.size() < 2 || tanks.size() > 8) {
            problems.push_back("db/k7db.xml: there must be two to eight tanks");
        } else if (const int x = tanks.back()->Int("pos_x"); x < 1800 || x > 2048) {
            Report(*tanks.back(), "the last tank needs pos_x from 1800 to 2048");
        }
    }

    void CheckAchievements() {
        for (const ItemDesc* achievement : data.OfClass("achiev")) {
            std::istringstream levels(achievement->Text("levels"));
            std::vector<int> numbers;
            for (std::string number; levels >> number;) numbers.push_back(TextToInt(number));
            // The lines below reach up to index 12, so a list of any other length is left after
            // this one message.
            if (numbers.size() != 15) {
                Report(*achievement, "levels needs five times target, 1, prize");
                continue;
            }
            // The targets stand at 0, 3, 6, 9 and 12. The first must be above 0 and each other one
            // above its forerunner: 5, 10, 10 is reported at the third.
            for (int i = 0; i < 15; i += 3)
                if (numbers[i] <= (i == 0 ? 0 : numbers[i - 3])) Report(*achievement, "targets must rise");
            CheckReachable(*achievement, numbers[12]);
        }
    }

    // Compares the fifth target with the number of records that can be counted towards it. With 20
    // fish a last target of 20 is fine and 21 is reported. The achievement "unlocked" counts
    // tanks; ids other than these four have no records to compare with and are left alone.
    void CheckReachable(const ItemDesc& achievement, int target) {
        const std::string& id = achievement.Text("id");
        const std::string counted = id == "unlocked" ? "aquarium" : id;
        if (counted != "aquarium" && counted != "fish" && counted != "decor") return;
        if (target > int(data.OfClass(counted).size()))
            Report(achievement, "the last target is more than there are records of class " + counted);
    }

    // Fish come before decorations. CheckShop relies on nothing but this order when two items have
    // the same level, and CheckItems blames the later one.
    std::vector<const ItemDesc*> ShopItems() const {
        auto items = data.OfClass("fish");
        const auto decor = data.OfClass("decor");
        items.insert(items.end(), decor.begin(), decor.end());
        return items;
    }

    void CheckItems() {
        std::map<int, const ItemDesc*> news;  // a won level announces one item only
        for (const ItemDesc* item : ShopItems()) {
            const int level = item->Int("level");
            if (level < 1 || level > kLastLevel)
                Report(*item, "level must be 1 to " + std::to_string(kLastLevel));
            if (item->Int("price") < 100 || item->Int("price") > 30000)
                Report(*item, "price must be 100 to 30000");
            if (!item->Has("name")) Report(*item, "needs a name");
            // emplace keeps the first item of a level, so each later one is reported against that
            // first. Level 1 is left out because every tab of the shop needs an item there;
            // CheckShop looks after those.
            if (level > 1 && !news.emplace(level, item).second)
                Report(*item, "comes with the same level as " + news[level]->Text("id"));
        }
    }

    // The front of the tank lies a little below the screen: what is low can't be found there again.
    void CheckDecorations() {
        constexpr double kLeastHeight = 160;
        for (const ItemDesc* decor : data.OfClass("decor")) {
            // The height as shown, not that of the picture: 320 x 0.5 = 160 just passes, 300 x 0.5
            // = 150 is reported.
            if (decor->Real("ih") * decor->Real("iniscale") < kLeastHeight)
                Report(*decor, "ih x iniscale must be 160 or more, or it gets lost below the screen");
            if (decor->Int("iw") > decor->Int("tw") || decor->Int("ih") > decor->Int("th"))
                Report(*decor, "the art (iw, ih) is larger than its file (tw, th)");
        }
    }

    // The tutorial sells a new player the first item of the shop: it has to be affordable.
    void CheckShop() {
        for (const std::string tab : {"fish", "item", "stone", "plant", "coral"}) {
            // Four of the five tabs are filled from class decor. As long as it has no record all
            // four are skipped; its first record makes each of them need something to sell.
            if (data.OfClass(tab == "fish" ? "fish" : "decor").empty()) continue;  // not opened yet
            const ItemDesc* first = nullptr;
            int atOnce = 0;  // there from the first level on
            for (const ItemDesc* item : ShopItems()) {
                // Shells have no tab of their own, they count towards the corals.
                const bool isInTab =
                    item->Text("type") == tab || (tab == "coral" && item->Text("type") == "shell");
                // An item without the field shop is on sale; only a field that is off takes it
                // out.
                const bool isOnSale = !item->Has("shop") || item->Flag("shop");
                // Looks for the lowest level. Because of the strict comparison the earlier item
                // stays when levels are equal.
                if (isInTab && isOnSale && (!first || item->Int("level") < first->Int("level"))) first = item;
                // Counts items of level 1 whether they are on sale or not.
                atOnce += isInTab && item->Int("level") == 1;
            }
            if (atOnce > 1)
                problems.push_back("db/k7db.xml: only one item of type " + tab + " may have level 1");
            if (!first)
                problems.push_back("db/k7db.xml: nothing on sale of type " + tab);
            else if (first->Int("level") != 1 || first->Int("price") < 100 || first->Int("price") > 1000)
                Report(*first, "as the first of its tab it needs level 1 and a price from 100 to 1000");
        }
    }

    const DataFolder& data;
    Problems problems;
};

}  // namespace

Problems CheckRecords(const DataFolder& data) {
    return RecordCheck(data).Run();
}
