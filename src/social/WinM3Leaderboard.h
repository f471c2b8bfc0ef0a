// The best players, best first. It shows what the game has and asks the server for more;
// rows appear when the answer comes.
#pragma once

#include "social/WinM3SocialDialog.h"

class WinM3Leaderboard : public WinM3SocialDialog {
public:
    explicit WinM3Leaderboard(GeoS& geo);

    void Init() override;  // the rows, from the game's list as it is now
    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinM3List> winList;
};
