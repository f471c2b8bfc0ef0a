/*
 * Fills a shop tile from an item record and draws it, with its picture fading in. Set lays out the
 * texts and marks but only forgets the old picture; SetScissorRect asks for the new one once the
 * tile comes near the visible strip. ProcessFrame then turns the time since the texture became
 * valid into the picture's weight. SetDecorPreviewMode skips the fade and puts a live decoration
 * on a plain ground, which this class itself must process, render and release.
 */
#include "aquarium/WinM3ShopIcon.h"

#include <algorithm>
#include <cmath>

#include "aquarium/AquaBack.h"
#include "aquarium/AquaDecor.h"
#include "aquarium/M3Aquarium.h"
#include "aquarium/Tanks.h"
#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "screens/ScreenLook.h"
#include "ui/WinButton.h"
#include "ui/WinText.h"

namespace {
constexpr double kFadeTime = 0.2;
constexpr uint32_t kPriceColor = 0xDEF1FB;
constexpr double kMargin = 0.012;  // that the mask leaves around the card

// Replaces the first "%s" only; a text without one comes back unchanged.
std::string WithNumber(std::string text, int number) {
    const size_t place = text.find("%s");
    return place == std::string::npos ? text : text.replace(place, 2, std::to_string(number));
}
}  // namespace

WinM3ShopIcon::WinM3ShopIcon(GeoS& geo, const std::string& mask) : WinM3ItemPicture(geo, mask) {
    winFoot = NewPicture(*this, mask, 0);
    winFoot->SetImageColor(0x0B4A9C, 0.93);
}

void WinM3ShopIcon::Set(const ItemDesc& desc) {
    ReleaseImageTexture();
    bImageSet = false;
    fFadeTime = 0;
    Desc = &desc;
    bDecor = desc.Text("cclass") == "decor";
    // An item of level 12 seen at level 9 gives 3 levels to go and an inactive tile; at level 12
    // or above the difference is 0 or less and the tile is active.
    const int levels = desc.Int("level") - geo.lCurrentLevel;
    bActive = levels <= 0;
    // Called with 0 as well, because that removes the text left by the item this tile showed
    // before.
    SetLevelsToGo(std::max(levels, 0));
    if (bActive) {
        const M3StoreItem* stored = Game::As<Tanks>().GetStoreItem(desc.Int("id"));
        if (stored && stored->num > 0)
            SetStoreNum(stored->num);
        else
            SetPrice(desc.Int("price"));
    }
    SetNewShopItem(bActive && !desc.Has("bInBuyLogData"));
    // Has is needed because a missing field also reads as 0, and items without a "shop" field
    // would get the mark.
    SetNotInShop(desc.Has("shop") && desc.Int("shop") == 0);
    SetDevInfo();
}

// --- What stands on the tile

std::shared_ptr<WinText> WinM3ShopIcon::AddText(uint32_t color) {
    auto text = NewChild<WinText>();
    text->SetColor(color);
    text->bDropShadow = true;
    return text;
}

// The lower part of the mask itself, so that it has the card's corners
void WinM3ShopIcon::PlaceFoot(double text_middle) {
    // The foot reaches as far above the text's middle as the card reaches below it, plus the
    // mask's margin at the bottom. On a tile 250 high the card ends at 247; with a text middle of
    // 217 the foot is 3 + 60 = 63 high and begins at 187, so 217 is halfway between 187 and 247.
    const double card_end = (1 - kMargin) * lHeight;
    winFoot->SetSize(lWidth, lHeight - card_end + 2 * (card_end - text_middle));
    winFoot->Move(0, lHeight - winFoot->lHeight);
    // The texture starts at the same fraction of the height as the foot does, 187 / 250 in that
    // example, so the mask is cut and not squeezed.
    winFoot->SetUV(0, double(winFoot->y) / lHeight, 1, 1);
}

