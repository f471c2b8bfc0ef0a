// What the windows along a level do, played with clicks in the real game.
#include <gtest/gtest.h>

#include "engine/Prices.h"
#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"
#include "screens/WinM3BuyBonus.h"
#include "screens/WinM3BuyButton.h"
#include "screens/WinM3BuyLives.h"
#include "screens/WinM3ItemPicture.h"
#include "screens/WinM3LevelBonusIcon.h"
#include "screens/WinM3LevelBuyBonus.h"
#include "screens/WinM3LevelResult.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3LineItem.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3NoTurns.h"
#include "screens/WinM3OptionsLang.h"
#include "screens/WinM3OptionsLevelExit.h"
#include "screens/WinM3PlayButton.h"

namespace {

// Each test gets a game of its own, so gems, boosters and lost levels don't carry over. The
// windows are members of the game core that are empty while closed, which is why most checks just
// ask whether one is there.
class Dialogs : public testing::Test {
protected:
    void SetUp() override {
        game = std::make_unique<GameScreen>();
        ASSERT_TRUE(game->IsReady());
    }
    Vuda& GameCore() { return *game->entry.gamecore; }
    // The window must still exist after the 0.4 seconds, since it is passed by reference and
    // clicked only then.
    void Click(const WinG& win) {
        game->Run(0.4);  // the window has come to its place
        game->Click(win);
    }
    std::unique_ptr<GameScreen> game;
};

}  // namespace

TEST_F(Dialogs, BoostersAreChosenBeforeALevel) {
    // Two of M3_BONUS_3, which the first icon stands for, and none of M3_BONUS_4, which the second
    // one stands for.
    game->geo.BonusNum = {0, 0, 2, 0, 0, 0};
    game->geo.bPlayMode = true;
    GameCore().OpenLevelTask(true);
    const auto icons = GameCore().winLevelTask->BonusList;
    Click(*icons[0]->winIcon);
    EXPECT_TRUE(game->geo.BonusAutoUse[M3_BONUS_3]);
    // A second click takes the choice back.
    Click(*icons[0]->winIcon);
    EXPECT_FALSE(game->geo.BonusAutoUse[M3_BONUS_3]);

    Click(*icons[1]->winIcon);  // none owned: an offer takes the banner's place
    EXPECT_FALSE(GameCore().winLevelTask);
    ASSERT_TRUE(GameCore().winLevelBuyBonus);
    const auto [price, amount] = kBoosters[M3_BONUS_4];
    // One gem more than needed: the 1 left over shows that exactly the price was taken.
    game->geo.lPremNum = price + 1;
    Click(*GameCore().winLevelBuyBonus->winBuy);
    EXPECT_EQ(game->geo.lPremNum, 1);
    EXPECT_EQ(game->geo.BonusNum[M3_BONUS_4], amount);
    EXPECT_FALSE(GameCore().winLevelBuyBonus);
    ASSERT_TRUE(GameCore().winLevelTask);
    // Read afresh from the game core, because the banner was closed for the offer and has been
    // opened again since.
    EXPECT_EQ(GameCore().winLevelTask->BonusList[1]->winNumBack->winText->sText, std::to_string(amount));

    Click(*GameCore().winLevelTask->winCloseButton);
    EXPECT_FALSE(GameCore().winLevelTask);
    // Closing the banner calls off the play mode that was set at the start.
    EXPECT_FALSE(game->geo.bPlayMode);
}

TEST_F(Dialogs, ALostLevelGoesOnForGems) {
    game->OpenLevel(5);
    M3Board& board = GameCore().winmap->board;
    // The loss is set by hand instead of being played: no turns left and the board at its end.
    board.lTurnsNum = 0;
    board.bLevelComplete = true;
    GameCore().OpenNoTurns(true);
    // One gem too few, so the offer has to stay open for another try.
    game->geo.lPremNum = kTurns.price - 1;
    Click(*GameCore().winNoTurns->winOk);
    EXPECT_TRUE(GameCore().winNoTurns) << "too few gems";
    ASSERT_TRUE(GameCore().winMessage) << "which the player is told";
    Click(*GameCore().winMessage->winOk);
    EXPECT_FALSE(GameCore().winMessage);
    game->geo.lPremNum = kTurns.price + 1;
    Click(*GameCore().winNoTurns->winOk);
    EXPECT_FALSE(GameCore().winNoTurns);
    EXPECT_EQ(game->geo.lPremNum, 1);
    EXPECT_EQ(board.lTurnsNum, kTurns.amount);
    // The board has to leave its finished state, or the bought turns could not be played.
    EXPECT_FALSE(board.bLevelComplete);
    EXPECT_TRUE(game->geo.bPlayMode);

    board.bLevelComplete = true;
    GameCore().OpenNoTurns(true);
    // Closing the window instead of paying gives the level up: the map goes, and the loss is
    // counted in lLooseRow.
    Click(*GameCore().winNoTurns->winCloseButton);
    EXPECT_FALSE(GameCore().winmap);
    EXPECT_FALSE(game->geo.bPlayMode);
    EXPECT_EQ(game->geo.lLooseRow, 1);
}

