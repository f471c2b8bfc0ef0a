// The development build has no server client, so its windows sell by themselves.
#include <gtest/gtest.h>

#include "aquarium/AquaFish.h"
#include "aquarium/WinM3ShopBuy.h"
#include "engine/Prices.h"
#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"
#include "screens/WinM3BuyBonus.h"
#include "screens/WinM3BuyButton.h"
#include "screens/WinM3BuyLives.h"
#include "screens/WinM3NoTurns.h"
#include "ui/WinButton.h"

TEST(DevelopmentBuild, SellsLivesTurnsToolsAndFish) {
    GameScreen game(1920, 1080, nullptr, kNetDevelopment);
    ASSERT_TRUE(game.IsReady());
    ASSERT_FALSE(game->DataServer);
    const auto click = [&](const WinG& win) {
        game.Run(0.5);  // the window has come to its place
        game.Click(win);
    };
    int gems = game.geo.lPremNum = 100;
    // Gives the gems spent since the last call and remembers the new amount. With 100 before and
    // 88 now, exchange returns 100 and the result is 12. Every purchase has to be asked about in
    // turn, or its price is added to the next one; the fish isn't, so a price in gems would show
    // with the tool.
    const auto paid = [&] { return std::exchange(gems, game.geo.lPremNum) - game.geo.lPremNum; };

    game.geo.lLivesNum = 0;
    game->OpenBuyLives(true);
    click(*game->winBuyLives->winOk);
    EXPECT_EQ(game.geo.lLivesNum, game.geo.lMaxLives);
    EXPECT_EQ(paid(), game.geo.lRefillLivesPrice);
    EXPECT_FALSE(game->winBuyLives);

    const size_t fish = game->FishList.size();
    const std::string id = game.AnyItem("fish");
    game->OpenShopBuy(true, id);
    click(*game->winShopBuy->winBuyButton);
    // Has to stop the test on failure, as the next line looks at the last fish.
    ASSERT_EQ(game->FishList.size(), fish + 1);
    EXPECT_EQ(game->FishList.back()->GetItemID(), id);
    EXPECT_FALSE(game->winShopBuy);

    game.OpenLevel(8);
    // Starts from zero, so that the number afterwards is exactly the amount sold.
    game.geo.BonusNum[M3_BONUS_1] = 0;
    game->OpenBuyBonus(true, M3_BONUS_1);
    click(*game->winBuyBonus->winOk);
    EXPECT_EQ(game.geo.BonusNum[M3_BONUS_1], kBoosters[M3_BONUS_1].amount);
    EXPECT_EQ(paid(), game.geo.BonusPrice[M3_BONUS_1]);
    EXPECT_FALSE(game->winBuyBonus);

    M3Board& board = game->winmap->board;
    // Puts the board into the state of a lost level. Buying turns has to undo both, or the level
    // couldn't go on.
    board.lTurnsNum = 0;
    board.bLevelComplete = true;
    game->OpenNoTurns(true);
    click(*game->winNoTurns->winOk);
    EXPECT_EQ(board.lTurnsNum, kTurns.amount);
    EXPECT_FALSE(board.bLevelComplete);
    EXPECT_EQ(paid(), game.geo.lAddTurnsPrice);
    EXPECT_FALSE(game->winNoTurns);
}
