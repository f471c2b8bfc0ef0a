// How a part of a model is read from its file.
#include <algorithm>
#include <limits>
#include <numbers>

#include "engine/GeoS.h"
#include "models/DRCSubObject.h"
#include "platform/Log.h"

// Fields are read in the order of the file, 80 bytes in all; the larger corner of the box comes
// before the smaller one.
void GEOMETRY_SUBOBJECT_HEADER::Read(ByteReader& reader) {
    for (uint32_t* field : {&Flags, &VertexsNum, &TrianglesNum, &MaterialID, &VertexType})
        *field = reader.U32();
    for (CVector* field : {&PivotPos, &PivotAng, &BoxCornerMax, &BoxCornerMin}) *field = reader.Vector();
    fRadius = reader.F32();
    fClipDistance = reader.F32();
    dwAttrNum = reader.U32();
}

// Turns about x, y and z come first and the shift last, so that the pivot's position is not turned
// with the part. The angles change from degrees to radians, 90 to about 1.571.
static CMatrix PivotMatrix(const GEOMETRY_SUBOBJECT_HEADER& header) {
    constexpr double kDegree = std::numbers::pi / 180;
    CMatrix pivot;
    pivot.AppendRotation({1, 0, 0}, header.PivotAng.x * kDegree);
    pivot.AppendRotation({0, 1, 0}, header.PivotAng.y * kDegree);
    pivot.AppendRotation({0, 0, 1}, header.PivotAng.z * kDegree);
    pivot.AppendTranslation(header.PivotPos.x, header.PivotPos.y, header.PivotPos.z);
    return pivot;
}

// The counts in the header and the attributes decide how many bytes each later step takes, so no
// step can be moved or left out. After false the part may be half filled.
bool DRCSubObject::Read(ByteReader& reader, const std::string& folder, bool bChangePngToJpgA) {
    gsh.Read(reader);
    worldMatrix = PivotMatrix(gsh);
    Obb.Set(gsh.BoxCornerMin, gsh.BoxCornerMax);
    if (!AttributeList::Read(reader, gsh.dwAttrNum)) return false;
    // With at most 65536 vertices the highest index is 65535, which still fits the 16 bits of
    // Indexs.
    if (gsh.VertexType != gsh.VT_N_DIFF_UV || gsh.VertexsNum > std::numeric_limits<uint16_t>::max() + 1) {
        Trace("error: unsupported vertex format");
        return false;
    }
    if (const std::string* name = GetAttrString("name")) sName = *name;

    Skin skin{GetAttrCount("weights_on_vertex"), GetAttrCount("bones_num")};
    // More than four weights count as no skin: Bytes() gives 0, and ReadSkin has room for four.
    if (skin.WeightsOnVertex > 4) skin.WeightsOnVertex = 0;
    if (!ReadVertexs(reader, skin) || !ReadTriangles(reader) || !ReadBones(reader, skin.BonesNum))
        return false;
    if (!LoadUVData(reader)) return false;
    LoadMorphFrames(reader);
    if (reader.IsCut()) return false;

    // Materials come before the sort, which keeps to their blocks, and the sort before the upload,
    // which would otherwise send the old order.
    ProcessMaterials(folder, bChangePngToJpgA);
    SortTriangles();
    OnInit3D();
    return true;
}

// --- Vertices

int DRCSubObject::Skin::Bytes() const {
    // From two weights on, the last weight is not stored, but each bone has a byte: n weights take
    // 4 * (n - 1) + n bytes, so three take 8 + 3 = 11. A single weight has a rule of its own.
    switch (WeightsOnVertex) {
        case 4:
            return 16;
        case 3:
            return 11;
        case 2:
            return 6;
        case 1:
            return BonesNum == 1 ? 0 : 6;
        default:
            return 0;
    }
}

void DRCSubObject::SetVertexsNum(uint32_t count) {
    // The zeros remain in the skin reals of vertices that ReadSkin leaves alone.
    VertexBufferData.assign(size_t(count) * kVertexReals, 0);
    VertexColor.resize(count);
}

