// What the windows about players have in common: a tall frame with its title above, and in most of them a
// list that fills it.
#pragma once

#include "screens/WinM3Dialog.h"
#include "social/WinM3List.h"

class WinM3SocialDialog : public WinM3Dialog {
protected:
    static constexpr double kRefFullHeight = 950;
    WinM3SocialDialog(GeoS& geo, const std::string& title, double ref_height = kRefFullHeight);

    std::shared_ptr<WinM3List> AddList();
};
