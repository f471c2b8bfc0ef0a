// A model with a body: how it is drawn, and where a ray meets it.
#include "aquarium/AquaObject.h"

#include <gtest/gtest.h>

#include "engine/GeoS.h"
#include "models/GRCMesh.h"
#include "models/ModelFile.h"
#include "models/RCMeshLibrary.h"
#include "platform/TestPlatform.h"

namespace {

// A triangle across the z axis at this height
PartFile Part(const std::string& name, double z = 0) {
    // The z axis passes inside the triangle, so a ray along it hits, while one at x = 5 misses.
    return {{{"name", name}, {"material0_diffuse", "skin.png"}},
            {{-1, -1, z}, {1, -1, z}, {0, 1, z}},
            {{0, 1, 2}},
            {}};
}

struct AquaObjects : testing::Test {
    AquaObjects() {
        geo.Models = std::make_unique<RCMeshLibrary>(geo);
        geo.onContext3DCreate(gpu);
        // The modes with caustics need a light texture that is really on the GPU, as the test
        // compares its handle with the one drawn with.
        geo.CausticTex = geo.NewTexture("caustic", std::make_shared<Bitmap>(4, 4));
    }
    std::shared_ptr<AquaObject> Add(const std::vector<PartFile>& parts) {
        auto object = std::make_shared<AquaObject>(geo);
        object->SetGeometryFromByteData(std::make_shared<Bytes>(ModelFile(parts)));
        // Loading is finished here at once, since the loop below needs the parts. Their pictures
        // are then replaced by small bitmaps, so no file is read for them.
        geo.Models->ProcessRCMeshOnLoadList();
        for (const auto& part : geo.Models->GetRCMesh(object->lRCMesh)->Subobjects)
            if (part->Texture) part->Texture->Make(std::make_shared<Bitmap>(4, 4));
        scene.Link(object);
        return object;
    }

    TestPlatform machine;
    GpuRecorder& gpu = machine.stage.gpu;
    GeoS geo{machine, nullptr};
    Core scene;
};

}  // namespace

TEST_F(AquaObjects, EachModeDrawsWithItsOwnProgramAndLight) {
    const auto object = Add({Part("collision"), Part("body"), Part("shadow"), Part("navi")});
    object->SetPos(1, 2, 3);
    // In the order of the mode numbers, as the loop uses the mode as index.
    const char* const programs[] = {"aqua_diffuse",    "aqua_dl",        "aqua_diffuse_caustic",
                                    "aqua_dl_caustic", "aqua_obj",       "aqua_depth",
                                    "aqua_pl",         "aqua_pl_caustic"};
    const GpuTexture light = geo.CausticTex->HWTexture;
    for (int mode = 0; mode < 8; ++mode) {
        SCOPED_TRACE(programs[mode]);
        gpu.Reset();
        object->RenderInMode(mode);
        // Two draws from four parts: first the body, then the shadow in plain colour without a
        // texture. The collision and navi parts are not drawn.
        ASSERT_EQ(gpu.draws.size(), 2u);
        EXPECT_EQ(gpu.draws[0].program, geo.NewShader(programs[mode])->shaderProgram);
        // Mode 4, aqua_obj, takes the light as well, though its name does not say so.
        EXPECT_EQ(gpu.draws[0].textures[1] == light,
                  std::string(programs[mode]).ends_with("caustic") || mode == 4);
        EXPECT_EQ(gpu.draws[1].program, geo.NewShader("aqua_solid_color")->shaderProgram);
        EXPECT_EQ(gpu.draws[1].textures[0], GpuTexture{});
        EXPECT_EQ(gpu.fragmentConstants[0], (std::array<float, 4>{1, 0, 0, 0.5f}));
    }
    geo.lRenderMode = RENDER_MODE_DEPTH_MAP_Y;
    gpu.Reset();
    object->Render();
    // In the depth map the shadow is left out, so one draw remains.
    ASSERT_EQ(gpu.draws.size(), 1u);
    EXPECT_EQ(gpu.draws[0].program, geo.NewShader("aqua_depth")->shaderProgram);
}

TEST_F(AquaObjects, ARayMeetsTheNearestBody) {
    // The body part of the far object lies at 50 + 20 = 70, beyond the ray's end at 40. Its
    // collision part, at 20, is what can be hit.
    const auto far = Add({Part("body", 50), Part("collision", 0)}), near = Add({Part("collision", 0)});
    far->SetPos(0, 0, 20);
    near->SetPos(0, 0, 10);
    const auto cast = [this](const CVector& from) {
        GRayResult hit;
        scene.Ray(hit, from, {0, 0, 40});
        return hit;
    };
    EXPECT_EQ(cast({}).obj, nullptr);  // bodies are known once they have been drawn
    scene.Render();
    EXPECT_EQ(cast({}).obj, near.get());
    // The distance is a share of the ray: 10 of 40.
    EXPECT_EQ(cast({}).fDist, 0.25);
    // From z = 15 the near object, at 10, is behind the start.
    EXPECT_EQ(cast({0, 0, 15}).obj, far.get());
    EXPECT_EQ(cast({5, 0, 0}).obj, nullptr);
}

TEST_F(AquaObjects, WithoutACollisionPartTheFirstOneServes) {
    const auto object = Add({Part("body"), Part("fin")});
    for (const size_t drawn : {2, 1, 2}) {
        gpu.Reset();
        scene.Render();
        EXPECT_EQ(gpu.draws.size(), drawn);
    }
    GRayResult hit;
    // No part is named collision, so the hit has to come from the one named body. It lies at
    // height 0, halfway along the ray.
    EXPECT_EQ(scene.Ray(hit, {0, 0, -10}, {0, 0, 10}), 1);
    EXPECT_EQ(hit.obj, object.get());
}
