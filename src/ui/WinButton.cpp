#include "ui/WinButton.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "ui/WinText.h"

WinButton::WinButton(GeoS& geo) : WinG(geo) {
    bMouse = true;
    SetTech("font");
}

void WinButton::SetText(std::string_view text, double font_height) {
    if (!winText) winText = NewChild<WinText>();
    winText->SetText(text, font_height);
    winText->FitToWidth(fTextFitParam * lWidth);
    if (bAutosize) SetSize(winText->lWidth + 2 * Px(lTextBorderOffsetRef), lHeight);
    CenterText();
}

void WinButton::SetTextColor(uint32_t color, double alpha) {
    if (winText) winText->SetColor(color, alpha);
}

void WinButton::SetTextShadow(uint32_t color, double alpha) {
    if (winText) winText->SetShadow(color, alpha);
}

void WinButton::SetTextOffset(double x, double y) {
    lTextOffsetX = ToInt(x);
    lTextOffsetY = ToInt(y);
    CenterText();
}

void WinButton::AlignText(int align) {
    if (!winText) return;
    lTextAlign = align;
    bAutoCenterText = align != ALIGN_LEFT && align != ALIGN_RIGHT;
    if (bAutoCenterText) {
        CenterText();
        return;
    }
    const int left = align == ALIGN_LEFT ? lTextOffsetX : lWidth - winText->lWidth - lTextOffsetX;
    winText->Move(left, (lHeight - winText->lHeight) / 2 + lTextOffsetY);
}

void WinButton::CenterText() {
    if (!winText) return;
    winText->Move((lWidth - winText->lWidth) / 2 + lTextOffsetX,
                  (lHeight - winText->lHeight) / 2 + lTextOffsetY);
}

void WinButton::SetClickAnimation(bool v, double x, double y) {
    bClickAnimation = v;
    lClickAnimationX = ToInt(x);
    lClickAnimationY = ToInt(y);
}

void WinButton::ProcessClick(int, int) {
    if (IsReleased()) return;
    pOnButtonClick(this);  // may well close this button
    if (IsReleased()) return;
    if (const auto compiler = pVCompiler.lock()) compiler->ProcessEvent("onclick", sCommand);
    if (!bClickAnimation) return;
    lClickAnimateOffsetX = lClickAnimationX;
    lClickAnimateOffsetY = lClickAnimationY;
    fClickAnimateTime = 0.1;
}

void WinButton::ProcessFrame(bool bProcessList) {
    WinG::ProcessFrame(bProcessList);
    if (!winText) return;
    winText->lClickAnimateOffsetX = lClickAnimateOffsetX;
    winText->lClickAnimateOffsetY = lClickAnimateOffsetY;
}

void WinButton::Render(bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    // A caption whose font came late, or that was changed behind the button's back, has a new width.
    if (winText && winText->bWidthSetAfterBuild) {
        winText->bWidthSetAfterBuild = false;
        if (bAutoCenterText)
            CenterText();
        else
            AlignText(lTextAlign);
    }
    if (!b3ComponentsBack || !IsImageLoaded()) {
        WinG::Render(bProcessList);
        return;
    }
    if (geo.context3D) Render3Components();
    Core::Render(bProcessList);
}

void WinButton::Render3Components() {
    const Quad body = Body();
    const double cap = fCapWidthRel * body.width;
    const double middle = body.width - 2 * cap;
    const double t = fTexCapWidthRel;
    SetVectorColor(0xFFFFFF, fBackAlpha * fParentAlpha);
    geo.SetTech(WinTech);
    geo.SetTextures(WinTexture->HWTexture);
    geo.context3D->SetFragmentConstants(0, std::span(VectorData).first(4));
    const auto piece = [&](double left, double width, double from, double to) {
        geo.DisplayRect(body.x + left, body.y, width, body.height, WinShader, true, {from, v0, to, v1});
    };
    piece(0, cap, u0, t);
    piece(cap, middle, t, 1 - t);
    piece(cap + middle, cap, 1 - t, u1);
}
