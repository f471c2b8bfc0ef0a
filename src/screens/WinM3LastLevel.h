// Shown to a player who has finished every level: it offers a random one.
#pragma once

#include "screens/WinM3MessageBase.h"

class WinM3LastLevel : public WinM3MessageBase {
public:
    explicit WinM3LastLevel(GeoS& geo);

    std::shared_ptr<WinButton> winOk;
    std::shared_ptr<WinButton> winPlayRandomLevel;  // "?"
    std::shared_ptr<WinText> winPlayRandomText;

    static constexpr int lRefHeight = 400;  // the least

private:
    void AddOk();
    void AddRandomLevel();
    bool ProcessCommand(const std::string& command) override;
};
