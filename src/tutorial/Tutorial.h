// The part of the game core that leads a new player: it starts and ends the tutorial, hands events to it, and
// keeps what it allows: one control, one swap. Around the awaited place the screen darkens, and an arrow
// points at it.
#pragma once

#include "game/Game.h"
#include "tutorial/WinM3AreaShade.h"

class Tutorial : public virtual Game {
public:
    void SetTutorialState(const std::string& id = "") override;  // a step; "" ends it
    void TutorialEvent(std::string_view sid, int lParam0 = 0) override;
    void StartTutorial() override;
    bool IsTutorialControlBlock(std::string_view id) override;
    M3BoardListener::Tutorial GetTutorial() const override;
    void OnMessageClosed() override;  // the step's text comes back

    void AreaShade(bool v, const WinM3AreaShade::Holes& holes = {});
    void ProcessAreaShade();  // every frame
    void TutorialArrow(bool v, int x = 0, int y = 0, int angle_code = 0);

    int lTutorialNode0 = -1, lTutorialNode1 = -1;  // the one swap that the board allows
};