// The level goes on behind the question, and may be over before the answer.
TEST_F(Dialogs, AWonLevelCanNotBeQuit) {
    game->OpenLevel(5);
    GameCore().OpenOptionsLevelExit(true);
    // Set while the question is already open, so the answer has to look at the board again.
    GameCore().winmap->board.bLevelComplete = true;
    Click(*GameCore().winOptionsLevelExit->winGSButton);
    EXPECT_FALSE(GameCore().winOptionsLevelExit);
    EXPECT_TRUE(GameCore().winmap);
    // The level was won, so quitting must neither close it nor count as a loss.
    EXPECT_EQ(game->geo.lLooseRow, 0);

    // The same click with the level unfinished, to show that only the win stopped it.
    GameCore().winmap->board.bLevelComplete = false;
    GameCore().OpenOptionsLevelExit(true);
    Click(*GameCore().winOptionsLevelExit->winGSButton);
    EXPECT_FALSE(GameCore().winmap);
    EXPECT_EQ(game->geo.lLooseRow, 1);
}

TEST_F(Dialogs, OnlyEffectsLeavePicturesBehind) {
    // Lets the pictures of the start arrive first, or they would count as left behind.
    game->Run(1);
    // A copy, since the list itself changes as windows come and go.
    const auto before = game->geo.TexturesList;
    GameCore().OpenLevelTask(true);
    game->Run(1);
    GameCore().OpenLevelTask(false);
    game->OpenLevel(12);
    game->Run(1);
    GameCore().OpenLevelResult(true);
    game->Run(1);
    game->CloseLevel();
    for (const auto& [name, texture] : game->geo.TexturesList) {
        const bool bEffect = game->geo.KeptTextures.contains(texture->shared_from_this());
        const bool bStill = texture->bOptimizeForRenderToTexture;  // of the tank, behind the board
        // A picture may remain for one of three reasons: it was there before, it is kept as an
        // effect, or it is the still of the tank.
        EXPECT_TRUE(before.contains(name) || bEffect || bStill) << name;
    }
}

TEST_F(Dialogs, TheResultOpensAlsoWithoutThePictureOfTheNewItem) {
    ItemDesc item;
    item.Set("cclass", "fish");
    item.Set("id", "990001");
    // There is no such picture, so loading it has to fail.
    item.Set("icon", "fishes/nowhere.png");
    GameCore().DBList.push_back(item);
    game->geo.lLevelBonus = 1000, game->geo.lMovesBonus = 25, game->geo.lStarsBonus = 60;
    GameCore().OpenLevelResult(true);
    const auto result = GameCore().winLevelResult;
    result->SetNewShopItem("990001");
    // 1000, 25 and 60 added up, with a comma for the thousands.
    EXPECT_EQ(result->winTotalBonus->winCoinsNum->sText, "1,085");
    // Holds back what the workers have done, so that the game knows neither of success nor of
    // failure yet.
    game->machine.workers.held = true;
    game->Run(0.5);
    EXPECT_EQ(result->fBackAlpha, 0) << "its picture is still on the way";
    game->machine.workers.held = false;
    game->Run(5);
    // The failure has been delivered, and it must let the window fade in just as the picture would
    // have done.
    EXPECT_EQ(result->fBackAlpha, 1);
    Click(*result->winOk);
    EXPECT_FALSE(GameCore().winLevelResult);
}

