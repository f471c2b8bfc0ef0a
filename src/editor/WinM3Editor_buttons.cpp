// The buttons of the level editor: what each of them shows, and what it does to the board.
#include <algorithm>
#include <span>

#include "editor/WinM3Editor.h"
#include "editor/WinM3EditorButton.h"
#include "editor/WinM3EditorIconsList.h"
#include "engine/GeoS.h"
#include "game/Game.h"
#include "match3_view/WinM3Map.h"

// One button as data. Clicks, typed numbers and picked tokens all look up their row, so a new
// button can often be a row alone. The member pointers name the board field or the editor method
// to use, and null means that the button has no such part.
struct WinM3Editor::Row {
    const char *command, *label;
    unsigned flags = 0;
    struct Action {
        int mode = -1;                                   // edit mode while the button is on, -1 for none
        const char* tokens = nullptr;                    // type of the tokens in its picker, "" for all
        int32_t M3BoardEditor::*number = nullptr;        // shown, and typed
        int32_t M3BoardEditor::*token = nullptr;         // picked
        void (WinM3Editor::*onNumber)(int) = nullptr;    // in place of storing it
        void (WinM3Editor::*onPick)(int) = nullptr;      // the same for a token
        void (WinM3Editor::*onClick)(bool v) = nullptr;  // in place of all that; true: switched on
    } does = {};
    bool bForDevelopers = false;  // only with their options
};

// The order of the rows is the order of the buttons downwards. Commands must be unique, since both
// rows and buttons are found by them. The table is static, so the span and references to its rows
// stay valid.
std::span<const WinM3Editor::Row> WinM3Editor::Rows() {
    using B = M3BoardEditor;
    using E = WinM3Editor;
    constexpr unsigned NUM = BUTTON_NUM_VALUE, ICON = BUTTON_ICON, PART = BUTTON_LPARAM_ON_NUM,
                       ROW = BUTTON_ICONS_LIST, ARROWS = BUTTON_PREV_NEXT;
    static constexpr const char* ALL = "";
    // clang-format off
    static constexpr Row kRows[] = {
        {"edit_map", "EDIT MAP", 0, {.mode = B::EDIT_MAP}},
        {"save_level", "SAVE", 0, {.onClick = &E::SaveLevel}},
        {"load_level", "LEVEL ID", NUM | ARROWS, {.number = &B::lLevelID, .onNumber = &E::LoadLevel}},
        {"auto_test", "TEST LEVEL", 0, {.onClick = &E::TestLevel}},
        {"edit_time_level", "TIME LEVEL", NUM, {.onNumber = &E::SetTimeLevel}},
        {"edit_width", "WIDTH", NUM, {.number = &B::map_nodes_x, .onNumber = &E::SetWidth}},
        {"edit_height", "HEIGHT", NUM, {.number = &B::map_nodes_y, .onNumber = &E::SetHeight}},
        {"edit_turns", "TURNS", NUM, {.number = &B::lLevelDefaultTurnsNum}},
        {"edit_play_tokens_num", "PLAY TOKENS", NUM,
         {.number = &B::lUsedTokensNum, .onNumber = &E::SetPlayTokensNum}},
        {"edit_play_tokens_list", "PLAY TOKENS LIST", ROW, {.tokens = ALL, .onPick = &E::PickPlayToken}},
        {"edit_coins", "COINS", NUM, {.number = &B::lLevelDefaultCoinsNum}},
        {"edit_task1", "TASK1", NUM | ICON,
         {.tokens = ALL, .number = &B::lLevelDefaultTask1Num, .token = &B::lLevelTask1TokenID}},
        {"edit_task2", "TASK2", NUM | ICON,
         {.tokens = ALL, .number = &B::lLevelDefaultTask2Num, .token = &B::lLevelTask2TokenID}},
        {"edit_plates", "PLATES", ICON, {.mode = B::EDIT_PLATES, .tokens = "plate", .token = &B::lBrushID}},
        {"edit_tokens", "TOKENS", ICON, {.mode = B::EDIT_TOKENS, .tokens = ALL, .token = &B::lBrushID}},
        {"edit_holders", "HOLDERS", ICON,
         {.mode = B::EDIT_HOLDERS, .tokens = "holder", .token = &B::lBrushID}},
        {"edit_item_drop", "ITEM DROP", NUM | ICON,
         {.tokens = ALL, .number = &B::lItemDropRule, .token = &B::lItemDropTokenID}},
        {"edit_extra_token", "EXTRA TOKEN", NUM | ICON,
         {.tokens = ALL, .number = &B::lExtraTokenVal, .token = &B::lExtraTokenID}},
        {"edit_transformers", "TRANSFORMERS", 0, {.mode = B::EDIT_TRANSFORMERS}},
        {"edit_clouds", "CLOUDS", NUM | PART,
         {.mode = B::EDIT_CLOUDS, .number = &B::lCloudBrushID, .onNumber = &E::SetCloudBrush}},
        {"edit_drop_nodes", "DROP NODES", 0, {.mode = B::EDIT_DROP_NODES}},
        {"edit_exits", "EXITS", 0, {.mode = B::EDIT_EXITS}},
        {"edit_teleports", "TELEPORTS", NUM | ICON | PART,
         {.mode = B::EDIT_TELEPORTS, .number = &B::lTeleportBrushID}},
        {"edit_random_tokens_num", "RND TOKENS", NUM,
         {.number = &B::lRandomTokensNum, .onNumber = &E::SetRandomTokensNum}},
        {"edit_random_tokens_list", "RND TOKENS LIST", ROW, {.tokens = ALL, .onPick = &E::PickRandomToken}},
        {"edit_cards", "CARDS", NUM | ICON | PART, {.mode = B::EDIT_CARDS, .number = &B::lCardSizeBrushID}},
        {"edit_objects", "OBJECTS", ICON,
         {.mode = B::EDIT_OBJECTS, .tokens = "object", .token = &B::lBrushID}},
        {"edit_bars", "EDIT BARS", 0, {.mode = B::EDIT_BARS}},
        {"test_level", "TEST", NUM},
        {"make_update_file", "MAKE UPDATE FILE"},
        {"close_editor", "EXIT EDITOR", 0, {.onClick = &E::CloseEditor}},
        {"auto_gen", "AUTO GEN", 0, {.onClick = &E::OpenLevelDetector}, true},
    };
    // clang-format on
    return kRows;
}

