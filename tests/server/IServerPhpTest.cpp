// The client of a server that owns the player: what it asks, and what each word of a reply does. No network:
// the test is the server.
#include "server/IServerPhp.h"

#include "server/PlayerTest.h"

namespace {

class PhpTest : public testing::Test {
protected:
    TestWorkers workers;
    TestTransport transport{workers};
    TestClock clock;
    Random random{1};
    DataSaveBase nowhere;
    ItemDatabase items;
    PlayerState geo;
    TestServerHost host;
    // Declared last because it is built from the members above it, and so it is also destroyed
    // before them.
    IServerPhp client{{geo, host, items, nowhere, transport, clock, random, 0}, Settings()};

    static ServerSettings Settings() {
        ServerSettings settings;
        settings.sServerName = "http://game/";
        settings.APP_SECRET_SIGN = "5ec3e7";
        return settings;
    }
    // Hands the bytes straight to the parser, past the transport, so a test can give a reply that
    // no request asked for.
    void Read(std::string_view reply) {
        client.ProcessDataFromServer({reinterpret_cast<const uint8_t*>(reply.data()), reply.size()});
    }
    // What has been asked since the last time, script and parameters, without the login's and the signature
    std::vector<std::string> Asked() {
        std::vector<std::string> asked;
        // Requests may lead to others, so this goes on until things settle. A round with a request
        // sets quiet to 0 and the loop makes it 1, so two silent rounds must follow. With no
        // request at all there are three rounds.
        for (int quiet = 0; quiet < 3; quiet++) {
            const size_t before = transport.requests.size();
            workers.Deliver();
            client.ProcessFrame(0.016);
            if (transport.requests.size() > before) quiet = 0;
        }
        for (const FetchRequest& request : std::exchange(transport.requests, {})) {
            // Cuts the front off by length alone. The erase below throws if the signature is
            // missing, so an unsigned request fails the test.
            std::string text = request.address.substr(std::string("https://game/k7_").size());
            text.erase(text.find("&ssign="));
            if (asked.empty() || asked.back() != text) asked.push_back(text);  // repeated when it fails
        }
        return asked;
    }
};

}  // namespace

TEST_F(PhpTest, ALoginIsFollowedByEverythingElse) {
    client.Login("77", "key", 0);
    // The id, key and net given here, not the 77 passed to Login, must appear in the requests that
    // follow.
    Read("login id 5 key K net 0 newuser 1 netid coins synctime 12 coins 3");
    EXPECT_EQ(geo.lCoinsNum, 3);
    std::vector<std::string> expected = {"reg.php?id=77&key=key&net=0"};
    for (const char* name : {"getstate", "getachievements", "gettankssp", "getbuylog",
                             "test_get_friends_list", "daily_process_2", "process_events"})
        expected.push_back(std::string(name) + ".php?uid=5&key=K&net=0");
    EXPECT_EQ(Asked(), expected);
    EXPECT_TRUE(client.IsLogged());
}

TEST_F(PhpTest, AMalformedLoginIsNone) {
    // The first has key and net swapped, the second lacks the value of newuser. The coins after
    // the bad login must not count either, so the 1500 stay.
    for (const char* reply : {"login id 5 net 0 key K newuser 1 coins 3", "login id 5 key K net 0 newuser"}) {
        Read(reply);
        EXPECT_FALSE(client.IsLogged()) << reply;
        EXPECT_EQ(geo.lCoinsNum, 1500) << reply;
        EXPECT_TRUE(Asked().empty()) << reply;
    }
}

TEST_F(PhpTest, WordsActInTheirOrder) {
    // Unknown words are skipped and the later coins wins. A word without its parameters, like
    // level here, does nothing.
    Read("7 coins 5 hello coins 6 level");
    EXPECT_EQ(geo.lCoinsNum, 6);
    EXPECT_FALSE(host.bServerStateLoaded) << "the level was cut off";
    Read("error \"\" coins 7");
    EXPECT_EQ(geo.lCoinsNum, 7);
    // A named error ends the reading: prem before it is kept, coins 9 after it is not. The empty
    // error above did not stop anything.
    Read("prem 8 error not_enough_coins coins 9");
    EXPECT_EQ(geo.lPremNum, 8);
    EXPECT_EQ(geo.lCoinsNum, 7);
    EXPECT_TRUE(host.Called("sid_no_coins"));
    host.calls.clear();
    Read("");
    EXPECT_TRUE(host.Called("Update"));
}

