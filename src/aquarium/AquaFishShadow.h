// The shadow of a fish: a ribbon on the ground below it that bends with its spine and fades as it rises.
#pragma once

#include <memory>

#include "engine/GMesh.h"
#include "platform/Gpu.h"

class AquaFish;
class GTexture;

class AquaFishShadow : public GMesh {
public:
    explicit AquaFishShadow(GeoS& geo);
    void Set(AquaFish& fish);  // which outlives it

    double GetZSortVal() const override { return 10000; }  // on the ground, behind everything that stands
    void Render(bool bProcessList = true) override;
    void OnInit3D() override;
    void Release() override;

private:
    void ProcessBonesSetup();
    void BuildBuffers();
    void SetNodeMatrices();

    AquaFish* fish = nullptr;
    std::shared_ptr<GTexture> ShadowTexture;
    int lNodesNum = 0;      // pieces of the ribbon; 0 until the fish has its spine
    double fNodeSizeH = 0;  // width of the ribbon, in units of the model
    GpuVertexBuffer VertexBuffer;
    GpuIndexBuffer IndexBuffer;
};
