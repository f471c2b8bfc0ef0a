// A game that stays open for days: asleep on a phone, or awake on a desk.
#include <gtest/gtest.h>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFish.h"
#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3PlayButton.h"
#include "server/IServerVudaDB.h"
#include "social/WinM3DailyGift2.h"

namespace {

constexpr int kMinute = 60, kHour = 3600, kDay = 24 * kHour;

// Lets days pass in a game by moving its test clock. Settle brings a new player to an ordinary
// state and Live plays one short visit. Between visits a test calls Sleep, StartAnew or
// StayUntilMidnight, which differ in what the game notices of the time that passes.
class Days : public GameTest {
protected:
    // The cast isn't checked at run time, so this holds only for games whose DataServer really is
    // an IServerVudaDB.
    static IServerVudaDB& Client(GameScreen& game) { return static_cast<IServerVudaDB&>(*game->DataServer); }
    static int Counted(GameScreen& game, const char* achievement) {
        return Client(game).nanodb.GetInt("Achievements", "OWNER", "1", achievement);
    }

    // A player with some fish, whose gift of today has been taken
    static void Settle(GameScreen& game) {
        game.geo.lCoinsNum = 50'000;
        game.geo.lCurrentLevel = 12;
        game->DataServer->UpdateLevelResult(true, 11, 0, {});
        for (const char* fish : {"1001", "1002", "1007"}) game->BuyObject(fish);
        StartAnew(game, 0);  // the second start gives gloves
        Live(game);
    }
    // Takes the gift, feeds the fish, loses a level
    static void Live(GameScreen& game) {
        game->bShowDailyGiftOnLoaded = false;
        game->OpenDailyGift(false);
        game->AcceptDailyGift(game.geo.lDailyGiftID);
        // The flag is set along with the food state, before SendFoodStates is called, so that the
        // feeding counts as a change.
        for (const auto& fish : game->FishList) fish->SetFoodState(4), fish->bFoodStateChanged = true;
        game->SendFoodStates();
        // A life is only asked for while there is one; the lost level is reported either way.
        if (game.geo.lLivesNum > 0) game->DataServer->PlayRequest();
        game->DataServer->UpdateLevelResult(false, 12, 0, {});
        game->OpenMainInterface(true);
        game.Run(1);
    }

    // No frame runs while the clock moves, so the game learns of the whole time at once when it is
    // activated. The clock takes milliseconds.
    static void Sleep(GameScreen& game, int64_t seconds) {
        game.entry.OnDeactivate();
        game.machine.clock.Advance(1000 * seconds);
        game.entry.OnActivate();
    }
    // Has the same signature as Sleep, so that a test can exchange them. The GameScreen stays the
    // same; quitting and reading the database again stand for a new start.
    static void StartAnew(GameScreen& game, int64_t seconds) {
        game.entry.OnQuit();
        game.machine.clock.Advance(1000 * seconds);
        Client(game).LoadDB();
    }
    static void StayUntilMidnight(GameScreen& game) {
        TestClock& clock = game.machine.clock;
        // Goes to two seconds before midnight. At 18:00, 64800 seconds of the day are over, so
        // 86400 - 2 - 64800 = 21598 are added, which gives 23:59:58. The four seconds that follow
        // are played frame by frame and cross midnight.
        clock.unixSeconds += kDay - 2 - clock.Day(clock.unixSeconds).second;
        game.Run(4);
    }
};

}  // namespace

TEST_F(Days, AWeekAsleepIsAWeekOfStarts) {
    // Runs the same visits for either way of leaving and returns one line of text for each pause.
    // Whatever the two ways do differently shows up as a difference between two lines.
    const auto spend = [](void (*leave)(GameScreen&, int64_t)) {
        std::vector<std::string> found;
        GameScreen game;
        Settle(game);
        // The pauses add up within one game, as each starts where the last visit ended. They lie
        // on both sides of the limits: the quarter of an hour of unlimited lives outlasts the 5
        // minutes but not the 40.
        for (const int seconds : {5 * kMinute, 2 * kHour, 7 * kHour, 13 * kHour, 40 * kMinute, 47 * kHour,
                                  kDay, 5 * kHour, 30 * kHour, 365 * kDay}) {
            game.geo.bNeedAcceptDailyGift = true;
            game->DataServer->AcceptDailyGift(8);  // a quarter of an hour of unlimited lives
            leave(game, seconds);
            game.Run(2);
            std::string& state =
                found.emplace_back("after " + std::to_string(seconds / kMinute) + " minutes: ");
            state += game->winDailyGift ? "a gift, " : "no gift, ";
            state += game->bFoodButton ? "the tin, " : "no tin, ";
            for (const int counter :
                 {game.geo.lLivesNum, game.geo.lRefillTimeSeconds, game.geo.lUnlimLivesTimeSeconds})
                state += std::to_string(counter) + " ";
            VudaDB saved = Client(game).nanodb;
            saved.UpdateS("SystemData", "ID", "PLAYED_TIME", "VALUE", "");  // one is looked at a second later
            // With the whole database in the text, a row that only one of the two ways has changed
            // fails the comparison as well.
            state += saved.Dump();
            Live(game);
        }
        return found;
    };
    const auto asleep = spend(Sleep), started = spend(StartAnew);
    ASSERT_EQ(asleep.size(), started.size());
    for (size_t i = 0; i < asleep.size(); i++) EXPECT_EQ(asleep[i], started[i]);
}

