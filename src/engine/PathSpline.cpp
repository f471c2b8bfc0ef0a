#include "engine/PathSpline.h"

namespace {
CVector Middle(const CVector& a, const CVector& b) {
    return {(a.x + b.x) / 2, (a.y + b.y) / 2, (a.z + b.z) / 2};
}
}  // namespace

CVector PathSpline::Segment::At(double t) const {
    const double u = 1 - t;
    CVector point(u * v0.x + t * v1.x, u * v0.y + t * v1.y, u * v0.z + t * v1.z);
    if (vControl) {
        point.x = u * u * v0.x + 2 * u * t * vControl->x + t * t * v1.x;
        point.z = u * u * v0.z + 2 * u * t * vControl->z + t * t * v1.z;
    }
    return point;
}

double PathSpline::Segment::Measure() const {
    // Level ends count as a straight leg, although a symmetric turn has them, too.
    if (!vControl || v0.x == v1.x || v0.z == v1.z) return v0.Dist(v1);
    double length = 0;
    for (int k = 0; k < lSegmentDivNum; ++k)
        length += At(double(k) / lSegmentDivNum).Dist(At(double(k + 1) / lSegmentDivNum));
    return length;
}

void PathSpline::SetPath(const std::vector<CVector>& points) {
    SegmentsList.clear();
    fPathLen = 0;
    const size_t last = points.size() - 1;
    for (size_t i = 0; points.size() > 1 && i <= last; ++i) {
        Segment segment;
        segment.v0 = i == 0 ? points[0] : Middle(points[i - 1], points[i]);
        segment.v1 = i == last ? points[last] : Middle(points[i], points[i + 1]);
        if (i > 0 && i < last) segment.vControl = points[i];
        segment.fPathOffset = fPathLen;
        segment.fPathLen = segment.Measure();
        fPathLen += segment.fPathLen;
        SegmentsList.push_back(segment);
    }
}

int PathSpline::GetPathPos(double path_dist, CVector& vPos, CVector& vDir) {
    lPathNextNode = -1;
    lPathSegmentHalfCode = 0;
    if (!(path_dist >= 0 && path_dist <= 1)) return -1;

    const double distance = fPathLen * path_dist;
    const int count = int(SegmentsList.size());
    int node = 0;
    while (node < count && (SegmentsList[node].fPathLen <= 0 ||
                            distance > SegmentsList[node].fPathOffset + SegmentsList[node].fPathLen))
        ++node;
    if (node == count) return -1;

    const Segment& segment = SegmentsList[node];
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
