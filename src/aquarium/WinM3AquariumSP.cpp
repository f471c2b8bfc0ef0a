/*
 * Shows the level of the current tank as three stars over a bar for the progress to the next one.
 * The constructor only creates the parts. Update reads level and progress afresh and sizes and
 * places everything, so it has to run after either of them, or the current tank, changes.
 */
#include "aquarium/WinM3AquariumSP.h"

#include "aquarium/Tanks.h"
#include "aquarium/WinM3StarIcon.h"
#include "engine/GeoS.h"
#include "ui/WinButton.h"

WinM3AquariumSP::WinM3AquariumSP(GeoS& geo) : WinG(geo) {
    SetImage("interface/aquarium_sp_icon.png");
    SetTech("font");
    bMouse = true;
    sCommand = "open_stars_info";
    SetSize(Px(lRefWidth), Px(lRefHeight));
    Move(Px(lRefOffsetX), Px(lRefOffsetY));

    winBarBack = NewChild<WinButton>();
    winBarBack->SetImage("interface/aquarium_sp_bar_back.png");
    winBarBack->id = "id_main_sp_icon";
    winBarBack->sCommand = sCommand;
    for (auto* part : {&winBar, &winBarCap}) {
        *part = NewChild<WinG>();
        (*part)->SetImage("interface/aquarium_sp_bar.png");
        (*part)->SetTech("font");
    }
    for (auto& star : StartList) {
        star = NewChild<WinM3StarIcon>();
        star->lRefWidth = star->lRefHeight = 44;
        star->SetImage("interface/star_back_main.png");
        star->Set(0);
    }
}

void WinM3AquariumSP::ProcessClick(int, int) {
    pOnButtonClick(this);
}

void WinM3AquariumSP::Update() {
    Tanks& tanks = Game::As<Tanks>();
    const int tank = geo.lCurrentAquariumID;
    const int stars = tanks.GetAquariumLevel(tank);
    const double progress = tanks.GetAquariumLevelProgress(tank);

    SetSize(Px(lRefWidth), Px(lRefHeight));
    winBarBack->SetSize(Px(128), Px(56));
    winBarBack->Move((lWidth - winBarBack->lWidth) / 2, lHeight - Px(8));
    // With three stars there is no next one to fill towards, so back, bar and cap all disappear.
    winBarBack->bVisible = stars < 3;
    UpdateBar(stars < 3 ? progress : 0);
    UpdateStars(stars, progress);
}

void WinM3AquariumSP::UpdateBar(double progress) {
    winBar->bVisible = winBarCap->bVisible = progress > 0;
    // Half progress makes the bar Px(64) wide against a back of Px(128). The UV width is then 0.5,
    // so the picture is cut off rather than squeezed. The back must have its size and place before
    // this runs.
    winBar->SetSize(Px(30 + 68 * progress), Px(56));
    winBar->SetUV(0, 0, double(winBar->lWidth) / winBarBack->lWidth, 1);
    winBar->Move(winBarBack->x, winBarBack->y);
    winBarCap->SetSize(Px(32), Px(56));
    // The cap is the last quarter of the same picture, set at the moving end so that the bar keeps
    // its finished edge.
    winBarCap->SetUV(0.75, 0, 1, 1);
    winBarCap->Move(winBar->x + winBar->lWidth, winBar->y);
}

void WinM3AquariumSP::UpdateStars(int stars, double progress) {
    for (int k = 0; k < 3; k++) StartList[k]->Set(k < stars ? 1 : k == stars ? progress : 0);
    // Pitch and start are whole pixels, which keeps the stars evenly spaced.
    const int pitch = int(StartList[0]->lWidth + Px(4));
    const int first = int((lWidth - (3 * pitch - Px(4))) / 2);
    for (int k = 0; k < 3; k++) {
        WinM3StarIcon& star = *StartList[k];
        star.Move(first + k * pitch, lHeight - star.lHeight);
    }
}
