// The tank shown, with its fish, food and decorations, in the whole game.
#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <set>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFood.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3AquariumIcon.h"
#include "aquarium/WinM3Aquariums.h"
#include "base/Numbers.h"
#include "screens/GameScreen.h"
#include "screens/WinM3PlayButton.h"

namespace {

class Tank : public GameTest {
protected:
    static void Buy(GameScreen& game, std::initializer_list<const char*> items) {
        game.geo.lCoinsNum = 1'000'000;
        for (const char* id : items) ASSERT_TRUE(game->BuyObject(id)) << id;
    }
    static void Feed(AquaFish& fish, int steps) {
        fish.SetFoodState(fish.lFoodState + steps);
        fish.lFoodStateDelta += steps;
        fish.bFoodStateChanged = true;
    }
    // All that a player would miss: places in pixels, sizes, mirrors, food
    static std::string Contents(const GameScreen& game) {
        std::string text = game->MakeDecorDBDataString();
        std::vector<std::string> places;
        for (const auto& item : game->DecorList)
            places.push_back("\n" + item->GetItemID() + " at " + std::to_string(item->x) + " " +
                             std::to_string(item->y) + " x " + std::to_string(item->fDecorScale));
        std::ranges::sort(places);
        for (const std::string& place : places) text += place;
        for (const TankFish& fish : game->GetTankFish())
            text += "\nfish " + fish.id + " " + std::to_string(fish.lFoodState);
        return text;
    }
    static size_t DrawsWith(const GameScreen& game, const char* program) {
        const GpuProgram sought = game.geo.NewShader(program)->shaderProgram;
        return std::ranges::count(game.machine.stage.gpu.draws, sought, &GpuRecorder::Draw::program);
    }
};

}  // namespace

TEST_F(Tank, StaysAsItWasLeft) {
    GameScreen game;
    Buy(game, {"2001", "2005", "2003", "2002", "1001", "1002"});
    double x = -500, y = 650;
    for (const auto& item : game->DecorList) {
        item->SetScreenPos(x, y);
        for (int i = 0; x > 0 && i < 4; ++i) item->AddUserScale(y > 800 ? -1 : 1);
        if (x > 300) item->Flip();
        game->SaveDecorState(*item);
        x += 797, y += 83;
    }
    game->SaveDecor();
    game->FishList[1]->SetFoodState(3);
    game->FishList[1]->bFoodStateChanged = true;
    const std::string before = Contents(game);

    game.machine.stage.LoseGpu();
    game.Run(0.5);
    EXPECT_EQ(Contents(game), before) << "after a lost GPU context";

    game->SetActiveTank(1);
    EXPECT_EQ(Contents(game), "");
    game->SetActiveTank(0);
    EXPECT_EQ(Contents(game), before) << "after another tank";

    game.Run(2.5);  // and then the game is killed
    GameScreen again(1920, 1080, nullptr, kNetStore, game.machine.storage.files);
    EXPECT_EQ(Contents(again), before) << "after a restart";
}

TEST_F(Tank, WithoutAServerClientItsRecordKeepsIt) {
    GameScreen game(1920, 1080, nullptr, 0);
    ASSERT_FALSE(game->DataServer);
    for (const char* id : {"2001", "2003", "1001", "1002"}) ASSERT_TRUE(game->BuyObject(id));
    for (const auto& item : game->DecorList) {
        item->SetScreenPos(400, 700);
        game->SaveDecorState(*item);
    }
    ASSERT_TRUE(game->SellFish(*game->FishList[0]));
    ASSERT_TRUE(game->BuyObject("1007"));  // must not take the number of the one that stayed
    const std::string before = Contents(game);
    game->SetActiveTank(1);
    EXPECT_EQ(Contents(game), "");
    game->SetActiveTank(0);
    EXPECT_EQ(Contents(game), before);
    EXPECT_NE(game->FishList[0]->list_id, game->FishList[1]->list_id);
}

