// What happens to a player's aquarium on several devices.
#include "Files.h"
#include "platform/Log.h"
#include "server/OnlineTest.h"

class Sync : public OnlineTest {};

TEST_F(Sync, TheNextDeviceHasEverything) {
    Device phone(*this);
    phone.client->nanodb.Insert("Aquariums", {"ID", "FISH_DATA", "UPDATETIME"},
                                {"0", "fd 12 3", std::to_string(clock.UnixSeconds())});
    phone.client->ProcessAchiev("harp", 7);
    phone.SignIn("ann");
    phone.Win(4);
    phone.Wait();

    Device tablet(*this);
    tablet.host.sPlayerName = "O'Ann";
    tablet.client->UpdatePlayerProfile();
    tablet.SignIn("ann");
    EXPECT_EQ(tablet.geo.lCurrentLevel, 5);
    EXPECT_EQ(tablet.geo.lCoinsNum, phone.geo.lCoinsNum);
    EXPECT_TRUE(tablet.host.Called("Fish 12 0 3"));
    EXPECT_EQ(tablet.client->nanodb.GetInt("Achievements", "OWNER", "1", "HARP"), 7);
    EXPECT_EQ(tablet.Stored("user_name"), "O'Ann") << "names stay on their device";

    tablet.SwitchOff();
    EXPECT_EQ(tablet.geo.lCurrentLevel, 5);
}

// Days without the server, on both. The levels decide nothing.
TEST_F(Sync, ThePlayerChoosesBetweenTwoThatHaveGoneOn) {
    for (const int levels : {1, 9})  // of the phone, against 5 on the tablet
        for (const bool bThisOne : {true, false}) {
            const std::string player = "player" + std::to_string(10 * levels + bThisOne);
            SCOPED_TRACE(player);
            Device phone(*this), tablet(*this);
            phone.SignIn(player);
            tablet.SignIn(player);
            for (Device* device : {&phone, &tablet}) device->SwitchOff();
            phone.Win(levels);
            tablet.Win(5);
            clock.Advance(3 * 86'400'000);
            for (Device* device : {&phone, &tablet}) device->SwitchOff();

            phone.SignIn(player);
            EXPECT_FALSE(phone.host.bQuestion);
            tablet.SignIn(player);
            EXPECT_EQ(OnServer(player, "LEVEL"), 1 + levels) << "before the answer";
            tablet.Answer(bThisOne);
            tablet.Wait();
            phone.SwitchOff();
            phone.SignIn(player);
            for (Device* device : {&phone, &tablet}) {
                EXPECT_EQ(device->geo.lCurrentLevel, 1 + (bThisOne ? 5 : levels));
                EXPECT_FALSE(device->host.bQuestion);
            }
        }
}

TEST_F(Sync, TheAquariumThatGaveWayCanBePutBack) {
    for (const bool bThisOne : {true, false}) {
        const std::string player = "player" + std::to_string(bThisOne);
        SCOPED_TRACE(player);
        const int kept = bThisOne ? 8 : 1, aside = bThisOne ? 1 : 8;  // levels
        Device phone(*this), tablet(*this);
        phone.SignIn(player);
        phone.client->ProcessAchiev("decor", 1);
        phone.client->MSync();
        phone.Wait();
        tablet.client->SetLang("de");
        tablet.Win(7);
        tablet.SignIn(player);
        tablet.Answer(bThisOne);
        tablet.Wait();
        tablet.SwitchOff();
        ASSERT_EQ(tablet.geo.lCurrentLevel, kept);
        EXPECT_EQ(OnServer(player, "LEVEL"), kept);

        const std::string name = DataSaveMobile::kSaveFile;
        auto& files = tablet.storage.files;
        const auto old = files.lower_bound(name + ".old");
        ASSERT_TRUE(old != files.end() && old->first.starts_with(name + ".old"));
        files[name] = old->second;
        tablet.Start();
        EXPECT_EQ(tablet.geo.lCurrentLevel, aside);
        EXPECT_EQ(tablet.Stored("game_language"), "de");
        tablet.SignIn(player);
        EXPECT_EQ(OnServer(player, "LEVEL"), kept) << "before the answer";
        tablet.Answer(true);
        tablet.Wait();
        EXPECT_EQ(OnServer(player, "LEVEL"), aside);
    }
}

