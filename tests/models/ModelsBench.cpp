// What a full tank costs without the GPU. BENCH=1 runs this; it prints "name: value".
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "models/RCMeshLibrary.h"
#include "models/SwimmingFish.h"
#include "platform/TestPlatform.h"

TEST(Bench, TwentyFish) {
    if (!std::getenv("BENCH")) GTEST_SKIP();
    TestPlatform machine;
    machine.transport.folder = std::filesystem::path(SOURCE_DIR) / "data";
    ASSERT_TRUE(std::filesystem::exists(machine.transport.folder / "fishes"));
    GeoS geo(machine, nullptr);
    geo.Models = std::make_unique<RCMeshLibrary>(geo);
    GpuRecorder& gpu = machine.stage.gpu;
    geo.onContext3DCreate(gpu);
    geo.CausticTex = geo.NewTexture("caustic", std::make_shared<Bitmap>(4, 4));

    Core scene;
    std::vector<std::shared_ptr<SwimmingFish>> fishes;
    const char* const kinds[] = {"clownfish", "bluetang", "angelfish", "pufferfish", "moray", "shark"};
    for (int i = 0; i < 20; ++i) {
        fishes.push_back(std::make_shared<SwimmingFish>(geo, kinds[i % std::size(kinds)], 20, i));
        scene.Link(fishes.back());
    }
    for (int i = 0; i < 20; ++i) machine.workers.Deliver(), geo.ProcessFrame();

    std::vector<double> times;
    for (int i = 0; i < 500; ++i) {
        gpu.Reset();
        const auto start = std::chrono::steady_clock::now();
        geo.Models->ProcessAnimations();
        for (const auto& fish : fishes) fish->Swim(0.016, {1, 0, 0.1 * (i % 10)});
        scene.Render();
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        times.push_back(time.count());
    }
    std::nth_element(times.begin(), times.begin() + 250, times.end());
    EXPECT_EQ(gpu.draws.size(), 20u);
    std::printf("20 fish posed and submitted: %.4f ms\n", times[250]);
}
