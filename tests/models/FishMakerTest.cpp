// Every fish of the database, as the game loads it: whether it holds together, whatever its looks.
#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

#include "Files.h"
#include "SourceDir.h"
#include "aquarium/SwimOnTheSpot.h"
#include "db/Records.h"
#include "fish/FishDesign.h"
#include "models/Bones.h"
#include "models/GRCMesh.h"
#include "models/RCMeshLibrary.h"
#include "platform/TestPlatform.h"

namespace {

const std::filesystem::path kTop = SourceDir();

class FishMaker : public testing::Test {
protected:
    void SetUp() override {
        machine.transport.folder = kTop / "data";
        geo.Models = std::make_unique<RCMeshLibrary>(geo);
        geo.onContext3DCreate(machine.stage.gpu);
    }

    TestPlatform machine;
    GeoS geo{machine, nullptr};
};

// Where the GPU would draw a point that moves with a vertex, in model units
CVector Posed(const DRCSubObject& part, const Bones& skeleton, const float* vertex, const CVector& point) {
    CVector sum;
    for (int i = 0; i < 2; ++i) {
        const int bone = int(vertex[DRCSubObject::kSkin + i] - DRCSubObject::kFirstBoneConstant) / 4;
        CVector inBone, place;
        part.BonesMatrixs[bone].Mult2Dest(point, inBone);
        skeleton.GetBoneMatrix(part.BonesIndexRemap[bone]).Mult2Dest(inBone, place);
        place.Mult(vertex[DRCSubObject::kSkin + 2 + i]);
        sum.Add(place);
    }
    return sum;
}

CVector Minus(CVector a, const CVector& b) {
    a.Sub(b);
    return a;
}

// How each triangle faces, as a part of the way in which the normal of its first vertex does: from -1 to 1.
std::vector<double> Facing(const DRCSubObject& part, const Bones& skeleton) {
    std::vector<double> result;
    for (size_t t = 0; t < part.Indexs.size(); t += 3) {
        CVector corners[3], normal, across;
        for (int i = 2; i >= 0; --i) {
            const float* v = &part.VertexBufferData[part.Indexs[t + i] * DRCSubObject::kVertexReals];
            corners[i] = Posed(part, skeleton, v, {v[0], v[1], v[2]});
            normal = Minus(Posed(part, skeleton, v, {v[0] + v[3], v[1] + v[4], v[2] + v[5]}), corners[i]);
        }
        across.Cross(Minus(corners[1], corners[0]), Minus(corners[2], corners[0]));
        across.Normalize();
        normal.Normalize();
        result.push_back(across.Dot(normal));
    }
    return result;
}

}  // namespace

TEST_F(FishMaker, FishFitIntoTheTankAndBendWithoutFolds) {
    for (const ItemDesc& record : ReadTable(kTop / "content/db/fish.tsv")) {
        const std::string name = std::filesystem::path(record.Text("file")).stem();
        SCOPED_TRACE(name);
        AquaFish fish(geo);
        fish.Set(record);
        for (int i = 0; i < 4; ++i) machine.workers.Deliver(), geo.ProcessFrame();
        const GRCMesh& model = *geo.Models->GetRCMesh(fish.lRCMesh);
        ASSERT_TRUE(model.bGeometryLoaded);
        ASSERT_EQ(model.Subobjects.size(), 1u);
        DRCSubObject& part = *model.Subobjects[0];
        EXPECT_GE(part.FindAttr("blex"), 0);
        for (const char* bone : {"spine_0", "spine_3", "left_fin", "right_fin", "left_eye", "right_eye"})
            EXPECT_GE(fish.bonesref->GetBoneIndex(bone), 0) << bone;

        const CVector &min = part.Obb.Vertexs[OBB::VMIN], &max = part.Obb.Vertexs[OBB::VMAX];
        const double scale = record.Real("scale"), height = (max.z - min.z) * scale;
        const double length = std::max((max.x - min.x) * scale, height);  // some swim upright
        EXPECT_TRUE(length >= 12 && length <= 30) << length;
        EXPECT_LE(height, height == length ? 14 : 11.1);
        EXPECT_GT(min.z * scale, -6);  // the lowest fish swim 6 above the floor
        const size_t triangles = part.Indexs.size() / 3;
        EXPECT_TRUE(triangles >= 500 && triangles <= 3000) << triangles;

        const Bones& skeleton = *fish.bonesref;
        part.SetBones(skeleton);
        for (size_t i = 0; i < part.VertexBufferData.size(); i += DRCSubObject::kVertexReals) {
            const float* v = &part.VertexBufferData[i];
            const CVector made(v[0], v[1], v[2]);
            ASSERT_NEAR(Posed(part, skeleton, v, made).Dist(made), 0, 1e-5) << "the rest pose moves the skin";
        }
        const std::vector<double> atRest = Facing(part, skeleton);
        for (int i = 0; i < 40; ++i) SwimOnTheSpot(fish, 0.05, {1, 0, 0});
        for (int i = 0; i < 12; ++i) SwimOnTheSpot(fish, 0.05, {-0.5, 0, 1});  // a sharp turn
        const std::vector<double> turning = Facing(part, skeleton);
        std::ostringstream folded;  // where, behind the first spine bone and above it, as parts of the length
        for (size_t i = 0; i < triangles; ++i) {
            const float* v = &part.VertexBufferData[part.Indexs[3 * i] * DRCSubObject::kVertexReals];
            if (std::fabs(atRest[i]) > 0.3 && atRest[i] * turning[i] < 0)
                folded << '(' << v[0] << ' ' << v[2] << ") ";
        }
        EXPECT_EQ(folded.str(), "");
    }
}

TEST(FishDesign, MistakesAreToldWithTheirLine) {
    const std::filesystem::path file = testing::TempDir() + "mistake.txt";
    for (const char* line :
         {"body 5 1", "colours red green blue", "tail 3", "fin nose FFFFFF FFFFFF", "root 1,2 3",
          "spine 20 10 99", "root 1,2 3,4", "sway 2", "feeler three FFFFFF FFFFFF 1 1", "curl 50 0"}) {
        WriteFile(file, std::string("# a fish\n") + line + "\n");
        try {
            ReadFishDesign(file);
            ADD_FAILURE() << line;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find("mistake.txt:2"), std::string::npos) << error.what();
        }
    }
}