// The numbers of uploads that got lost are higher than those of the other device.
TEST_F(Sync, AnAnswerCounts) {
    for (int run = 0; run < 10; run++) {
        const bool bThisOne = run % 2;
        const std::string player = "player" + std::to_string(run);
        SCOPED_TRACE(player);
        Device phone(*this), tablet(*this);
        phone.SignIn(player);
        tablet.SignIn(player);
        server.SetMood(StandInServer::BROKEN, "k7_msync");
        for (int level = 0; level < 3; level++) {
            phone.Win();
            phone.Wait();
        }
        server.SetMood(StandInServer::FRIENDLY, "k7_msync");
        tablet.Win();
        tablet.Wait();
        phone.client->MSync();
        phone.Wait();
        server.SetMood(StandInServer::BROKEN, "k7_msync");  // what the answer leads to gets lost, too
        phone.Answer(bThisOne);
        phone.Wait();
        server.SetMood(StandInServer::FRIENDLY, "k7_msync");
        if (!bThisOne) {
            tablet.Win();
            tablet.Wait();
        }
        phone.SwitchOff();
        phone.SignIn(player);
        tablet.SignIn(player);
        for (Device* device : {&phone, &tablet}) {
            EXPECT_FALSE(device->host.bQuestion);
            EXPECT_EQ(device->geo.lCurrentLevel, bThisOne ? 4 : 3);
        }
    }
}

TEST_F(Sync, AnAnswerIsMeantForThatPlayer) {
    Device phone(*this), tablet(*this), other(*this);
    phone.SignIn("ann");
    phone.Win();
    phone.Wait();
    other.SignIn("bob");
    other.Win();
    other.Wait();
    tablet.Win(9);
    tablet.SignIn("ann");
    tablet.geo.bGameServices = false;
    tablet.Answer(false);
    tablet.SignIn("bob");
    EXPECT_TRUE(tablet.host.bQuestion);
    EXPECT_EQ(tablet.geo.lCurrentLevel, 10);
}

// Those of the aquarium that stays would be there in their place.
TEST_F(Sync, LivesThatWereBoughtComeAlong) {
    for (const bool bBuyerFirst : {true, false}) {  // at the server
        const std::string player = "player" + std::to_string(bBuyerFirst);
        Device phone(*this), tablet(*this);
        phone.SignIn(player);
        phone.Win();
        phone.Wait();
        tablet.SignIn(player);
        for (Device* device : {&phone, &tablet}) {
            device->geo.bGameServices = false;
            for (int level = 0; level < 5; level++) device->client->PlayRequest();
        }
        phone.Win();
        tablet.client->BuyLives();
        ASSERT_GT(tablet.geo.lLivesNum, phone.geo.lLivesNum);
        if (bBuyerFirst) tablet.SignIn(player);
        for (Device* device : {&phone, &tablet}) device->SignIn(player);
        Device& last = bBuyerFirst ? phone : tablet;
        EXPECT_FALSE(last.host.bQuestion);
        EXPECT_EQ(last.geo.lCurrentLevel, 3);
        EXPECT_EQ(last.geo.lLivesNum, 5);
    }
}

