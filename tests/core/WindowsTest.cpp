// How windows treat each other, and taps that weren't meant for them.
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFish.h"
#include "aquarium/M3Aquarium.h"
#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Dialog.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3NoTurns.h"

namespace {

// A dialog that Vuda has no field of its own for, so it lives in winDialog. One of its buttons
// carries a command that nothing handles.
class WinM3Hello : public WinM3Dialog {
public:
    explicit WinM3Hello(GeoS& geo) : WinM3Dialog(geo, Frame::Message, 600, 400) {
        AddCloseButton();
        AddButton(ButtonColor::Green, "good_mourning", 300, 90);
    }
};

using Windows = GameTest;

// What a tap can cost or bring
struct Belongings {
    int coins, gems, lives, boosters, chosen, stored, turns;
    size_t fish, decor;
    bool operator==(const Belongings&) const = default;

    // Boosters are summed over all kinds, chosen counts the flags that are true, stored adds up
    // the store. Without a level the turns are 0, so a tap that starts or leaves one shows too.
    // The values must stay in the order in which the fields are declared.
    static Belongings Of(const Vuda& core) {
        const GeoS& geo = core.geo;
        int stored = 0;
        for (const M3StoreItem& item : core.StoreList) stored += item.num;
        return {geo.lCoinsNum,
                geo.lPremNum,
                geo.lLivesNum,
                std::accumulate(std::begin(geo.BonusNum), std::end(geo.BonusNum), 0),
                int(std::count(std::begin(geo.BonusAutoUse), std::end(geo.BonusAutoUse), true)),
                stored,
                core.winmap ? core.winmap->board.lTurnsNum : 0,
                core.FishList.size(),
                core.DecorList.size()};
    }
    // GoogleTest finds this by its name and arguments, and prints a failed comparison in words.
    friend void PrintTo(const Belongings& b, std::ostream* out) {
        *out << b.coins << " coins, " << b.gems << " gems, " << b.lives << " lives, " << b.boosters
             << " boosters, " << b.chosen << " chosen, " << b.stored << " stored, " << b.turns << " turns, "
             << b.fish << " fish, " << b.decor << " decorations";
    }
};

// A player who taps everything twice
class Hasty {
public:
    Hasty() { game.step = 50; }

    struct Place {
        const char* name;
        void (*open)(GameScreen& game);
    };

    // The points to tap are counted once, then the place is entered afresh for each point and each
    // gap, since a tap may have closed, bought or sold something. With 40 points that makes 80
    // further visits.
    void TapAllTwice(const Place& place) {
        Enter(place);
        const size_t controls = Controls().size();
        EXPECT_GT(controls, 0u);
        for (size_t i = 0; i < controls; i++)
            for (const double gap : {0.1, 0.3}) {
                Enter(place);
                const std::vector<Control> all = Controls();
                // A later visit may show fewer points than the first.
                if (i < all.size()) TapTwice(all[i], gap);
            }
    }

private:
    struct Control {
        std::string name;
        double x, y;
    };

    // With means for everything, and nothing else open
    void Enter(const Place& place) {
        // One game serves all places, so what the last taps left open is closed here first. The
        // means come next, because the purchases below are paid from them.
        Vuda& core = *game.entry.gamecore;
        core.OpenDailyGift(false);
        core.OpenEvent(false);
        core.OpenLevelTask(false);
        core.OpenLevelBuyBonus(false);
        core.OpenMainInterface(true);
        core.ClosePopups();
        core.MessageBox();
        core.SetLevel(12);
        game.geo.lCoinsNum = 100'000;
        game.geo.lPremNum = 500;
        game.geo.lLivesNum = game.geo.lMaxLives;  // time brings no more
        game.geo.BonusNum = {};
        game.geo.BonusAutoUse = {};
        // The last taps may have sold the only fish. Select takes the last one of each list, so
        // neither list may be empty.
        if (core.FishList.empty()) core.BuyObject(game.AnyItem("fish"));
        if (core.DecorList.empty()) core.BuyObject(game.AnyItem("decor"));
        for (const auto& fish : core.FishList)
            fish->SetFoodState(game.geo.lFoodStateMax);  // a meal pays later
        game.entry.OnPointerMove(960, 300);              // brings the display back
        game.Run(0.5);
        place.open(game);
        // A dialog ignores taps that come right after it opens, so the window gets a second before
        // anybody taps.
        game.Run(1);
    }

