// The round portrait of whoever wrote an entry of the feed.
#pragma once

#include "teams/WinM3MaskedPicture.h"

class WinM3TeamEventsPlayerIcon : public WinM3MaskedPicture {
public:
    explicit WinM3TeamEventsPlayerIcon(GeoS& geo) : WinM3MaskedPicture(geo, "sprite_mask") {
        SetMask("avatars/icon_mask.png");
    }
};
