// Every word that the server may say, and what it must not be able to do.
#include "platform/Codec.h"
#include "server/OnlineTest.h"
#include "server/PlayerTables.h"

// A reply is judged in two places: the live counters in phone.geo and the tables that the client
// keeps in nanodb. A word that reached only one of them would go unnoticed if a test read just the
// other.
class Replies : public OnlineTest {
protected:
    Device phone{*this};

    // Any reply may hold any word.
    void Hear(const std::string& reply) {
        // GetAppUpdate serves only as the carrier, because the text of its answer can be set
        // freely here. Wait has to come before any check, since the answer is not there when the
        // call returns.
        server.sVersionUpdate = reply;
        phone.client->GetAppUpdate();
        phone.Wait();
    }
    // A new player's copy, with one other value. Nobody has gone on since.
    static std::string Whole(const std::string& collumn = "COINS", const std::string& value = "1500") {
        VudaDB copy = PlayerTables::NewPlayer();
        copy.ClearUpdateFlags();
        copy.FindTable("Users")->CollumnType.assign(99, NANODB_TYPE_STRING);  // "" stays as it is
        copy.UpdateS("Users", "UID", "1", PlayerTables::kUpload, "2000000000");
        copy.UpdateS("Users", "UID", "1", collumn, value);
        const std::string dump = copy.Dump();
        // Only the tables before SystemData are kept. Without such a table find gives npos, and
        // substr then returns the whole dump.
        return dump.substr(0, dump.find("TABLE 'SystemData'"));
    }
    int Stored(const char* collumn) { return phone.client->nanodb.GetInt("Users", "UID", "1", collumn); }
};

