#include "models/TriangleCut.h"

#include <algorithm>

#include "models/CollisionBase.h"

namespace {

constexpr double kOnPlane = 0.01;

double Height(const PlaneBase& plane, const CVector& corner) {
    const double height = plane.DistanceToPlane(corner);
    return std::fabs(height) < kOnPlane ? 0 : height;
}

CVector CutEdge(const PlaneBase& plane, const CVector& from, const CVector& to) {
    CVector point;
    plane.Intersection(from, to, point);
    return point;
}

// p lies on the plane's positive side, q and r beyond it.
std::vector<Triangle> SplitTiangleA(const PlaneBase& plane, const CVector& p, const CVector& q,
                                    const CVector& r) {
    const CVector x = CutEdge(plane, p, q), y = CutEdge(plane, p, r);
    return {{p, x, y}, {x, q, r}, {x, r, y}};
}

// p and q lie on the positive side, r beyond it.
std::vector<Triangle> SplitTiangleB(const PlaneBase& plane, const CVector& p, const CVector& q,
                                    const CVector& r) {
    const CVector x = CutEdge(plane, q, r), y = CutEdge(plane, p, r);
    return {{p, q, x}, {p, x, y}, {y, x, r}};
}

// p lies on the positive side, and q or r in the plane.
std::vector<Triangle> SplitTiangleC(const PlaneBase& plane, const CVector& p, const CVector& q,
                                    const CVector& r) {
    if (Height(plane, q) < 0) {
        const CVector x = CutEdge(plane, p, q);
        return {{p, x, r}, {x, q, r}};
    }
    const CVector x = CutEdge(plane, p, r);
    return {{p, q, x}, {x, q, r}};
}

}  // namespace

TriangleSide ClassifyTriangle(const PlaneBase& plane, const Triangle& triangle) {
    int inside = 0, outside = 0;
    for (const CVector& corner : triangle) {
        const double height = Height(plane, corner);
        inside += height > 0;
        outside += height < 0;
    }
    if (inside == 0 && outside == 0) {
        CVector normal = TriangleNormal(triangle[0], triangle[1], triangle[2]);
        normal.Normalize();
        return normal.Dist(plane.normal) < kOnPlane ? TriangleSide::Positive : TriangleSide::Negative;
    }
    if (outside == 0) return TriangleSide::Positive;
    if (inside == 0) return TriangleSide::Negative;
    if (inside + outside == 2) return TriangleSide::ThroughCorner;
    return inside == 1 ? TriangleSide::OneInside : TriangleSide::TwoInside;
}

int PiecesMore(TriangleSide side) {
    switch (side) {
        case TriangleSide::OneInside:
        case TriangleSide::TwoInside:
            return 2;
        case TriangleSide::ThroughCorner:
            return 1;
        default:
            return 0;
    }
}

std::vector<Triangle> SplitTriangle(const PlaneBase& plane, const Triangle& triangle) {
    const TriangleSide side = ClassifyTriangle(plane, triangle);
    if (side == TriangleSide::Positive || side == TriangleSide::Negative) return {};

    // The lonely corner comes first, or last when it is the one outside.
    CVector p = triangle[0], q = triangle[1], r = triangle[2];
    const auto turn = [&] { std::swap(p, q), std::swap(q, r); };
    if (side == TriangleSide::TwoInside) {
        while (Height(plane, r) >= 0) turn();
        return SplitTiangleB(plane, p, q, r);
    }
    while (Height(plane, p) <= 0) turn();
    return (side == TriangleSide::OneInside ? SplitTiangleA : SplitTiangleC)(plane, p, q, r);
}
