// A window: a rectangle of the interface with its place in the tree. It can show a picture, a
// fill or an effect, take clicks, and carry the command that it stands for. Every screen,
// button, text and frame is a WinG.
//
//     WinM3Hello::WinM3Hello(GeoS& geo) : WinG(geo) {
//         SetSize(Px(800), Px(300));
//         MoveR(R_POS_CENTER, R_POS_CENTER);                   // no parent yet: centred on the screen
//         winOk = NewChild<WinButton>();                       // made and linked
//         winOk->SetSize(Px(170), Px(90));                     // size first, then the text
//         winOk->SetText("OK", Px(54));
//         winOk->Move(lWidth - winOk->lWidth - Px(70), lHeight - winOk->lHeight);
//         winOk->sCommand = "close";
//         winOk->pOnButtonClick = Bind(this, &WinM3Hello::OnButtonClick);
//     }
//
// Lengths are pixels of the real screen, counted from the upper left corner of the parent; Px makes them from
// sizes on a screen 1080 high. Reals are cut toward zero. Colours are 0xRRGGBB, in gradients 0xAARRGGBB.
// Alphas run from 0 to 1.
//
// A window is closed by its owner with CloseWin, at any moment, also inside its own handlers.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Core.h"
#include "ui/WinClick.h"

class GeoS;
class GShader;
class GTech;
class GTexture;

// Receives script events of windows.
class VIRTUAL_COMPILER_BASE {
public:
    virtual ~VIRTUAL_COMPILER_BASE() = default;
    virtual void ProcessEvent(std::string_view /*event_name*/, std::string_view /*command*/ = {},
                              int /*lParam*/ = 0) {}
};

class WinG : public Core {
public:
    explicit WinG(GeoS& geo) : geo(geo) {}

    // --- Tree and place
    // Makes a window of class T under this one: NewChild<WinText>(), NewChild<WinM3Coins>(0).
    template <class T, class... Args>
    std::shared_ptr<T> NewChild(Args&&... args);
    void Link(std::shared_ptr<Core> child) override;  // children of a window are windows

    double Px(double ref) const;  // pixels for a length on a screen 1080 high
    void Move(double x, double y);
    void MoveR(int anchor_x, int anchor_y);  // once, by the R_POS_ anchors
    virtual void SetSize(double width, double height);
    void SetSizeR(int w = FULL_PARENT_SIZE, int h = FULL_PARENT_SIZE);
    void UpdateScreenPos();  // of the window and everything in it; Move and Link do it

    // --- Hit tests, in screen pixels; all four edges count as inside
    virtual WinG* GetCursorWin(int x, int y);  // the topmost window there that takes clicks; null for none
    bool IsCursorOver(int x, int y) const;
    bool IsPointInside(double x, double y, double margin = 0) const;  // a margin below 0 shrinks it

    // --- Input, at screen pixels: reaches only the window under the pointer
    virtual void ProcessClick(int /*x*/, int /*y*/) {}  // pressed and released in place
    virtual void onMouseDown(int /*x*/, int /*y*/) {}
    virtual void onMouseDownR(int /*x*/, int /*y*/) {}
    virtual void onMouseUp(int /*x*/, int /*y*/) {}  // after ProcessClick, if there was a click
    virtual void onMouseMove(int /*x*/, int /*y*/) {}

    // A window that comes up must be seen before it can be meant: until it stands in its place it takes no
    // clicks, nor does anything in it, and a press that began before that counts for nothing.
    void Appear();                          // from now on; Game does it for all that it opens
    bool StoodAt(double shown_time) const;  // at that moment of GeoS::fShownTime