const WinM3Editor::Row& WinM3Editor::RowOf(const WinM3EditorButton& button) {
    // Compares the text and not the pointers, as sCommand is a std::string. The result is used
    // unchecked, which holds for buttons that MakeButtons has made, because their commands come
    // from this table.
    return *std::ranges::find(Rows(), button.sCommand, &Row::command);
}

void WinM3Editor::MakeButtons() {
    for (const Row& row : Rows()) {
        if (row.bForDevelopers && !geo.bShowDevOptions) continue;
        const auto button = AddButton(row.command);
        button->winmap = &winmap;
        button->Set(row.label, row.flags);
    }
    // Colours the teleport button, so it has to wait until the loop has made it.
    ShowTeleportWay();
}

int WinM3Editor::ValueOf(const Row& row) const {
    // Among the rows that show a number, only the time level has no field for it; it gets the
    // flag, as 0 or 1.
    return row.does.number ? board.*row.does.number : board.bTimeLevel;
}

void WinM3Editor::Update() {
    for (const auto& button : ButtonsList) {
        const Row& row = RowOf(*button);
        const auto& does = row.does;
        if (does.number || does.onNumber) button->SetNumVal(ValueOf(row));
        // Plates, tokens, holders and objects have no number and are passed over here: they share
        // lBrushID, so all four would show the same token.
        if (does.number && does.token) button->SetTokenIcon(board.*does.token);
    }
    GetButton("edit_play_tokens_list")->UpdateIconsList(board.lUsedTokensNum);
    GetButton("edit_random_tokens_list")->UpdateIconsRandomList(board.lRandomTokensNum);
}

// --- Clicks, typed numbers, picked tokens

void WinM3Editor::OnCommand(WinM3EditorButton& button, int part) {
    using Button = WinM3EditorButton;
    const Row& row = RowOf(button);
    const auto& does = row.does;
    const bool v = button.bActive;
    // A click handler replaces everything below and also hears of the button being switched off.
    if (does.onClick) return (this->*does.onClick)(v);
    // At level 0 this arrow falls through to the plain return below, so the number never drops
    // under 0 this way.
    if (part == Button::PREV && board.lLevelID >= 1) return LoadLevel(board.lLevelID - 1);
    if (part == Button::NEXT) return LoadLevel(board.lLevelID + 1);
    if (part == Button::PREV) return;

    // Where the number is a part of its own, as for clouds, a click on the body is left to set the
    // edit mode. For the others, such as turns, the body opens the box.
    const int number_part = row.flags & BUTTON_LPARAM_ON_NUM ? Button::NUMBER : Button::BODY;
    if ((does.number || does.onNumber) && part == number_part) {
        // When the button has gone off there is nothing left to do, as the panel closes the box
        // before it calls this.
        if (v) OpenTextEditBox(button, std::to_string(ValueOf(row)));
        return;
    }
    if (does.mode == M3BoardEditor::EDIT_TELEPORTS && part == Button::ICON) {
        // Flips between 0, the entry, and 1, the exit, without touching the edit mode.
        board.lTeleportBrushWay = 1 - board.lTeleportBrushWay;
        return ShowTeleportWay();
    }
    // Plates set a mode and open a picker, task 1 has only the picker, and exits only the mode.
    // Switching a mode button off returns to EDIT_PLAY.
    if (does.mode >= 0) SetMode(v ? does.mode : int(M3BoardEditor::EDIT_PLAY));
    if (does.tokens) OpenTokensList(v, does.tokens);
}

