// From the first fish to the second tank, walked with one finger on the real program and data: it
// sends no moves between touches, and taps twice where it is in a hurry. A picture of every window
// is left in build/pictures/shop_*.png.
#include <gtest/gtest.h>

#include "aquarium/AquaDecor.h"
#include "aquarium/AquaFish.h"
#include "aquarium/AquaShop.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3AquariumIcon.h"
#include "aquarium/WinM3Aquariums.h"
#include "aquarium/WinM3ShopIcon.h"
#include "aquarium/WinM3ShopTab.h"
#include "base/ItemDesc.h"
#include "platform/GlStage.h"
#include "platform/GpuShutter.h"
#include "screens/GameScreen.h"

namespace {

constexpr int kScrollBarY = 958;  // under the strip

enum Tab { Fish, Things, Stones, Plants, Corals };

class Keeper {
public:
    explicit Keeper(int net_code, std::map<std::string, Bytes> saved = {})
        : gl(1920, 1080),
          gpu(*gl.gpu, false),
          game(1920, 1080, &gpu, net_code, std::move(saved)),
          bServer(net_code != kNetDevelopment) {}

    void Picture(const std::string& name) {
        game.Run(1);  // pictures arrive
        gpu.bOpen = true;
        game.Frame();
        gpu.bOpen = false;
        gl.Save((bServer ? "shop_" : "shop_free_") + name);
    }
    void Touch(const std::string& command) {
        game.Click(960, 200);  // open water: the display comes back
        TouchBar(command);
    }
    void TouchBar(const std::string& command) {  // and what is selected stays so
        game.Run(0.4);
        WinG* win = game.FindButton(command);
        ASSERT_TRUE(win) << "no button for " << command;
        game.Click(*win);
    }
    void OpenShop(Tab tab) {
        gpu.bOpen = true;  // the tank is seen behind it
        Touch("shop");
        game.Frame();
        gpu.bOpen = false;
        ASSERT_TRUE(game->winShop);
        game.Click(*game->winShop->TabsList[tab]);
        game.Run(0.2);
    }
    const WinG& FirstTile() const {  // that is wholly seen
        const WinM3ShopIcon* first = nullptr;
        for (const auto& tile : game->winShop->IconsList)
            if (tile->bVisible && tile->x > 50 && (!first || tile->lSlotIndex < first->lSlotIndex))
                first = tile.get();
        return *first;
    }
    // On a tile that lies under the button "buy" of the dialog
    void OpenBuy(const WinG& tile) {
        game.Click(tile);
        ASSERT_TRUE(game->winShopBuy);
        const WinG& buy = *game.FindButton("buy");
        game.Click(buy.screen_pos.x + 20, buy.screen_pos.y + 20);
        ASSERT_TRUE(game->winShopBuy) << "a double tap on the tile has bought";
        game.Run(0.4);
    }
    void TapTwice(const std::string& command) {  // the second tap must not do it again
        const WinG* button = game.FindButton(command);
        ASSERT_TRUE(button) << "no button for " << command;
        const double x = button->screen_pos.x + button->lWidth / 2., y = button->screen_pos.y + 20;
        game.Click(x, y);
        game.Click(x, y);
    }
    void Buy() {
        ASSERT_NO_FATAL_FAILURE(TapTwice("buy"));
        EXPECT_FALSE(game->winShop);
        EXPECT_FALSE(game->winShopBuy);
        EXPECT_FALSE(game.geo.bShowCover);
    }
    void BuyFirst(Tab tab, const std::string& picture = "") {
        ASSERT_NO_FATAL_FAILURE(OpenShop(tab));
        if (!picture.empty()) Picture(picture);
        OpenBuy(FirstTile());
        if (!picture.empty()) Picture(picture + "_buy");
        Buy();
    }