    // Walks the tree from its root in a fixed order, so an index means the same point on the next
    // visit as long as the same windows are open.
    std::vector<Control> Controls() const {
        std::vector<Control> all;
        Collect(static_cast<WinG&>(*game.geo.ui), all);
        return all;
    }
    void Collect(WinG& win, std::vector<Control>& all) const {
        if (!win.bVisible) return;
        constexpr int kColumns = 5, kRows = 3;  // under a part of a control may lie what opens next
        // One point in the middle of each of 15 cells. For i = 7 the column is 2 and the row 1, so
        // x lies at 2.5 / 5 and y at 1.5 / 3: the centre.
        for (int i = 0; i < kColumns * kRows; i++) {
            const double x = win.screen_pos.x + (i % kColumns + 0.5) / kColumns * win.lWidth;
            const double y = win.screen_pos.y + (i / kColumns + 0.5) / kRows * win.lHeight;
            // Only where the pointer really meets this window. A point that lies under a child or
            // another window counts for that one instead.
            const bool bReached = static_cast<WinG&>(*game.geo.ui).GetCursorWin(int(x), int(y)) == &win;
            if (bReached) all.push_back({win.sCommand, x, y});
        }
        for (const auto& child : win.List) Collect(static_cast<WinG&>(*child), all);
    }

    // The first tap may cost something, the second nothing: what the player owns is noted after
    // the gap and compared after the second tap. Both go to the same spot, whatever has opened
    // there meanwhile.
    void TapTwice(const Control& control, double gap) {
        const Vuda& core = *game.entry.gamecore;
        game.Click(control.x, control.y);
        game.Run(gap);
        const Belongings after = Belongings::Of(core);
        game.Click(control.x, control.y);
        game.Run(0.3);
        EXPECT_EQ(Belongings::Of(core), after)
            << control.name << " at " << control.x << ", " << control.y << ", again after " << gap << " s";
        // The log also tells when a tap reached a button whose command nothing handles.
        EXPECT_EQ(game.geo.sLog.find("No action"), std::string::npos) << game.geo.sLog;
    }

