// The whole game on one device and then on another, with the game server between them.
#include <gtest/gtest.h>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFish.h"
#include "platform/Codec.h"
#include "platform/PatientWeb.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Message2B.h"
#include "screens/WinM3PlayButton.h"
#include "server/ServerAccount.h"
#include "server/StandInServer.h"

class TwoDevices : public GameTest {
protected:
    StandInServer server;
    PatientWeb web;

    // One at a time: a process holds one game.
    struct Device : GameScreen {
        explicit Device(TwoDevices& test, int width = 1920)
            : GameScreen(width, 1080, nullptr, kNetStore, FolderWithSettings(test.server.SettingsFile()),
                         &test.web) {}

        ServerAccount& Client() { return static_cast<ServerAccount&>(*(*this)->DataServer); }
        void SignIn(const std::string& id) {
            machine.games.available = true;
            machine.games.player = {id, "Ann"};
            Client().SetGSConnect(true);
            machine.games.Answer();
            Frame();
            EXPECT_GT(Client().Waiting(), 0u);
            Wait();
        }
        void Wait() {
            while (Client().Waiting() > 0) Frame();
        }
    };
};

TEST_F(TwoDevices, TheAquariumComesAlong) {
    int coins = 0;
    {
        Device phone(*this);
        phone.SignIn("ann");
        phone.geo.lCoinsNum = 50'000;
        phone->BuyObject(phone.AnyItem("fish"), false);
        phone->BuyObject(phone.AnyItem("decor"), false);
        phone.geo.lCurrentLevel = 12;
        phone->DataServer->UpdateLevelResult(true, 11, 100, {});
        phone.Wait();
        coins = phone.geo.lCoinsNum;
        ASSERT_EQ(phone->FishList.size(), 1u);
    }
    Device tablet(*this);
    EXPECT_TRUE(tablet->FishList.empty());
    tablet.SignIn("ann");
    EXPECT_EQ(tablet->FishList.size(), 1u);
    EXPECT_EQ(tablet->DecorList.size(), 1u);
    EXPECT_EQ(tablet.geo.lCoinsNum, coins);
    EXPECT_EQ(tablet.geo.lCurrentLevel, 12);
    EXPECT_FALSE(tablet->bTutorial);
}

TEST_F(TwoDevices, TheQuestionComesAfterTheLevel) {
    Device phone(*this);
    phone.SignIn("ann");
    phone.geo.lCurrentLevel = 12;
    phone->DataServer->UpdateLevelResult(true, 11, 100, {});
    phone.Wait();
    StandInServer::Player& there = server.GetPlayer("ann");
    const auto onTheTablet = [&](const char* collumn, const char* value) {
        there.copy.UpdateS("Users", "UID", "1", collumn, value);
        there.lSyncTime = server.NextSyncTime();
    };

    onTheTablet("COINS", "70");
    phone.OpenLevel(12);
    phone->DataServer->ProcessAchiev("harp", 1);
    phone.Run(5);
    EXPECT_FALSE(phone->winServerSync);
    phone.CloseLevel();
    phone.Run(1);
    ASSERT_TRUE(phone->winServerSync);
    phone.Click(*phone.FindButton("resolve_sync_load_server_state"));
    phone.Run(1);
    EXPECT_EQ(phone.geo.lCoinsNum, 70);

    onTheTablet("LEVEL", "42");
    phone.machine.clock.Advance(3'600'000);  // in the background
    phone.Run(2);
    EXPECT_EQ(phone.geo.lCurrentLevel, 42);
    EXPECT_FALSE(phone->winServerSync);
}

TEST_F(TwoDevices, AScreenOfAnotherShapeArrangesNothing) {
    {
        Device phone(*this);
        phone.SignIn("ann");
        phone.geo.lCoinsNum = 50'000;
        for (const double x : {0., 700., 1919.}) {
            phone->BuyObject(phone.AnyItem("decor"), false);
            AquaDecor& item = *phone->DecorList.back();
            item.SetScreenPos(x, 950);
            phone->SaveDecorState(item);
        }
        phone.Run(5);
    }
    const uint32_t time = server.GetPlayer("ann").lSyncTime;
    Device tablet(*this, 1440);
    tablet.SignIn("ann");
    ASSERT_EQ(tablet->DecorList.size(), 3u);
    tablet->SaveDecor();
    tablet.Run(5);
    EXPECT_EQ(server.GetPlayer("ann").lSyncTime, time);
}

