#include "ui/WinG.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/GeoS.h"

double WinG::Px(double ref) const {
    return ref * geo.fScreenScale;
}

void WinG::Link(std::shared_ptr<Core> child) {
    WinG& win = static_cast<WinG&>(*child);
    Core::Link(std::move(child));
    // Its siblings are in their places, unless this window itself had moved: a long list grows quickly.
    const Point at = GetScreenPos();
    if (at.x != screen_pos.x || at.y != screen_pos.y)
        UpdateScreenPos();
    else
        win.UpdateScreenPos();
}

void WinG::Move(double x, double y) {
    this->x = ToInt(x);
    this->y = ToInt(y);
    UpdateScreenPos();
}

void WinG::MoveR(int anchor_x, int anchor_y) {
    lRPosX = anchor_x;
    lRPosY = anchor_y;
    const auto* parent = static_cast<const WinG*>(CoreParent);
    const int freeWidth = (parent ? parent->lWidth : geo.lWidth) - lWidth;
    const int freeHeight = (parent ? parent->lHeight : geo.lHeight) - lHeight;
    const auto place = [](int anchor, int room) {
        return anchor == R_POS_RIGHT ? room : anchor == R_POS_CENTER ? room / 2 : 0;
    };
    Move(place(anchor_x, freeWidth), place(anchor_y, freeHeight));
}

void WinG::SetSize(double width, double height) {
    lWidth = ToInt(width);
    lHeight = ToInt(height);
    if (bTextureTiling) bProcessTextureTileMode = true;
}

void WinG::SetSizeR(int w, int h) {
    const auto* parent = static_cast<const WinG*>(CoreParent);
    if (w == FULL_PARENT_SIZE) lWidth = parent ? parent->lWidth : geo.lWidth;
    if (h == FULL_PARENT_SIZE) lHeight = parent ? parent->lHeight : geo.lHeight;
    bProcessTextureTileMode = true;
}

WinG::Point WinG::GetScreenPos() const {
    Point pos;
    for (const WinG* win = this; win; win = static_cast<const WinG*>(win->CoreParent)) {
        pos.x += win->x;
        pos.y += win->y;
    }
    return pos;
}

void WinG::UpdateScreenPos() {
    screen_pos = GetScreenPos();
    UpdateChildsScreenPos();
}

void WinG::UpdateChildsScreenPos() {
    for (size_t i = 0; i < List.size(); ++i) {
        WinG& child = Child(i);
        child.screen_pos = {screen_pos.x + child.x, screen_pos.y + child.y};
        child.UpdateChildsScreenPos();
    }
}

WinG* WinG::GetCursorWin(int x, int y) {
    if (!bVisible || IsReleased()) return nullptr;
    WinG* top = nullptr;
    for (size_t i = 0; i < List.size(); ++i)
        if (WinG* hit = Child(i).GetCursorWin(x, y)) top = hit;
    if (top) return top;
    return bMouse && IsCursorOver(x, y) ? this : nullptr;
}

bool WinG::IsCursorOver(int x, int y) const {
    return IsPointInside(x, y);
}

bool WinG::IsPointInside(double x, double y, double margin) const {
    return bVisible && x >= screen_pos.x - margin && x <= screen_pos.x + lWidth + margin &&
           y >= screen_pos.y - margin && y <= screen_pos.y + lHeight + margin;
}

// Longer than any window takes to slide in, and than the second tap of a double tap. To find a button takes
// longer.
void WinG::Appear() {
    constexpr double kTime = 0.4;
    fStandsFrom = geo.fShownTime + kTime;
}

bool WinG::StoodAt(double shown_time) const {
    const WinG* win = this;
    while (win && win->fStandsFrom <= shown_time) win = static_cast<const WinG*>(win->CoreParent);
    return !win;
}

void WinG::SetImageAlpha(double a) {
    fBackAlpha = std::clamp(a, 0.0, 1.0);
    bSetImageAlpha = fBackAlpha != 1;
    UpdateChildsParentAlpha(fParentAlpha);
}

void WinG::UpdateChildsParentAlpha(double p) {
    fParentAlpha = p;
    for (size_t i = 0; i < List.size(); ++i) Child(i).UpdateChildsParentAlpha(p * fBackAlpha);
}

bool WinG::IsShown() const {
    const WinG* win = this;
    while (win && win->bVisible) win = static_cast<const WinG*>(win->CoreParent);
    return !win;
}

// --- Time, which stands still for what is hidden

void WinG::ProcessFrame(bool bProcessList) {
    const bool bEffect = bShaderImage && !IsImageLoaded();
    const bool bShifted = lClickAnimateOffsetX || lClickAnimateOffsetY;
    if ((bEffect || bShifted) && IsShown()) {
        if (bEffect) fTime += geo.fDeltaTime;
        ProcessClickAnimation();
    }
    Core::ProcessFrame(bProcessList);
}

// The time counts from the first frame that shows the shift.
void WinG::ProcessClickAnimation() {
    if (fClickAnimateTime > -geo.fDeltaTime) {
        fClickAnimateTime -= geo.fDeltaTime;
        return;
    }
    fClickAnimateTime = 0;
    lClickAnimateOffsetX = lClickAnimateOffsetY = 0;
}

