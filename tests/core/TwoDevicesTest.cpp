// The whole game on one device and then on another, with the game server between them.
#include <gtest/gtest.h>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFish.h"
#include "aquarium/AquaShop.h"
#include "aquarium/WinM3ShopIcon.h"
#include "platform/Codec.h"
#include "platform/PatientWeb.h"
#include "screens/GameScreen.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Message2B.h"
#include "screens/WinM3PlayButton.h"
#include "server/ServerAccount.h"
#include "server/StandInServer.h"
#include "social/WinM3DailyGift2.h"
#include "social/WinM3DailyGiftIcon2.h"

class TwoDevices : public GameTest {
protected:
    StandInServer server;
    struct SlowWeb : PatientWeb {
        SlowWeb() : PatientWeb(20'000) {}
        void Fetch(FetchRequest request, std::function<void(FetchReply)> onReply) override {
            // The request and its callback are copied into the closure, because the caller's own
            // may be gone by the time Answer runs it.
            if (bSlow)
                waiting.push_back([=, this] { PatientWeb::Fetch(request, onReply); });
            else
                PatientWeb::Fetch(std::move(request), onReply);
        }
        void Answer() {
            // Cleared first, so that requests go straight through from here on. The list is
            // emptied before its entries run, so a reply that fetches again does not change the
            // vector being walked.
            bSlow = false;
            for (const auto& fetch : std::exchange(waiting, {})) fetch();
        }
        bool bSlow = false;  // nothing is answered before Answer
        std::vector<std::function<void()>> waiting;
    } web;

    // One at a time: a process holds one game.
    struct Device : GameScreen {
        explicit Device(TwoDevices& test, int width = 1920)
            : GameScreen(width, 1080, nullptr, kNetStore, FolderWithSettings(test.server.SettingsFile()),
                         &test.web) {}

        ServerAccount& Client() { return static_cast<ServerAccount&>(*(*this)->DataServer); }
        // Answers the platform's sign-in at once and then waits for the server. At least one
        // request must be open after the frame; with none, Wait would return immediately and a
        // test would go on without the server's state.
        void SignIn(const std::string& id) {
            machine.games.available = true;
            machine.games.player = {id, "Ann"};
            Client().SetGSConnect(true);
            machine.games.Answer();
            Frame();
            EXPECT_GT(Client().Waiting(), 0u);
            Wait();
        }
        // Needs a web that answers. While bSlow is set the tests use Run instead.
        void Wait() {
            while (Client().Waiting() > 0) Frame();
        }
    };

    // What another device has done
    void OnTheTablet(const char* table, const char* collumn, const char* value) {
        StandInServer::Player& there = server.GetPlayer("ann");
        // The row is picked by the first column, with "0" for a table whose name starts with A,
        // here Aquariums, and "1" for Users. Check this before changing another table.
        there.copy.UpdateS(table, there.copy.FindTable(table)->Collumns[0], *table == 'A' ? "0" : "1",
                           collumn, value);
        there.lSyncTime = server.NextSyncTime();
    }
    int OnServer(const char* collumn) {
        return server.GetPlayer("ann").copy.GetInt("Users", "UID", "1", collumn);
    }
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
    // Empty until the sign-in, so the fish it has afterwards came from the server.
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

    OnTheTablet("Users", "COINS", "70");
    phone.OpenLevel(12);
    // Now the phone has news of its own on top of the tablet's 70 coins, so neither state can
    // simply replace the other. The question has to wait until the level is closed.
    phone->DataServer->ProcessAchiev("decor", 1);
    phone.Run(5);
    EXPECT_FALSE(phone->winServerSync);
    phone.CloseLevel();
    phone.Run(1);
    ASSERT_TRUE(phone->winServerSync);
    phone.Click(*phone.FindButton("resolve_sync_load_server_state"));
    phone.Run(1);
    EXPECT_EQ(phone.geo.lCoinsNum, 70);

