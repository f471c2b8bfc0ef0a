// The level editor in the running game.
#include <gtest/gtest.h>

#include <set>

#include "editor/EditorScreen.h"
#include "editor/WinM3EditorLevelTest.h"
#include "match3/LevelText.h"
#include "screens/WinM3OptionsLevelExit.h"
#include "screens/WinM3PlayButton.h"
#include "ui/WinTextField.h"

namespace {

// Works the level editor in the running game with presses, typed text and taps, then reads the
// result from the board, the buttons and the level's text. SetUp requires an open editor, as the
// helpers reach everything through it. The text is the measure for whole levels:
// MakeLevelDataString writes it, ReadLevelText parses it into a record and SetLevel loads that
// record. The last two tests press at random, from fixed seeds so that a failure can be repeated.
class LevelEditorTest : public SharedGameTest<EditorScreen> {
protected:
    void SetUp() override {
        SharedGameTest::SetUp();
        // A fatal failure in SetUp keeps the test's body from running, which would otherwise
        // follow a null editor.
        ASSERT_TRUE((*game)->winEditor);
    }
};

}  // namespace

TEST_F(LevelEditorTest, OpensFromTheOptionsAndLeadsBack) {
    EXPECT_TRUE(game->Board().bEditMode);
    EXPECT_FALSE((*game)->winPlay->bVisible);
    game->Press("close_editor");
    EXPECT_FALSE((*game)->winEditor);
    // Closing the editor takes the map with it and brings back the screen with the play button.
    EXPECT_FALSE((*game)->winmap);
    EXPECT_TRUE((*game)->winPlay->bVisible);
    EXPECT_FALSE(game->geo.bPlayMode);
    game->Open();
    ASSERT_TRUE((*game)->winEditor);

    // The exit of a level closes it, too, and costs no life.
    const int lives = game->geo.lLivesNum;
    game->Click(*game->FindButton("open_level_exit"));
    game->Run(0.5);
    game->Click(*(*game)->winOptionsLevelExit->winGSButton);
    EXPECT_FALSE((*game)->winEditor);
    EXPECT_EQ(game->geo.lLivesNum, lives);
    game->Open();
    EXPECT_TRUE((*game)->winEditor);
}

TEST_F(LevelEditorTest, TheColumnShowsThatItGoesOnAndTakesTheBoxAlong) {
    const auto& buttons = game->Editor().ButtonsList;
    const int edge = game->geo.lHeight;
    // The first button whose lower end lies beyond the screen; there must be one, or nothing would
    // hint at the rest of the column.
    const auto cut =
        std::ranges::find_if(buttons, [&](const auto& it) { return it->screen_pos.y + it->lHeight > edge; });
    ASSERT_NE(cut, buttons.end());
    // The share of that button still on the screen: one 50 high that starts 20 above the edge
    // gives 0.4. Much less would be missed, and much more would look like the column's end.
    const double seen = (edge - (*cut)->screen_pos.y) / (*cut)->lHeight;
    EXPECT_TRUE(seen > 0.2 && seen < 0.6) << seen;

    game->PressNumber("edit_turns");
    // Scrolls with the box open. The box must stay level with its button, or it would lie over
    // another one.
    game->Wheel(-1);
    ASSERT_TRUE(game->Editor().TextEditBox);
    EXPECT_EQ(game->Editor().TextEditBox->screen_pos.y, game->Button("edit_turns").screen_pos.y);
    for (int notch = 0; notch < 4; ++notch) game->Wheel(-1);
    // Five notches in all reach the end of the column, where the last button stops one pixel above
    // the edge.
    EXPECT_EQ(buttons.back()->screen_pos.y + buttons.back()->lHeight + 1, edge);
    // Closes the box, so that none is left open behind this test.
    game->Key(StageKey::Escape);
}

