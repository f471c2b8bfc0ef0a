// A decoration in the tank: a picture that stands on the floor. How far back it stands is how high its lower
// edge lies in the floor band of the background: farther back means higher, smaller, hazier, and drawn
// earlier. The player drags it, gives it one of 21 sizes, and mirrors it.
#pragma once

#include <memory>

#include "engine/GMesh.h"
#include "platform/Gpu.h"

class GTexture;
class ItemDesc;

class AquaDecor : public GMesh {
public:
    explicit AquaDecor(GeoS& geo) : GMesh(geo) {}
    void Set(const ItemDesc& desc);  // before it is placed
    const std::string& GetItemID() const;

    // --- Place: its centre, in whole pixels of the screen ---
    // The lower edge stays in the floor band.
    void SetScreenPos(double px, double py);
    void SetScreenPosByZVal(double px, double depth);  // depth in thousandths: 0 at the back, 1000 in front
    void SetPreviewPos(double px, double bottom, double scale);  // anywhere, in a tile of the shop

    // --- Size and mirror ---
    void AddUserScale(double sign);       // one step up or down, of 10 each way
    void SetUserScale(double scale = 1);  // leaves the steps alone
    void SetUserScaleSteps(int steps);    // both
    void Flip() { SetFlip(-fFlipU); }
    void SetFlip(double f);  // -1: mirrored

    bool IsCursorOver(double px, double py) const;  // what is seen there counts, not a clear corner

    double GetZSortVal() const override;
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void OnInit3D() override;
    void Release() override;

    const ItemDesc* DecorDesc = nullptr;
    int server_index = -1;               // its place in the stored layout of the tank
    int list_id = 0;                     // of its entry in the tank's record
    bool bChanged = false;               // since the layout was last written
    uint32_t dwLightColor = 0xFFFFFF;    // of the tank's light
    bool bInterfacePreviewMode = false;  // in a tile of the shop: hardly any haze

    int x = 0, y = 0;
    double fRelX = 0;       // as a part of the screen
    double fDecorZVal = 0;  // 0 at the back edge of the floor, 1 at the front edge
    double fUserScale = 1;
    int lUserScaleDiff = 0;  // steps
    double fFlipU = 1;
    static constexpr double fUserScaleDelta = 0.05;  // of a step
    int lDecorWidth = 0, lDecorHeight = 0;           // the picture
    double fDecorScale = 1;                          // as it is drawn

private:
    void ChooseShader();
    void BuildBuffers();
    void UpdateScale();
    double ClampX(double px) const;
    void SetPlace(double px, double py);

    int lDecorTexWidth = 0, lDecorTexHeight = 0;  // the picture lies in the upper left corner of its file
    std::shared_ptr<GTexture> DecorTexture;
    GpuVertexBuffer quads;
    int lQuadsNum = 0;
    bool bOutlined = false;  // they hold only what is seen of the picture
    bool bGrass = false;     // the top sways
    double fAnimFreq = 1, fAnimAmp = 0.05, fAnimPhase = 0;
    double fTime = 0;
    double fIniScale = 1, fZScale = 1;
    double fDecorZCenterVal = 0.8;  // farther back it is drawn behind the fish
    uint32_t dwFogColor = 0;
    double fFogBlendMax = 0;
};
