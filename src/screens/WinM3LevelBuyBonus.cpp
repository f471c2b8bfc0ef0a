/*
 * Offers a single booster, with its picture in the left half and name, text and price in the
 * right. The constructor makes the empty parts, Set fills and places them for one code, and a tap
 * on either button leads back to the banner of the goals, with a purchase sent to the server if
 * that was the command.
 */
#include "screens/WinM3LevelBuyBonus.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/WinM3BuyButton.h"
#include "server/IServer.h"
#include "ui/WinText.h"

namespace {
// Links each booster on sale to its picture. A code that isn't listed gets neither picture nor
// price in Set, so a new booster needs an entry here.
constexpr struct {
    int code;
    const char* picture;
} kOffers[] = {
    {M3_BONUS_3, "interface/bonus_mine_s.png"},
    {M3_BONUS_4, "interface/bonus_dyna_s.png"},
    {M3_BONUS_5, "interface/bonus_prism_s.png"},
};
}  // namespace

WinM3LevelBuyBonus::WinM3LevelBuyBonus(GeoS& geo) : WinM3Banner(geo, "close_buy_bonus") {
    winIcon = NewChild<WinG>();
    winIcon->SetSize(Px(400), Px(400));
    winIcon->Move((lWidth / 2. - winIcon->lWidth) / 2, (lHeight - winIcon->lHeight) / 2);
    winIcon->SetShader("sprite_copy_a_pma");
    winIcon->SetTech("alpha_sprite");

    winHeader = NewChild<WinText>();
    winHeader->bDropShadow = true;
    winDesc = NewChild<WinText>();
    winDesc->SetParagraph();
    winDesc->SetSize(Px(760), Px(170));
    winDesc->SetColor(0xEAF6FF);

    winBuy = NewChild<WinM3BuyButton>();
    winBuy->sCommand = "buy";
    winBuy->pOnButtonClick = Bind(this, &WinM3LevelBuyBonus::OnButtonClick);
}

void WinM3LevelBuyBonus::Set(int code) {
    lBonusCode = code;
    // The code is part of the text's key: a code n looks up sid_bonus_n for the name, and the same
    // with _desc for the description.
    const std::string sid = "sid_bonus_" + std::to_string(code);
    winHeader->SetText(Game::me->GetString(sid), Px(80));
    winDesc->SetText(Game::me->GetString(sid + "_desc"), Px(50));
    for (const auto& offer : kOffers) {
        if (offer.code != code) continue;
        winIcon->SetImage(offer.picture);
        winBuy->Set("", geo.BonusPrice[code]);
    }
    const auto place = [&](WinG& win, double ref_y) {  // in the middle of the right half
        // Centred 60 units left of the middle of that half. The window's width is read here, so
        // place runs only after texts and price are set.
        win.Move(0.75 * lWidth - win.lWidth / 2. - Px(60), Px(ref_y));
    };
    place(*winHeader, 40);
    place(*winDesc, 145);
    place(*winBuy, 316);
}

// A purchase shows in the banner of the goals, so that one comes first.
void WinM3LevelBuyBonus::OnButtonClick(WinG* win) {
    Game& game = *Game::me;
    const bool bBuy = win->sCommand == "buy";
    // Without a booster or a server, a tap on the buy button does nothing and the banner stays
    // open; closing works in either case.
    if (bBuy && (lBonusCode < 0 || !game.DataServer)) return;
    game.OpenLevelBuyBonus(false);
    game.OpenLevelTask(true);
    if (bBuy) game.DataServer->BuyBonus(lBonusCode);
}
