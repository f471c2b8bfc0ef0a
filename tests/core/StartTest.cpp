// The game from its start to the main screen and back to sleep, on the real data folder.
#include <gtest/gtest.h>

#include <set>

#include "aquarium/AquaBack.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/WinM3AquariumSP.h"
#include "aquarium/WinM3StarIcon.h"
#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"
#include "screens/WinM3BuyButton.h"
#include "screens/WinM3BuyLives.h"
#include "screens/WinM3LastLevel.h"
#include "screens/WinM3Loader.h"
#include "screens/WinM3Message.h"
#include "screens/WinM3NoTurns.h"
#include "screens/WinM3OptionsLevelExit.h"
#include "screens/WinM3PlayButton.h"
#include "ui/WinButton.h"

class Start : public GameTest {};

// Starts the game on a machine that the test has prepared.
struct BadStart {
    explicit BadStart(std::function<void(TestPlatform&)> prepare) {
        machine.transport.folder = GameScreen::DataFolder();
        prepare(machine);
        entry = std::make_unique<Morvane>(machine);
        for (int i = 0; i < 1500 && !(entry->gamecore && entry->gamecore->bLoaderCompleted); i++) Frame();
    }
    void Frame() {
        machine.Frame(*entry);
        entry->onFrameEnter();
    }
    TestPlatform machine;
    std::unique_ptr<Morvane> entry;
};

TEST_F(Start, MissingFilesNeverFreezeTheGame) {
    for (const char* missing : {"languages/dict_en.xml", "interface/coin.png", "caustic/caustic3.jpg",
                                "interface/font.sdf", "interface/loader_back.jpg", "backs/reef_1.jpg"}) {
        BadStart start([&](TestPlatform& machine) { machine.transport.failing = {missing}; });
        ASSERT_TRUE(start.entry->gamecore) << missing;
        EXPECT_TRUE(start.entry->gamecore->bLoaderCompleted) << missing;
        const uint32_t& shown = start.entry->gamecore->AquaBackground->dwCausticProcessFrame;
        const uint32_t before = shown;
        start.Frame();
        EXPECT_EQ(shown, before + 1) << "a black tank without " << missing;
    }
}

TEST_F(Start, WithoutAnItemDatabaseThePlayerIsTold) {
    for (const Bytes& content : {Bytes(), Bytes{'<', 'x'}}) {
        BadStart start([&](TestPlatform& machine) {
            machine.transport.files["db/k7db.xml"] = content;
            if (content.empty()) machine.transport.failing = {"db/k7db.xml"};
        });
        EXPECT_FALSE(start.entry->gamecore->bLoaderCompleted);
        ASSERT_TRUE(start.entry->gamecore->winMessage);
        EXPECT_EQ(start.entry->ui->List.back(), start.entry->gamecore->winMessage)
            << "above the loading screen";
        start.entry->OnQuit();
        EXPECT_FALSE(start.machine.storage.files.contains("coralvina_mobile.dat"));
    }
}

TEST_F(Start, WithoutTheBoardsPicturesThePlayerIsToldAboveTheLoadingScreen) {
    BadStart start([](TestPlatform& machine) {
        machine.stage.language = "de";
        machine.transport.failing = {"interface/tiles35_s.png"};
    });
    const Vuda& game = *start.entry->gamecore;
    ASSERT_TRUE(game.winMessage);
    EXPECT_TRUE(game.winMessage->winTextBlock->sText.starts_with("Die Spieldaten"))
        << "in the player's language";
    EXPECT_TRUE(game.winLoader);
    EXPECT_EQ(start.entry->ui->List.back(), game.winMessage);
}

TEST_F(Start, ADamagedSaveIsKeptAndThePlayerIsTold) {
    BadStart start([](TestPlatform& machine) { machine.storage.files["coralvina_mobile.dat"] = {1, 2, 3}; });
    ASSERT_TRUE(start.entry->gamecore->winMessage);
    EXPECT_EQ(start.entry->gamecore->winMessage->winTextBlock->sText,
              start.entry->gamecore->GetString("sid_save_damaged"));
    const auto kept = start.machine.storage.files.upper_bound("coralvina_mobile.dat");
    EXPECT_TRUE(kept->first.starts_with("coralvina_mobile.dat.bad")) << kept->first;
    EXPECT_EQ(kept->second, Bytes({1, 2, 3}));
}

