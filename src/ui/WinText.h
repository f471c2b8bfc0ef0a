// One text in one colour, on one line or several.
//
// One line: after SetText the window is exactly as wide as its text and as high as the font height, so set
// the text first and then place the window by lWidth and lHeight. Several lines: set bMultyline and what else
// is wanted, then the size, then the text.
//
//     auto text = NewChild<WinText>();
//     text->SetParagraph();
//     text->SetSize(Px(672), Px(172));
//     text->SetColor(0x4A6C8D);
//     text->SetText(Game::me->GetString("sid_no_coins"), Px(50));
//
// While the font is loading the text waits, and its width is 0. The first drawing after that lays it out.
#pragma once

#include <initializer_list>
#include <span>

#include "platform/Gpu.h"
#include "ui/TextLayout.h"
#include "ui/WinG.h"

class WinText : public WinG {
public:
    explicit WinText(GeoS& geo);

    // UTF-8; font height in pixels. The same text, height and size again cost nothing.
    void SetText(std::string_view text, double font_height = 0);
    void FitToWidth(double width);  // lowers the font height until the text fits
    int GetTextLen(std::string_view text, double scale = 1) const;  // pixels on one line
    double GetCaretX(std::string_view before) const;  // where a caret stands behind these letters, in pixels

    void SetColor(uint32_t color, double alpha = 1) override;
    void SetAlpha(double alpha = 1) override { fAlpha = alpha; }
    void SetBrightness(double brightness = 1) { fBrightness = brightness; }
    void SetShadow(uint32_t color, double alpha = 0.5, double x = 1, double y = 1);  // a soft halo
    void SetTextOffset(double x, double y);                                          // of the drawing alone
    void SetSize(double width, double height) override;
    void SetMultyline(bool v);
    void SetParagraph();  // centred lines, broken between words; the height follows their number
    double GetLineHeight() const;

    void BuildBuffers(std::string_view text);  // lays the text out with the present settings

    // The same, by the names for the distance font: one way serves both kinds.
    void FitToWidth_Sdf(double width) { FitToWidth(width); }
    int GetTextLen_Sdf(std::string_view text, double scale = 1) const { return GetTextLen(text, scale); }
    void BuildBuffers_Sdf(std::string_view text) { BuildBuffers(text); }

    void Render(bool bProcessList = true) override;
    void OnInit3D() override;
    void Release() override;

    // How the text is laid out; set before SetText
    bool bMultyline = false;    // breaks at line feeds and at the window's width
    bool bWordWrap = false;     // there, between words
    bool bAlignCenter = false;  // each line centred in the width
    bool bAjustHeight = false;  // the window's height follows the number of lines
    double leading = 1;         // more room between lines, in font pixels
    int inspace = 8;            // by which the cells of neighbouring letters overlap, in font pixels

    // How it is drawn
    bool bDropShadow = false;
    bool bScissorClip = false;   // cut at the window's edges
    bool bRenderChilds = false;  // children are drawn, over the text
    double lTextOffsetX = 0, lTextOffsetY = 0;
    uint32_t dwColor = 0xFFFFFF;
    double fAlpha = 1;
    double fBrightness = 1;

    // What the layout gave
    std::string sText;
    int lFontHeight = 0;      // pixels; 0: the font's own
    double fLastSymbolX = 0;  // centred lines: just right of the last letter of the last line
    double fFontScale = 1;    // pixels in a font pixel
    int lTrianglesNum = 0;
    bool bWidthSetAfterBuild = false;  // raised by each layout, cleared by who has seen it
    bool bSizeChanged = false;         // the next SetText lays out even the same text

    // Letters come from the distance font (GeoS::fmsdf), else from a picture of letters (GeoS::fm), which
    // knows no brightness and no clipping.
    const bool bSdfMode;

private:
    const Font* CurrentFont() const;  // null until the font has loaded
    double ScaleFor(const Font& font) const;
    int TextHeight(const Font& font) const;
    TextLayout::Style LayoutStyle(double scale) const;
    void FillBuffer(std::span<const float> vertexes);
    void ReleaseBuffer();
    void Render_Sdf(double left, double top);
    void Render_Fontmap(double left, double top);
    void DrawLetters(std::initializer_list<float> constants);

    bool bNeedBuildBuffers = false;  // waits for the GPU or the font
    const int vb_offset;             // reals of a vertex
    GpuVertexBuffer VertexBuffer;
    int lTextLength = 0;  // letters that the buffer was made for
    GShader* FontShader = nullptr;
    GShader* FontShadowShader = nullptr;
    GTech* FontTech = nullptr;
};
