/*
 * Places a decoration on the floor of the tank and draws it in horizontal strips cut to what is
 * seen of its picture. Depth rules the rest: from it follow the scale and the height of the lower
 * edge, and from both the centre. SetScreenPos goes the other way, finds the depth for a centre
 * and hands it to SetScreenPosByZVal. Set must come first, as it gives the sizes that placing and
 * BuildBuffers use. The strips hold neither place nor scale, which Render passes along, so moving
 * needs no new vertices, but mirroring and a new screen size do.
 */
#include "aquarium/AquaDecor.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>

#include "aquarium/AquaBack.h"
#include "base/ItemDesc.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "engine/GeoS.h"
#include "shaders/Registers.h"

namespace {
constexpr int kScaleSteps = 10;
constexpr uint32_t kPreviewFog = 0x0463BC;

constexpr int kRows = 16;   // in which it is drawn, each as wide as what is seen there
constexpr int kMargin = 1;  // pixels: between two of them the edge is blurred

// The columns from the first to behind the last one that isn't clear in these rows
std::pair<int, int> SeenColumns(const Bitmap& picture, int top, int bottom) {
    // Begins crossed over, so rows that are all clear return left >= right, which BuildBuffers
    // takes as nothing to draw.
    int left = picture.Width(), right = 0;
    for (int y = std::max(top, 0); y < std::min(bottom, picture.Height()); ++y) {
        const uint8_t* alpha = picture.Row(y) + 3;
        // Searches only outside the columns found so far, and a hit ends the loop by moving its
        // own limit.
        for (int x = 0; x < left; ++x)
            if (alpha[4 * x] != 0) left = x;
        for (int x = picture.Width(); x > right; --x)
            if (alpha[4 * (x - 1)] != 0) right = x;
    }
    return {left, right};
}

float Part(uint32_t color, int shift) {
    return float(color >> shift & 0xFF) / 255;
}
}  // namespace

void AquaDecor::Set(const ItemDesc& desc) {
    // Only the address is kept, and GetItemID reads through it later, so the description has to
    // outlive this object.
    DecorDesc = &desc;
    fIniScale = desc.Real("iniscale");
    // Copied once: a later change of the haze in geo doesn't reach a decoration that is already
    // set.
    fFogBlendMax = geo.fFogBlendMax;
    dwFogColor = geo.dwFogColor;
    // A random start, so that several plants don't sway in step.
    fAnimPhase = 2 * std::numbers::pi * geo.platform.random.Next();
    bGrass = desc.Text("anim") == "grass";
    if (desc.Has("anim_amp")) fAnimAmp = desc.Real("anim_amp");
    if (desc.Has("anim_freq")) fAnimFreq = desc.Real("anim_freq");
    ChooseShader();
    SetTech("aqua_decor");
    lDecorWidth = desc.Int("iw"), lDecorHeight = desc.Int("ih");
    lDecorTexWidth = desc.Int("tw"), lDecorTexHeight = desc.Int("th");
    DecorTexture = geo.LoadTexture(desc.Text("file"), true);
    BuildBuffers();
}

void AquaDecor::ChooseShader() {
    std::string name = "aqua_decor";
    if (bGrass) name += "_grass";
    if (geo.bBackgroundFog) name += "_fog";
    if (DecorDesc->Flag("shader")) name += "_std_alpha";
    SetShader(name);
}

const std::string& AquaDecor::GetItemID() const {
    // The function returns a reference, so the empty text for a decoration that isn't set yet has
    // to live on.
    static const std::string none;
    return DecorDesc ? DecorDesc->Text("id") : none;
}

// --- Place and size

void AquaDecor::UpdateScale() {
    fDecorScale = geo.fScreenScale * fIniScale * fZScale * fUserScale;
}

// A quarter of it is always seen, even where players could once leave it.
double AquaDecor::ClampX(double px) const {
    // Drawn 200 pixels wide, its centre may go to -50; the right edge is then at 50.
    const double margin = 0.25 * lDecorWidth * fDecorScale;
    return std::clamp(px, -margin, geo.lWidth + margin);
}

// Rounded, not cut: a place that is stored and read again would creep to the left.
void AquaDecor::SetPlace(double px, double py) {
    x = ToInt(std::round(px));
    y = ToInt(std::round(py));
    // Taken from the rounded place; OnInit3D finds the pixels again from it.
    fRelX = double(x) / geo.lWidth;
}

