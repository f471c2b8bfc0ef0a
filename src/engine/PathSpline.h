// A smooth path through a list of points: straight at both ends, and round every inner point a curve between
// the middles of its two legs. The curves bend in x and z only; y runs evenly along each piece.
#pragma once

#include <optional>
#include <vector>

#include "engine/CVector.h"

class PathSpline {
public:
    void SetPath(const std::vector<CVector>& points);
    void Reset() { SegmentsList.clear(); }  // no path; its length stays known
    double GetPathLen() const { return fPathLen; }
    double DetPathLen(int lDiv);  // measures every piece anew, curves by so many chords

    // The position and direction at a part of the length, 0 to 1. Returns the index of the point that is
    // nearest along the path, -1 when there is no such place.
    int GetPathPos(double path_dist, CVector& vPos, CVector& vDir);

    // The point at 0 to 1 of a piece. Without a control point it is straight.
    static void QBPos(double value, const CVector& anchor1, const CVector& anchor2, const CVector* control,
                      CVector& vres);

    double fTurnDistExpand = 1;  // makes curves count as longer than they are
    int lSegmentDivNum = 20;     // chords that measure a curve; also the step for directions

    // Written by GetPathPos
    int lPathNextNode = -1;        // the point after the returned one, -1 for none
    int lPathSegmentHalfCode = 0;  // 1 past the middle of the piece

private:
    struct PathSplineSegment {
        CVector v0, v1;
        std::optional<CVector> vControl;  // none: straight
        double fPathLen = 0, fPathOffset = 0;

        CVector At(double t) const;
    };
    double DetSegLen(const PathSplineSegment& seg, int lDiv) const;

    std::vector<PathSplineSegment> SegmentsList;  // one for each point
    double fPathLen = 0;
};
