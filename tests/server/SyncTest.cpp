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

TEST_F(Sync, TheHigherLevelWins) {
    for (const int levels : {1, 9}) {  // of the phone, against 5 on the tablet
        const std::string player = "player" + std::to_string(levels);
        Device phone(*this), tablet(*this);
        phone.SignIn(player);
        tablet.SignIn(player);
        for (Device* device : {&phone, &tablet}) device->SwitchOff();

        // Days without the server
        phone.Win(levels);
        tablet.Win(5);
        clock.Advance(3 * 86'400'000);
        for (Device* device : {&phone, &tablet}) device->SwitchOff();
        phone.SignIn(player);
        tablet.SignIn(player);
        phone.SwitchOff();
        phone.SignIn(player);

        const int best = 1 + std::max(levels, 5);
        for (Device* device : {&phone, &tablet}) EXPECT_EQ(device->geo.lCurrentLevel, best) << levels;
        EXPECT_EQ(OnServer(player, "LEVEL"), best);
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
    EXPECT_EQ(OnServer("ann", "LEVEL"), 21);

    phone.geo.bGameServices = false;
    phone.Win(3);
    phone.SignIn("ann");
    EXPECT_EQ(phone.geo.lCurrentLevel, 24);
    EXPECT_EQ(OnServer("ann", "LEVEL"), 24);
}

// The phone has been open since the morning.
TEST_F(Sync, AnUploadLooksFirst) {
    for (const int levels : {30, 1}) {  // won on the tablet meanwhile
        const std::string player = "player" + std::to_string(levels);
        Device phone(*this), tablet(*this);
        phone.SignIn(player);
        phone.Win(11);
        phone.Wait();
        tablet.SignIn(player);
        tablet.Win(levels);
        tablet.Wait();
        phone.geo.bPlayMode = true;
        phone.Win();
        phone.Wait();
        EXPECT_EQ(phone.geo.lCurrentLevel, 13) << "the level isn't over";
        EXPECT_FALSE(phone.host.bQuestion);
        phone.geo.bPlayMode = false;
        phone.Frame();
        phone.Wait();
        EXPECT_EQ(OnServer(player, "LEVEL"), 12 + levels);
        EXPECT_EQ(phone.geo.lCurrentLevel, 12 + levels);
        EXPECT_EQ(phone.host.bQuestion, levels == 1);
    }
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
