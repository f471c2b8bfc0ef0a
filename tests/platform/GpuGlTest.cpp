/*
 * Draws small quads with the real OpenGL implementation on a stage of 64 by 64 pixels and reads
 * single pixels back. The fixture makes one vertex buffer, one index buffer and two programs;
 * Begin fills in the state that the draws share, Solid picks a colour, and Quad overwrites the
 * four vertices and draws them. The pixels looked at lie mostly on both sides of an edge, so an
 * error of one pixel shows.
 */
#include "platform/GpuGl.h"

#include <GLES3/gl3.h>
#include <SDL_events.h>
#include <gtest/gtest.h>

#include "platform/GlStage.h"

namespace {

constexpr uint32_t kBlack = 0xFF000000, kWhite = 0xFFFFFFFF, kRed = 0xFFFF0000, kGreen = 0xFF00FF00;
constexpr int kSide = 64;  // of the stage

// V[0] holds scale and offset from pixels to clip space, and the depth passes through as given.
// The names clip, color, V, F and a0 are not declared here; CreateProgram has to supply them.
constexpr GpuProgramText kSolid = {
    "solid",
    "void main() { clip = vec4(a0.xy * V[0].xy + V[0].zw, a0.z, 1.0); }",
    "void main() { color = F[0]; }",
    {},
};
constexpr GpuProgramText kTextured = {
    "textured",
    "out vec2 uv; void main() { clip = vec4(a0.xy * V[0].xy + V[0].zw, a0.z, 1.0); uv = a1.xy; }",
    "in vec2 uv; void main() { color = Sample0(uv); }",
    {{false, false}},
};

// Draws quads given by their corners in pixels.
class GpuGlTest : public testing::Test {
protected:
    // The order of these members matters: the stage gets its GPU while it is constructed, and
    // everything below is made with that GPU.
    GlStage gl{kSide, kSide};
    Gpu& gpu = *gl.gpu;
    GpuVertexBuffer quad = gpu.CreateVertexBuffer(4, 5);
    GpuIndexBuffer indices = gpu.CreateIndexBuffer(6);
    GpuProgram solid = gpu.CreateProgram(kSolid);
    GpuProgram textured = gpu.CreateProgram(kTextured);

    GpuGlTest() { Begin(); }

    // Called again after a lost context, because new buffers are empty and the streams must point
    // to them.
    void Begin() {
        gpu.UploadIndices(indices, 0, std::vector<uint16_t>{0, 1, 2, 0, 2, 3});
        // Two triangles share the diagonal from top left to bottom right.
        gpu.SetVertexBuffer(0, quad, {0, 3});
        // Both streams read the one buffer of five words a vertex: words 0 to 2 are the position,
        // words 3 and 4 the place in the texture.
        gpu.SetVertexBuffer(1, quad, {3, 2});
        // Pixel 0 becomes -1 and pixel 64 becomes 1 across; downwards the sign is turned, so that
        // row 0 is at the top, at 1.
        gpu.SetVertexConstants(0, std::vector<float>{2.f / kSide, -2.f / kSide, -1, 1});
        gpu.Clear(0, 0, 0, 1, 1);
    }
    // Corners go clockwise from the top left. With left greater than right the same area is drawn
    // counter-clockwise.
    void Quad(float left, float top, float right, float bottom, float depth = 0) {
        gpu.UploadVertices(quad, 0,
                           std::vector<float>{left,  top,    depth, 0, 0, right, top,    depth, 1, 0,
                                              right, bottom, depth, 1, 1, left,  bottom, depth, 0, 1});
        gpu.DrawTriangles(indices, 0, 2);
    }
    // Also chooses the program, which stays chosen until another is set.
    void Solid(float red, float green, float blue, float alpha = 1) {
        gpu.SetProgram(solid);
        gpu.SetFragmentConstants(0, std::vector<float>{red, green, blue, alpha});
    }
};

}  // namespace

