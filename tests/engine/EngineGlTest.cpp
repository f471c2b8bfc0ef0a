// The engine on a real GPU context: what it draws, looked at through the pixels, and in build/pictures/.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/DevViews.h"
#include "engine/GeoS.h"
#include "platform/GlStage.h"
#include "platform/TestPlatform.h"

namespace {

// A disc with a soft edge on a transparent ground.
Bitmap Disc(int side, uint32_t rgb) {
    Bitmap disc(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // How far the pixel's centre lies inside a circle that stays 2 pixels away from the
            // border. Over 3 pixels this becomes the alpha: with a side of 64 the radius is 30,
            // and the disc is solid up to 27 from the centre.
            const double inside = side / 2.0 - 2 - std::hypot(x + 0.5 - side / 2.0, y + 0.5 - side / 2.0);
            const uint32_t alpha = uint32_t(std::clamp(inside / 3, 0.0, 1.0) * 255);
            // Pixels without alpha are left as the new bitmap has them, so the colour doesn't
            // reach beyond the disc.
            if (alpha) disc.SetPixel(x, y, alpha << 24 | rgb);
        }
    return disc;
}

// Everything that a window would draw with.
class DemoWindow : public Core {
public:
    // Textures, shaders and techs are only asked for here, and the context may come later.
    explicit DemoWindow(GeoS& geo) : geo(geo) {
        disc = geo.LoadTexture("disc.png", true);
        odd = geo.LoadTexture("odd.png", false, false, kPower2Pad);
        sprite = geo.NewShader("sprite_copy");
        font = geo.NewTech("font");
        tile = geo.NewTech("m3tile");
    }
    void Render(bool) override {
        geo.SetTech(font);
        geo.SetGradientFill(0xFF2070C0, 0xFF04204A);
        geo.DisplayRectX(0, 0, geo.lWidth, geo.lHeight);
        geo.SetColorFill(0xFFFFFFFF);
        geo.DisplayRoundRect(40, 40, 240, 120, 30);
        geo.SetGradientFill(0xFFFFD040, 0xFFE06010);
        geo.DisplayRoundRect(320, 40, 240, 120, 20, 50);
        geo.SetGradientFill4(0xFFFF4040, 0xFFFFFFFF, 0xFF40FF40, 0xFF4040FF, 0, 0.2, 0.8, 1);
        geo.DisplayRoundRect(600, 40, 160, 120, 60);
        geo.SetColorFill(0x80000000);
        // Half-transparent black over the gradient. It varies only from top to bottom, so the
        // discs on it have the same background in the same row.
        geo.DisplayRoundRect(20, 200, 760, 180, 24);
        geo.SetColorFill(0xFF40E0FF);
        geo.DisplayArc(600, 220, 140, 140, 24, 0.7);
        // The same disc with both techs, 160 pixels apart, so that a test can compare the two
        // pixel by pixel.
        for (GTech* tech : {font, tile}) {
            geo.SetTech(tech);
            geo.SetTextures(disc->HWTexture);
            geo.DisplayRect(tech == font ? 60 : 220, 220, 128, 128, sprite, true);
        }
        // The loop has left the other tech set.
        geo.SetTech(font);
        geo.SetTextures(odd->HWTexture);
        // The picture takes up only a part of its padded texture. A width of 100 in a texture of
        // 128, for example, ends at 100 / 128 = 0.78125.
        geo.DisplayRect(
            400, 220, 100, 60, sprite, true,
            {0, 0, double(odd->lSrcBitmapWidth) / odd->lWidth, double(odd->lSrcBitmapHeight) / odd->lHeight});
    }

    GeoS& geo;
    std::shared_ptr<GTexture> disc, odd;
    GShader* sprite;
    GTech *font, *tile;
};

class EngineGlTest : public testing::Test {
protected:
    static constexpr int kWidth = 800, kHeight = 400;

    EngineGlTest() {
        // The machine's stage only tells the size. Drawing goes to the context of gl, which must
        // be just as large.
        machine.stage.width = kWidth;
        machine.stage.height = kHeight;
        machine.transport.files["disc.png"] = Disc(64, 0xFFFFFF).EncodePng();
        machine.transport.files["odd.png"] = Bitmap(100, 60, 0xFF20C040).EncodePng();
    }
    // Frames until the pictures have arrived and the progress screen is over.
    void Settle(GeoS& geo, Core* ui) {
        // Files arrive before each frame, as in a running game. Twelve rounds are enough for
        // loading, uploading and leaving the restore mode.
        for (int i = 0; i < 12; ++i) {
            machine.workers.Deliver();
            geo.ProcessFrame();
            geo.Render(nullptr, ui);
        }
        // A failure here leaves only this helper; the test that called it goes on.
        ASSERT_FALSE(geo.bTextureRestoreMode);
    }

