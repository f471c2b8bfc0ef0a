// How a window draws itself: at most one of picture, effect and fill, then its border, then its children.
#include <algorithm>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "ui/WinG.h"

namespace {
// Replaces whatever the top byte held. The clamp keeps an alpha above 1 from running over into a
// small one. An alpha of 0.5 gives 127.5, cut to 127, so 0x49CBFE becomes 0x7F49CBFE.
uint32_t WithAlpha(uint32_t color, double alpha) {
    return (color & 0xFFFFFF) | uint32_t(std::clamp(ToInt(alpha * 255), 0, 255)) << 24;
}
}  // namespace

// Without a 3D context the window draws nothing itself, but the call still goes down the tree.
void WinG::Render(bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    if (geo.context3D) {
        // This comes before any drawing, because DrawQuad reads u0 to v1, and with tiling they can
        // be settled only once the picture is there.
        ProcessTileMode();
        if (IsImageLoaded())
            RenderImage();
        else if (bShaderImage)
            RenderEffect();
        else if (bSolidColor)
            RenderFill();
        if (lWindowBorderSize > 0) RenderBorder();
    }
    Core::Render(bProcessList);
}

WinG::Quad WinG::Body() const {
    return {screen_pos.x + lClickAnimateOffsetX, screen_pos.y + lClickAnimateOffsetY, double(lWidth),
            double(lHeight)};
}

// Scaling grows the picture from its upper left corner, or about the position with bCenterPosMode,
// which therefore has to use the scaled size. A width of 200 at scale 1.5 is 300, so a window at x
// 100 then starts its picture at -50. The offset is added unscaled.
WinG::Quad WinG::ImageQuad() const {
    Quad quad = Body();
    quad.width *= fImageScale;
    quad.height *= fImageScale;
    quad.x += fImageOffsetX - (bCenterPosMode ? quad.width / 2 : 0);
    quad.y += fImageOffsetY - (bCenterPosMode ? quad.height / 2 : 0);
    return quad;
}

// The count is in vectors of four reals. VectorData holds 16, so 4 is the limit.
void WinG::DrawQuad(const Quad& quad, GShader* shader, int constants) {
    geo.context3D->SetFragmentConstants(0, std::span(VectorData).first(constants * 4));
    geo.DisplayRect(quad.x, quad.y, quad.width, quad.height, shader, true, {u0, v0, u1, v1}, fTime);
}

void WinG::RenderImage() {
    const double alpha = fBackAlpha * fParentAlpha;
    const Quad body = Body();
    geo.SetTech(WinTech);
    // Both UV modes return early and draw the plain body: scale, offset, shadow and image colour
    // have no effect in them.
    if (lUVMode == 1) {
        geo.SetTextureFill(WinTexture.get(), 1, WithAlpha(0, alpha));
        geo.DisplayRectX(body.x, body.y, body.width, body.height);
        return;
    }
    geo.SetTextures(WinTexture->HWTexture);
    if (lUVMode == 2) {
        SetVectorColor(0xFFFFFF, alpha);
        // This fills the second vector, which is why DrawQuad is told to send two.
        std::copy_n(std::array{0.5f, 2.f, 1.f, 1.f}.begin(), 4, VectorData.begin() + 4);
        DrawQuad(body, WinShader, 2);
        return;
    }
    const Quad image = ImageQuad();
    // The shadow goes first so that the picture covers it. It takes its own alpha and that of the
    // parents, not fBackAlpha.
    if (bImageShadow) {
        SetVectorColor(dwShadowColor, fShadowAlpha * fParentAlpha);
        DrawQuad({image.x + ShadowOffsetX, image.y + ShadowOffsetY, image.width, image.height}, ShadowShader);
    }
    SetVectorColor(bSolidImageColor ? dwBackColor : 0xFFFFFF, alpha);
    // Brightness takes the place of the white just written and leaves the alpha in the fourth
    // real. A solid colour is not brightened.
    if (!bSolidImageColor) std::fill_n(VectorData.begin(), 3, float(fImageBrightness));
    DrawQuad(image, WinShader);
}

void WinG::RenderEffect() {
    SetVectorColor(dwBackColor, fBackAlpha * fParentAlpha);
    // Unlike a picture, an effect has its colour multiplied by the brightness.
    for (int i = 0; i < 3; ++i) VectorData[i] *= float(fImageBrightness);
    geo.SetTech(WinTech);
    geo.SetTextures();
    DrawQuad(ImageQuad(), WinShader);
}

void WinG::RenderFill() {
    const Quad body = Body();
    geo.SetTech(WinTech);
    // Square corners end here, before the gradient is looked at; lRoundRectBottom alone does not
    // make a round rectangle.
    if (lRoundRect == 0) {
        DrawPlain(body, dwBackColor);
        return;
    }
    const auto& color = dwGradientFill;
    const auto& stop = fGradientFillPos;
    switch (lGradientFillMode) {
        case 1:
            geo.SetGradientFill(color[0], color[1]);
            break;
        case 2:
            geo.SetGradientFill3(color[0], color[1], color[2], stop[0], stop[1], stop[2]);
            break;
        case 3:
            geo.SetGradientFill4(color[0], color[1], color[2], color[3], stop[0], stop[1], stop[2], stop[3]);
            break;
        default:
            geo.SetColorFill(WithAlpha(dwBackColor, fBackAlpha * fParentAlpha));
    }
    if (bGradientFades) geo.SetGradientAlpha(fBackAlpha * fParentAlpha);
    geo.DisplayRoundRect(body.x, body.y, body.width, body.height, lRoundRect, lRoundRectBottom,
                         dwRoundRectRenderMask);
}

// One flat rectangle, with the window's own alpha.
void WinG::DrawPlain(const Quad& quad, uint32_t color) {
    geo.SetTextures();
    SetVectorColor(color, fBackAlpha);
    geo.context3D->SetFragmentConstants(0, std::span(VectorData).first(4));
    geo.DisplayRect(quad.x, quad.y, quad.width, quad.height);
}

// The four strips lie inside the window, so a border does not enlarge it. With a width of 200 and
// a border of 3, the right strip starts at 197.
void WinG::RenderBorder() {
    const auto [left, top, width, height] = Body();
    const double b = lWindowBorderSize;
    geo.SetTech(WinTech);
    for (const Quad& edge : {Quad{left, top, width, b}, Quad{left, top + height - b, width, b},
                             Quad{left, top, b, height}, Quad{left + width - b, top, b, height}})
        DrawPlain(edge, dwBorderColor);
}