TEST_F(GpuGlTest, PixelsCountFromTheTopLeftCornerAndTheScissorToo) {
    Solid(1, 0, 0);
    Quad(0, 0, 10, 5);
    // Leaves columns 20 to 23 and rows 40 to 43, counted from the top, of a quad that covers
    // everything.
    gpu.SetScissor(20, 40, 4, 4);
    Solid(0, 1, 0);
    Quad(0, 0, kSide, kSide);
    gpu.ClearScissor();
    gpu.Present();
    EXPECT_EQ(gl.Pixel(9, 4), kRed);
    EXPECT_EQ(gl.Pixel(9, 5), kBlack);
    EXPECT_EQ(gl.Pixel(10, 4), kBlack);
    EXPECT_EQ(gl.Pixel(20, 40), kGreen);
    EXPECT_EQ(gl.Pixel(23, 43), kGreen);
    EXPECT_EQ(gl.Pixel(24, 43), kBlack);
    EXPECT_EQ(gl.Pixel(20, 39), kBlack);
}

TEST_F(GpuGlTest, ClockwiseTrianglesShowTheirFront) {
    Solid(1, 0, 0);
    // The word names the face that is left out, so clockwise quads stay with "back" and vanish
    // with "front".
    gpu.SetCulling("back");
    Quad(0, 0, 10, 10);  // top left, top right, bottom right: clockwise
    gpu.SetCulling("front");
    Quad(20, 0, 30, 10);
    Quad(50, 0, 40, 10);  // mirrored
    EXPECT_EQ(gl.Pixel(5, 5), kRed);
    EXPECT_EQ(gl.Pixel(25, 5), kBlack);
    EXPECT_EQ(gl.Pixel(45, 5), kRed);
}

TEST_F(GpuGlTest, NearHidesFarAndWhatIsOutsideTheDepthRangeIsCut) {
    gpu.SetDepthTest(true, "less");
    Solid(1, 0, 0);
    Quad(0, 0, 20, 20, 0.5f);
    Solid(0, 1, 0);
    // Begin cleared the depth to 1, so red passed at 0.5. Here 0.6 is behind it and hidden, 0.4 is
    // before it and shown.
    Quad(0, 0, 10, 20, 0.6f);
    Quad(10, 0, 20, 20, 0.4f);
    // Depth runs from 0 to 1. OpenGL's own range begins at -1 and would show -0.1, so this one
    // tells the two apart; 0 itself still belongs to the range.
    Quad(20, 0, 30, 20, -0.1f);
    Quad(30, 0, 40, 20, 0.f);
    EXPECT_EQ(gl.Pixel(5, 5), kRed);
    EXPECT_EQ(gl.Pixel(15, 5), kGreen);
    EXPECT_EQ(gl.Pixel(25, 5), kBlack);
    EXPECT_EQ(gl.Pixel(35, 5), kGreen);
}

TEST_F(GpuGlTest, StencilKeepsTheMaskedPlaceOnly) {
    Solid(1, 0, 0);
    // Zero and one leave the colours as they are, so this quad writes only 1 into the stencil.
    gpu.SetBlendFactors("zero", "one");
    gpu.SetStencilActions("frontAndBack", "always", "set", "keep", "keep");
    gpu.SetStencilReference(1, 255, 255);
    Quad(0, 0, 10, 10);
    gpu.SetBlendFactors("one", "zero");
    // Draws only where the stencil holds 1, in columns 0 to 9; the rest of the wider quad is
    // dropped.
    gpu.SetStencilActions("frontAndBack", "equal", "keep", "keep", "keep");
    Quad(0, 0, 20, 10);
    EXPECT_EQ(gl.Pixel(5, 5), kRed);
    EXPECT_EQ(gl.Pixel(15, 5), kBlack);
}

TEST_F(GpuGlTest, ARenderTargetHasItsTopRowAtTheTopWhenItIsDrawn) {
    const GpuTexture target = gpu.CreateTexture(32, 16, true, false);
    gpu.SetRenderToTexture(target);
    gpu.Clear(0, 1, 0, 1, 1);
    Solid(1, 0, 0);
    // The constants still map 64 units onto the whole target, so 16 units are a quarter of its
    // height: rows 0 to 3 of 16. Drawn at its own size afterwards, red must end after row 3.
    // OpenGL counts texture rows from the bottom, so a missing turn would put red at the lower
    // end.
    Quad(0, 0, kSide, kSide / 4);  // its upper quarter
    gpu.SetRenderToBackBuffer();
    gpu.SetProgram(textured);
    gpu.SetTexture(0, target);
    Quad(0, 0, 32, 16);
    EXPECT_EQ(gl.Pixel(1, 3), kRed);
    EXPECT_EQ(gl.Pixel(1, 4), kGreen);
    EXPECT_EQ(gl.Pixel(31, 15), kGreen);
    EXPECT_EQ(gl.Pixel(32, 15), kBlack);
}

