/*
 * Turns a text into a buffer of textured quads and draws that buffer each frame. The constructor
 * picks one of two kinds of font, distance fields or plain letters, which fixes the vertex size,
 * the programs and the way letters are placed. SetText leads to BuildBuffers, which lays the text
 * out, makes the quads and hands them to FillBuffer; Render then picks the drawing for the font.
 * While the context or font is missing, a flag makes Render try the build again. A multiline text
 * needs its width before SetText.
 */
#include "ui/WinText.h"

#include <algorithm>
#include <array>
#include <vector>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "ui/FontSdf.h"
#include "ui/Fontmap.h"

namespace {

// From pixels of a text to the positions in its vertexes.
struct Place {
    // These defaults leave positions in pixels. For clip space, on a screen 1920 wide, x 960
    // becomes -1 + 960 * 2 / 1920 = 0.
    double left = 0, top = 0, right = 1, down = 1;
};

// Ten reals for a vertex: x, y, z; u, v; corner signs; mask for the channel of the distances. A font of plain
// letters needs the first seven.
void AddQuad(std::vector<float>& vertexes, const TextLayout::Letter& letter, const Font& font, double scale,
             const Place& place, int reals) {
    const FontSymDesc& sym = *letter.sym;
    // Exactly one of the three is 1: layer 2 gives red, layer 1 green, and any other blue.
    const float red = sym.layer == 2, green = sym.layer == 1, blue = 1 - red - green;
    // Upper left, lower left, lower right, upper right. The shared index buffer relies on a fixed
    // order of the four, so it must not change here alone.
    constexpr bool corners[4][2] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (const auto& [right, lower] : corners) {
        const double dx = right ? sym.w : 0, dy = lower ? sym.h : 0;
        const std::array<float, 10> vertex{float(place.left + (letter.x + dx * scale) * place.right),
                                           float(place.top + (letter.y + dy * scale) * place.down),
                                           0,
                                           float((sym.x + dx) / font.tw),
                                           float((sym.y + dy) / font.th),
                                           right ? 1.f : -1.f,
                                           lower ? 1.f : -1.f,
                                           red,
                                           green,
                                           blue};
        vertexes.insert(vertexes.end(), vertex.begin(), vertex.begin() + reals);
    }
}

// Red, green and blue
std::array<float, 3> Channels(uint32_t color, double brightness = 1) {
    const auto channel = [&](int shift) { return float((color >> shift & 0xFF) / 256.0 * brightness); };
    return {channel(16), channel(8), channel(0)};
}

}  // namespace

WinText::WinText(GeoS& geo) : WinG(geo), bSdfMode(geo.bFontSdfMode), vb_offset(bSdfMode ? 10 : 7) {
    dwShadowColor = 0x121A21;
    fShadowAlpha = 0.5;
    FontTech = geo.NewTech(bSdfMode ? "font_sdf" : "font");
    FontShader = geo.NewShader(bSdfMode ? "font_sdf" : "font");
    if (!bSdfMode) FontShadowShader = geo.NewShader("font_shadow");
}

void WinText::SetText(std::string_view text, double font_height) {
    // The call is dropped whole: the text is not even remembered for later.
    if (bMultyline && lWidth <= 0) return;
    const int height = ToInt(font_height);
    // Spares the build for a text that is set again unchanged. bSizeChanged gets past this test,
    // since a new width can break the lines elsewhere.
    if (text == sText && height == lFontHeight && !bSizeChanged && lWidth > 0 && lHeight > 0) return;
    lFontHeight = height;
    BuildBuffers(text);
    bSizeChanged = false;
    sText = text;
}

// Goes down one pixel at a time and measures anew. At 14 it still measures; if that is too wide,
// it settles on 13 without measuring, so the text may stay wider than asked.
void WinText::FitToWidth(double width) {
    const int limit = ToInt(width);
    const Font* font = CurrentFont();
    if (lWidth <= limit || !font) return;
    for (int measured = lWidth; measured > limit;) {
        if (--lFontHeight < 14) break;
        measured = GetTextLen(sText, double(lFontHeight) / font->lFontHeight);
    }
    // lFontHeight is already lowered, so SetText would see the same text and height and return
    // without building.
    bSizeChanged = true;
    SetText(sText, lFontHeight);
}