    TestPlatform machine;
    GlStage gl{kWidth, kHeight};
};

}  // namespace

TEST_F(EngineGlTest, DrawsShapesAndPicturesAndTheSameAfterALostContext) {
    GeoS geo(machine, nullptr);
    DemoWindow window(geo);  // made before there is a context, like the loading screen
    geo.onContext3DCreate(*gl.gpu);
    Settle(geo, &window);
    const Bitmap before = gl.gpu->ReadBackBuffer();
    gl.Save("engine_shapes");

    const auto expectColor = [&](int x, int y, uint32_t color) {
        // Compares the channels one by one, with room for rounding on different GPUs.
        for (int shift : {0, 8, 16})
            EXPECT_NEAR(before.GetPixel(x, y) >> shift & 0xFF, color >> shift & 0xFF, 3) << x << " " << y;
    };
    expectColor(160, 100, 0xFFFFFF);  // rounded rectangle
    // Row 42 is about 0.106 of the way down: red falls from 32 by 28 * 0.106 to 29, which is 0x1D.
    expectColor(42, 42, 0x1D67B3);    // outside its corner: the gradient behind it
    // Row 100 is half way down the shape, and 0.5 is also the middle between the stops 0.2 and
    // 0.8. White and 0x40FF40 meet at 0xA0FFA0.
    expectColor(680, 100, 0xA0FFA0);  // half way between the second and the third of four colours
    expectColor(734, 290, 0x40E0FF);  // the arc, at 3 o'clock and not at 11
    // This point is as far from the arc's centre at 670, 290 as the one before, 64 pixels, but
    // lies in the part that 0.7 of a turn leaves open. What shows is the gradient at half its
    // brightness.
    expectColor(630, 240, 0x07213F);
    expectColor(124, 284, 0xFFFFFF);
    expectColor(450, 250, 0x20C040);  // the padding of the odd picture doesn't show
    // Close to the lower right corner, where padding would show first if the texture coordinates
    // went too far.
    expectColor(498, 278, 0x20C040);
    // Soft edges look the same with both kinds of blending.
    for (int x = 60; x < 188; ++x)
        EXPECT_NEAR(before.GetPixel(x, 284) & 0xFF, before.GetPixel(x + 160, 284) & 0xFF, 2) << x;

    // The loss has to be pumped through as an event before the engine gets a new context.
    gl.stage.LoseGpu();
    gl.stage.PumpEvents(gl);
    geo.onContext3DCreate(*gl.gpu);
    // The pictures went with the old context, so the engine is in its restore mode until they are
    // back.
    EXPECT_TRUE(geo.bTextureRestoreMode);
    Settle(geo, &window);
    const Bitmap after = gl.gpu->ReadBackBuffer();
    // The window was not told of the loss. Its pointers and textures must still work, down to the
    // last byte of the picture.
    EXPECT_TRUE(std::ranges::equal(before.Bytes(), after.Bytes()));
}

TEST_F(EngineGlTest, ShowsAllTexturesBesideEachOther) {
    class View : public Core {
    public:
        explicit View(GeoS& geo) : geo(geo) {}
        void Render(bool) override { geo.DisplayTexturesAsAtlas(); }
        GeoS& geo;
    };
    GeoS geo(machine, nullptr);
    View view(geo);
    geo.onContext3DCreate(*gl.gpu);
    const auto add = [&](const char* name, int width, uint32_t color) {
        return geo.NewTexture(name, std::make_shared<Bitmap>(width, 128, color));
    };
    // The list holds on to the textures until the end of the test.
    const auto textures = {add("red", 256, 0xFFFF0000), add("green", 128, 0xFF00FF00),
                           add("blue", 512, 0xFF0000FF), geo.NewRenderTexture("not drawn into", 2048, 2048)};
    EXPECT_EQ(geo.TexturesList.size(), textures.size());
    geo.Render(nullptr, &view);
    // The textures are shown at an eighth of their size: blue takes 512 / 8 = 64 pixels, red 32
    // and green 16, in a row 16 high. The steps of 16 hit blue four times, red twice and green
    // once. The render texture would come first by its size, but with nothing drawn into it, it is
    // left out.
    const uint32_t expected[] = {0xFF0000FF, 0xFF0000FF, 0xFF0000FF, 0xFF0000FF,
                                 0xFFFF0000, 0xFFFF0000, 0xFF00FF00, 0xFF000000};  // largest first
    for (int i = 0; i < 8; ++i) EXPECT_EQ(gl.Pixel(8 + 16 * i, 8), expected[i]) << i;
}

