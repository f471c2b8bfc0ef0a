// Flat shapes in pixels of the back buffer, counted from its top left corner. Colours are 0xAARRGGBB. The
// caller applies a render-state set before; nothing here allocates memory.
#pragma once

#include <array>

#include "engine/RenderState.h"

class GTexture;

enum RoundRectRows : uint32_t {
    ROUND_RECT_RENDER_MASK_TOP = 1,
    ROUND_RECT_RENDER_MASK_CENTER = 2,
    ROUND_RECT_RENDER_MASK_BOTTOM = 4,
    ROUND_RECT_RENDER_MASK_ALL = 0xFFFFFFFF,
};

class Shapes : public RenderState {
public:
    // The fill stays until it is changed.
    void SetColorFill(uint32_t color);
    void SetTextureFill(GTexture* tex = nullptr, int uv_mode = 0,
                        uint32_t color = 0xFFFFFFFF);        // uv_mode 1: from the centre outward
    void SetGradientFill(uint32_t color0, uint32_t color1);  // from the top down
    void SetGradientFill3(uint32_t color0, uint32_t color1, uint32_t color2, double pos0, double pos1,
                          double pos2);
    void SetGradientFill4(uint32_t color0, uint32_t color1, uint32_t color2, uint32_t color3, double pos0,
                          double pos1, double pos2, double pos3);
    // Of the gradient just set, which is opaque otherwise; for round corners
    void SetGradientAlpha(double alpha) { fGradientAlpha = float(alpha); }

    // With the fill; circle, ring and arc know only a colour, DisplayRectX no gradient of more than two.
    void DisplayRectX(double x0, double y0, double width, double height);
    void DisplayRoundRect(double x0, double y0, double width, double height, double round_corner,
                          double round_corner_bottom = 0, uint32_t render_mask = ROUND_RECT_RENDER_MASK_ALL);
    void DisplayCircle(double x0, double y0, double width, double height);
    void DisplayRing(double x0, double y0, double width, double height,
                     double ring_width = 0);  // always a fifth of the radius wide, whatever is asked for
    void DisplayArc(double x0, double y0, double width, double height, double ring_width,
                    double arc);  // clockwise from the top, 1 is the whole ring
    void DisplayLine(double x0, double y0, double x1, double y1, double width = 1);  // for developers' views

    // One quad with a program of the caller's, who has bound its textures and set fragment constant 0.
    struct RectUV {
        double u0 = 0, v0 = 0, u1 = 1, v1 = 1;
        bool rotate90 = false;
    };
    void DisplayRect(double x0, double y0, double width, double height, GShader* shader, bool bSetUV,
                     const RectUV& uv, double fTime = 0, int buffer_w = 0, int buffer_h = 0);
    void DisplayRect(double x0, double y0, double width, double height, GShader* shader = nullptr,
                     bool bSetUV = false) {
        DisplayRect(x0, y0, width, height, shader, bSetUV, RectUV());
    }

    // The back buffer, in pixels
    int lWidth = 1280, lHeight = 752;

    int dwTrianglesRendered = 0, dwObjectsRendered = 0;  // in this frame

    // Built on every context, shared by everybody who draws quads
    static constexpr int kQuads = 2048;
    GpuVertexBuffer RectVertexBufferX;  // the unit quad: x, y, z, u, v
    GpuIndexBuffer RectIndexBuffer;     // 0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7 ... for kQuads quads

protected:
    void StartShapes();  // a new context
    void StartShapesFrame();
    void ForgetFill(const GTexture* tex);  // it is about to go

private:
    const GTexture* ValidTextureFill() const;
    int NextRectQuad();  // its place in the current buffer
    void SetBox(double x0, double y0, double width, double height);
    void DrawRoundRect(double x0, double y0, double width, double height, double round_corner,
                       double fillHeight, uint32_t render_mask);
    void Draw(GpuIndexBuffer indices, int firstIndex, int triangles);

    // The fill. Gradient modes: 0 none, 1 two colours, 2 three stops, 3 four stops; positions run from 0 at
    // the top to 1 at the bottom.
    uint32_t dwColorFill = 0xFFFFFFFF;
    GTexture* TextureFill = nullptr;
    int lTextureFillUVMode = 0;
    int lGradientFillMode = 0;
    std::array<uint32_t, 4> dwGradientFill = {0xFFFFFFFF, 0xFFFFFF00, 0, 0};
    std::array<double, 4> fGradientFillPos = {0, 0.5, 1, 1};
    float fGradientAlpha = 1;

    // Quads of DisplayRect, each in a place of its own, so that the GPU never waits for a place to get free:
    // a new buffer of the ring for each frame, and one more when a frame fills it.
    std::array<GpuVertexBuffer, 4> RectVertexBuffers;
    int lRectVertexBuffer = 0;
    int lRectQuad = 0;

    GpuVertexBuffer RectVertexBufferRound;  // the nine cells of a rounded rectangle

    GShader *RectShaderX = nullptr, *RectShaderXTex = nullptr, *RectShaderXTexRadial = nullptr;
    GShader *RectShaderXGrad = nullptr, *RectShader = nullptr, *RectShaderCircle = nullptr;
    GShader *RectShaderRing = nullptr, *RectShaderArc = nullptr, *RectShaderArc180 = nullptr;
    GShader *RectShaderRound = nullptr, *RectShaderRoundTex = nullptr, *RectShaderRoundGrad = nullptr;
    GShader *RectShaderRoundGrad3 = nullptr, *RectShaderRoundGrad4 = nullptr;
};
