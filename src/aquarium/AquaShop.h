// The shop: five tabs of fish and decorations for coins. The items of a tab stand in a strip of two rows that
// follows a finger, a scroll bar and two arrows. A touch on an item opens the dialog that sells it.
//
// Only a few tiles exist, a little more than are seen; they are filled anew as the strip moves.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/RECT.h"
#include "ui/Scroll.h"
#include "ui/WinG.h"

class ItemDesc;
class WinButton;
class WinM3ShopIcon;
class WinM3ShopTab;
class WinStyleBack;

class AquaShop : public WinG {
public:
    explicit AquaShop(GeoS& geo);
    void Init() override;

    void SetActiveTab(int tab);
    void UpdateIconsData();                      // prices or levels have changed
    WinM3ShopIcon* GetTutorialShopItem() const;  // the first tile

    void OnButtonClick(WinG* win);
    void ProcessClick(int x, int y) override;
    void onMouseDown(int x, int y) override;
    void onMouseMove(int x, int y) override;
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    std::vector<std::shared_ptr<WinM3ShopTab>> TabsList;
    std::vector<std::shared_ptr<WinM3ShopIcon>> IconsList;
    std::shared_ptr<WinButton> winCloseButton, winNextButton, winPrevButton;
    Scroll scroll{geo, Scroll::ACROSS, Scroll::STAYS};
    static constexpr double fInterfaceScale = 1.5;

private:
    void AddFrame();
    void AddScrollBar();

    // The strip
    void MakeObjectsList();
    void MakeTiles();
    void PlaceTile(WinM3ShopIcon& tile, int slot);
    void OffsetUpdate();
    void UpdateIconsList();
    void PlaceThumb();
    int ThumbWay() const;  // how far it can go

    std::shared_ptr<WinStyleBack> winBack;
    std::shared_ptr<WinG> winBottomLine, winScrollBack, winScroll;
    std::vector<const ItemDesc*> ObjectsList;  // of the tab; an item's place is its slot
    int lActiveTab = -1;

    int icon_size = 0;  // pixels
    int step = 0, border_offset = 0, border_offset_x = 0;
    RECT Strip;  // on the screen
};
