// What the dialogs about one item share: its large picture, alive if it is a decoration, with name, star
// points and coins, and two buttons below.
#pragma once

#include "screens/WinM3Dialog.h"

class ItemDesc;
class WinM3ShopIcon;

class WinM3ItemDialog : public WinM3Dialog {
public:
    explicit WinM3ItemDialog(GeoS& geo);

    std::shared_ptr<WinM3ShopIcon> winIcon;
    std::shared_ptr<WinText> winName, winSP, winPrice;
    std::shared_ptr<WinG> winPriceIcon;
    std::string sObjectID;

protected:
    void ShowItem(const ItemDesc& desc, const std::string& sp_sign);
    void ShowCoins(int coins);
    void ShowStored(int count);  // in the place of the coins
    std::shared_ptr<WinButton> AddActionButton(ButtonColor color, const std::string& command, bool bRight);
    void SetCaption(WinButton& button, const char* sid, double ref_height = 70);
};
