// The editor of the item that the buy dialog shows: its price, the level from which the shop offers it, and
// whether it does so at all. Changes last until the game ends, unless a server keeps them.
#pragma once

#include "editor/WinM3EditorPanel.h"

class ItemDesc;

class WinM3ItemEditor : public WinM3EditorPanel {
public:
    explicit WinM3ItemEditor(GeoS& geo) : WinM3EditorPanel(geo, 57) {}

    void Init() override;
    void Update();  // the item has changed

private:
    void OnCommand(WinM3EditorButton& button, int part) override;
    void OnNumber(WinM3EditorButton& button) override;
    void ShowItem(const ItemDesc& item);  // in dialog and shop
};
