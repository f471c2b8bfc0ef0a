/*
 * Draws rectangles, circles, rings, arcs and lines given in pixels with y downward. StartShapes
 * makes the buffers and programs once there is a context, StartShapesFrame begins each frame, and
 * a Set...Fill call chooses the colour, picture or gradient that later shapes use. Most shapes
 * reuse a fixed mesh and send only their box and colours as constants. DisplayLine and DisplayRect
 * instead write their own four vertices into a ring of buffers. All of them share one index buffer
 * and end in Draw, which counts the triangles.
 */
#include "engine/Shapes.h"

#include <cmath>
#include <numbers>

#include "base/Numbers.h"
#include "engine/GTexture.h"
#include "shaders/Registers.h"

namespace {

constexpr int kQuadReals = 5;   // x, y, z, u, v
constexpr int kCellReals = 12;  // see RoundRectMesh
// Top left, bottom left, bottom right, top right. The indices and the corners in DisplayLine and
// DisplayRect follow the same order.
constexpr float kUnitQuad[4][2] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};

// A rounded rectangle as nine cells of four vertices, row by row. Size, place and radius come from constants,
// so one mesh serves all. Each vertex: its corner of the cell (2 reals); how far it lies from the inner edges
// towards the outer ones (2), for the round corners; which of (radius, width between, radius, height between)
// add up to the cell's size (4) and to its place (4).
std::array<float, 9 * 4 * kCellReals> RoundRectMesh() {
    // Along one axis: the first corner, the part between, the last corner.
    constexpr float kSize[3][2] = {{1, 0}, {0, 1}, {1, 0}};
    // For a width of 100 and a radius of 10 the part between is 80: the columns start at 0, 10 and
    // 10 + 80 = 90 and are 10, 80 and 10 wide.
    constexpr float kPlace[3][2] = {{0, 0}, {1, 0}, {1, 1}};
    // 1 at the outer edge and 0 at the inner one. The middle part has 0 at both ends, so it is not
    // rounded along this axis.
    constexpr float kArc[3][2] = {{1, 0}, {0, 0}, {0, 1}};
    std::array<float, 9 * 4 * kCellReals> mesh;
    float* to = mesh.data();
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            for (const auto& [x, y] : kUnitQuad) {
                // The order is tied to the stream offsets in DrawRoundRect: the corner at 0, the
                // arc at 2, the size at 4, the place at 8.
                const float vertex[kCellReals] = {
                    x,
                    y,
                    kArc[column][int(x)],
                    kArc[row][int(y)],
                    kSize[column][0],
                    kSize[column][1],
                    kSize[row][0],
                    kSize[row][1],
                    kPlace[column][0],
                    kPlace[column][1],
                    kPlace[row][0],
                    kPlace[row][1],
                };
                to = std::copy(std::begin(vertex), std::end(vertex), to);
            }
    return mesh;
}

}  // namespace

// --- Buffers and programs

void Shapes::StartShapes() {
    // Quad n uses the vertices 4n to 4n + 3 and the indices from 6n on. The indices have 16 bits,
    // so kQuads can't go above 16384; the rounded mesh reads its nine cells through the same
    // buffer, so it can't go below 9.
    std::vector<uint16_t> indices;
    for (int quad = 0; quad < kQuads; ++quad)
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(uint16_t(4 * quad + corner));
    RectIndexBuffer = context3D->CreateIndexBuffer(int(indices.size()));
    context3D->UploadIndices(RectIndexBuffer, 0, indices);

    std::vector<float> quad;
    // The corner is stored twice, as the position and as u and v, because both run from 0 to 1
    // across the shape.
    for (const auto& [x, y] : kUnitQuad) quad.insert(quad.end(), {x, y, 0, x, y});
    RectVertexBufferX = context3D->CreateVertexBuffer(4, kQuadReals);
    context3D->UploadVertices(RectVertexBufferX, 0, quad);

    RectVertexBufferRound = context3D->CreateVertexBuffer(9 * 4, kCellReals);
    context3D->UploadVertices(RectVertexBufferRound, 0, RoundRectMesh());

    for (GpuVertexBuffer& buffer : RectVertexBuffers)
        buffer = context3D->CreateVertexBuffer(4 * kQuads, kQuadReals);

    // Each entry refers to the member itself, so the loop below fills it. With a later context
    // NewShader finds the names again and returns the same objects.
    const std::pair<GShader*&, std::string_view> programs[] = {
        {RectShaderX, "rect_color_fill_x"},
        {RectShaderXTex, "rect_tex_fill_x"},
        {RectShaderXTexRadial, "rect_tex_fill_x_radial"},
        {RectShaderXGrad, "rect_grad_fill_x"},
        {DefaultShader, "diffuse"},
        {RectShader, "rect_color_fill"},
        {RectShaderCircle, "circle_color_fill"},
        {RectShaderRing, "ring_color_fill"},
        {RectShaderArc, "arc_color_fill"},
        {RectShaderArc180, "arc_color_fill_180"},
        {RectShaderRound, "rect_color_fill_round"},
        {RectShaderRoundTex, "rect_tex_fill_round"},
        {RectShaderRoundGrad, "rect_grad_fill_round"},
        {RectShaderRoundGrad3, "rect_grad_fill_round_3"},
        {RectShaderRoundGrad4, "rect_grad_fill_round_4"},
    };
    for (const auto& [shader, name] : programs) shader = NewShader(name);
}

