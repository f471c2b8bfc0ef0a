// The panel beside a board, as the board sees it: it shows turns, goals, the prism's charge and the tools.
// WinM3PlayPanel derives from it.
#pragma once

#include "ui/WinG.h"

class M3PanelListener : public WinG {
public:
    using WinG::WinG;

    static constexpr int lRefWidth = 208;  // on a screen 1080 high

    virtual void SetTurns(int /*value*/, bool /*time_level*/ = false) {}
    virtual void SetTaskIcon1(int /*token_id*/) {}
    virtual void SetTaskIcon2(int /*token_id*/) {}
    virtual void SetTaskProgress1(int /*progress*/, int /*total*/) {}
    virtual void SetTaskProgress2(int /*progress*/, int /*total*/) {}
    virtual void ClearChecks() {}
    virtual void SetCharge(double /*part*/) {}
    virtual void SetChargeGlow() {}
    virtual void SelectBonus(int /*code*/) {}       // -1: none
    virtual void UpdateBonusState(int /*code*/) {}  // the number owned has changed; -1: of all
};
