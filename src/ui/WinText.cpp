#include "ui/WinText.h"

#include <algorithm>
#include <array>
#include <vector>

#include "base/Numbers.h"
#include "engine/GeoS.h"
#include "ui/FontSdf.h"
#include "ui/TextLayout.h"

namespace {
constexpr double kSharpScale = 0.375;  // of letters 45 pixels high
constexpr int kReals = 10;             // of a vertex: x, y, z; u, v; corner signs; channel mask

void AddQuad(std::vector<float>& vertexes, const TextLayout::Letter& letter, const FontSdf& font,
             double scale) {
    const FontSymDesc& sym = *letter.sym;
    const float red = sym.layer == 2, green = sym.layer == 1, blue = 1 - red - green;
    constexpr int corners[4][2] = {
        {0, 0}, {0, 1}, {1, 1}, {1, 0}};  // from the upper left, over the lower ones
    for (const auto& [right, lower] : corners) {
        const double dx = right ? sym.w : 0, dy = lower ? sym.h : 0;
        const std::array<float, kReals> vertex{float(letter.x + dx * scale),
                                               float(letter.y + dy * scale),
                                               0,
                                               float((sym.x + dx) / font.tw),
                                               float((sym.y + dy) / font.th),
                                               right ? 1.f : -1.f,
                                               lower ? 1.f : -1.f,
                                               red,
                                               green,
                                               blue};
        vertexes.insert(vertexes.end(), vertex.begin(), vertex.end());
    }
}
}  // namespace

WinText::WinText(GeoS& geo) : WinG(geo) {
    dwShadowColor = 0x121A21;
    fShadowAlpha = 0.5;
    FontShader = geo.NewShader("font_sdf");
    FontTech = geo.NewTech("font_sdf");
}

void WinText::SetText(std::string_view text, double font_height) {
    if (bMultyline && lWidth <= 0) return;
    const int height = ToInt(font_height);
    if (text == sText && height == lFontHeight && !bSizeChanged && lWidth > 0 && lHeight > 0) return;
    lFontHeight = height;
    BuildBuffers(text);
    bSizeChanged = false;
    sText = text;
}

void WinText::FitToWidth(double width) {
    const int limit = ToInt(width);
    if (lWidth <= limit || !geo.fmsdf) return;
    for (int measured = lWidth; measured > limit;) {
        if (--lFontHeight < 14) break;
        measured = GetTextLen(sText, double(lFontHeight) / geo.fmsdf->lFontHeight);
    }
    bSizeChanged = true;
    SetText(sText, lFontHeight);
}

int WinText::GetTextLen(std::string_view text, double scale) const {
    return geo.fmsdf ? TextLayout::Measure(*geo.fmsdf, {.scale = scale, .inspace = inspace}, text) : 0;
}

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

void WinText::SetSize(double width, double height) {
    if (ToInt(width) != lWidth || ToInt(height) != lHeight) bSizeChanged = true;
    WinG::SetSize(width, height);
}

void WinText::SetMultyline(bool v) {
    bMultyline = v;
    BuildBuffers(sText);
}

double WinText::GetLineHeight() const {
    return lFontHeight + leading * (geo.fmsdf ? ScaleFor(*geo.fmsdf) : 1);
}

double WinText::ScaleFor(const FontSdf& font) const {
    return lFontHeight > 0 ? double(lFontHeight) / font.lFontHeight : 1;
}

void WinText::BuildBuffers(std::string_view text) {
    if (IsReleased() || (bMultyline && lWidth <= 0)) return;
    bNeedBuildBuffers = !geo.context3D || !geo.fmsdf || !geo.fmsdf->bLoaded;
    if (bNeedBuildBuffers) {
        if (!bMultyline || bAjustHeight) lHeight = lFontHeight;
        return;
    }
    if (text.empty()) {
        ReleaseBuffer();
        return;
    }
    const FontSdf& font = *geo.fmsdf;
    fFontScale = ScaleFor(font);

    static TextLayout layout;
    layout.Run(font,
               {.scale = fFontScale,
                .inspace = inspace,
                .multiline = bMultyline,
                .width = lWidth,
                .lineStep = GetLineHeight(),
                .wordWrap = bWordWrap,
                .center = bAlignCenter},
               text);
    if (!bMultyline) {
        lWidth = layout.LastLineWidth();
        lHeight = lFontHeight;
    }
    if (bAjustHeight) lHeight = ToInt(layout.lines * (lFontHeight + leading));
    if (bMultyline && bAlignCenter) fLastSymbolX = layout.lastLineEnd;
    bWidthSetAfterBuild = true;

    static std::vector<float> vertexes;
    vertexes.clear();
    for (const auto& letter : layout.letters) AddQuad(vertexes, letter, font, fFontScale);
    FillBuffer(vertexes);
}

