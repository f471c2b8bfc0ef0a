// The badge of a team. It takes presses without doing anything, so that none gets through to what is behind.
#pragma once

#include "teams/WinM3MaskedPicture.h"

class WinM3TeamIcon : public WinM3MaskedPicture {
public:
    explicit WinM3TeamIcon(GeoS& geo) : WinM3MaskedPicture(geo, "sprite_mask_ma") { bMouse = true; }

    void Set(const std::string& file, bool bSmall = false) {  // small pictures have a mask of their own
        SetImage(file);
        SetMask(bSmall ? "teams_icons/small/team_icon_mask.png" : "teams_icons/team_icon_mask.png", !bSmall);
    }
};
