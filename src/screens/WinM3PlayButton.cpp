/*
 * Keeps a button and the level number on it in step with the screen and a scale factor. Each
 * change of scale runs through Update, which also puts the button back into its corner, so a
 * caller that wants it elsewhere must move it afterwards.
 */
#include "screens/WinM3PlayButton.h"

#include "engine/GeoS.h"
#include "ui/WinText.h"

WinM3PlayButton::WinM3PlayButton(GeoS& geo) : WinG(geo) {
    bMouse = true;
    id = "id_play_button";
    SetShader("sprite_copy_a");
    SetTech("font");
    SetImage("interface/button_play_3.png");
    winVal = NewChild<WinText>();
    winVal->SetShadow(0x354900);
    Update();
}

void WinM3PlayButton::SetCustomScale(double scale) {
    fCustomScale = scale;
    Update();
}

void WinM3PlayButton::Update() {
    SetSize(Px(lRefWidth) * fCustomScale, Px(lRefHeight) * fCustomScale);
    Move(geo.lWidth - lWidth - Px(lRefOffsetX), geo.lHeight - lHeight - Px(lRefOffsetY));
    SetVal(geo.lCurrentLevel);
}

void WinM3PlayButton::SetVal(int level) {
    // If the last level is 300, level 305 shows as 301 in yellow; in development mode it stays
    // 305.
    const bool bPastLast = !geo.bDevMode && level > geo.lMaxGameLevel;
    winVal->SetColor(bPastLast ? 0xFFEF3E : 0xF9FFFD);
    winVal->SetText(std::to_string(bPastLast ? geo.lMaxGameLevel + 1 : level), Px(int(80 * fCustomScale)));
    winVal->MoveR(R_POS_CENTER, R_POS_CENTER);
}

void WinM3PlayButton::ProcessClick(int, int) {
    pOnButtonClick(this);
}
