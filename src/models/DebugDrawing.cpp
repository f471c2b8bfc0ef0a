// What developers want to see over the finished frame: skeletons, and the trees of ray tests.
#include "engine/GeoS.h"
#include "models/Bones.h"
#include "models/CollisionNode.h"

namespace {

void StartLines(GeoS& geo) {
    geo.SetTech(geo.NewTech("font"));
    geo.SetTextures();
}

void DrawLine(GeoS& geo, const CVector& from, const CVector& to) {  // in the world
    double x0, y0, x1, y1;
    geo.World2Screen(from, x0, y0);
    geo.World2Screen(to, x1, y1);
    geo.DisplayLine(x0, y0, x1, y1);
}

void DrawBox(GeoS& geo, const CVector& min, const CVector& max) {
    // Each corner is a number of three bits: x, y and z at their largest.
    const auto corner = [&](int bits) {
        return CVector(bits & 1 ? max.x : min.x, bits & 2 ? max.y : min.y, bits & 4 ? max.z : min.z);
    };
    for (int bits = 0; bits < 8; ++bits)
        for (const int way : {1, 2, 4})
            if (!(bits & way)) DrawLine(geo, corner(bits), corner(bits | way));
}

}  // namespace

void Bones::Render(const CMatrix& viewProjection) const {
    constexpr double kAxis = 0.15;
    constexpr uint32_t kWayToParent = 0x80FFFF00;
    constexpr std::pair<uint32_t, void (CMatrix::*)(CVector&) const> kAxes[] = {
        {0xFFFF0000, &CMatrix::GetVx}, {0xFF00FF00, &CMatrix::GetVy}, {0xFF0000FF, &CMatrix::GetVz}};
    const auto onScreen = [&](const CVector& point) {
        CVector pixel;
        viewProjection.Projection(point, pixel, geo.lWidth / 2.0, geo.lHeight / 2.0);
        return pixel;
    };

    StartLines(geo);
    for (int i = 0; i < dwBonesNum; ++i) {
        CVector place;
        BonesMatrixs[i].GetPos(place);
        const CVector at = onScreen(place);
        if (const int parent = MatrixParentIndex[i]; parent >= 0) {
            CVector parentPlace;
            BonesMatrixs[parent].GetPos(parentPlace);
            const CVector to = onScreen(parentPlace);
            geo.SetColorFill(kWayToParent);
            geo.DisplayLine(at.x, at.y, to.x, to.y);
        }
        for (const auto& [color, getAxis] : kAxes) {
            CVector end;
            (BonesMatrixs[i].*getAxis)(end);
            end.Mult(kAxis);
            end.Add(place);
            const CVector to = onScreen(end);
            geo.SetColorFill(color);
            geo.DisplayLine(at.x, at.y, to.x, to.y, 2);
        }
        geo.SetColorFill(0xFFFF0000);
        geo.DisplayCircle(at.x - 2, at.y - 2, 4, 4);
    }
}

void CollisionNode::Render() const {
    if (rules.bFitted || !node_indexes.empty()) {
        StartLines(geo);
        geo.SetColorFill(0xFF000000 | dwColor);
        DrawBox(geo, _v_min, _v_max);
    }
    if (rules.bFitted && dwTFrame + 1 >= geo.dwFrame) RenderT();
    if (IsLeaf()) return;
    posChild->Render();
    negChild->Render();
}

void CollisionNode::RenderT() const {
    StartLines(geo);
    geo.SetColorFill(rules.bFitted ? 0xFFFF4040 : 0xFF800000 | dwColor);
    for (size_t i = 0; i < node_indexes.size(); i += 3)
        for (int side = 0; side < 3; ++side)
            DrawLine(geo, soup.vertexes[node_indexes[i + side]],
                     soup.vertexes[node_indexes[i + (side + 1) % 3]]);
}