TEST_F(EngineGlTest, DevelopersSeeWhatCompressionDoes) {
    class View : public Core {
    public:
        explicit View(GeoS& geo) : views(geo) {}
        void Render(bool) override { show(views); }
        DevViews views;
        // Called in each render, so it must be set before the first frame: an empty function
        // throws.
        std::function<void(DevViews&)> show;
    };
    Bitmap halves(64, 64, 0xFF3060C0);
    // Fills the upper 32 rows; the lower half keeps the blue. Flat colours survive compression,
    // which allows exact comparisons below.
    for (int i = 0; i < 64 * 32; ++i) halves.SetPixel(i % 64, i / 64, 0xFFF0C868);
    machine.transport.files["halves.png"] = halves.EncodePng();
    machine.transport.files["interface/font_sdf.png"] = Disc(64, 0xFFFFFF).EncodePng();
    GeoS geo(machine, nullptr);
    View view(geo);
    geo.onContext3DCreate(*gl.gpu);
    geo.onMouseMove(200, 100);

    view.show = [](DevViews& views) { views.DisplayTestIcon("halves.png"); };
    Settle(geo, &view);
    gl.Save("dev_compressed");
    // One point in the upper half, one in the lower half and one beside the picture.
    EXPECT_EQ(gl.Pixel(100, 50), 0xFFF0C868);
    EXPECT_EQ(gl.Pixel(100, 150), 0xFF3060C0);
    EXPECT_EQ(gl.Pixel(250, 150), 0xFF000000);
    view.views.SaveTestImage();
    EXPECT_TRUE(machine.storage.Exists("test_image.sdxt"));

    view.show = [](DevViews& views) { views.DisplayTestIcon3(); };
    Settle(geo, &view);
    EXPECT_EQ(gl.Pixel(100, 95), 0xFF0000FF);
    EXPECT_EQ(gl.Pixel(100, 2), 0xFF000000);
    EXPECT_EQ(gl.Pixel(100, 105), 0xFF000000);

    view.show = [](DevViews& views) { views.DisplaySdf(); };
    Settle(geo, &view);
    EXPECT_EQ(gl.Pixel(200, 200), 0xFFFFFFFF);
    EXPECT_EQ(gl.Pixel(4, 4), 0xFF000000);
}

TEST_F(EngineGlTest, ACoverShowsTheSceneAsItWas) {
    class Scene : public Core {
    public:
        explicit Scene(GeoS& geo) : geo(geo) {}
        void Render(bool) override {
            ++renders;
            geo.SetTech(geo.NewTech("copy"));
            geo.SetColorFill(color);
            // Covers only the left half, so that there is a hard edge at x = 400 on which the blur
            // can be seen.
            geo.DisplayRectX(0, 0, geo.lWidth / 2, geo.lHeight);
        }
        GeoS& geo;
        uint32_t color = 0xFFFF0000;
        int renders = 0;
    };
    GeoS geo(machine, nullptr);
    Scene scene(geo);
    geo.onContext3DCreate(*gl.gpu);
    // From now on the engine shows a blurred still of the scene in place of the scene itself.
    geo.SetCover(true, true, true);
    geo.Render(&scene, nullptr);  // draws it, and once more into the still
    EXPECT_EQ(scene.renders, 2);
    scene.color = 0xFF00FF00;
    geo.Render(&scene, nullptr);
    // The scene is green by now, but it isn't asked to draw again, and the still keeps its red.
    EXPECT_EQ(scene.renders, 2);
    EXPECT_EQ(gl.Pixel(100, 200), 0xFFFF0000);
    EXPECT_EQ(gl.Pixel(700, 200) & 0xFFFFFF, 0u);
    // Red along the edge would be 0 or 255 without the blur.
    const uint32_t edge = gl.Pixel(kWidth / 2, 200) >> 16 & 0xFF;
    EXPECT_GT(edge, 60u);  // blurred
    EXPECT_LT(edge, 200u);

    // The still is lost with its context, and taken anew.
    geo.SetCover(false);
    // Switching the cover off and on asks for a new still, which has to wait for the new context.
    geo.SetCover(true);
    scene.color = 0xFFFF0000;
    gl.stage.LoseGpu();
    gl.stage.PumpEvents(gl);
    geo.onContext3DCreate(*gl.gpu);
    // Several frames, because the engine first has to get out of its restore mode.
    for (int i = 0; i < 5; ++i) geo.Render(&scene, nullptr);
    EXPECT_FALSE(geo.bTextureRestoreMode);
    // Two more than before: five frames with the cover have again cost one drawing and one still.
    EXPECT_EQ(scene.renders, 4);
    EXPECT_EQ(gl.Pixel(100, 200), 0xFFFF0000);
    EXPECT_NEAR(gl.Pixel(kWidth / 2, 200) >> 16 & 0xFF, edge, 2);

    scene.color = 0xFF00FF00;
    geo.SetCover(false);
    // Without the cover the scene is drawn live again, in its present colour.
    geo.Render(&scene, nullptr);
    EXPECT_EQ(gl.Pixel(100, 200), 0xFF00FF00);
}

