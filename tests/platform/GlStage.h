// A stage with a real OpenGL ES 3 context and no window, for tests that look at pixels.
//
//     GlStage gl(64, 64);
//     gl.gpu->Clear(...); ... gl.gpu->Present();
//     EXPECT_EQ(gl.Pixel(10, 20), 0xFFFF0000u);
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>

#include "SourceDir.h"
#include "platform/Bitmap.h"
#include "platform/Gpu.h"
#include "platform/StageSdl.h"

class GlStage : public StageListener {
public:
    GlStage(int width, int height) : stage(width, height) {
        stage.RequestGpu();
        stage.PumpEvents(*this);
        gpu->ConfigureBackBuffer(width, height);
        gpu->SetRenderToBackBuffer();
    }
    void OnGpuContext(Gpu& context) override { gpu = &context; }

    uint32_t Pixel(int x, int y) { return gpu->ReadBackBuffer().GetPixel(x, y); }  // 0xAARRGGBB
    void Save(const std::string& name) {                                           // for people to look at
        EXPECT_TRUE(stage.SavePicture((SourceDir() / "build/pictures" / (name + ".png")).string()));
    }

    const int noWindow = setenv("SDL_VIDEODRIVER", "offscreen", 1);  // before the stage opens
    StageSdl stage;
    Gpu* gpu = nullptr;
};