int WinText::GetTextLen(std::string_view text, double scale) const {
    const Font* font = CurrentFont();
    return font ? TextLayout::Measure(*font, LayoutStyle(scale), text) : 0;
}

// Measured with a letter behind it, because a space at the end of a text has no width.
double WinText::GetCaretX(std::string_view before) const {
    const Font* font = CurrentFont();
    if (!font) return 0;
    const double scale = ScaleFor(*font);
    return GetTextLen(std::string(before) + ".", scale) - GetTextLen(".", scale) + inspace / 2 * scale;
}

// Colours are read at drawing time and are not in the vertexes, so no build is needed.
void WinText::SetColor(uint32_t color, double alpha) {
    dwColor = color;
    fAlpha = alpha;
}

void WinText::SetShadow(uint32_t color, double alpha, double x, double y) {
    bDropShadow = true;
    dwShadowColor = color;
    fShadowAlpha = alpha;
    SetImageShadowOffset(x, y);
}

void WinText::SetTextOffset(double x, double y) {
    lTextOffsetX = x;
    lTextOffsetY = y;
}

// Compares before the base class overwrites the old size. This only marks the change; the buffer
// is built anew by the next SetText.
void WinText::SetSize(double width, double height) {
    if (ToInt(width) != lWidth || ToInt(height) != lHeight) bSizeChanged = true;
    WinG::SetSize(width, height);
}

// Only sets flags, so it belongs before SetText. SetMultyline, in contrast, builds at once.
void WinText::SetParagraph() {
    bMultyline = bWordWrap = bAlignCenter = bAjustHeight = true;
}

void WinText::SetMultyline(bool v) {
    bMultyline = v;
    BuildBuffers(sText);
}

double WinText::GetLineHeight() const {
    const Font* font = CurrentFont();
    return font ? TextHeight(*font) + leading * ScaleFor(*font) : lFontHeight + leading;
}

// Null while the distance font is not loaded, which makes BuildBuffers put its work off.
const Font* WinText::CurrentFont() const {
    if (!bSdfMode) return geo.fm.get();
    return geo.fmsdf && geo.fmsdf->bLoaded ? geo.fmsdf.get() : nullptr;
}

// A height of 27 with a font made at 54 gives 0.5; a height of 0 means the font's own size.
double WinText::ScaleFor(const Font& font) const {
    return lFontHeight > 0 ? double(lFontHeight) / font.lFontHeight : 1;
}

int WinText::TextHeight(const Font& font) const {
    return bSdfMode || lFontHeight > 0 ? lFontHeight : font.lFontHeight;
}

TextLayout::Style WinText::LayoutStyle(double scale) const {
    return {.scale = scale,
            .inspace = bSdfMode ? inspace : Fontmap::kRoom,
            .overhang = bSdfMode ? ToInt(inspace * scale) : Fontmap::kRoom,
            .multiline = bMultyline,
            .width = lWidth,
            .lineStep = GetLineHeight(),
            .wordWrap = bWordWrap,
            .center = bAlignCenter};
}

