/*
 * Lays out token pictures from left to right, in as many columns as fit between its own x and the
 * right edge of the screen, and forwards clicks to its owner's handler. It has to be moved into
 * place before the first AddToken, which reads x.
 */
#include "editor/WinM3EditorIconsList.h"

#include <algorithm>

#include "base/ItemDesc.h"
#include "engine/GeoS.h"
#include "screens/ScreenLook.h"
#include "ui/WinButton.h"

WinM3EditorIconsList::WinM3EditorIconsList(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetBackColor(0x2F3C2F);
}

void WinM3EditorIconsList::AddToken(const ItemDesc& desc) {
    auto icon = NewChild<WinButton>();
    IconsList.push_back(icon);
    lIconHeight = int(Px(80));
    icon->SetSize(lIconHeight, lIconHeight);
    const int columns = std::max(1, (geo.lWidth - x) / lIconHeight);
    // The icon is in the list already, so the first gets cell 1. With 10 columns the tenth opens
    // row 1.
    const int cell = int(IconsList.size()), row = cell / columns;
    icon->Move((cell % columns) * (lIconHeight + 1), row * lIconHeight);
    SetTokenPicture(*icon, desc, desc.Text("icon"), true);
    icon->lParam0 = desc.Int("id");
    icon->sCommand = "icons_list";
    icon->pOnButtonClick = Bind(this, &WinM3EditorIconsList::OnButtonClick);
    SetSize(columns * lIconHeight, (row + 1) * lIconHeight);
}
