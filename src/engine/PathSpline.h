// A smooth path through a list of points: straight at both ends, and round every inner point a curve between
// the middles of its two legs. The curves bend in x and z only; y runs evenly along each piece.
#pragma once

#include <optional>
#include <vector>

#include "engine/CVector.h"

class PathSpline {
public:
    void SetPath(const std::vector<CVector>& points);
    double GetPathLen() const { return fPathLen; }

    // The position and direction at a part of the length, 0 to 1. Returns the index of the point that is
    // nearest along the path, -1 when there is no such place.
    int GetPathPos(double path_dist, CVector& vPos, CVector& vDir);

    // Written by GetPathPos
    int lPathNextNode = -1;        // the point after the returned one, -1 for none
    int lPathSegmentHalfCode = 0;  // 1 past the middle of the piece

private:
    static constexpr int lSegmentDivNum = 20;  // chords that measure a curve; also the step for directions

    struct Segment {
        CVector v0, v1;
        std::optional<CVector> vControl;  // none: straight
        double fPathLen = 0, fPathOffset = 0;

        CVector At(double t) const;
        double Measure() const;
    };

    std::vector<Segment> SegmentsList;  // one for each point
    double fPathLen = 0;
};
