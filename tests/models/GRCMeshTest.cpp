#include "models/GRCMesh.h"

#include <gtest/gtest.h>

#include "ModelFile.h"
#include "engine/GMesh.h"
#include "engine/GeoS.h"
#include "models/Bones.h"
#include "models/RCMeshLibrary.h"
#include "platform/TestPlatform.h"

namespace {

struct Models : testing::Test {
    Models() {
        geo.Models = std::make_unique<RCMeshLibrary>(geo);
        geo.onContext3DCreate(gpu);
        library = geo.Models.get();
    }

    // A model read at once from these bytes
    GRCMesh& Read(Bytes bytes, const std::string& name = "fish/test.model") {
        const int handle = library->LoadRCMesh(name, nullptr, std::make_shared<Bytes>(std::move(bytes)));
        library->ProcessRCMeshOnLoadList();
        return *library->GetRCMesh(handle);
    }
    void LetFilesArrive() {
        for (int i = 0; i < 3; ++i) machine.workers.Deliver();
    }

    TestPlatform machine;
    GpuRecorder& gpu = machine.stage.gpu;
    GeoS geo{machine, nullptr};
    ModelLibrary* library = nullptr;
};

PartFile Triangle() {
    return {{{"name", "body"}}, {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}}, {{0, 1, 2}}, {}};
}

std::vector<int> FirstVertices(const DRCSubObject& part) {
    std::vector<int> result;
    for (size_t i = 0; i < part.Indexs.size(); i += 3) result.push_back(part.Indexs[i]);
    return result;
}

}  // namespace