TEST_F(Start, OtherMessagesWaitBehindTheLoadingScreen) {
    TestPlatform machine;
    machine.transport.folder = GameScreen::DataFolder();
    Morvane entry(machine);
    while (!entry.gamecore || !entry.gamecore->winLoader) {
        machine.Frame(entry);
        entry.onFrameEnter();
    }
    for (const char* text : {"The first", "A renewed one"}) {
        entry.gamecore->MessageBox(text, "close_message_box");
        EXPECT_EQ(entry.ui->List.back(), entry.gamecore->winLoader) << text;
    }
}

// No message is left where nobody can reach it.
TEST_F(Start, MessagesComeAndGoWithWhatTheyAreAbout) {
    GameScreen game;
    game.geo.lPremNum = 0;
    game.geo.lLivesNum = 0;
    game->MessageBox("An old one", "close_message_box");
    game->OpenBuyLives(true);
    game.Run(0.5);
    game->winBuyLives->OnButtonClick(game->winBuyLives->winOk.get());
    game.Frame();
    ASSERT_TRUE(game->winMessage);
    game.Click(*game->winMessage->winOk);
    EXPECT_FALSE(game->winMessage) << "it lay above the dialog";

    game.Click(*game->winBuyLives->winOk);
    ASSERT_TRUE(game->winMessage);
    game->OpenBuyLives(false);
    game.Frame();
    EXPECT_FALSE(game->winMessage) << "its dialog has gone";

    game->MessageBox("About the stars", "close_message_box");
    game.OpenLevel(12);
    EXPECT_FALSE(game->winMessage) << "it would stick out behind the board";
}

TEST_F(Start, AFullDiskIsNoReasonToLoseAnything) {
    GameScreen game;
    game.machine.storage.full = true;
    game->DataServer->SetSystemParamI("leaderboard_info", 7);
    game.Run(3);
    EXPECT_TRUE(game->winMessage);
    game.machine.storage.full = false;
    game.entry.OnQuit();
    GameScreen next(1920, 1080, nullptr, kNetStore, game.machine.storage.files);
    EXPECT_EQ(next->DataServer->GetSystemParamI("leaderboard_info"), 7);
}

TEST_F(Start, TheRichestPlayerStaysRich) {
    GameScreen game;
    game.geo.lCoinsNum = INT32_MAX;
    game->BuyObject(game.AnyItem("fish"), false);
    ASSERT_FALSE(game->FishList.empty());
    game.geo.lCoinsNum = INT32_MAX;
    game->SellFish(*game->FishList.back());
    EXPECT_EQ(game.geo.lCoinsNum, INT32_MAX);
}

TEST_F(Start, ASaveInATankThatDoesNotExistOpensTheFirst) {
    for (const int tank : {-1, 99}) {
        GameScreen game;
        game->DataServer->SetActiveTank(tank);
        game.entry.OnQuit();
        GameScreen next(1920, 1080, nullptr, kNetStore, game.machine.storage.files);
        EXPECT_TRUE(next.IsReady()) << tank;
        EXPECT_EQ(next.geo.lCurrentAquariumID, 0) << tank;
    }
}

TEST_F(Start, AfterALostGpuContextTheSamePicturesAreThere) {
    GameScreen game;
    const auto valid = [&] {
        std::set<std::string> names;
        for (const auto& [name, texture] : game.geo.TexturesList)
            if (texture->bValid) names.insert(name);
        return names;
    };
    game.Run(1);
    const auto before = valid();
    game.machine.stage.LoseGpu();
    game.Frame();
    EXPECT_TRUE(game.geo.bTextureRestoreMode);
    for (int i = 0; i < 1000 && game.geo.bTextureRestoreMode; i++) game.Frame();
    EXPECT_EQ(valid(), before);
}

