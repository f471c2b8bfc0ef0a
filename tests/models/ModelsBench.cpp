// What a full tank costs without the GPU.
#include <gtest/gtest.h>

#include <filesystem>

#include "SourceDir.h"
#include "models/RCMeshLibrary.h"
#include "models/SwimmingFish.h"
#include "platform/Bench.h"
#include "platform/TestPlatform.h"

TEST(Bench, TwentyFish) {
    if (!IsMeasuring()) GTEST_SKIP();
    TestPlatform machine;
    machine.transport.folder = SourceDir() / "data";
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

    int turn = 0;
    const double frame = MedianMilliseconds(500, [&] {
        gpu.Reset();
        geo.Models->ProcessAnimations();
        for (const auto& fish : fishes) fish->Swim(0.016, {1, 0, 0.1 * (turn % 10)});
        scene.Render();
        ++turn;
    });
    EXPECT_EQ(gpu.draws.size(), 20u);
    Report("20 fish posed and handed to the GPU", frame, "ms", "below 0.3");
}
