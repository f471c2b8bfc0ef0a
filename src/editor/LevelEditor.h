// The part of the game core that opens the tools of the development build: the editor of levels, over a board
// that keeps running, and the editor of shop items, beside the dialog that sells them.
#pragma once

#include "game/Game.h"

class LevelEditor : public virtual Game {
public:
    void ToggleLevelEditor();  // from the main screen, and back
    void CloseLevelEditor();   // to the main screen

    void OpenLevelEditor(bool v) override;
    void OpenItemEditor(bool v) override;

private:
    static constexpr int lPanelWidth = 128;  // pixels of every screen
};