TEST_F(LevelEditorTest, TypedNumbersChangeTheLevel) {
    M3BoardEditor& board = game->Board();
    // The rows run in order on one board, so a refused value leaves what an earlier row set: a
    // width of -3 keeps the 8 typed before it, and a height of 65 keeps the 9. Other values are
    // brought into range instead: 9 play tokens become 6, and -2 random ones become 0. Text
    // without a number counts as 0, and " 70.9 " loses its fraction.
    const struct {
        const char *command, *typed;
        // A pointer to the board's field, which lets one loop check them all.
        int32_t M3BoardEditor::*value;
        // What the board holds and what the button shows. They part for edit_clouds, where a typed
        // 5 gives a brush of 1 while the button still says 5.
        int expected, shown;
    } cases[] = {
        {"edit_turns", "12", &M3BoardEditor::lLevelDefaultTurnsNum, 12, 12},
        {"edit_turns", "many", &M3BoardEditor::lLevelDefaultTurnsNum, 0, 0},
        {"edit_coins", " 70.9 ", &M3BoardEditor::lLevelDefaultCoinsNum, 70, 70},
        {"edit_task1", "9", &M3BoardEditor::lLevelDefaultTask1Num, 9, 9},
        {"edit_play_tokens_num", "9", &M3BoardEditor::lUsedTokensNum, 6, 6},
        {"edit_random_tokens_num", "-2", &M3BoardEditor::lRandomTokensNum, 0, 0},
        {"edit_clouds", "5", &M3BoardEditor::lCloudBrushID, 1, 5},
        {"edit_cards", "32", &M3BoardEditor::lCardSizeBrushID, 32, 32},
        {"edit_width", "8", &M3BoardEditor::map_nodes_x, 8, 8},
        {"edit_width", "-3", &M3BoardEditor::map_nodes_x, 8, 8},
        {"edit_height", "65", &M3BoardEditor::map_nodes_y, 9, 9},
        {"edit_height", "7", &M3BoardEditor::map_nodes_y, 7, 7},
    };
    for (const auto& c : cases) {
        game->PressNumber(c.command);
        ASSERT_TRUE(game->Editor().TextEditBox) << c.command;
        game->Type(c.typed, StageKey::Enter);
        // Enter has to close the box and release the button, or the next row's press would meet an
        // open box.
        EXPECT_FALSE(game->Editor().TextEditBox);
        EXPECT_FALSE(game->Button(c.command).bActive);
        EXPECT_EQ(board.*c.value, c.expected) << c.command << " " << c.typed;
        EXPECT_EQ(game->Button(c.command).lNumValue, c.shown) << c.command << " " << c.typed;
    }
    game->PressNumber("edit_time_level");
    game->Type("1", StageKey::Enter);
    EXPECT_TRUE(board.bTimeLevel);

    // The button follows each key; what isn't confirmed is forgotten.
    game->PressNumber("edit_turns");
    // Left moves the cursor between 4 and 5, so Backspace removes the 4 and leaves 35.
    game->Type("345", StageKey::Left);
    game->Key(StageKey::Backspace);
    EXPECT_EQ(game->Button("edit_turns").lNumValue, 35);
    // A second press on the same button closes the box without confirming, so the button returns
    // to the board's 0, left by "many" above.
    game->PressNumber("edit_turns");
    EXPECT_FALSE(game->Editor().TextEditBox);
    EXPECT_EQ(game->Button("edit_turns").lNumValue, 0);
    EXPECT_EQ(board.lLevelDefaultTurnsNum, 0);
}