TEST_F(Tank, IsLeftOnceByWhatIsSoldOrPutAway) {
    for (const int net_code : {int(kNetStore), 0}) {  // with a server client, and without
        GameScreen game(1920, 1080, nullptr, net_code);
        const auto trade = [&](const auto& list, const auto& sell) {
            const std::vector items(list.begin(), list.end());
            for (const bool bStore : {false, true}) {
                const auto& item = items[bStore ? 0 : 2];
                const std::string id = item->GetItemID();
                const int coins = game.geo.lCoinsNum + (bStore ? 0 : game->GetObjectPrice(id) / 2);
                EXPECT_TRUE(sell(*item, bStore)) << id;
                EXPECT_FALSE(sell(*item, bStore)) << id;
                EXPECT_EQ(game.geo.lCoinsNum, coins) << id;
                EXPECT_EQ(game->GetStoreItem(TextToInt(id)) != nullptr, bStore) << id;
                const int points = game.geo.lAquariumSP;
                EXPECT_EQ(points, game->DetAquariumSP()) << id;
            }
            EXPECT_EQ(std::set(list.begin(), list.end()), (std::set{items[1], items[3]}));
            EXPECT_EQ(items[1]->server_index, game->DataServer ? 0 : -1);
            EXPECT_EQ(items[3]->server_index, game->DataServer ? 1 : -1);
        };
        Buy(game, {"2001", "2003", "2005", "2002", "1001", "1002", "1007", "1008"});
        trade(game->FishList, [&](AquaFish& fish, bool bStore) { return game->SellFish(fish, bStore); });
        trade(game->DecorList, [&](AquaDecor& item, bool bStore) { return game->SellDecor(item, bStore); });
    }
}

TEST_F(Tank, WhatWasEatenIsPaidAlsoWhenThePlayerLeaves) {
    GameScreen game;
    Buy(game, {"1001", "1002", "1007"});
    game.Run(1);
    EXPECT_TRUE(game->bFoodButton);
    const auto eaten = [&] {
        int steps = 0;
        for (const TankFish& fish : game->GetTankFish()) steps += fish.lFoodStateDelta;
        return steps;
    };
    game->DropFood(), game->DropFood();
    for (int i = 0; i < 2000 && eaten() == 0; ++i) game.Frame();
    const int steps = eaten(), coins = game.geo.lCoinsNum;
    ASSERT_GT(steps, 0);
    const std::string before = Contents(game);
    game->SetActiveTank(1);
    game.Run(5);
    EXPECT_EQ(game.geo.lCoinsNum, coins + steps);
    game->SetActiveTank(0);
    EXPECT_EQ(Contents(game), before);
}

TEST_F(Tank, WhatWasEatenIsPaidHoweverTheGameEnds) {
    const auto press = [](GameScreen& game, const char* command) {
        WinG button(game.geo);
        button.sCommand = command;
        game->OnButtonClick(&button);
    };
    const auto price = [](GameScreen& game, const char* id) { return game->GetObjectPrice(id); };
    const struct {
        const char* how;
        std::function<int(GameScreen&)> end;  // returns what it brought or cost besides
    } ends[] = {
        {"closed", [](GameScreen& game) { return game.entry.OnQuit(), 0; }},
        {"killed asleep", [](GameScreen& game) { return game.entry.OnDeactivate(), 0; }},
        {"killed in a level",
         [&](GameScreen& game) {
             game->SetLevel(12);
             press(game, "play_start");
             EXPECT_TRUE(game->winmap);
             return 0;
         }},
        {"killed after a purchase",
         [&](GameScreen& game) {
             game->BuyObject("1002");
             game.Run(2.2);
             return -price(game, "1002");
         }},
        {"killed after a sale",
         [&](GameScreen& game) {
             game->SellFish(*game->FishList[0]);
             game.Run(2.2);
             return price(game, "1001") / 2;
         }},
        {"killed while the coins fly",
         [&](GameScreen& game) {
             game->SendFoodStates();
             game.Run(0.1);
             EXPECT_GT(game.geo.lCoinsComing, 0);
             game->DataServer->SavePending();
             return 0;
         }},
    };
    for (const auto& [how, end] : ends) {
        GameScreen game;
        Buy(game, {"1001", "1007"});
        const int coins = game.geo.lCoinsNum;
        for (const auto& fish : game->FishList) Feed(*fish, 2);
        game.Frame();
        const int traded = end(game);
        GameScreen later(1920, 1080, nullptr, kNetStore, game.machine.storage.files);
        EXPECT_EQ(later.geo.lCoinsNum, coins + 4 + traded) << how;
        EXPECT_EQ(later->GetTankFish().back().lFoodState, how == ends[3].how ? 0 : 2) << how;
    }
}