// Moving on to the next buffer keeps this frame from writing over the quads of the one just drawn.
void Shapes::StartShapesFrame() {
    lRectVertexBuffer = (lRectVertexBuffer + 1) % RectVertexBuffers.size();
    lRectQuad = 0;
    dwTrianglesRendered = dwObjectsRendered = 0;
}

// --- Fills

void Shapes::SetColorFill(uint32_t color) {
    dwColorFill = color;
    TextureFill = nullptr;
    lGradientFillMode = 0;
}

// Keeps the bare pointer and doesn't own the texture. The colour is sent with the picture, and is
// what remains while the picture isn't valid.
void Shapes::SetTextureFill(GTexture* tex, int uv_mode, uint32_t color) {
    dwColorFill = color;
    TextureFill = tex;
    lTextureFillUVMode = uv_mode;
    lGradientFillMode = 0;
}

// Two colours need no positions, so the old ones stay; DrawRoundRect doesn't send them in this
// mode. An alpha set before this call is lost.
void Shapes::SetGradientFill(uint32_t color0, uint32_t color1) {
    TextureFill = nullptr;
    lGradientFillMode = 1;
    fGradientAlpha = 1;
    dwGradientFill[0] = color0;
    dwGradientFill[1] = color1;
}

void Shapes::SetGradientFill3(uint32_t color0, uint32_t color1, uint32_t color2, double pos0, double pos1,
                              double pos2) {
    TextureFill = nullptr;
    lGradientFillMode = 2;
    fGradientAlpha = 1;
    // The fourth colour and position keep their old values, which mode 2 doesn't use.
    dwGradientFill = {color0, color1, color2, dwGradientFill[3]};
    fGradientFillPos = {pos0, pos1, pos2, fGradientFillPos[3]};
}

// The positions should rise from pos0 to pos3. A span that is empty or runs backwards gets the
// slope 0 in DrawRoundRect.
void Shapes::SetGradientFill4(uint32_t color0, uint32_t color1, uint32_t color2, uint32_t color3, double pos0,
                              double pos1, double pos2, double pos3) {
    TextureFill = nullptr;
    lGradientFillMode = 3;
    fGradientAlpha = 1;
    dwGradientFill = {color0, color1, color2, color3};
    fGradientFillPos = {pos0, pos1, pos2, pos3};
}

// Asked anew for every shape, so a picture that becomes valid later shows without another
// SetTextureFill.
const GTexture* Shapes::ValidTextureFill() const {
    return TextureFill && TextureFill->bValid ? TextureFill : nullptr;
}

// To be called before a texture goes away, since ValidTextureFill reads through the pointer at the
// next shape. Another texture's fill is left alone.
void Shapes::ForgetFill(const GTexture* tex) {
    if (TextureFill == tex) TextureFill = nullptr;
}

// --- Shapes

// Vertex constants 0 and 1 place the unit quad: the box, and the way from pixels to clip space.
void Shapes::SetBox(double x0, double y0, double width, double height) {
    const Register box{width, height, x0, y0};
    // Clip space is 2 units wide: on a screen of 800 pixels the factor is 0.0025, so 400 pixels
    // make one unit.
    const Register scale{2.0 / lWidth, 2.0 / lHeight, 1, 1};
    context3D->SetVertexConstants(0, Pack(box, scale));
}

void Shapes::Draw(GpuIndexBuffer indices, int firstIndex, int triangles) {
    context3D->DrawTriangles(indices, firstIndex, triangles);
    dwTrianglesRendered += triangles;
}

