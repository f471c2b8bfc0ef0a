/*
 * Lays out the card of one item, with its picture, name and star points, and below it a line for
 * either the price or the number in store. The constructor creates the parts, ShowItem fills the
 * card, and then ShowCoins or ShowStored fills the line they share. Either can follow the other,
 * as the coin picture is made and removed on demand.
 */
#include "aquarium/WinM3ItemDialog.h"

#include "aquarium/WinM3ShopIcon.h"
#include "engine/GeoS.h"
#include "game/Game.h"

namespace {
constexpr int lRefHeight = 1020, lRefWidth = 816;
constexpr double kRefNameTop = 125, kRefNameHeight = 60, kRefPointsHeight = 50,
                 kRefGap = 2;  // in the picture
}  // namespace

WinM3ItemDialog::WinM3ItemDialog(GeoS& geo) : WinM3Dialog(geo, Frame::Window, lRefWidth, lRefHeight) {
    Move(x, y + Px(32));
    winIcon = NewChild<WinM3ShopIcon>("interface/shop_item_buy_alpha.png");
    winIcon->SetSize(0.75 * lWidth, 0.75 * lWidth);
    winIcon->Move(CenterX(*winIcon), Px(80));
    const double text_height = kRefNameHeight + kRefGap + kRefPointsHeight;
    // The two text lines are 60 + 2 + 50 = 112 high and start 125 above the icon's lower edge, so
    // their middle, where the foot goes, lies 125 - 56 = 69 above it.
    winIcon->PlaceFoot(winIcon->lHeight - Px(kRefNameTop - text_height / 2));
    const auto add = [this](uint32_t color) {
        auto text = NewChild<WinText>();
        text->SetColor(color);
        text->bDropShadow = true;
        return text;
    };
    winName = add(0xFDE091);
    winSP = add(0xFFFFFF);
    winPrice = add(0xDEF1FB);
}

void WinM3ItemDialog::ShowItem(const ItemDesc& desc, const std::string& sp_sign) {
    sObjectID = desc.Text("id");
    winIcon->SetDecorPreviewMode(desc);
    const double width = 0.84 * winIcon->lWidth;  // the card's corners are round
    const double left = winIcon->x + (winIcon->lWidth - width) / 2;
    winName->SetText(Game::me->GetString(desc.Text("name")), Px(kRefNameHeight));
    winName->FitToWidth(width);
    winName->Move(left, winIcon->y + winIcon->lHeight - Px(kRefNameTop));
    winSP->SetText(sp_sign + Int2String(desc.Int("sp")) + " " + Game::me->GetString("sid_sp"),
                   Px(kRefPointsHeight));
    winSP->FitToWidth(width);
    winSP->Move(left, winName->y + Px(kRefNameHeight + kRefGap));
}

void WinM3ItemDialog::ShowCoins(int coins) {
    if (!winPriceIcon) winPriceIcon = AddPicture("interface/coin.png", 90, 0);
    winPrice->SetText(Int2String(coins), Px(90));
    // Coin, gap and number are centred as one group, so the number needs its text before its width
    // is read here.
    const double left = (lWidth - winPriceIcon->lWidth - Px(20) - winPrice->lWidth) / 2,
                 top = lHeight - Px(320);
    winPriceIcon->Move(left, top);
    winPrice->Move(left + winPriceIcon->lWidth + Px(20), top);
}

void WinM3ItemDialog::ShowStored(int count) {
    // Without the coin the text stands alone and is centred by itself.
    CloseWin(winPriceIcon);
    winPrice->SetText(Game::me->GetString("sid_stored") + ": " + Int2String(count), Px(90));
    winPrice->FitToWidth(0.85 * lWidth);
    winPrice->Move(CenterX(*winPrice), lHeight - Px(320));
}

std::shared_ptr<WinButton> WinM3ItemDialog::AddActionButton(ButtonColor color, const std::string& command,
                                                            bool bRight) {
    // Two buttons share the width left by margins of 90 and a gap of 40: (816 - 40 - 180) / 2 =
    // 298 each.
    auto button = AddButton(color, command, (lRefWidth - 40 - 2 * 90) / 2., 128);
    button->Move(bRight ? lWidth - button->lWidth - Px(90) : Px(90), lHeight - button->lHeight - Px(90));
    return button;
}

void WinM3ItemDialog::SetCaption(WinButton& button, const char* sid, double ref_height) {
    button.SetText(Game::me->GetString(sid), Px(ref_height));
}