TEST_F(Start, NothingIsLostWhenTheGameQuits) {
    TestStorage kept;
    {
        GameScreen game;
        game->DataServer->SetOptions(1, 1);
        game->DataServer->BuyLives();  // changes gems, perhaps
        game->DataServer->SetSystemParamI("leaderboard_info", 1);
        game.entry.OnQuit();
        kept.files = game.machine.storage.files;
    }
    BadStart again([&](TestPlatform& machine) { machine.storage.files = kept.files; });
    EXPECT_FALSE(again.entry->geo->bSound);
    EXPECT_EQ(again.entry->gamecore->DataServer->GetSystemParamI("leaderboard_info"), 1);
}

TEST_F(Start, TimeAsleepCountsForLivesAndNotForFrames) {
    GameScreen game;
    game.geo.bPlayMode = true;
    game->DataServer->PlayRequest();
    game->OpenMainInterface(true);
    ASSERT_EQ(game.geo.lLivesNum, 4);
    game.entry.OnDeactivate();
    game.Run(1);
    game.machine.clock.Advance(3 * 3600 * 1000);
    game.entry.OnActivate();
    EXPECT_EQ(game.geo.lLivesNum, 5);
    EXPECT_EQ(game.geo.fDeltaTime, 0);
}

TEST_F(Start, NoMusicBeginsWhileTheGameSleeps) {
    GameScreen game;
    game.geo.StopMusic();
    game.geo.PlayMusic("sound/music_calm_1.mp3");
    game.entry.OnDeactivate();
    game.Run(1);
    EXPECT_FALSE(game.geo.IsMusicPlay());
    game.entry.OnActivate();
    game.Run(1);
    EXPECT_TRUE(game.geo.IsMusicPlay());
}

TEST_F(Start, TheWindowGetsItsKeysWhileThePlayerTypes) {
    GameScreen game;
    game.geo.OpenSoftKeyboard(true, game.geo.ui.get());
    game.entry.OnKey(StageKey::FullScreen);
    EXPECT_TRUE(game.machine.stage.fullScreen);
    EXPECT_TRUE(game.geo.IsSoftKeyboardOpen());
}

TEST_F(Start, TheWayIntoALevelThatIsBarred) {
    GameScreen game;
    const struct {
        const char* what;
        int level, lives;
        bool buyLives, lastLevel, message;
    } cases[] = {
        {"no lives", 5, 0, true, false, false},
        {"past the last level", 5201, 5, false, true, false},
        {"no record", 5200, 5, false, false, true},
    };
    game->DBLevelsList.pop_back();  // the last level, whichever it is
    while (ItemDesc* record = game->GetLevelDesc("5200")) record->Set("id", "none");
    for (const auto& c : cases) {
        game->SetLevel(c.level);
        game.geo.lLivesNum = c.lives;
        game->OnButtonClick(game->winPlay.get());
        EXPECT_EQ(bool(game->winBuyLives), c.buyLives) << c.what;
        EXPECT_EQ(bool(game->winLastLevel), c.lastLevel) << c.what;
        EXPECT_EQ(bool(game->winMessage), c.message) << c.what;
        EXPECT_FALSE(game->winmap) << c.what;
        EXPECT_FALSE(game.geo.bPlayMode) << c.what;
        EXPECT_TRUE(game->winPlay->bVisible) << c.what;
        game->OpenBuyLives(false);
        game->OpenLastLevel(false);
        game->MessageBox();
    }
}

// The button slides away while the goals come in.
TEST_F(Start, ADoubleClickOnPlayOpensTheGoalsOnce) {
    GameScreen game;
    game->SetLevel(12);
    const double x = game->winPlay->screen_pos.x + 150, y = game->winPlay->screen_pos.y + 90;
    game.Click(x, y);
    game.Run(0.1);
    game.Click(x, y);
    game.Run(1);
    EXPECT_TRUE(game->winLevelTask);
    EXPECT_TRUE(game.geo.bPlayMode);
    game->OnButtonClick(game->winPlay.get());
    EXPECT_FALSE(game->winLevelTask);
    EXPECT_FALSE(game.geo.bPlayMode);
}

