/*
 * Holds the tutorial's steps as a constant table and looks them up by id. An entry has its text,
 * the event it waits for in sEventBlock, the places to light and, in sLink, the id of the entry
 * that follows. "start", for example, leads over open_shop, open_buy_fish, buy_fish,
 * aquarium_stars and coins to play_level, which has no sLink and so is the last of its chain. Ids
 * of the form "open_level_N" must match what Tutorial::TutorialEvent builds from the number of an
 * opened level. Nothing here records how far the player has come.
 */
#include "tutorial/TutorialSteps.h"

#include <algorithm>

#include "engine/PlayerState.h"

// clang-format off
const std::vector<M3TutorialState>& TutorialSteps() {
    // Written out in the steps that light something or ask for a choice but want no arrow, such as
    // select_lang. An entry that leaves lArrowAngleCode out gets the default of M3TutorialState
    // instead, so leaving it out is not the same as writing this.
    constexpr int kNoArrow = -1;
    // Designators must keep the order in which M3TutorialState declares its fields, as C++20
    // demands. Each sLink must equal the sID of an entry. Where lNode0 and lNode1 are given, both
    // also stand in LitNodes. Node numbers hold for one level's board alone: the pair differs by 8
    // in open_level_1 (25 and 17), by 11 in open_level_6 (28 and 17) and by 12 in
    // level_41_make_bonus (7 and 19). So they can't be copied between levels, and a changed board
    // means going over its nodes here. Steps that wait for "tutorial_next" also set bOkButton.
    static const std::vector<M3TutorialState> steps = {
        // The tank
        {.sID = "select_lang", .sText = "Please select your language.", .lPosCode = 6,
         .sEventBlock = "event_lang_selected", .sLink = "start", .lArrowAngleCode = kNoArrow},
        {.sID = "start", .sText = "tutorial_welcome",
         .sEventBlock = "tutorial_next", .sLink = "open_shop", .bOkButton = true},
        {.sID = "open_shop", .sText = "tutorial_open_shop", .lPosCode = 1,
         .sEventBlock = "id_shop_button", .sLink = "open_buy_fish", .lArrowAngleCode = 2},
        {.sID = "open_buy_fish", .sText = "tutorial_buy_fish",
         .sEventBlock = "id_open_shop_buy", .sLink = "buy_fish"},
        {.sID = "buy_fish", .sText = "tutorial_buy_fish",
         .sEventBlock = "id_shop_buy_button", .sLink = "aquarium_stars"},
        {.sID = "aquarium_stars", .sText = "tutorial_aquarium_stars", .lPosCode = 5,
         .sEventBlock = "tutorial_next", .sLink = "coins", .lArrowAngleCode = 4, .bOkButton = true,
         .sArrowTarget = "id_main_sp_icon"},
        {.sID = "coins", .sText = "tutorial_coins", .lPosCode = 5,
         .sEventBlock = "tutorial_next", .sLink = "play_level", .lArrowAngleCode = 7, .bOkButton = true,
         .sArrowTarget = "id_main_coins_icon"},
        {.sID = "play_level", .sText = "tutorial_play_earn_coins", .lPosCode = 5,
         .sEventBlock = "id_play_button"},

        // A match of three, plates
        {.sID = "open_level_1", .sText = "tutorial_combo_3", .lPosCode = 6,
         .sEventBlock = "event_combo", .sLink = "level_1_clear_plates",
         .lNode0 = 25, .lNode1 = 17, .LitNodes = {17, 25, 26, 27}, .fShadeWait = 2},
        {.sID = "level_1_clear_plates", .sText = "tutorial_clear_plates", .lPosCode = 6,
         .sEventBlock = "event_map_action",
         .lNode0 = 36, .lNode1 = 28, .LitNodes = {28, 35, 36}},

        // Matches of four and five, bombs
        {.sID = "open_level_2", .sText = "tutorial_combo_4", .lPosCode = 6,
         .sEventBlock = "event_combo", .sLink = "level_2_map_bonus",
         .lNode0 = 26, .lNode1 = 18, .LitNodes = {24, 25, 26, 27, 18}, .fShadeWait = 2},
        {.sID = "level_2_map_bonus", .sText = "tutorial_bonus_1", .lPosCode = 6,
         .sEventBlock = "event_map_blast", .sLink = "level_2_map_bonus_2",
         .lNode0 = 34, .lNode1 = 26, .LitNodes = {26, 34}},
        {.sID = "level_2_map_bonus_2", .sText = "tutorial_bonus_2", .lPosCode = 2,
         .sEventBlock = "event_swap_combo", .sLink = "level_2_map_bonus_3",
         .lNode0 = 38, .lNode1 = 39, .LitNodes = {30, 38, 46, 54, 39}, .DropList = {1, 3, 4, 2}},
        {.sID = "level_2_map_bonus_3", .sText = "tutorial_bonus_3", .lPosCode = 2,
         .sEventBlock = "event_map_blast", .sLink = "level_2_map_bonus_4",
         .lNode0 = 54, .lNode1 = 54, .LitNodes = {54}},
        {.sID = "level_2_map_bonus_4", .sText = "tutorial_bonus_4", .lPosCode = 2,
         .sEventBlock = "event_map_action", .sLink = "level_2_complete_level", .fLinkTimer = 5},
        {.sID = "level_2_complete_level", .sText = "tutorial_complete_level_2", .lPosCode = 4,
         .sEventBlock = "event_map_action", .fLinkTimer = 5},

        // A prism
        {.sID = "open_level_3", .sText = "tutorial_bonus_prism", .lPosCode = 6,
         .sEventBlock = "event_prism", .sLink = "level_3_complete_level",
         .lNode0 = 27, .lNode1 = 26, .LitNodes = {27, 26}, .fShadeWait = 2},
        {.sID = "level_3_complete_level", .sText = "tutorial_complete_level_2", .lPosCode = 4,
         .sEventBlock = "event_map_action", .fLinkTimer = 5},

        // Turns, and the clock
        {.sID = "open_level_4", .sText = "tutorial_turns", .lPosCode = 4,
         .sEventBlock = "event_map_action", .lArrowAngleCode = 4, .fLinkTimer = 15,
         .LitWindows = {"id_panel_turns_num"}, .fShadeWait = 2, .sArrowTarget = "id_panel_turns_num"},
        {.sID = "open_level_30", .sText = "tutorial_time_level", .lPosCode = 4,
         .sEventBlock = "event_map_action", .lArrowAngleCode = 4, .fLinkTimer = 15,
         .LitWindows = {"id_panel_turns_num"}, .fShadeWait = 2, .sArrowTarget = "id_panel_turns_num"},

        // The harpoon
        {.sID = "open_level_5", .sText = "tutorial_panel_bonus_1", .lPosCode = 6,
         .sEventBlock = "id_panel_bonus_1", .sLink = "level_5_use_harpoon", .lArrowAngleCode = 4,
         .LitWindows = {"id_panel_bonus_1"}, .fShadeWait = 2, .Boosters = {M3_BONUS_1}},
        {.sID = "level_5_use_harpoon", .sText = "tutorial_use_panel_bonus_1", .lPosCode = 6,
         .sEventBlock = "event_use_panel_bonus", .sLink = "level_5_complete_level", .lArrowAngleCode = kNoArrow,
         .LitNodes = {4, 12, 13, 14, 21, 22, 23}},
        {.sID = "level_5_complete_level", .sText = "tutorial_complete_level_2", .lPosCode = 6,
         .sEventBlock = "event_map_action", .fLinkTimer = 5},

        // Sand
        {.sID = "open_level_6", .sText = "tutorial_blocker_sand", .lPosCode = 6,
         .sEventBlock = "event_combo",
         .lNode0 = 28, .lNode1 = 17, .LitNodes = {17, 28, 26, 27, 37, 38, 39}, .fShadeWait = 2},

        // The trident, gold
        {.sID = "open_level_7", .sText = "tutorial_panel_bonus_2", .lPosCode = 6,
         .sEventBlock = "id_panel_bonus_2", .sLink = "level_7_use_trident", .lArrowAngleCode = 4,
         .LitWindows = {"id_panel_bonus_2"}, .fShadeWait = 2, .Boosters = {M3_BONUS_2, M3_BONUS_5}},
        {.sID = "level_7_use_trident", .sText = "tutorial_use_panel_bonus_2", .lPosCode = 6,
         .sEventBlock = "event_use_panel_bonus", .sLink = "level_7_complete_level", .lArrowAngleCode = kNoArrow,
         .LitNodes = {27, 28, 29, 30, 31, 32, 39, 40, 41, 42, 43, 44,
                      51, 52, 53, 54, 55, 56, 63, 64, 65, 66, 67, 68}},
        {.sID = "level_7_complete_level", .sText = "tutorial_complete_level_gold_coins", .lPosCode = 4,
         .sEventBlock = "event_map_action", .fLinkTimer = 5},

        // Chests, chains
        {.sID = "open_level_10", .sText = "tutorial_collectable_object", .lPosCode = 5,
         .sEventBlock = "event_map_action", .fLinkTimer = 20,
         .LitNodes = {4, 72, 73, 74, 75, 76, 77, 78, 79, 80}, .fShadeWait = 2},
        {.sID = "open_level_11", .sText = "tutorial_holder_chain", .lPosCode = 6,
         .sEventBlock = "event_combo", .sLink = "level_11_complete_level",
         .lNode0 = 10, .lNode1 = 11, .LitNodes = {11, 10, 17, 24}, .fShadeWait = 2},
        {.sID = "level_11_complete_level", .sText = "tutorial_complete_level_2", .lPosCode = 4,
         .sEventBlock = "event_map_action", .fLinkTimer = 5},

        // Stone
        {.sID = "open_level_41", .sText = "tutorial_blocker_stone", .lPosCode = 6,
         .sEventBlock = "event_map_action", .sLink = "level_41_make_bonus", .fLinkTimer = 15,
         .LitNodes = {28, 29, 30, 31, 40, 43, 52, 55, 64, 67, 76, 77, 78, 79}, .fShadeWait = 2},
        {.sID = "level_41_make_bonus", .sText = "tutorial_make_bonus_1", .lPosCode = 6,
         .sEventBlock = "event_combo", .sLink = "level_41_use_bonus",
         .lNode0 = 7, .lNode1 = 19, .LitNodes = {7, 19, 17, 18, 20}},
        {.sID = "level_41_use_bonus", .sText = "tutorial_use_bonus_1", .lPosCode = 6,
         .sEventBlock = "event_map_blast", .sLink = "level_41_complete_level",
         .lNode0 = 19, .lNode1 = 19, .LitNodes = {19}},
        {.sID = "level_41_complete_level", .sText = "tutorial_complete_level_2", .lPosCode = 6,
         .sEventBlock = "event_map_action", .fLinkTimer = 10},
    };
    // The table is a static local: built on the first call, then the same object for each later
    // one. Callers get a reference to it and not a copy, which FindTutorialStep relies on when it
    // hands out the address of an entry.
    return steps;
}
// clang-format on

const M3TutorialState* FindTutorialStep(std::string_view id) {
    // Goes through the entries in order and compares each sID with the whole id, case included.
    // Were two entries to share an id, the first would win and the second never be found, so ids
    // have to stay unique.
    const auto found = std::ranges::find(TutorialSteps(), id, &M3TutorialState::sID);
    // Null is an ordinary answer and callers have to test for it: levels 1 to 7 have an entry, but
    // "open_level_8" has none. A pointer that isn't null stays good for the rest of the run,
    // because the table is constant and its entries never move.
    return found == TutorialSteps().end() ? nullptr : &*found;
}
