/*
 * Turns a finished fish into the bytes of two files. ModelFile writes the mesh with its bounds
 * and, for each bone, the way from the model into that bone; BonesFile writes the tree of bones,
 * each placed in its parent by InParent. Both keep the order of the list, because vertices name
 * their bones by the number there.
 */
#include "fish/FishModel.h"

#include <iterator>

#include "engine/Quaternion.h"
#include "fish/ByteWriter.h"
#include "models/Chunk.h"

CMatrix FishModel::InParent(const Bone& bone) const {
    if (bone.parent < 0) return bone.rest;
    // Both rests are in the model, so the parent's is undone first: unturned bones at x = 0.13 and
    // 0.26 leave 0.13.
    CMatrix result = bones[bone.parent].rest;
    result.Inverse();
    result.MultM(bone.rest);
    return result;
}

std::string ModelFile(const FishModel& fish, const std::string& skin) {
    // The box grows from the first vertex, not from zero, which it might not contain; so there
    // must be at least one.
    CVector largest = fish.vertices[0].position, smallest = largest;
    for (const FishModel::Vertex& v : fish.vertices) {
        largest.Max(v.position);
        smallest.Min(v.position);
    }
    const std::pair<std::string, std::string> attributes[] = {
        {"name", "fish"},
        {"materials_num", "1"},
        {"material0_diffuse", skin},
        {"weights_on_vertex", "2"},
        {"bones_num", std::to_string(fish.bones.size())},
        {"blex", ""}};

    ByteWriter out;
    const size_t model = out.BeginChunk(CHUNK::GEOMETRY_OBJECT_HEADER);
    out.U32(1);
    const size_t mesh = out.BeginChunk(CHUNK::GEOMETRY_SUBOBJECT);
    out.U32(0).U32(uint32_t(fish.vertices.size())).U32(uint32_t(fish.triangles.size())).U32(0).U32(6);
    for (int i = 0; i < 6; ++i) out.F32(0);  // the pivot
    for (const CVector& corner : {largest, smallest}) out.F32(corner.x).F32(corner.y).F32(corner.z);
    // Half the diagonal: no vertex is farther than this from the middle of the box.
    out.F32(largest.Dist(smallest) / 2).F32(0).U32(uint32_t(std::size(attributes)));
    for (const auto& [name, value] : attributes) out.Text(name).Text(value);
    for (const FishModel::Vertex& v : fish.vertices) {
        out.U32(0).F32(v.position.x).F32(v.position.y).F32(v.position.z);
        out.F32(v.normal.x).F32(v.normal.y).F32(v.normal.z).U32(uint32_t(v.order));
        // One byte for a bone's number allows 256 bones at most. Only the share of the first bone
        // is written.
        out.F32(v.uv.x).F32(v.uv.y).F32(v.shareA).U8(uint32_t(v.boneA)).U8(uint32_t(v.boneB));
    }
    for (const auto& triangle : fish.triangles)
        for (const int vertex : triangle) out.U32(uint32_t(vertex));
    for (const FishModel::Bone& bone : fish.bones) {
        CMatrix undoRest = bone.rest;
        undoRest.Inverse();
        out.Text(bone.name).Reals32(undoRest.matrix);
    }
    out.EndChunk(mesh);
    out.EndChunk(model);
    return out.bytes;
}

std::string BonesFile(const FishModel& fish) {
    ByteWriter out;
    const size_t chunk = out.BeginChunk(CHUNK::BONESANIMATION_HEADER);
    out.U32(uint32_t(fish.bones.size())).U32(1).U32(20);
    for (const FishModel::Bone& bone : fish.bones) {
        const FishModel::Bone* parent = bone.parent < 0 ? nullptr : &fish.bones[bone.parent];
        // The lengths count the closing zero: spine_0 has 7 characters and gives 8. Without a
        // parent the second is 0, and no second name follows.
        out.U32(uint32_t(bone.name.size() + 1)).U32(parent ? uint32_t(parent->name.size() + 1) : 0);
        out.U32(1).F32(1).TextAndZero(bone.name);
        if (parent) out.TextAndZero(parent->name);
        const CMatrix inParent = fish.InParent(bone);
        Quaternion turn;
        turn.SetByMatrix(inParent);
        CVector place;
        inParent.GetPos(place);
        out.F32(turn.x).F32(turn.y).F32(turn.z).F32(turn.w).F32(place.x).F32(place.y).F32(place.z);
    }
    out.EndChunk(chunk);
    return out.bytes;
}
