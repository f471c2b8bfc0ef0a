// What the shop and the friends window have around their lists: tabs above, an arrow at each side, and the
// line that closes the frame below.
#pragma once

#include <memory>
#include <vector>

#include "aquarium/WinM3ShopTab.h"

using ShopTabs = std::vector<std::shared_ptr<WinM3ShopTab>>;

// One more tab. Its command is "set_tab", with its place in lParam0 and the type in sCommandArg0.
void AddShopTab(WinG& window, ShopTabs& tabs, const char* type, const char* icon, WinClick onClick);

// The commands are "next" and "prev".
std::shared_ptr<WinButton> AddShopArrow(WinG& window, bool bNext, WinClick onClick);

std::shared_ptr<WinG> AddShopBottomLine(WinG& window);
