// The development build with its level editor open, worked by pointer and keys.
//
//     EditorScreen game;
//     game.Press("edit_turns");                  // the button, wherever the column stands
//     game.Type("12", StageKey::Enter);
//     game.TapCell(30);
#pragma once

#include "editor/WinM3Editor.h"
#include "editor/WinM3EditorButton.h"
#include "editor/WinM3EditorIconsList.h"
#include "match3_view/WinM3Map.h"
#include "screens/GameScreen.h"
#include "screens/WinM3Options.h"
#include "ui/WinButton.h"

// Builds a whole game at 1920 by 1080, opens the level editor from the constructor and turns
// command names and cell numbers into clicks at screen positions. Press scrolls a button into view
// with Wheel before it clicks; Wheel and Key queue an event on the stage and then run one frame to
// deliver it. Editor, Board and Button follow the game's current pointers at each call, so they
// need an open editor or map.
class EditorScreen : public GameScreen {
public:
    explicit EditorScreen(Gpu* gpu = nullptr) : GameScreen(1920, 1080, gpu, kNetDevelopment) {
        if (!IsReady()) return;
        Run(0.5);
        Open();
    }

    void Open() {
        if (!entry.gamecore->winEdit->bShowButtons) Click(*entry.gamecore->winEdit);
        if (WinG* button = FindButton("edit_level")) Click(*button);
        Run(3.5);  // the opening wave
    }

    WinM3Editor& Editor() const { return *entry.gamecore->winEditor; }
    M3BoardEditor& Board() const { return entry.gamecore->winmap->board; }
    WinM3EditorButton& Button(const char* command) const { return *Editor().GetButton(command); }

    // A click into the button, in pixels from its upper left corner
    void Press(const char* command, int x = 60, int y = 8) {
        WinM3EditorButton& button = Button(command);
        // At most five notches each way, so a button that the wheel can't bring into view ends the
        // loops instead of hanging the test.
        for (int i = 0; i < 5 && button.screen_pos.y < 0; ++i) Wheel(1);
        for (int i = 0; i < 5 && button.screen_pos.y + button.lHeight > geo.lHeight; ++i) Wheel(-1);
        Click(button.screen_pos.x + x, button.screen_pos.y + y);
    }
    void PressNumber(const char* command) { Press(command, Button(command).lWidth - 10, 27); }
    void PressIcon(const char* command) { Press(command, 10, 40); }

    void Wheel(int notches) {
        machine.stage.events.push_back([=](StageListener& listener) { listener.OnWheel(notches); });
        Frame();
    }
    void Key(StageKey key) {
        machine.stage.events.push_back([=](StageListener& listener) { listener.OnKey(key); });
        Frame();
    }
    void Type(const std::string& text, StageKey key) {
        machine.stage.Type(text);
        Key(key);
    }

    // In the open picker
    void Pick(int token_id) {
        for (const auto& icon : Editor().IconsList->IconsList)
            if (icon->lParam0 == token_id) return Click(*icon);
        ADD_FAILURE() << "the picker doesn't offer " << token_id;
    }

    void TapCell(int node, double part_x = 0.5, double part_y = 0.5) {
        const WinM3Map& map = *entry.gamecore->winmap;
        const double size = map.board.node_size;
        // Node 30 on a board nine cells wide is column 3, row 3, so the default parts click 3.5
        // cells right of and below the map's corner.
        Click(map.screen_pos.x + (node % map.board.map_nodes_x + part_x) * size,
              map.screen_pos.y + (node / map.board.map_nodes_x + part_y) * size);
    }
};