void WinM3Editor::OnNumber(WinM3EditorButton& button) {
    // The box opens only for rows with a handler or a field, so where the handler is null the
    // field is set.
    const auto& does = RowOf(button).does;
    if (does.onNumber)
        (this->*does.onNumber)(button.lNumValue);
    else
        board.*does.number = button.lNumValue;
}

void WinM3Editor::OnIconsListClick(WinG* win) {
    const int id = win->lParam0;
    // The click that opened the picker has left its button in sLastButtonID.
    WinM3EditorButton& button = *GetButton(sLastButtonID);
    const auto& does = RowOf(button).does;
    // A handler stores the token in a list and redraws that list; the other rows show one token as
    // their icon and keep it in one field.
    if (does.onPick) {
        (this->*does.onPick)(id);
    } else {
        button.SetTokenIcon(id);
        if (does.token) board.*does.token = id;
    }
    OpenTokensList(false);
}

// --- What some buttons do in a way of their own

void WinM3Editor::SaveLevel(bool v) {
    // Only stores the request. The level test uses the same slot, so the later of two requests
    // replaces the earlier one.
    if (v) pAtRest = [this] { OpenLevelCode(); };
}

void WinM3Editor::TestLevel(bool v) {
    if (v) pAtRest = [this] { StartLevelTest(true); };
}

void WinM3Editor::CloseEditor(bool) {
    // Passes the click on to the editor's own handler, with the button as its source. The switch
    // state doesn't matter: a click in either state means leaving.
    pOnButtonClick(GetButton("close_editor"));
}

void WinM3Editor::LoadLevel(int id) {
    winmap.SetLevel(id);
    winmap.PlaceBeside();
    // Copies the board's numbers onto the buttons, so it has to follow the change of level.
    Update();
    Game::me->SetLevel(id);
}

void WinM3Editor::SetTimeLevel(int v) {
    // Only 1 switches it on: a typed 5 switches it off, though the button shows 5 until the next
    // Update.
    board.bTimeLevel = v == 1;
}

void WinM3Editor::SetWidth(int columns) {
    SetMapSize(columns, board.map_nodes_y);
}

void WinM3Editor::SetHeight(int rows) {
    SetMapSize(board.map_nodes_x, rows);
}

// A new size empties the board, so a slip of the finger changes nothing.
void WinM3Editor::SetMapSize(int columns, int rows) {
    const bool bOther = columns != board.map_nodes_x || rows != board.map_nodes_y;
    // On a board of 9 by 9 a typed width of 0 fails the test for at least 1, so nothing is built
    // and the button returns to 9.
    if (bOther && std::min(columns, rows) >= 1 && std::max(columns, rows) <= M3BoardEditor::kMaxEdge)
        winmap.BuildMap(columns, rows);
    GetButton("edit_width")->SetNumVal(board.map_nodes_x);
    GetButton("edit_height")->SetNumVal(board.map_nodes_y);
}

void WinM3Editor::SetPlayTokensNum(int count) {
    board.SetPlayTokensNum(count);
    // Reads the count back from the board instead of trusting what was typed, so button and board
    // agree.
    GetButton("edit_play_tokens_num")->SetNumVal(board.lUsedTokensNum);
    GetButton("edit_play_tokens_list")->UpdateIconsList(board.lUsedTokensNum);
}

void WinM3Editor::SetRandomTokensNum(int count) {
    board.SetRandomTokensNum(count);
    GetButton("edit_random_tokens_num")->SetNumVal(board.lRandomTokensNum);
    GetButton("edit_random_tokens_list")->UpdateIconsRandomList(board.lRandomTokensNum);
}

// The button keeps showing what was typed.
void WinM3Editor::SetCloudBrush(int value) {
    // A typed 7 is stored as 1, and a negative number as 0.
    board.lCloudBrushID = std::clamp(value, 0, 1);
}

void WinM3Editor::PickPlayToken(int id) {
    WinM3EditorButton& list = *GetButton("edit_play_tokens_list");
    // lSelectedIcon is the place in the list that the picked token takes.
    board.SetPlayToken(id, list.lSelectedIcon);
    list.UpdateIconsList(board.lUsedTokensNum);
    // Worked out after the change, so that picking the normal tokens again also clears the flag.
    board.bUsePlayTokensList = !board.IsPlayListNormal();
}

void WinM3Editor::PickRandomToken(int id) {
    WinM3EditorButton& list = *GetButton("edit_random_tokens_list");
    board.SetRandomToken(id, list.lSelectedIcon);
    // A pick can change how many tokens there are, so the number on the neighbouring button is
    // refreshed too.
    GetButton("edit_random_tokens_num")->SetNumVal(board.lRandomTokensNum);
    list.UpdateIconsRandomList(board.lRandomTokensNum);
}

void WinM3Editor::ShowTeleportWay() {
    constexpr uint32_t kEntry = 0xFF0000, kExit = 0x00FF00;
    // Red stands for the entry and green for the exit; this colour is how the button tells which
    // of them the brush sets.
    GetButton("edit_teleports")->SetIconColor(board.lTeleportBrushWay == 0 ? kEntry : kExit);
}