void Shapes::DisplayRectX(double x0, double y0, double width, double height) {
    if (const GTexture* texture = ValidTextureFill()) {
        SetTextures(texture->HWTexture);
        SetShader(lTextureFillUVMode == 1 ? RectShaderXTexRadial : RectShaderXTex);
    } else {
        SetTextures();
        SetShader(lGradientFillMode == 1 ? RectShaderXGrad : RectShaderX);
    }
    SetStreams(RectVertexBufferX, {{0, 3}, {3, 2}});
    SetBox(x0, y0, width, height);
    // The gradient takes registers 0 and 1 for its colours. The other fills have their colour in
    // 0, and 1 is free for the values of the radial program.
    if (lGradientFillMode == 1) {
        context3D->SetFragmentConstants(
            0, Pack(ColorRegister(dwGradientFill[0]), ColorRegister(dwGradientFill[1])));
    } else {
        context3D->SetFragmentConstants(0, ColorRegister(dwColorFill));
        // The last value grows with the diagonal: a box of 300 by 400 gives 0.1 * 500 = 50.
        if (lTextureFillUVMode == 1)
            context3D->SetFragmentConstants(1, Register{0.5, 2, 1, 0.1 * std::hypot(width, height)});
    }
    Draw(RectIndexBuffer, 0, 2);
}

// An empty shape returns here, before DrawRoundRect divides by its width. Corners under 2 pixels
// are drawn square. A round_corner_bottom of 0 or less means the same radius as above, and
// render_mask counts only when there is one radius.
void Shapes::DisplayRoundRect(double x0, double y0, double width, double height, double round_corner,
                              double round_corner_bottom, uint32_t render_mask) {
    if (width == 0 || height == 0) return;
    if (round_corner < 2) return DisplayRectX(x0, y0, width, height);
    if (round_corner_bottom > 0 && round_corner_bottom != round_corner) {
        // The upper rows of one rectangle end where the bottom row of the other begins.
        DrawRoundRect(x0, y0, width, height - (round_corner_bottom - round_corner), round_corner, height,
                      ROUND_RECT_RENDER_MASK_TOP | ROUND_RECT_RENDER_MASK_CENTER);
        DrawRoundRect(x0, y0, width, height, round_corner_bottom, height, ROUND_RECT_RENDER_MASK_BOTTOM);
    } else {
        DrawRoundRect(x0, y0, width, height, round_corner, height, render_mask);
    }
}

// Pictures and gradients are spread over fillHeight.
void Shapes::DrawRoundRect(double x0, double y0, double width, double height, double round_corner,
                           double fillHeight, uint32_t render_mask) {
    const GTexture* texture = ValidTextureFill();
    SetTextures(texture ? texture->HWTexture : GpuTexture());
    GShader* const gradients[] = {RectShaderRound, RectShaderRoundGrad, RectShaderRoundGrad3,
                                  RectShaderRoundGrad4};
    SetShader(texture ? RectShaderRoundTex : gradients[lGradientFillMode]);
    // The program takes the corner, the size, the place and the arc in this order, which is not
    // their order in the mesh.
    SetStreams(RectVertexBufferRound, {{0, 2}, {4, 4}, {8, 4}, {2, 2}});

    // Keeps the part between the corners from going negative. At 100 by 30 a corner of 20 becomes
    // 15, and the middle row has no height left.
    const double r = std::min({round_corner, width / 2, height / 2});
    SetBox(x0, y0, width, height);
    const Register sizes{r, width - 2 * r, r, height - 2 * r};
    // From clip space back to 0..1 across the rectangle, for pictures and gradients
    const Register back{lWidth / (2 * width), -lHeight / (2 * fillHeight), 2 * x0 / lWidth - 1,
                        1 - 2 * y0 / lHeight};
    // On a screen 800 wide, x0 = 200 and width = 400 give the factor 1 and the start -0.5. The
    // left edge lies at -0.5 in clip space and comes out as 0, the right edge at 0.5 and comes out
    // as 1. The vertical factor is negative because clip space runs upward.
    context3D->SetVertexConstants(2, Pack(sizes, back));

    const auto& [p0, p1, p2, p3] = fGradientFillPos;
    // The slope between two positions, so that no division is left to the program: 0 to 0.25 gives
    // 4. Two positions at the same place give 0 and not infinity.
    const auto perSpan = [](double from, double to) { return to > from ? 1 / (to - from) : 0; };
    const Register edge{0, 1, r / 2, fGradientAlpha};
    // The order lets each mode send a front part of the list: a plain fill needs the colour and
    // the edge, two colours add the third register, three colours go up to the slopes, and four
    // take the last colour too.
    const auto constants =
        Pack(ColorRegister(lGradientFillMode ? dwGradientFill[0] : dwColorFill), edge,
             ColorRegister(dwGradientFill[1]), ColorRegister(dwGradientFill[2]), Register{p0, p1, p2, p3},
             Register{perSpan(p0, p1), perSpan(p1, p2), lGradientFillMode == 3 ? perSpan(p2, p3) : 0, 0},
             ColorRegister(dwGradientFill[3]));
    constexpr size_t kRegisters[] = {2, 3, 6, 7};  // by the gradient mode
    // A register is four floats, so mode 2 sends 6 * 4 = 24 of them.
    context3D->SetFragmentConstants(0, std::span(constants).first(4 * kRegisters[lGradientFillMode]));

    // One run of rows: it starts at the first row asked for and is as long as there are rows.
    const bool top = render_mask & ROUND_RECT_RENDER_MASK_TOP;
    const bool center = render_mask & ROUND_RECT_RENDER_MASK_CENTER;
    const bool bottom = render_mask & ROUND_RECT_RENDER_MASK_BOTTOM;
    const int first = top ? 0 : center ? 1 : 2;
    const int rows = top + center + bottom;
    // A row is three cells, hence 18 indices and 6 triangles. Centre and bottom start at index 18
    // and draw 12 triangles. The rows asked for must lie next to each other.
    if (rows > 0) Draw(RectIndexBuffer, 18 * first, 6 * rows);
}