void WinM3ShopIcon::SetLevelsToGo(int levels) {
    CloseWin(winLevelsToGo);
    if (levels == 0) return;
    // A locked tile shows neither price nor coin, which may remain from an earlier item.
    CloseWin(winPrice);
    CloseWin(winPriceIcon);
    winLevelsToGo = AddText(0x86DDFF);
    winLevelsToGo->SetParagraph();
    winLevelsToGo->SetSize(0.94 * lWidth, Px(130));
    winLevelsToGo->SetText(WithNumber(Game::me->GetString("sid_beat_n_levels"), levels), Px(50));
    winLevelsToGo->Move((lWidth - winLevelsToGo->lWidth) / 2, lHeight - winLevelsToGo->lHeight - Px(8));
    PlaceFoot(winLevelsToGo->y + winLevelsToGo->lHeight / 2.);
}

void WinM3ShopIcon::SetStoreNum(int count) {
    CloseWin(winPriceIcon);
    if (!winPrice) winPrice = AddText(kPriceColor);
    winPrice->SetText(Game::me->GetString("sid_stored") + ": " + Int2String(count), Px(50));
    // Fitted before the Move, which centres the text by its final width.
    winPrice->FitToWidth(0.92 * lWidth);
    winPrice->Move((lWidth - winPrice->lWidth) / 2, lHeight - winPrice->lHeight - Px(8));
    PlaceFoot(winPrice->y + winPrice->lHeight / 2.);
}

// Coin and number together in the middle
void WinM3ShopIcon::SetPrice(int coins) {
    if (!winPrice) winPrice = AddText(kPriceColor);
    if (!winPriceIcon) {
        winPriceIcon = NewChild<WinG>();
        winPriceIcon->SetTech("font");
        winPriceIcon->SetShader("sprite_copy_a");
        winPriceIcon->SetSize(Px(60), Px(60));
        winPriceIcon->SetImage("interface/coin.png");
    }
    winPrice->SetText(Int2String(coins), Px(70));
    // With a coin 60 wide, a gap of 15 and a number 105 wide, the group takes 180. On a tile 300
    // wide it starts at 60, and the number at 60 + 180 - 105 = 135, just past coin and gap.
    const double width = winPriceIcon->lWidth + Px(15) + winPrice->lWidth;
    const double left = (lWidth - width) / 2, top = lHeight - winPrice->lHeight - Px(4);
    winPriceIcon->Move(left, top + (winPrice->lHeight - winPriceIcon->lHeight) / 2);
    winPrice->Move(left + width - winPrice->lWidth, top);
    PlaceFoot(winPrice->y + winPrice->lHeight / 2.);
}

void WinM3ShopIcon::SetNewShopItem(bool v) {
    if (!v) return CloseWin(winNewShopItem);
    if (winNewShopItem) return;
    const int size = int(0.18 * lWidth), margin = int(0.025 * lWidth);
    winNewShopItem = NewChild<WinButton>();
    winNewShopItem->bMouse = false;
    winNewShopItem->SetSize(size, size);
    winNewShopItem->Move(lWidth - size - margin, margin);
    winNewShopItem->lRoundRect = int(0.4 * size);
    winNewShopItem->SetGradientFill4(0xFFFFE08A, 0xFFFFA726, 0xFFF07A00, 0xFFC85A00, 0, 0.2, 0.8, 1);
    winNewShopItem->SetText("!", Px(80));
}

void WinM3ShopIcon::SetNotInShop(bool v) {
    if (!v) return CloseWin(winNotInShop);
    if (winNotInShop) return;
    const int margin = int(0.1 * lWidth);
    winNotInShop = NewChild<WinG>();
    winNotInShop->SetTech("font");
    winNotInShop->SetSize(lWidth - 2 * margin, lHeight - 2 * margin);
    winNotInShop->Move(margin, margin);
    winNotInShop->SetImage("interface/not_in_shop.png");
}

