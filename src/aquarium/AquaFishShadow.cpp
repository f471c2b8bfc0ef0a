#include "aquarium/AquaFishShadow.h"

#include <algorithm>
#include <vector>

#include "aquarium/AquaFish.h"
#include "engine/GeoS.h"

namespace {
constexpr int kReals = 9;              // of a vertex: place, picture, two matrices with their weights
constexpr int kFirstNodeConstant = 4;  // each node's matrix takes four
constexpr double kFadeHeight = 40;     // no shadow from here up
}  // namespace

AquaFishShadow::AquaFishShadow(GeoS& geo) : GMesh(geo) {
    SetShader("aqua_fish_shadow");
    SetTech("aqua_fish_shadow");
}

void AquaFishShadow::Set(AquaFish& fish) {
    this->fish = &fish;
    ShadowTexture = geo.LoadTexture("interface/fish_shadow.png", true);
}

// Once the fish has its spine. One bone alone casts no shadow.
void AquaFishShadow::ProcessBonesSetup() {
    if (lNodesNum > 0 || !fish || !fish->SpineDynamics) return;
    lNodesNum = int(fish->SpineDynamics->List.size()) - 1;
    fNodeSizeH = 0.4 * fish->SpineDynamics->GetLen();
    BuildBuffers();
}

// Two vertices at each bone, half way to the next one. The ribbon is widest behind the head.
void AquaFishShadow::BuildBuffers() {
    if (lNodesNum < 1 || !geo.context3D) return;
    std::vector<float> vertices;
    std::vector<uint16_t> indices;
    for (int i = 0; i <= lNodesNum; ++i) {
        const int next = std::min(i + 1, lNodesNum - 1 + (i < lNodesNum));
        double width = fNodeSizeH;
        for (int step = i; step != 2; step += step < 2 ? 1 : -1) width *= 0.8;
        for (const int side : {0, 1}) {
            const float z = float(width * (side - 0.5));
            for (const float value :
                 {0.f, 0.f, z, float(i) / float(lNodesNum), float(side), float(kFirstNodeConstant + 4 * i),
                  float(kFirstNodeConstant + 4 * next), 0.5f, 0.5f})
                vertices.push_back(value);
        }
    }
    for (int i = 0; i < lNodesNum; ++i)
        for (const int corner : {0, 1, 3, 0, 3, 2}) indices.push_back(uint16_t(2 * i + corner));
    VertexBuffer = geo.CreateVertexBuffer(2 * (lNodesNum + 1), kReals);
    IndexBuffer = geo.CreateIndexBuffer(int(indices.size()));
    if (VertexBuffer) geo.context3D->UploadVertices(VertexBuffer, 0, vertices);
    if (IndexBuffer) geo.context3D->UploadIndices(IndexBuffer, 0, indices);
}

// Each piece lies along its bone, seen from above.
void AquaFishShadow::SetNodeMatrices() {
    const auto& nodes = fish->SpineDynamics->List;
    CVector along{1, 0, 0};
    for (size_t j = 0; j < nodes.size(); ++j) {
        const CVector& from = nodes[std::max<size_t>(j, 1)].vPos;
        const CVector& to = nodes[std::max<size_t>(j, 1) - 1].vPos;
        if (CVector way{to.x - from.x, 0, to.z - from.z}; way.Normalize() > 0) along = way;
        const double scale = fish->fFishScale;
        CMatrix node;
        node.SetVx({along.x * scale, 0, along.z * scale});
        node.SetVy({0, scale, 0});
        node.SetVz({-along.z * scale, 0, along.x * scale});
        node.SetPosN(nodes[j].vPos.x * scale, 0, nodes[j].vPos.z * scale);
        geo.SetVertexMatrix(kFirstNodeConstant + 4 * int(j), node);
    }
}

void AquaFishShadow::Render(bool) {
    if (geo.lRenderMode != RENDER_MODE_DEFAULT || geo.bFishesOff || !geo.bShowFishes) return;
    ProcessBonesSetup();
    if (lNodesNum < 1 || !VertexBuffer || !IndexBuffer || !ShadowTexture || !ShadowTexture->bValid) return;
    const double alpha = 1 - std::clamp(fish->vPos.y / kFadeHeight, 0.0, 1.0);
    if (alpha <= 0) return;
    SetPos(fish->vPos.x, 0, fish->vPos.z);

    geo.SetTech(tech);
    geo.SetShader(shader);
    geo.SetTextures(ShadowTexture->HWTexture);
    geo.SetStreams(VertexBuffer, {{0, 3}, {3, 2}, {5, 4}});
    CMatrix onScreen;
    onScreen.SMultM(geo.VPMatrix, worldMatrix);
    geo.SetVertexMatrix(0, onScreen);
    SetNodeMatrices();
    const float constants[] = {1.f / 255, float(alpha), 4, 0};
    geo.context3D->SetFragmentConstants(0, constants);
    geo.context3D->DrawTriangles(IndexBuffer, 0, 2 * lNodesNum);
    geo.dwTrianglesRendered += 2 * lNodesNum;
    geo.dwObjectsRendered++;
}

void AquaFishShadow::OnInit3D() {
    BuildBuffers();
}

void AquaFishShadow::Release() {
    ShadowTexture = nullptr;
    if (VertexBuffer) geo.context3D->Release(VertexBuffer);
    if (IndexBuffer) geo.context3D->Release(IndexBuffer);
    VertexBuffer = {};
    IndexBuffer = {};
    GMesh::Release();
}
