/*
 * Turns a list of points into one piece for each point, measures the pieces, and finds places
 * along them by their share of the total length. SetPath has to come first: it builds the pieces
 * and stores their lengths and offsets, which GetPathPos searches. QBPos computes the points for
 * both measuring and finding.
 */
#include "engine/PathSpline.h"

namespace {
CVector Middle(const CVector& a, const CVector& b) {
    return {(a.x + b.x) / 2, (a.y + b.y) / 2, (a.z + b.z) / 2};
}
}  // namespace

void PathSpline::QBPos(double t, const CVector& anchor1, const CVector& anchor2, const CVector* control,
                       CVector& vres) {
    const double u = 1 - t;
    // Straight pieces end with this, and curves keep its y. vres must not be one of the anchors or
    // the control, which are read again below.
    vres = {u * anchor1.x + t * anchor2.x, u * anchor1.y + t * anchor2.y, u * anchor1.z + t * anchor2.z};
    if (!control) return;
    vres.x = u * u * anchor1.x + 2 * u * t * control->x + t * t * anchor2.x;
    vres.z = u * u * anchor1.z + 2 * u * t * control->z + t * t * anchor2.z;
}

CVector PathSpline::PathSplineSegment::At(double t) const {
    CVector point;
    QBPos(t, v0, v1, vControl ? &*vControl : nullptr, point);
    return point;
}

void PathSpline::SetPath(const std::vector<CVector>& points) {
    Reset();
    // Wraps round for an empty list, but the loop's size test keeps it from being used. Fewer than
    // two points make no pieces and a length of 0.
    const size_t last = points.size() - 1;
    for (size_t i = 0; points.size() > 1 && i <= last; ++i) {
        PathSplineSegment segment;
        // Points (0, 0, 0), (10, 0, 0) and (10, 0, 10) make a straight piece to (5, 0, 0), a curve
        // to (10, 0, 5) pulled towards the second point, and a straight rest.
        segment.v0 = i == 0 ? points[0] : Middle(points[i - 1], points[i]);
        segment.v1 = i == last ? points[last] : Middle(points[i], points[i + 1]);
        if (i > 0 && i < last) segment.vControl = points[i];
        SegmentsList.push_back(segment);
    }
    // Uses the chord count and turn factor as they are now, so set both before the path.
    fPathLen = DetPathLen(lSegmentDivNum);
}

double PathSpline::DetPathLen(int lDiv) {
    double length = 0;
    for (PathSplineSegment& segment : SegmentsList) {
        // Lengths of 5, 8 and 5 give offsets 0, 5 and 13.
        segment.fPathOffset = length;
        segment.fPathLen = DetSegLen(segment, lDiv);
        length += segment.fPathLen;
    }
    return length;
}

double PathSpline::DetSegLen(const PathSplineSegment& seg, int lDiv) const {
    // Level ends count as a straight leg, although a symmetric turn has them, too.
    if (!seg.vControl || seg.v0.x == seg.v1.x || seg.v0.z == seg.v1.z) return seg.v0.Dist(seg.v1);
    double length = 0;
    for (int k = 0; k < lDiv; ++k) length += seg.At(double(k) / lDiv).Dist(seg.At(double(k + 1) / lDiv));
    // With a factor of 2 a curve takes up twice its share of path_dist, so a steady walker passes
    // it at half speed.
    return length * fTurnDistExpand;
}

int PathSpline::GetPathPos(double path_dist, CVector& vPos, CVector& vDir) {
    lPathNextNode = -1;
    lPathSegmentHalfCode = 0;
    // Written as a negation so that not-a-number is turned away, too.
    if (!(path_dist >= 0 && path_dist <= 1)) return -1;

    // With lengths 5, 8 and 5, a path_dist of 0.5 is 9 units: piece 1, 4 units along, which
    // already counts as its second half. The search passes over pieces without length, as repeated
    // points make them, because the length is a divisor below.
    const double distance = fPathLen * path_dist;
    const int count = int(SegmentsList.size());
    int node = 0;
    while (node < count && (SegmentsList[node].fPathLen <= 0 ||
                            distance > SegmentsList[node].fPathOffset + SegmentsList[node].fPathLen))
        ++node;
    if (node == count) return -1;

    const PathSplineSegment& segment = SegmentsList[node];
    const double length = segment.fPathLen, along = std::max(distance - segment.fPathOffset, 0.0);
    const double step = length / lSegmentDivNum;
    if (along >= length / 2) lPathSegmentHalfCode = 1;
    vPos = segment.At(along / length);

    // The direction is taken from here to a point one step on; at the very end, from one step back to here.
    const bool isLast = node + 1 == count;
    CVector from = vPos, to;
    if (along + step <= length) {
        to = segment.At((along + step) / length);
    } else if (!isLast) {
        int next = node + 1;
        while (next < count && SegmentsList[next].fPathLen <= 0) ++next;
        if (next == count) return -1;
        // One step into the next piece that has a length, measured by that piece's own size.
        to = SegmentsList[next].At(1.0 / lSegmentDivNum);
    } else {
        from = segment.At((along - step) / length);
        to = vPos;
    }
    to.Sub(from);
    to.Normalize();
    vDir = to;
    if (!isLast) lPathNextNode = node + 1;
    return node;
}
