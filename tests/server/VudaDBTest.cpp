/*
 * Checks a small table store that keeps values as text: its result codes, what reads give when a
 * value is missing, the text form it is saved in, and the shorter form that carries changes to the
 * server. The tests build a fresh store from the same two helpers, returned by value, so no test
 * sees another's rows. Round trips dump one store and upload the text into a second one that has
 * the tables but no rows. A row that is missing and a row with an empty value are kept apart
 * throughout.
 */
#include "server/VudaDB.h"

#include <gtest/gtest.h>

namespace {

// SystemData is created without column types and then flagged as a system table, which keeps its
// changes out of the data for the server.
VudaDB TwoTables() {
    VudaDB db;
    db.CreateTable("Users", {"UID", "NAME", "COINS"},
                   {NANODB_TYPE_STRING, NANODB_TYPE_STRING, NANODB_TYPE_INT});
    db.CreateTable("SystemData", {"ID", "VALUE"});
    db.SetTableSystemFlag("SystemData");
    return db;
}

VudaDB OnePlayer(const std::string& name = "") {
    VudaDB db = TwoTables();
    db.Insert("Users", {"UID", "NAME", "COINS"}, {"1", name, "1500"});
    return db;
}

// Returns a copy, since the pointer leads into a store that ends with this function. The word in
// brackets tells a lost row from an empty name.
std::string NameAfterReload(const std::string& name) {
    VudaDB loaded = TwoTables();
    EXPECT_EQ(loaded.Upload(OnePlayer(name).Dump()), NANODB_OK) << name;
    const std::string* value = loaded.GetString("Users", "UID", "1", "NAME");
    return value ? *value : "(gone)";
}

}  // namespace

TEST(VudaDB, EveryOutcomeHasItsCode) {
    VudaDB db = OnePlayer();
    // The lists don't match here either, one field against two types, so this also fixes that the
    // name is checked first.
    EXPECT_EQ(db.CreateTable("Users", {"A"}, {0, 0}), NANODB_ERROR_ALREADY_EXIST);
    EXPECT_EQ(db.CreateTable("New", {"A"}, {0, 0}), NANODB_ERROR_FIELDS_TYPES_MISMATCH);
    // The failed creation above must not have left a table behind.
    EXPECT_EQ(db.Insert("New"), NANODB_ERROR_TABLE_NOT_FOUND);
    EXPECT_EQ(db.Update("Users", "UID", "2", {"COINS"}, {"1"}), NANODB_ERROR_RECORD_NOT_FOUND);
    // Keys are compared as text, so 01 doesn't find the row of 1.
    EXPECT_EQ(db.Update("Users", "UID", "01", {"COINS"}, {"1"}), NANODB_ERROR_RECORD_NOT_FOUND);
    EXPECT_EQ(db.Update("Users", "UID", "1", {"COINS"}, {}), NANODB_ERROR_NO_PARAMS);
    EXPECT_EQ(db.Update("Users", "UID", "1", {"COINS"}, {"1", "2"}), NANODB_ERROR_FIELDS_PARAMS_MISMATCH);
    VudaDB::Texts values;
    EXPECT_EQ(db.Select("Users", "UID", "1", {}, values), NANODB_ERROR_NO_FIELDS);
    EXPECT_EQ(db.SetCollumnType("Users", "LIVES", NANODB_TYPE_INT), NANODB_ERROR_FIELD_NOT_FOUND);

    // A list that fails half-way has written what came before.
    EXPECT_EQ(db.Update("Users", "UID", "1", {"COINS", "LIVES"}, {"7", "5"}),
              NANODB_ERROR_INVALID_FIELD_NAME);
    EXPECT_EQ(db.GetInt("Users", "UID", "1", "COINS"), 7);
}

TEST(VudaDB, MissingValuesReadAsNothing) {
    VudaDB db = OnePlayer();
    // GetInt gives 0 for an empty text and for a missing row alike. Only GetString tells them
    // apart, by an empty string or a null pointer.
    EXPECT_EQ(db.GetInt("Users", "UID", "1", "NAME"), 0);
    EXPECT_EQ(*db.GetString("Users", "UID", "1", "NAME"), "");
    EXPECT_EQ(db.GetInt("Users", "UID", "2", "NAME"), 0);
    EXPECT_EQ(db.GetString("Users", "UID", "2", "NAME"), nullptr);
    // The fraction is cut off toward zero: -3.5 reads as -3, not -4.
    db.UpdateS("Users", "UID", "1", "COINS", "-3.5");
    EXPECT_EQ(db.GetInt("Users", "UID", "1", "COINS"), -3);
}