    GameScreen game;
};

void Select(GameScreen& game) {
    game->selected_fish = game->FishList.back().get();
    game->decor = game->DecorList.back().get();
}

// Brings about the end by hand instead of playing. bLevelComplete means here that the level is
// over, not that it is won.
void LoseLevel(GameScreen& game) {
    game.OpenLevel(12);
    game->winmap->board.lTurnsNum = 0;
    game->winmap->board.bLevelComplete = true;
    game->OpenNoTurns(true);
}

// Each entry starts from the main screen that Enter leaves, so the first has nothing to open. The
// lambdas capture nothing and so fit into a plain function pointer.
constexpr Hasty::Place kPlaces[] = {
    {"main screen", [](GameScreen&) {}},
    {"shop", [](GameScreen& game) { game->OpenShop(true); }},
    {"its offer",
     [](GameScreen& game) {
         game->OpenShop(true);
         game->OpenShopBuy(true, game.AnyItem("fish"));
     }},
    {"tanks", [](GameScreen& game) { game->OpenAquariums(true); }},
    {"a fish before a decoration", Select},
    {"selling the fish",
     [](GameScreen& game) {
         Select(game);
         game.Frame();
         game->OpenSell(true);
     }},
    {"achievements",
     [](GameScreen& game) {
         game->DataServer->ProcessAchiev("plays", 1000);
         game->OpenAchievements(true);
     }},
    {"gift of the day", [](GameScreen& game) { game->OpenDailyGift(true); }},
    {"event", [](GameScreen& game) { game->OpenEvent(true, 1); }},
    {"no lives",
     [](GameScreen& game) {
         game.geo.lLivesNum = 0;
         game->OpenBuyLives(true);
     }},
    {"goals", [](GameScreen& game) { game.Click(*game.FindButton("play")); }},
    {"offer of a booster",
     [](GameScreen& game) {
         game.geo.bPlayMode = true;
         game->OpenLevelBuyBonus(true, M3_BONUS_4);
     }},
    {"level", [](GameScreen& game) { game.OpenLevel(12); }},
    {"offer of a tool",
     [](GameScreen& game) {
         game.OpenLevel(12);
         game->OpenBuyBonus(true, M3_BONUS_1);
     }},
    {"leaving the level",
     [](GameScreen& game) {
         game.OpenLevel(12);
         game->OpenOptionsLevelExit(true);
     }},
    {"no turns", LoseLevel},
};

// Makes one function for each field, with the field as a template argument, so that the table
// below can hold it as a plain pointer.
template <auto window>
bool IsOpen(const Vuda& core) {
    return bool(core.*window);
}

constexpr struct {
    const char* name;
    void (*open)(Vuda&);
    bool (*isOpen)(const Vuda&);
} kMainScreen[] = {
    {"shop", [](Vuda& core) { core.OpenShop(true); }, IsOpen<&Vuda::winShop>},
    {"tanks", [](Vuda& core) { core.OpenAquariums(true); }, IsOpen<&Vuda::winAquariums>},
    {"achievements", [](Vuda& core) { core.OpenAchievements(true); }, IsOpen<&Vuda::winAchiev>},
    {"leaderboard", [](Vuda& core) { core.OpenLeaderboard(true); }, IsOpen<&Vuda::winLeaderboard>},
    {"profile", [](Vuda& core) { core.OpenPlayerProfile(true); }, IsOpen<&Vuda::winPlayerProfile>},
    {"news", [](Vuda& core) { core.OpenNews(true); }, IsOpen<&Vuda::winNews>},
    {"friends", [](Vuda& core) { core.OpenSocial(true); }, IsOpen<&Vuda::winSocial>},
    {"languages", [](Vuda& core) { core.OpenOptionsLang(true); }, IsOpen<&Vuda::winOptionsLang>},
    {"no lives", [](Vuda& core) { core.OpenBuyLives(true); }, IsOpen<&Vuda::winBuyLives>},
    {"one without a field", [](Vuda& core) { core.OpenDialog<WinM3Hello>(); }, IsOpen<&Vuda::winDialog>},
};

}  // namespace

TEST_F(Windows, OneIsOpenAtATime) {
    GameScreen game;
    Vuda& core = *game.entry.gamecore;
    for (const auto& first : kMainScreen)
        for (const auto& second : kMainScreen) {
            // Ten windows make 90 pairs, as both orders are tried.
            if (&first == &second) continue;
            SCOPED_TRACE(std::string(first.name) + ", then " + second.name);
            first.open(core);
            core.MessageBox("An old one", "close_message_box");
            second.open(core);
            game.Frame();
            EXPECT_FALSE(first.isOpen(core));
            EXPECT_TRUE(second.isOpen(core));
            // The second window may bring a message of its own; only the one from before must be
            // gone.
            EXPECT_TRUE(!core.winMessage || core.winMessage->winTextBlock->sText != "An old one");
            core.ClosePopups();
            game.Frame();
            EXPECT_FALSE(second.isOpen(core) || core.winModalBlocker);
            EXPECT_FALSE(game.geo.bShowCover || game.geo.bFishesOff) << "the tank is back";
        }
}

// An offer keeps its shop open, and the portraits keep the profile. Opening the profile closes
// both shop and offer, and closing the profile takes the portraits along.
TEST_F(Windows, WhatBelongsTogetherStaysTogether) {
    GameScreen game;
    game->OpenShop(true);
    game->OpenShopBuy(true, game.AnyItem("fish"));
    EXPECT_TRUE(game->winShop);
    game->OpenPlayerProfile(true);
    EXPECT_FALSE(game->winShop || game->winShopBuy);
    game->OpenProfileIconSelector(true);
    EXPECT_TRUE(game->winPlayerProfile);
    game->OpenPlayerProfile(false);
    EXPECT_FALSE(game->winProfileIconSelector);
}