TEST_F(LevelEditorTest, EachModeChangesTheBoardAndTheTextKeepsIt) {
    M3BoardEditor& board = game->Board();
    // A fixed level, so that the cells tapped below don't depend on what was open before.
    game->PressNumber("load_level");
    game->Type("3", StageKey::Enter);
    ASSERT_EQ(board.lLevelID, 3);
    // Looks the cell up anew at each call, so each check reads the board as it is after the tap.
    const auto cell = [&board](int node) -> const M3Node& { return board.map_config[node]; };
    const int row = board.map_nodes_x;
    const struct {
        const char* command;
        // A token of 0 means that this mode needs no choice from the picker. Nodes are counted
        // along the rows, so 3 + row is the fourth cell of the second row.
        int token, node;
        // Asked only after the tap. For edit_cards it looks at the cell one down and one right of
        // the tapped one, so the card must cover at least two by two cells.
        std::function<bool()> done;
        const char* key;  // of the level's text
    } cases[] = {
        {"edit_plates", 21, 0, [&] { return cell(0).plate && cell(0).plate->id == 21; }, "plates"},
        {"edit_tokens", 50, 1, [&] { return cell(1).token && cell(1).token->id == 50; }, "tokens"},
        {"edit_holders", 34, 2, [&] { return cell(2).token && cell(2).token->holder; }, "holders"},
        {"edit_exits", 0, 3 + row, [&] { return cell(3 + row).bExit; }, "exits"},
        {"edit_drop_nodes", 0, 4, [&] { return cell(4).bDropNode; }, "drop_nodes"},
        {"edit_transformers", 0, 5, [&] { return cell(5).bTransformNode; }, "transform_nodes"},
        {"edit_clouds", 0, 6, [&] { return cell(6).bCloud; }, "cloud_nodes"},
        {"edit_cards", 0, 2 * row, [&] { return cell(3 * row + 1).card != nullptr; }, "cards"},
        {"edit_bars", 0, 2 * row + 4, [&] { return cell(2 * row + 4).bLeftBar; }, "bars_nodes"},
        {"edit_map", 0, 7, [&] { return !cell(7).bUsed; }, "map"},
    };
    for (const auto& c : cases) {
        game->Press(c.command);
        if (c.token) game->Pick(c.token);
        // Left of the cell's middle, because edit_bars puts the bar on the side that was tapped;
        // the row for it expects bLeftBar.
        game->TapCell(c.node, 0.2, 0.5);
        EXPECT_TRUE(c.done()) << c.command;
    }
    game->Press("edit_teleports");
    game->TapCell(3 * row + 2);
    // Between the taps the icon is pressed, so that the first cell becomes the entry and the
    // second the exit. On a board nine wide, cell 41 then keeps 29 as its entry.
    game->PressIcon("edit_teleports");
    game->TapCell(4 * row + 5);  // the mode is still in force
    EXPECT_EQ(cell(4 * row + 5).lTeleportEnterNode, 3 * row + 2);

    ItemDesc record;
    ASSERT_TRUE(ReadLevelText(game->Editor().MakeLevelDataString(), record));
    // Whatever the text left out would be lost on saving, so each mode's key must be there.
    for (const auto& c : cases) EXPECT_TRUE(record.Has(c.key)) << c.key;
    EXPECT_TRUE(record.Has("teleports"));

    // Another button on, the same mode; its own button switches it off.
    game->Press("test_level");
    EXPECT_EQ(board.lEditMode, M3BoardEditor::EDIT_TELEPORTS);
    // Two presses, as test_level has taken over as the active button: the first makes this one
    // active again, the second ends the mode.
    game->Press("edit_teleports");
    game->Press("edit_teleports");
    EXPECT_EQ(board.lEditMode, M3BoardEditor::EDIT_PLAY);
}

TEST_F(LevelEditorTest, ThePickerServesTheLastButton) {
    M3BoardEditor& board = game->Board();
    game->PressIcon("edit_task1");
    // The picker for a goal offers the full choice; its size is the measure for the two lists
    // below.
    const size_t all = game->Editor().IconsList->IconsList.size();
    // Pressed while the picker is still open: the list stays as it is, but the choice now goes to
    // the plates' brush.
    game->Press("edit_plates");
    ASSERT_TRUE(game->Editor().IconsList);
    EXPECT_EQ(game->Editor().IconsList->IconsList.size(), all);  // not only plates
    game->Pick(20);
    EXPECT_EQ(board.lBrushID, 20);
    EXPECT_FALSE(game->Editor().IconsList);
    game->Press("edit_plates");  // it is still on, so this switches it off
    EXPECT_FALSE(game->Editor().IconsList);
    game->Press("edit_plates");
    ASSERT_TRUE(game->Editor().IconsList);
    // Opened by edit_plates itself this time, so it offers fewer icons.
    EXPECT_LT(game->Editor().IconsList->IconsList.size(), all);
    const WinG& picker = *game->Editor().IconsList;
    game->Click(picker.screen_pos.x + 5, picker.screen_pos.y + 5);  // the empty cell
    EXPECT_EQ(board.lBrushID, 0);
    game->Press("edit_plates");

    // Colours: the slot, then the token that takes it
    game->Click(*game->Button("edit_play_tokens_list").IconsList[2]);
    game->Press("edit_play_tokens_list");
    game->Pick(7);
    // Choosing a colour also switches the list on; otherwise the choice would have no effect on
    // play.
    EXPECT_TRUE(board.bUsePlayTokensList);
    EXPECT_EQ(board.PlayTokensList[2], 7);
}

TEST_F(LevelEditorTest, TheTextLeavesThroughTheClipboard) {
    game->Press("save_level");
    // Taken while the field is open, so that the clipboard is compared with the very level on
    // show.
    const std::string text = game->Editor().MakeLevelDataString();
    game->Key(StageKey::SelectAll);
    game->Key(StageKey::Copy);
    EXPECT_EQ(game->machine.stage.clipboard, text);
    game->Press("save_level");
    EXPECT_FALSE(game->Editor().LevelCodeMC);
}

