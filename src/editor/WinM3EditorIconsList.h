// The picker of tokens: their pictures in a grid. A click hands over the picture, whose lParam0 is the
// token's id. The first cell stays empty and stands for no token, and so do the gaps.
#pragma once

#include <memory>
#include <vector>

#include "ui/WinG.h"

class ItemDesc;
class WinButton;

class WinM3EditorIconsList : public WinG {
public:
    explicit WinM3EditorIconsList(GeoS& geo);

    void AddToken(const ItemDesc& desc);  // in the next cell
    void ProcessClick(int, int) override { OnButtonClick(this); }
    void OnButtonClick(WinG* win) { pOnButtonClick(win); }

    std::vector<std::shared_ptr<WinButton>> IconsList;
    int lIconHeight = 80;  // pixels of a cell's edge
};
