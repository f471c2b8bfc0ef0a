/*
 * Checks the recording GPU of TestPlatform, which notes draws instead of showing them. A frame
 * hands it to the listener, then a texture is filled, bound and drawn, and the record is compared.
 * At the end the GPU is lost, which must forget its textures.
 */
#include <gtest/gtest.h>

#include "platform/Bitmap.h"
#include "platform/TestPlatform.h"

// What other tests rely on when they count draws and watch for leaks.
TEST(GpuRecorder, KeepsTheStateOfEachDrawAndWhatExists) {
    struct Listener : StageListener {
        Gpu* gpu = nullptr;
        void OnGpuContext(Gpu& context) override { gpu = &context; }
    } listener;
    TestPlatform machine;
    machine.stage.RequestGpu();
    machine.Frame(listener);
    ASSERT_TRUE(listener.gpu);

    const GpuTexture texture = listener.gpu->CreateTexture(8, 4, false, true);
    // Level 1 of an 8 by 4 texture is 4 by 2, so the same picture fits there and not at level 0.
    EXPECT_TRUE(listener.gpu->UploadPicture(texture, 1, Bitmap(4, 2)));
    EXPECT_FALSE(listener.gpu->UploadPicture(texture, 0, Bitmap(4, 2)));
    listener.gpu->SetTexture(1, texture);
    listener.gpu->SetBlendFactors("one", "oneMinusSourceAlpha");
    listener.gpu->DrawTriangles({}, 6, 2);
    ASSERT_EQ(machine.stage.gpu.draws.size(), 1u);
    EXPECT_EQ(machine.stage.gpu.draws[0].textures[1], texture);
    EXPECT_EQ(machine.stage.gpu.draws[0].destinationFactor, "oneMinusSourceAlpha");

    machine.stage.LoseGpu();
    EXPECT_EQ(machine.stage.gpu.textures, 0);
    EXPECT_FALSE(listener.gpu->UploadPicture(texture, 0, Bitmap(8, 4)));
    // A handle is not given out again after a loss, so old ones stay invalid.
    EXPECT_NE(listener.gpu->CreateTexture(8, 4, false, false), texture);
}