// The same soft white picture on white must stay white, whichever way its set blends.
TEST_F(GpuGlTest, SoftEdgesHaveNoRimWithEitherBlending) {
    Bitmap soft(2, 1, 0x80FFFFFF);
    soft.SetPixel(1, 0, 0x00000000);  // a transparent place is black in the file
    const GpuTexture picture = gpu.CreateTexture(2, 1, false, false);
    ASSERT_TRUE(gpu.UploadPicture(picture, 0, soft));
    gpu.SetTexture(0, picture);
    const GpuProgram smooth = gpu.CreateProgram({"smooth", kTextured.vertex, kTextured.fragment, {}});
    gpu.SetProgram(smooth);

    // White of alpha one half, with its colour multiplied by alpha, gives 0.5 + 0.5 = 1 with
    // "one", but 0.25 + 0.5 = 0.75 with "sourceAlpha". Left unmultiplied, the blend halfway to the
    // transparent black has colour 0.5 and alpha 0.25, and "sourceAlpha" gives 0.125 + 0.75 =
    // 0.875, a grey rim.
    for (const GpuBlend sourceFactor : {GpuBlend("one"), GpuBlend("sourceAlpha")}) {
        gpu.Clear(1, 1, 1, 1, 1);
        gpu.SetBlendFactors(sourceFactor, "oneMinusSourceAlpha");
        // Two pixels stretched over 32 columns make the mixed values between them visible.
        Quad(0, 0, 32, 32);
        const Bitmap shown = gpu.ReadBackBuffer();
        for (int x = 0; x < 32; ++x)
            for (int shift : {0, 8, 16})
                EXPECT_GE(shown.GetPixel(x, 8) >> shift & 255, 254u) << sourceFactor.Word() << x;
    }
}

// A window that is half as high: bars at its sides, the picture upright between them.
TEST_F(GpuGlTest, PresentFitsThePictureIntoTheWindow) {
    GpuGl& window = static_cast<GpuGl&>(gpu);
    // The square picture shrinks to 32 by 32 in a window of 64 by 32, which leaves bars of 16
    // columns on each side.
    window.ResizeWindow(kSide, kSide / 2);
    gpu.Clear(0, 1, 0, 1, 1);
    // Keeps the lower half green, to show which way up the picture is. It is still set when
    // Present runs, and must not cut what the window gets.
    gpu.SetScissor(0, 0, kSide, kSide / 2);
    Solid(1, 0, 0);
    Quad(0, 0, kSide, kSide);
    gpu.Present();
    uint8_t row[kSide * 4];
    const auto red = [&](int fromTop, int x) {
        // OpenGL counts rows from the bottom: row 0 from the top is row 31 here.
        glReadPixels(0, kSide / 2 - 1 - fromTop, kSide, 1, GL_RGBA, GL_UNSIGNED_BYTE, row);
        return row[x * 4];
    };
    // The rows are read from whatever is bound, so the window's own framebuffer, 0, comes first.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    EXPECT_EQ(red(0, kSide / 2), 255);
    // Row 15 is the last red one and row 16 the first green one; column 16 is the first of the
    // picture and column 15 the last of the bar.
    EXPECT_EQ(red(kSide / 4 - 1, kSide / 2), 255);
    EXPECT_EQ(red(kSide / 4, kSide / 2), 0);
    EXPECT_EQ(red(0, 0), 0);
    EXPECT_EQ(red(0, kSide / 4), 255);
    EXPECT_EQ(red(0, kSide / 4 - 1), 0);
}

TEST_F(GpuGlTest, BytesGoUpAsTheyAreInTheOrderBlueGreenRedAlpha) {
    const GpuTexture texture = gpu.CreateTexture(1, 1, false, false);
    // A pixel needs four bytes, so three are refused.
    EXPECT_FALSE(gpu.UploadBytes(texture, 0, std::vector<uint8_t>{1, 2, 3}));
    EXPECT_TRUE(gpu.UploadBytes(texture, 0, std::vector<uint8_t>{1, 2, 3, 4}));
    gpu.SetTexture(0, texture);
    gpu.SetProgram(textured);
    Quad(0, 0, 8, 8);
    // The colours are greater than, or near to, what alpha 4 would leave of them: nothing was
    // multiplied.
    EXPECT_EQ(gl.Pixel(1, 1), 0x04030201u);
}

