// One row of the leaderboard: position, portrait, name, achievements, level.
#pragma once

#include "server/M3LeaderboardUser.h"
#include "social/WinM3ListRow.h"
#include "social/WinM3Portrait.h"
#include "ui/WinText.h"

class WinM3LeaderboardIcon : public WinM3ListRow {
public:
    explicit WinM3LeaderboardIcon(GeoS& geo);

    void Set(int position, const M3LeaderboardUser& user);  // once, after the row has got its size

    std::shared_ptr<WinText> winPos, winName, winAchiev, winLevel;
    std::shared_ptr<WinM3Portrait> winPlayerIcon;

private:
    void ShowPicture() override;
    std::shared_ptr<WinText> AddText(const std::string& text, double height, uint32_t color = 0xFFFFFF);

    // Of the portrait, until it is in sight
    int lIconCode = 0;
    std::string sIconAddress;
};