// The engine makes the shadow map by drawing the scene a second time, from above, as soon as
// ShadowMapTexture is set. The test first draws without it, then checks that the extra pass leaves
// the normal picture and the camera alone, and at last puts the map itself on the screen.
TEST_F(EngineGlTest, AShadowMapShowsTheSceneFromAbove) {
    // A mat over the ground, 20 high; the front of its triangles looks down.
    class Mat : public Core {
    public:
        explicit Mat(GeoS& geo) : geo(geo) {}
        void Render(bool) override {
            const float corners[] = {46, 20, 22, 66, 20, 22, 66, 20, 42, 46, 20, 42};
            // The scene learns from the render mode which pass it is in. For the map it draws with
            // another tech and in black, which stands out from the white ground.
            const bool bMap = geo.lRenderMode == RENDER_MODE_DEPTH_MAP_Y;
            const float black[] = {0, 0, 0, 1}, white[] = {1, 1, 1, 1};
            const GpuVertexBuffer buffer = geo.context3D->CreateVertexBuffer(4, 3);
            geo.context3D->UploadVertices(buffer, 0, corners);
            geo.SetTech(geo.NewTech(bMap ? "aqua_depth" : "copy"));
            geo.SetShader(geo.NewShader("aqua_solid_color"));
            // The engine has put the matrix of the current pass here, so the same corners serve
            // the camera and the view from above.
            geo.SetVertexMatrix(0, geo.VPMatrix);
            geo.SetStreams(buffer, {{0, 3}});
            geo.context3D->SetFragmentConstants(0, bMap ? black : white);
            geo.context3D->DrawTriangles(geo.RectIndexBuffer, 0, 2);
        }
        GeoS& geo;
    };
    class View : public Core {
    public:
        explicit View(GeoS& geo) : geo(geo) {}
        void Render(bool) override {
            geo.SetTech(geo.NewTech("copy"));
            geo.SetTextures(geo.ShadowMapTexture->HWTexture);
            geo.DisplayRect(0, 0, geo.lWidth, geo.lHeight, geo.NewShader("sprite_copy"), true);
        }
        GeoS& geo;
    };
    GeoS geo(machine, nullptr);
    Mat mat(geo);
    View view(geo);
    geo.onContext3DCreate(*gl.gpu);
    geo.Render(&mat, nullptr);
    const Bitmap without = gl.gpu->ReadBackBuffer();
    // Kept to see that the matrix of the map's pass doesn't stay behind.
    const CMatrix camera = geo.VPMatrix;

    geo.ShadowMapTexture =
        geo.NewRenderTexture("shadow_map", geo.lScreenShotTextureWidth, geo.lScreenShotTextureHeight);
    // The second frame would show any state that the first one's extra pass had left behind.
    for (int i = 0; i < 2; ++i) {
        geo.Render(&mat, nullptr);
        EXPECT_TRUE(std::ranges::equal(without.Bytes(), gl.gpu->ReadBackBuffer().Bytes()));
    }
    EXPECT_EQ(geo.VPMatrix, camera);

    geo.Render(nullptr, &view);
    gl.Save("engine_shadow_map");
    // The middle of the mat: (56 + 112) / 224 * 800 = 600 across and (64 - 32) / 128 * 400 = 100
    // down.
    EXPECT_EQ(gl.Pixel(600, 100), 0xFF000000);  // x 56 of +-112, z 32 of +-64
    EXPECT_EQ(gl.Pixel(540, 100), 0xFFFFFFFF);
    // The same place mirrored in z, which would be black if the map were upside down.
    EXPECT_EQ(gl.Pixel(600, 300), 0xFFFFFFFF);
    // The mat begins at (46 + 112) / 224 * 800 = 564. A value between black and white shows that
    // its border is soft.
    const uint32_t edge = gl.Pixel(564, 100) & 0xFF;  // 46 across
    EXPECT_GT(edge, 60u);
    EXPECT_LT(edge, 200u);
}