TEST_F(Start, TheDailyGiftWaitsForAGoodMoment) {
    GameScreen game;
    game->bShowDailyGiftOnLoaded = true;
    game.Frame();
    EXPECT_TRUE(game->bShowDailyGiftOnLoaded);  // nobody gets gifts on the first level
    game.OpenLevel(2);
    EXPECT_TRUE(game->bShowDailyGiftOnLoaded);
    game.CloseLevel();
    EXPECT_FALSE(game->bShowDailyGiftOnLoaded);
}

TEST_F(Start, AGiftThatNobodyHasSeenWaits) {
    GameScreen game;
    game->OpenDailyGift(true);
    game.entry.OnDeactivate();
    game.entry.OnActivate();
    EXPECT_TRUE(game->winDailyGift);
    game.entry.OnQuit();
    GameScreen later(1920, 1080, nullptr, kNetStore, game.machine.storage.files);
    EXPECT_TRUE(later.geo.bNeedAcceptDailyGift);
    EXPECT_EQ(later.geo.lDailyGiftID, game.geo.lDailyGiftID);
    EXPECT_EQ(later.geo.lPremNum, game.geo.lPremNum);
}

TEST_F(Start, DialogsEndWithTheLevelThatTheyBelongTo) {
    GameScreen game;
    game.OpenLevel(3);
    game->OpenOptionsLevelExit(true);
    game->OpenNoTurns(true);
    EXPECT_FALSE(game->winOptionsLevelExit);
    EXPECT_TRUE(game->winmap->bFreeze);
    game->OpenMainInterface(true);
    EXPECT_FALSE(game->winmap);
    EXPECT_FALSE(game->winNoTurns);
    EXPECT_FALSE(game.geo.bPlayMode);
}

TEST_F(Start, TheDisplayLeavesAnIdleScreenAndComesBack) {
    GameScreen game;
    game.entry.OnPointerMove(300, 300);
    game.Frame();
    const int shown = game->winPlay->x;
    game.Run(4.5);
    EXPECT_GT(game->winPlay->x, shown + 100);
    game.entry.OnPointerMove(310, 300);
    game.Run(0.5);
    EXPECT_EQ(game->winPlay->x, shown);
}

TEST_F(Start, ADragEndsWithTheButton) {
    GameScreen game;
    game.OpenLevel(3);
    game.Run(1);
    const M3Board& board = game->winmap->board;
    const double cell = board.node_size;
    const double x = game->winmap->screen_pos.x + 3.5 * cell, y = game->winmap->screen_pos.y + 3.5 * cell;

    game.entry.OnPointerDown(x, y);
    game.Frame();
    game.entry.OnPointerMove(x + 0.3 * cell, y);  // too far for a click, not yet on the next cell
    game.entry.OnPointerUp(x + 0.3 * cell, y);
    game.Frame();
    game.entry.OnPointerMove(x + cell, y);
    game.Frame();
    EXPECT_FALSE(board.bSwapInProgress) << "nothing is held any more";

    game.entry.OnPointerDown(x, y);
    game.Frame();
    game.entry.OnPointerMove(x + cell, y);  // a flick, over within one frame
    game.entry.OnPointerUp(x + cell, y);
    game.Frame();
    EXPECT_TRUE(board.bSwapInProgress);
}

TEST_F(Start, DisplayAndBoardFollowTheScreensSize) {
    GameScreen game;
    game.OpenLevel(3);
    game.geo.SetScreenSize(1280, 720);
    game->OnScreenResize();
    EXPECT_EQ(game->winShopButton->lWidth, 128);
    EXPECT_EQ(game->winSP->y, 106);
    EXPECT_EQ(game->winSP->StartList[0]->x, -2);
    EXPECT_EQ(game->winmap->y, (720 - game->winmap->lHeight) / 2);
}

TEST(Tanks, StarsAndTheWayToTheNext) {
    ItemDesc record;
    record.Set("id", "0");
    const M3Aquarium first(record);
    EXPECT_EQ(first.AquariumSPLevels, (std::vector{3000, 3900, 4800}));
    record.Set("id", "7");
    EXPECT_EQ(M3Aquarium(record).AquariumSPLevels, (std::vector{21160, 27500, 33850}));
}
