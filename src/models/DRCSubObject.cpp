/*
 * Keeps a part on the GPU, hands over its bones, draws it and orders its triangles.
 * VertexBufferData and Indexs stay in memory as the source for OnInit3D, for SetCollision and for
 * each sort. For a skinned part SetBoneConstants belongs before Render, which sets only the screen
 * matrix, the streams and the pictures. Sorting moves whole triangles within Indexs, so material
 * blocks stay valid as long as a sort keeps inside one block.
 */
#include "models/DRCSubObject.h"

#include <algorithm>

#include "engine/GMesh.h"
#include "engine/GeoS.h"
#include "models/Bones.h"

void DRCSubObject::OnInit3D() {
    // Old handles go first, so that without a context or without data Render finds none and
    // returns false.
    VertexBuffer = UVLM_VertexBuffer = {};
    IndexBuffer = {};
    if (!geo.context3D || VertexBufferData.empty() || Indexs.empty()) return;
    VertexBuffer = geo.CreateVertexBuffer(lVertexsNum(), kVertexReals);
    IndexBuffer = geo.CreateIndexBuffer(int(Indexs.size()));
    if (VertexBuffer) geo.context3D->UploadVertices(VertexBuffer, 0, VertexBufferData);
    if (IndexBuffer) geo.context3D->UploadIndices(IndexBuffer, 0, Indexs);
    if (UVLM_Data.empty()) return;
    UVLM_VertexBuffer = geo.CreateVertexBuffer(int(UVLM_Data.size() / 2), 2);
    if (UVLM_VertexBuffer) geo.context3D->UploadVertices(UVLM_VertexBuffer, 0, UVLM_Data);
}

void DRCSubObject::SetBones(const Bones& skeleton) {
    // The search by name is repeated only when another tracks file comes in; skeletons that share
    // one share the numbers too.
    if (skeleton.tracksfile == RemappedFor) return;
    RemappedFor = skeleton.tracksfile;
    for (size_t i = 0; i < BonesNames.size(); ++i)
        BonesIndexRemap[i] = std::max(skeleton.GetBoneIndex(BonesNames[i]), 0);
}

void DRCSubObject::SetBoneConstants(const Bones& skeleton, double fScale) {
    // A bone takes four constants, one for each row, after the first kFirstBoneConstant. Were
    // there 128 constants, (128 - 7) / 4 = 30 bones would fit; further ones are not sent.
    constexpr size_t kMost = (Gpu::kVertexConstants - kFirstBoneConstant) / 4;
    if (skeleton.dwBonesNum == 0) return;
    SetBones(skeleton);
    std::array<float, kMost * 16> rows;
    const size_t count = std::min(BonesMatrixs.size(), kMost);
    float* out = rows.data();
    CMatrix m;
    for (size_t i = 0; i < count; ++i) {
        // The right factor acts first: a vertex goes from the model's space at rest into the
        // bone's, and from there to where the bone is now.
        m.SMultM(skeleton.GetBoneMatrix(BonesIndexRemap[i]), BonesMatrixs[i]);
        // CMatrix stores columns, the constants are rows, hence column * 4 + row. The scale leaves
        // out the last row, so it isn't lost again in a division by w.
        for (int row = 0; row < 4; ++row)
            for (int column = 0; column < 4; ++column)
                *out++ = float(m.matrix[column * 4 + row] * (row < 3 ? fScale : 1));
    }
    geo.context3D->SetVertexConstants(kFirstBoneConstant, {rows.data(), count * 16});
}