TEST_F(Dialogs, LivesAreSoldOnlyToAPlayerWithoutOne) {
    game->geo.lLivesNum = 0;
    game->geo.lPremNum = kLives.price + 1;
    // 30 minutes are 1800 seconds, and 5 are left. The check looks at the end only, because words
    // stand before the time.
    game->geo.lRefillTimeSeconds = 1805;
    GameCore().OpenBuyLives(true);
    EXPECT_TRUE(GameCore().winBuyLives->winTimerText->sText.ends_with(" 30:05"));
    // The window is open and still offers lives, so the click has to look at the number again and
    // take nothing.
    game->geo.lLivesNum = 1;  // came back meanwhile
    Click(*GameCore().winBuyLives->winOk);
    EXPECT_EQ(game->geo.lPremNum, kLives.price + 1);
    // The refused click left the window open, so it can be used once more.
    game->geo.lLivesNum = 0;
    Click(*GameCore().winBuyLives->winOk);
    EXPECT_EQ(game->geo.lPremNum, 1);
    EXPECT_EQ(game->geo.lLivesNum, kLives.amount);
    EXPECT_FALSE(GameCore().winBuyLives);
}

TEST_F(Dialogs, ToolsAreSoldInALevel) {
    const auto [price, amount] = kBoosters[M3_BONUS_6];
    // The tool is sold during a level, so one is opened before the offer.
    game->OpenLevel(8);
    game->geo.BonusNum[M3_BONUS_6] = 0;
    game->geo.lPremNum = price - 1;
    GameCore().OpenBuyBonus(true, M3_BONUS_6);
    Click(*GameCore().winBuyBonus->winOk);
    EXPECT_EQ(game->geo.BonusNum[M3_BONUS_6], 0);
    ASSERT_TRUE(GameCore().winMessage);
    // The player has to put the message away before the offer gets the next click.
    Click(*GameCore().winMessage->winOk);
    game->geo.lPremNum = price + 1;
    Click(*GameCore().winBuyBonus->winOk);
    EXPECT_EQ(game->geo.lPremNum, 1);
    EXPECT_EQ(game->geo.BonusNum[M3_BONUS_6], amount);
    EXPECT_FALSE(GameCore().winBuyBonus);
}

// The dialog may be gone when the texts arrive.
TEST_F(Dialogs, ALanguageArrivesAfterItsDialogHasClosed) {
    GameCore().OpenOptionsLang(true);
    const auto german = GameCore().winOptionsLang->ButtonsList[1];
    game->Run(0.1);
    // The texts can't arrive before this is let go, which gives the dialog time to close in
    // between.
    game->machine.workers.held = true;
    // Goes straight to the game, without the 0.4 seconds that the fixture's Click would run first.
    game->Click(*german);
    GameCore().OpenOptionsLang(false);
    game->machine.workers.held = false;
    game->Run(0.1);
    EXPECT_EQ(game->geo.sLanguageID, "de");
    // The new texts are in use and not just the new id, so what was delivered didn't depend on the
    // dialog.
    EXPECT_EQ(GameCore().GetString("sid_continue"), "Weiter");
}

TEST_F(Dialogs, TheMessageBoxFitsItsTextAndStaysOnTheScreen) {
    GameCore().MessageBox("Short", "close_message_box");
    // Later calls change this same box instead of making another, so the pointer is good to the
    // end.
    const auto box = GameCore().winMessage;
    EXPECT_EQ(box->lWidth, 800);
    EXPECT_EQ(box->lHeight, 332);
    GameCore().MessageBox("Short");
    // Without a second argument there is no button, and the 32 units for it fall away from the
    // 332.
    EXPECT_EQ(box->lHeight, 300);
    EXPECT_FALSE(box->winOk);
    std::string text;
    for (int i = 0; i < 60; ++i) text += "words ";
    GameCore().MessageBox(text, "close_message_box");
    // 360 characters are more than the least height of 300 can hold, so the box now follows its
    // text: 128 for the space around it and 32 for the button.
    EXPECT_EQ(box->lHeight, box->winTextBlock->lHeight + 128 + 32);

    // The code changes what stands beside the box, so each one has to keep the box and its icon on
    // a screen of 1920 by 1080.
    for (int code = 0; code <= 8; ++code) {
        GameCore().MessageBox("Short", "close_message_box", code);
        EXPECT_GE(box->screen_pos.x, 0) << code;
        // For codes 4 to 6 the icon's whole width must be on the screen; for the others only where
        // it starts is checked.
        EXPECT_LE(box->winIcon->screen_pos.x + (code >= 4 && code <= 6 ? box->winIcon->lWidth : 0), 1920)
            << code;
        EXPECT_GE(box->winIcon->screen_pos.y, 0) << code;
        EXPECT_LE(box->screen_pos.y + box->lHeight, 1080) << code;
    }
    Click(*box->winOk);
    EXPECT_FALSE(GameCore().winMessage);
}