TEST_F(Tank, TheDisplayStaysUntilAMealIsPaid) {
    GameScreen game;
    Buy(game, {"1001"});
    game.entry.OnPointerMove(300, 300);
    game.Frame();
    const int shown = game->winPlay->x;
    Feed(*game->FishList[0], 3);
    game.Run(4.5);
    EXPECT_EQ(game->winPlay->x, shown);
    game.Run(12);
    EXPECT_GT(game->winPlay->x, shown);
}

TEST_F(Tank, ArrangingIsKeptOnceTheHandLetsGo) {
    GameScreen game;
    Buy(game, {"2001"});
    game.Run(0.5);
    const AquaDecor& castle = *game->DecorList[0];
    std::vector<std::pair<std::string, std::map<std::string, Bytes>>> killed;
    const auto kill = [&] {
        game.Run(2.2);
        killed.emplace_back(Contents(game), game.machine.storage.files);
    };
    const int x = castle.x, y = castle.y;
    game.entry.OnPointerDown(x, y);
    game.Run(10);
    game.entry.OnPointerMove(x + 200, y - 20);
    game.Frame();
    EXPECT_EQ(castle.x, x + 200) << "dropped out of a hand that was held still";
    game.entry.OnPointerUp(x + 200, y - 20);
    game.Frame();
    kill();

    game.Click(castle.x, castle.y);
    WinG* bigger = game.FindButton("decor_plus");
    ASSERT_TRUE(bigger);
    game.Click(*bigger);
    EXPECT_EQ(castle.lUserScaleDiff, 1);
    kill();
    for (const auto& [contents, files] : killed)
        EXPECT_EQ(Contents(GameScreen(1920, 1080, nullptr, kNetStore, files)), contents);
}

TEST_F(Tank, NewThingsStandWholeOnTheSandBesideTheOthers) {
    GameScreen game;
    const auto box = [](const AquaDecor& item) {
        const double w = item.lDecorWidth * item.fDecorScale / 2,
                     h = item.lDecorHeight * item.fDecorScale / 2;
        return std::array{item.x - w, item.y - h, item.x + w, item.y + h};
    };
    Buy(game, {"2001"});
    const int x = game->DecorList[0]->x;
    EXPECT_EQ(x, 960);
    Buy(game, {"2003", "2005", "2009", "2010"});
    EXPECT_EQ(game->DecorList[0]->x, x);
    for (const auto& item : game->DecorList) {
        const auto [left, top, right, bottom] = box(*item);
        EXPECT_TRUE(left >= 0 && right <= 1920 && bottom > 1080 * game.geo.fDecorMinYRel && bottom <= 1080)
            << item->GetItemID();
        for (const auto& other : game->DecorList) {
            if (other == item) break;
            const auto [left2, top2, right2, bottom2] = box(*other);
            EXPECT_TRUE(right <= left2 || right2 <= left || bottom <= top2 || bottom2 <= top)
                << item->GetItemID() << " and " << other->GetItemID();
        }
    }
}

