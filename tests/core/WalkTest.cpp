// The road that a player walks a thousand times, walked with the pointer on the real program and data: play,
// win, collect, lose, buy, quit, choose a language, close the game and come back. A picture of every screen
// is left in build/pictures/walk_*.png.
#include <gtest/gtest.h>

#include "aquarium/AquaBack.h"
#include "engine/Prices.h"
#include "match3_view/WinM3Map.h"
#include "platform/GlStage.h"
#include "platform/GpuShutter.h"
#include "screens/GameScreen.h"
#include "screens/WinM3BuyLives.h"
#include "screens/WinM3LevelResult.h"
#include "screens/WinM3LevelTask.h"
#include "screens/WinM3LineItem.h"
#include "screens/WinM3NoTurns.h"
#include "screens/WinM3OptionsLang.h"
#include "screens/WinM3OptionsLevelExit.h"
#include "screens/WinM3PlayButton.h"
#include "screens/WinM3PlayPanel.h"
#include "social/WinM3DailyGift2.h"
#include "social/WinM3PlayerProfile.h"
#include "social/WinM3ProfileIconSelector.h"

namespace {

// A player: sees what is on the screen, and has one finger.
class Player {
public:
    enum Eyes { Blind, Seeing };  // only one who sees can leave pictures, and is slow
    // A blind player has neither gl nor gpu, so the game gets a null gpu and nothing is drawn. The
    // initializers run in the order of the fields below, so gpu can look at gl, and game at gpu.
    explicit Player(Eyes eyes, std::map<std::string, Bytes> saved = {})
        : gl(eyes == Seeing ? std::make_unique<GlStage>(1920, 1080) : nullptr),
          gpu(gl ? std::make_unique<GpuShutter>(*gl->gpu, false) : nullptr),
          game(1920, 1080, gpu.get(), kNetStore, std::move(saved)) {
        game.step = 50;
    }

    // Touches the control that carries the command. It must be there, and nothing may lie over its middle.
    void Touch(const std::string& command) {
        game.entry.OnPointerMove(960, 20);  // brings the display back
        game.Run(0.4);
        WinG* win = game.FindButton(command);
        ASSERT_TRUE(win) << "no control for " << command;
        game.Click(*win);
        game.EndTutorial();
        // Apart from Picture, the shutter opens only for the second after a command that begins
        // with "play". That takes in "play_start", and "player_profile" too.
        if (gpu) gpu->bOpen = bSeesBoards && command.starts_with("play");
        game.Run(1);
        if (gpu) gpu->bOpen = false;
    }
    bool Sees(const std::string& command) { return game.FindButton(command) != nullptr; }

    void Picture(const std::string& name) {
        gpu->bOpen = true;
        game.Frame();
        gpu->bOpen = false;
        gl->Save("walk_" + name);
    }

    // Drags the match that helps most, once the board has come to rest.
    void Move() {
        M3Board& board = game->winmap->board;
        ASSERT_TRUE(game.WaitFor([&] { return board.IsAtRest() || board.bLevelComplete; }, 30));
        if (board.bLevelComplete) return;
        // Worth gives 0 to a swap without a match, which still beats -1. So from stays negative
        // only where no two neighbours both hold a token.
        int from = -1, to = -1, value = -1;
        for (int node = 0; node < int(board.map_config.size()); node++)
            for (const int next : {node + 1, node + board.map_nodes_x}) {
                // With 12 columns, node 11 ends a row and node 12 begins the next: 12 % 12 is 0,
                // so they are no neighbours although their numbers follow each other. The node
                // below needs only to lie inside.
                const bool bNeighbours =
                    board.IsInside(next) && (next != node + 1 || next % board.map_nodes_x != 0);
                if (!bNeighbours || !board.GetToken(node) || !board.GetToken(next)) continue;
                // Worth measures the way to a plate from its second node only, so both directions
                // are asked and the better one counts.
                const int found = std::max(Worth(node, next), Worth(next, node));
                if (found > value) from = node, to = next, value = found;
            }
        ASSERT_GE(from, 0);
        game.Drag(game->winmap->CentreOf(from), game->winmap->CentreOf(to));
        game.Run(0.3);
    }