TEST_F(TwoDevices, ThePlayerChoosesBetweenTwoSavedGames) {
    Device phone(*this);
    phone.SignIn("ann");
    // Far ahead of the server's copy, and nothing is uploaded until the answer
    const auto answer = [&](int level, const char* command) {
        phone.Client().bServerSyncConflict = true;
        phone.geo.lCurrentLevel = level;
        phone->DataServer->UpdateLevelResult(true, level - 1, 100, {});
        phone->ServerSyncConflictMessage(true, 1'750'000'000, 1, 15, 1500);
        phone.Run(0.6);
        phone.Click(*phone.FindButton(command));
        phone.Wait();
        EXPECT_FALSE(phone->winServerSync);
    };
    const auto OnServer = [&] { return server.GetPlayer("ann").copy.GetInt("Users", "UID", "1", "LEVEL"); };
    answer(12, "resolve_sync_keep_local_state");
    EXPECT_EQ(OnServer(), 12);
    answer(30, "resolve_sync_load_server_state");
    EXPECT_EQ(phone.geo.lCurrentLevel, 12);

    phone.geo.bNeedGSConnect = true;
    answer(40, "close");
    EXPECT_FALSE(phone.geo.bNeedGSConnect);
    EXPECT_TRUE(phone->winMessage);
    EXPECT_EQ(OnServer(), 12);
}

// Whatever the player does when the other aquarium arrives
TEST_F(TwoDevices, NobodyIsInterrupted) {
    const struct {
        const char* what;
        void (*begin)(Device&);
    } cases[] = {
        {"a level", [](Device& device) { device.OpenLevel(3); }},
        {"the shop", [](Device& device) { device->OpenShop(true); }},
        {"selling a fish",
         [](Device& device) {
             device->BuyObject(device.AnyItem("fish"), false);
             device->selected_fish = device->FishList.back();
             device->OpenSell(true);
         }},
        {"moving a decoration",
         [](Device& device) {
             device->BuyObject(device.AnyItem("decor"), false);
             device->decor = device->DecorList.back();
         }},
        {"the tutorial", [](Device& device) { device->StartTutorial(); }},
    };
    {
        Device phone(*this);
        phone.SignIn("ann");
        phone.geo.lCurrentLevel = 40;
        phone->DataServer->UpdateLevelResult(true, 39, 100, {});
        phone.Wait();
    }
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Device tablet(*this);
        tablet.geo.lCoinsNum = 50'000;
        c.begin(tablet);
        tablet.Run(0.3);
        tablet.SignIn("ann");
        tablet.Run(0.5);
        if (tablet->winmap) {
            EXPECT_EQ(tablet.geo.lCurrentLevel, 3) << "the level goes on";
            tablet.CloseLevel();
            tablet.Run(0.2);
        }
        EXPECT_EQ(tablet.geo.lCurrentLevel, 40);
        for (const double x : {500., 960., 1400.}) tablet.Click(x, 600);
        tablet.Run(0.5);
    }
}

TEST_F(TwoDevices, AnUpdateOpensLevelsInTheRunningGame) {
    Device phone(*this);
    const int last = phone.geo.lMaxGameLevel;
    phone->SetLevel(last + 1);
    phone.Frame();
    const WinG& play = *phone.FindButton("play");
    phone.Click(play);
    EXPECT_TRUE(phone->winLastLevel);
    phone->OpenLastLevel(false);

    ItemDesc level = *phone->GetLevelDesc("12");
    const std::string next = std::to_string(last + 1);
    std::string file =
        "<xml><objects><obj cclass=\"param\" id=\"max_game_level\" val=\"" + next + "\"/><obj ";
    level.Set("id", next);
    for (const auto& [name, value] : level.Fields()) file += name + "=\"" + value + "\" ";
    file += "/></objects></xml>";
    const std::string name = "k7db_update_1_hash_" + Md5(file) + ".xml";
    server.updates[name] = file;
    server.sVersionUpdate = "db_update_file 128 1 " + name;

    phone.SignIn("ann");
    phone->OpenOptionsGS(true);
    phone.Run(0.5);
    WinG* version = phone.FindButton("check_app_update");
    ASSERT_TRUE(version);
    phone.Click(*version);
    phone.Wait();
    phone->OpenOptionsGS(false);
    phone->SetLevel(last + 1);
    phone.Frame();
    phone.Click(play);
    EXPECT_TRUE(phone->winLevelTask);
}

TEST_F(TwoDevices, ANewVersionIsOffered) {
    server.lAppVersion = 129;
    Device phone(*this);
    phone.SignIn("ann");
    ASSERT_TRUE(phone->winMessage2B);
    EXPECT_TRUE(phone.FindButton("open_app_page"));
    phone.Click(*phone->winMessage2B->winContinueButton);
    EXPECT_FALSE(phone->winMessage2B);
}
