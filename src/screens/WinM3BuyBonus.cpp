/*
 * Sells a tool during a level. The constructor lays out the parts without their contents, so Set
 * must follow to choose the tool and fill in texts, picture and price. OnButtonClick then buys
 * through the server client or, when there is none, changes gems and stock itself. Either way the
 * dialog closes after a purchase.
 */
#include "screens/WinM3BuyBonus.h"

#include "engine/GeoS.h"
#include "engine/Prices.h"
#include "game/Game.h"
#include "match3_view/WinM3Map.h"
#include "screens/ButtonEdge.h"
#include "screens/WinM3BuyButton.h"
#include "server/IServer.h"

namespace {
// Set searches this table by code, so a further tool needs a row here, besides its entries in
// kBoosters and geo.BonusPrice.
constexpr struct {
    int code;
    const char *title, *description, *picture;
} kTools[] = {
    {M3_BONUS_1, "sid_harpoon", "sid_harpoon_desc", "interface/harpoon_2.png"},
    {M3_BONUS_2, "sid_trident", "sid_trident_desc", "interface/trident_2.png"},
    {M3_BONUS_6, "sid_glove", "sid_glove_desc", "interface/glove.png"},
};
}  // namespace

WinM3BuyBonus::WinM3BuyBonus(GeoS& geo, WinM3Map* winmap)
    : WinM3Dialog(geo, Frame::Window, 1000, 760), winmap(winmap) {
    AddTab("");
    winTextBlock = AddPanel(80, 224);
    winInfoText = winTextBlock->NewChild<WinText>();
    winInfoText->SetParagraph();
    winInfoText->SetColor(0xEAF6FF);
    winInfoText->SetSize(winTextBlock->lWidth - 2 * Px(24), Px(190));

    winIcon = AddPicture("", 256, 312);
    winXIcon = winIcon->NewChild<WinButton>();
    winXIcon->SetSize(Px(90), Px(70));
    SetButtonFill(*winXIcon, ButtonColor::Red);
    winXIcon->NewChild<ButtonEdge>();
    // The badge sits in the lower right corner of the picture.
    winXIcon->Move(winIcon->lWidth - winXIcon->lWidth, winIcon->lHeight - winXIcon->lHeight);

    winOk = NewChild<WinM3BuyButton>();
    winOk->Move(CenterX(*winOk), lHeight - winOk->lHeight - Px(44));
    winOk->sCommand = "buy_bonus";
    winOk->pOnButtonClick = Bind(this, &WinM3BuyBonus::OnButtonClick);
    AddCloseButton();
}

void WinM3BuyBonus::Set(int code) {
    lBonusCode = code;
    for (const auto& tool : kTools) {
        // A code without a row changes none of the parts, though lBonusCode has already taken it.
        if (tool.code != code) continue;
        const Game& game = *Game::me;
        winTab->SetText(game.GetString(tool.title), Px(80));
        winInfoText->SetText(game.GetString(tool.description), Px(60));
        // Only after SetText is the height of the text known. A text 100 high in a panel of 224
        // goes to y = 62.
        winInfoText->Move(Px(24), (winTextBlock->lHeight - winInfoText->lHeight) / 2);
        winIcon->SetImage(tool.picture);
        // The badge reads the same amount that a purchase without a server client adds to the
        // stock.
        winXIcon->SetText("x" + std::to_string(kBoosters[code].amount), Px(56));
        winOk->Set(game.GetString("sid_buy"), geo.BonusPrice[code]);
    }
}

void WinM3BuyBonus::OnButtonClick(WinG* win) {
    if (win->sCommand == "close") Game::me->OpenBuyBonus(false);
    // After "close" this line returns too, since the command is another one. If CanPay refuses,
    // the dialog stays open and nothing is taken.
    if (win->sCommand != "buy_bonus" || !CanPay(geo.BonusPrice[lBonusCode])) return;
    if (IServer* server = Game::me->DataServer.get()) {
        server->BuyBonus(lBonusCode);
    } else {
        geo.lPremNum -= geo.BonusPrice[lBonusCode];
        geo.BonusNum[lBonusCode] += kBoosters[lBonusCode].amount;
        // The board is held weakly and may have gone, and it may have no panel; the new stock
        // counts all the same.
        if (winmap && winmap->winpanel) winmap->winpanel->UpdateBonusState(lBonusCode);
    }
    Game::me->OpenBuyBonus(false);
}
