// Asks whether to buy an item of the shop, or to place one that is stored.
#pragma once

#include "aquarium/WinM3ItemDialog.h"

class WinM3ShopBuy : public WinM3ItemDialog {
public:
    explicit WinM3ShopBuy(GeoS& geo);

    void Set(const std::string& item_id);  // again after a change of the item
    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinButton> winBuyButton, winCancelButton;
    std::shared_ptr<WinButton> winDevOptions;  // for developers: changes the item
    int lStoredNum = 0;                        // above 0: nothing is paid

private:
    void AddDevOptions();
};