TEST_F(Days, MidnightDisturbsNobody) {
    // begin brings the game into a situation, isThere tells whether midnight has left it alone,
    // and end leaves it the way a player would.
    const struct {
        const char* what;
        void (*begin)(GameScreen&);
        bool (*isThere)(GameScreen&);
        void (*end)(GameScreen&);
    } cases[] = {
        {"a look at the tank", [](GameScreen&) {}, [](GameScreen&) { return true; }, [](GameScreen&) {}},
        {"a level", [](GameScreen& game) { game.OpenLevel(12); },
         [](GameScreen& game) { return game->winmap && !game->winmap->bFreeze; },
         [](GameScreen& game) { game.CloseLevel(); }},
        {"the goals of a level", [](GameScreen& game) { game.Click(*game->winPlay); },
         [](GameScreen& game) { return game->winLevelTask != nullptr; },
         [](GameScreen& game) { game->OnButtonClick(game->winPlay.get()); }},
        {"the shop", [](GameScreen& game) { game->OpenShop(true); },
         [](GameScreen& game) { return game->winShop != nullptr; },
         [](GameScreen& game) { game->OpenShop(false); }},
        {"a message", [](GameScreen& game) { game->MessageBox("Hello", "close_message_box"); },
         [](GameScreen& game) { return game->winMessage != nullptr; },
         [](GameScreen& game) { game->MessageBox(); }},
        {"selling a fish",
         [](GameScreen& game) {
             // Settle has bought three fish, so there is a second one. isThere also asks for
             // selected_fish, since a sale whose fish was forgotten would be disturbed too.
             game->selected_fish = game->FishList[1];
             game->OpenSell(true);
         },
         [](GameScreen& game) { return game->winSell && game->selected_fish; },
         [](GameScreen& game) { game->ClosePopups(); }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        GameScreen game;
        Settle(game);
        game.machine.clock.Advance(5 * kHour * 1000);  // the fish were fed in the afternoon
        game.Run(2);
        c.begin(game);
        StayUntilMidnight(game);
        // Checked before end, because the situation must outlast midnight. The gift and the tin
        // are looked for only half a second after it is over.
        EXPECT_TRUE(c.isThere(game));
        c.end(game);
        game.Run(0.5);
        EXPECT_TRUE(game->winDailyGift);
        EXPECT_TRUE(game->bFoodButton);
        // One for the day of Settle and one for the day that has just begun; 3 would mean that
        // midnight was counted twice.
        EXPECT_EQ(Counted(game, "DAILY"), 2);
    }
}

TEST_F(Days, WhoeverLeftTheDeskFindsHungryFish) {
    GameScreen game;
    Settle(game);
    // Puts the last feeding five hours back, so that the fish get hungry during the test without a
    // pause in between.
    const int64_t fed = game.machine.clock.unixSeconds - 5 * kHour;
    Client(game).nanodb.UpdateS("Aquariums", "ID", "0", "UPDATETIME", std::to_string(fed));
    game.step = 5000;  // awake all the time
    game.Run(50 * kMinute);
    game.Click(960, 200);
    game.Run(50 * kMinute);
    EXPECT_FALSE(game->bFoodButton) << "nobody gets hungry before the player's eyes";
    // The click came 50 minutes ago, and the fish were fed 6 hours and 40 minutes ago, still
    // without a tin. Another 15 minutes make it 65 since the click, and now it appears: what
    // counts is how long the player has been away.
    game.Run(15 * kMinute);
    EXPECT_TRUE(game->bFoodButton);
}

TEST_F(Days, YesterdaysGiftIsTakenFirst) {
    // Before the second sleep the gift is either left untouched or already chosen but not yet
    // closed.
    for (const bool bOpened : {false, true}) {
        GameScreen game;
        Settle(game);
        Sleep(game, kDay);
        game.Run(1.5);
        ASSERT_TRUE(game->winDailyGift);
        if (bOpened) game.Click(*game->winDailyGift->GiftList[3]);
        game.Run(2.5);
        Sleep(game, kDay);
        game.Run(1.5);
        ASSERT_TRUE(game->winDailyGift);
        EXPECT_EQ(game->winDailyGift->bGiftSelected, bOpened) << "as it was left";
        // The first round takes yesterday's gift, and closing it brings up today's. The second
        // takes that one, and no window may follow. DAILY is 2 in the first round and 3 in the
        // second.
        for (int day = 0; day < 2; day++) {
            EXPECT_EQ(Counted(game, "DAILY"), 2 + day);
            // A gift chosen before the sleep is kept, so it isn't clicked a second time.
            if (!game->winDailyGift->bGiftSelected) game.Click(*game->winDailyGift->GiftList[3]);
            game.Run(2.5);
            game.Click(*game->winDailyGift->winCloseButton);
            EXPECT_FALSE(game->winDailyGift);
            game.Run(1.5);
            ASSERT_EQ(bool(game->winDailyGift), day == 0);
        }
        EXPECT_EQ(game->DataServer->GetSystemParamI("GIFT_WAITS"), 0) << "both are paid";
    }
}