TEST_F(PhpTest, ListsEndWithTheReply) {
    // The count promises far more than there is. Only whole groups of three are taken, 5 77 12 and
    // 6 78 13, while 7 79 is dropped.
    Read("test_friends_list 2000000000 5 77 12 6 78 13 7 79");
    ASSERT_EQ(host.FriendsList.size(), 2u);
    EXPECT_EQ(host.FriendsList[1]->name, "user_6");
    Read("tanks_stars 2000000000 0 10 1");
    Read("store_data 12 3 13 4");
    EXPECT_TRUE(host.Called("Store 13 4"));
}

TEST_F(PhpTest, FishGetHungryEveryFourHours) {
    constexpr int kFed = 1'750'000'000;
    // One unit of food goes for each full 14,400 s, never below zero: after 28,800 s, 4 becomes 2
    // and 1 becomes 0. A negative time takes nothing.
    const struct {
        int elapsed;
        const char* food;  // of fish that had 4, 1 and 0
    } kCases[] = {{-5, "410"}, {14'399, "410"}, {14'400, "300"}, {28'800, "200"}};
    for (const auto& [elapsed, food] : kCases) {
        host.fish.clear();
        // The stray word between the fish must not cost the one after it, as three digits are
        // expected.
        Read("srvtm " + std::to_string(kFed + elapsed) + " tank_ut " + std::to_string(kFed) +
             " tank_fishes fd 12 4 fd 13 1 oops fd 14 0 tank_fishes_end");
        std::string found;
        for (const TankFish& fish : host.fish) found += std::to_string(fish.lFoodState);
        EXPECT_EQ(found, food) << elapsed;
    }
}

TEST_F(PhpTest, DevelopersSeeWhatTheyHaveChanged) {
    const std::string file =
        "<xml><objects><obj cclass='fish' id='12' price='50' level='3' shop='1'/></objects></xml>";
    ASSERT_TRUE(items.ParseXml(Bytes(file.begin(), file.end())));
    ASSERT_TRUE(items.ConvertRecords(100));
    // The values equal those in the file, so nothing is marked as changed. Item 13 is not in the
    // file and must do no harm.
    Read("item_mod_data 12 50 3 1 item_mod_data 13 1 1 1");
    EXPECT_FALSE(items.GetFishDesc("12")->Has("mod_data"));
    Read("item_mod_data 12 70 3 1");
    EXPECT_EQ(items.GetFishDesc("12")->Int("mod_price"), 70);
}

TEST_F(PhpTest, RequestsStayShort) {
    for (int i = 0; i < 120; i++) host.AddFriendData("0", std::to_string(i), "", 1);
    client.GetFriendsGameData();
    client.GetFriendsGameData();
    std::vector<int> friends;
    for (const std::string& request : Asked()) {
        friends.push_back(1);
        // Ids are joined by encoded commas, so a request holds one more id than commas. The second
        // call above must add no further batches.
        for (size_t comma = 0; (comma = request.find("%2C", comma + 1)) != std::string::npos;)
            friends.back()++;
    }
    EXPECT_EQ(friends, (std::vector<int>{50, 50, 20}));
}

TEST_F(PhpTest, SomeThingsAreAskedOnce) {
    client.GetLeaderboard();
    client.GetLeaderboard();
    client.UpdateLives();
    client.UpdateLives();
    EXPECT_EQ(Asked().size(), 2u);
    Read("leaderboard_changed");
    client.GetLeaderboard();
    client.UpdateLives();
    EXPECT_EQ(Asked().size(), 2u);
    client.AcceptDailyGift(3);
    EXPECT_TRUE(Asked().empty());
}

TEST_F(PhpTest, OnlyAWinBringsCoins) {
    LevelReport report;
    report.lTurnsNum = 4;
    report.BonusUseCounter[1] = 2;
    // Too large for a signed 32-bit number, yet it must come back unharmed in pcc.
    Read("play_start 4000000000");
    // A loss sends the number from play_start as it is and 0 coins despite the 50 passed. A win
    // sends its WinCode and the 50.
    client.UpdateLevelResult(false, 12, 50, report);
    client.UpdateLevelResult(true, 12, 50, report);
    std::vector<std::string> results = Asked();
    std::erase_if(results, [](const auto& request) { return !request.starts_with("update_2"); });
    const std::string rest = "&lps=0&ltn=4&b0=0&b1=2&b2=0&b3=0&b4=0&b5=0&e0=0&e1=0&e2=0&e3=0&e4=0";
    const std::string begin = "update_2.php?uid=&key=&net=0&pcc=";
    EXPECT_EQ(results, (std::vector<std::string>{begin + "4000000000&lvl=12&cns=0" + rest,
                                                 begin + std::to_string(IServerPhp::WinCode(4'000'000'000)) +
                                                     "&lvl=12&cns=50" + rest}));
}