void Shapes::DisplayCircle(double x0, double y0, double width, double height) {
    if (width == 0 || height == 0) return;
    SetTextures();
    SetShader(RectShaderCircle);
    // Takes only x and y of the position and skips z, unlike DisplayRectX.
    SetStreams(RectVertexBufferX, {{0, 2}, {3, 2}});
    SetBox(x0, y0, width, height);
    const Register edge{0.5, 2, 1, 0.1 * std::hypot(width, height)};
    context3D->SetFragmentConstants(0, Pack(ColorRegister(dwColorFill), edge));
    Draw(RectIndexBuffer, 0, 2);
}

void Shapes::DisplayRing(double x0, double y0, double width, double height, double /*ring_width*/) {
    if (width == 0 || height == 0) return;
    SetTextures();
    SetShader(RectShaderRing);
    SetStreams(RectVertexBufferX, {{0, 2}, {3, 2}});
    SetBox(x0, y0, width, height);
    // The last value grows with the root of the width: 20 for a ring 100 wide, 40 for one of 400.
    const Register edge{0.5, 2, 1, 2 * std::sqrt(width)};
    context3D->SetFragmentConstants(0, Pack(ColorRegister(dwColorFill), edge, Register{0.8}));
    Draw(RectIndexBuffer, 0, 2);
}

// The right half of the ring first, from 12 to 6 o'clock, then the left one. Each program measures the angle
// from where its half begins.
void Shapes::DisplayArc(double x0, double y0, double width, double height, double ring_width, double arc) {
    if (width == 0 || height == 0 || arc < 0) return;
    arc = std::min(arc, 1.0);
    const int half = ToInt(width / 2);
    // Draws one half of the box. The edge and the ring are worked out from the full width, so that
    // the two halves fit together.
    const auto drawHalf = [&](GShader* shader, double x, double part, const Register& from) {
        SetTextures();
        SetShader(shader);
        SetStreams(RectVertexBufferX, {{0, 2}, {3, 2}});
        SetBox(x, y0, half, height);
        const Register edge{0.5, 2, 1, 2 * std::sqrt(width)};
        // The cosine falls steadily over half a turn, so one number tells how far the arc reaches:
        // 2 at its start, 1 after a quarter of the circle, 0 after half. Beyond that it would rise
        // again, hence the two halves.
        const Register ring{1 - ring_width / width, 1 + std::cos(2 * std::numbers::pi * part)};
        context3D->SetFragmentConstants(0, Pack(ColorRegister(dwColorFill), edge, ring, from));
        Draw(RectIndexBuffer, 0, 2);
    };
    // For an arc of 0.75 the right half is drawn whole by its own program, and the left one gets
    // the remaining 0.25. Below 0.5 the right half is all there is.
    drawHalf(arc >= 0.5 ? RectShaderArc180 : RectShaderArc, x0 + half, std::min(arc, 0.5), {0, -1, 0, 0});
    if (arc >= 0.5) drawHalf(RectShaderArc, x0, arc - 0.5, {0, 1, 1, 0});
}

