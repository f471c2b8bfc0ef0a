#include "models/OBB.h"

#include "engine/PlaneBase.h"

void OBB::Set(const CVector& min, const CVector& max) {
    Vertexs[VMIN] = min;
    Vertexs[VMAX] = max;
    Update();
}

void OBB::Update() {
    const CVector min = Vertexs[VMIN], max = Vertexs[VMAX];
    Vertexs[1] = {max.x, min.y, min.z};
    Vertexs[2] = {max.x, min.y, max.z};
    Vertexs[3] = {min.x, min.y, max.z};
    Vertexs[5] = {min.x, max.y, max.z};
    Vertexs[6] = {min.x, max.y, min.z};
    Vertexs[7] = {max.x, max.y, min.z};
}

void OBB::BuildByVertexsWO(std::span<const float> reals, int stride) {
    if (stride < 3 || reals.size() < size_t(stride)) return;
    CVector min(reals[0], reals[1], reals[2]), max = min;
    for (size_t i = 0; i + stride <= reals.size(); i += stride) {
        const CVector point(reals[i], reals[i + 1], reals[i + 2]);
        min.Min(point);
        max.Max(point);
    }
    Set(min, max);
}

void OBB::GetCenter(CVector& center) const {
    center = Vertexs[VMIN];
    center.Add(Vertexs[VMAX]);
    center.Mult(0.5);
}

double OBB::GetVolume() const {
    CVector size = Vertexs[VMAX];
    size.Sub(Vertexs[VMIN]);
    return std::fabs(size.x * size.y * size.z);
}

double OBB::Ray(const CVector& from, const CVector& to, const CMatrix& world) const {
    const CVector &min = Vertexs[VMIN], &max = Vertexs[VMAX];
    const struct {
        CVector normal;
        double d;
    } faces[] = {{{0, 1, 0}, -max.y}, {{1, 0, 0}, -max.x}, {{-1, 0, 0}, min.x},
                 {{0, 0, 1}, -max.z}, {{0, 0, -1}, min.z}, {{0, -1, 0}, min.y}};
    const auto within = [](double low, double value, double high) { return value >= low && value <= high; };

    CVector start, end, cross;
    world.MultInv2Dest(from, start);
    world.MultInv2Dest(to, end);
    for (const auto& face : faces) {
        PlaneBase plane;
        plane.normal = face.normal;
        plane.d = face.d;
        if (plane.Intersection(start, end, cross) && (face.normal.x != 0 || within(min.x, cross.x, max.x)) &&
            (face.normal.y != 0 || within(min.y, cross.y, max.y)) &&
            (face.normal.z != 0 || within(min.z, cross.z, max.z)))
            return cross.Dist(start);
    }
    return -1;
}