TEST_F(LevelEditorTest, TheFirstLevelStartsNoTutorial) {
    game->PressNumber("load_level");
    // Level 0 comes first so that the step forward arrives at level 1, where a tutorial could
    // start.
    game->Type("0", StageKey::Enter);
    game->geo.lCoinsNum = 1500;
    // In the lower part of this button a click at x 60 goes one level forward and one at x 10 goes
    // back.
    game->Press("load_level", 60, 35);  // the next one
    EXPECT_EQ(game->Board().lLevelID, 1);
    EXPECT_EQ(game->geo.lCurrentLevel, 1);
    EXPECT_FALSE((*game)->bTutorial);
    game->Press("load_level", 60, 35);  // however fast
    EXPECT_EQ(game->Board().lLevelID, 2);
    // From level 2 these two presses lead to 0, and the third must stay there.
    for (int i = 0; i < 2; ++i) game->Press("load_level", 10, 35);
    game->Press("load_level", 10, 35);  // there is nothing before level 0
    EXPECT_EQ(game->Board().lLevelID, 0);
}

// Every kind of thing that levels of the game have comes back from the text.
TEST_F(LevelEditorTest, ALoadedLevelGivesTheSameTextAgain) {
    M3BoardEditor& board = game->Board();
    std::set<std::string> keys;
    // Takes each of levels 1 to 60, then every 29th: 89, 118 and so on up to 5193. That samples
    // the whole range without loading all of it.
    for (int level = 1; level <= 5200; level += level < 60 ? 1 : 29) {
        const ItemDesc* record = (*game)->GetLevelRecord(level);
        ASSERT_TRUE(record) << level;
        ASSERT_TRUE(board.SetLevel(level, record)) << level;
        // The first text, not the game's own record, is the reference: loading it and writing it
        // again must change nothing.
        const std::string text = MakeLevelDataString(board);
        ItemDesc saved;
        ASSERT_TRUE(ReadLevelText(text, saved));
        ASSERT_TRUE(board.SetLevel(level, &saved));
        ASSERT_EQ(MakeLevelDataString(board), text) << level;
        for (const auto& [key, value] : saved.Fields()) keys.insert(key);
    }
    // The loop would also pass if no sampled level had, say, teleports, so this makes sure that
    // each kind was met.
    for (const char* key : {"plates", "holders", "exits", "teleports", "drop_nodes", "cloud_nodes", "cards",
                            "objects", "bars_nodes", "time_level"})
        EXPECT_TRUE(keys.contains(key)) << key;
}

