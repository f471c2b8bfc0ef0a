/*
 * Shows progress by cutting the star picture from above and setting the rest on the bottom edge of
 * the background.
 */
#include "aquarium/WinM3StarIcon.h"

WinM3StarIcon::WinM3StarIcon(GeoS& geo) : WinG(geo) {
    SetImage("interface/star_back.png");
    SetTech("font");
    SetSize(Px(lRefWidth), Px(lRefHeight));
}

void WinM3StarIcon::Set(double fill) {
    fProgress = fill >= 1 ? 1 : fill > 0.75 ? 0.75 : fill;
    if (!winStar) {
        winStar = NewChild<WinG>();
        winStar->SetImage("interface/star.png");
        winStar->SetTech("font");
    }
    Update();
}

void WinM3StarIcon::Update() {
    SetSize(Px(lRefWidth), Px(lRefHeight));
    if (!winStar) return;
    // At 0.25 on a star 64 high, the lowest quarter of the texture is drawn 16 high at y 48.
    winStar->SetUV(0, 1 - fProgress, 1, 1);
    winStar->SetSize(lWidth, lHeight * fProgress);
    winStar->Move(0, lHeight - winStar->lHeight);
    winStar->bVisible = fProgress > 0;
}