    // Some moves bring turns back.
    void PlayToTheEnd() {
        for (int i = 0; i < 10 && !game->winNoTurns; i++) {
            // With one turn left the next move should be the last. If it wins turns back, the
            // board stays playable, and the next round sets the number to 1 again.
            game->winmap->board.lTurnsNum = 1;
            ASSERT_NO_FATAL_FAILURE(Move());
            game.WaitFor([&] { return game->winNoTurns || game->winmap->board.IsAtRest(); }, 30);
            game.Run(1);
        }
        ASSERT_TRUE(game->winNoTurns);
    }

    bool bSeesBoards = true;  // behind a board stands what was drawn while the tank faded

    // Declared before the game and so destroyed after it, the shutter first and the stage last:
    // game was given a plain pointer to the shutter, and the shutter was built on gl->gpu.
    std::unique_ptr<GlStage> gl;
    std::unique_ptr<GpuShutter> gpu;
    GameScreen game;

private:
    // A match is worth 100 for itself and 100 for each target, plus its value, less the way to the
    // nearest plate. Two targets, a value of 30 and 3 steps make 300 + 30 - 3 = 327. The way is 20
    // at most, so a match stays above the 0 of a swap that brings nothing.
    int Worth(int node0, int node1) {
        const M3Board::MoveScore score = game->winmap->board.TestSwapNodesComboX(node0, node1);
        return score.value > 0 ? 100 * (score.targets + 1) + score.value - DistanceToPlate(node1) : 0;
    }
    // Counts steps along rows and columns. With 12 columns, node 4 is column 4 of row 0 and a
    // plate on node 30 is column 6 of row 2, which makes 2 + 2 = 4. Without plates the answer is
    // 20.
    int DistanceToPlate(int node) {
        const M3Board& board = game->winmap->board;
        int nearest = 20;
        for (const auto& plate : board.PlatesList)
            nearest =
                std::min(nearest, std::abs(plate->node % board.map_nodes_x - node % board.map_nodes_x) +
                                      std::abs(plate->node / board.map_nodes_x - node / board.map_nodes_x));
        return nearest;
    }
};

void WinTheFirstLevel(Player& player) {
    GameScreen& game = player.game;
    player.Touch("play");
    ASSERT_TRUE(game->winmap);
    EXPECT_EQ(game.geo.lLivesNum, 4);
    game.Run(3);
    player.Picture("02_level");
    for (int i = 0; i < 60 && !game->winmap->board.bLevelComplete; i++) player.Move();
    ASSERT_FALSE(game->winNoTurns);
    game.Run(2.5);
    player.Picture("03_won");
    ASSERT_TRUE(game.WaitFor([&] { return game->winLevelResult && !game->winmap; }, 20));
    game.Run(1.5);
    player.Picture("04_result");
    const std::string& shown = game->winLevelResult->winTotalBonus->winCoinsNum->sText;
    EXPECT_EQ(Int2String(game.geo.lCoinsNum - 1500), shown) << "the player gets what the result shows";
    EXPECT_EQ(game.geo.lLivesNum, 5);
    EXPECT_EQ(game.geo.lCurrentLevel, 2);
    player.Touch("close_level_result");
    EXPECT_TRUE(player.Sees("play"));
    game.Run(1);
    player.Picture("05_main_again");
}

// With its goals first, and more turns at the end
void LoseALaterLevel(Player& player) {
    GameScreen& game = player.game;
    // This level shows its goals before it starts, so "play" leads to winLevelTask and only
    // "play_start" to the board. The first level went straight to the board.
    game->SetLevel(12);
    player.Touch("play");
    ASSERT_TRUE(game->winLevelTask);
    player.Picture("06_goals");
    player.Touch("play_start");
    ASSERT_TRUE(game->winmap);
    game.Run(3);
    player.Picture("07_level_12");
    const int gems = game.geo.lPremNum;
    ASSERT_NO_FATAL_FAILURE(player.PlayToTheEnd());
    player.Picture("08_no_turns");
    player.Touch("continue_level");
    EXPECT_FALSE(game->winNoTurns);
    EXPECT_EQ(game->winmap->board.lTurnsNum, kTurns.amount);
    EXPECT_EQ(game.geo.lPremNum, gems - game.geo.lAddTurnsPrice);

    player.Touch("open_level_exit");
    player.Picture("09_leave");
    player.Touch("level_quit");
    EXPECT_FALSE(game->winmap);
    EXPECT_EQ(game.geo.lLivesNum, 4);
}

void RunOutOfLives(Player& player) {
    GameScreen& game = player.game;
    player.bSeesBoards = false;
    // Each round starts the level and quits it, which costs one life, so 4 lives last four rounds.
    // A missing control ends the walk through the assertion; otherwise the lives would stop
    // falling and the loop would not end.
    while (game.geo.lLivesNum > 0)
        for (const char* command : {"play", "play_start", "open_level_exit", "level_quit"})
            ASSERT_NO_FATAL_FAILURE(player.Touch(command));
    player.Touch("play");
    ASSERT_TRUE(game->winBuyLives);
    player.Picture("10_no_lives");
    player.Touch("close");
    ASSERT_FALSE(game->winBuyLives);

    // Moves the clock on without a frame. Only the run that follows gives the game a chance to
    // notice the time and hand out lives.
    game.machine.clock.Advance(1800 * 1000);
    game.Run(2);
    EXPECT_GT(game.geo.lLivesNum, 0);
}

void ChooseGermanWithoutMusic(Player& player) {
    player.Touch("open_options");
    player.Touch("toggle_music");
    player.Picture("11_options");
    player.Touch("open_options_lang");
    player.Touch("de");
    player.Picture("12_languages");
    player.Touch("close");
    player.Touch("open_options");
    player.Picture("13_german");
}

}  // namespace

