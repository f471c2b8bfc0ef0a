/*
 * Draws one tank of the map as a clickable picture that carries either a lock or three stars. Set
 * keeps the tank's index in lParam0, which the click and pointer callbacks use later. It adds
 * children without clearing earlier ones, so it is meant to run once for an icon.
 */
#include "aquarium/WinM3AquariumIcon.h"

#include "aquarium/Tanks.h"
#include "aquarium/WinM3StarIcon.h"
#include "engine/GeoS.h"

WinM3AquariumIcon::WinM3AquariumIcon(GeoS& geo) : WinG(geo) {
    bMouse = true;
    sCommand = "set_aquarium";
    SetTech("font");
    SetSize(Px(256), Px(256));
    SetImage("interface/aquarium_2.png");
}

void WinM3AquariumIcon::Set(int tank) {
    lParam0 = tank;
    if (tank > geo.lUnlockedAquariumIndex) {
        winLock = NewChild<WinG>();
        winLock->SetTech("font");
        winLock->SetSize(Px(98 * 1.4), Px(130 * 1.4));
        winLock->Move((lWidth - winLock->lWidth) / 2, (lHeight - winLock->lHeight) / 2);
        winLock->SetImage("interface/lock2.png");
        return;
    }
    Tanks& tanks = Game::As<Tanks>();
    const int stars = tanks.GetAquariumLevel(tank);
    for (int k = 0; k < 3; ++k) {
        auto star = NewChild<WinM3StarIcon>();
        // Stars before the level are full, the one at it shows the progress, later ones are empty:
        // level 1 at 0.4 gives 1, 0.4, 0.
        star->Set(k < stars ? 1 : k == stars ? tanks.GetAquariumLevelProgress(tank) : 0);
        const double pitch = star->lWidth + Px(8);
        // Three pitches count one gap too many, so Px(8) is added back to centre the row.
        star->Move((lWidth - 3 * pitch + Px(8)) / 2 + k * pitch, lHeight - star->lHeight + Px(8));
        StartList.push_back(star);
    }
}

void WinM3AquariumIcon::SetActive(bool v) {
    if (!v) return CloseWin(winSelect);
    if (winSelect) return;
    winSelect = NewChild<WinG>();
    winSelect->SetTech("sprite_add");
    winSelect->SetSize(Px(410), Px(420));
    winSelect->Move((lWidth - winSelect->lWidth) / 2 - Px(2), (lHeight - winSelect->lHeight) / 2 - Px(4));
    winSelect->SetImage("interface/aquarium_select_2.png");
}

void WinM3AquariumIcon::ProcessClick(int, int) {
    pOnButtonClick(this);
}

void WinM3AquariumIcon::onMouseMove(int, int) {
    if (pMouseMoveNotify) pMouseMoveNotify(lParam0);
}