// What somebody has drawn, with every brush and button, is the same after saving, loading and testing it.
TEST_F(LevelEditorTest, WhateverIsDrawnStays) {
    const char* buttons[] = {"edit_map",    "edit_plates",          "edit_tokens",
                             "edit_exits",  "edit_holders",         "edit_objects",
                             "edit_clouds", "edit_transformers",    "edit_drop_nodes",
                             "edit_cards",  "edit_teleports",       "edit_bars",
                             "edit_turns",  "edit_width",           "edit_height",
                             "edit_coins",  "edit_play_tokens_num", "edit_random_tokens_num",
                             "load_level",  "edit_item_drop",       "edit_extra_token",
                             "edit_task1",  "edit_task2",           "edit_time_level"};
    M3BoardEditor& board = game->Board();
    Random random(5);
    // Asks for the size at each call, because edit_width, edit_height and load_level change the
    // board between taps.
    const auto someCell = [&] { return random.Below(int(board.map_config.size())); };
    const auto text = [&] { return game->Editor().MakeLevelDataString(); };
    // The level isn't reset between rounds, so later ones draw on top of what earlier ones left.
    for (int round = 0; round < 12; ++round) {
        for (int i = 0; i < 40; ++i) {
            const char* button = buttons[random.Below(int(std::size(buttons)))];
            game->Press("test_level");  // closes what is open
            game->PressNumber(button);
            // Gives 5 to 8, which keeps boards small but valid and makes load_level open one of
            // the early levels.
            if (game->Editor().TextEditBox) game->Type(std::to_string(5 + random.Below(4)), StageKey::Enter);
            // The string_view makes this compare the letters and not the pointers. The extra press
            // changes between entry and exit, so that complete pairs can come about.
            if (button == std::string_view("edit_teleports")) game->PressIcon(button);
            if (const auto& picker = game->Editor().IconsList)
                game->Click(*picker->IconsList[random.Below(int(picker->IconsList.size()))]);
            // None to four taps, at random places within the cells, so that bars land on different
            // sides.
            for (int taps = random.Below(5); taps > 0; --taps)
                game->TapCell(someCell(), random.Next(), random.Next());
        }
        game->Press("save_level");
        // The text field may not appear at once after the press, so the test waits for it before
        // it reads the level.
        ASSERT_TRUE(game->WaitFor([&] { return game->Editor().LevelCodeMC != nullptr; }, 30)) << text();
        ItemDesc drawn, loaded;
        ASSERT_TRUE(ReadLevelText(text(), drawn));
        // Loads what was drawn from its own text; whatever the text or the loading dropped would
        // be missing from the text written next.
        ASSERT_TRUE(board.SetLevel(board.lLevelID, &drawn));
        const std::string saved = text();
        ASSERT_TRUE(ReadLevelText(saved, loaded));
        for (const auto& [key, value] : drawn.Fields())  // goals count what lies there
            EXPECT_TRUE(key.starts_with("task") || loaded.Text(key) == value) << key << " in round " << round;

        game->Run(1);
        if (text() != saved) continue;  // without a move it has shuffled itself
        game->Press("auto_test");
        ASSERT_TRUE(game->WaitFor([&] { return game->Editor().winLevelTest != nullptr; }, 30));
        game->Click(*game->FindButton("start_level_test"));
        game->Run(2);
        game->Click(*game->FindButton("exit_level_test"));
        // The moves played during the test must leave no trace in the level.
        EXPECT_EQ(text(), saved) << round;
    }
}

// Somebody who presses everything, in any order
TEST_F(LevelEditorTest, NoOrderOfClicksBreaksIt) {
    // Closed first, so that the loop opens the editor again with the developer options already on.
    game->Press("close_editor");
    game->geo.bShowDevOptions = true;  // more to press
    Random random(3);
    // Besides plain numbers there are a negative one, one too large for 32 bits and one that isn't
    // a number.
    const char* numbers[] = {"0", "1", "2", "3", "5", "7", "12", "23", "64", "-1", "999999999999", "x"};
    for (int i = 0; i < 3000; ++i) {
        // One of the buttons pressed below is the editor's own close button, so each pass may have
        // to open it again.
        if (!(*game)->winEditor) game->Open();
        ASSERT_TRUE((*game)->winEditor) << i;
        // The bar is held by a copy, since the click may hit its exit button, which clears
        // winLevelTest.
        if (const auto bar = game->Editor().winLevelTest; bar && i % 8 == 0)
            game->Click(static_cast<WinG&>(*bar->List[random.Below(int(bar->List.size()))]));
        const auto& buttons = game->Editor().ButtonsList;
        // Of six outcomes two press a button, one types, one uses the picker if it is open, and
        // the last two tap a cell.
        switch (random.Below(6)) {
            case 0:
            case 1:
                // Anywhere within 128 by 54 pixels, so that number, icon and steps of a button all
                // get their turn.
                game->Press(buttons[random.Below(int(buttons.size()))]->sCommand.c_str(), random.Below(128),
                            random.Below(54));
                break;
            case 2:
                // Typed whether or not a box is open; keys without a box must do no harm either.
                game->Type(numbers[random.Below(int(std::size(numbers)))], StageKey::Enter);
                break;
            case 3:
                if (const auto& picker = game->Editor().IconsList)
                    game->Click(*picker->IconsList[random.Below(int(picker->IconsList.size()))]);
                break;
            default:
                game->TapCell(random.Below(game->Board().map_nodes_x * game->Board().map_nodes_y),
                              random.Next(), random.Next());
        }
        // Mostly the clicks come a few frames apart; now and then the game gets time to move on
        // between them.
        if (i % 20 == 0) game->Run(0.3);
    }
    // Puts the option back and leaves an open editor behind.
    game->geo.bShowDevOptions = false;
    if (!(*game)->winEditor) game->Open();
    ItemDesc record;
    // Surviving isn't enough: the level must still give a text that can be read and loaded.
    ASSERT_TRUE(ReadLevelText(game->Editor().MakeLevelDataString(), record));
    EXPECT_TRUE(game->Board().SetLevel(1, &record));
}