// May switch to the next buffer when the current one is full, so callers have to look up
// RectVertexBuffers[lRectVertexBuffer] after this call and not before.
int Shapes::NextRectQuad() {
    if (lRectQuad == kQuads) {
        lRectVertexBuffer = (lRectVertexBuffer + 1) % RectVertexBuffers.size();
        lRectQuad = 0;
    }
    return lRectQuad++;
}

void Shapes::DisplayLine(double x0, double y0, double x1, double y1, double width) {
    const double length = std::hypot(x1 - x0, y1 - y0);
    // Without a length there is no direction to set the width across. Written this way, the test
    // also stops a length that is not a number.
    if (!(length > 0)) return;
    // Half the width at a right angle to the line. From 0, 0 to 10, 0 with a width of 4, aside is
    // 0.2 and dy is -2, so the corners are 0, -2 then 0, 2 then 10, 2 and 10, -2.
    const double aside = width / 2 / length, dx = (y1 - y0) * aside, dy = (x0 - x1) * aside;
    std::array<float, 4 * kQuadReals> quad{};
    float* corner = quad.data();
    for (const auto& [x, y] : {std::pair(x0 + dx, y0 + dy), std::pair(x0 - dx, y0 - dy),
                               std::pair(x1 - dx, y1 - dy), std::pair(x1 + dx, y1 + dy)}) {
        // These vertices go into the buffer in clip space already, so no SetBox is needed. z, u
        // and v stay 0.
        corner[0] = float(2 * x / lWidth - 1);
        corner[1] = float(1 - 2 * y / lHeight);
        corner += kQuadReals;
    }
    const int place = NextRectQuad();
    const GpuVertexBuffer buffer = RectVertexBuffers[lRectVertexBuffer];
    context3D->UploadVertices(buffer, 4 * place, quad);
    SetShader(RectShader);
    SetStreams(buffer, {{0, 3}});
    context3D->SetFragmentConstants(0, ColorRegister(dwColorFill));
    Draw(RectIndexBuffer, 6 * place, 2);
}

// Leaves fragment register 0 and the textures as the caller has set them; dwColorFill and
// TextureFill are not read here.
void Shapes::DisplayRect(double x0, double y0, double width, double height, GShader* shader, bool bSetUV,
                         const RectUV& uv, double fTime, int buffer_w, int buffer_h) {
    const int quad = NextRectQuad();
    const GpuVertexBuffer buffer = RectVertexBuffers[lRectVertexBuffer];

    // A target of another size than the screen needs its own size here, or the pixels would be
    // scaled wrongly. 0 stands for the screen.
    const double w = buffer_w > 0 ? buffer_w : lWidth, h = buffer_h > 0 ? buffer_h : lHeight;
    const float left = float(2 * x0 / w - 1), right = float(2 * (x0 + width) / w - 1);
    const float top = float(1 - 2 * y0 / h), bottom = float(1 - 2 * (y0 + height) / h);
    const float u0 = float(uv.u0), v0 = float(uv.v0), u1 = float(uv.u1), v1 = float(uv.v1);
    const float straight[] = {left,  top,    0, u0, v0, left,  bottom, 0, u0, v1,
                              right, bottom, 0, u1, v1, right, top,    0, u1, v0};
    // A quarter turn against the clock: the top row of the picture, v0, runs along the left side,
    // from u0 at the bottom to u1 at the top.
    const float turned[] = {left,  top,    0, u1, v0, left,  bottom, 0, u0, v0,
                            right, bottom, 0, u0, v1, right, top,    0, u1, v1};
    context3D->UploadVertices(buffer, 4 * quad, uv.rotate90 ? turned : straight);

    if (shader && shader->quadConstants == GShader::EDGE) {
        // At least 1, since the height divides below. For 64 pixels the values are 0.75, 1 and 4,
        // where 4 is 1 / (1 - 0.75), the slope across the last 16 pixels.
        const float pixels = float(std::max(1, ToInt(height)));
        context3D->SetFragmentConstants(1,
                                        Pack(Register{1 - 16 / pixels, 1, pixels / 16, 0}, Register{2, 1}));
    } else if (shader && shader->quadConstants == GShader::TIME) {
        const float turn = float(5.5 * std::numbers::pi);
        context3D->SetFragmentConstants(1, Pack(Register{1, 0.5, 2, 0}, Register{fTime, turn}));
    }
    SetShader(shader ? shader : RectShader);
    if (bSetUV) {
        SetStreams(buffer, {{0, 3}, {3, 2}});
    } else {
        // Giving only the position also unbinds stream 1, which may still hold the u and v of an
        // earlier quad.
        SetStreams(buffer, {{0, 3}});
    }
    Draw(RectIndexBuffer, 6 * quad, 2);
}