TEST(VudaDB, DumpIsTheFormatOfTheSaveFile) {
    VudaDB db = OnePlayer("Ann");
    db.UpdateS("Users", "UID", "1", "COINS", "");
    // The last argument lets the update create the row, as the table has none with this ID yet.
    db.UpdateS("SystemData", "ID", "icon_code", "VALUE", "12", true);
    // In the dump a # stands before a value whose Updated mark is set. Clearing the mark of column
    // 1 therefore leaves 'Ann' bare between two marked values. The emptied COINS is written as 0,
    // being a number.
    db.FindTable("Users")->Records[0].Updated[1] = 0;
    EXPECT_EQ(db.Dump(),
              "TABLE 'Users' ('UID','NAME','COINS') VALUES (#'1','Ann',#'0');"
              "TABLE 'SystemData' ('ID','VALUE') VALUES ('icon_code','12');");

    VudaDB loaded = TwoTables();
    ASSERT_EQ(loaded.Upload(db.Dump()), NANODB_OK);
    // Loading must not count as a change. The marks come back as well, or the second dump would
    // differ from the first.
    EXPECT_FALSE(loaded.bDBUpdated);
    EXPECT_EQ(loaded.Dump(), db.Dump());
}

TEST(VudaDB, AnyNameSurvives) {
    // The names hold the dump's own quotes, brackets, separators and keywords, which a careless
    // parser would take for structure.
    for (const char* name : {"", "O'Neil", "'", "\"", "Jo \"Ace\" Fox", "#", ")", "(", ";", "#1", "a,b",
                             "  x ", "TABLE", "VALUES (", "Ёж 🐠", "back\\slash", "{;}", "''"})
        EXPECT_EQ(NameAfterReload(name), name);
    // Only a name with both kinds of quotes is altered: its apostrophe becomes a typographic one,
    // while the double quotes stay.
    EXPECT_EQ(NameAfterReload("O'Neil \"Ace\""), "O\u2019Neil \"Ace\"");
}

TEST(VudaDB, DumpsFromElsewhere) {
    const struct {
        const char* what;
        const char* dump;
        int code;
        const char* after;  // COINS of the player
    } cases[] = {
        {"empty", "", NANODB_OK, nullptr},
        {"other order of columns", "TABLE 'Users' ('COINS','UID') VALUES (#'8','1');", NANODB_OK, "8"},
        {"text around tables", "x TABLE 'Users' ('UID','COINS') VALUES ('1','8'); y", NANODB_OK, "8"},
        {"a table of its own",
         "TABLE 'More' ('A') VALUES ('1');TABLE 'Users' ('UID','COINS') VALUES ('1','8');", NANODB_OK, "8"},
        {"cut in a table", "TABLE 'Users' ('UID','COINS') VALUES ('1','8'),('2'",
         NANODB_ERROR_ON_DUMP_PARSING, "8"},
        {"cut in a value", "TABLE 'Users' ('UID','COINS') VALUES ('1','8", NANODB_ERROR_ON_DUMP_PARSING,
         nullptr},
        {"no VALUES", "TABLE 'Users' ('UID','COINS') ('1','8');", NANODB_ERROR_ON_DUMP_PARSING, nullptr},
        {"too few values", "TABLE 'Users' ('UID','COINS') VALUES ();", NANODB_ERROR_FIELDS_PARAMS_MISMATCH,
         nullptr},
        {"unknown column", "TABLE 'Users' ('UID','FAME') VALUES ('1','8');", NANODB_ERROR_INVALID_FIELD_NAME,
         ""},
    };
    for (const auto& c : cases) {
        // The player starts with 1500 coins and no case ends with them, so an upload drops the old
        // rows even if it is empty or fails. Rows read before the failure stay: the dump cut in
        // its second row still gives 8. With the unknown column the row exists but its COINS are
        // empty.
        VudaDB db = OnePlayer();
        EXPECT_EQ(db.Upload(c.dump), c.code) << c.what;
        const std::string* coins = db.GetString("Users", "UID", "1", "COINS");
        EXPECT_EQ(coins ? *coins : "(gone)", c.after ? c.after : "(gone)") << c.what;
    }
}

TEST(VudaDB, OnlyChangesGoToTheServer) {
    VudaDB db = OnePlayer();
    db.CreateTable("ItemStats", {"ID", "BUY", "SELL"},
                   {NANODB_TYPE_STRING, NANODB_TYPE_INT, NANODB_TYPE_INT});
    db.SetTableSyncDeltaType("ItemStats");
    // Building the tables and the player has set update marks. They are cleared so that the dumps
    // below hold only what the test changes.
    db.ClearUpdateFlags();
    EXPECT_EQ(db.DumpSyncData(), "");
    db.UpdateS("SystemData", "ID", "user_name", "VALUE", "Ann", true);
    EXPECT_EQ(db.DumpSyncData(), "");

    db.UpdateS("Users", "UID", "1", "COINS", "1500");  // the same value counts as a change
    EXPECT_EQ(db.DumpSyncData(), ":TABLE:Users:(:UID:1:COINS:1500:):;");
    db.Insert("ItemStats", {"ID", "SELL"}, {"12", "3"});
    // With true, the Users row goes out whole, its empty name as a single space. ItemStats, set to
    // send deltas, still lists only the key and the column that was written, so BUY is absent.
    EXPECT_EQ(db.DumpSyncData(true),
              ":TABLE:Users:(:UID:1:NAME: :COINS:1500:):;:TABLE:ItemStats:(:ID:12:SELL:3:):;");
}