TEST_F(Replies, CommandsToTheAccount) {
    // Three tanks make 2 the highest index, which is where "set utanks 100" has to end.
    for (int i = 0; i < 3; i++) phone.items.DBAquariumsList.emplace_back();
    const struct {
        const char* reply;
        int32_t PlayerState::*counter;
        const char* collumn;
        int expected;
    } cases[] = {
        {"mcom set coins 0", &PlayerState::lCoinsNum, "COINS", 0},
        {"mcom add coins 1000001", &PlayerState::lCoinsNum, "COINS", 1500},
        {"mcom set coins -5", &PlayerState::lCoinsNum, "COINS", 1500},
        {"mcom set coins", &PlayerState::lCoinsNum, "COINS", 1500},
        {"mcom steal coins 5", &PlayerState::lCoinsNum, "COINS", 1500},
        {"mcom add prem 10000 mcom add prem 10000", &PlayerState::lPremNum, "PREM", 20'015},
        {"hello 5 ; mcom set prem 7", &PlayerState::lPremNum, "PREM", 7},
        {"error refused mcom set prem 7", &PlayerState::lPremNum, "PREM", 15},
        {"error '' mcom set prem 7", &PlayerState::lPremNum, "PREM", 7},
        {"mcom set level 20001", &PlayerState::lCurrentLevel, "LEVEL", 1},
        {"mcom set level 0", &PlayerState::lCurrentLevel, "LEVEL", 1},
        {"mcom add level 20000", &PlayerState::lCurrentLevel, "LEVEL", 5201},
        {"mcom set utanks 100", &PlayerState::lUnlockedAquariumIndex, "UNLOCKED", 2},
        {"mcom set ulive 900", &PlayerState::lUnlimLivesTimeSeconds, "ULT_VAL", 900},
        {"mcom set bonus 6 50 mcom set coins 3", &PlayerState::lCoinsNum, "COINS", 3},
    };
    // A new player has 1500 coins, 15 gems and level 1, so a row that expects these was refused.
    // Two additions of 10000 are judged one by one and give 15 + 20000 = 20015. Level 20001 is
    // refused outright, while adding 20000 levels is accepted and stops at 5201, one above the
    // highest level of 5200. An error with a text ends the reply; with '' the words behind it
    // still act.
    for (const auto& c : cases) {
        // Without this the counters saved in one case would be the start of the next.
        phone.storage.files.clear();
        phone.Start();
        Hear(c.reply);
        EXPECT_EQ(phone.geo.*c.counter, c.expected) << c.reply;
        EXPECT_EQ(Stored(c.collumn), c.expected) << c.reply;
    }
    // Both commands of one reply act in order: 50 is set, then 100 is added.
    Hear("mcom set bonus 4 50 mcom add bonus 4 100");
    EXPECT_EQ(phone.geo.BonusNum[4], 150);
    phone.Start();  // without another save
    EXPECT_EQ(phone.geo.BonusNum[4], 150);
}

TEST_F(Replies, CommandsAreFetchedOnce) {
    phone.SignIn("ann");
    server.GetPlayer("ann").commands = {"add coins 5"};
    // A second delivery of the same command would make it 1510.
    for (int i = 0; i < 2; i++) {
        phone.client->GetMCommands();
        phone.Wait();
    }
    EXPECT_EQ(phone.geo.lCoinsNum, 1505);
}

// Lists that promise more than they hold end with the reply, and leave the queue.
TEST_F(Replies, WhatIsMissingDoesNotAct) {
    phone.host.AddFriendData("7", "fb7", "Bob", 1);
    for (const char* reply :
         {"friends_data 2000000000 7 fb7 30", "friends_data 2 7 fb7 30 7 fb7", "friends_data 1 7 fb7 30"}) {
        // Set back each time, so that the 30 comes from this reply and not from the one before.
        phone.host.FriendsList[0]->level = 1;
        Hear(reply);
        EXPECT_EQ(phone.host.FriendsList[0]->level, 30) << reply;
    }
    // The count is far too high again. The pair "7 1" acts, the last 7 has no status and is
    // dropped.
    Hear("my_requests_list 2000000000 7 1 7");
    EXPECT_EQ(phone.host.FriendsList[0]->lMyRequestStatus, 1);
    for (const char* reply : {"app_version", "msync", "login id 5 key", "sync_data", "sync_data ", "mcom",
                              "lbuser 5", "link_auth 5", "fbm_uid", "error", "db_update_file 128"})
        Hear(reply);
    // None of the cut replies may leave a trace: no time, no link and no change in coins.
    EXPECT_EQ(phone.Stored("SERVER_SYNCTIME"), "");
    EXPECT_EQ(phone.Stored("LINK_ID"), "");
    EXPECT_EQ(phone.geo.lCoinsNum, 1500);
}

TEST_F(Replies, TextsOfAPlayerAreNoWords) {
    phone.SignIn("ann");
    // The quoted words belong to the table, so neither "mcom set coins" nor "error" acts. The real
    // command behind it does: 1500 from the copy + 2.
    Hear("sync_data " + Whole() +
         "TABLE 'BuyLogs' ('OWNER','LOG_DATA') VALUES ('mcom','set'),('coins',';'),('error','error');"
         "mcom add coins 2");
    EXPECT_EQ(phone.geo.lCoinsNum, 1502);
}

TEST_F(Replies, ACopyIsTakenWhole) {
    phone.SignIn("ann");
    // Level 4 tells the two outcomes apart: it stays after a refused copy and becomes 1 after an
    // accepted one.
    phone.Win(3);
    phone.Wait();
    const std::string whole = Whole();
    // Each cut leaves whole tables and lacks the later ones. The search starts at 1, so a table at
    // the very beginning gives no empty copy.
    for (size_t end = 0; (end = whole.find("TABLE", end + 1)) != std::string::npos;) {
        Hear("sync_data " + whole.substr(0, end));
        EXPECT_EQ(phone.geo.lCurrentLevel, 4) << "cut at " << whole.substr(end, 20);
    }
    // One bad value spoils the whole copy, so the level is checked even where the coins or gems
    // are wrong.
    for (const auto& [collumn, value] : {std::pair("LEVEL", "0"),
                                         {"LEVEL", "-7"},
                                         {"LEVEL", "2000000000"},
                                         {"COINS", "many"},
                                         {"COINS", "99999999999"},
                                         {"PREM", ""}}) {
        Hear("sync_data " + Whole(collumn, value));
        EXPECT_EQ(phone.geo.lCurrentLevel, 4) << collumn << " " << value;
    }
    Hear("sync_data " + whole);
    EXPECT_EQ(phone.geo.lCurrentLevel, 1);
}

TEST_F(Replies, ANewVersionIsOfferedOnce) {
    for (const int version : {127, 128, 129}) {
        server.lAppVersion = version;
        phone.SignIn("ann");
        EXPECT_EQ(phone.geo.lServerAppVersion, version);
        EXPECT_EQ(phone.host.Called("sid_new_version open_app_page close"), version == 129) << version;
    }
}

TEST_F(Replies, UpdatesOfTheItemDatabase) {
    const std::string file =
        R"(<xml><objects><obj cclass="param" id="max_game_level" val="6000"/></objects></xml>)";
    // The name carries the index and the MD5 of the content, which lets the client compare what it
    // has fetched with what was promised.
    const auto name = [&](int index, const std::string& content) {
        return "k7db_update_" + std::to_string(index) + "_hash_" + Md5(content) + ".xml";
    };
    const std::string good = name(7, file);
    const struct {
        const char* what;
        std::string offer;
        bool bFetched, bInstalled;
    } cases[] = {
        {"for another version", "127 7 " + good, false, false},
        {"cut short", "128 7", false, false},
        {"out of its folder", "128 7 ../" + good, false, false},
        {"with a query", "128 7 " + good + "?a=b", false, false},
        {"any other file", "128 7 save.dat", false, false},
        {"not what it says", "128 7 " + name(7, "else"), true, false},
        {"good", "128 7 " + good, true, true},
        {"known already", "128 7 " + good, false, true},
    };
    // The second name was made from "else" but delivers the good file, so it is fetched and then
    // turned down.
    server.updates = {{good, file}, {name(7, "else"), file}};
    for (const auto& c : cases) {
        const size_t before = server.Asked().size();
        Hear("db_update_file " + c.offer);
        // The request that brings the offer counts as one, the fetched file as the second.
        EXPECT_EQ(server.Asked().size() - before, c.bFetched ? 2u : 1u) << c.what;
        EXPECT_EQ(phone.geo.lMaxGameLevel, c.bInstalled ? 6000 : 5200) << c.what;
        EXPECT_EQ(phone.storage.files.contains("k7db_update.xml"), c.bInstalled) << c.what;
    }

    // Switching off brings the limit back to 5200, yet the same offer stays refused until
    // version_update_clear makes the client forget it.
    phone.SwitchOff();
    EXPECT_EQ(phone.geo.lMaxGameLevel, 5200);
    Hear("db_update_file 128 7 " + good);
    EXPECT_EQ(phone.geo.lMaxGameLevel, 5200) << "it was installed before";
    Hear("version_update_clear");
    Hear("db_update_file 128 7 " + good);
    EXPECT_EQ(phone.geo.lMaxGameLevel, 6000);
    EXPECT_EQ(phone.geo.lAppUpdateIndex, 7);
}
