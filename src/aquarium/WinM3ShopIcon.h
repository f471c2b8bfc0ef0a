// A tile of the shop: an item's picture with its price, or how many of it are stored, or how many levels open
// it; and marks for what is new. In a dialog a decoration can stand in it alive, lit and swaying.
//
// The shop has few tiles and fills them again and again: a picture is asked for
// only near the strip that is seen.
#pragma once

#include <string>

#include "engine/RECT.h"
#include "screens/WinM3ItemPicture.h"

class AquaDecor;
class WinButton;
class WinText;

class WinM3ShopIcon : public WinM3ItemPicture {
public:
    explicit WinM3ShopIcon(GeoS& geo, const std::string& mask = "interface/shop_item_alpha.png");
    const char* GetClass() const override { return "WinM3ShopIcon"; }

    void Set(const ItemDesc& desc);                  // as a tile
    void SetScissorRect(const RECT& rect);           // the strip: near it, the picture loads
    void SetDecorPreviewMode(const ItemDesc& desc);  // alive, if it is a decoration

    // The card's foot, dark, with what is written at that height in its middle: the picture may be as light
    // as the letters.
    void PlaceFoot(double text_middle);

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void Release() override;

    const ItemDesc* Desc = nullptr;  // the item shown
    int lSlotIndex = -1;             // its place in the strip, -1 for none
    bool bActive = true;             // the player has reached its level

    std::shared_ptr<WinText> winPrice, winLevelsToGo, winDevInfo;
    std::shared_ptr<WinG> winFoot, winPriceIcon, winNotInShop;
    std::shared_ptr<WinButton> winNewShopItem;

private:
    void SetLevelsToGo(int levels);  // 0: none
    void SetStoreNum(int count);
    void SetPrice(int coins);
    void SetNewShopItem(bool v);
    void SetNotInShop(bool v);
    void SetDevInfo();
    std::shared_ptr<WinText> AddText(uint32_t color);

    bool bImageSet = false;  // the picture has been asked for
    double fFadeTime = 0;    // seconds that it has been there
    std::shared_ptr<AquaDecor> decor;
    double fDecorScale = 1;
    uint32_t dwCausticProcessFrame = 0;  // of the background, as last seen
};