bool DRCSubObject::ReadVertexs(ByteReader& reader, const Skin& skin) {
    // The 40 bytes are 4 passed over, 24 of position and normal, 4 of colour and 8 of picture
    // coordinates; two weights make them 46. Asking first keeps a damaged count from claiming
    // memory.
    if (!reader.Holds(gsh.VertexsNum, 40 + skin.Bytes())) return false;
    SetVertexsNum(gsh.VertexsNum);
    for (uint32_t i = 0; i < gsh.VertexsNum; ++i) {
        float* const vertex = &VertexBufferData[size_t(i) * kVertexReals];
        reader.Skip(4);
        for (int real = 0; real < kUV; ++real) vertex[real] = reader.F32();
        // Only the lowest byte of the colour is kept, as the sorting key.
        VertexColor[i] = uint8_t(reader.U32());
        vertex[kUV] = reader.F32();
        vertex[kUV + 1] = reader.F32();
        ReadSkin(reader, skin, vertex);
    }
    return true;
}

namespace {

struct Influence {
    float weight = 0;
    int bone = 0;
};

// Only the two heaviest bones of a vertex move it: they come first, and share all of the weight.
void ClampBonesWeights(Influence* begin, Influence* end) {
    // Weights 0.5, 0.125, 0.375 become 0.5, 0.375, 0.125, and the first is divided by 0.875 to
    // about 0.571. The second keeps its old value, since ReadSkin takes 1 - first for it. Two
    // weights need nothing, as they already make up 1; a sum of 0 must not divide.
    if (end - begin <= 2) return;
    std::stable_sort(begin, end, [](const Influence& a, const Influence& b) { return a.weight > b.weight; });
    if (const float sum = begin[0].weight + begin[1].weight; sum != 0) begin[0].weight /= sum;
}

}  // namespace

void DRCSubObject::ReadSkin(ByteReader& reader, const Skin& skin, float* vertex) const {
    if (skin.WeightsOnVertex < 2) return reader.Skip(skin.Bytes());
    Influence influences[4];
    const auto end = influences + skin.WeightsOnVertex;
    // With three weights and 0.5 and 0.25 in the file, the third becomes 0.25.
    float rest = 1;  // the file leaves out the last weight
    for (Influence* i = influences; i != end - 1; ++i) rest -= i->weight = reader.F32();
    end[-1].weight = rest;
    for (Influence* i = influences; i != end; ++i) {
        // All weights come before all bones, hence the second loop. A number past the list falls
        // back to bone 0, so that no vertex points at constants without a bone.
        const int bone = reader.U8();
        i->bone = bone < skin.BonesNum ? bone : 0;
    }
    // Returns only now, because the bytes had to be read for the next vertex to start in the right
    // place.
    if (skin.BonesNum == 0) return;

    ClampBonesWeights(influences, end);
    const Influence &first = influences[0], &second = influences[1];
    // The vertex stores the constant at which its matrix begins, not the bone's number: bone 3
    // gives 4 * 3 + 7 = 19. This must match the layout that SetBoneConstants sends.
    vertex[kSkin] = float(4 * first.bone + kFirstBoneConstant);
    vertex[kSkin + 1] = float(4 * second.bone + kFirstBoneConstant);
    vertex[kSkin + 2] = first.weight;
    vertex[kSkin + 3] = 1 - first.weight;
}

// --- Triangles, bones, and what nobody draws

bool DRCSubObject::ReadTriangles(ByteReader& reader) {
    // Three indexes of 32 bits each make 12 bytes.
    if (!reader.Holds(gsh.TrianglesNum, 12)) return false;
    SetTrianglesNum(gsh.TrianglesNum);
    for (uint16_t& index : Indexs) {
        const uint32_t vertex = reader.U32();
        // Checked before the cut to 16 bits, which would turn 65536 into a valid-looking 0.
        if (vertex >= gsh.VertexsNum) {
            Trace("error: a triangle without its vertex");
            return false;
        }
        index = uint16_t(vertex);
    }
    return true;
}

