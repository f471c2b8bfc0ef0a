// The development build on a server that owns the player: whole sessions through the real game, over HTTP.
#include <gtest/gtest.h>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFish.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3ShopBuy.h"
#include "base/Numbers.h"
#include "engine/Prices.h"
#include "match3_view/WinM3Map.h"
#include "platform/PatientWeb.h"
#include "screens/GameScreen.h"
#include "screens/WinM3BuyButton.h"
#include "screens/WinM3LevelResult.h"
#include "screens/WinM3LineItem.h"
#include "screens/WinM3Loader.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3NoTurns.h"
#include "server/ScriptPlayer.h"
#include "server/StandInServer.h"
#include "social/WinM3DailyGift2.h"

namespace {

class ServerSession : public GameTest {
protected:
    static constexpr char kPlayer[] = "77";
    StandInServer server;
    PatientWeb web;
    std::optional<GameScreen> game;
    std::map<std::string, std::string> settings = {{"CORALVINA_SERVER", server.Address()},
                                                   {"CORALVINA_SIGN_SECRET", StandInServer::kSecret},
                                                   {"CORALVINA_TEST_KEY", StandInServer::kTestKey}};

    // The player on the server. Between two requests a test may look and change.
    ScriptPlayer& There() {
        auto& scripts = server.GetPlayer(kPlayer).scripts;
        if (!scripts) scripts = std::make_shared<ScriptPlayer>();
        return *scripts;
    }

    void Start() {
        std::string file;
        for (const auto& [name, value] : settings) file += name + "=" + value + "\n";
        game.emplace(1920, 1080, nullptr, kNetDevelopment, FolderWithSettings(file), &web,
                     std::map<std::string, Bytes>{{"db/k7db.xml", ItemsWithTestAccount()}});
        game->step = 50;
    }

    static Bytes ItemsWithTestAccount() {
        std::ifstream file(GameScreen::DataFolder() / "db/k7db.xml", std::ios::binary);
        std::string text{std::istreambuf_iterator<char>(file), {}};
        const std::string account =
            std::string("<obj cclass=\"param\" id=\"db_test_login_id\" val=\"") + kPlayer + "\"/>\n";
        text.insert(text.find("<obj "), account);
        return Bytes(text.begin(), text.end());
    }

    void Touch(const std::string& command) {
        game->entry.OnPointerMove(960, 20);  // brings the display back
        game->Run(0.6);
        WinG* win = game->FindButton(command);
        ASSERT_TRUE(win) << "no control for " << command;
        game->Click(*win);
        game->EndTutorial();
        game->Run(1);
    }
    void TakeGift() {
        if (!game->operator->()->winDailyGift) return;
        Touch("close_daily_gift");  // opens a box
        game->Run(3);
        Touch("close_daily_gift");
    }
    void StartLevel() {
        Touch("play");
        if (!(*game)->winmap) Touch("play_start");
        ASSERT_TRUE((*game)->winmap);
        game->Run(3);
    }

    // What the player sees is what the server holds.
    void ExpectSame(const char* after) {
        game->Run(3);  // coins have landed
        const PlayerState &here = game->geo, &there = There().geo;
        EXPECT_EQ(here.lCoinsNum, there.lCoinsNum) << after;
        EXPECT_EQ(here.lPremNum, there.lPremNum) << after;
        EXPECT_EQ(here.lLivesNum, there.lLivesNum) << after;
        EXPECT_EQ(here.lCurrentLevel, there.lCurrentLevel) << after;
        EXPECT_EQ(here.lLooseRow, there.lLooseRow) << after;
        EXPECT_EQ(here.BonusNum, there.BonusNum) << after;
        EXPECT_EQ((*game)->FishList.size(), There().fish.size()) << after;
    }
};

}  // namespace