// What comes without a deed needs no question, and isn't lost either, whichever aquarium stays.
TEST_F(Sync, GiftsAndMealsAddUp) {
    const struct {
        const char* what;
        void (*act)(Device& device);
        int coins, harpoons, counted, gems = 0;
    } cases[] = {
        {"a night", [](Device&) {}, 0, 0, 0},
        {"options", [](Device& device) { device.client->SetOptions(OPTIONS_MUSIC_OFF, 1); }, 0, 0, 0},
        {"coins", [](Device& device) { device.TakeGift(0); }, 500, 0, 0},
        {"a harpoon", [](Device& device) { device.TakeGift(7); }, 0, 1, 0},
        {"a lost level",
         [](Device& device) {
             device.client->PlayRequest();
             device.geo.BonusNum[M3_BONUS_1]--;
             device.client->UseBonus(M3_BONUS_1);
             device.client->BuyTurns();
             device.client->UpdateLevelResult(false, 2, 0, {.AchievEventsCounter = {1}});
         },
         0, -1, 1, -9},
        {"a meal",
         [](Device& device) {
             device.geo.lCoinsNum += 12;
             device.client->ProcessFoodIncome();
             device.client->ProcessAchiev("feed", 3);
         },
         12, 0, 3},
    };
    for (const auto& c : cases)
        for (const bool bPlayerFirst : {false, true}) {  // at the server; the other one has only that
            SCOPED_TRACE(c.what);
            const std::string player = c.what + std::to_string(bPlayerFirst);
            Device phone(*this), tablet(*this);
            phone.SignIn(player);
            phone.Win();
            phone.Wait();
            tablet.SignIn(player);
            for (Device* device : {&phone, &tablet}) device->geo.bGameServices = false;
            const int coins = phone.geo.lCoinsNum, harpoons = phone.geo.BonusNum[M3_BONUS_1];
            const int gems = phone.geo.lPremNum;

            phone.Win(2);
            const int won = phone.geo.lCoinsNum - coins;
            clock.Advance(30'000'000);
            tablet.SwitchOff();
            c.act(tablet);
            if (bPlayerFirst) phone.SignIn(player);
            for (Device* device : {&tablet, &phone, &tablet}) device->SignIn(player);
            for (Device* device : {&phone, &tablet}) {
                EXPECT_FALSE(device->host.bQuestion);
                EXPECT_EQ(device->geo.lCurrentLevel, 4);
                EXPECT_EQ(device->geo.lCoinsNum, coins + won + c.coins);
                EXPECT_EQ(device->geo.lPremNum, gems + c.gems);
                EXPECT_EQ(device->geo.BonusNum[M3_BONUS_1], harpoons + c.harpoons);
                EXPECT_EQ(device->Counted("FEED") + device->Counted("HARP"), c.counted);
            }
        }
}

TEST_F(Sync, AGiftOfTheOtherDeviceIsPaidOnce) {
    Device phone(*this), tablet(*this);
    phone.SignIn("ann");
    tablet.SignIn("ann");
    tablet.geo.bGameServices = false;
    tablet.Win();
    phone.TakeGift(0);
    phone.client->MSync();
    phone.Wait();
    const int coins = tablet.geo.lCoinsNum + 500;
    server.SetMood(StandInServer::BROKEN, "k7_msync");
    for (int start = 0; start < 3; start++) {
        tablet.SignIn("ann");
        EXPECT_EQ(tablet.geo.lCoinsNum, coins);
        tablet.SwitchOff();
    }
    server.SetMood(StandInServer::FRIENDLY, "k7_msync");
    for (Device* device : {&tablet, &phone}) {
        device->SignIn("ann");
        EXPECT_FALSE(device->host.bQuestion);
        EXPECT_EQ(device->geo.lCoinsNum, coins);
    }
}

// A saved game was carried to a second device, which has never synchronised.
TEST_F(Sync, TheSameDeedsAreOneAquarium) {
    Device phone(*this), tablet(*this);
    phone.Win(3);
    phone.client->SavePending();
    tablet.storage.files = phone.storage.files;
    tablet.Start();
    phone.TakeGift(0);
    tablet.TakeGift(7);
    const int coins = phone.geo.lCoinsNum, harpoons = tablet.geo.BonusNum[M3_BONUS_1];
    phone.SignIn("ann");
    for (Device* device : {&tablet, &phone}) {
        device->SignIn("ann");
        EXPECT_FALSE(device->host.bQuestion);
        EXPECT_EQ(device->geo.lCoinsNum, coins);
        EXPECT_EQ(device->geo.BonusNum[M3_BONUS_1], harpoons);
    }
}

