// What opens over the teams window: a team and its members, with one button below.
#pragma once

#include "teams/WinM3TeamInfoList.h"
#include "teams/WinM3TeamWindow.h"

class WinM3TeamPopup : public WinM3TeamWindow {
public:
    const int team_id;
    std::shared_ptr<WinM3TeamInfoList> winFrame;

protected:
    WinM3TeamPopup(GeoS& geo, int team_id, const std::string& caption, const std::string& command);
};