// The farther back it stands, the higher lies its lower edge, and the smaller it is.
// Only one depth fits to a centre. At most a quarter of it leaves the screen.
void AquaDecor::SetScreenPos(double px, double py) {
    const double back = geo.lHeight * geo.fDecorMinYRel, front = geo.lHeight * geo.fDecorMaxYRel;
    const double half = lDecorHeight * geo.fScreenScale * fIniScale * fUserScale / 2;  // in front
    // Solves the formula of SetScreenPosByZVal for the depth, where both the lower edge and the
    // size depend on it. With back 500, front 700, half 100 and a smallest scale of 0.6, way is
    // 160; a centre at 560 gives (560 + 60 - 500) / 160 = 0.75. Back again: the lower edge is at
    // 650, the scale 0.9, the centre 650 - 90 = 560.
    const double way = front - back - half * (1 - geo.fDecorMinYScale);
    // If it is so tall that growing outweighs the way over the floor, no depth can be solved for,
    // and it stands in front.
    const double depth = way > 0 ? (py + half * geo.fDecorMinYScale - back) / way : 1;
    SetScreenPosByZVal(px, std::round(1000 * depth));  // as fine as it is stored
    // Needs the scale of the new depth, which the call above has set.
    const double inside = 0.25 * lDecorWidth * fDecorScale;
    // For a picture over twice as wide as the screen the limits cross; the left one then wins,
    // while std::clamp would be undefined.
    SetPlace(std::max(inside, std::min(px, geo.lWidth - inside)), y);
}

void AquaDecor::SetScreenPosByZVal(double px, double depth) {
    const double back = geo.lHeight * geo.fDecorMinYRel, front = geo.lHeight * geo.fDecorMaxYRel;
    fDecorZCenterVal = geo.fDecorZCenterVal;
    fDecorZVal = std::clamp(depth, 0.0, 1000.0) / 1000;
    fZScale = geo.fDecorMinYScale * (1 - fDecorZVal) + fDecorZVal;
    // Before the place, since ClampX and the height of the centre use the new scale.
    UpdateScale();
    SetPlace(ClampX(px), back + fDecorZVal * (front - back) - lDecorHeight * fDecorScale / 2);
}

// Sets the scale directly and leaves the depth alone. A later UpdateScale would overwrite it.
void AquaDecor::SetPreviewPos(double px, double bottom, double scale) {
    fDecorScale = scale;
    SetPlace(px, bottom - lDecorHeight * scale / 2);
}

void AquaDecor::AddUserScale(double sign) {
    SetUserScaleSteps(lUserScaleDiff + (sign > 0 ? 1 : -1));
    // The centre stays, but a bigger picture reaches lower, and another lower edge means another
    // depth.
    SetScreenPos(x, y);
}

void AquaDecor::SetUserScaleSteps(int steps) {
    lUserScaleDiff = std::clamp(steps, -kScaleSteps, kScaleSteps);
    SetUserScale(1 + fUserScaleDelta * lUserScaleDiff);
}

// Place and depth stay as they are, so the lower edge moves off its line until it is placed again.
void AquaDecor::SetUserScale(double scale) {
    fUserScale = scale;
    UpdateScale();
}

void AquaDecor::SetFlip(double f) {
    fFlipU = f;
    // The mirroring lies in the vertices. Without buffers the value just waits for the first
    // BuildBuffers.
    if (quads) BuildBuffers();
}

bool AquaDecor::IsCursorOver(double px, double py) const {
    if (fDecorScale <= 0) return false;
    // From the screen back to a pixel of the picture: with x 300, scale 0.5 and width 200, a
    // cursor at 320 is over column 140, or 59 when mirrored.
    const double column = (px - x) / fDecorScale + lDecorWidth / 2.,
                 row = (py - y) / fDecorScale + lDecorHeight / 2.;
    if (column < 0 || row < 0 || column >= lDecorWidth || row >= lDecorHeight) return false;
    const Bitmap* picture = DecorTexture ? DecorTexture->bitmapData.get() : nullptr;
    // Without pixels to look at, the whole rectangle counts.
    if (!picture) return true;
    const int u = fFlipU < 0 ? lDecorWidth - 1 - int(column) : int(column);
    return picture->GetPixel(u, int(row)) >> 24 != 0;
}

double AquaDecor::GetZSortVal() const {
    // Greater values lie farther back. With the centre at 0.8, depth 0.3 gives 999.7 and depth 0.9
    // gives -1000.9, which leaves room between for what swims there.
    return (fDecorZVal <= fDecorZCenterVal ? 1000 : -1000) - fDecorZVal;
}

// --- Drawing