    // --- Picture: shown once it has loaded; until then the fill shows
    // No name: no picture. What was shown before stays in memory as long as the window, so that a change back
    // shows it at once; ReleaseImageTexture gives the current one back earlier.
    void SetImage(const std::string& filename = "", bool bFullPath = false, int lConvertSizeToPower2Mode = 0,
                  bool bMips = false, const std::string& sAlphaBitmapFile = "");  // its red becomes the alpha
    void ReleaseImageTexture();
    virtual bool IsImageLoaded() const;
    // How it blends. "sprite_copy" ignores every alpha: pictures that fade take "sprite_copy_a" and "font".
    virtual void SetShader(const std::string& name, bool bProcessList = false);  // true: the children too
    void SetTech(const std::string& name);
    void SetUV(double u0 = 0, double v0 = 0, double u1 = 1, double v1 = 1);
    void SetUVMode(int v = 0) { lUVMode = v; }  // 1: from the centre outwards, 2: mirrored about the middle
    void SetImageScale(double scale = 1) { fImageScale = scale; }
    void SetImageOffset(double x = 0, double y = 0);
    void SetCenterPosMode(bool v = true) { bCenterPosMode = v; }  // the picture's centre lies on the position
    void SetImageBrightness(double brightness = 1);
    void SetImageColor(uint32_t color, double alpha = 1);  // the picture's shape in one colour
    void ClearImageColor() { bSolidImageColor = false; }
    void SetImageShadow(uint32_t color, double alpha = 0.5, double x = 1, double y = 1);
    void SetImageShadowOffset(double x = 1, double y = 1);
    void SetCircleMode(bool v = true);
    void SetTileMode(uint32_t bits);  // TEXTURE_TILE_ bits; needs a program that repeats the texture

    // --- Fill and border. Round corners: set lRoundRect; gradients show only with them.
    void SetBackColor(uint32_t color, double alpha = 1);
    void ClearBackColor() { bSolidColor = false; }
    virtual void SetColor(uint32_t color, double alpha = 1);  // without switching the fill on
    void SetColorFill(uint32_t color);                        // back from a gradient to the plain colour
    void SetGradientFill(uint32_t color0, uint32_t color1);   // from the top edge (0) to the bottom edge (1)
    void SetGradientFill3(uint32_t color0, uint32_t color1, uint32_t color2, double pos0, double pos1,
                          double pos2);
    void SetGradientFill4(uint32_t color0, uint32_t color1, uint32_t color2, uint32_t color3, double pos0,
                          double pos1, double pos2, double pos3);
    void SetBorder(double size = 0, uint32_t color = 0xFFFFFFFF);

    // --- Alpha and visibility
    virtual void SetAlpha(double a = 1) { fBackAlpha = a; }  // this window alone
    void SetImageAlpha(double a = 1);                        // the window and everything in it
    void UpdateChildsParentAlpha(double p = 1);
    void Off(bool v = true) { bVisible = !v; }
    bool IsShown() const;  // visible, and everything around it

    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;

    // Anchors of MoveR and the size argument of SetSizeR
    static constexpr int R_POS_LEFT = 0, R_POS_TOP = 0;
    static constexpr int R_POS_CENTER = 1;
    static constexpr int R_POS_RIGHT = 2, R_POS_BOTTOM = 2;
    static constexpr int FULL_PARENT_SIZE = 0;
    static constexpr uint32_t TEXTURE_TILE_U_WRAP = 1, TEXTURE_TILE_V_WRAP = 2;

    struct Point {
        double x = 0, y = 0;
    };
    Point GetScreenPos() const;  // summed up over the parents now

    GeoS& geo;

    // Place; written by Move and SetSize
    int x = 0, y = 0;
    int lWidth = 0, lHeight = 0;
    Point screen_pos;  // as of the last Move or Link
    int lRPosX = 0, lRPosY = 0;

    bool bVisible = true;  // hidden: not drawn and not hit, with everything in it; frame steps go on
    bool bMouse = false;   // takes clicks; else they fall through to what lies behind

    // The command that the window stands for, read by whoever handles its click
    std::string sCommand;
    std::string sCommandArg0, sCommandArg1;
    int lParam0 = 0, lParam1 = 0, lParam2 = 0;
    WinClick pOnButtonClick;
    std::weak_ptr<VIRTUAL_COMPILER_BASE> pVCompiler;

    double fBackAlpha = 1;
    double fParentAlpha = 1;      // of all windows above together, as of the last SetImageAlpha there
    bool bSetImageAlpha = false;  // the last SetImageAlpha was not 1

