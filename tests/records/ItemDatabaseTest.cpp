/*
 * Item records are read from XML, converted in steps and looked up by class and id. ParseXml must
 * come first, and ConvertRecords is then called until it returns true; it adds the fields that the
 * game works out for itself. DBUpdate later merges a second text into the converted records, and
 * ExportDB writes them out in a form that ParseXml takes again.
 */
#include "records/ItemDatabase.h"

#include <gtest/gtest.h>

#include "engine/PlayerState.h"

namespace {

// The span only points into the text. A temporary string lasts until the end of the full
// statement, which is enough for a parse within it.
std::span<const uint8_t> Bytes(const std::string& text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

ItemDatabase Load(const std::string& records) {
    ItemDatabase db;
    EXPECT_TRUE(db.ParseXml(Bytes("\xEF\xBB\xBF<xml><objects>" + records + "</objects></xml>")));
    // The argument is the last level of the game; records above it get no place in the atlas.
    while (!db.ConvertRecords(5200)) {
    }
    return db;
}

}  // namespace

TEST(ItemDatabase, RecordsGetWhatTheGameExpects) {
    // Fish 1 carries an sp of 7, which the 250 worked out from its price of 1000 replaces. Fish 2
    // has no price and gets 100, and its level 6000 lies above 5200, so it has no atlas_index.
    // Decor 3 takes the next index after fish 1, while decor 4 is kept out by shop="0".
    ItemDatabase db = Load(R"(
        <obj cclass="fish" id="1" level="1" price="1000" sp="7"/>
        <obj cclass="fish" id="2" level="6000"/>
        <obj cclass="decor" id="3" level="2" type="shell"/>
        <obj cclass="decor" id="4" level="3" shop="0"/>
        <obj cclass="token" id="5" type="shell"/>
        <obj cclass="achiev" id="plays" inctype="1" levels="10 1 5 50 1 7"/>)");
    const struct {
        const char *id, *field, *value;
    } cases[] = {
        {"1", "sp", "250"},     {"1", "shop", "1"},       {"1", "atlas_index", "0"},
        {"2", "sp", "100"},     {"2", "atlas_index", ""}, {"3", "atlas_index", "1"},
        {"3", "type", "coral"}, {"3", "shader", "0"},     {"4", "atlas_index", ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(db.GetObjectDesc(c.id)->Text(c.field), c.value) << c.id << " " << c.field;
    // "shell" is renamed for tokens just as for decor, so that the two still match.
    EXPECT_EQ(db.GetTokenDesc("5")->Text("type"), "coral");
    // The levels come in groups of three numbers, here "10 1 5" and "50 1 7". The first of each
    // group is the counter, so number 1 has 50 and there are two levels.
    EXPECT_EQ(db.GetAchievDesc("plays")->Int("level_counter1"), 50);
    EXPECT_EQ(db.GetAchievDesc("plays")->Int("levels_num"), 2);
    EXPECT_EQ(db.GetShopLevelObjID(2), 3);
    EXPECT_EQ(db.GetShopLevelObjID(3), -1);  // not on sale
}

TEST(ItemDatabase, FiveHundredRecordsAStep) {
    std::string records;
    for (int i = 0; i < 1200; i++) records += "<obj cclass='level' id='" + std::to_string(i) + "'/>";
    ItemDatabase db;
    ASSERT_TRUE(db.ParseXml(Bytes("<x><objects>" + records + "</objects></x>")));
    // 1200 records take three calls, with 500, 1000 and 1200 converted after them; only the last
    // call returns true.
    EXPECT_FALSE(db.ConvertRecords(1));
    EXPECT_EQ(db.DBLevelsList.size(), 500u);
    EXPECT_FALSE(db.ConvertRecords(1));
    EXPECT_TRUE(db.ConvertRecords(1));
    EXPECT_EQ(db.DBLevelsList.size(), 1200u);
}

TEST(ItemDatabase, UpdatesChangeOnlyWhatTheyName) {
    ItemDatabase db =
        Load(R"(<obj cclass="level" id="7" turns="20" coins="50"/><obj cclass="token" id="1" type="play"/>)");
    PlayerState player;
    // Level 7 names turns alone and so keeps its coins. The token is already known and is left as
    // it was, fish 9 is new, and the param goes to the player instead.
    ASSERT_TRUE(db.DBUpdate(Bytes(R"(<x><objects><obj cclass="level" id="7" turns="25"/>
        <obj cclass="token" id="1" type="bonus"/><obj cclass="fish" id="9" level="3"/>
        <obj cclass="param" id="max_game_level" val="5300"/></objects></x>)"),
                            player));
    EXPECT_EQ(db.GetLevelDesc("7")->Int("turns"), 25);
    EXPECT_EQ(db.GetLevelDesc("7")->Int("coins"), 50);
    EXPECT_EQ(db.GetTokenDesc("1")->Text("type"), "play");
    // A new record is taken as it is written: the sp that Load would have worked out isn't added.
    EXPECT_FALSE(db.GetFishDesc("9")->Has("sp"));
    EXPECT_EQ(player.lMaxGameLevel, 5300);

    // The record before the cut is complete, but a broken text is refused as a whole, so turns
    // stays at 25.
    EXPECT_FALSE(db.DBUpdate(Bytes("<x><objects><obj cclass='level' id='7' turns='1'/>"), player));  // cut
    EXPECT_EQ(db.GetLevelDesc("7")->Int("turns"), 25);
}

TEST(ItemDatabase, AnExportReadsBackWithoutThePlayer) {
    ItemDatabase db = Load(R"(<obj cclass="decor" id="3" level="2" name="&quot;A&quot; &lt; &amp;B"/>
        <obj cclass="achiev" id="plays" levels="10 1 5"/><obj cclass="param" id="p" val="1"/>)");
    // The mark and the counter below belong to the player and not to the item, so the export has
    // to leave them out.
    db.MarkObjectByLogData("3");
    db.GetAchievDesc("plays")->Set("achiev_counter", "7");
    const std::string text = db.ExportDB();
    ItemDatabase again;
    ASSERT_TRUE(again.ParseXml(Bytes(text)));
    ASSERT_TRUE(again.ConvertRecords(1));  // level 2 is above the last one here: no place in the atlas
    // The quotes, the less-than sign and the ampersand have to be escaped again on the way out.
    EXPECT_EQ(again.GetObjectDesc("3")->Text("name"), "\"A\" < &B");
    EXPECT_FALSE(again.GetObjectDesc("3")->Has("bInBuyLogData"));
    EXPECT_FALSE(again.GetObjectDesc("3")->Has("atlas_index"));
    EXPECT_FALSE(again.GetAchievDesc("plays")->Has("achiev_counter"));
    EXPECT_EQ(again.GetAchievDesc("plays")->Int("level_counter0"), 10);
    EXPECT_EQ(again.GetGameParamI("p"), 1);
}

TEST(ItemDatabase, StarPointsOfAPrice) {
    // The share is not fixed: 19 gives nothing, 1000 gives a quarter and 30000 almost half. The
    // 250 for 1000 is also what fish 1 gets in the conversion above.
    for (const auto& [price, points] :
         {std::pair{19, 0}, {100, 25}, {250, 60}, {1000, 250}, {5000, 1355}, {30000, 14285}})
        EXPECT_EQ(ItemDatabase::PriceToSP(price), points) << price;
}