TEST_F(Models, VerticesKeepTheirTwoHeaviestBones) {
    struct {
        const char *weightsOnVertex, *bonesNum;
        PartFile::Vertex vertex;
        std::vector<float> skin;
    } cases[] = {
        {"3", "7", {0, 0, 0, 0, {0.2, 0.5}, {4, 5, 6}}, {27, 31, 0.625f, 0.375f}},
        {"4", "7", {0, 0, 0, 0, {0.1, 0.1, 0.2}, {0, 1, 2, 3}}, {19, 15, 0.75f, 0.25f}},
        {"2", "7", {0, 0, 0, 0, {0.25}, {1, 2}}, {11, 15, 0.25f, 0.75f}},
        {"2", "7", {0, 0, 0, 0, {0.25}, {1, 200}}, {11, 7, 0.25f, 0.75f}},  // no such bone: the first one
        {"1", "7", {0, 0, 0, 0, {1}, {3, 0}}, {0, 0, 0, 0}},
        {"1", "1", {}, {0, 0, 0, 0}},
        {"9", "7", {}, {0, 0, 0, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.weightsOnVertex);
        PartFile file = Triangle();
        file.attributes = {{"weights_on_vertex", c.weightsOnVertex}, {"bones_num", c.bonesNum}};
        file.vertices.assign(3, c.vertex);
        file.bones.assign(std::stoi(c.bonesNum), "bone");
        const GRCMesh& model = Read(ModelFile({file}));
        ASSERT_TRUE(model.bGeometryLoaded);
        const auto& data = model.Subobjects[0]->VertexBufferData;
        EXPECT_EQ(std::vector<float>(data.begin() + 32, data.begin() + 36), c.skin);
    }
}

TEST_F(Models, TrianglesAreDrawnByTheColourOfTheirCorners) {
    PartFile file = Triangle();
    file.vertices.clear();
    for (const int color : {10, 10, 0, 50, 30, 0}) file.vertices.push_back({0, 0, 0, color});
    file.triangles = {{0, 1, 0}, {2, 3, 0}, {4, 5, 0}};
    EXPECT_EQ(FirstVertices(*Read(ModelFile({file})).Subobjects[0]), (std::vector{2, 0, 4}));

    // With two materials each keeps its own triangles, also after one that has no picture.
    file.attributes = {{"materials_num", "2"},
                       {"material0_triangles_num", "1"},
                       {"material1_diffuse", "b.png"},
                       {"material1_triangles_num", "2"}};
    file.triangles = {{4, 5, 0}, {0, 1, 0}, {2, 3, 0}};
    const DRCSubObject& part = *Read(ModelFile({file})).Subobjects[0];
    EXPECT_EQ(FirstVertices(part), (std::vector{4, 2, 0}));
    EXPECT_EQ(part.MBlocksList[1].lOffset, 1);
    EXPECT_EQ(part.MBlocksList[1].lTrianglesNum, 2);
}

TEST_F(Models, TrianglesOfOneColourAreDrawnInTheOrderOfTheModelsMakers) {
    PartFile file = Triangle();
    file.vertices.clear();
    file.triangles.clear();
    for (const int color : {1, 0, 2, 0, 3, 3, 3, 3, 1, 0, 3, 0, 0}) file.vertices.push_back({0, 0, 0, color});
    for (int i = 0; i < 12; ++i) file.triangles.push_back({i, 12, 12});
    // Not the order of a stable sort
    EXPECT_EQ(FirstVertices(*Read(ModelFile({file})).Subobjects[0]),
              (std::vector{5, 6, 7, 4, 10, 2, 0, 8, 3, 9, 1, 11}));
}

TEST_F(Models, PicturesLieBesideTheModel) {
    struct {
        const char *model, *value, *picture;
    } cases[] = {{"fish/a.model", "Body.TGA", "fish/body.png"},
                 {"fish/a.model", "skin.psd", "fish/skin.jpg"},
                 {"a.model", "skin.png", "skin.png"},
                 {"tga/a.model", "skin.tga", "png/skin.tga"}};
    for (const auto& c : cases) {
        PartFile file = Triangle();
        file.attributes = {{"material0_diffuse", c.value}};
        const auto picture = Read(ModelFile({file}), c.model).Subobjects[0]->Texture;
        ASSERT_TRUE(picture);
        EXPECT_EQ(picture->sFilename, c.picture);
    }
}

TEST_F(Models, LightmapsAreReadWithTheirCoordinates) {
    PartFile file = Triangle();
    file.triangles = {{0, 1, 2}, {1, 2, 0}};
    file.attributes = {{"materials_num", "2"},
                       {"material1_lightmap", "light.tga"},
                       {"material0_triangles_num", "1"},
                       {"material1_triangles_num", "1"},
                       {"lmuvdata", "3"},
                       {"bumpuvdata", "1"}};
    for (int i = 0; i < 8; ++i) file.moreReals.push_back(i);
    const GRCMesh& model = Read(ModelFile({file}));
    ASSERT_TRUE(model.bGeometryLoaded);
    const DRCSubObject& part = *model.Subobjects[0];
    EXPECT_EQ(part.UVLM_Data, (std::vector<float>{0, 1, 2, 3, 4, 5}));
    EXPECT_TRUE(part.UVLM_VertexBuffer);
    ASSERT_EQ(part.MBlocksListLM.size(), 2u);
    EXPECT_EQ(part.MBlocksListLM[0].Texture, nullptr);
    EXPECT_EQ(part.MBlocksListLM[1].Texture->sFilename, "fish/light.png");
    EXPECT_EQ(part.MBlocksListLM[1].lOffset, 1);
}

TEST_F(Models, TrianglesCanBeSortedAlongAnAxis) {
    PartFile file = Triangle();
    file.vertices = {{3, 0, 0}, {1, 5, 0}, {2, 1, 0}};
    file.triangles = {{0, 1, 2}, {1, 2, 0}, {2, 0, 1}};  // x: 5, 5, 8; y: 10, 7, 1
    DRCSubObject& part = *Read(ModelFile({file})).Subobjects[0];
    part.ZQSortAxis(0, 0, 2);
    EXPECT_EQ(part.Indexs[0], 2);
    part.ZQSortAxis(1, 0, 2);
    EXPECT_EQ(FirstVertices(part), (std::vector{0, 1, 2}));
}

TEST_F(Models, PicturesCanHaveAFolderOfTheirOwn) {
    PartFile file = Triangle();
    file.attributes = {{"material0_diffuse", "skin.png"}};
    machine.transport.files["fish/a.model"] = ModelFile({file});
    GRCMesh model(geo, 0);
    model.LoadMesh("fish/a.model", "winter");
    LetFilesArrive();
    library->ProcessRCMeshOnLoadList();
    ASSERT_TRUE(model.bGeometryLoaded);
    EXPECT_EQ(model.Subobjects[0]->Texture->sFilename, "winter/skin.png");
}

TEST_F(Models, WhatIsNoPartIsPassedOver) {
    ByteWriter out;
    out.U32(17).U32(3).U8(1).U8(2).U8(3);  // a chunk that nobody knows
    out.U32(CHUNK::GEOMETRY_OBJECT_HEADER).U32(0).U32(2);
    out.U32(16).U32(4).U32(99);  // counts as a part and is none
    PartFile part = Triangle();
    part.attributes.push_back({"empty", ""});
    part.Write(out);
    for (const char* name : {"parent", "tip"}) {
        out.U32(CHUNK::DUMMY).U32(0).Reals32(std::vector<double>{1, 2, 3, 0, 0, 0}).U32(1);
        out.Text(name).Text("x");
        if (name == std::string("parent")) out.Reals32(std::vector<double>(16));
    }
    const GRCMesh& model = Read(ToBytes(out));
    ASSERT_TRUE(model.bGeometryLoaded);
    EXPECT_EQ(model.SubObjectsNum, 2);
    EXPECT_EQ(model.GetSubobjectIndex("name", "body"), 0);
    EXPECT_EQ(model.GetSubobjectIndex("name", "head"), -1);
    GMesh mesh(geo);
    EXPECT_EQ(GetSubObjectsControlByAttr(mesh, "name", "body"), nullptr);
    mesh.SetGeometry(model.sFileName);
    mesh.SetSubObjectsControlsList();
    EXPECT_EQ(GetSubObjectsControlByAttr(mesh, "name", "body"), mesh.GetSubObjectsControl(0));
    EXPECT_EQ(GetSubObjectsControlByAttr(mesh, "name", "head"), nullptr);
    ASSERT_TRUE(model.GetLocator("tip", "x"));
    EXPECT_EQ(model.GetLocator("tip", "x")->lIndex, 1);
    EXPECT_EQ(model.GetLocator("tip", "x")->vPos, CVector(1, 2, 3));
}

TEST_F(Models, DamagedPartsLeaveTheModelUnread) {
    PartFile badIndex = Triangle(), badType = Triangle();
    badIndex.triangles = {{0, 1, 3}};
    badType.type = 5;
    PartFile manyMaterials = Triangle();
    manyMaterials.attributes = {{"materials_num", "2000000000"}};
    EXPECT_LE(Read(ModelFile({manyMaterials})).Subobjects[0]->MBlocksList.size(), 1u);
    Bytes cut = ModelFile({Triangle()});
    cut.pop_back();
    Bytes huge = ModelFile({Triangle()});
    huge[8 + 4 + 8 + 4 + 3] = 0x7F;  // two thousand million vertices
    for (const Bytes& bytes : {ModelFile({badIndex}), ModelFile({badType}), cut, huge}) {
        bool called = false;
        const int handle = library->LoadRCMesh(
            "x", [&](GRCMesh&) { called = true; }, std::make_shared<Bytes>(bytes));
        library->ProcessRCMeshOnLoadList();
        EXPECT_FALSE(library->GetRCMesh(handle)->bGeometryLoaded);
        EXPECT_FALSE(called);
    }
}

TEST_F(Models, OneIsReadAFrameAndTheNewestFirst) {
    machine.transport.files["a"] = machine.transport.files["b"] = ModelFile({Triangle()});
    std::string order;
    const auto note = [&](GRCMesh& model) { order += model.sFileName; };
    const int a = library->LoadRCMesh("a", note);
    library->LoadRCMesh("b", note);
    EXPECT_EQ(library->LoadRCMesh("a", note), a);
    const int missing = library->LoadRCMesh("missing", note);
    for (int i = 0; i < 200; ++i) LetFilesArrive();
    EXPECT_EQ(machine.transport.Count("data/a"), 1u);
    EXPECT_EQ(order, "");
    geo.ProcessFrame();
    EXPECT_EQ(order, "b");
    geo.ProcessFrame();
    EXPECT_EQ(order, "baa");
    library->LoadRCMesh("a", note);
    EXPECT_EQ(order, "baaa");
    EXPECT_TRUE(library->GetRCMesh(missing)->bGeometryLoadError);
    EXPECT_EQ(library->GetRCMesh(99), nullptr);
}

TEST_F(Models, EachMaterialIsOneDraw) {
    PartFile file = Triangle();
    file.triangles.assign(15, {0, 1, 2});
    file.attributes = {{"materials_num", "2"},
                       {"material0_diffuse", "a.png"},
                       {"material0_triangles_num", "10"},
                       {"material1_diffuse", "b.png"},
                       {"material1_triangles_num", "5"}};
    GMesh mesh(geo);
    mesh.SetGeometryFromByteData(std::make_shared<Bytes>(ModelFile({file})));
    mesh.Render();
    library->ProcessRCMeshOnLoadList();
    mesh.Render();
    EXPECT_TRUE(gpu.draws.empty());  // neither the model nor, then, its pictures are there
    for (const DRCMaterialBlock& block : library->GetRCMesh(mesh.lRCMesh)->Subobjects[0]->MBlocksList)
        block.Texture->Make(std::make_shared<Bitmap>(4, 4));
    for (int round = 0; round < 2; ++round) {
        mesh.Render();
        ASSERT_EQ(gpu.draws.size(), 2u);
        EXPECT_EQ(gpu.draws[0].triangles, 10);
        EXPECT_EQ(gpu.draws[1].firstIndex, 30);
        EXPECT_EQ(gpu.draws[1].triangles, 5);
        gpu.Reset();
        library->OnInit3D();  // as after a lost context
    }
}

TEST_F(Models, BonesFindEachOtherByName) {
    machine.transport.files["fish.bones"] =
        AnimationFile({{"root", "", {At(0, 0, 0)}}, {"spine_0", "root", {At(1, 0, 0)}}, {"spine_1", "", {}}});
    machine.transport.files["small.bones"] = AnimationFile({{"spine_1", "", {At(0, 5, 0)}}});
    Bones* fish = library->NewBones("fish.bones");
    Bones* small = library->NewBones("small.bones");
    LetFilesArrive();
    library->ProcessAnimations();

    PartFile file = Triangle();
    file.bones = {"spine_1", "spine_0", "tail"};
    file.attributes = {{"bones_num", "3"}};
    DRCSubObject& part = *Read(ModelFile({file})).Subobjects[0];
    part.SetBones(*fish);
    EXPECT_EQ(part.BonesIndexRemap, (std::vector{2, 1, 0}));
    part.SetBones(*small);
    EXPECT_EQ(part.BonesIndexRemap, (std::vector{0, 0, 0}));

    fish->SetFrame(0);
    part.SetBoneConstants(*fish, 20);
    EXPECT_EQ(gpu.vertexConstants[11], (std::array<float, 4>{20, 0, 0, 20}));  // spine_0, one unit along x
    EXPECT_EQ(gpu.vertexConstants[14], (std::array<float, 4>{0, 0, 0, 1}));
    part.SetBoneConstants(*small, 20);  // all its bones have matrices, also those that this skeleton lacks
    EXPECT_EQ(gpu.vertexConstants[12], (std::array<float, 4>{0, 20, 0, 100}));
}