    // Where it is seen and nothing lies over it
    WinG::Point SpotOn(const AquaDecor& decor) const {
        for (int dy = 0; dy < 300; dy += 10)
            for (int dx = -150; dx <= 150; dx += 10) {
                const int x = decor.x + dx, y = decor.y + 100 - dy;
                if (decor.IsCursorOver(x, y) && !static_cast<WinG&>(*game.geo.ui).GetCursorWin(x, y))
                    return {double(x), double(y)};
            }
        ADD_FAILURE() << "the decoration is nowhere to be seen";
        return {};
    }
    void Select(const AquaDecor& decor) {
        const WinG::Point spot = SpotOn(decor);
        game.Click(spot.x, spot.y);
        game.Frame();
        ASSERT_TRUE(game->winEditDecor);
    }
    void SelectAFish() {
        for (int y = 150; y < 1000; y += 20)
            for (int x = 20; x < 1900; x += 20) {
                game.geo.lCursorX = x, game.geo.lCursorY = y;
                if (!game->CursorOverFish() || static_cast<WinG&>(*game.geo.ui).GetCursorWin(x, y)) continue;
                game.Click(x, y);
                game.Frame();
                ASSERT_TRUE(game->winEditFish);
                return;
            }
        FAIL() << "no fish is to be seen";
    }

    std::string Layout() const {
        std::string text = game->MakeDecorDBDataString();
        for (const TankFish& fish : game->GetTankFish()) text += " / " + fish.id;
        return text;
    }
    int Price(int coins) const { return bServer ? coins : 0; }  // all is free without a server client

