// Cuts a triangle along a plane, for trees whose cells share no triangle.
#pragma once

#include <array>
#include <vector>

#include "engine/PlaneBase.h"

enum class TriangleSide {
    Positive = 0,   // on the side of the plane's normal; also in the plane and facing as it does
    OneInside = 1,  // one corner there, two beyond
    TwoInside = 2,
    Negative = 3,
    ThroughCorner = 4,  // one corner on either side and one in the plane
};
using Triangle = std::array<CVector, 3>;

TriangleSide ClassifyTriangle(const PlaneBase& plane, const Triangle& triangle);
int PiecesMore(TriangleSide side);  // triangles that a cut adds

// The pieces on the positive side come first; all face as the triangle does. None when it isn't cut.
std::vector<Triangle> SplitTriangle(const PlaneBase& plane, const Triangle& triangle);
