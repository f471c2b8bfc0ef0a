/*
 * Shows one tool in one of two pictures, with a badge that Update derives from geo.BonusNum. Set
 * has to come first, as it gives the code that indexes the counts and decides whether the tool is
 * locked. A locked tool gets no badge, can't become active and passes no taps on.
 */
#include "screens/WinM3PlayPanelBonus.h"

#include "engine/GeoS.h"
#include "screens/ButtonEdge.h"
#include "screens/ScreenLook.h"
#include "ui/WinButton.h"

WinM3PlayPanelBonus::WinM3PlayPanelBonus(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetShader("sprite_copy_a");
    SetTech("font");
}

void WinM3PlayPanelBonus::Set(int code, const std::string& image, const std::string& image_active) {
    lBonusCode = code;
    sImage = image;
    sImageA = image_active;
    bActive = false;
    // Decided here only, so a change of the current level shows after another Set.
    bLocked = geo.lCurrentLevel < geo.BonusLevelUnlock[code];
    SetImage(sImageA);  // kept in memory, so that a tap shows it at once
    SetImage(sImage);
    if (bLocked) SetLocked(*this);
    Update();
}

void WinM3PlayPanelBonus::Update() {
    if (bLocked) return;
    const int count = geo.BonusNum[lBonusCode];
    // The two conditions exclude each other: a count of 0 gives "+", a count of 3 gives "3". A
    // badge that stays is reused with a new text.
    ShowBadge(winPlusIcon, count <= 0, "+");
    ShowBadge(winValue, count > 0, std::to_string(count));
}

void WinM3PlayPanelBonus::ShowBadge(std::shared_ptr<WinButton>& badge, bool v, const std::string& text) {
    if (!v) {
        CloseWin(badge);
        return;
    }
    if (!badge) {
        badge = NewChild<WinButton>();
        badge->NewChild<ButtonEdge>();
        badge->SetSize(Px(48), Px(48));
        badge->Move(lWidth - badge->lWidth, lHeight - badge->lHeight);
        SetButtonFill(*badge, ButtonColor::Red);
        badge->lRoundRect = Px(30);
    }
    badge->SetText(text, Px(46));
}

void WinM3PlayPanelBonus::SetActive(bool v) {
    if (bLocked) return;
    bActive = v;
    SetImage(bActive ? sImageA : sImage);
}

void WinM3PlayPanelBonus::ProcessClick(int, int) {
    if (!bLocked) pOnButtonClick(this);
}