bool DRCSubObject::Render(GMesh& mesh, bool bSolidColor) const {
    if (!geo.context3D) return false;
    // Asked before the buffers, so that a hidden part counts as drawn even without them.
    if (!bRender) return true;
    if (!VertexBuffer || !IndexBuffer) return false;

    CMatrix inWorld, onScreen;
    inWorld.SMultM(mesh.worldMatrix, worldMatrix);
    onScreen.SMultM(geo.VPMatrix, inWorld);
    geo.SetVertexMatrix(0, onScreen);
    geo.SetStreams(0, VertexBuffer, {{0, 3}});
    if (!bSolidColor) geo.SetStreams(1, VertexBuffer, {{kUV, 2}});

    const auto draw = [this](GpuTexture picture, int firstTriangle, int triangles) {
        geo.SetTextureAt(0, picture);
        geo.context3D->DrawTriangles(IndexBuffer, firstTriangle * 3, triangles);
        geo.dwTrianglesRendered += triangles;
        geo.dwObjectsRendered++;
    };
    // One colour needs no pictures, so a single draw covers all materials.
    if (bSolidColor) {
        draw({}, 0, lTrianglesNum());
    } else if (MBlocksList.empty()) {
        if (Texture && Texture->bValid) draw(Texture->HWTexture, 0, lTrianglesNum());
    } else {
        for (const DRCMaterialBlock& block : MBlocksList)
            if (block.lTrianglesNum > 0 && block.Texture && block.Texture->bValid)
                draw(block.Texture->HWTexture, block.lOffset, block.lTrianglesNum);
    }
    return true;
}

void DRCSubObject::SetCollision() {
    if (collision) return;
    collision = std::make_unique<CollisionBase>();
    collision->Init(lVertexsNum(), lTrianglesNum());
    std::copy(Indexs.begin(), Indexs.end(), collision->indexes.begin());
    const float* vertex = VertexBufferData.data();
    // Only the first three of the twelve reals are taken, the position in the part's own space.
    // Later sorts of Indexs don't touch this copy.
    for (CVector& point : collision->vertexes_n) {
        point.SetN(vertex[0], vertex[1], vertex[2]);
        vertex += kVertexReals;
    }
}

// --- Drawing order

// Each material draws its own range of the list, so each range is put in order by itself.
void DRCSubObject::SortTriangles() {
    // Both ends of a range are included, so an empty one ends at -1 or just before its start, and
    // QSort does nothing.
    if (MBlocksList.empty()) return QSortByVertexColor(0, lTrianglesNum() - 1);
    for (const DRCMaterialBlock& block : MBlocksList)
        QSortByVertexColor(block.lOffset, block.lOffset + block.lTrianglesNum - 1);
}

// Largest key first; a triangle's key is that of its first vertex and twice that of its second. The order of
// equal keys is part of how models are made, so no other sort will do.
template <class Key>
static void QSort(std::vector<uint16_t>& indices, int l, int r, const Key& ofVertex) {
    const auto keyOf = [&](int triangle) {
        return ofVertex(indices[triangle * 3]) + 2 * ofVertex(indices[triangle * 3 + 1]);
    };
    while (l < r) {
        // The pivot is a place, not a key, and follows its triangle through the swaps. Keys 1, 5,
        // 3: the pivot 5 changes places with 1 and its index goes from 1 to 0; then the rest, 1,
        // 3, is turned into 3, 1.
        int left = l, right = r, pivot = (l + r) / 2;
        while (left < right) {
            const auto key = keyOf(pivot);  // "not less" and "not more" get past what is not a number
            while (left < pivot && !(keyOf(left) < key)) ++left;
            while (right > pivot && !(keyOf(right) > key)) --right;
            std::swap_ranges(&indices[left * 3], &indices[left * 3] + 3, &indices[right * 3]);
            if (left == pivot)
                pivot = right;
            else if (right == pivot)
                pivot = left;
        }
        // The smaller side by a call, the larger one by going on: the stack stays shallow.
        if (pivot - l < r - pivot) {
            QSort(indices, l, pivot - 1, ofVertex);
            l = pivot + 1;
        } else {
            QSort(indices, pivot + 1, r, ofVertex);
            r = pivot - 1;
        }
    }
}

void DRCSubObject::QSortByVertexColor(int l, int r) {
    // Keys run from 0 to 255 + 2 * 255 = 765.
    QSort(Indexs, l, r, [this](int vertex) { return int(VertexColor[vertex]); });
}

void DRCSubObject::ZQSortAxis(int axis, int firstTriangle, int lastTriangle) {
    // The range has to stay inside one material block, or triangles would change their picture.
    // The GPU gets the whole list again, as it holds its own copy.
    QSort(Indexs, firstTriangle, lastTriangle,
          [&](int vertex) { return VertexBufferData[size_t(vertex) * kVertexReals + axis]; });
    if (IndexBuffer) geo.context3D->UploadIndices(IndexBuffer, 0, Indexs);
}