// Changes that wait on the server, for developers
void WinM3ShopIcon::SetDevInfo() {
    CloseWin(winDevInfo);
    if (!geo.bShowDevOptions || !Desc->Has("mod_data")) return;
    std::string text = "id: " + Desc->Text("id");
    for (const std::string name : {"price", "level", "shop"}) {
        // A price of "100" with a mod_price of "120" adds the line "price: 100->120"; equal texts
        // add nothing. A missing field compares as an empty text.
        const std::string& pending = Desc->Text("mod_" + name);
        if (pending != Desc->Text(name)) text += "\n" + name + ": " + Desc->Text(name) + "->" + pending;
    }
    winDevInfo = AddText(0xFFFFFF);
    winDevInfo->bMultyline = true;
    winDevInfo->SetSize(lWidth, lHeight);
    winDevInfo->SetText(text, Px(40));
}

// --- The picture

void WinM3ShopIcon::SetScissorRect(const RECT& rect) {
    if (bImageSet || !Desc) return;
    // Tiles up to one tile width outside the strip load too, so that pictures are under way before
    // they scroll in. For a strip from 0 to 1000 and tiles 200 wide, that is a left edge from -400
    // to 1200.
    if (screen_pos.x > rect.x2 + lWidth || screen_pos.x + lWidth < rect.x1 - lWidth) return;
    bImageSet = true;
    SetImage(Desc->Text("icon"));
    // A texture that is valid at once is shown in full; otherwise the fade starts from nothing.
    fFadeTime = WinTexture && WinTexture->bValid ? kFadeTime : 0;
}

void WinM3ShopIcon::SetDecorPreviewMode(const ItemDesc& desc) {
    Desc = &desc;
    fFadeTime = kFadeTime;
    SetItem(desc);
    if (!bDecor) return;
    bDecor = false;  // the plain ground needs no cleaning
    SetImage("interface/dummy_shop_icon.jpg");
    if (decor) decor->Release();
    decor = std::make_shared<AquaDecor>(geo);
    decor->bInterfacePreviewMode = true;
    decor->Set(desc);
    const double room_x = std::round(0.9 * lWidth), room_y = std::round(0.78 * 0.9 * lHeight);
    // The smaller ratio makes both sides fit and keeps the proportions: a room of 270 by 211 and a
    // decoration of 540 by 300 give 0.5 and 0.70, so 0.5 is taken.
    fDecorScale = std::min(room_x / decor->lDecorWidth, room_y / decor->lDecorHeight);
}

void WinM3ShopIcon::ProcessFrame(bool bProcessList) {
    WinM3ItemPicture::ProcessFrame(bProcessList);
    // The clock stands still until the texture is valid, so slow loading doesn't use up the fade.
    if (WinTexture && WinTexture->bValid) fFadeTime = std::min(fFadeTime + geo.fDeltaTime, kFadeTime);
    // A locked item's picture stops at half weight: after 0.1 of the 0.2 seconds it has 0.25, an
    // active one 0.5.
    fPictureWeight = (bActive ? 1 : 0.5) * fFadeTime / kFadeTime;
    if (!decor) return;
    decor->ProcessFrame();
    // The tank stands still behind the shop: then its light moves on for this decoration.
    AquaBack& back = *Game::As<Tanks>().AquaBackground;
    // An unchanged counter means that nothing has moved the light since this tile's last frame. It
    // is read again after the update, so that a step made here isn't taken for one of the tank's
    // next time.
    if (back.dwCausticProcessFrame == dwCausticProcessFrame) back.UpdateCaustic();
    dwCausticProcessFrame = back.dwCausticProcessFrame;
}

void WinM3ShopIcon::Render(bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    // The list is held back here and passed on only in the last call, which comes after the
    // decoration.
    WinM3ItemPicture::Render(false);
    if (decor) {
        decor->SetPreviewPos(screen_pos.x + lWidth / 2., screen_pos.y + 0.78 * 0.95 * lHeight, fDecorScale);
        decor->Render();
    }
    Core::Render(bProcessList);
}

void WinM3ShopIcon::Release() {
    // The decoration isn't made with NewChild, so it is released here by hand.
    if (decor) decor->Release();
    decor = nullptr;
    WinM3ItemPicture::Release();
}
