// The dialog after a won level: the coins that it brought, and what is new in the shop. The coins are
// credited elsewhere; this only shows them.
#pragma once

#include "screens/SlideIn.h"
#include "screens/WinM3Dialog.h"

class WinM3LineItem;
class WinM3Map;
class WinM3ItemPicture;

class WinM3LevelResult : public WinM3Dialog {
public:
    WinM3LevelResult(GeoS& geo, WinM3Map* winmap);

    void AnimateTo(double x, double y);
    void SetNewShopItem(const std::string& id);            // of the item database; nothing for an unknown one
    void ProcessFrame(bool bProcessList = true) override;  // waits until the picture of that item is there
    void OnButtonClick(WinG* win) override;

    std::shared_ptr<WinG> winResultBlock;
    std::shared_ptr<WinG> winResultBlockSeparator;
    std::shared_ptr<WinM3LineItem> winLevelBonus, winMovesBonus, winStarsBonus, winTotalBonus;
    std::shared_ptr<WinButton> winOk;
    std::shared_ptr<WinG> winReward;            // a cheerful picture, where no new item needs the place
    std::shared_ptr<WinM3ItemPicture> winIcon;  // none when nothing is new
    std::shared_ptr<WinText> winIconText;

private:
    std::shared_ptr<WinM3LineItem> AddLine(int coins, const char* sid, uint32_t color = 0xEAF6FF);

    SlideIn entry;
};
