/*
 * Draws a resizable frame from one small picture, cut into up to nine pieces. The constructors and
 * Set choose the picture, its size in texels and the program, while the mask is loaded once. Each
 * Render goes through RenderFrame, which asks for the picture again if it is gone and draws the
 * children in any case. RenderPieces then sends the constants and textures once and draws the
 * pieces column by column.
 */
#include "ui/WinStyleBack.h"

#include "base/Numbers.h"
#include "engine/GeoS.h"

WinStyleBack::WinStyleBack(GeoS& geo)
    : WinStyleBack(geo, "interface/window_style_win_s.png", "style_back_shader_gradient") {}

WinStyleBack::WinStyleBack(GeoS& geo, const std::string& texture, const std::string& shader)
    : WinG(geo), sStyleTexture(texture) {
    SetImage(sStyleTexture);
    SetTech("font");
    MaskTexture = geo.LoadTexture("interface/window_style_mask_common_s.png");
    LinesShader = geo.NewShader(shader);
}

// The gradient colours and bOnlyTop stay as they were. The texture size must fit the picture,
// since RenderPieces derives its texel steps from it.
void WinStyleBack::Set(int lRefBorderSize, const std::string& texture, int texture_width, int texture_height,
                       const std::string& shader, bool bUseMask) {
    SetStyleTexture(texture);
    LinesShader = geo.NewShader(shader);
    this->bUseMask = bUseMask;
    this->lRefBorderSize = lRefBorderSize;
    fStyleTextureWidth = texture_width;
    fStyleTextureHeight = texture_height;
}

void WinStyleBack::SetStyleTexture(const std::string& texture) {
    // The release must come before SetImage, while the old picture is still the current one;
    // otherwise it would stay in memory with the window. The same name keeps its picture.
    if (texture != sStyleTexture) ReleaseImageTexture();
    sStyleTexture = texture;
    SetImage(sStyleTexture);
}

void WinStyleBack::Render(bool bProcessList) {
    RenderFrame(MaskTexture.get(), bProcessList);
}

// WinG::Render is passed over, so the fill and border settings of the base class do not show on a
// frame.
void WinStyleBack::RenderFrame(const GTexture* mask, bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    if (!IsImageLoaded()) SetImage(sStyleTexture);  // somebody may have given it back
    if (geo.context3D && IsImageLoaded() && mask && mask->bValid) RenderPieces(*mask);
    Core::Render(bProcessList);
}

void WinStyleBack::RenderPieces(const GTexture& mask) {
    // At the top edge the clip height is 1 and 0.5 - 0.5 gives 0; at the bottom it is -1 and gives
    // 1.
    VectorData[0] = 0.5f;  // from clip height to screen height, 0 at the top
    VectorData[1] = -0.5f;
    VectorData[2] = 1;
    VectorData[3] = float(fParentAlpha);
    VectorData[4] = VectorData[5] = VectorData[6] = 0;
    VectorData[7] = 1.f / 255;  // texels below this alpha are left out
    // The colours fill reals 8 to 15, the last two of the four vectors. Their alpha is 1 because
    // the fade travels in VectorData[3].
    SetVectorColor(grad_color_0, 1, 2);
    SetVectorColor(grad_color_1, 1, 3);
    geo.SetTech(WinTech);
    geo.context3D->SetFragmentConstants(0, VectorData);
    geo.SetTextures(WinTexture->HWTexture, bUseMask ? mask.HWTexture : GpuTexture{});

    // Columns and rows of the frame and, for each, what they show of the picture. The middle ones stretch the
    // texels next to the inner corner.
    const double corner = ToInt(Px(lRefBorderSize));
    // One texel is kept off every edge and off the line between the two halves, so that filtering
    // does not mix in the neighbour. With 512 texels of height, the top row ends at 255/512 and
    // the bottom row starts at 257/512.
    const double du = 1 / fStyleTextureWidth, dv = 1 / fStyleTextureHeight;
    struct Band {
        double start, size, from, to;
    };
    // With corners of 256 pixels and a width of 800, the centre is 288 wide and the right column
    // starts at 544. The right column runs through the texture backwards, which mirrors it.
    const Band left{0, corner, du, 1 - du};
    const Band center{corner, lWidth - 2 * corner, 1 - du, 1 - du};
    const Band right{lWidth - corner, corner, 1 - du, du};
    const Band top{0, corner, dv, 0.5 - dv};
    const Band middle{corner, lHeight - 2 * corner, 0.5 - dv, 0.5 - dv};
    const Band bottom{lHeight - corner, corner, 0.5 + dv, 1 - dv};

    const auto draw = [&](const Band& column, const Band& row) {
        geo.DisplayRect(screen_pos.x + column.start, screen_pos.y + row.start, column.size, row.size,
                        LinesShader, true, {column.from, row.from, column.to, row.to});
    };
    for (const Band& column : {left, center, right}) {
        // A frame no wider than two corners has no centre column.
        if (column.size <= 0) continue;
        draw(column, top);
        if (bOnlyTop) continue;
        draw(column, bottom);
        if (middle.size > 0) draw(column, middle);
    }
}