    OnTheTablet("Users", "LEVEL", "42");
    // An hour passes while only the server has news: level 42 is taken over without a question.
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
    // An unchanged time means that SaveDecor has sent nothing; had the tablet moved a decoration
    // to fit its narrower screen, the server would have a newer copy.
    EXPECT_EQ(server.GetPlayer("ann").lSyncTime, time);
}

// The other device buys three fish.
TEST_F(TwoDevices, AGameThatLiesOpenSeesWhatTheOtherOneDoes) {
    Device phone(*this);
    phone.step = 50;
    phone.SignIn("ann");
    phone.geo.lCoinsNum = 5000;
    phone->BuyObject(phone.AnyItem("fish"));
    phone.geo.lCurrentLevel = 12;
    phone->DataServer->UpdateLevelResult(true, 11, 100, {});
    phone.Wait();
    const std::string fish = "fd " + phone.AnyItem("fish") + " 4";

    OnTheTablet("Users", "COINS", "700");
    // The phone's own fish is replaced by these three, not added to them, so the count below is 3
    // and not 4.
    OnTheTablet("Aquariums", "FISH_DATA", (fish + " " + fish + " " + fish).c_str());
    phone->OpenShop(true);
    // Over a minute without any input, in which the game has to ask the server by itself. The open
    // shop must survive the change.
    phone.Run(61);
    phone.Wait();
    EXPECT_EQ(phone->FishList.size(), 3u);
    ASSERT_TRUE(phone->winShop) << "the player is there";
    for (int more = 1; more <= 2; more++) {
        phone->OpenShop(true);
        phone.Run(0.5);
        // Takes the first icon with lSlotIndex 0. The result is used unchecked, so the shop must
        // hold such an icon.
        phone.Click(**std::ranges::find(phone->winShop->IconsList, 0, &WinM3ShopIcon::lSlotIndex));
        ASSERT_TRUE(phone->winShopBuy);
        phone.Run(0.5);
        phone.Click(*phone.FindButton("buy"));
        phone.Wait();
        EXPECT_EQ(phone->FishList.size(), 3u + more);
    }
    EXPECT_EQ(OnServer("COINS"), phone.geo.lCoinsNum);

    // Who comes back to a device after seconds finds the other one's deeds, too.
    OnTheTablet("Users", "LEVEL", "14");
    phone->OpenShop(false);
    phone.Run(5);
    EXPECT_EQ(phone.geo.lCurrentLevel, 12);
    // Five seconds alone have not brought level 14. A mere move of the pointer after that pause
    // must do it, without a press.
    phone.entry.OnPointerMove(900, 500);
    phone.Frame();
    phone.Wait();
    EXPECT_EQ(phone.geo.lCurrentLevel, 14);

    // Also in front of a level
    phone.Run(1);
    phone.Click(*phone.FindButton("play"));
    ASSERT_TRUE(phone->winLevelTask);
    OnTheTablet("Users", "LEVEL", "16");
    phone.Run(61);
    phone.Wait();
    ASSERT_TRUE(phone->winLevelTask);
    EXPECT_TRUE(phone->winLevelTask->winHeader->sText.ends_with("16"));
    EXPECT_FALSE(phone->winServerSync);
}

// However fast the player puts the device away
TEST_F(TwoDevices, TheLastDeedStillArrives) {
    Device phone(*this);
    phone.SignIn("ann");
    const auto harpoons = [&] {
        return server.GetPlayer("ann").copy.GetInt("Achievements", "OWNER", "1", "HARP");
    };
    phone->DataServer->ProcessAchiev("harp", 1);
    // No frame runs between the deed and this call, so the game must send what is pending although
    // it is being put away.
    phone.entry.OnDeactivate();
    phone.Run(1);
    EXPECT_EQ(harpoons(), 1);
    phone.entry.OnActivate();
    phone->DataServer->ProcessAchiev("harp", 1);
    // After quitting, the loop gives frames until FinishRequests says that nothing is left. The
    // second deed brings the server's count from 1 to 2.
    phone.entry.OnQuit();
    while (phone.entry.FinishRequests()) phone.machine.Frame(phone.entry, 16);
    EXPECT_EQ(harpoons(), 2);
}

// On the day's second device there is none, and who has opened a box keeps what was in it.
TEST_F(TwoDevices, TheGiftOfTheDayWaitsForTheServer) {
    Device phone(*this);
    phone.step = 50;
    phone.SignIn("ann");
    phone.geo.lCurrentLevel = 12;
    phone->DataServer->UpdateLevelResult(true, 11, 100, {});
    phone->AcceptDailyGift(0);
    phone.Wait();
    const auto nextMorning = [&] {
        // A day in milliseconds. The web is made slow before MSync, so the answer about this day
        // is held back and the gift must not show yet.
        phone.machine.clock.Advance(86'400'000);
        web.bSlow = true;
        phone.Client().MSync();
        phone.Client().SetGameStateFromDB();  // as a start does
        phone.Run(3);
        EXPECT_FALSE(phone->winDailyGift);
    };
    const auto onTheTablet = [&](const char* level) {
        // Writes the phone's own LASTDAY to the server, as if the tablet had opened today's gift
        // already.
        const int today = phone.Client().nanodb.GetInt("Users", "UID", "1", "LASTDAY");
        OnTheTablet("Users", "LASTDAY", std::to_string(today).c_str());
        OnTheTablet("Users", "LEVEL", level);
    };
    nextMorning();
    web.Answer();
    phone.Run(1);
    ASSERT_TRUE(phone->winDailyGift);
    phone->OpenDailyGift(false);
    phone->AcceptDailyGift(0);
    phone.Wait();

    nextMorning();
    onTheTablet("20");
    web.Answer();
    phone.Run(8);
    EXPECT_FALSE(phone->winDailyGift);
    EXPECT_EQ(phone.geo.lCurrentLevel, 20);

    nextMorning();
    onTheTablet("30");
    // With the three seconds in nextMorning that makes six without an answer, and by then the gift
    // has to come anyway.
    phone.Run(3);
    ASSERT_TRUE(phone->winDailyGift) << "nobody waits for ever";
    phone.geo.lDailyGiftID = 0;
    const int coins = phone.geo.lCoinsNum;
    phone.Run(1);
    phone->winDailyGift->GiftList[0]->ProcessClick();
    // The answer comes after the box was opened. It still brings level 30, but may not take away
    // the window or the coins.
    web.Answer();
    phone.Run(2);
    ASSERT_TRUE(phone->winDailyGift);
    EXPECT_EQ(phone.geo.lCurrentLevel, 30);
    phone.Click(*phone->winDailyGift->winCloseButton);
    EXPECT_EQ(phone.geo.lCoinsNum, coins + 500);
    EXPECT_FALSE(phone->winDailyGift || phone->winServerSync);
}

TEST_F(TwoDevices, NobodyPlaysPastTheQuestion) {
    Device phone(*this);
    phone.SignIn("ann");
    const auto ask = [&](int level, const char* onTheTablet) {
        OnTheTablet("Users", "LEVEL", onTheTablet);
        OnTheTablet("Users", "UNLOCKED", "2147483647");  // which no game has
        phone.geo.lCurrentLevel = level;
        phone->OpenShop(true);  // with a dialog that would reach beyond the question
        phone->OpenShopBuy(true, phone.AnyItem("fish"));
        // Finishing a level gives the phone a change to send while the server already holds the
        // tablet's, which calls up the question.
        phone->DataServer->UpdateLevelResult(true, level - 1, 100, {});
        phone.Wait();
        // Inside a lambda ASSERT_TRUE leaves the lambda alone; the test itself would go on.
        ASSERT_TRUE(phone->winServerSync);
        phone.Run(0.6);
    };
    ask(30, "80");
    for (const char* command : {"play", "play_start", "play_random_level", "shop", "aquariums", "shop_buy"})
        EXPECT_FALSE(phone.FindButton(command)) << command;
    // These calls reach the game without a click. The question must keep its own buttons, and
    // neither a level nor its task may open.
    phone->OnButtonClick(phone->winPlay.get());
    phone->MessageBox("Something else", "close_message_box");
    phone->OpenDailyGift(true);
    EXPECT_TRUE(phone.FindButton("resolve_sync_keep_local_state"));
    EXPECT_FALSE(phone->winmap || phone->winLevelTask || phone.geo.bPlayMode);

    phone.Click(*phone.FindButton("resolve_sync_keep_local_state"));
    phone.Wait();
    // Keeping the local state overwrites the server even with a lower level: 30 replaces 80.
    EXPECT_EQ(OnServer("LEVEL"), 30);
    phone->OpenDailyGift(false);
    ask(31, "81");
    phone.Click(*phone.FindButton("resolve_sync_load_server_state"));
    phone.Wait();
    EXPECT_EQ(phone.geo.lCurrentLevel, 81);
    EXPECT_EQ(OnServer("LEVEL"), 81);
    phone->BuyObject(phone.AnyItem("fish"), false);
    EXPECT_EQ(phone->FishList.size(), 1u);

    // The key presses the cross: the player is signed out, and both stay.
    ask(82, "90");
    phone.entry.OnKey(StageKey::Escape);
    phone.Wait();
    EXPECT_FALSE(phone->winServerSync || phone.geo.bNeedGSConnect);
    EXPECT_TRUE(phone->winMessage);
    EXPECT_EQ(phone.geo.lCurrentLevel, 82);
    EXPECT_EQ(OnServer("LEVEL"), 90);
}

// The shop closes, in which the lesson waits for a fish.
TEST_F(TwoDevices, TheQuestionEndsTheFirstLesson) {
    Device phone(*this);
    phone.SignIn("ann");
    phone->StartTutorial();
    phone->SetTutorialState("open_buy_fish");
    phone->OpenShop(true);
    phone.Run(1);
    // Set before the purchase, so that sending the fish meets a copy changed elsewhere and brings
    // up the question in the middle of the lesson.
    OnTheTablet("Users", "LEVEL", "5");
    phone->BuyObject(phone.AnyItem("fish"), false);
    phone.Wait();
    ASSERT_TRUE(phone->winServerSync);
    phone.Run(0.6);
    phone.Click(*phone.FindButton("resolve_sync_keep_local_state"));
    phone.Wait();
    phone.Run(1);
    // The press must open the level, which shows that the lesson no longer holds the player in the
    // shop.
    phone.Click(*phone.FindButton("play"));
    EXPECT_TRUE(phone->winmap);
}

// Whatever the player does when the other aquarium arrives
TEST_F(TwoDevices, NobodyIsInterrupted) {
    // Each case begins something in a game that is not signed in yet; then the state with level 40
    // arrives. The lambdas capture nothing, as they are kept as plain function pointers.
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
        {"a meal",
         [](Device& device) {
             device->BuyObject(device.AnyItem("fish"), false);
             device->FishList.back()->bFoodStateChanged = true;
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
            // Level 3 stays current while it is played; 40 has to be there after CloseLevel.
            EXPECT_EQ(tablet.geo.lCurrentLevel, 3) << "the level goes on";
            tablet.CloseLevel();
            tablet.Run(0.2);
        }
        EXPECT_EQ(tablet.geo.lCurrentLevel, 40);
        EXPECT_FALSE(tablet->IsTankBusy());
        // By now the other aquarium has arrived. Clicks across the tank could bring out a selected
        // fish or decoration that still belonged to the old one.
        for (const double x : {500., 960., 1400.}) tablet.Click(x, 600);
        tablet.Run(0.5);
    }
}

TEST_F(TwoDevices, AnUpdateOpensLevelsInTheRunningGame) {
    Device phone(*this);
    const int last = phone.geo.lMaxGameLevel;
    // One past the last level leads to winLastLevel; after the update the same step must open the
    // level's task instead.
    phone->SetLevel(last + 1);
    phone.Frame();
    // Kept as a reference and clicked again after the update, so this button has to live through
    // the sign-in and the options window.
    const WinG& play = *phone.FindButton("play");
    phone.Click(play);
    EXPECT_TRUE(phone->winLastLevel);
    phone->OpenLastLevel(false);

    // A copy of level 12 under a new id serves as the added level, next to a param that raises
    // max_game_level by one.
    ItemDesc level = *phone->GetLevelDesc("12");
    const std::string next = std::to_string(last + 1);
    std::string file =
        "<xml><objects><obj cclass=\"param\" id=\"max_game_level\" val=\"" + next + "\"/><obj ";
    level.Set("id", next);
    for (const auto& [name, value] : level.Fields()) file += name + "=\"" + value + "\" ";
    file += "/></objects></xml>";
    // The name contains the Md5 of the finished file, so it has to be made last; a later change to
    // the text would no longer match it.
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
    // Set before the sign-in, because the offer must be there as soon as SignIn returns.
    server.lAppVersion = 129;
    Device phone(*this);
    phone.SignIn("ann");
    ASSERT_TRUE(phone->winMessage2B);
    EXPECT_TRUE(phone.FindButton("open_app_page"));
    phone.Click(*phone->winMessage2B->winContinueButton);
    EXPECT_FALSE(phone->winMessage2B);
}