TEST_F(Tank, ThreeQuartersOfADecorationStayInReach) {
    GameScreen game;
    Buy(game, {"2003"});
    AquaDecor& stones = *game->DecorList[0];
    stones.SetScreenPosByZVal(-60, 700);  // as older games have stored it
    game.Run(0.5);
    game.Click(4, stones.y);
    ASSERT_TRUE(game->decor);
    EXPECT_EQ(stones.x, -60);
    game.Drag({4, double(stones.y)}, {-200, double(stones.y)});
    EXPECT_NEAR(stones.x, 0.25 * stones.lDecorWidth * stones.fDecorScale, 1);
}

TEST_F(Tank, AFlakeCanBePutUnderAPointOfTheScreen) {
    GameScreen game;
    game->DropFood();
    AquaFood& flake = *game->FoodList[0];
    for (const auto& [y, seen] : {std::pair(900., 900.), {100., 1080 * game.geo.fDecorMinYRel - 12}}) {
        flake.SetScreenPos(700, y);
        double flake_x, flake_y;
        game.geo.World2Screen(flake.vPos, flake_x, flake_y);
        EXPECT_NEAR(flake_x, 700, 1);
        EXPECT_NEAR(flake_y, seen, 1);
    }
}

TEST_F(Tank, NothingIsSelectedThatIsGone) {
    GameScreen game;
    Buy(game, {"2001", "1001"});
    game->selected_fish = game->FishList[0];
    game->decor = game->DecorList[0];
    game->bDecorHold = true;
    game->DropFood();
    game->OpenShop(true);
    game->SetActiveTank(1);
    EXPECT_TRUE(game->FoodList.empty()) << "flakes come along";
    EXPECT_FALSE(game->winShop) << "it lies over a still of the tank that was left";
    Buy(game, {"2003", "1002"});
    EXPECT_FALSE(game->selected_fish);
    EXPECT_FALSE(game->decor);
    game->SellSelected();
    game.Frame();
    EXPECT_EQ(game->FishList.size() + game->DecorList.size(), 2u);
}

TEST_F(Tank, APressTakesWhatIsSeenThereAndMovesIt) {
    GameScreen game;
    Buy(game, {"2001", "2003"});
    AquaDecor &castle = *game->DecorList[0], &stones = *game->DecorList[1];
    castle.SetScreenPosByZVal(700, 300);
    game.Run(0.5);  // pictures arrive
    game.Click(castle.x, castle.y);
    EXPECT_EQ(game->decor.Get(), &castle);

    const int x = castle.x, y = castle.y;
    auto& events = game.machine.stage.events;
    events.push_back([&](StageListener& listener) { listener.OnPointerDown(x + 9, y + 5); });
    game.Frame();
    events.push_back([&](StageListener& listener) { listener.OnPointerMove(x + 209, y + 45); });
    game.Frame();
    EXPECT_EQ(castle.x, x + 200);
    EXPECT_EQ(castle.y, y + 40);
    events.push_back([&](StageListener& listener) { listener.OnPointerUp(x + 209, y + 45); });
    game.Frame();
    events.push_back([&](StageListener& listener) { listener.OnPointerMove(x, y); });
    game.Frame();
    EXPECT_EQ(castle.x, x + 200) << "it is still held";

    game.Click(960, 300);
    EXPECT_FALSE(game->decor);

    // Behind a clear corner of the castle
    stones.SetScreenPosByZVal(castle.x - castle.lDecorWidth * castle.fDecorScale / 2 + 4, 0);
    game.Run(0.1);
    ASSERT_GT(stones.y, castle.y - castle.lDecorHeight * castle.fDecorScale / 2);
    ASSERT_FALSE(castle.IsCursorOver(stones.x, stones.y));
    game.Click(stones.x, stones.y);
    EXPECT_EQ(game->decor.Get(), &stones);
}

