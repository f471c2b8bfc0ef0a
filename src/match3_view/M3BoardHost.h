// What the window of a board asks of the game around it. The game core implements it:
//     winmap = root.NewChild<WinM3Map>(*this);
// A test overrides what it needs.
#pragma once

#include <string_view>

#include "base/ItemDesc.h"
#include "match3/M3BoardListener.h"
#include "match3/TokenDesc.h"

class M3BoardHost {
public:
    virtual ~M3BoardHost() = default;

    virtual const TokenDescs& GetTokenDescs() = 0;  // of the whole game: made once, they outlive every board
    virtual const ItemDesc* GetLevelRecord(int /*level*/) { return nullptr; }

    virtual M3BoardListener::Tutorial GetTutorial() const { return {}; }
    virtual void TutorialEvent(std::string_view /*sid*/, int /*lParam0*/ = 0) {}

    virtual void ResetDeltaTime() {}        // this frame takes long: nothing may jump by it
    virtual void UseBonus(int /*code*/) {}  // a tool was spent; the player's state already shows it
    virtual int GetStarsNum() { return 0; }
    virtual void OpenNoTurns(bool /*v*/, bool /*bContinueLevel*/ = false) {}  // lost, unless turns are bought
};
