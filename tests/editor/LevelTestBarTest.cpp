// The bar that tests a level, in the running game.
#include <gtest/gtest.h>

#include "editor/EditorScreen.h"
#include "editor/WinM3EditorLevelTest.h"
#include "ui/WinText.h"

// Sets up a short level, lets the test bar play it and leaves in the middle of a swap, then checks
// that the level's text is the same as before. The bar replaces the column of buttons while it is
// open and gives it back on exit.
TEST(LevelTestBar, PlaysCountsAndPutsTheLevelBack) {
    EditorScreen game;
    ASSERT_TRUE(game->winEditor);
    game.PressNumber("load_level");
    game.Type("5", StageKey::Enter);
    // Two turns and a goal of a single token make games end soon, so two fit into the frames
    // allowed below.
    for (const auto& [command, number] : {std::pair("edit_turns", "2"), {"edit_task1", "1"}}) {
        game.PressNumber(command);
        game.Type(number, StageKey::Enter);
    }
    game.PressIcon("edit_task1");
    game.Pick(1);
    game.Run(1);
    game.Press("auto_test");
    // Written before the first move; after the exit the level must give this text again.
    const std::string level = game.Editor().MakeLevelDataString();
    const auto bar = game.Editor().winLevelTest;
    ASSERT_TRUE(bar);
    EXPECT_EQ(bar->winStatsText->sText, "PLAY: 0 WIN: 0 FAIL: 0 WINRATE: 0    SAMPLES: 0 (0)");
    EXPECT_FALSE(game.FindButton("edit_turns"));  // the column has gone

    game.Click(*bar->winStartButton);
    // A long step for each frame gets through the games quickly.
    game.step = 50;
    for (int i = 0; i < 2000 && !bar->winStatsText->sText.starts_with("PLAY: 2"); ++i) game.Frame();
    EXPECT_TRUE(bar->winStatsText->sText.starts_with("PLAY: 2")) << bar->winStatsText->sText;

    // Out of the middle of a swap
    game.step = 16;
    for (int i = 0; i < 2000 && !game.Board().bSwapInProgress; ++i) game.Frame();
    ASSERT_TRUE(game.Board().bSwapInProgress);
    game.Click(*bar->winExitButton);
    EXPECT_FALSE(game.Editor().winLevelTest);
    EXPECT_EQ(game.Editor().MakeLevelDataString(), level);
    EXPECT_FALSE(game.Board().bEditModePlayTest);
    EXPECT_TRUE(game.FindButton("edit_turns"));

    game.Press("auto_test");  // the game ends in the middle of a test
    game.Frame();
}
