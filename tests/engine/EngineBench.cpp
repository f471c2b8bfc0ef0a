// What the engine's own work costs, without the GPU. BENCH=1 runs these; each prints "name: value".
#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>

#include "engine/GeoS.h"
#include "platform/TestPlatform.h"

namespace {

struct Engine {
    Engine() { geo.onContext3DCreate(machine.stage.gpu); }
    // Milliseconds of the median frame.
    double Frame(Core* ui) {
        std::vector<double> times;
        for (int i = 0; i < 300; ++i) {
            machine.stage.gpu.Reset();
            const auto start = std::chrono::steady_clock::now();
            geo.ProcessFrame();
            geo.Render(nullptr, ui);
            Core::EmptyBin();
            const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
            times.push_back(time.count());
        }
        std::nth_element(times.begin(), times.begin() + 150, times.end());
        return times[150];
    }

    TestPlatform machine;
    GeoS geo{machine, nullptr};
};

}  // namespace

TEST(Bench, EmptyFrame) {
    if (!std::getenv("BENCH")) GTEST_SKIP();
    Engine engine;
    Core root;
    std::printf("empty frame: %.4f ms\n", engine.Frame(&root));
}

TEST(Bench, QuadsWithChangingPictures) {
    if (!std::getenv("BENCH")) GTEST_SKIP();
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
                geo.SetTextures(pictures[i % 7]->HWTexture);
                geo.DisplayRect(i % 100, i / 100, 10, 10, sprite, true);
            }
        }
        GeoS& geo;
        GShader* sprite;
        GTech* tech;
        GTexture* pictures[7];
    } quads(engine.geo);
    std::printf("frame of 2000 quads: %.3f ms\n", engine.Frame(&quads));
    EXPECT_EQ(engine.machine.stage.gpu.draws.size(), 2000u);
}

// On this thread alone: reading, decoding, mip levels, upload.
TEST(Bench, Textures) {
    if (!std::getenv("BENCH")) GTEST_SKIP();
    Engine engine;
    constexpr int kSide = 512, kCount = 40;
    Bitmap picture(kSide, kSide);
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x)
            picture.SetPixel(x, y, 0xFF000000u | x / 2 << 16 | y / 2 << 8 | (x * y >> 11));
    const Bytes png = picture.EncodePng();
    for (int i = 0; i < kCount; ++i) engine.machine.transport.files[std::to_string(i) + ".png"] = png;

    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < kCount; ++i) engine.geo.LoadTexture(std::to_string(i) + ".png", true);
    while (engine.geo.lHWTexturesNum < kCount) engine.machine.workers.Deliver();
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    std::printf("textures of 512 x 512 a second: %.0f\n", kCount / time.count());
}