TEST_F(Windows, WhatMustBeReadOrAnsweredStaysOnTop) {
    GameScreen game;
    game->ServerSyncConflictMessage(true);
    // Opened after the question, neither window may cover it or take it away.
    for (const auto open : {&Game::OpenShop, &Game::OpenOptionsLang}) {
        (*game.entry.gamecore.*open)(true);
        EXPECT_TRUE(game.FindButton("resolve_sync_keep_local_state"));
    }
    game->ServerSyncConflictMessage(false);
    game->ClosePopups();
    game->MessageBox("Hardly read", "close_message_box");
    game->OpenDailyGift(true);
    EXPECT_TRUE(game.FindButton("close_message_box")) << "the player has not opened the gift";
}

// Else it would cost the player what was open, and over "No moves left" the level.
TEST_F(Windows, EscapeClosesAMessageAndThenWhatLiesBehindIt) {
    GameScreen game;
    game.step = 50;
    Vuda& core = *game.entry.gamecore;
    const auto press = [&] {
        game.entry.OnKey(StageKey::Escape);
        game.Frame();
    };
    for (const auto& window : kMainScreen) {
        SCOPED_TRACE(window.name);
        window.open(core);
        game.Run(1);
        // Three presses: the first comes too early and does nothing, the second closes only the
        // message, the third the window behind it.
        core.MessageBox("News", "close_message_box");
        press();
        EXPECT_TRUE(core.winMessage) << "nobody can have read it yet";
        game.Run(1);
        press();
        EXPECT_FALSE(core.winMessage);
        EXPECT_TRUE(window.isOpen(core));
        press();
        EXPECT_FALSE(window.isOpen(core));
    }
    LoseLevel(game);
    core.MessageBox2B(true, "A new version", "Load", "open_app_page", "Not now", "close");
    game.Run(1);
    press();
    EXPECT_FALSE(core.winMessage2B);
    EXPECT_TRUE(core.winNoTurns);
}

TEST_F(Windows, ADialogWithoutAFieldClosesByItself) {
    GameScreen game;
    game->OpenDialog<WinM3Hello>();
    game.Run(1);
    game.Click(*game.FindButton("good_mourning"));
    // An unknown command is only logged. TapTwice looks for the same words.
    EXPECT_NE(game.geo.sLog.find("No action for the button \"good_mourning\""), std::string::npos);
    game.Click(*game.FindButton("close"));
    EXPECT_FALSE(game->winDialog || game->winModalBlocker);
}

// It opens by itself, while the player swaps and taps.
TEST_F(Windows, ADialogObeysOnlyTapsThatAreMeantForIt) {
    GameScreen game;
    LoseLevel(game);
    game.Run(1);
    const WinG& button = *game->winNoTurns->winOk;
    // Plain numbers, as the window with this button is closed and opened again below.
    const double x = button.screen_pos.x + button.lWidth / 2., y = button.screen_pos.y + button.lHeight / 2.;
    const int gems = game.geo.lPremNum;

    game->OpenNoTurns(false, true);
    // The finger goes down before the dialog is there and comes up when it has been open for a
    // second. A release without its press is no tap for the dialog, so no gems are spent.
    game.entry.OnPointerDown(x, y);
    game.Frame();
    game->OpenNoTurns(true);
    game.Run(1);
    game.entry.OnPointerUp(x, y);
    game.Frame();
    EXPECT_EQ(game.geo.lPremNum, gems) << "pressed before it was there";

    game->OpenNoTurns(false, true);
    game->OpenNoTurns(true);
    game.Run(0.25);
    game.Click(x, y);
    EXPECT_EQ(game.geo.lPremNum, gems) << "it has just come to its place";
    // 0.25 and 0.15 make 0.4 seconds since it opened: the same tap that was ignored a moment ago
    // now buys the turns.
    game.Run(0.15);
    game.Click(x, y);
    EXPECT_EQ(game.geo.lPremNum, gems - game.geo.lAddTurnsPrice) << "nobody has to wait";
}

TEST_F(Windows, TheSecondTapOfADoubleTapCostsNothing) {
    Hasty player;
    for (const auto& place : kPlaces) {
        SCOPED_TRACE(place.name);
        player.TapAllTwice(place);
    }
}
