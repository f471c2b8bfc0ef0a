// The news, and the presents of a holiday.
#include <gtest/gtest.h>

#include "engine/Prices.h"
#include "screens/GameScreen.h"
#include "social/WinM3DailyGift2.h"
#include "social/WinM3Event.h"
#include "social/WinM3News.h"

TEST(News, TheSocialButtonShowsThem) {
    GameScreen game;
    ASSERT_TRUE(game.IsReady());
    // The profile is open first, so the click has to replace it with the news.
    game->OpenPlayerProfile(true);
    game.Click(*game->winSocialButton);
    ASSERT_TRUE(game->winNews);
    EXPECT_FALSE(game->winPlayerProfile);
    game.Run(0.5);
    game.Click(*game->winSocialButton);
    EXPECT_FALSE(game->winNews);
    game.Run(0.5);
    game.Click(*game->winSocialButton);
    game.Click(*game->winNews->winCloseButton);
    EXPECT_FALSE(game->winNews);
}

TEST(Event, WaitsForTheDailyGiftAndPaysGems) {
    GameScreen game;
    ASSERT_TRUE(game.IsReady());
    game->OpenEvent(true, 2);
    EXPECT_FALSE(game->winEvent) << "there is no such event";

    game->OpenDailyGift(true);
    // Asked for while the daily gift is open, the event is held back, not dropped: it appears by
    // itself in the frame after the gift closes.
    game->OpenEvent(true, 1);
    game.Run(0.1);
    EXPECT_FALSE(game->winEvent);
    game->OpenDailyGift(false);
    game.Frame();
    ASSERT_TRUE(game->winEvent);

    game.Run(3);
    EXPECT_TRUE(game->winEvent->GiftList[0]->bOpenState);
    // Read just before closing, because the click on the close button is what pays the gems; the
    // window itself is checked 0.1 s later.
    const int gems = game.geo.lPremNum;
    game.Click(*game->winEvent->winCloseButton);
    EXPECT_EQ(game.geo.lPremNum, gems + kNewYearGems);
    game.Run(0.1);
    EXPECT_FALSE(game->winEvent);
}
