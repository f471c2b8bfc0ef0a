// The part of the game core that shows effects over everything: coins that fly to
// their counter, rings on the glass.
#pragma once

#include <vector>

#include "game/Game.h"

class Effects : public virtual Game {
public:
    WinM3Fx* NewFx(const std::string& id, double x, double y, int lparam0 = 0, int lparam1 = 0,
                   const std::string& sparam0 = "") override;
    int GetFxNum() const { return int(FxList.size()); }
    void ClearFx();    // coins and gems on their way are there at once
    void ProcessFx();  // every frame: those that are over go

    std::vector<std::shared_ptr<WinM3Fx>> FxList;
};