TEST_F(ServerSession, LevelsTanksGiftsAndFriends) {
    There().WakeUp({{"LEVEL", 12}, {"COINS", 50'000}, {"PREM", 60}, {"UNLOCKED", 1}, {"BONUS0", 0}});
    There().lEvent = 1;
    server.leaderboard.push_back({"5", "", "", "Bob", "3", "400", "9"});
    Start();
    Vuda& core = *game->operator->();
    ASSERT_TRUE(game->IsReady());
    ASSERT_TRUE(core.DataServer && core.DataServer->IsLogged());
    game->Run(2);
    ASSERT_TRUE(core.winDailyGift);
    EXPECT_EQ(game->geo.lDailyGiftID, There().geo.lDailyGiftID);
    TakeGift();
    ASSERT_TRUE(core.winEvent);
    game->Run(2);
    Touch("exit");
    ExpectSame("the gift and the event");

    // The tank
    const std::string id = game->AnyItem("fish");
    for (int i = 0; i < 2; i++) {
        core.OpenShopBuy(true, id);
        game->Run(0.5);
        game->Click(*core.winShopBuy->winBuyButton);
    }
    ExpectSame("two fish");
    ASSERT_EQ(core.FishList.size(), 2u);
    const int coins = game->geo.lCoinsNum;
    Touch("drop_food");
    const auto feed = [&] {
        if (core.FoodList.empty()) core.DropFood();  // it fell too far away from them
        return game->geo.lCoinsNum > coins;
    };
    EXPECT_TRUE(game->WaitFor(feed, 120));
    ExpectSame("feeding");
    core.SellFish(*core.FishList[0]);
    ExpectSame("a sale");
    core.SetActiveTank(1);
    ExpectSame("another tank");
    EXPECT_EQ(game->geo.lCurrentAquariumID, 1);
    core.SetActiveTank(0);
    ExpectSame("the first tank");
    EXPECT_EQ(core.FishList.size(), 1u);

    // A level won
    ASSERT_NO_FATAL_FAILURE(StartLevel());
    EXPECT_EQ(game->geo.lLivesNum, 4);
    const int before = game->geo.lCoinsNum;
    M3Board* board = &core.winmap->board;
    board->lLevelTask1Num = board->lLevelDefaultTask1Num;
    board->lLevelTask2Num = board->lLevelDefaultTask2Num;
    board->TestLevelComplete();
    ASSERT_TRUE(game->WaitFor([&] { return core.winLevelResult && !core.winmap; }, 30));
    game->Run(2);
    EXPECT_EQ(core.winLevelResult->winTotalBonus->winCoinsNum->sText,
              Int2String(game->geo.lCoinsNum - before));
    Touch("close_level_result");
    ExpectSame("a win");
    EXPECT_EQ(game->geo.lCurrentLevel, 13);

    // One lost, with a harpoon and more turns bought
    ASSERT_NO_FATAL_FAILURE(StartLevel());
    core.DataServer->BuyBonus(M3_BONUS_1);
    ExpectSame("harpoons");
    board = &core.winmap->board;
    board->lTurnsNum = 0;
    ASSERT_TRUE(game->WaitFor([&] { return core.winNoTurns != nullptr; }, 30));
    server.SetMood(StandInServer::REFUSES, "k7_buyturns");
    Touch("continue_level");
    ASSERT_TRUE(core.winNoTurns) << "the level is still lost";
    server.SetMood(StandInServer::FRIENDLY, "k7_buyturns");
    Touch("continue_level");
    EXPECT_EQ(board->lTurnsNum, kTurns.amount);
    EXPECT_FALSE(core.winNoTurns);
    Touch("open_level_exit");
    Touch("level_quit");
    ExpectSame("a defeat");
    EXPECT_EQ(game->geo.lLivesNum, 4);
    EXPECT_EQ(game->geo.lLooseRow, 1);

    core.sPlayerName = "Ann & Co";
    core.UpdatePlayerProfile();
    Touch("leaderboard");
    ASSERT_EQ(core.LeaderboardList.size(), 2u);
    EXPECT_EQ(core.LeaderboardList[1].name, "Ann & Co");
}

TEST_F(ServerSession, TheTankComesBackAsItWasLeft) {
    There().WakeUp({{"LEVEL", 300}, {"COINS", 50'000}, {"UNLOCKED", 1}});
    Start();
    TakeGift();
    Vuda& core = *game->operator->();
    const std::string plant = game->AnyItem("decor"), fish = game->AnyItem("fish");
    for (const std::string& id : {plant, plant, fish, fish}) core.BuyObject(id);
    game->Run(1);
    ASSERT_EQ(core.DecorList.size(), 2u);
    const auto second = [&]() -> AquaDecor& {
        return **std::ranges::find_if(core.DecorList,
                                      [](const auto& item) { return item->server_index == 1; });
    };
    AquaDecor& moved = second();
    moved.Flip();
    moved.AddUserScale(1);
    moved.SetScreenPos(500, 900);
    core.SaveDecorState(moved);
    core.SellFish(*core.FishList[0], true);
    game->Run(1);
    EXPECT_EQ(core.GetStoreItem(TextToInt(fish))->num, 1);
    const double x = moved.fRelX, depth = moved.fDecorZVal;
    const int points = game->geo.lAquariumSP;

    core.SetActiveTank(1);
    game->Run(1);
    EXPECT_TRUE(core.DecorList.empty() && core.FishList.empty());
    core.SetActiveTank(0);
    game->Run(1);
    ASSERT_EQ(core.DecorList.size(), 2u);
    const AquaDecor& found = second();
    EXPECT_NEAR(found.fRelX, x, 0.001);
    EXPECT_NEAR(found.fDecorZVal, depth, 0.002);
    EXPECT_EQ(found.lUserScaleDiff, 1);
    EXPECT_LT(found.fFlipU, 0);
    EXPECT_EQ(game->geo.lAquariumSP, points);

    core.BuyObject(fish, true);
    game->Run(1);
    EXPECT_EQ(core.FishList.size(), 2u);
    EXPECT_EQ(core.GetStoreItem(TextToInt(fish))->num, 0);
    ExpectSame("the store");
}

TEST_F(ServerSession, FriendsHelpEachOther) {
    There().WakeUp({{"LEVEL", 12}, {"LIVES", 3}, {"LLT", int(std::time(nullptr))}});
    const std::string uid = server.GetPlayer(kPlayer).uid;
    StandInServer::Player& friendly = server.GetPlayer("88");
    friendly.requests[uid] = M3UserData::REQUEST_STATUS_SENT;
    Start();
    TakeGift();
    Vuda& core = *game->operator->();
    IServer& client = *core.DataServer;
    const M3UserData* user = core.FindFriendData(friendly.uid);
    ASSERT_TRUE(user);

    client.GetFriendsRequests();
    game->Run(1);
    EXPECT_EQ(user->lFriendRequestStatus, M3UserData::REQUEST_STATUS_SENT);
    const int coins = game->geo.lCoinsNum;
    client.SendLive(friendly.uid);
    game->Run(0.3);
    client.LoadState();  // the coins still fly, but the server's figure holds them
    game->Run(3);
    EXPECT_EQ(friendly.requests[uid], M3UserData::REQUEST_STATUS_COMPLETED);
    EXPECT_EQ(game->geo.lCoinsNum, coins + 2);

    client.LiveRequest(friendly.uid);
    game->Run(1);
    server.GetPlayer(kPlayer).requests[friendly.uid] = M3UserData::REQUEST_STATUS_COMPLETED;
    client.GetLive(friendly.uid);
    game->Run(1);
    EXPECT_EQ(game->geo.lLivesNum, 4);
    EXPECT_EQ(user->lMyRequestStatus, M3UserData::REQUEST_STATUS_TAKEN);
    ExpectSame("friends");
}

TEST_F(ServerSession, PrizesAndOptionsAreKept) {
    There().WakeUp({{"LEVEL", 12}});
    There().rules.ProcessAchiev("plays", 10'000);
    Start();
    TakeGift();
    const int gems = game->geo.lPremNum;
    (*game)->DataServer->AcceptAchiev("plays");
    game->Run(1);
    EXPECT_EQ(game->geo.lPremNum, gems + kAchievementPrizes[0]);
    EXPECT_EQ((*game)->GetAchievDesc("plays")->Int("achiev_prize_state"), 1);
    Touch("open_options");
    Touch("toggle_music");
    EXPECT_FALSE(game->geo.bMusic);

    Start();
    EXPECT_FALSE(game->geo.bMusic);
    EXPECT_TRUE(game->geo.bSound);
    EXPECT_EQ((*game)->GetAchievDesc("plays")->Int("achiev_prize_state"), 1);
    ExpectSame("the next start");
}

TEST_F(ServerSession, LivesCanBeBought) {
    There().WakeUp({{"LEVEL", 12}, {"PREM", 60}, {"LIVES", 0}, {"LLT", int(std::time(nullptr))}});
    Start();
    TakeGift();
    Touch("play");
    ASSERT_TRUE((*game)->winBuyLives);
    Touch("buy_lives");
    EXPECT_FALSE((*game)->winBuyLives);
    EXPECT_EQ(game->geo.lLivesNum, 5);
    ExpectSame("five lives");
}

TEST_F(ServerSession, ALevelThatDoesntOpenGivesTheButtonsBack) {
    There().WakeUp({{"LEVEL", 12}});
    Start();
    TakeGift();
    for (const auto mood : {StandInServer::REFUSES, StandInServer::NONSENSE, StandInServer::BROKEN}) {
        server.SetMood(mood, "k7_play");
        ASSERT_NO_FATAL_FAILURE(Touch("play"));
        ASSERT_NO_FATAL_FAILURE(Touch("play_start"));
        EXPECT_TRUE(game->WaitFor([&] { return game->FindButton("play") != nullptr; }, 10)) << mood;
        EXPECT_FALSE(game->geo.bPlayMode);
    }
    server.SetMood(StandInServer::FRIENDLY, "k7_play");
    StartLevel();
}

TEST_F(ServerSession, TheLoadingScreenTellsOfARefusal) {
    for (const char* script : {"k7_reg", "k7_getstate"})
        for (const auto mood : {StandInServer::REFUSES, StandInServer::NONSENSE, StandInServer::BROKEN}) {
            server.SetMood(mood, script);
            Start();
            EXPECT_FALSE(game->IsReady());
            const auto& message = (*game)->winMessage;
            ASSERT_TRUE(message && (*game)->winLoader) << script << mood;
            const auto& windows = game->geo.ui->List;
            EXPECT_GT(std::ranges::find(windows, message), std::ranges::find(windows, (*game)->winLoader));
            server.SetMood(StandInServer::FRIENDLY, script);
        }
}

TEST_F(ServerSession, WithoutSettingsTheBuildPlaysAlone) {
    const auto all = settings;
    for (const auto& [missing, value] : all) {
        settings = all;
        settings.erase(missing);
        Start();
        EXPECT_TRUE(game->IsReady()) << missing;
        EXPECT_FALSE((*game)->DataServer) << missing;
    }
    EXPECT_TRUE(server.Asked().empty());
}
