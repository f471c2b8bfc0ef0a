/*
 * Lays out an icon and a caption and fits the button's width to them. Set keeps the caption, so
 * that Update can repeat the whole layout when the sizes in pixels have changed.
 */
#include "social/WinM3InviteButton.h"

#include "game/Game.h"
#include "screens/ButtonEdge.h"
#include "screens/ScreenLook.h"
#include "ui/WinText.h"

WinM3InviteButton::WinM3InviteButton(GeoS& geo) : WinButton(geo) {
    SetButtonFill(*this, ButtonColor::Green);
    NewChild<ButtonEdge>();
    winIcon = NewChild<WinG>();
    winIcon->SetTech("font");
    winIcon->SetShader("sprite_copy_a");
    winIcon->SetImage("interface/icon_invite.png");
    Set(Game::me->GetString("sid_invite_friend_button"));
}

void WinM3InviteButton::Set(const std::string& text) {
    sText = text;
    SetSize(Px(lRefWidth), Px(lRefHeight));
    SetText(text, 0.5 * lHeight);
    SetTextShadow(kCaptionHalo, 0.6);
    winIcon->SetSize(lHeight, lHeight);
    SetTextOffset(winIcon->lWidth + Px(16), 0);
    // Where Px changes nothing, the icon takes 90 and the caption starts at 106; a caption 200
    // wide ends at 306, and the button at 322, with 16 to spare on both sides of the text.
    SetSize(winIcon->lWidth + winText->lWidth + Px(32), lHeight);
    AlignText(ALIGN_LEFT);
}

void WinM3InviteButton::OnInit3D() {
    WinButton::OnInit3D();
    Update();
}