// A new player who acts while the old aquarium is on its way must not write over it.
TEST_F(Sync, TheCopyOnItsWayIsSafe) {
    for (const auto mood : {StandInServer::LATE, StandInServer::BROKEN, StandInServer::HALF}) {
        const std::string player = "player" + std::to_string(mood);
        Device phone(*this), tablet(*this);
        phone.SignIn(player);
        phone.Win(30);
        phone.Wait();

        server.SetMood(mood, "k7_msync_get");
        tablet.geo.bGameServices = true;
        tablet.client->OnNetID(player);
        for (const size_t before = Asked("k7_msync_get"); Asked("k7_msync_get") == before;) tablet.Frame();
        tablet.Win();
        tablet.Wait();
        EXPECT_EQ(OnServer(player, "LEVEL"), 31) << mood;

        server.SetMood(StandInServer::FRIENDLY, "k7_msync_get");
        tablet.client->MSync();
        tablet.Wait();
        EXPECT_EQ(tablet.geo.lCurrentLevel, 2) << mood;
        tablet.Answer(false);
        tablet.Wait();
        EXPECT_EQ(tablet.geo.lCurrentLevel, 31) << mood;
    }
}

TEST_F(Sync, ALookIntoTheGameChangesNothing) {
    Device phone(*this), tablet(*this);
    phone.SignIn("ann");
    phone.Win(4);
    phone.Wait();
    tablet.SignIn("ann");
    const size_t uploads = Asked("k7_msync");
    for (int day = 0; day < 3; day++)
        for (Device* device : {&tablet, &phone}) {
            clock.Advance(86'400'000);
            device->SwitchOff();
            device->SignIn("ann");
        }
    EXPECT_EQ(Asked("k7_msync"), uploads);
    phone.Win();
    phone.Wait();
    EXPECT_EQ(OnServer("ann", "LEVEL"), 6);
}

// Killed at any moment of an upload, the game finds its own state on the server.
TEST_F(Sync, ALostConfirmationIsNoOtherDevice) {
    Device phone(*this);
    phone.SignIn("ann");
    for (int frames = 0; frames < 12; frames++) {
        phone.client->ProcessAchiev("harp", 1);
        phone.client->MSync();
        for (int i = 0; i < frames; i++) phone.Frame();
        phone.Start();
        phone.SignIn("ann");
        EXPECT_FALSE(phone.host.bQuestion) << frames;
        phone.Win();
        phone.Wait();
        EXPECT_EQ(OnServer("ann", "LEVEL"), phone.geo.lCurrentLevel) << frames;
    }
}

