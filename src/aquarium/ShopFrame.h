// What the shop and the friends window have around their lists: tabs above, an arrow at each side, and the
// line that closes the frame below.
#pragma once

#include <memory>
#include <vector>

#include "aquarium/WinM3ShopTab.h"

using ShopTabs = std::vector<std::shared_ptr<WinM3ShopTab>>;

void AddShopTab(WinG& window, ShopTabs& tabs, const char* icon, WinClick onClick);  // one more
void ShowActiveTab(const ShopTabs& tabs, int place);

// The commands are "next" and "prev".
std::shared_ptr<WinButton> AddShopArrow(WinG& window, bool bNext, WinClick onClick);

std::shared_ptr<WinG> AddShopBottomLine(WinG& window);