// Two games one after the other, joined only by the files in saved. The walks build on each other:
// each begins with the level, coins and lives that the one before left, so their order matters.
TEST(Walk, FromTheFirstStartToTheNextDay) {
    std::map<std::string, Bytes> saved;
    int coins = 0, gems = 0;
    {
        Player player(Player::Seeing);
        GameScreen& game = player.game;
        ASSERT_TRUE(game.IsReady());
        game.Run(1);
        player.Picture("01_main");
        EXPECT_EQ(game.geo.lCoinsNum, 1500);
        for (const auto walk : {WinTheFirstLevel, LoseALaterLevel, RunOutOfLives, ChooseGermanWithoutMusic})
            ASSERT_NO_FATAL_FAILURE(walk(player));
        coins = game.geo.lCoinsNum;
        gems = game.geo.lPremNum;
        // First quit, then copy: what the game writes as it quits has to be among the files. The
        // copy outlives this player.
        game.entry.OnQuit();
        saved = game.machine.storage.files;
    }
    Player player(Player::Seeing, std::move(saved));
    GameScreen& game = player.game;
    game.Run(1);
    player.Picture("14_next_start");
    EXPECT_EQ(game.geo.lCoinsNum, coins);
    EXPECT_EQ(game.geo.lPremNum, gems);
    EXPECT_EQ(game.geo.sLanguageID, "de");
    EXPECT_FALSE(game.geo.bMusic);
    EXPECT_TRUE(game.geo.bSound);
}

// The player leaves the game in the middle of everything. What is on the disk then
// is all that a next start has.
TEST(Walk, WhoeverClosesTheGameFindsEverythingAgain) {
    struct Moment {
        const char* name;
        int level, coins;
        std::map<std::string, Bytes> files;
    };
    std::vector<Moment> moments;
    Player player(Player::Blind);
    GameScreen& game = player.game;
    // Only puts the game to sleep and wakes it, so that one walk can pass through all the moments.
    // The files are copied between the two calls, as they would lie on the disk if the game never
    // woke.
    const auto close = [&](const char* name) {
        game.entry.OnDeactivate();
        moments.push_back({name, game.geo.lCurrentLevel, game.geo.lCoinsNum, game.machine.storage.files});
        game.entry.OnActivate();
    };
    close("main screen");
    player.Touch("play");
    close("first wave");
    for (int i = 0; i < 60 && !game->winmap->board.bLevelComplete; i++) player.Move();
    // bLevelComplete also stands for a level that was lost, so the end of the loop alone proves no
    // win.
    ASSERT_TRUE(game->winmap->board.IsWon());
    close("won");
    ASSERT_TRUE(game.WaitFor([&] { return game->winLevelResult != nullptr; }, 20));
    close("result");

    game->winLevelResult->OnButtonClick(game->winLevelResult->winOk.get());
    player.Touch("play");
    ASSERT_NO_FATAL_FAILURE(player.PlayToTheEnd());
    close("no turns");

    for (Moment& moment : moments) {
        GameScreen next(1920, 1080, nullptr, kNetStore, std::move(moment.files));
        ASSERT_TRUE(next.IsReady()) << moment.name;
        EXPECT_EQ(next.geo.lCurrentLevel, moment.level) << moment.name;
        EXPECT_EQ(next.geo.lCoinsNum, moment.coins) << moment.name;
        next.Click(*next->winPlay);
        EXPECT_TRUE(next->winmap) << moment.name;
    }
}

