// What the engine's own work costs, without the GPU.
#include <gtest/gtest.h>

#include "engine/GeoS.h"
#include "platform/Bench.h"
#include "platform/TestPlatform.h"

namespace {

struct Engine {
    Engine() { geo.onContext3DCreate(machine.stage.gpu); }
    double Frame(Core* ui) {  // milliseconds
        // The median of 300 runs keeps single slow frames out of the result.
        return MedianMilliseconds(300, [&] {
            // The recorded draws are cleared before each frame, so after the measurement they are
            // those of the last frame alone.
            machine.stage.gpu.Reset();
            geo.ProcessFrame();
            geo.Render(nullptr, ui);
            // Freeing released nodes belongs to the cost of a frame.
            Core::EmptyBin();
        });
    }

    TestPlatform machine;
    // Built on the machine, and therefore declared after it.
    GeoS geo{machine, nullptr};
};

}  // namespace

TEST(Bench, EmptyFrame) {
    if (!IsMeasuring()) GTEST_SKIP();
    Engine engine;
    Core root;
    // This is the base from which the cost of drawing in the next measurement can be judged.
    Report("empty frame, without the GPU", engine.Frame(&root), "ms");
}

TEST(Bench, QuadsWithChangingPictures) {
    if (!IsMeasuring()) GTEST_SKIP();
    Engine engine;
    class Quads : public Core {
    public:
        explicit Quads(GeoS& geo)
            : geo(geo), sprite(geo.NewShader("sprite_copy")), tech(geo.NewTech("font")) {
            for (int i = 0; i < 7; ++i)
                pictures[i] = geo.NewTexture(std::to_string(i), std::make_shared<Bitmap>(4, 4));
        }
        void Render(bool) override {
            for (int i = 0; i < 2000; ++i) {
                geo.SetTech(tech);
                // Neighbours always differ in their picture, so no two quads can share a draw
                // call. This is what makes 2000 draws out of 2000 quads.
                geo.SetTextures(pictures[i % 7]->HWTexture);
                geo.DisplayRect(i % 100, i / 100, 10, 10, sprite, true);
            }
        }
        GeoS& geo;
        GShader* sprite;
        GTech* tech;
        std::shared_ptr<GTexture> pictures[7];
    } quads(engine.geo);
    Report("frame of 2000 quads with changing pictures, without the GPU", engine.Frame(&quads), "ms",
           "below 1");
    EXPECT_EQ(engine.machine.stage.gpu.draws.size(), 2000u);
}

// On this thread alone: reading, decoding, mip levels, upload.
TEST(Bench, Textures) {
    if (!IsMeasuring()) GTEST_SKIP();
    Engine engine;
    constexpr int kSide = 512, kCount = 40;
    Bitmap picture(kSide, kSide);
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x)
            picture.SetPixel(x, y, 0xFF000000u | x / 2 << 16 | y / 2 << 8 | (x * y >> 11));
    const Bytes png = picture.EncodePng();
    // Different names make the engine load each file for itself, although the bytes are the same.
    for (int i = 0; i < kCount; ++i) engine.machine.transport.files[std::to_string(i) + ".png"] = png;

    // The clock starts after the picture has been drawn and encoded, which is not part of the
    // result.
    const Stopwatch time;
    std::vector<std::shared_ptr<GTexture>> textures;
    for (int i = 0; i < kCount; ++i)
        textures.push_back(engine.geo.LoadTexture(std::to_string(i) + ".png", true));
    while (engine.geo.lHWTexturesNum < kCount) engine.machine.workers.Deliver();
    Report("textures of 512 x 512, on one thread", kCount / time.Seconds(), "a second");
}
