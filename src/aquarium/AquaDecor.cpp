#include "aquarium/AquaDecor.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/ItemDesc.h"
#include "base/Numbers.h"
#include "base/Random.h"
#include "engine/GeoS.h"

namespace {
constexpr int kScaleSteps = 10;
constexpr uint32_t kPreviewFog = 0x0463BC;

float Part(uint32_t color, int shift) {
    return float(color >> shift & 0xFF) / 255;
}
}  // namespace

void AquaDecor::Set(const ItemDesc& desc) {
    DecorDesc = &desc;
    fIniScale = desc.Real("iniscale");
    fFogBlendMax = geo.fFogBlendMax;
    dwFogColor = geo.dwFogColor;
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
    static const std::string none;
    return DecorDesc ? DecorDesc->Text("id") : none;
}

// --- Place and size

void AquaDecor::UpdateScale() {
    fDecorScale = geo.fScreenScale * fIniScale * fZScale * fUserScale;
}

// At most a quarter of it leaves the screen.
double AquaDecor::ClampX(double px) const {
    const double margin = 0.25 * lDecorWidth * fDecorScale;
    return std::clamp(px, -margin, geo.lWidth + margin);
}

// Rounded, not cut: a place that is stored and read again would creep to the left.
void AquaDecor::SetPlace(double px, double py) {
    x = ToInt(std::round(px));
    y = ToInt(std::round(py));
    fRelX = double(x) / geo.lWidth;
}

// The farther back it stands, the higher lies its lower edge, and the smaller it is.
// Only one depth fits to a centre.
void AquaDecor::SetScreenPos(double px, double py) {
    const double back = geo.lHeight * geo.fDecorMinYRel, front = geo.lHeight * geo.fDecorMaxYRel;
    const double half = lDecorHeight * geo.fScreenScale * fIniScale * fUserScale / 2;  // in front
    const double way = front - back - half * (1 - geo.fDecorMinYScale);
    const double depth = way > 0 ? (py + half * geo.fDecorMinYScale - back) / way : 1;
    SetScreenPosByZVal(px, std::round(1000 * depth));  // as fine as it is stored
}

void AquaDecor::SetScreenPosByZVal(double px, double depth) {
    const double back = geo.lHeight * geo.fDecorMinYRel, front = geo.lHeight * geo.fDecorMaxYRel;
    fDecorZCenterVal = geo.fDecorZCenterVal;
    fDecorZVal = std::clamp(depth, 0.0, 1000.0) / 1000;
    fZScale = geo.fDecorMinYScale * (1 - fDecorZVal) + fDecorZVal;
    UpdateScale();
    SetPlace(ClampX(px), back + fDecorZVal * (front - back) - lDecorHeight * fDecorScale / 2);
}

void AquaDecor::SetPreviewPos(double px, double bottom, double scale) {
    fDecorScale = scale;
    SetPlace(px, bottom - lDecorHeight * scale / 2);
}

void AquaDecor::AddUserScale(double sign) {
    SetUserScaleSteps(lUserScaleDiff + (sign > 0 ? 1 : -1));
    SetScreenPos(x, y);
}

void AquaDecor::SetUserScaleSteps(int steps) {
    lUserScaleDiff = std::clamp(steps, -kScaleSteps, kScaleSteps);
    SetUserScale(1 + fUserScaleDelta * lUserScaleDiff);
}

void AquaDecor::SetUserScale(double scale) {
    fUserScale = scale;
    UpdateScale();
}

void AquaDecor::SetFlip(double f) {
    fFlipU = f;
    if (quad) BuildBuffers();
}

bool AquaDecor::IsCursorOver(double px, double py) const {
    if (fDecorScale <= 0) return false;
    const double column = (px - x) / fDecorScale + lDecorWidth / 2.,
                 row = (py - y) / fDecorScale + lDecorHeight / 2.;
    if (column < 0 || row < 0 || column >= lDecorWidth || row >= lDecorHeight) return false;
    const Bitmap* picture = DecorTexture ? DecorTexture->bitmapData.get() : nullptr;
    if (!picture) return true;
    const int u = fFlipU < 0 ? lDecorWidth - 1 - int(column) : int(column);
    return picture->GetPixel(u, int(row)) >> 24 != 0;
}

