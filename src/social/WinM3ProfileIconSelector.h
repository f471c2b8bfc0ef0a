// The portraits to choose from. A tap makes one the player's at once.
#pragma once

#include <vector>

#include "social/WinM3SocialDialog.h"

class WinM3ProfileIconSelector : public WinM3SocialDialog {
public:
    explicit WinM3ProfileIconSelector(GeoS& geo);

    void OnButtonClick(WinG* win) override;

    std::vector<std::shared_ptr<WinG>> IconsList;  // in the order of their codes, from 1
    std::shared_ptr<WinM3List> winList;

private:
    void MakeObjectsList();
    void Pick(int x, int y);
    void Mark(WinG& icon, bool v);
};