void WinText::BuildBuffers(std::string_view text) {
    if (IsReleased() || (bMultyline && lWidth <= 0)) return;
    const Font* font = CurrentFont();
    bNeedBuildBuffers = !geo.context3D || !font;
    if (bNeedBuildBuffers) {
        // A provisional height of one line, so that the owner has something to place the window by
        // until the real build.
        if (!bMultyline || bAjustHeight) lHeight = lFontHeight;
        return;
    }
    // An empty text gives up its buffer but leaves the window's size alone.
    if (text.empty()) {
        ReleaseBuffer();
        return;
    }
    fFontScale = ScaleFor(*font);
    if (!bSdfMode) leading = geo.fm->leading;

    // Shared by all texts, as are the vertexes below, to reuse their memory. The contents hold
    // only until the next build, and two builds must not run at the same time.
    static TextLayout layout;
    layout.Run(*font, LayoutStyle(fFontScale), text);
    if (!bMultyline) {
        // A single line sets the size of its window, while a multiline text takes the width as
        // given and wraps within it.
        lWidth = layout.LastLineWidth();
        lHeight = TextHeight(*font);
    }
    // The leading counts for the last line too: with a distance font, 3 lines of 40 and a leading
    // of 4 make 132.
    if (bAjustHeight)
        lHeight = ToInt(layout.lines * (TextHeight(*font) + leading * (bSdfMode ? 1 : fFontScale)));
    if (bMultyline && bAlignCenter) fLastSymbolX = layout.lastLineEnd;
    bWidthSetAfterBuild = true;

    // Plain letters are placed in clip space, from the upper left corner of the screen.
    const Place place = bSdfMode ? Place{} : Place{-1, 1, 2.0 / geo.lWidth, -2.0 / geo.lHeight};
    static std::vector<float> vertexes;
    vertexes.clear();
    for (const auto& letter : layout.letters) AddQuad(vertexes, letter, *font, fFontScale, place, vb_offset);
    FillBuffer(vertexes);
}

// The buffer holds a few letters more than it must, so that a running counter never needs another.
void WinText::FillBuffer(std::span<const float> vertexes) {
    // Letters beyond kQuads are cut off and not drawn, as the shared index buffer is used for one
    // batch.
    const int letters = std::min(int(vertexes.size()) / (4 * vb_offset), GeoS::kQuads);
    if (letters > lTextLength) {
        ReleaseBuffer();
        // Rounds up to a multiple of 16: 16 letters stay 16, 17 become 32.
        const int size = std::min((letters + 15) / 16 * 16, GeoS::kQuads);
        VertexBuffer = geo.CreateVertexBuffer(4 * size, vb_offset);
        // lTextLength is the room in the buffer, not the length of the text. It stays 0 if the
        // creation failed, so the next build tries again.
        lTextLength = VertexBuffer ? size : 0;
    }
    // Only the letters of this text are drawn; older ones may remain behind them in the buffer.
    lTrianglesNum = 2 * letters;
    if (letters) geo.context3D->UploadVertices(VertexBuffer, 0, vertexes.first(letters * 4 * vb_offset));
}

// Without a context the handle is just dropped. The zeros keep Render from drawing and make
// FillBuffer create a buffer next time.
void WinText::ReleaseBuffer() {
    if (VertexBuffer && geo.context3D) geo.context3D->Release(VertexBuffer);
    VertexBuffer = {};
    lTextLength = 0;
    lTrianglesNum = 0;
}

void WinText::Release() {
    ReleaseBuffer();
    WinG::Release();
}

void WinText::OnInit3D() {
    WinG::OnInit3D();
    VertexBuffer = {};  // went with the old context
    // Room of 0 forces FillBuffer to create a buffer; otherwise it would upload into the empty
    // handle.
    lTextLength = 0;
    BuildBuffers(sText);
}

void WinText::Render(bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    if (bNeedBuildBuffers) BuildBuffers(sText);
    const double left = screen_pos.x + lTextOffsetX, top = screen_pos.y + lTextOffsetY;
    // The text's own picture or fill goes behind the letters. The children are held back here and
    // come after the letters, on top of them.
    WinG::Render(false);
    if (VertexBuffer && lTrianglesNum) {
        if (bSdfMode)
            Render_Sdf(left + lClickAnimateOffsetX, top + lClickAnimateOffsetY);
        else
            Render_Fontmap(left, top);
    }
    if (bRenderChilds) Core::Render(bProcessList);
}