// Killed as soon as the board of a won level has come to rest.
TEST(Walk, AWonLevelIsSavedAtOnce) {
    // Neither OnDeactivate nor OnQuit is called here, so the files hold only what the game wrote
    // of its own accord while it ran.
    Player player(Player::Blind);
    GameScreen& game = player.game;
    player.Touch("play");
    for (int i = 0; i < 60 && !game->winmap->board.bLevelComplete; i++) player.Move();
    ASSERT_TRUE(game.WaitFor(
        [&] { return game->winmap->board.lLevelState == M3Board::STATE_LEVEL_COMPLETE_ANIM; }, 20));
    game.Frame();
    ASSERT_TRUE(game->winmap) << "its fireworks have just begun";
    GameScreen next(1920, 1080, nullptr, kNetStore, game.machine.storage.files);
    EXPECT_EQ(next.geo.lCurrentLevel, 2);
    EXPECT_EQ(next.geo.lCoinsNum, game.geo.lCoinsNum);
    // Equal sums alone could mean that neither game has the reward yet.
    EXPECT_GT(next.geo.lCoinsNum, 1500);
    EXPECT_EQ(next.geo.lLivesNum, 5);
}

TEST(Walk, GiftPrizeNameAndPortrait) {
    std::map<std::string, Bytes> saved;
    int gems = 0;
    {
        Player player(Player::Seeing);
        GameScreen& game = player.game;
        game->bShowDailyGiftOnLoaded = true;
        game.geo.lDailyGiftID = 2;
        game->DataServer->ProcessAchiev("plays", 10);
        gems = game.geo.lPremNum;
        game->SetLevel(2);
        game.Run(1);
        ASSERT_TRUE(game->winDailyGift);
        player.Picture("social_01_gift");
        // The box doesn't decide the prize: lDailyGiftID was set to 2, so the box with index 6
        // pays kGifts[2].
        game.Click(*game->winDailyGift->GiftList[6]);
        game.Run(0.8);
        player.Picture("social_02_open");
        game.Run(1.5);
        player.Picture("social_03_all_open");
        player.Touch("close_daily_gift");
        // gems grows inside the comparison and so keeps the sum that is due. The next prize is
        // measured from there, and the final sum is compared once more after the next start.
        EXPECT_EQ(game.geo.lPremNum, gems += kGifts[2].amount);

        player.Touch("achievements");
        player.Picture("social_04_achievements");
        player.Touch("accept_achiev_prize");
        EXPECT_EQ(game.geo.lPremNum, gems += kAchievementPrizes[0]);

        player.Touch("open_options");
        player.Touch("player_profile");
        player.Touch("open_soft_keyboard");
        game.entry.OnText("Mia 🐟");
        player.Picture("social_05_name");
        game.entry.OnKey(StageKey::Enter);
        player.Touch("select_profile_icon");
        game.Run(1);
        player.Picture("social_06_portraits");
        // Index 10 becomes the code 11, which is checked after the next start.
        game.Click(*game->winProfileIconSelector->IconsList[10]);
        player.Touch("close");
        player.Picture("social_07_profile");
        player.Touch("close");
        player.Touch("leaderboard");
        player.Picture("social_08_leaderboard");
        EXPECT_FALSE(game->winMessage) << "who has a name isn't asked for one";
        player.Touch("leaderboard");
        EXPECT_FALSE(game->winLeaderboard);
        game.entry.OnQuit();
        saved = game.machine.storage.files;
    }
    Player player(Player::Blind, std::move(saved));
    player.game.Run(1);
    EXPECT_FALSE(player.game->winDailyGift) << "one gift a day";
    EXPECT_EQ(player.game.geo.lPremNum, gems);
    EXPECT_EQ(player.game->sPlayerName, "Mia 🐟");
    EXPECT_EQ(player.game->lPlayerIconCode, 11);
}
