/*
 * Shows the items of one tab as a scrolling strip and reuses a small pool of tiles for it.
 * SetActiveTab has the item list filtered and sorted, which also sets the length of the strip and
 * frees the tiles. Scrolling ends in OffsetUpdate, which stores the offset, moves the thumb,
 * shifts the placed tiles and lets UpdateIconsList fill the gaps. A tile's lSlotIndex is the index
 * of its item in ObjectsList, or -1 for none, so the list and the tiles must change together. Tab
 * and offset are also kept in geo, where Init finds them.
 */
#include "aquarium/AquaShop.h"

#include <algorithm>

#include "aquarium/ShopFrame.h"
#include "aquarium/WinM3ShopIcon.h"
#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/ScreenLook.h"
#include "ui/WinStyleBack.h"

namespace {
constexpr int kPageColumns = 4;
constexpr struct {
    const char *type, *icon;
} kTabs[] = {
    {"fish", "interface/icon_tab_fish_2.png"},    {"item", "interface/icon_tab_castle_2.png"},
    {"stone", "interface/icon_tab_stones_2.png"}, {"plant", "interface/icon_tab_seaweed_2.png"},
    {"coral", "interface/icon_tab_coral_2.png"},  // shells too
};
}  // namespace

AquaShop::AquaShop(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetSize(geo.lWidth - Px(200), Px(550 * fInterfaceScale));
    Move((geo.lWidth - lWidth) / 2., (geo.lHeight - lHeight) / 2. + Px(32));
    AddFrame();
    AddScrollBar();
    // The last of the five tabs starts at 128 + 4 * 220 = 1008 units and ends at 1248. If that
    // passes the close button, the tabs move to nine tenths of their x, the last one to about 907.
    // The button must exist by then, so AddFrame runs before this.
    for (const auto& tab : kTabs) AddShopTab(*this, TabsList, tab.icon, Bind(this, &AquaShop::OnButtonClick));
    // The close button stays free.
    if (TabsList.back()->x + TabsList.back()->lWidth > winCloseButton->x)
        for (const auto& tab : TabsList) tab->Move(0.9 * tab->x, tab->y);
}

void AquaShop::AddFrame() {
    winBack = NewChild<WinStyleBack>();
    winBack->SetSize(lWidth, lHeight);
    winCloseButton = NewCloseButton(*this, "close_shop", Bind(this, &AquaShop::OnButtonClick));
    winNextButton = AddShopArrow(*this, true, Bind(this, &AquaShop::OnButtonClick));
    winPrevButton = AddShopArrow(*this, false, Bind(this, &AquaShop::OnButtonClick));
}

void AquaShop::AddScrollBar() {
    winBottomLine = AddShopBottomLine(*this);
    winScrollBack = winBottomLine->NewChild<WinG>();
    winScrollBack->SetTech("font");
    winScrollBack->SetSize(winBottomLine->lWidth - Px(360), Px(38));
    winScrollBack->Move((winBottomLine->lWidth - winScrollBack->lWidth) / 2, Px(45));
    winScrollBack->lRoundRect = int(Px(24));
    winScrollBack->SetGradientFill3(0xFF0A4C9E, 0xFF0F62BE, 0xFF1676D8, 0, 0.5, 1);
    winScroll = winScrollBack->NewChild<WinG>();
    winScroll->SetTech("font");
    winScroll->SetSize(winScrollBack->lWidth, winScrollBack->lHeight);
    winScroll->lRoundRect = int(Px(24));
    winScroll->SetGradientFill3(0xFFD8F2FF, 0xFFA6DCFB, 0xFF76C0EE, 0, 0.5, 1);
}

// At the place where it was left. The tutorial points at the first fish.
void AquaShop::Init() {
    if (Game::me->bTutorialControlLock) geo.lAquaShopActiveTab = 0, geo.lAquaShopOffsetX = 0;
    // Read before SetActiveTab, which can end in OffsetUpdate and so overwrite the stored offset
    // with that of the tab.
    const double offset = geo.lAquaShopOffsetX;
    SetActiveTab(std::clamp(geo.lAquaShopActiveTab, 0, int(TabsList.size()) - 1));
    scroll.MoveTo(offset);
    OffsetUpdate();
}

// Each tab keeps its place in the strip as long as the shop is open.
void AquaShop::SetActiveTab(int tab) {
    if (tab == lActiveTab) return;
    // At the first call lActiveTab is -1 and there is no offset to keep.
    if (lActiveTab >= 0) TabsList[lActiveTab]->fListOffset = scroll.Offset();
    ShowActiveTab(TabsList, tab);
    lActiveTab = geo.lAquaShopActiveTab = tab;
    // Filters by lActiveTab, so that is set first. It also sets the strip's length, which has to
    // be known before the tab's offset is restored.
    MakeObjectsList();
    scroll.MoveTo(TabsList[tab]->fListOffset);
    OffsetUpdate();
}