    // Shift of the drawing after a click, in pixels, and the seconds that it still
    // lasts; both wait while hidden
    double fClickAnimateTime = 0;
    int lClickAnimateOffsetX = 0, lClickAnimateOffsetY = 0;

    // Picture
    std::shared_ptr<GTexture> WinTexture;
    std::vector<std::shared_ptr<GTexture>> ShownTextures;  // before: a change back shows them at once
    GShader* WinShader = nullptr;
    GTech* WinTech = nullptr;
    std::string sShader = "sprite_copy";
    std::string sTech = "noz_nocull";
    double u0 = 0, v0 = 0, u1 = 1, v1 = 1;
    int lUVMode = 0;
    double fImageScale = 1;
    double fImageOffsetX = 0, fImageOffsetY = 0;
    bool bCenterPosMode = false;
    double fImageBrightness = 1;
    bool bSolidImageColor = false;
    bool bImageShadow = false;
    uint32_t dwShadowColor = 0xFFFFFF;
    double fShadowAlpha = 1;
    GShader* ShadowShader = nullptr;
    int ShadowOffsetX = 1, ShadowOffsetY = 1;
    int lCircleMode = 0;
    bool bTextureTiling = false;
    bool bProcessTextureTileMode = false;  // the texture rectangle waits for the picture
    uint32_t dwTextureTileMode = 0;

    // Effect: without a picture, the window's program draws by itself ("radial_rays", "win_light")
    bool bShaderImage = false;
    double fTime = 0;  // seconds that it was shown

    // Fill and border
    bool bSolidColor = false;
    uint32_t dwBackColor = 0xFFFFFF;  // also of the effect and of SetImageColor
    int lRoundRect = 0;               // corner radius in pixels
    int lRoundRectBottom = 0;         // of the lower corners, if another
    bool bGradientFades = false;      // with the alphas; else a gradient is opaque, whatever fades around it
    uint32_t dwRoundRectRenderMask = 0xFFFFFFFF;  // bands: 1 upper corners, 2 middle, 4 lower corners
    int lWindowBorderSize = 0;
    uint32_t dwBorderColor = 0xFFFFFF;

    std::array<float, 16> VectorData{};  // fragment constants under way; 0 to 3 hold the last colour set

protected:
    struct Quad {
        double x, y, width, height;
    };
    WinG& Child(size_t i) const { return static_cast<WinG&>(*List[i]); }
    Quad Body() const;  // the window on the screen, shifted by a click
    void SetVectorColor(uint32_t color, double alpha, int constant = 0);

private:
    double fStandsFrom = 0;  // on GeoS::fShownTime

    void UpdateChildsScreenPos();
    void ProcessClickAnimation();
    void ProcessTileMode();
    void SetGradient(int mode, const std::array<uint32_t, 4>& colors, const std::array<double, 4>& stops);

    void RenderImage();
    void RenderEffect();
    void RenderFill();
    void RenderBorder();
    Quad ImageQuad() const;
    void DrawQuad(const Quad& quad, GShader* shader, int constants = 1);
    void DrawPlain(const Quad& quad, uint32_t color);

    int lGradientFillMode = 0;  // number of colours less one; 0: plain
    std::array<uint32_t, 4> dwGradientFill{0xFFFFFFFF, 0xFFFFFF00, 0, 0};
    std::array<double, 4> fGradientFillPos{0, 0.5, 1, 1};
};

template <class T, class... Args>
std::shared_ptr<T> WinG::NewChild(Args&&... args) {
    auto child = std::make_shared<T>(geo, std::forward<Args>(args)...);
    Link(child);
    return child;
}

// Closes a window that the caller owns, and forgets it: it leaves the tree and gives everything back at once.
// Code that is still running inside it may go on to its end. Nothing for an empty pointer.
template <class T>
void CloseWin(std::shared_ptr<T>& win) {
    const std::shared_ptr<T> closing = std::exchange(win, nullptr);
    if (!closing) return;
    Core::KeepUntilFrameEnd(closing);
    if (closing->CoreParent) closing->CoreParent->Unlink(closing.get());
    closing->Release();
}
