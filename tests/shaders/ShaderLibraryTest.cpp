// Every program of the library on a real GPU context: all of them compile, and those that the game draws with
// give the colours that their callers count on.
#include "shaders/ShaderLibrary.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <numbers>
#include <optional>
#include <vector>

#include "platform/GlStage.h"
#include "shaders/BlockTexture.h"
#include "shaders/GShader.h"
#include "shaders/GTech.h"

namespace {

using Reals = std::array<float, 4>;  // a register, or red, green, blue, alpha
using Registers = std::vector<Reals>;
using Strip = std::vector<Reals>;  // a texture one texel high

// In clip space the same pixel centres lie at -0.8, -0.4, 0, 0.4 and 0.8, with row 0 at the top.
constexpr int kSide = 5;  // so texture coordinates of pixels are 0.1, 0.3, 0.5, 0.7, 0.9
constexpr float kPi = std::numbers::pi_v<float>;

// One value for all corners in place of what a vertex stream holds by itself.
using Streams = std::array<std::optional<Reals>, Gpu::kStreams>;

// A quad over the whole target: corners from -1 to 1 in clip space, or from 0 to 1 with y downward. Stream 0
// holds the place, the others the texture coordinates.
enum Corners { kClip, kUnit };

// One drawing and the one pixel to look at. Both register lists are uploaded from register 0, so
// their order is the layout that the program expects. Textures go to the stages in the order of
// the list. The streams come last because most cases leave them out.
struct Case {
    std::string_view program;
    Corners corners;
    std::vector<Strip> textures;
    Registers vertex;
    Registers fragment;
    int x, y;
    Reals expected;  // as written, before blending
    Streams streams = {};
};

// The identity, one row per register: it leaves positions as they are, so the quad still covers
// the target.
const Registers kMatrix = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

// Joins two lists of registers; it doesn't add their values. The second list thus lands in the
// registers right after the first.
Registers operator+(Registers first, const Registers& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

// A small render target with one quad. Members are initialised in the order they are declared, so
// the stage must come before the reference to its GPU, and both before the buffers, which are made
// with that GPU.
class Canvas {
public:
    GlStage gl;
    Gpu& gpu = *gl.gpu;

    explicit Canvas(int width = kSide, int height = kSide) : gl(width, height) {
        // Two triangles share the diagonal from corner 0 to corner 2. DrawQuad lists its corners
        // to suit this: top left, bottom left, bottom right, top right.
        gpu.UploadIndices(indices, 0, std::vector<uint16_t>{0, 1, 2, 0, 2, 3});
        Clear();
    }

    void Clear(Reals colour = {0, 0, 0, 0}) { gpu.Clear(colour[0], colour[1], colour[2], colour[3]); }

    // Loads a program and its constants. The registers lie one after another in the vector, so
    // four floats for each can be passed from the address of the first. An empty list has no first
    // register, hence the checks; in that case nothing is uploaded.
    void Use(std::string_view program, const Registers& vertex, const Registers& fragment) {
        gpu.SetProgram(CreateLibraryProgram(gpu, program));
        if (!vertex.empty()) gpu.SetVertexConstants(0, {vertex[0].data(), vertex.size() * 4});
        if (!fragment.empty()) gpu.SetFragmentConstants(0, {fragment[0].data(), fragment.size() * 4});
    }

    // Texels go up as they are, so a case holds the texel that the formula speaks of.
    void SetTexture(int stage, const Strip& strip) {
        // Bytes go in the order blue, green, red, alpha. A channel of 0.6 becomes 153.
        Bytes bytes;
        for (const Reals& texel : strip)
            for (int channel : {2, 1, 0, 3}) bytes.push_back(uint8_t(std::lround(texel[channel] * 255)));
        const GpuTexture texture = gpu.CreateTexture(int(strip.size()), 1, false, false);
        gpu.UploadBytes(texture, 0, bytes);
        gpu.SetTexture(stage, texture);
    }

    // Writes four corners with all streams side by side, four floats per stream, so stream n
    // begins at float 4n of a corner. A value given for a stream replaces its own at all four
    // corners and is therefore the same at every pixel.
    void DrawQuad(Corners corners, const Streams& streams = {}) {
        std::vector<float> words;
        for (const auto& [x, y] : {std::pair{0.f, 0.f}, {0.f, 1.f}, {1.f, 1.f}, {1.f, 0.f}}) {
            // The place is either already in clip space, with y turned upward, or a plain 0 to 1
            // that the program's vertex registers must turn into clip space.
            const Reals place = corners == kUnit ? Reals{x, y, 0, 1} : Reals{2 * x - 1, 1 - 2 * y, 0, 1};
            for (int stream = 0; stream < Gpu::kStreams; stream++) {
                const Reals own = stream == 0 ? place : Reals{x, y, 0, 1};
                const Reals& value = streams[stream] ? *streams[stream] : own;
                words.insert(words.end(), value.begin(), value.end());
            }
        }
        gpu.UploadVertices(quad, 0, words);
        for (int stream = 0; stream < Gpu::kStreams; stream++)
            gpu.SetVertexBuffer(stream, quad, {stream * 4, 4});
        gpu.DrawTriangles(indices, 0, 2);
    }

    // The pixel holds alpha in its highest byte, then red, green and blue. They come back as 0 to
    // 1 in the order of Reals.
    Reals At(int x, int y) {
        const uint32_t pixel = gl.Pixel(x, y);
        return {(pixel >> 16 & 255) / 255.f, (pixel >> 8 & 255) / 255.f, (pixel & 255) / 255.f,
                (pixel >> 24) / 255.f};
    }

private:
    GpuVertexBuffer quad = gpu.CreateVertexBuffer(4, 4 * Gpu::kStreams);
    GpuIndexBuffer indices = gpu.CreateIndexBuffer(6);
};

// The target has 8 bits per channel, so results come in steps of 1/255. The tolerance lets one
// step pass, for rounding, but not two.
void ExpectNear(const Reals& got, const Reals& expected, std::string_view what) {
    for (int i = 0; i < 4; i++)
        EXPECT_NEAR(got[i], expected[i], 1.6 / 255) << what << ", channel "
                                                    << "rgba"[i];
}

// Draws the cases one after another on the same canvas. Clearing before each one makes a pixel
// that the program doesn't write read as zero, which is how the cases expecting nothing work.
// Textures and constants aren't reset, so a case must give all that its program reads.
void Check(const std::vector<Case>& cases) {
    Canvas canvas;
    for (const Case& c : cases) {
        canvas.Clear();
        canvas.Use(c.program, c.vertex, c.fragment);
        for (size_t stage = 0; stage < c.textures.size(); stage++)
            canvas.SetTexture(int(stage), c.textures[stage]);
        canvas.DrawQuad(c.corners, c.streams);
        ExpectNear(canvas.At(c.x, c.y), c.expected, c.program);
    }
}

constexpr Reals kNothing = {0, 0, 0, 0};
constexpr Reals kWhite = {1, 1, 1, 1};
constexpr Reals kBlack = {0, 0, 0, 1};

}  // namespace

TEST(ShaderLibrary, EveryProgramCompiles) {
    Canvas canvas;
    int programs = 0;
    for (const ShaderFamily* family : ShaderFamilies()) {
        for (const ShaderText& text : family->programs) {
            EXPECT_TRUE(CreateLibraryProgram(canvas.gpu, text.name)) << text.name;
            ++programs;
        }
    }
    // The count catches a family that drops out of the list, which the loop alone would not
    // notice. It has to be changed along with the library.
    EXPECT_EQ(programs, 165);
}

TEST(ShaderLibrary, AProgramIsValidOnlyWhenItExists) {
    Canvas canvas;
    GShader shader;
    // Without a GPU the call fails and doesn't even keep the name. A name in the wrong case also
    // leaves the shader invalid.
    EXPECT_FALSE(shader.Set(nullptr, "font"));
    EXPECT_EQ(shader.sName, "");
    EXPECT_FALSE(shader.Set(&canvas.gpu, "Font"));
    EXPECT_FALSE(shader.valid);
    EXPECT_TRUE(shader.Set(&canvas.gpu, "font"));
    const GpuProgram first = shader.shaderProgram;
    // Setting up again must build a new program from the name kept by Set, as the inequality below
    // shows.
    shader.OnInit3D(&canvas.gpu);
    EXPECT_TRUE(shader.valid);
    EXPECT_NE(shader.shaderProgram, first);
}

TEST(ShaderLibrary, Fills) {
    // Gradients mix their colours by the height of the pixel. The second of five rows is at 0.3,
    // so red is 0.7 x 0.2 + 0.3 x 0.8 = 0.38.
    const Reals top = {0.2f, 0.4f, 0.6f, 0.8f}, bottom = {0.8f, 0.6f, 0, 0.4f}, third = {0, 1, 1, 1};
    const Reals fourth = {1, 0, 1, 1}, opaque = {0.2f, 0.4f, 0.6f, 1}, texel = {0.6f, 0.4f, 0.2f, 0.8f};
    const Reals toClip = {0.4f, 0.4f, 1, 0}, centre = {0.5f, 2, 1, 0.70711f};
    // The first register holds width, height, left and top in pixels: {2, 1, 1, 3} below covers
    // columns 1 and 2 of row 3 and nothing beside them. The 0.4 is 2 / 5, which stretches five
    // pixels over the clip space width of 2.
    const Registers box = {{5, 5, 0, 0}, toClip};
    const Registers round = box + Registers{{1, 3, 1, 3}, {0.5f, -0.5f, -1, 1}};
    // These pick the side of the centre on which an arc may show. The program for 180 degrees
    // fills the pixel below the centre with the right half, where the plain one leaves it clear.
    const Reals corner = {0, 1, 0.5f, 1}, rightHalf = {0, -1, 0, 0}, leftHalf = {0, 1, 1, 0};
    // The arc cases draw in the opaque colour, so the alpha they expect is the cover of the arc
    // alone.
    const Registers quarter = {opaque, {0.5f, 2, 1, 1.5f}, {0.2f, 1, 0, 0}};

    // One cell as large as the whole box, at a place that counts as inside, or as near the rim of a corner.
    const auto cell = [](float arcX, float arcY) {
        return Streams{std::nullopt, Reals{2, 1, 2, 1}, Reals{0, 0, 0, 0}, Reals{arcX, arcY, 0, 1}};
    };
    // At the rim 0.6 squared twice is 0.72, which leaves a cover of 0.28. The plain colour then
    // has alpha 0.8 x 0.5 x 0.28 = 0.112. The textured fill doesn't use the alpha of its texel and
    // gives 0.5 x 0.28 = 0.14.
    const auto inside = cell(0, 0), rim = cell(0.6f, 0.6f);

    // clang-format off
    Check({
        {"rect_color_fill", kClip, {}, {}, {top}, 0, 0, top},
        {"rect_color_fill_x", kUnit, {}, {{2, 1, 1, 3}, toClip}, {top}, 2, 3, top},
        {"rect_color_fill_x", kUnit, {}, {{2, 1, 1, 3}, toClip}, {top}, 3, 3, kNothing},
        {"rect_color_fill_x", kUnit, {}, {{2, 1, 1, 3}, toClip}, {top}, 2, 4, kNothing},
        {"rect_grad_fill_x", kUnit, {}, box, {top, bottom}, 0, 1, {0.38f, 0.46f, 0.42f, 0.68f}},
        {"rect_tex_fill_x", kUnit, {{texel}}, box, {top}, 2, 2, texel},
        // The strip runs from the centre outward.
        {"rect_tex_fill_x_radial", kUnit, {{top, third, third, top}}, box, {{0, 0, 0, 0.5f}, centre}, 2, 2,
         {0.2f, 0.4f, 0.6f, 0.4f}},
        {"rect_tex_fill_x_radial", kUnit, {{top, third, third, top}}, box, {{0, 0, 0, 0.5f}, centre}, 2, 1,
         {0, 1, 1, 0.5f}},

        {"circle_color_fill", kUnit, {}, box, {opaque, centre}, 2, 1, {0.2f, 0.4f, 0.6f, 0.594f}},
        {"circle_color_fill", kUnit, {}, box, {opaque, centre}, 0, 0, {0.2f, 0.4f, 0.6f, 0}},
        {"ring_color_fill", kUnit, {}, box, {opaque, {0.5f, 2, 1, 4.47214f}, {0.8f, 0, 0, 0}}, 4, 3,
         {0.2f, 0.4f, 0.6f, 0.1994f}},
        {"ring_color_fill", kUnit, {}, box, {opaque, {0.5f, 2, 1, 4.47214f}, {0.8f, 0, 0, 0}}, 2, 2,
         {0.2f, 0.4f, 0.6f, 0}},
        // A quarter from 12 to 3 o'clock, then one from 6 to 9.
        {"arc_color_fill", kUnit, {}, box, quarter + Registers{rightHalf}, 2, 1,
         {0.2f, 0.4f, 0.6f, 0.3563f}},
        {"arc_color_fill", kUnit, {}, box, quarter + Registers{rightHalf}, 2, 3, {0.2f, 0.4f, 0.6f, 0}},
        {"arc_color_fill", kUnit, {}, box, quarter + Registers{leftHalf}, 2, 1, {0.2f, 0.4f, 0.6f, 0}},
        {"arc_color_fill", kUnit, {}, box, quarter + Registers{leftHalf}, 2, 3, {0.2f, 0.4f, 0.6f, 0.3563f}},
        {"arc_color_fill_180", kUnit, {}, box, quarter + Registers{rightHalf}, 2, 3,
         {0.2f, 0.4f, 0.6f, 0.3563f}},

        {"rect_color_fill_round", kUnit, {}, round, {top, corner}, 2, 2, {0.2f, 0.4f, 0.6f, 0.4f}, inside},
        {"rect_color_fill_round", kUnit, {}, round, {top, corner}, 2, 2, {0.2f, 0.4f, 0.6f, 0.112f}, rim},
        {"rect_tex_fill_round", kUnit, {{texel}}, round, {top, corner}, 2, 2, {0.6f, 0.4f, 0.2f, 0.14f},
         rim},
        {"rect_grad_fill_round", kUnit, {}, round, {top, corner, bottom}, 2, 1, {0.38f, 0.46f, 0.42f, 0.5f},
         inside},
        {"rect_grad_fill_round_3", kUnit, {}, round,
         {top, corner, bottom, third, {0, 0.5f, 1, 1}, {2, 2, 0, 0}}, 2, 1, {0.56f, 0.52f, 0.24f, 0.5f},
         inside},
        {"rect_grad_fill_round_3", kUnit, {}, round,
         {top, corner, bottom, third, {0, 0.5f, 1, 1}, {2, 2, 0, 0}}, 2, 3, {0.48f, 0.76f, 0.4f, 0.5f},
         inside},
        {"rect_grad_fill_round_4", kUnit, {}, round,
         {top, corner, bottom, third, {0, 0.2f, 0.8f, 1}, {5, 5 / 3.f, 5, 0}, fourth}, 2, 0,
         {0.5f, 0.5f, 0.3f, 0.5f}, inside},
        {"rect_grad_fill_round_4", kUnit, {}, round,
         {top, corner, bottom, third, {0, 0.2f, 0.8f, 1}, {5, 5 / 3.f, 5, 0}, fourth}, 2, 2,
         {0.4f, 0.8f, 0.5f, 0.5f}, inside},
        {"rect_grad_fill_round_4", kUnit, {}, round,
         {top, corner, bottom, third, {0, 0.2f, 0.8f, 1}, {5, 5 / 3.f, 5, 0}, fourth}, 2, 4,
         {0.5f, 0.5f, 1, 0.5f}, inside},
    });
    // clang-format on
}

TEST(ShaderLibrary, FramesAndShopTiles) {
    // Without a mask the frame is multiplied by the gradient: 0.6 x 0.7 = 0.42 and 0.4 x 0.3 =
    // 0.12, with alpha 0.8 x 0.5 = 0.4. The clear texel is white on purpose: its pixel must stay
    // wholly empty, not just get an alpha of 0.
    const Reals frame = {0.6f, 0.4f, 0.2f, 0.8f}, mask = {1, 0, 0.4f, 1}, clear = {1, 1, 1, 0};
    // The gradient runs over the screen: at the second of five rows it is 0.7 top + 0.3 bottom.
    const Registers style = {{0.5f, -0.5f, 1, 0.5f}, {0, 0, 0, 1 / 255.f}, {1, 0, 0, 1}, {0, 1, 0, 1}};

    // Alpha comes from the shape, 0.6. At full weight a channel gains a quarter of its fourth
    // power: 0.8 + 0.25 x 0.4096 = 0.9024. With the plain picture as a third texture, blue first
    // becomes 0.6 + 0.4 x 0.2 = 0.68 and then gains 0.0534.
    const Reals picture = {0.4f, 0.6f, 0.8f, 1}, shape = {1, 1, 1, 0.6f}, plain = {0.4f, 0.6f, 0.6f, 1};
    // The weight mixes the picture with the colour in the first register: 0 gives that colour
    // alone, and 0.5 gives 0.2, 0.6 and 0.9 in the atlas case, halfway between the two.
    const auto tile = [](float weight) {
        return Registers{{0, 0.6f, 1, 1}, {weight, 1 - weight, 0, 1}, {0, 0, 16, 16}, {0.25f, 2, 2, 0}};
    };
    // clang-format off
    Check({
        {"style_back_shader_gradient", kClip, {{frame}, {mask}}, {}, style, 2, 1, {0.7f, 0.4f, 0.12f, 0.4f}},
        {"style_back_shader_v2", kClip, {{frame}, {mask}}, {}, style, 2, 1, {0.7f, 0.4f, 0.12f, 0.4f}},
        {"style_back_shader_v2_no_mask", kClip, {{frame}}, {}, style, 2, 1, {0.42f, 0.12f, 0, 0.4f}},
        {"style_back_shader_v2_no_mask", kClip, {{clear}}, {}, style, 2, 1, kNothing},

        {"aqua_shop_icon", kClip, {{picture}, {shape}}, {}, tile(1), 2, 2,
         {0.4064f, 0.6324f, 0.9024f, 0.6f}},
        {"aqua_shop_icon", kClip, {{picture}, {shape}}, {}, tile(0), 2, 2, {0, 0.6f, 1, 0.6f}},
        // The difference of 0.2 lets 0.4 of the picture through.
        {"aqua_shop_icon_dcc", kClip, {{picture}, {shape}, {plain}}, {}, tile(1), 2, 2,
         {0.4064f, 0.6324f, 0.7334f, 0.6f}},
        {"aqua_shop_icon_atlas", kClip, {{picture}, {shape}}, {}, tile(0.5f), 2, 2,
         {0.2f, 0.6f, 0.9f, 0.6f}},
    });
    // clang-format on
}

TEST(ShaderLibrary, Board) {
    // The tile cases brighten the token by 1.5 and halve its alpha: 0.6 becomes 0.9 and 0.8
    // becomes 0.4. The shadow keeps only the shape, black with alpha 0.8 x 0.3 = 0.24.
    const Reals token = {0.6f, 0.4f, 0.2f, 0.8f};
    // The white half comes first, so a tile drawn without its shift along the atlas would show
    // white in the result. The batch program takes its numbers from the vertex streams instead of
    // registers and must give the same colour as the single tile.
    const Strip atlas = {kWhite, kWhite, token, token};
    // The pixel looked at is in a corner. A wave of radius 3 has reached it and the token shows in
    // full; with radius 0 its colour is there but alpha is 0.
    const auto wave = [](float radius) { return Registers{{0, 0, 1.5f * radius * radius, 0}, {1, 1, 0, 1}}; };
    const Registers tile = {{1, -1, 0, 0}, {1, 1, -1, 1}};
    // clang-format off
    Check({
        {"m3node", kClip, {{token}}, wave(3), {}, 0, 4, token},
        {"m3node", kClip, {{token}}, wave(0), {}, 0, 4, {0.6f, 0.4f, 0.2f, 0}},
        {"m3tile", kClip, {atlas}, tile, {{0.3f, 0, 0, 0}, {0.5f, 1.5f, 0, 0}}, 2, 2,
         {0.9f, 0.6f, 0.3f, 0.4f}},
        {"m3tile_shadow", kClip, {atlas}, tile, {{0.3f, 0, 0, 0}, {0, 0, 0, 0.3f}}, 2, 2, {0, 0, 0, 0.24f}},
        {"m3tile_batch_ground4", kClip, {atlas}, {{-1, 1, 0, 0}}, {}, 2, 2, {0.9f, 0.6f, 0.3f, 0.4f},
         {std::nullopt, std::nullopt, Reals{1, -1, 1, 1}, Reals{0.5f, 1.5f, 0.6f, 0}, Reals{0.5f, 0, 0, 1}}},
    });
    // clang-format on
}

TEST(ShaderLibrary, TextAndSprites) {
    // The tinted copies differ in what they multiply. The first takes only alpha, 0.8 x 0.5 = 0.4;
    // the next also the colours, 0.6 x 0.5 = 0.3; the premultiplied one multiplies the colours by
    // the tint's alpha once more, 0.15. The solid one tints a single value, 0.4.
    const Reals picture = {0.6f, 0.4f, 0.2f, 0.8f}, tint = {0.5f, 1, 0.5f, 0.5f}, red = {1, 0, 0, 1};
    // Scales by 2 and -2 and then shifts by -1 and 1, which takes the unit quad with y downward to
    // clip space.
    const Registers inPixels = {{0, 0, 2, -2}, {-1, 1, 0, 0}};
    // The edge of a glyph is at 0.35 and is sharpened by 4: a distance of 0.4 gives 0.05 x 4 =
    // 0.2, times the text's alpha of 0.5 is 0.1. A distance of 0.2 is cut off at 0, and 0.8 is
    // held at 1, which gives 0.5.
    const Registers text = {{0.35f, 1, 4, 1}, {}, {0.2f, 0.4f, 0.6f, 0.5f}};
    // Chooses the channel that holds the glyph. The other channels of the test texels are set to
    // the opposite extreme, so reading a wrong one changes the result.
    const Streams greenLayer = {std::nullopt, std::nullopt, Reals{0, 1, 0, 1}};
    // By itself this stream would hold texture coordinates and differ from corner to corner; zero
    // at all corners keeps the shadow in place.
    const Streams noPush = {std::nullopt, std::nullopt, Reals{}};
    // The time turns the rays: at a quarter of pi the same pixel goes from the plain colour to the
    // bright one, where blue is held at 1. The light of win_light adds the same to each channel,
    // 0.5 in the middle and 0.1 at the left edge.
    const auto effect = [](const Reals& colour, float time) {
        return Registers{colour, {1, 0.5f, 2, 0}, {time, 5.5f * kPi, 0, 0}};
    };
    // clang-format off
    Check({
        {"font_sdf", kUnit, {{{1, 0.4f, 1, 1}}}, inPixels, text, 2, 2, {0.2f, 0.4f, 0.6f, 0.1f}, greenLayer},
        {"font_sdf", kUnit, {{{1, 0.2f, 1, 1}}}, inPixels, text, 2, 2, {0.2f, 0.4f, 0.6f, 0}, greenLayer},
        {"font_sdf", kUnit, {{{0, 0.8f, 0, 1}}}, inPixels, text, 2, 2, {0.2f, 0.4f, 0.6f, 0.5f}, greenLayer},
        {"font", kClip, {{picture}}, {{}}, {{0.2f, 0.4f, 0.6f, 1 / 256.f}, {0, 0, 0, 0.5f}}, 2, 2,
         {0.2f, 0.4f, 0.6f, 0.4f}},
        {"font_shadow", kClip, {{picture}}, {{}, {}}, {{0.2f, 0.4f, 0.6f, 1 / 256.f}, {0, 0, 0, 0.5f}}, 2, 2,
         {0.2f, 0.4f, 0.6f, 0.4f}, noPush},
        {"sdf", kClip, {{{0.6f, 0, 0, 1}}}, {}, {{0.5f, 1, 4, 1}}, 2, 2, {1, 1, 1, 0.4f}},

        {"sprite_copy", kClip, {{picture}}, {}, {}, 2, 2, picture},
        {"sprite_copy", kClip, {{picture, red}}, {}, {}, 4, 2, red},
        {"sprite_copy_a", kClip, {{picture}}, {}, {tint}, 2, 2, {0.6f, 0.4f, 0.2f, 0.4f}},
        {"sprite_copy_a_color_mult", kClip, {{picture}}, {}, {tint}, 2, 2, {0.3f, 0.4f, 0.1f, 0.4f}},
        {"sprite_copy_a_solid_color", kClip, {{picture}}, {}, {tint}, 2, 2, {0.2f, 0.4f, 0.2f, 0.4f}},
        {"sprite_copy_a_pma", kClip, {{picture}}, {}, {tint}, 2, 2, {0.15f, 0.2f, 0.05f, 0.4f}},
        // The left edge lies in the middle, the right one at both ends.
        {"sprite_copy_mirror_h", kClip, {{red, red, picture, picture}}, {}, {{}, {0.5f, 2, 1, 1}}, 2, 2,
         red},
        {"sprite_copy_mirror_h", kClip, {{red, red, picture, picture}}, {}, {{}, {0.5f, 2, 1, 1}}, 0, 2,
         picture},
        {"sprite_mask", kClip, {{picture}, {{0.5f, 1, 1, 1}}}, {}, {}, 2, 2, {0.6f, 0.4f, 0.2f, 0.5f}},
        {"sprite_mask_ma", kClip, {{picture}, {{0.5f, 1, 1, 1}}}, {}, {}, 2, 2, {0.3f, 0.2f, 0.1f, 0.5f}},

        {"radial_rays", kClip, {}, {}, effect({0.2f, 0.4f, 0.6f, 1}, 0), 3, 2, {0.2f, 0.4f, 0.6f, 0.75f}},
        {"radial_rays", kClip, {}, {}, effect({0.2f, 0.4f, 0.6f, 1}, kPi / 4), 3, 2,
         {0.388f, 0.776f, 1, 0.75f}},
        {"radial_rays", kClip, {}, {}, effect({0.2f, 0.4f, 0.6f, 1}, 0), 0, 0, {0.388f, 0.776f, 1, 0}},
        {"win_light", kClip, {}, {}, effect({0.2f, 0.4f, 0.6f, 1}, 0), 2, 2, {0.7f, 0.9f, 1, 1}},
        {"win_light", kClip, {}, {}, effect({0.2f, 0.4f, 0.6f, 1}, 0), 0, 2, {0.3f, 0.5f, 0.7f, 1}},
        {"screen_waves", kClip, {}, {}, {kBlack, {kPi, 0.5f, 100, 0}}, 2, 1, kBlack},
        {"screen_waves", kClip, {}, {}, {kBlack, {kPi, 0.5f, 100, 0}}, 2, 3, {0, 0, 1, 1}},
        // 16 pixels high: shown in the ellipse that the box holds, with a soft edge.
        {"circle", kClip, {{picture}}, {}, {{}, {0, 1, 1, 0}, {2, 1, 0, 0}}, 2, 1,
         {0.504f, 0.336f, 0.168f, 0.672f}},
    });
    // clang-format on
}

TEST(ShaderLibrary, Fish) {
    // The caustic program gives 0.4 x 0.75 x (1 + 0.75 x 0.4) = 0.39 for red. The program with
    // directed light gives 1.8 times as much, 0.702, and the same factor holds for green and blue.
    const Reals scales = {0.4f, 0.2f, 0.2f, 0.8f}, light = {0.4f, 0.6f, 0.8f, 1},
                fog = {0.2f, 0.4f, 0.6f, 1 / 120.f};
    // Two bones that pull to either side; with equal weights the fish stays where it is.
    const Registers bones = {{1, 0, 0, 2},  {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1},
                             {1, 0, 0, -2}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};
    // The bones must come last and in this order, because the skin streams refer to them by
    // register number: four registers of the matrix and three more put the first bone at 7 and the
    // second at 11. The height z decides whether fog shows: it does at 70, while at 10 the result
    // equals that of the program without fog.
    const auto at = [&](float z) {
        return kMatrix + Registers{{0, 1, -0.3f, 1}, {1, 0, 0, 1}, {0, 0, z, 0.2f}} + bones;
    };
    const auto water = [&](float red, float green, float blue) {
        return Registers{{},  {0.75f, 0.5f, 0.75f, 0}, {0, 0, 0.02f, 0.02f}, {1 / 255.f, red, green, blue},
                         fog, {1, 0, 0.35f, -10}};
    };
    // The last three numbers scale the finished colour, fog included: the dark water halves red
    // and green and leaves three quarters of blue, so 0.6072 becomes 0.3036 and 0.4404 becomes
    // 0.3303.
    const Registers bright = water(1, 1, 1), dark = water(0.5f, 0.5f, 0.75f);
    // Two bone registers, 7 and 11, followed by their weights. Half of each cancels the shifts of
    // 2 and -2.
    const Streams skin = {std::nullopt, std::nullopt, Reals{7, 11, 0.5f, 0.5f}, Reals{0, 1, 0, 1}};
    // With all the weight on the first bone the quad moves by 2, its own width in clip space, and
    // leaves the target empty. This shows that the weights are really used.
    const Streams oneBone = {std::nullopt, std::nullopt, Reals{7, 11, 1, 0}, Reals{0, 1, 0, 1}};
    // clang-format off
    Check({
        {"aqua_fish_dl_fog", kClip, {{scales}, {light}}, at(70), bright, 2, 2,
         {0.6072f, 0.379f, 0.4404f, 0.8f}, skin},
        {"aqua_fish_dl_fog", kClip, {{scales}, {light}}, at(70), dark, 2, 2,
         {0.3036f, 0.1895f, 0.3303f, 0.8f}, skin},
        {"aqua_fish_dl_fog", kClip, {{scales}, {light}}, at(10), bright, 2, 2,
         {0.702f, 0.3915f, 0.432f, 0.8f}, skin},
        {"aqua_fish_dl", kClip, {{scales}, {light}}, at(70), bright, 2, 2, {0.702f, 0.3915f, 0.432f, 0.8f},
         skin},
        {"aqua_fish_dl", kClip, {{scales}, {light}}, at(70), bright, 2, 2, kNothing, oneBone},
        {"aqua_fish_diffuse_caustic", kClip, {{scales}, {light}}, at(70), bright, 2, 2,
         {0.39f, 0.2175f, 0.24f, 0.8f}, skin},
        {"aqua_fish_diffuse", kClip, {{scales}}, at(70), bright, 2, 2, scales, skin},
        // Fully drawn on the ground, gone 40 above it.
        {"aqua_fish_shadow", kClip, {{scales}}, at(0), {{1 / 255.f, 1, 4, 0}}, 2, 2, scales, skin},
        {"aqua_fish_shadow", kClip, {{scales}}, at(0), {{1 / 255.f, 0, 4, 0}}, 2, 2, kNothing, skin},
    });
    // clang-format on
}

TEST(ShaderLibrary, DecorationsFoodAndEffects) {
    // The faint texel keeps its colour and only loses its alpha, while a fully clear texel must
    // leave no trace at all.
    const Reals coral = {0.6f, 0.4f, 0.2f, 0.8f}, faint = {0.6f, 0.4f, 0.2f, 1 / 255.f},
                light = {0.4f, 0.6f, 0.8f, 1};
    // The whole quad, unmoved. The grass cases use registers of their own: there the top left
    // pixel is left empty by the sway, while the one by the foot still shows.
    const Registers place = {{0, 0, 1, 1}};
    const Registers water = {
        {0.5f, 0.25f, 4, 0}, {0.7f, 0.8f, 0.5f, 1 / 255.f}, {0.5f, 1, 1, 1}, {0.05f, 0.1f, 0.15f, 0.75f}};
    // Sways to the right by half the screen at its top; the foot stays.
    const Registers grass = {{0, 0, 1, 1}, {1, 0, 0.5f, kPi / 2}, {0.5f, 0, 0, 0}};
    // The third water register tints the decoration and halves its red: the food, which isn't
    // tinted, has 0.672 where this has 0.336. The variants with standard alpha differ only in
    // writing an alpha of 1.
    const Reals clear = {0.336f, 0.448f, 0.216f, 0.5734f}, soft = {0.336f, 0.448f, 0.216f, 1};
    // The haze keeps 0.75 of the colour and adds its own: green is 0.448 x 0.75 + 0.1 = 0.436. It
    // comes before the tint, so red is (0.672 x 0.75 + 0.05) x 0.5 = 0.277.
    const Reals hazy = {0.277f, 0.436f, 0.312f, 0.5734f}, softHazy = {0.277f, 0.436f, 0.312f, 1};
    const std::vector<Strip> textures = {{coral}, {light}};
    // clang-format off
    Check({
        {"aqua_decor", kClip, textures, place, water, 2, 2, clear},
        {"aqua_decor", kClip, {{faint}, {light}}, place, water, 2, 2, {0.336f, 0.448f, 0.216f, 0}},
        {"aqua_decor", kClip, {{kNothing}, {light}}, place, water, 2, 2, kNothing},
        {"aqua_decor_std_alpha", kClip, textures, place, water, 2, 2, soft},
        {"aqua_decor_fog", kClip, textures, place, water, 2, 2, hazy},
        {"aqua_decor_fog_std_alpha", kClip, textures, place, water, 2, 2, softHazy},
        {"aqua_decor_grass", kClip, textures, grass, water, 0, 4, clear},
        {"aqua_decor_grass", kClip, textures, grass, water, 0, 0, kNothing},
        {"aqua_decor_grass_std_alpha", kClip, textures, grass, water, 4, 2, soft},
        {"aqua_decor_grass_fog", kClip, textures, grass, water, 4, 2, hazy},
        {"aqua_decor_grass_fog_std_alpha", kClip, textures, grass, water, 4, 2, softHazy},
        {"aqua_food", kClip, textures, kMatrix, water, 2, 2, {0.672f, 0.448f, 0.216f, 0.0307f}},
        {"aqua_particles", kClip, {{coral}}, kMatrix, water, 2, 2, {0.3f, 0.2f, 0.1f, 0.4f}},
        {"aqua_particles", kClip, {{coral}}, kMatrix, {{}, {0.7f, 0.8f, 0, 1 / 255.f}}, 2, 2, kNothing},
        {"aqua_particles_shards", kClip, {{coral}, {{0.5f, 0, 0, 1}}}, kMatrix, water, 2, 2,
         {0.15f, 0.1f, 0.05f, 0.2f}},
        {"tutorial_arrow", kClip, {{coral}}, kMatrix, {}, 2, 2, coral},
    });
    // clang-format on
}

TEST(ShaderLibrary, TankBackground) {
    const Reals picture = {0.6f, 0.4f, 0.2f, 1}, mask = {0.2f, 0.6f, 1, 1}, light = {0.4f, 0.6f, 0.8f, 1};
    // The picture and its mask are separate here. The packing program writes the mask into alpha,
    // and the packed program then reads both from one texture and must arrive at the same colour
    // as the one that reads them apart.
    const std::vector<Strip> textures = {{picture}, {mask}, {light}};
    // The last of these selects the mask's green channel, 0.6, which is the alpha that the packing
    // case expects.
    const Reals strength = {0.5f, 2, 4, 0}, scale = {0.7f, 0.8f, 0.1f, 1}, green = {0, 1, 0, 0};
    // The middle texture weighs 6 / 17: alone between black ones it gives 0.6 x 6 / 17 = 0.2118.
    // The same picture in all three comes out unchanged, so the weights must add up to one.
    const Registers blur = {{0.2f, 0, 0, 1}, {5 / 17.f, 6 / 17.f, 0, 0}};
    const Reals shown = {0.336f, 0.472f, 0.248f, 1};
    // clang-format off
    Check({
        {"aqua_planar_back_2_packed_caustic", kClip, textures, {}, {strength, scale, {0.5f, 1, 1, 1}, green},
         2, 2, shown},
        {"aqua_back_pack", kClip, textures, {}, {strength, scale, {}, green}, 2, 2, {0.6f, 0.4f, 0.2f, 0.6f}},
        {"aqua_back_packed", kClip, {{{0.6f, 0.4f, 0.2f, 0.6f}}, {light}}, {}, {strength, scale, {0.5f, 1, 1, 1}},
         2, 2, shown},
        // 1.5 x 0.6 x (0.8 - 0.4 squared) at the second row
        {"aqua_planar_back_2_gradient_alpha_packed_caustic", kClip, textures, {},
         {strength, scale, {0.5f, 1, 1, 0.6f}, {0.5f, 2, 1, 0.2f}, green}, 2, 1,
         {0.336f, 0.472f, 0.248f, 0.576f}},
        {"blur", kClip, {{picture}, {picture}, {picture}}, {}, blur, 2, 2, picture},
        {"blur", kClip, {{kBlack}, {picture}, {kBlack}}, {}, blur, 2, 2, {0.2118f, 0.1412f, 0.0706f, 1}},
    });
    // clang-format on
}

TEST(ShaderLibrary, Models) {
    // The light pattern multiplies the skin by one plus half its value: 0.6 x 1.2 = 0.72, 0.4 x
    // 1.3 = 0.52 and 0.2 x 1.4 = 0.28. The lit programs scale this further. From above it is 0.1 +
    // 0.5 = 0.6 of it, so 0.432; by the lamp it is 0.3, so 0.216.
    const Reals skin = {0.6f, 0.4f, 0.2f, 0.8f}, light = {0.4f, 0.6f, 0.8f, 1};
    const std::vector<Strip> textures = {{skin}, {light}};
    // Turned by nothing, lit from above at half strength and by a lamp 2 in front,
    // 6 squared from each corner.
    const Registers lit =
        kMatrix + kMatrix + Registers{{0, 0.5f, 0, 1}, {0.1f, 0.1f, 0.1f, 0}, {0, 0, 2, 3}} + kMatrix;
    const Registers water = {{1, 0.25f, 0.5f, 0.25f}, {0.5f, 0.5f, 0, 0}, {0, 0, 0.01f, 0.01f}};
    // One normal for all corners, pointing up, in place of the texture coordinates that this
    // stream holds by itself. Lit from above, the surface then gets the full strength of the
    // light.
    const Streams normalUp = {std::nullopt, std::nullopt, Reals{0, 1, 0, 1}};
    // The skin's alpha of 0.8 lies between these two limits, so a texel passes the first and is
    // dropped by the second.
    const Registers below = {{0.79f, 0, 0, 0.79f}}, above = {{0.81f, 0, 0, 0.81f}};
    // clang-format off
    Check({
        {"diffuse", kClip, {{skin}}, kMatrix, below, 2, 2, skin},
        {"diffuse", kClip, {{skin}}, kMatrix, above, 2, 2, kNothing},
        {"diffuse_nomip", kClip, {{skin}}, kMatrix, below, 2, 2, skin},
        {"fish", kClip, {{skin}}, kMatrix, above, 2, 2, kNothing},
        {"obj_shadow", kClip, {{skin}}, kMatrix, below, 2, 2, skin},
        {"win_mesh_shader", kClip, {{skin}}, {{0.5f, 0.5f, 1, 1}}, {}, 2, 2, skin},
        {"win_mesh_shader", kClip, {{skin}}, {{0.5f, 0.5f, 1, 1}}, {}, 0, 2, kNothing},

        {"aqua_solid_color", kClip, {}, kMatrix, {{1, 0, 0, 0.5f}}, 2, 2, {1, 0, 0, 0.5f}},
        {"aqua_diffuse", kClip, {{skin}}, kMatrix, below, 2, 2, skin},
        {"aqua_diffuse_caustic", kClip, textures, lit, water, 2, 2, {0.72f, 0.52f, 0.28f, 0.8f}},
        {"aqua_dl", kClip, {{skin}}, lit, water, 2, 2, {0.36f, 0.24f, 0.12f, 0.8f}, normalUp},
        {"aqua_dl_caustic", kClip, textures, lit, water, 2, 2, {0.432f, 0.312f, 0.168f, 0.8f}, normalUp},
        {"aqua_pl", kClip, {{skin}}, lit, water, 2, 2, {0.18f, 0.12f, 0.06f, 0.8f}, normalUp},
        {"aqua_pl_caustic", kClip, textures, lit, water, 2, 2, {0.216f, 0.156f, 0.084f, 0.8f}, normalUp},
        // Grey is 0.25 x height + 0.1, and the second row lies 0.4 high.
        {"aqua_depth", kClip, {{skin}}, kMatrix + kMatrix + Registers{{}, {}, {0, 0.25f, 0.1f, 1}}, water, 2,
         1, {0.2f, 0.2f, 0.2f, 1}},
        {"aqua_obj", kClip, textures, kMatrix + Registers{{}},
         {{}, {}, {}, {}, {}, {}, {4, 3, 0.8f, 0.01f}, {0.3f, 0.1f, 0, 0}}, 2, 2, {0.28f, 0.3f, 0.24f, 0.8f},
         normalUp},
        {"aqua_back", kClip, textures, kMatrix + Registers{{1, 0, 0, 0}}, {{1, 0.5f, 0, 0}}, 2, 1,
         {0.68f, 0.52f, 0.36f, 1}},
        {"aqua_ground_pl", kClip, {{skin}, {light}, {{1, 1, 0.5f, 1}}},
         kMatrix + Registers{{}, {0, 0, 2, 3}}, {{0.5f, 0.5f, 0.5f, 1}}, 2, 2, {0.4f, 0.35f, 0.15f, 0.8f}},
    });
    // clang-format on
}

TEST(ShaderLibrary, BlocksDecodeToTheirShades) {
    // Four shades a third apart; 5 and 6 bits keep what they can of the two ends.
    Bitmap picture(4, 4);
    const uint32_t shades[] = {0xFF0A141E, 0xFF5A5035, 0xFFAA8C4D, 0xFFFAC864};
    // The ends lose their low bits, and the two shades between are thirds of what is left: red
    // goes from 8 to 248 in steps of 80, and green from 16 to 196 in steps of 60.
    const Reals decoded[] = {{8, 16, 24, 255}, {88, 76, 48, 255}, {168, 136, 72, 255}, {248, 196, 96, 255}};
    // Each row starts one shade later than the one above, so every row and every column holds all
    // four. Codes read in a wrong order along either axis would show.
    for (int i = 0; i < 16; i++) picture.SetPixel(i % 4, i / 4, shades[(i + i / 4) % 4]);
    const Bytes file = EncodeBlockTexture(picture);
    const BlockTexture blocks = ReadBlockTexture(file);

    for (std::string_view program : {"sprite_copy_sdxt1", "sprite_copy_sdxt1_test"}) {
        Canvas canvas(4, 4);
        for (int stage = 0; stage < 2; stage++) {
            const GpuTexture texture = canvas.gpu.CreateTexture(1, 1, false, false);
            // One block needs one texel in each texture: the codes at stage 0 and the end colours
            // at stage 1.
            canvas.gpu.UploadBytes(texture, 0, stage ? blocks.endColours : blocks.codes);
            canvas.gpu.SetTexture(stage, texture);
        }
        canvas.Use(program, {}, {});
        // Use gets empty lists and uploads no constants, so the size in blocks, one by one, is set
        // here before drawing.
        canvas.gpu.SetFragmentConstants(0, BlockTextureConstants(1, 1));
        canvas.DrawQuad(kClip);
        for (int i = 0; i < 16; i++) {
            Reals expected = decoded[(i + i / 4) % 4];
            for (float& channel : expected) channel /= 255;
            ExpectNear(canvas.At(i % 4, i / 4), expected, program);
        }
    }
}

// A white picture with a soft edge, whose clear texels are black as painting programs leave them, enlarged on
// blue ground. Both kinds of blending must show the same, without a dark or a light rim.
TEST(ShaderLibrary, SoftEdgesHaveNoRims) {
    // The ground has no red, so the red of a pixel is the cover of the white picture alone.
    const Reals ground = {0, 0.4f, 0.8f, 1};
    Bitmap picture(4, 1);
    picture.SetPixel(0, 0, 0xFFFFFFFF);
    picture.SetPixel(1, 0, 0x80FFFFFF);
    picture.SetPixel(2, 0, 0x00000000);
    picture.SetPixel(3, 0, 0x00000000);

    std::vector<Reals> seen[2];
    const std::string_view techs[] = {"font", "m3tile"};
    for (int i = 0; i < 2; i++) {
        Canvas canvas(32, 1);
        // Blending needs something to blend with, so the canvas gets the ground colour instead of
        // the clear black left by its constructor.
        canvas.Clear(ground);
        GTech tech;
        tech.Set(techs[i]);
        canvas.gpu.SetBlendFactors(tech.sSrcBlendFactor, tech.sDstBlendFactor);
        const GpuTexture texture = canvas.gpu.CreateTexture(4, 1, false, false);
        // Stops the test on failure, as the comparison below reads 32 columns of both runs and
        // would find none.
        ASSERT_TRUE(canvas.gpu.UploadPicture(texture, 0, picture));
        canvas.gpu.SetTexture(0, texture);
        canvas.Use("sprite_copy", {}, {});
        canvas.DrawQuad(kClip);
        // Four texels over 32 columns give each one eight, so the filtered steps between white,
        // half clear and clear can be seen column by column.
        for (int x = 0; x < 32; x++) seen[i].push_back(canvas.At(x, 0));
    }
    for (int x = 0; x < 32; x++) {
        for (int channel = 0; channel < 3; channel++) {
            EXPECT_NEAR(seen[0][x][channel], seen[1][x][channel], 1.6 / 255) << "column " << x;
            EXPECT_GE(seen[0][x][channel], ground[channel] - 1.6 / 255) << "dark rim in column " << x;
        }
        // Red tells how much of the white covers the ground; green and blue must follow it.
        const float cover = seen[0][x][0];
        // Green runs from the ground's 0.4 to 1: half covered it must be 0.7. The tolerance is
        // wider because both red and green are rounded.
        EXPECT_NEAR(seen[0][x][1], 0.4f + 0.6f * cover, 2.6 / 255) << "column " << x;
    }
    // The ends prove that the picture was drawn at all: full white on the left and bare ground on
    // the right.
    EXPECT_NEAR(seen[0][0][0], 1, 1.6 / 255);
    EXPECT_NEAR(seen[0][31][0], 0, 1.6 / 255);
}