// By the level that opens them. What no level of the game opens is for developers.
void AquaShop::MakeObjectsList() {
    ObjectsList.clear();
    // An item without a "shop" field counts as for sale.
    const auto bForSale = [](const ItemDesc& desc) { return !desc.Has("shop") || desc.Int("shop") != 0; };
    for (const ItemDesc& desc : Game::me->DBList) {
        const int level = desc.Int("level");
        const bool bListed =
            geo.bShowDevOptions || (level >= 1 && level <= geo.lMaxGameLevel && bForSale(desc));
        if (bListed && desc.Text("cclass") != "back" && desc.Text("type") == kTabs[lActiveTab].type)
            ObjectsList.push_back(&desc);
    }
    // Items that are not for sale go last and share the key 0, so the stable sort leaves them in
    // the order of the database. Levels 3 and 1 and an unsold item come out as 1, 3, unsold.
    std::ranges::stable_sort(ObjectsList, {}, [&](const ItemDesc* desc) {
        return std::pair(!bForSale(*desc), bForSale(*desc) ? desc->Int("level") : 0);
    });

    icon_size = int(Px(220 * fInterfaceScale));
    step = icon_size + int(Px(20));
    // Both rows and the gap between them are taken off the height, and half of what is left goes
    // over the upper row.
    border_offset = int((winBottomLine->y + Px(12) - 2 * icon_size - Px(20)) / 2);  // above the bar
    border_offset_x = int(Px(60));
    // Rounded up: 5 items need 3 columns. The strip is then two steps and one icon long, with no
    // gap after the last column.
    const int columns = int(ObjectsList.size() + 1) / 2;
    Strip = RECT(screen_pos.x + border_offset_x, screen_pos.y, screen_pos.x + lWidth - border_offset_x,
                 screen_pos.y + lHeight);
    scroll.SetLength(columns > 0 ? (columns - 1) * step + icon_size : 0, Strip.Width());
    MakeTiles();
}

// As many as can be seen, and some to both sides. They are drawn under the tab, the buttons and the bar.
void AquaShop::MakeTiles() {
    // A strip 1000 wide with a step of 350 gets 2 * 2 + 4 = 8 tiles, which is four columns: two
    // whole steps and one column more for each side.
    const size_t needed = size_t(2 * (Strip.Width() / step) + 4);
    while (IconsList.size() < needed) {
        auto tile = NewChild<WinM3ShopIcon>();
        tile->SetSize(icon_size, icon_size);
        IconsList.push_back(tile);
    }
    // The old slots belong to the list of the tab before, so each tile starts out free.
    for (const auto& tile : IconsList) {
        tile->lSlotIndex = -1;
        tile->bVisible = false;
    }
}

// Slots run down first, then across: slot 5 lies in column 2, lower row. Visibility is judged
// after Move, from the new screen_pos, and a tile that merely touches the edge of the strip counts
// as out of sight.
void AquaShop::PlaceTile(WinM3ShopIcon& tile, int slot) {
    tile.lSlotIndex = slot;
    tile.Move(scroll.Offset() + border_offset_x + slot / 2 * step, border_offset + slot % 2 * step);
    tile.bVisible = tile.screen_pos.x < Strip.x2 && tile.screen_pos.x + tile.lWidth > Strip.x1;
}

// The placed tiles move before UpdateIconsList runs, because that turns bVisible off for those
// that have left the strip and so frees them for new slots.
void AquaShop::OffsetUpdate() {
    geo.lAquaShopOffsetX = scroll.Offset();
    PlaceThumb();
    for (const auto& tile : IconsList)
        if (tile->lSlotIndex >= 0) PlaceTile(*tile, tile->lSlotIndex);
    UpdateIconsList();
}

// A slot that comes into sight takes a tile that has left it.
void AquaShop::UpdateIconsList() {
    // The offset falls below zero as the strip moves left. With a strip 1000 wide, a step of 350
    // and an offset of -700, first is 4 and last is 10, so columns 2 to 4 are wanted, as far as
    // the list has items for them.
    const int offset = int(scroll.Offset());
    const int first = std::max(0, -offset / step * 2);
    const int last = std::min(int(ObjectsList.size()), int((Strip.Width() - offset) / step + 1) * 2);
    for (int slot = first; slot < last; ++slot) {
        // This slot has its tile already, and OffsetUpdate has moved it; a second one would show
        // the item twice.
        if (std::ranges::count(IconsList, slot, [](const auto& tile) { return tile->lSlotIndex; })) continue;
        const auto free = std::ranges::find_if(IconsList, [](const auto& tile) { return !tile->bVisible; });
        if (free == IconsList.end()) return;
        PlaceTile(**free, slot);
        (*free)->Set(*ObjectsList[slot]);
    }
}