bool DRCSubObject::ReadBones(ByteReader& reader, int count) {
    constexpr int kMatrix = 64;
    // The least that the bones can take: a length and a matrix each. The names come on top, so
    // IsCut() is asked again at the end.
    if (!reader.Holds(count, 4 + kMatrix)) return false;
    for (int i = 0; i < count; ++i) {
        BonesNames.push_back(reader.Text(reader.U32()));
        for (double& element : BonesMatrixs.emplace_back().matrix) element = reader.F32();
    }
    // Until SetBones has searched a skeleton, every bone follows its bone 0.
    BonesIndexRemap.assign(count, 0);
    return !reader.IsCut();
}

// Of the further picture coordinates only those of the lightmap are kept.
bool DRCSubObject::LoadUVData(ByteReader& reader) {
    constexpr int kPair = 8;
    const int pairs = GetAttrCount("lmuvdata");
    // The attribute counts pairs, not reals: each pair is two floats, 8 bytes.
    if (!reader.Holds(pairs, kPair)) return false;
    SetUVLMNum(pairs);
    for (float& real : UVLM_Data) real = reader.F32();
    // The count is widened before the product, which could overflow 32 bits. If the file ends in
    // here, Read finds out after the morph frames.
    for (const char* more : {"bumpuvdata", "detailuvdata"}) reader.Skip(uint64_t(GetAttrCount(more)) * kPair);
    return true;
}

void DRCSubObject::LoadMorphFrames(ByteReader& reader) const {
    // A frame holds 12 bytes for each vertex: 10 frames of 500 vertices pass over 60000 bytes.
    reader.Skip(uint64_t(GetAttrCount("morph_frames")) * gsh.VertexsNum * 12);
}

// --- Pictures

// The name that a modelling program left: its own formats stand for those of the game.
static std::string PictureName(const std::string& folder, std::string value) {
    // Lower case comes first, or the endings below would not be found: "Wall.TGA" in the folder
    // "models/" becomes "models/wall.png". The folder keeps its case.
    for (char& c : value)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    std::string name = folder + value;
    for (const auto& [theirs, ours] : {std::pair("tga", "png"), std::pair("psd", "jpg")})
        if (const size_t at = name.find(theirs); at != std::string::npos) name.replace(at, 3, ours);
    return name;
}

void DRCSubObject::ProcessMaterials(const std::string& folder, bool bChangePngToJpgA) {
    const auto load = [&](const std::string& attribute, bool bJpgA = false) -> std::shared_ptr<GTexture> {
        const std::string* value = GetAttrString(attribute);
        // A missing or empty attribute gives no picture, and Render then leaves out what would
        // carry it.
        if (!value || value->empty()) return nullptr;
        const std::string name = PictureName(folder.empty() ? "" : folder + "/", *value);
        // The ending is judged after PictureName, so a "tga" that has become "png" is also read as
        // "jpga".
        if (!bJpgA || GetFilenameExtension(name) != "png") return geo.LoadTexture(name, true);
        return geo.LoadTexture(DelFilenameExtension(name) + ".jpga", true);
    };
    // Each material has an attribute, so a damaged count can't ask for more.
    const int materials = std::min(lMaterialsNum(), int(Attr.size()));
    // MBlocksList stays empty here, which tells Render and SortTriangles to take the part as a
    // whole.
    if (materials <= 1) {
        Texture = load("material0_diffuse", bChangePngToJpgA);
        TextureLM = load("material0_lightmap");
        return;
    }
    int offset = 0;
    for (int i = 0; i < materials && offset < lTrianglesNum(); ++i) {
        const std::string material = "material" + std::to_string(i);
        // No block may reach past the list. With 100 triangles and counts of 60 and 70 the blocks
        // are 60 from 0 and 40 from 60; a third material gets none, because the loop ends at 100.
        const int triangles = std::min(GetAttrCount(material + "_triangles_num"), lTrianglesNum() - offset);
        MBlocksList.push_back({load(material + "_diffuse"), offset, triangles});
        MBlocksListLM.push_back({load(material + "_lightmap"), offset, triangles});
        offset += triangles;
    }
}
