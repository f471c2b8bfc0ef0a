/*
 * Hands two textures to one shader, the picture's own and the mask's. A derived class names the
 * shader and loads the mask; Render draws nothing until both can be used.
 */
#include "teams/WinM3MaskedPicture.h"

#include "engine/GeoS.h"

WinM3MaskedPicture::WinM3MaskedPicture(GeoS& geo, const std::string& shader) : WinG(geo) {
    SetTech("font");
    SetShader(shader);
}

void WinM3MaskedPicture::SetMask(const std::string& file, bool bMips) {
    MaskTexture = geo.LoadTexture(file, bMips);
}

// The base class's Render isn't called, so children aren't drawn from here.
void WinM3MaskedPicture::Render(bool) {
    if (!bVisible || !geo.context3D || !IsImageLoaded() || !MaskTexture || !MaskTexture->bValid) return;
    geo.SetTech(WinTech);
    geo.SetTextures(WinTexture->HWTexture, MaskTexture->HWTexture);
    geo.DisplayRect(screen_pos.x + fImageOffsetX, screen_pos.y + fImageOffsetY, lWidth * fImageScale,
                    lHeight * fImageScale, WinShader, true, {u0, v0, u1, v1});
}

void WinM3MaskedPicture::Release() {
    MaskTexture = nullptr;
    WinG::Release();
}
