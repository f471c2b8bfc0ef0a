// The part of the game core that leads a new player: which control and which swap are awaited. Nothing yet
// starts it.
#pragma once

#include "game/Game.h"

class Tutorial : public virtual Game {
public:
    void SetTutorialState(const std::string& id = "") override;  // "" ends it
    bool IsTutorialControlBlock(std::string_view id) override;
    M3BoardListener::Tutorial GetTutorial() const override;

    bool bTutorialControlLock = false;             // only the awaited control may act
    std::string sTutorialButtonID;                 // its id; "" for none
    int lTutorialNode0 = -1, lTutorialNode1 = -1;  // the one swap that the board allows
};