TEST_F(GpuGlTest, AStreamBeginsAtItsFirstVertex) {
    const GpuVertexBuffer two = gpu.CreateVertexBuffer(8, 2);
    gpu.UploadVertices(two, 0,
                       std::vector<float>{0, 0, 10, 0, 10, 10, 0, 10,  //
                                          20, 0, 30, 0, 30, 10, 20, 10});
    // Index 0 now means vertex 4, so the indices 0 to 3 reach the second row of corners, the quad
    // at column 20.
    gpu.SetVertexBuffer(0, two, {0, 2, 4});
    Solid(1, 0, 0);
    gpu.DrawTriangles(indices, 0, 2);
    EXPECT_EQ(gl.Pixel(5, 5), kBlack);
    EXPECT_EQ(gl.Pixel(25, 5), kRed);
}

TEST_F(GpuGlTest, ConstantsReachEveryProgramThatReadsThem) {
    // An unbound attribute reads as 0, 0, 0, 1 in OpenGL, so a2.w is 1 and the scale comes from
    // V[1], while the offset still comes from V[0].
    const GpuProgram indexed = gpu.CreateProgram(
        {"indexed",
         "void main() { clip = vec4(a0.xy * V[int(a2.w)].xy + V[0].zw, 0.0, 1.0); }",  // a2 is unbound
         "void main() { color = F[31]; }",
         {}});
    ASSERT_TRUE(indexed);
    gpu.SetProgram(solid);
    // A draw with the other program first: the constants set next, while it is current, must still
    // reach the one chosen later.
    Quad(0, 0, 1, 1);
    gpu.SetVertexConstants(1, std::vector<float>{2.f / kSide, -2.f / kSide, 0, 0});
    // Begins at F[30], so the second four, green, land in F[31], and the third four would need an
    // F[32].
    gpu.SetFragmentConstants(30,
                             std::vector<float>{9, 9, 9, 9, 0, 1, 0, 1, 7, 7, 7, 7});  // the last don't fit
    gpu.SetProgram(indexed);
    Quad(0, 0, 10, 10);
    EXPECT_EQ(gl.Pixel(5, 5), kGreen);
}

TEST_F(GpuGlTest, ARefusedProgramIsNoneAndAfterALossEverythingIsMadeAnew) {
    EXPECT_FALSE(gpu.CreateProgram({"broken", "void main() { clip = nothing; }", "void main() {}", {}}));
    EXPECT_FALSE(gpu.CreateTexture(1 << 20, 1 << 20, false, false));

    // The loss only takes effect with PumpEvents, which brings the new context.
    gl.stage.LoseGpu();
    gl.stage.PumpEvents(gl);
    gpu.SetRenderToBackBuffer();
    gpu.SetProgram(solid);  // unknown now
    Quad(0, 0, 10, 10);
    // The old program and buffers draw nothing and do no harm. Alpha is left out of the
    // comparison.
    EXPECT_EQ(gl.Pixel(5, 5) & 0xFFFFFF, 0u);

    // The system tells of a context that didn't survive its sleep.
    struct Listener : StageListener {
        int contexts = 0;
        void OnGpuContext(Gpu&) override { ++contexts; }
    } listener;
    SDL_Event asleep{};
    asleep.type = SDL_RENDER_DEVICE_RESET;
    SDL_PushEvent(&asleep);
    // One event must give one new context, not one for each frame.
    for (int frame = 0; frame < 3; ++frame) gl.stage.PumpEvents(listener);
    EXPECT_EQ(listener.contexts, 1);
    gpu.SetRenderToBackBuffer();

    const GpuProgram before = solid;
    quad = gpu.CreateVertexBuffer(4, 5);
    indices = gpu.CreateIndexBuffer(6);
    solid = gpu.CreateProgram(kSolid);
    // New handles differ from old ones, so a handle kept from before can't reach a new program by
    // mistake. The Gpu object itself stays the same throughout.
    EXPECT_NE(solid, before);
    Begin();
    Solid(1, 1, 1);
    Quad(0, 0, 10, 10);
    EXPECT_EQ(gl.Pixel(5, 5), kWhite);
}