TEST_F(Tank, NothingIsTouchedBesideTheWindowsOfALevel) {
    GameScreen game;
    Buy(game, {"2001"});
    const AquaDecor& castle = *game->DecorList[0];
    game->DecorList[0]->SetScreenPosByZVal(300, 700);
    const struct {
        const char* name;
        void (*open)(GameScreen& game);
    } windows[] = {
        {"goals", [](GameScreen& game) { game.Click(*game.FindButton("play")); }},
        {"a booster", [](GameScreen& game) { game->OpenLevelBuyBonus(true, M3_BONUS_4); }},
        {"no turns", [](GameScreen& game) { game->OpenNoTurns(true); }},
        {"result", [](GameScreen& game) { game->OpenLevelResult(true); }},
    };
    game->SetLevel(12);
    for (const auto& window : windows) {
        window.open(game);
        game.Run(1);
        game.Click(castle.x, castle.y);
        EXPECT_FALSE(game->decor) << window.name;
    }
    game->OpenMainInterface(true);
    game.Run(1);
    game.Click(castle.x, castle.y);
    EXPECT_TRUE(game->decor);
}

TEST_F(Tank, FishHaveABodyThatIsTouchedAndPushes) {
    GameScreen game;
    Buy(game, {"1001", "1002"});
    game.Run(1);
    AquaFish &near = *game->FishList[0], &far = *game->FishList[1];
    near.SetPosV({0, 30, 20});
    far.SetPosV({1, 30, 21});
    double x, y;
    game.geo.World2Screen(near.vPos, x, y);
    game.geo.lCursorX = int(x), game.geo.lCursorY = int(y);
    EXPECT_EQ(game->CursorOverFish(), &near);
    game.geo.lCursorY = 100;
    EXPECT_EQ(game->CursorOverFish(), nullptr);

    ASSERT_TRUE(game->bFishCollision);
    game.Run(0.4);
    EXPECT_GT(near.vPos.Dist(far.vPos), 4);

    const size_t draws = game.machine.stage.gpu.draws.size();
    game->bShowFishCollisionSpheres = true;  // for developers
    game.Frame();
    EXPECT_GT(game.machine.stage.gpu.draws.size(), draws);
}

TEST_F(Tank, ShowsTheRestWhenFilesAndNumbersAreBad) {
    GameScreen game;
    game.machine.transport.failing = {"fishes/clownfish.model", "decor/castle.png"};
    game.machine.transport.files["fishes/bluetang.bones"] = {1, 2, 3};
    game.machine.transport.files["fishes/catfish.model"] = {9, 9};
    int index = 0;
    for (const char* id : {"1001", "1002", "1007", "1008"}) EXPECT_TRUE(game->PlaceFish(id, index++, 0));
    EXPECT_FALSE(game->PlaceFish("2001", index, 0));
    EXPECT_FALSE(game->PlaceDecor("1001", 0, {}));
    EXPECT_FALSE(game->PlaceDecor("", 0, {}));
    EXPECT_TRUE(game->PlaceDecor("2001", 0, {}));
    EXPECT_TRUE(game->PlaceDecor("2003", 1, {.x = -1e12, .lDepth = 99'999, .lScaleSteps = 500}));
    const AquaDecor& stones = *game->DecorList[1];
    EXPECT_TRUE(stones.x > -300 && stones.x < 0) << stones.x;
    EXPECT_EQ(stones.fDecorZVal, 1);
    EXPECT_EQ(stones.fUserScale, 1.5);
    game->DropFood();
    game.Run(2);
    EXPECT_EQ(DrawsWith(game, "aqua_fish_dl_fog"), 1u);
    EXPECT_EQ(DrawsWith(game, "aqua_decor_fog_std_alpha"), 1u);
}

TEST_F(Tank, IsSeenWhenTheMapOpens) {
    GameScreen game;
    for (const auto& tank : game->AquariumsList) {
        game->ShowEmptyAquarium(tank->id);
        game->OpenAquariums(true);
        game.Frame();
        const WinG& icon = *game->winAquariums->IconsList[tank->id];
        EXPECT_GE(icon.screen_pos.x, 0) << tank->id;
        EXPECT_LE(icon.screen_pos.x + icon.lWidth, game.geo.lWidth) << tank->id;
        game->OpenAquariums(false);
    }
}