void WinText::Render_Sdf(double left, double top) {
    const FontSdf* font = geo.fmsdf.get();
    if (!font || !font->Texture || !font->Texture->bValid) return;
    geo.SetTech(FontTech);
    // Each pair is an offset and a count of reals: position, texture place, channel mask. The
    // corner signs at 5 and 6 are passed over.
    geo.SetStreams(VertexBuffer, {{0, 3}, {3, 2}, {7, 3}});
    // The vertexes hold pixels from the text's own corner; the position and the step to clip space
    // are added here, so a moved text needs no new buffer.
    const float place[] = {float(left), float(top), 2.f / geo.lWidth, -2.f / geo.lHeight, -1, 1, 0, 0};
    geo.context3D->SetVertexConstants(0, place);
    geo.SetTextures(font->Texture->HWTexture);
    if (!geo.SetShader(FontShader)) return;

    const auto draw = [&](FontSdf::Ramp ramp, std::array<float, 3> color) {
        DrawLetters({ramp.edge, 1, ramp.gain, 1,  //
                     0, 0, 0, 0,                  //
                     color[0], color[1], color[2], float(fAlpha * fParentAlpha)});
    };
    if (bDropShadow) {
        fShadowAlpha = 1;
        draw({0, 1}, Channels(dwShadowColor));
    }
    // Set after the shadow, so that only the letters are clipped, and taken back at once because
    // it would cut whatever is drawn next.
    if (bScissorClip) geo.SetScissorRect(true, ToInt(screen_pos.x), ToInt(screen_pos.y), lWidth, lHeight);
    // The edge follows the size in real pixels, so that letters stay sharp at any scale.
    draw(FontSdf::EdgeAt(fFontScale * geo.context3D->PixelScale()), Channels(dwColor, fBrightness));
    if (bScissorClip) geo.SetScissorRect(false);
}

void WinText::Render_Fontmap(double left, double top) {
    const Fontmap *font = geo.fm.get(), *shadows = geo.fm_shadow.get();
    if (!font || !font->Texture || !font->Texture->bValid) return;
    geo.SetTech(FontTech);
    const auto draw = [&](std::array<float, 3> color, double alpha) {
        DrawLetters({color[0], color[1], color[2], 1.f / 256, 0, 0, 0, float(alpha)});
    };
    const float right = 2.f / geo.lWidth, down = -2.f / geo.lHeight;
    // The vertexes are already in clip space, so only the shift is added: 960 pixels on a screen
    // 1920 wide are 1. The other reals start at 0.
    std::array<float, 8> place{float(left) * right, float(top) * down};

    if (bDropShadow && shadows && shadows->Texture && shadows->Texture->bValid) {
        // Each letter with the gap around its cell, into which its shadow reaches
        constexpr float kReach = Fontmap::kGap / 2;
        // Half the gap, in pixels of the screen. The corner signs push each quad outwards by it,
        // and the texture place by the same distance in texels, so the shadow keeps the letter's
        // scale.
        const float reach = kReach * float(fFontScale);
        place = {place[0], place[1], reach * right, reach * down, kReach / shadows->tw, kReach / shadows->th};
        geo.SetStreams(VertexBuffer, {{0, 3}, {3, 2}, {5, 2}});
        geo.context3D->SetVertexConstants(0, place);
        geo.SetTextures(shadows->Texture->HWTexture);
        if (geo.SetShader(FontShadowShader)) draw(Channels(dwShadowColor), fShadowAlpha);
    }
    geo.SetStreams(VertexBuffer, {{0, 3}, {3, 2}});
    geo.context3D->SetVertexConstants(0, place);
    geo.SetTextures(font->Texture->HWTexture);
    if (geo.SetShader(FontShader)) draw(Channels(dwColor), fAlpha * fParentAlpha);
}

// Uses whatever program, streams and textures the caller has set. A text with a shadow comes here
// twice and counts its triangles twice.
void WinText::DrawLetters(std::initializer_list<float> constants) {
    geo.context3D->SetFragmentConstants(0, std::span(constants.begin(), constants.size()));
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, lTrianglesNum);
    geo.dwTrianglesRendered += lTrianglesNum;
}