    GlStage gl;
    GpuShutter gpu;
    GameScreen game;
    const bool bServer;
};

void BuyAndFeedTheFirstFish(Keeper& keeper) {
    GameScreen& game = keeper.game;
    const int coins = game.geo.lCoinsNum;
    keeper.BuyFirst(Fish, "1_fish");
    ASSERT_EQ(game->FishList.size(), 1u);
    EXPECT_EQ(game.geo.lCoinsNum, coins - keeper.Price(250));
    EXPECT_GT(game.geo.lAquariumSP, 0);
    keeper.Touch("drop_food");
    for (int i = 0; i < 60 && !game->FishList[0]->IsFull(); ++i) game.Run(1);
    EXPECT_GT(game->FishList[0]->lFoodState, 0);
    game.Run(10);  // its coins arrive
    EXPECT_EQ(game.geo.lCoinsNum > coins - keeper.Price(250), keeper.bServer);
}

void MoveAPlantAround(Keeper& keeper) {
    GameScreen& game = keeper.game;
    keeper.BuyFirst(Plants, "2_plants");
    ASSERT_EQ(game->DecorList.size(), 1u);
    const AquaDecor& plant = *game->DecorList[0];
    game.Run(5);  // as long as nobody moves, the display goes
    const WinG::Point spot = keeper.SpotOn(plant);
    const int x = plant.x;
    game.Drag(spot, {spot.x + 300, spot.y - 60});
    game.Run(0.2);
    EXPECT_NEAR(plant.x, x + 300, 1);
    ASSERT_TRUE(game->winEditDecor);
    keeper.TouchBar("decor_minus");
    keeper.TouchBar("decor_minus");
    keeper.TouchBar("decor_flip");
    EXPECT_EQ(plant.lUserScaleDiff, -2);
    EXPECT_EQ(plant.fFlipU, -1);
    keeper.Picture("3_bar");
}

void StorePlaceAndSellIt(Keeper& keeper) {
    GameScreen& game = keeper.game;
    ASSERT_NO_FATAL_FAILURE(keeper.Select(*game->DecorList[0]));
    const int coins = game.geo.lCoinsNum, points = game.geo.lAquariumSP;
    keeper.TouchBar("decor_store");
    EXPECT_TRUE(game->DecorList.empty());
    EXPECT_LT(game.geo.lAquariumSP, points);
    keeper.BuyFirst(Plants, "4_stored");
    ASSERT_EQ(game->DecorList.size(), 1u);
    EXPECT_EQ(game.geo.lCoinsNum, coins);
    EXPECT_EQ(game.geo.lAquariumSP, points);

    ASSERT_NO_FATAL_FAILURE(keeper.Select(*game->DecorList[0]));
    keeper.TouchBar("decor_sell");
    ASSERT_TRUE(game->winSell);
    keeper.Picture("5_sell");
    game.Run(5);  // thinking it over
    ASSERT_NO_FATAL_FAILURE(keeper.TapTwice("sell_selected"));
    EXPECT_FALSE(game->winSell);
    EXPECT_TRUE(game->DecorList.empty());
    EXPECT_EQ(game.geo.lCoinsNum, coins + 75);
}

// A second fish goes into the store and comes back full, then it is sold for half its price.
void StoreAndSellAFish(Keeper& keeper) {
    GameScreen& game = keeper.game;
    game.geo.lCoinsNum += 1000;
    keeper.BuyFirst(Fish);
    ASSERT_EQ(game->FishList.size(), 2u);
    const int coins = game.geo.lCoinsNum;
    ASSERT_NO_FATAL_FAILURE(keeper.SelectAFish());
    keeper.Picture("12_fish_bar");
    keeper.TouchBar("fish_store");
    ASSERT_EQ(game->FishList.size(), 1u);
    keeper.BuyFirst(Fish);
    ASSERT_EQ(game->FishList.size(), 2u);
    EXPECT_EQ(game.geo.lCoinsNum, coins);
    EXPECT_TRUE(game->FishList.back()->IsFull());
    ASSERT_NO_FATAL_FAILURE(keeper.SelectAFish());
    keeper.TouchBar("fish_sell");
    keeper.TouchBar("sell_selected");
    EXPECT_EQ(game->FishList.size(), 1u);
    EXPECT_EQ(game.geo.lCoinsNum, coins + 125);
}

// Someone who has come far and can pay for the dearest fish, which stands at the end of the strip
void EarnTwoStars(Keeper& keeper) {
    GameScreen& game = keeper.game;
    keeper.Touch("aquariums");
    ASSERT_TRUE(game->winAquariums);
    game.Click(*game->winAquariums->IconsList[1]);
    EXPECT_TRUE(game->winAquariums->winWarning);
    EXPECT_EQ(game.geo.lCurrentAquariumID, 0);
    keeper.Picture("6_map_locked");
    keeper.TouchBar("close_aquariums");

    game->SetLevel(5000);
    game.geo.lCoinsNum = 100000;
    ASSERT_NO_FATAL_FAILURE(keeper.OpenShop(Fish));
    for (int i = 0; i < 20; ++i) game.Drag({1500, 500}, {300, 500});
    keeper.Picture("7_end_of_strip");
    const auto& tiles = game->winShop->IconsList;
    game.Drag({1400, kScrollBarY}, {200, kScrollBarY});
    EXPECT_EQ(game->winShop->scroll.Offset(), 0);
    game.Click(*game->winShop->winNextButton);
    game.Run(0.1);
    game.Click(keeper.FirstTile());
    EXPECT_FALSE(game->winShopBuy) << "the touch has only stopped the page that turned";
    game.Drag({400, kScrollBarY}, {1700, kScrollBarY});
    const auto last = std::ranges::max_element(tiles, {}, [](const auto& tile) { return tile->lSlotIndex; });
    const auto isFish = [](const ItemDesc& item) { return item.Text("type") == "fish"; };
    EXPECT_EQ((*last)->lSlotIndex + 1, std::ranges::count_if(game->DBList, isFish));
    const int price = (*last)->Desc->Int("price");
    ASSERT_NO_FATAL_FAILURE(keeper.OpenBuy(**last));
    keeper.Buy();
    EXPECT_EQ(game.geo.lCoinsNum, 100000 - keeper.Price(price));
    EXPECT_GE(game->GetAquariumLevel(0), 2);
    EXPECT_GE(game.geo.lUnlockedAquariumIndex, 1);
}

// Too few coins, or no room: a message, and nothing is taken.
void BeRefused(Keeper& keeper) {
    GameScreen& game = keeper.game;
    if (!keeper.bServer) return;
    const std::string layout = keeper.Layout();
    const int coins = game.geo.lCoinsNum;
    const int most_fish = game->lAquariumFishesMax, most_decor = game->lAquariumDecorMax;
    const struct {
        const char* picture;
        Tab tab;
        int coins, most_fish, most_decor;
    } kCases[] = {
        {"10_no_coins", Fish, 249, most_fish, most_decor},
        {"11_no_room", Fish, coins, int(game->FishList.size()), most_decor},
        {"11_no_ground", Plants, coins, most_fish, int(game->DecorList.size())},
    };
    for (const auto& refused : kCases) {
        game.geo.lCoinsNum = refused.coins;
        game->lAquariumFishesMax = refused.most_fish;
        game->lAquariumDecorMax = refused.most_decor;
        keeper.BuyFirst(refused.tab);
        EXPECT_EQ(game.geo.lCoinsNum, refused.coins) << refused.picture;
        EXPECT_EQ(keeper.Layout(), layout) << refused.picture;
        keeper.Picture(refused.picture);
        keeper.TouchBar("close_message_box");
        EXPECT_FALSE(game->winMessage);
    }
    game->lAquariumFishesMax = most_fish;
    game->lAquariumDecorMax = most_decor;
}

void FurnishTheSecondTank(Keeper& keeper) {
    GameScreen& game = keeper.game;
    const std::string first = keeper.Layout();
    keeper.Touch("aquariums");
    game.Click(*game->winAquariums->IconsList[1]);
    keeper.Picture("8_map_open");
    keeper.TouchBar("close_aquariums");
    EXPECT_EQ(game.geo.lCurrentAquariumID, 1);
    EXPECT_TRUE(game->FishList.empty());
    keeper.BuyFirst(Corals);
    keeper.BuyFirst(Fish);
    keeper.Picture("9_second_tank");
    EXPECT_EQ(game->DecorList.size(), 1u);
    const std::string second = keeper.Layout();

    for (const int tank : {0, 1}) {
        keeper.Touch("aquariums");
        game.Click(*game->winAquariums->IconsList[tank]);
        keeper.TouchBar("close_aquariums");
        EXPECT_EQ(keeper.Layout(), tank == 0 ? first : second);
    }
}

void Walk(Keeper& keeper) {
    ASSERT_TRUE(keeper.game.IsReady());
    for (const auto part : {BuyAndFeedTheFirstFish, MoveAPlantAround, StorePlaceAndSellIt, StoreAndSellAFish,
                            EarnTwoStars, BeRefused, FurnishTheSecondTank})
        ASSERT_NO_FATAL_FAILURE(part(keeper));
}

}  // namespace

TEST(ShopWalk, FromTheFirstFishToTheSecondTankAndTheNextDay) {
    std::map<std::string, Bytes> saved;
    std::string layout;
    int coins = 0;
    {
        Keeper keeper(kNetStore);
        ASSERT_NO_FATAL_FAILURE(Walk(keeper));
        layout = keeper.Layout();
        coins = keeper.game.geo.lCoinsNum;
        keeper.game.entry.OnQuit();
        saved = keeper.game.machine.storage.files;
    }
    Keeper keeper(kNetStore, std::move(saved));
    EXPECT_EQ(keeper.game.geo.lCurrentAquariumID, 1);
    EXPECT_EQ(keeper.game.geo.lCoinsNum, coins);
    EXPECT_EQ(keeper.Layout(), layout);
}

TEST(ShopWalk, WithoutAServerClientAllIsFree) {
    Keeper keeper(kNetDevelopment);
    Walk(keeper);
}
