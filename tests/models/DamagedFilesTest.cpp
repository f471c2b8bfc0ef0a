// Model and animation files with random damage are read or refused, never more.
#include <gtest/gtest.h>

#include <chrono>

#include "ModelFile.h"
#include "base/Random.h"
#include "engine/GMesh.h"
#include "engine/GeoS.h"
#include "models/AnimationTracks.h"
#include "models/Bones.h"
#include "models/GRCMesh.h"
#include "models/RCMeshLibrary.h"
#include "platform/TestPlatform.h"

namespace {

Bytes Damaged(Bytes file, Random& random) {
    static constexpr uint8_t kLikely[] = {0, 1, 2, 6, 9, 0x7F, 0x80, 0xFF};
    for (int i = random.Below(6); i >= 0; --i) {
        const int at = random.Below(int(file.size()));
        switch (random.Below(4)) {
            case 0:
                file[at] = kLikely[random.Below(8)];
                break;
            case 1:
                file[at] = uint8_t(random.Below(256));
                break;
            case 2:
                file.erase(file.begin() + at, file.begin() + std::min(at + 4, int(file.size())));
                break;
            case 3:
                file.resize(std::max(at, 1));
                break;
        }
        if (file.empty()) file.push_back(0);
    }
    return file;
}

Bytes SmallModel() {
    PartFile part;
    part.attributes = {{"weights_on_vertex", "3"},
                       {"bones_num", "2"},
                       {"materials_num", "2"},
                       {"material0_diffuse", "a"},
                       {"material0_triangles_num", "1"},
                       {"material1_triangles_num", "1"},
                       {"lmuvdata", "0"},
                       {"morph_frames", "0"}};
    for (int i = 0; i < 6; ++i) part.vertices.push_back({double(i), 0, 1, i * 40, {0.2, 0.3}, {0, 1, 0}});
    part.triangles = {{0, 1, 2}, {3, 4, 5}};
    part.bones = {"a", "b"};
    return ModelFile({part, part});
}

}  // namespace

TEST(DamagedFiles, AreReadOrRefused) {
    TestPlatform machine;
    GeoS geo(machine, nullptr);
    geo.Models = std::make_unique<RCMeshLibrary>(geo);
    geo.onContext3DCreate(machine.stage.gpu);
    GMesh mesh(geo);
    const Bytes model = SmallModel();
    const Bytes bones = AnimationFile({{"a", "b", {At(0, 0, 0), At(1, 0, 0)}}, {"b", "", {At(0, 1, 0)}}});

    Random random(11);
    int read = 0, refused = 0;
    const auto start = std::chrono::steady_clock::now();
    while (std::chrono::steady_clock::now() - start < std::chrono::seconds(2)) {
        AnimationTracks tracks(geo);
        tracks.bError = !tracks.Load(Damaged(bones, random));
        Bones skeleton(geo);
        skeleton.SetAnimationTracks(&tracks);
        for (int frame = 0; frame < 3; ++frame) skeleton.ProcessFrame();

        GRCMesh damaged(geo, 0);
        damaged.onDataLoad_Phase2(Damaged(model, random));
        ++(damaged.bGeometryLoaded ? read : refused);
        for (const auto& part : damaged.Subobjects) {
            part->SetBoneConstants(skeleton, 1);
            part->Render(mesh, true);
            part->SetCollision();
            part->collision->TestRay({0, 0, 0}, {0, 0, 1});
        }
        damaged.OnInit3D();
    }
    EXPECT_GT(read, 50);
    EXPECT_GT(refused, 50);
}
