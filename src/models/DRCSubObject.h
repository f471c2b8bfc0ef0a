// One part of a model: its vertices and triangles, the pictures on them, and the list of bones that move it.
// It reads itself from a model file, keeps what a lost GPU context needs, and draws itself for a placed
// model. The program and the render-state set are the caller's.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/CMatrix.h"
#include "models/AttributeList.h"
#include "models/CollisionBase.h"
#include "models/OBB.h"
#include "platform/Gpu.h"

class Bones;
class GMesh;
class GTexture;
class GeoS;
class TracksFile;

struct GEOMETRY_SUBOBJECT_HEADER {
    enum VertexTypes : uint32_t {  // only one of them is read
        VT_BASE,
        VT_DIFF,
        VT_DIFF_UV,
        VT_UV,
        VT_N,
        VT_N_DIFF,
        VT_N_DIFF_UV,
        VT_N_UV,
        VT_N_DIFF_SPEC_UV,
    };

    void Read(ByteReader& reader);

    uint32_t Flags = 0, VertexsNum = 0, TrianglesNum = 0, MaterialID = 0, VertexType = 0;
    CVector PivotPos, PivotAng;  // degrees
    CVector BoxCornerMax, BoxCornerMin;
    double fRadius = 0, fClipDistance = 0;
    uint32_t dwAttrNum = 0;
};

// The triangles of one material. They follow one another in the order of the materials.
struct DRCMaterialBlock {
    std::shared_ptr<GTexture> Texture;
    int lOffset = 0, lTrianglesNum = 0;
};

class DRCSubObject : public AttributeList {
public:
    // Reals of a vertex on the GPU: position, normal, picture coordinates; the first constants of the
    // matrices of its two bones, and their weights.
    static constexpr int kVertexReals = 12, kNormal = 3, kUV = 6, kSkin = 8;
    static constexpr int kFirstBoneConstant = 7;

    DRCSubObject(GeoS& geo, int index) : lSubObject(index), geo(geo) {}

    // Pictures lie in the given folder; "": the data folder itself. With bChangePngToJpgA a PNG is read as a
    // JPEG for the colours and one for the alpha. False: cut short, or not to be used.
    bool Read(ByteReader& reader, const std::string& folder, bool bChangePngToJpgA);

    // A skeleton moves the part: bones find each other by name, and one without a partner follows bone 0.
    // Everything that shares the model has a skeleton of its own and hands it in for each drawing.
    void SetBones(const Bones& skeleton);                         // finds them: BonesIndexRemap
    void SetBoneConstants(const Bones& skeleton, double fScale);  // their matrices, for the skinned programs

    // False: there is nothing to draw with. A hidden part, or one whose picture
    // isn't there yet, counts as drawn.
    bool Render(GMesh& mesh, bool bSolidColor = false) const;
    void OnInit3D();  // new GPU buffers

    void SetCollision();  // a copy of the triangles for ray tests, made once

    // Puts triangles into another drawing order: those first whose first two vertices lie farthest along x, y
    // or z (axis 0 to 2).
    void ZQSortAxis(int axis, int firstTriangle, int lastTriangle);

    int lVertexsNum() const { return int(VertexBufferData.size() / kVertexReals); }
    int lTrianglesNum() const { return int(Indexs.size() / 3); }
    int lMaterialsNum() const { return GetAttrCount("materials_num"); }

    const int lSubObject;  // its place in the model's file
    std::string sName;
    bool bRender = true;
    GEOMETRY_SUBOBJECT_HEADER gsh;
    CMatrix worldMatrix;  // its pivot in the model
    OBB Obb;

    std::vector<float> VertexBufferData;  // kVertexReals for each vertex
    std::vector<uint16_t> Indexs;         // three for each triangle, in drawing order
    GpuVertexBuffer VertexBuffer;
    GpuIndexBuffer IndexBuffer;

    std::shared_ptr<GTexture> Texture;          // with one material
    std::vector<DRCMaterialBlock> MBlocksList;  // with several

    // The light on it, as its maker painted it. It is read, but no program of the game draws it.
    std::shared_ptr<GTexture> TextureLM;
    std::vector<DRCMaterialBlock> MBlocksListLM;
    std::vector<float> UVLM_Data;  // two for each vertex, or none
    GpuVertexBuffer UVLM_VertexBuffer;

    std::vector<std::string> BonesNames;
    std::vector<CMatrix> BonesMatrixs;  // from the model's space into the bone's, at rest
    std::vector<int> BonesIndexRemap;   // the numbers of its bones in the skeleton
    std::unique_ptr<CollisionBase> collision;

private:
    // What a file says of a vertex beyond what the GPU gets
    struct Skin {
        int WeightsOnVertex = 0;
        int BonesNum = 0;
        int Bytes() const;  // in the file, for each vertex
    };
    // Steps of the reading
    void ProcessMaterials(const std::string& folder, bool bChangePngToJpgA);
    void SetVertexsNum(uint32_t count);
    void SetTrianglesNum(uint32_t count) { Indexs.resize(size_t(count) * 3); }
    void SetUVLMNum(int count) { UVLM_Data.resize(size_t(count) * 2); }
    bool ReadVertexs(ByteReader& reader, const Skin& skin);
    void ReadSkin(ByteReader& reader, const Skin& skin, float* vertex) const;
    bool ReadTriangles(ByteReader& reader);
    bool ReadBones(ByteReader& reader, int count);
    bool LoadUVData(ByteReader& reader);
    void LoadMorphFrames(ByteReader& reader) const;
    void SortTriangles();
    void QSortByVertexColor(int l, int r);

    GeoS& geo;
    std::vector<uint8_t> VertexColor;         // triangles with high ones are drawn first
    const TracksFile* RemappedFor = nullptr;  // whose bones SetBones found last
};
