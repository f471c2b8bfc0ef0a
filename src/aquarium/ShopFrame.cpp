/*
 * Builds the tabs, arrows and bottom line of a shop as children of the window passed in. Clicks go
 * to the caller's handler, which can tell them apart by sCommand and, for tabs, by lParam0.
 */
#include "aquarium/ShopFrame.h"

#include <utility>

// The place is the number of tabs before this one is added, so the order of calls is the order on
// the screen. At 240 wide and 220 apart, neighbours overlap by 20 units.
void AddShopTab(WinG& window, ShopTabs& tabs, const char* icon, WinClick onClick) {
    auto tab = window.NewChild<WinM3ShopTab>();
    const int place = int(tabs.size());
    tab->SetSize(window.Px(240), window.Px(110));
    tab->Move(window.Px(128 + 220 * place), -window.Px(74));
    tab->SetActive(false);
    tab->SetIcon(icon);
    tab->lParam0 = place;
    tab->sCommand = "set_tab";
    tab->pOnButtonClick = std::move(onClick);
    tabs.push_back(tab);
}

void ShowActiveTab(const ShopTabs& tabs, int place) {
    for (const auto& tab : tabs) tab->SetActive(tab->lParam0 == place);
}

std::shared_ptr<WinButton> AddShopArrow(WinG& window, bool bNext, WinClick onClick) {
    auto arrow = window.NewChild<WinButton>();
    arrow->SetSize(window.Px(96), window.Px(192));
    arrow->SetShader("sprite_copy_a");
    arrow->SetImage("interface/shop_button_next.png");
    // Both arrows straddle the window's sides: the left one runs from -59 to 37 units.
    arrow->Move(bNext ? window.lWidth - window.Px(36) : -window.Px(59),
                (window.lHeight - arrow->lHeight) / 2);
    // One picture serves both arrows; swapped u ends mirror it.
    if (!bNext) arrow->SetUV(1, 0, 0, 1);
    arrow->sCommand = bNext ? "next" : "prev";
    arrow->pOnButtonClick = std::move(onClick);
    return arrow;
}

std::shared_ptr<WinG> AddShopBottomLine(WinG& window) {
    auto line = window.NewChild<WinG>();
    line->SetTech("font");
    line->SetShader("sprite_copy_mirror_h");
    line->SetUVMode(2);
    line->SetSize(window.lWidth - window.Px(66), window.Px(120));
    line->Move(window.Px(33), window.lHeight - window.Px(89));
    line->SetImage("interface/window_style_bottom_line_2.png");
    return line;
}
