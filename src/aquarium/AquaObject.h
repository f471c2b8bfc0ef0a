// A placed model of the tank that a ray can hit. Its parts tell by their names what they are for: "collision"
// is what rays meet and is not drawn, "navi" lies over the others in a clear red, "shadow" is left out, and
// all others show their pictures in one of several kinds of light.
#pragma once

#include <array>
#include <memory>

#include "engine/GMesh.h"
#include "models/CollisionBase.h"

class DRCSubObject;
class GRCMesh;

class AquaObject : public GMesh {
public:
    enum ObjectMode {
        RENDER_MODE_DIFFUSE,  // with the object's own program
        RENDER_MODE_DL,       // DL: lit from one side, PL: by the lamp above the middle of the tank
        RENDER_MODE_DIFFUSE_CAUSTIC,
        RENDER_MODE_DL_CAUSTIC,
        RENDER_MODE_SOLID_COLOR,  // and any other number: the moving light alone
        RENDER_MODE_DEPTH,        // how high each point lies, for a shadow map
        RENDER_MODE_PL,
        RENDER_MODE_PL_CAUSTIC,
    };

    explicit AquaObject(GeoS& geo);

    void Render(bool bProcessList = true) override;  // as the engine's pass asks for it
    void RenderInMode(int mode);

    // A crossing behind the origin is no hit, even when the ray meets the object in front of it, too. The
    // normal is that of the triangle, in the object's space.
    double Ray(GRayResult& res, const CVector& vfrom, const CVector& vdir, bool bProcessList = true) override;
    void MakeBspMesh(std::vector<CVector>&, std::vector<int>&, bool) override {}

    CVector vLightDir{0, 1, 0};  // towards the light

private:
    void SetSceneConstants();
    void SetMode(int mode, const DRCSubObject& part);
    void SetLight(const CMatrix& inWorld);
    void RenderNavi(const GRCMesh& model, int part);
    bool IsCollisionSource(const DRCSubObject& part) const;

    std::unique_ptr<CollisionBase> collision;  // none before the first drawing
    bool bNoCollisionObject = false;           // the model names none: its first part serves
    double fTime = 0;                          // seconds drawn
};
