// Asks whether to sell the selected fish or decoration for half its price.
#pragma once

#include "aquarium/WinM3ItemDialog.h"

class WinM3Sell : public WinM3ItemDialog {
public:
    explicit WinM3Sell(GeoS& geo);

    void Set(const std::string& item_id);
    void OnButtonClick(WinG* win) override;
};
