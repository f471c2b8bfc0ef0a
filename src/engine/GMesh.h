// A model placed in the scene: a handle of the model library, a position, angles, and the program and
// render-state set with which it is drawn. Base of everything that swims and stands in the tank. Drawing
// doesn't reach its children.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/CMatrix.h"
#include "engine/Core.h"
#include "platform/Transport.h"

class GeoS;
class GShader;
class GTech;

// Angles and place of one part of a model, on top of the model's own.
struct SubObjectControl {
    CVector vAng, vPos;
};

class GMesh : public Core {
public:
    enum RenderMode {  // for subclasses that can be drawn in several ways
        MESH_RENDER_MODE_DEFAULT,
        MESH_RENDER_MODE_XRAY,
        MESH_RENDER_MODE_ALPHA_CHANNEL,
        MESH_RENDER_MODE_PROXY_GEOMETRY,
    };

    explicit GMesh(GeoS& geo);
    ~GMesh() override;

    // What is drawn, and how
    void SetGeometry(const std::string& filename = "", bool bChangePngToJpgA = false);  // "": nothing
    void SetGeometryFromByteData(std::shared_ptr<Bytes> bytes, const std::string& filename = "",
                                 bool bChangePngToJpgA = false);
    void SetShader(std::string_view name);
    void SetTech(std::string_view name);
    void SetRenderMode(RenderMode mode) { lRenderMode = mode; }

    // Where
    void SetPos(double x, double y, double z) { SetPosV({x, y, z}); }
    void SetPosV(const CVector& pos);
    void SetAng(double x, double y, double z);    // turned about x first, then y, then z
    void SetScale(double x, double y, double z);  // for subclasses: the world matrix has no scale

    // Controls of the model's parts, for subclasses that move them
    void SetSubObjectsControlsList(int size = -1);  // -1: one for each part that the model has now
    void ClearSubObjectsControlsList() { SubObjectsControlsList.clear(); }
    SubObjectControl* GetSubObjectsControl(int index);  // null outside the list

    void Render(bool bProcessList = true) override;
    void Release() override;
    double GetZSortVal() const override { return vPos.z; }

    GeoS& geo;
    int lRCMesh = -1;  // -1: no model
    GShader* shader = nullptr;
    GTech* tech = nullptr;
    RenderMode lRenderMode = MESH_RENDER_MODE_DEFAULT;
    CVector vPos, vAng, vScale{1, 1, 1};
    bool bScale = false;  // vScale isn't 1, 1, 1
    CMatrix worldMatrix, worldMatrixInv;

protected:
    void UpdateWorldMatrix();
    void ReleaseRCMesh();

    std::vector<SubObjectControl> SubObjectsControlsList;
    // Fragment constant 1; the last is the alpha threshold.
    std::array<float, 4> VectorData{0, 0, 0, 1.f / 255};
};
