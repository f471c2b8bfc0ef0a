// A flake of fish food: it sinks and turns, fades away when nobody has eaten it, and is always drawn before
// everything else in the tank.
#pragma once

#include <memory>

#include "engine/GMesh.h"
#include "platform/Gpu.h"

class GTexture;

class AquaFood : public GMesh {
public:
    AquaFood(GeoS& geo, int id);

    double GetZSortVal() const override { return -10000; }
    void ProcessFrame(bool bProcessList = true) override;
    void Render(bool bProcessList = true) override;
    void OnInit3D() override;
    void Release() override;

    // Under a point of the screen, with its lower edge within the floor band, as a decoration stands.
    void SetScreenPos(double x, double y);

    const int lFoodID;
    bool bUsed = false;        // a fish has eaten it
    bool bNeedDelete = false;  // the tank takes it out

private:
    std::shared_ptr<GTexture> DecorTexture;
    GpuVertexBuffer quad;
    double fTime = 0, fTimeMax;     // seconds; a flake that is drawn ages twice as fast
    double fFallSpeed;              // units a second
    double fAngle, fRotationSpeed;  // radians
    double fFadeAlpha = 1;
};