TEST_F(Sync, ALostQuestionIsRepeatedAfterAWhile) {
    for (const char* script : {"k7_mreg", "k7_msync_info"})
        for (const auto mood : {StandInServer::REFUSES, StandInServer::NONSENSE, StandInServer::BROKEN}) {
            Device phone(*this);
            const std::string player = script + std::to_string(mood);
            phone.SignIn(player);
            phone.SwitchOff();
            server.SetMood(mood, script);
            phone.SignIn(player);
            phone.Win();
            phone.Wait();
            EXPECT_TRUE(phone.geo.bServerSyncError) << player;
            server.SetMood(StandInServer::FRIENDLY, script);
            const size_t asked = Asked(script);
            phone.client->MSync();
            phone.Wait();
            EXPECT_EQ(Asked(script), asked) << player;
            clock.Advance(30'000);
            phone.client->MSync();
            phone.Wait();
            EXPECT_FALSE(phone.geo.bServerSyncError) << player;
            EXPECT_EQ(OnServer(player, "LEVEL"), 2) << player;
        }
}

TEST_F(Sync, AFirstRunWithLevelsIsNotThrownAway) {
    Device tablet(*this), phone(*this);
    tablet.SignIn("ann");
    tablet.Win(4);
    tablet.Wait();
    phone.Win(20);
    phone.SignIn("ann");
    EXPECT_EQ(phone.geo.lCurrentLevel, 21);
    phone.Answer(true);
    phone.Wait();
    EXPECT_EQ(OnServer("ann", "LEVEL"), 21);

    phone.geo.bGameServices = false;
    phone.Win(3);
    phone.SignIn("ann");
    EXPECT_EQ(phone.geo.lCurrentLevel, 24);
    EXPECT_EQ(OnServer("ann", "LEVEL"), 24);
}

// The phone has been open since the morning, in a level.
TEST_F(Sync, AnUploadLooksFirst) {
    for (const int levels : {30, 2}) {  // won on the tablet meanwhile
        const std::string player = "player" + std::to_string(levels);
        Device phone(*this), tablet(*this);
        phone.SignIn(player);
        phone.Win(11);
        phone.Wait();
        phone.geo.bPlayMode = true;
        tablet.SignIn(player);
        tablet.Win(levels);
        tablet.Wait();
        phone.Win();
        phone.Wait();
        EXPECT_EQ(phone.geo.lCurrentLevel, 13) << "the level isn't over";
        EXPECT_FALSE(phone.host.bQuestion);
        phone.geo.bPlayMode = false;
        phone.Frame();
        phone.Wait();
        EXPECT_TRUE(phone.host.bQuestion) << levels;
        EXPECT_EQ(OnServer(player, "LEVEL"), 12 + levels);
        EXPECT_EQ(phone.geo.lCurrentLevel, 13);
    }
}

// What another device does comes by itself to a game that stays open.
TEST_F(Sync, AnOpenGameLooksOnceAMinute) {
    Device phone(*this), tablet(*this);
    phone.SignIn("ann");
    phone.Win();
    phone.Wait();
    tablet.SignIn("ann");
    tablet.Win(3);
    tablet.Wait();
    const auto lieThere = [&](int seconds) {
        const size_t asked = server.Asked().size();
        for (; seconds > 0; seconds--) {
            clock.Advance(1000);
            phone.Frame(1);
            phone.Wait();
        }
        return server.Asked().size() - asked;
    };
    phone.geo.bPlayMode = true;
    EXPECT_EQ(lieThere(200), 0u) << "in a level";
    phone.geo.bPlayMode = false;
    lieThere(61);
    EXPECT_EQ(phone.geo.lCurrentLevel, 5);
    EXPECT_EQ(lieThere(600), 10u);
    phone.geo.bGameServices = false;
    EXPECT_EQ(lieThere(600), 0u) << "signed out";
}

// A phone is killed in the middle of an upload that arrives, and the player goes on with the tablet.
TEST_F(Sync, WhatTheCopyHasGrownFromIsNoOtherAquarium) {
    Device phone(*this), tablet(*this);
    phone.SignIn("ann");
    phone.Win(2);
    for (const size_t before = Asked("k7_msync"); Asked("k7_msync") == before;) phone.Frame();
    tablet.SignIn("ann");
    tablet.Win(5);
    tablet.Wait();
    phone.Start();
    phone.TakeGift(0);
    phone.SignIn("ann");
    EXPECT_FALSE(phone.host.bQuestion);
    EXPECT_EQ(phone.geo.lCurrentLevel, 8);
}

// The version before knew neither what was common nor the numbers of uploads.
TEST_F(Sync, OlderGamesMayTakePart) {
    Device phone(*this), tablet(*this);
    phone.SignIn("ann");
    phone.Win(3);
    phone.Wait();
    phone.client->SavePending();

    // A game that was updated since, and has done nothing
    tablet.SignIn("ann");
    tablet.client->SetSystemParamI("SERVER_COMMON", 0);
    tablet.client->nanodb.UpdateS("SystemData", "ID", "SERVER_COMMON", "VALUE", "");
    tablet.client->SaveDB();
    phone.Win();
    phone.Wait();
    tablet.Start();
    tablet.SignIn("ann");
    EXPECT_FALSE(tablet.host.bQuestion);
    EXPECT_EQ(tablet.geo.lCurrentLevel, 5);

    // An older one takes the copy and goes on with it, and at last puts its own state over a newer one.
    StandInServer::Player& there = server.GetPlayer("ann");
    const VudaDB old = there.copy;
    const auto upload = [&](const char* level) {
        there.copy.UpdateS("Users", "UID", "1", "LEVEL", level);
        there.lSyncTime = server.NextSyncTime();
    };
    upload("9");
    phone.client->MSync();
    phone.Wait();
    EXPECT_EQ(phone.geo.lCurrentLevel, 9);
    phone.Win();
    phone.Wait();
    there.copy = old;
    upload("20");
    phone.client->MSync();
    phone.Wait();
    EXPECT_TRUE(phone.host.bQuestion);
    EXPECT_EQ(phone.geo.lCurrentLevel, 10);
}

// The server merges what it gets: an upload of everything also tells what is not there.
TEST_F(Sync, NothingOfTheOtherStateStays) {
    Device phone(*this), tablet(*this);
    for (Device* device : {&phone, &tablet}) device->items.DBAquariumsList.resize(3);
    tablet.SignIn("ann");
    tablet.client->nanodb.Insert("Aquariums", {"ID", "FISH_DATA", "UPDATETIME"}, {"2", "fd 12 3", "0"});
    tablet.client->ProcessAchiev("harp", 1);
    tablet.client->MSync();
    tablet.Wait();
    phone.Win(9);
    phone.SignIn("ann");
    phone.Answer(true);
    phone.Wait();
    EXPECT_EQ(server.GetPlayer("ann").copy.GetText("Aquariums", "ID", "2", "FISH_DATA"), "");
}

TEST_F(Sync, ADamagedCopyHarmsNobody) {
    Device phone(*this);
    phone.SignIn("ann");
    phone.Win(30);
    phone.Wait();
    const VudaDB good = server.GetPlayer("ann").copy;
    for (const char* table : {"", "Users"}) {
        VudaDB& copy = server.GetPlayer("ann").copy;
        if (*table)
            copy.ClearTable(table);
        else
            copy = VudaDB();
        Device tablet(*this);
        tablet.client->SavePending();
        const auto files = tablet.storage.files;
        tablet.SignIn("ann");
        EXPECT_EQ(tablet.geo.lCoinsNum, 1500);
        EXPECT_EQ(tablet.Stored("SERVER_SYNCTIME"), "");
        tablet.Start();
        EXPECT_EQ(tablet.geo.lCoinsNum, 1500);
        copy = good;
    }
}

TEST_F(Sync, WhatChangesDuringAnUploadGoesWithTheNext) {
    Device phone(*this);
    phone.SignIn("ann");
    phone.Win();
    for (const size_t before = Asked("k7_msync"); Asked("k7_msync") == before;) phone.Frame();
    phone.client->SetOptions(OPTIONS_MUSIC_OFF, 1);
    phone.client->ProcessAchiev("harp", 1);
    phone.Wait();
    EXPECT_EQ(OnServer("ann", "OPTIONS"), 0);
    phone.client->MSync();
    phone.Wait();
    EXPECT_EQ(OnServer("ann", "OPTIONS"), OPTIONS_MUSIC_OFF);

    const size_t uploads = Asked("k7_msync");
    phone.client->MSync();
    phone.Wait();
    EXPECT_EQ(Asked("k7_msync"), uploads) << "nothing has changed";
}

TEST_F(Sync, ARefusedUploadIsSentAgain) {
    Device phone(*this);
    phone.SignIn("ann");
    for (const auto mood : {StandInServer::REFUSES, StandInServer::NONSENSE, StandInServer::BROKEN}) {
        server.SetMood(mood, "k7_msync");
        phone.Win();
        phone.Wait();
        server.SetMood(StandInServer::FRIENDLY, "k7_msync");
        phone.client->SetOptions(0, 0);
        phone.client->MSync();
        phone.Wait();
        EXPECT_EQ(OnServer("ann", "LEVEL"), phone.geo.lCurrentLevel) << mood;
    }
}

TEST_F(Sync, TwoPlayersOnOneDeviceStayApart) {
    Device phone(*this);
    phone.SignIn("ann");
    phone.Win(10);
    phone.Wait();
    Device tablet(*this);
    tablet.SignIn("bob");
    tablet.Win(20);
    tablet.Wait();

    // Bob takes Ann's phone, on which something has not been uploaded.
    phone.SwitchOff();
    phone.client->SetOptions(OPTIONS_SOUND_OFF, 1);
    phone.SignIn("bob");
    EXPECT_EQ(phone.geo.lCurrentLevel, 21);
    EXPECT_EQ(OnServer("bob", "OPTIONS"), 0);
    EXPECT_EQ(OnServer("ann", "LEVEL"), 11);

    // Nobody knows Eve yet: she goes on with what is there, all of it.
    phone.SwitchOff();
    phone.SignIn("eve");
    EXPECT_EQ(OnServer("eve", "LEVEL"), 21);
    EXPECT_EQ(OnServer("eve", "COINS"), phone.geo.lCoinsNum);
}

TEST_F(Sync, AServerThatHasForgottenThePlayerGetsEverythingAgain) {
    Device phone(*this);
    phone.SignIn("ann");
    phone.Win(3);
    phone.Wait();
    server.Forget("ann");
    phone.SwitchOff();
    phone.SignIn("ann");
    EXPECT_EQ(OnServer("ann", "LEVEL"), 4);
    EXPECT_EQ(OnServer("ann", "BONUS0"), 3);
}

TEST_F(Sync, NobodyWaitsForASilentServer) {
    server.SetMood(StandInServer::SILENT);
    Device phone(*this);
    phone.geo.bGameServices = true;
    phone.client->OnNetID("ann");
    const auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < 5; i++) {
        phone.client->PlayRequest();
        phone.Win();
        phone.Frame();
    }
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(1));
    EXPECT_GT(phone.client->Waiting(), 0u);
    phone.SwitchOff();
    EXPECT_EQ(phone.geo.lCurrentLevel, 6);
}

