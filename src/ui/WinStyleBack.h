// The background of dialogs and panels: a small picture stretched to any size, whose corners keep theirs.
// Colours come from a gradient that spans the screen's height, so all frames share one light. The frame is
// usually the first child of its dialog and gets the dialog's size; it fades only with its parent.
#pragma once

#include "ui/WinG.h"

class WinStyleBack : public WinG {
public:
    explicit WinStyleBack(GeoS& geo);

    // Another look. Message boxes and option dialogs: Set(128, geo.sWinStyleDialog, 128,
    // 256, "sprite_copy_a", false).
    void Set(int lRefBorderSize, const std::string& texture, int texture_width, int texture_height,
             const std::string& shader, bool bUseMask);

    void Render(bool bProcessList = true) override;
    // Trial looks with LinesTexture in place of the mask; without that picture they draw only the children.
    void Render_old(bool bProcessList = true) { RenderFrame(LinesTexture.get(), bProcessList); }
    void Render_new(bool bProcessList = true) { Render_old(bProcessList); }

    uint32_t grad_color_0 = 0x49CBFE;  // at the top of the screen
    uint32_t grad_color_1 = 0x0042FF;  // at its bottom
    bool bOnlyTop = false;             // only the upper corners and the edge between them
    bool bUseMask = true;              // the mask tells where the gradient replaces the picture
    int lRefBorderSize = 256;          // side of a corner on a screen 1080 high

    // The picture: the upper left corner over the lower left one; the right side is mirrored
    std::string sStyleTexture = "interface/window_style_win_s.png";
    double fStyleTextureWidth = 256, fStyleTextureHeight = 512;  // texels
    std::shared_ptr<GTexture> MaskTexture, LinesTexture;         // nothing sets the second
    GShader* LinesShader = nullptr;

protected:
    WinStyleBack(GeoS& geo, const std::string& texture, const std::string& shader);
    void SetStyleTexture(const std::string& texture);

private:
    void RenderFrame(const GTexture* mask, bool bProcessList);
    void RenderPieces(const GTexture& mask);
};
