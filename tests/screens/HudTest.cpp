// The display of the main screen, in the running game: counters, lives, play button and options.
#include <gtest/gtest.h>

#include "screens/GameScreen.h"
#include "screens/WinM3Coins.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3Lives.h"
#include "screens/WinM3Options.h"
#include "screens/WinM3PlayButton.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

namespace {

class HudTest : public SharedGameTest<> {
protected:
    void SetUp() override {
        SharedGameTest::SetUp();
        (*game)->SetTutorialState();
        (*game)->ResetIdleTime();
        game->Run(0.5);  // the display slides back
    }
    const WinButton& Button(const std::string& command) {
        for (const auto& button : (*game)->winEdit->ButtonsList)
            if (button->sCommand == command) return *button;
        throw std::out_of_range(command);
    }
};

}  // namespace

TEST_F(HudTest, ASlowStartDoesntHideIt) {
    (*game)->OpenLoader(true);
    game->Run(6);
    (*game)->OpenLoader(false);
    game->Frame();
    EXPECT_GE((*game)->winLives->x, 0);
    game->Run(6);
    EXPECT_LT((*game)->winLives->x, 0);
}

TEST_F(HudTest, AWindowHidesItWhateverHappensInTheTank) {
    (*game)->OpenDailyGift(true);
    game->Run(1);
    (*game)->NewFx("glass_knock", 960, 540, 1);
    game->Run(0.1);
    EXPECT_LT((*game)->winLives->x + (*game)->winLives->lWidth, 0);
    (*game)->OpenDailyGift(false);
}

TEST_F(HudTest, ALostGpuContextMovesNothing) {
    const auto places = [&](const WinG& play) {
        const Vuda& core = *game->entry.gamecore;
        return std::vector{play.screen_pos.x, play.screen_pos.y, core.winLives->screen_pos.x,
                           core.winCoins->screen_pos.y, core.winPlay->screen_pos.x};
    };
    (*game)->SetLevel(12);
    (*game)->OpenLevelTask(true);  // it hides the display
    game->Run(1);
    const WinG& play = *(*game)->winLevelTask->winPlay;
    const auto before = places(play);
    EXPECT_LT((*game)->winLives->x, 0);
    game->machine.stage.LoseGpu();
    game->Run(0.2);
    EXPECT_EQ(places(play), before);
    (*game)->OpenLevelTask(false);
}

TEST_F(HudTest, CountersGrowToTheLeftWithTheirNumbers) {
    const WinM3Coins& coins = *(*game)->winCoins;
    int width = 0;
    for (const auto& [count, text] : {std::pair(999, "999"), {1500, "1,500"}, {1234567, "1,234,567"}}) {
        game->geo.lCoinsNum = count;
        (*game)->Update();
        EXPECT_EQ(coins.winVal->sText, text);
        EXPECT_GT(coins.lWidth, width);
        EXPECT_EQ(coins.x + coins.lWidth, 1920 - 16);
        EXPECT_LT(coins.winVal->x + coins.winVal->lWidth, coins.lWidth);
        width = coins.lWidth;
    }
}

TEST_F(HudTest, TheHeartShowsLivesTimeAndAWayToBuy) {
    const struct {
        int lives, refill, unlimited;
        const char *number, *time;  // "": not there
        bool bAdd;
    } cases[] = {
        {2, 65, 0, "2", "1:05", false},
        {0, 600, 0, "0", "10:00", true},
        {0, 600, 5400, "", "90:00", false},
        {5, 1800, 0, "5", "", false},
    };
    const WinM3Lives& heart = *(*game)->winLives;
    for (const auto& row : cases) {
        game->geo.lLivesNum = row.lives;
        game->geo.lRefillTimeSeconds = row.refill;
        game->geo.lUnlimLivesTimeSeconds = row.unlimited;
        (*game)->Update();
        EXPECT_EQ(heart.winVal ? heart.winVal->sText : "", row.number);
        EXPECT_EQ(heart.winTimer ? heart.winTimer->winText->sText : "", row.time);
        EXPECT_EQ(heart.winAddButton != nullptr, row.bAdd) << row.time;
        EXPECT_EQ(heart.bUnlimLivesImage, row.unlimited > 0);
    }
}

TEST_F(HudTest, UnlimitedLivesEndWithTheirLastSecond) {
    game->geo.lLivesNum = 0;
    game->geo.lUnlimLivesTimeSeconds = 1;
    (*game)->Update();
    game->geo.lUnlimLivesTimeSeconds = 0;
    (*game)->winLives->UpdateTimer();
    EXPECT_TRUE((*game)->winLives->winVal);
    EXPECT_TRUE((*game)->winLives->winAddButton);
}

TEST_F(HudTest, ThePlayButtonStopsAtTheLastLevel) {
    const WinText& number = *(*game)->winPlay->winVal;
    const int last = game->geo.lMaxGameLevel;
    for (const auto& [level, shown, color] : {std::tuple(last, last, 0xF9FFFDu),
                                              {last + 1, last + 1, 0xFFEF3Eu},
                                              {last + 7, last + 1, 0xFFEF3Eu}}) {
        (*game)->SetLevel(level);
        EXPECT_EQ(number.sText, std::to_string(shown));
        EXPECT_EQ(number.dwColor, color);
    }
}

TEST_F(HudTest, OptionsOpenAGridOfSwitches) {
    WinM3Options& options = *(*game)->winEdit;
    game->Click(options);
    EXPECT_TRUE(options.bShowButtons);

    game->geo.MusicOn(true);
    game->Click(Button("toggle_music"));
    EXPECT_FALSE(game->geo.bMusic);
    EXPECT_TRUE(game->geo.bSound);
    EXPECT_EQ(Button("toggle_music").WinTexture->sFilename, "interface/button_music_off.png");
    game->Click(Button("toggle_sound"));
    EXPECT_FALSE(game->geo.bSound || game->geo.bMusic);
    game->Click(Button("toggle_music"));
    game->Click(Button("toggle_sound"));
    EXPECT_TRUE(game->geo.bSound && game->geo.bMusic);

    game->Click(Button("open_options_lang"));
    EXPECT_TRUE((*game)->winOptionsLang);
    (*game)->OpenOptionsLang(false);
    EXPECT_TRUE(options.bShowButtons);
    (*game)->bTutorial = true;
    game->Click(options);
    EXPECT_TRUE(options.bShowButtons);
    (*game)->SetTutorialState();
    game->Click(options);
    EXPECT_FALSE(options.bShowButtons);
}
