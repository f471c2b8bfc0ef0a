// The points p with normal . p + d = 0. Not usable before both are set.
#pragma once

#include <limits>

#include "engine/CVector.h"

class PlaneBase {
public:
    // Positive on the normal's side.
    double DistanceToPlane(const CVector& v) const { return normal.Dot(v) + d; }

    // Where the segment meets the plane. False, and res untouched, when both ends lie on one side.
    bool Intersection(const CVector& src, const CVector& dst, CVector& res) const {
        const double d1 = DistanceToPlane(src), d2 = DistanceToPlane(dst);
        if (d1 * d2 > 0) return false;
        CVector way = dst;
        way.Sub(src);
        way.Mult(d1 != d2 ? d1 / (d1 - d2) : 0);
        res = src;
        res.Add(way);
        return true;
    }

    CVector normal;
    double d = std::numeric_limits<double>::quiet_NaN();
};