double AquaDecor::GetZSortVal() const {
    return (fDecorZVal <= fDecorZCenterVal ? 1000 : -1000) - fDecorZVal;
}

// --- Drawing

void AquaDecor::BuildBuffers() {
    if (!geo.context3D || lDecorTexWidth <= 0 || lDecorTexHeight <= 0) return;
    const float w = float(lDecorWidth) / float(geo.lWidth), h = float(lDecorHeight) / float(geo.lHeight);
    const float u = float(lDecorWidth) / float(lDecorTexWidth),
                v = float(lDecorHeight) / float(lDecorTexHeight);
    const float left = fFlipU < 0 ? u : 0, right = u - left;
    const float vertices[] = {
        -w, h,  0, left,  0,  //
        -w, -h, 0, left,  v,  //
        w,  -h, 0, right, v,  //
        w,  h,  0, right, 0,
    };
    if (!quad) quad = geo.CreateVertexBuffer(4, 5);
    if (quad) geo.context3D->UploadVertices(quad, 0, vertices);
}

// On a screen of another size it keeps its place on the floor.
void AquaDecor::OnInit3D() {
    quad = {};
    if (!bInterfacePreviewMode) SetScreenPosByZVal(fRelX * geo.lWidth, fDecorZVal * 1000);
    BuildBuffers();
}

void AquaDecor::ProcessFrame(bool) {
    if (bInterfacePreviewMode || (!geo.bDecorOff && !geo.bShowCover)) fTime += geo.fDeltaTime;
}

void AquaDecor::Render(bool) {
    if (geo.bDecorOff || geo.lRenderMode != RENDER_MODE_DEFAULT) return;
    if (!geo.CausticTex || !geo.CausticTex->bValid || !DecorTexture || !DecorTexture->bValid || !quad) return;

    geo.SetTech(tech);
    geo.SetShader(shader);
    geo.SetTextures(DecorTexture->HWTexture, geo.CausticTex->HWTexture);
    geo.SetStreams(quad, {{0, 3}, {3, 2}});
    const double W = geo.lWidth, H = geo.lHeight;
    const float place[] = {
        float((x - geo.lWidthHalf) * 2 / W),
        float(-(y - geo.lHeightHalf) * 2 / H),
        float(fDecorScale),
        0,  //
        float(fAnimAmp),
        0,
        float(H / (2 * lDecorHeight)),
        float(fTime * fAnimFreq + fAnimPhase),  //
        0.5f,
        0,
        0,
        0,
    };
    geo.context3D->SetVertexConstants(0, place);

    const float fog = bInterfacePreviewMode ? 0.025f : float((1 - fDecorZVal) * fFogBlendMax);
    const uint32_t haze = bInterfacePreviewMode ? kPreviewFog : dwFogColor;
    const auto tint = [this](int shift) {
        return std::min(1.f, 1.4f * Part(geo.dwCurrentBackColorMult, shift));
    };
    const float light[] = {
        0.5f,
        0,
        0,
        float(fTime * 0.025),  // strength of the moving light, its drift
        0.7f,
        0.8f,
        0,
        1.f / 255,  // its scale; alpha threshold
        tint(16),
        tint(8),
        tint(0),
        1,  //
        fog * Part(haze, 16),
        fog * Part(haze, 8),
        fog * Part(haze, 0),
        1 - fog,
    };
    geo.context3D->SetFragmentConstants(0, light);
    geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, 2);
    geo.dwTrianglesRendered += 2;
    geo.dwObjectsRendered++;
}

void AquaDecor::Release() {
    DecorTexture = nullptr;
    quad = {};
    GMesh::Release();
}
