/*
 * Lets a player switch a booster on for the next level, or leads to its purchase when none is
 * owned. Set ties the window to one booster code and lays out the parts by the window's size; a
 * tap then flips bActive, copies it to the shared BonusAutoUse and refreshes the display.
 */
#include "screens/WinM3LevelBonusIcon.h"

#include "engine/GeoS.h"
#include "game/Game.h"
#include "screens/ScreenLook.h"

WinM3LevelBonusIcon::WinM3LevelBonusIcon(GeoS& geo) : WinG(geo) {
    bMouse = true;
    winSel = NewChild<WinG>();
    winIcon = NewChild<WinButton>();
    winNumBack = NewChild<WinButton>();
}

void WinM3LevelBonusIcon::Set(int code, const std::string& image) {
    lBonusCode = code;
    geo.BonusAutoUse[code] = false;

    winSel->SetSize(lWidth, lHeight);
    SetButtonFill(*winSel, ButtonColor::Green);
    // Half the width as radius makes a disc of a square window: 140 for a side of 280.
    winSel->lRoundRect = lWidth / 2;

    winIcon->SetSize(lWidth - Px(40), lHeight - Px(40));
    winIcon->Move(Px(20), Px(20));
    winIcon->SetShader("sprite_copy_a_pma");
    winIcon->SetTech("alpha_sprite");
    winIcon->SetImage(image);
    winIcon->sCommand = "bonus_icon";
    winIcon->pOnButtonClick = Bind(this, &WinM3LevelBonusIcon::OnButtonClick);

    winNumBack->SetSize(0.4 * lWidth, 0.4 * lHeight);
    // The badge juts out 32 units to the right: on an icon of 280 it is 112 wide and runs from 200
    // to 312.
    winNumBack->Move(lWidth + Px(32) - winNumBack->lWidth, lHeight - winNumBack->lHeight);
    winNumBack->SetShader("sprite_copy_a");
    winNumBack->SetImage("interface/bonus_num_back.png");
    Update();
}

void WinM3LevelBonusIcon::Update() {
    winSel->bVisible = bActive;
    // Needs a call of Set before it, as lBonusCode starts at -1 and is used as an index here.
    winNumBack->SetText(std::to_string(geo.BonusNum[lBonusCode]), Px(80));
}

void WinM3LevelBonusIcon::OnButtonClick(WinG*) {
    // With none left the choice stays as it was, and the tap opens the offer instead.
    if (geo.BonusNum[lBonusCode] <= 0) return Game::me->OpenLevelBuyBonus(true, lBonusCode);
    bActive = !bActive;
    geo.BonusAutoUse[lBonusCode] = bActive;
    Update();
}