// Most of a picture is clear, and drawing that takes as long as the rest.
void AquaDecor::BuildBuffers() {
    if (!geo.context3D || lDecorTexWidth <= 0 || lDecorTexHeight <= 0) return;
    bOutlined = DecorTexture && DecorTexture->bValid;
    const Bitmap* picture = bOutlined ? DecorTexture->bitmapData.get() : nullptr;
    std::array<float, 4 * 5 * kRows> vertices;
    size_t reals = 0;
    const auto add = [&](int column, int row) {
        // Measured from the centre of the picture, in clip space at scale 1. Texture coordinates
        // are divided by the size of the file, not of the picture, which fills only a part of it.
        const double x = (2. * column - lDecorWidth) / geo.lWidth,
                     y = (lDecorHeight - 2. * row) / geo.lHeight;
        for (const double real :
             {fFlipU < 0 ? -x : x, y, 0., double(column) / lDecorTexWidth, double(row) / lDecorTexHeight})
            vertices[reals++] = float(real);
    };
    lQuadsNum = 0;
    for (int i = 0; i < kRows; ++i) {
        // Each strip ends where the next begins, even if the height can't be divided by 16: 100
        // gives 0 to 6, then 6 to 12, and the last ends at 100.
        const int top = lDecorHeight * i / kRows, bottom = lDecorHeight * (i + 1) / kRows;
        auto [left, right] =
            picture ? SeenColumns(*picture, top - kMargin, bottom + kMargin) : std::pair(0, lDecorWidth);
        if (left >= right) continue;
        left = std::max(left - kMargin, 0), right = std::min(right + kMargin, lDecorWidth);
        add(left, top), add(left, bottom), add(right, bottom), add(right, top);
        ++lQuadsNum;
    }
    // Made once with room for all 16 strips, as later calls may need more of them than this one.
    if (!quads) quads = geo.CreateVertexBuffer(4 * kRows, 5);
    if (quads) geo.context3D->UploadVertices(quads, 0, std::span(vertices).first(reals));
}

// On a screen of another size it keeps its place on the floor.
void AquaDecor::OnInit3D() {
    quads = {};
    // Comes before BuildBuffers only for the place; the vertices need the new screen size in any
    // case.
    if (!bInterfacePreviewMode) SetScreenPosByZVal(fRelX * geo.lWidth, fDecorZVal * 1000);
    BuildBuffers();
}

void AquaDecor::ProcessFrame(bool) {
    // Sway and drift both hang on this time, so they stop while the tank is covered.
    if (bInterfacePreviewMode || (!geo.bDecorOff && !geo.bShowCover)) fTime += geo.fDeltaTime;
}

void AquaDecor::Render(bool) {
    if (geo.bDecorOff || geo.lRenderMode != RENDER_MODE_DEFAULT) return;
    if (!geo.CausticTex || !geo.CausticTex->bValid || !DecorTexture || !DecorTexture->bValid) return;
    if (!bOutlined) BuildBuffers();  // its picture has come
    if (!quads) return;

    geo.SetTech(tech);
    geo.SetShader(shader);
    geo.SetTextures(DecorTexture->HWTexture, geo.CausticTex->HWTexture);
    geo.SetStreams(quads, {{0, 3}, {3, 2}});
    const double W = geo.lWidth, H = geo.lHeight;
    geo.context3D->SetVertexConstants(
        0, Pack(Register{(x - geo.lWidthHalf) * 2 / W, -(y - geo.lHeightHalf) * 2 / H, fDecorScale},
                Register{fAnimAmp, 0, H / (2 * lDecorHeight), fTime * fAnimFreq + fAnimPhase},  //
                Register{0.5}));

    // No haze at the front edge, the most at the back: depth 0.25 with a maximum of 0.4 gives 0.3.
    const float fog = bInterfacePreviewMode ? 0.025f : float((1 - fDecorZVal) * fFogBlendMax);
    const uint32_t haze = bInterfacePreviewMode ? kPreviewFog : dwFogColor;
    const CVector tint = AquaBack::TintOf(geo, dwLightColor);
    geo.context3D->SetFragmentConstants(
        0, Pack(Register{0.5, 0, 0, fTime * 0.025},  // strength of the moving light, its drift
                Register{0.7, 0.8, 0, 1. / 255},     // its scale; alpha threshold
                Register{tint.x, tint.y, tint.z, 1},
                Register{fog * Part(haze, 16), fog * Part(haze, 8), fog * Part(haze, 0), 1 - fog}));
    // Two triangles for each strip that was kept; clear strips cost nothing.
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, 2 * lQuadsNum);
    geo.dwTrianglesRendered += 2 * lQuadsNum;
    geo.dwObjectsRendered++;
}

void AquaDecor::Release() {
    DecorTexture = nullptr;
    if (quads) geo.context3D->Release(quads);
    // Emptied, so that a second Release doesn't free the buffer again and BuildBuffers can make a
    // new one.
    quads = {};
    GMesh::Release();
}