TEST_F(Sync, NoKeyIsInAnyLog) {
    const auto trace = std::filesystem::temp_directory_path() / ("sync_test_" + std::to_string(getpid()));
    TraceInto(trace);
    Device phone(*this);
    phone.SignIn("ann");
    server.sVersionUpdate = "authkey the-auth-key error refused";
    phone.client->GetAppUpdate();
    phone.Wait();
    server.SetMood(StandInServer::BROKEN);
    phone.Win();
    phone.Wait();
    const std::string log = ReadFile(trace);
    std::filesystem::remove(trace);
    TraceInto("/dev/null");

    EXPECT_NE(log.find("SERVER ERROR: refused"), std::string::npos) << "the trace is not seen here";
    EXPECT_EQ(phone.Stored("DBAUTHKEY"), "the-auth-key");
    for (const std::string& secret : {std::string(StandInServer::kSecret), server.GetPlayer("ann").key,
                                      std::string("the-auth-key"), std::string("ssign")})
        EXPECT_EQ(log.find(secret), std::string::npos) << secret;
}

TEST_F(Sync, NothingLeavesWithoutSettings) {
    const ServerSettings all = server.Settings();
    for (const char* missing : {"address", "secret", "key words"}) {
        settings = all;
        if (*missing == 'a') settings->sServerName.clear();
        if (*missing == 's') settings->APP_SECRET_SIGN.clear();
        if (*missing == 'k') settings->KeyWords.reset();
        Device phone(*this);
        phone.SignIn("ann");
        phone.Win();
        phone.Wait();
        EXPECT_EQ(Asked("k7_msync"), 0u) << missing;
        EXPECT_TRUE(*missing == 'k' || server.Asked().empty()) << missing;
    }
}
