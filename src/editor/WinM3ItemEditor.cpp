/*
 * Shows the fields of the current shop item on a column of buttons and writes typed numbers back
 * into it. A confirmed number goes into the item as text, then to the open shop windows, and last
 * to the server if there is one. The item is looked up anew for each step, and without one nothing
 * is shown or changed.
 */
#include "editor/WinM3ItemEditor.h"

#include <algorithm>

#include "aquarium/AquaShop.h"
#include "aquarium/WinM3ShopBuy.h"
#include "editor/WinM3EditorButton.h"
#include "engine/GeoS.h"
#include "game/Game.h"

namespace {
constexpr struct {
    const char *command, *label;
    const char* field;  // of the item, null for none
    // False for the ID, which is shown but opens no box.
    bool bEdited;
} kRows[] = {
    {"edit_price", "PRICE", "price", true},          {"edit_level", "LEVEL", "level", true},
    {"edit_shop", "IN SHOP", "shop", true},          {"obj_id", "ID", "id", false},
    {"close_editor", "EXIT EDITOR", nullptr, false},
};
}  // namespace

void WinM3ItemEditor::Init() {
    // Without an item no buttons are made and the wheel isn't bound either.
    if (!geo.CurrentShopObjectDesc) return;
    WinM3EditorPanel::Init();
    for (const auto& row : kRows)
        AddButton(row.command)->Set(row.label, row.field ? unsigned(BUTTON_NUM_VALUE) : 0);
    Update();
}

void WinM3ItemEditor::Update() {
    const ItemDesc* item = geo.CurrentShopObjectDesc;
    if (!item) return;
    for (const auto& row : kRows)
        if (row.field) GetButton(row.command)->SetNumVal(item->Int(row.field));
}

void WinM3ItemEditor::OnCommand(WinM3EditorButton& button, int) {
    if (button.sCommand == "close_editor") return Game::me->OpenItemEditor(false);
    const auto& row =
        *std::ranges::find(kRows, button.sCommand, [](const auto& each) { return each.command; });
    const ItemDesc* item = geo.CurrentShopObjectDesc;
    // Rows without a field are never edited, so the field isn't null here.
    if (item && row.bEdited && button.bActive) OpenTextEditBox(button, item->Text(row.field));
}

// "IN SHOP" keeps showing what was typed.
void WinM3ItemEditor::OnNumber(WinM3EditorButton& button) {
    ItemDesc* item = geo.CurrentShopObjectDesc;
    if (!item) return;
    const int number = button.lNumValue;
    if (button.sCommand == "edit_price") {
        item->Set("price", std::to_string(number));
        // Derived from the price, so both have to change together.
        item->Set("sp", std::to_string(ItemDatabase::PriceToSP(number)));
    }
    if (button.sCommand == "edit_level") item->Set("level", std::to_string(number));
    // Any number but 0 counts as yes: a typed 5 is stored as 1.
    if (button.sCommand == "edit_shop") item->Set("shop", number == 0 ? "0" : "1");
    ShowItem(*item);
    // Sends all three values, read back from the item after the change, whichever of them was
    // typed.
    if (IServer* server = Game::me->DataServer.get())
        server->DevUpdateItem(item->Int("id"), item->Int("price"), item->Int("level"), item->Int("shop"));
}

void WinM3ItemEditor::ShowItem(const ItemDesc& item) {
    const Game& game = *Game::me;
    // Either window may be closed, so each is tested by itself.
    if (game.winShopBuy) game.winShopBuy->Set(item.Text("id"));
    if (game.winShop) game.winShop->UpdateIconsData();
}