// The buffer holds a few letters more than it must, so that a running counter never needs another.
void WinText::FillBuffer(std::span<const float> vertexes) {
    const int letters = std::min(int(vertexes.size()) / (4 * kReals), GeoS::kQuads);
    if (letters > lVertexBufferSize) {
        ReleaseBuffer();
        const int size = std::min((letters + 15) / 16 * 16, GeoS::kQuads);
        VertexBuffer = geo.CreateVertexBuffer(4 * size, kReals);
        lVertexBufferSize = VertexBuffer ? size : 0;
    }
    lTrianglesNum = 2 * letters;
    if (letters) geo.context3D->UploadVertices(VertexBuffer, 0, vertexes.first(letters * 4 * kReals));
}

void WinText::ReleaseBuffer() {
    if (VertexBuffer && geo.context3D) geo.context3D->Release(VertexBuffer);
    VertexBuffer = {};
    lVertexBufferSize = 0;
    lTrianglesNum = 0;
}

void WinText::Release() {
    ReleaseBuffer();
    WinG::Release();
}

void WinText::OnInit3D() {
    WinG::OnInit3D();
    VertexBuffer = {};  // went with the old context
    lVertexBufferSize = 0;
    BuildBuffers(sText);
}

void WinText::Render(bool bProcessList) {
    if (!bVisible || IsReleased()) return;
    if (bNeedBuildBuffers) BuildBuffers(sText);
    const double left = screen_pos.x + lClickAnimateOffsetX + lTextOffsetX;
    const double top = screen_pos.y + lClickAnimateOffsetY + lTextOffsetY;
    WinG::Render(false);
    const FontSdf* font = geo.fmsdf.get();
    if (VertexBuffer && lTrianglesNum && font && font->Texture && font->Texture->bValid)
        RenderText(*font, left, top);
    if (bRenderChilds) Core::Render(bProcessList);
}

void WinText::RenderText(const FontSdf& font, double left, double top) {
    geo.SetTech(FontTech);
    geo.SetStreams(VertexBuffer, {{0, 3}, {3, 2}, {7, 3}});
    const float place[] = {float(left), float(top), 2.f / geo.lWidth, -2.f / geo.lHeight, -1, 1, 0, 0};
    geo.context3D->SetVertexConstants(0, place);
    if (!geo.SetShader(FontShader)) return;

    if (bDropShadow) {
        fShadowAlpha = 1;
        geo.SetTextures(font.HaloTexture->HWTexture);
        DrawLetters({.edge = 0, .gain = 1}, dwShadowColor, 1);
    }
    if (bScissorClip) geo.SetScissorRect(true, ToInt(screen_pos.x), ToInt(screen_pos.y), lWidth, lHeight);
    geo.SetTextures(font.Texture->HWTexture);
    DrawLetters(font.bDistances ? EdgeOfLetters() : Ramp{.edge = 0, .gain = 1}, dwColor, fBrightness);
    if (bScissorClip) geo.SetScissorRect(false);
}

// The edge is a pixel wide, whatever the size of the letters: wider looks blurred, narrower jagged. At 45
// pixels of height that is the part from 0.35 to 0.6 of the distances in the font's picture. Below half of
// that size the halo around the letters would begin to count as ink.
WinText::Ramp WinText::EdgeOfLetters() const {
    constexpr double kOutline = 0.475;
    const double gain = std::max(4 * fFontScale / kSharpScale, 2.0);
    return {float(kOutline - 0.5 / gain), float(gain)};
}

void WinText::DrawLetters(Ramp ramp, uint32_t color, double brightness) {
    const auto channel = [&](int shift) { return float((color >> shift & 0xFF) / 256.0 * brightness); };
    const float constants[] = {ramp.edge,   1,          ramp.gain,  1,  //
                               0,           0,          0,          0,  //
                               channel(16), channel(8), channel(0), float(fAlpha * fParentAlpha)};
    geo.context3D->SetFragmentConstants(0, constants);
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, lTrianglesNum);
    geo.dwTrianglesRendered += lTrianglesNum;
}
