/*
 * Lays out a label, a gem and a price as one group on a green button. Set computes the whole
 * layout from the present size. Update first goes back to the reference size and then calls Set
 * with the stored label and price, which is how the constructor and OnInit3D use it.
 */
#include "screens/WinM3BuyButton.h"

#include "engine/GeoS.h"
#include "screens/ButtonEdge.h"
#include "screens/ScreenLook.h"
#include "ui/WinText.h"

WinM3BuyButton::WinM3BuyButton(GeoS& geo) : WinButton(geo) {
    bAutoCenterText = false;
    b3ComponentsBack = true;
    SetButtonFill(*this, ButtonColor::Green);
    NewChild<ButtonEdge>();
    winIcon = NewChild<WinG>();
    winIcon->SetShader("sprite_copy_a");
    winIcon->SetTech("font");
    winIcon->SetImage("interface/prem_shop_item_gem_2.png");
    winVal = NewChild<WinText>();
    winVal->SetShadow(kCaptionHalo, 0.6);
    Update();
}

void WinM3BuyButton::Update() {
    SetSize(Px(lRefWidth), Px(lRefHeight));
    Set(sText, lPrice);
}

void WinM3BuyButton::OnInit3D() {
    WinButton::OnInit3D();
    Update();
}

// The label stands at the left; gem and price stand where they would if all three were centred together.
void WinM3BuyButton::Set(const std::string& label, int price) {
    sText = label;
    lPrice = price;
    // Font and gem follow the height: at 128 the font is 76.8 and the gem 96.
    const double font = 0.6 * lHeight, gap = Px(32), icon_gap = Px(16);
    winIcon->SetSize(0.75 * lHeight, 0.75 * lHeight);
    winVal->SetText(Int2String(price), font);
    const double price_width = winIcon->lWidth + icon_gap + winVal->lWidth;

    SetTextOffset(Px(20), -0.08 * lHeight * geo.fScreenScale);
    // The share of the width that is left for the label. With a width of 512, an offset of 20, a
    // gap of 32 and 200 for gem and price it is 240 / 512, about 0.47.
    fTextFitParam = (lWidth - 2 * lTextOffsetX - gap - price_width) / lWidth;
    SetText(label, font);
    SetTextShadow(kCaptionHalo, 0.6);
    AlignText(lTextAlign);

    // Uses the width the label really got, so it must come after SetText. With a label of 150 the
    // total is 382, and the gem stands at 65 + 150 + 32 = 247.
    const double total = winText->lWidth + gap + price_width;
    const double icon_x = (lWidth - total) / 2 + winText->lWidth + gap;
    winIcon->Move(icon_x, (lHeight - winIcon->lHeight) / 2 + lTextOffsetY);
    winVal->Move(icon_x + winIcon->lWidth + icon_gap, (lHeight - winVal->lHeight) / 2 + lTextOffsetY);
}