void AquaShop::UpdateIconsData() {
    for (const auto& tile : IconsList)
        if (tile->lSlotIndex >= 0) tile->Set(*ObjectsList[tile->lSlotIndex]);
}

// Null while no tile holds slot 0, as in an empty tab.
WinM3ShopIcon* AquaShop::GetTutorialShopItem() const {
    const auto first = std::ranges::find(IconsList, 0, [](const auto& tile) { return tile->lSlotIndex; });
    return first == IconsList.end() ? nullptr : first->get();
}

// --- Scrolling

// Its length is the part of the strip that is seen.
void AquaShop::PlaceThumb() {
    // End() is the offset at the far end of the strip, below zero if there is anything to scroll.
    // With 1000 pixels seen and an End() of -1500 the thumb takes 0.4 of the bar, and an offset of
    // -750 puts it halfway. Its size is set first, since ThumbWay reads it. An End() of 0 leaves
    // the thumb at the left and avoids a division by zero.
    const double part = Strip.Width() / (Strip.Width() - scroll.End());
    winScroll->SetSize(part * winScrollBack->lWidth, winScrollBack->lHeight);
    winScroll->Move(scroll.End() < 0 ? scroll.Offset() / scroll.End() * ThumbWay() : 0, 0);
}

int AquaShop::ThumbWay() const {
    return winScrollBack->lWidth - winScroll->lWidth;
}

void AquaShop::onMouseDown(int x, int y) {
    // On the bar the drag gets a factor: with an End() of -1500 and 600 pixels of way it is -2.5,
    // so the strip runs against the thumb. A thumb that fills the bar has no way to go and would
    // make the division fail.
    const bool bOnBar = winScrollBack->IsCursorOver(x, y) && ThumbWay() > 0;
    scroll.Press(x, y, bOnBar ? scroll.End() / ThumbWay() : 1);
}

void AquaShop::onMouseMove(int x, int y) {
    if (!Game::me->bTutorialControlLock && scroll.Drag(x, y)) OffsetUpdate();
}

void AquaShop::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (scroll.ProcessFrame()) OffsetUpdate();
    for (const auto& tile : IconsList) tile->SetScissorRect(Strip);
}

// --- Touches

void AquaShop::OnButtonClick(WinG* win) {
    if (Game::me->bTutorialControlLock) return;
    if (win->sCommand == "close_shop") Game::me->OpenShop(false);
    if (win->sCommand == "next") scroll.TurnPage(1, kPageColumns * step);
    if (win->sCommand == "prev") scroll.TurnPage(-1, kPageColumns * step);
    if (win->sCommand == "set_tab") SetActiveTab(win->lParam0);
}

void AquaShop::ProcessClick(int x, int y) {
    Game& game = *Game::me;
    if (scroll.HasStopped()) return;
    // While the tutorial holds the controls, a touch counts only if it waits for
    // "id_open_shop_buy", and further down only on the tile of slot 0.
    if (game.bTutorialControlLock && game.sTutorialButtonID != "id_open_shop_buy") return;
    for (const auto& tile : IconsList) {
        if (!tile->bVisible || !tile->IsPointInside(x, y, -1)) continue;
        const bool bAllowed = tile->bActive || geo.bShowDevOptions;
        if (!bAllowed || (game.bTutorialControlLock && tile->lSlotIndex != 0)) return;
        game.OpenShopBuy(true, tile->Desc->Text("id"));
        return game.TutorialEvent("id_open_shop_buy");
    }
}

// The strip lies between the frame and what reaches over it; the tabs that are not chosen stand behind both.
void AquaShop::Render(bool) {
    if (!bVisible || IsReleased()) return;
    // From last to first, so that where tabs overlap the one further left lies on top. The test
    // comes before the decrement takes effect, which lets the unsigned index stop at 0.
    for (size_t i = TabsList.size(); i-- > 0;)
        if (int(i) != lActiveTab) TabsList[i]->Render();
    winBack->Render();
    geo.SetScissorRect(true, int(Strip.x1), int(Strip.y1), int(Strip.Width()), int(Strip.Height()));
    for (const auto& tile : IconsList) tile->Render();
    // The scissor is lifted here because the chosen tab, the bar and the buttons reach outside the
    // strip.
    geo.SetScissorRect();
    if (lActiveTab >= 0) TabsList[lActiveTab]->Render();
    for (WinG* win : {static_cast<WinG*>(winCloseButton.get()), winBottomLine.get(),
                      static_cast<WinG*>(winNextButton.get()), static_cast<WinG*>(winPrevButton.get())})
        win->Render();
}