// --- Picture

void WinG::SetImage(const std::string& filename, bool bFullPath, int lConvertSizeToPower2Mode, bool bMips,
                    const std::string& sAlphaBitmapFile) {
    if (IsReleased()) return;
    if (!WinTexture || WinTexture->sFilename != filename) {
        if (WinTexture && !std::ranges::count(ShownTextures, WinTexture)) ShownTextures.push_back(WinTexture);
        WinTexture = geo.LoadTexture(filename, bMips, bFullPath, lConvertSizeToPower2Mode, sAlphaBitmapFile);
    }
    if (!WinTexture) return;
    WinShader = geo.NewShader(sShader);
    WinTech = geo.NewTech(sTech);
}

void WinG::ReleaseImageTexture() {
    std::erase(ShownTextures, WinTexture);
    WinTexture = nullptr;
}

bool WinG::IsImageLoaded() const {
    return WinTexture && WinTexture->bValid;
}

void WinG::SetShader(const std::string& name, bool bProcessList) {
    sShader = name;
    WinShader = geo.NewShader(name);
    if (!bProcessList) return;
    for (size_t i = 0; i < List.size(); ++i) Child(i).SetShader(name);
}

void WinG::SetTech(const std::string& name) {
    sTech = name;
    WinTech = geo.NewTech(name);
}

void WinG::SetUV(double u0, double v0, double u1, double v1) {
    this->u0 = u0;
    this->v0 = v0;
    this->u1 = u1;
    this->v1 = v1;
}

void WinG::SetImageOffset(double x, double y) {
    fImageOffsetX = x;
    fImageOffsetY = y;
}

void WinG::SetImageBrightness(double brightness) {
    fImageBrightness = brightness;
    SetShader("sprite_copy_a_color_mult");
}

void WinG::SetImageColor(uint32_t color, double alpha) {
    bSolidImageColor = true;
    dwBackColor = color;
    fBackAlpha = alpha;
    SetVectorColor(color, alpha);
    SetShader("sprite_copy_a_solid_color");
}

void WinG::SetImageShadow(uint32_t color, double alpha, double x, double y) {
    bImageShadow = true;
    dwShadowColor = color;
    fShadowAlpha = alpha;
    SetVectorColor(color, alpha);
    SetImageShadowOffset(x, y);
    ShadowShader = geo.NewShader("sprite_copy_a_solid_color");
}

void WinG::SetImageShadowOffset(double x, double y) {
    ShadowOffsetX = ToInt(x);
    ShadowOffsetY = ToInt(y);
}

void WinG::SetCircleMode(bool v) {
    lCircleMode = v;
    SetShader(v ? "circle" : "sprite_copy");
}

void WinG::SetTileMode(uint32_t bits) {
    dwTextureTileMode = bits;
    bTextureTiling = true;
    bProcessTextureTileMode = true;
}

void WinG::ProcessTileMode() {
    if (!bTextureTiling || !bProcessTextureTileMode || !IsImageLoaded()) return;
    if (dwTextureTileMode & TEXTURE_TILE_U_WRAP) {
        u0 = 0;
        u1 = double(lWidth) / WinTexture->lWidth;
    }
    if (dwTextureTileMode & TEXTURE_TILE_V_WRAP) {
        v0 = 0;
        v1 = double(lHeight) / WinTexture->lHeight;
    }
    bProcessTextureTileMode = false;
}

// --- Fill and border

void WinG::SetBackColor(uint32_t color, double alpha) {
    bSolidColor = true;
    WinG::SetColor(color, alpha);
}

void WinG::SetColor(uint32_t color, double alpha) {
    dwBackColor = color;
    fBackAlpha = alpha;
    SetVectorColor(color, alpha);
}

void WinG::SetColorFill(uint32_t color) {
    lGradientFillMode = 0;
    bSolidColor = true;
    dwBackColor = color;
}

void WinG::SetGradientFill(uint32_t color0, uint32_t color1) {
    SetGradient(1, {color0, color1}, {0, 1});
}

void WinG::SetGradientFill3(uint32_t color0, uint32_t color1, uint32_t color2, double pos0, double pos1,
                            double pos2) {
    SetGradient(2, {color0, color1, color2}, {pos0, pos1, pos2});
}

void WinG::SetGradientFill4(uint32_t color0, uint32_t color1, uint32_t color2, uint32_t color3, double pos0,
                            double pos1, double pos2, double pos3) {
    SetGradient(3, {color0, color1, color2, color3}, {pos0, pos1, pos2, pos3});
}

void WinG::SetGradient(int mode, const std::array<uint32_t, 4>& colors, const std::array<double, 4>& stops) {
    bSolidColor = true;
    lGradientFillMode = mode;
    dwGradientFill = colors;
    fGradientFillPos = stops;
}

void WinG::SetBorder(double size, uint32_t color) {
    lWindowBorderSize = ToInt(size);
    dwBorderColor = color;
}

void WinG::SetVectorColor(uint32_t color, double alpha, int constant) {
    float* reals = &VectorData[constant * 4];
    for (int i = 0; i < 3; ++i) reals[i] = float(color >> (16 - 8 * i) & 0xFF) / 255;
    reals[3] = float(alpha);
}
