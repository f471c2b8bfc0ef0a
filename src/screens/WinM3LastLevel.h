// Shown to a player who has finished every level: it offers a random one.
#pragma once

#include "screens/WinM3MessageBase.h"

class WinM3LastLevel : public WinM3MessageBase {
public:
    explicit WinM3LastLevel(GeoS& geo);

    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinButton> winOk;
    std::shared_ptr<WinButton> winPlayRandomLevel;
    std::shared_ptr<WinText> winPlayRandomText;
};
