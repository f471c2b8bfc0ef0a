/*
 * Turns the design's curve into points one unit apart and carries points and directions from the
 * straight fish over to it. Bend rotates a point about the place where its part grows, by way of
 * Turn, and then moves it to that place on the line. Without an axis the line stays empty, and
 * both return what they were given.
 */
#include "fish/FishAxis.h"

#include <algorithm>
#include <cmath>

#include "fish/FishFin.h"

FishAxis::FishAxis(const FishDesign& design) {
    if (design.axis.empty()) return;
    constexpr int kSteps = 4000;
    Point last = design.axis[0];
    double way = 0;
    for (int i = 0; i <= kSteps; ++i) {
        const Point p = PointOnCurve(design.axis, double(i) / kSteps);
        way += Distance(last, p);
        // The first point is stored at way 0, the next once way reaches 1, and so on, so the index
        // is the distance. The design's y points down, z up.
        if (way >= double(line.size())) line.push_back({p.x, -p.y});
        last = p;
    }
}

// Beyond both ends the line goes on straight.
FishAxis::Place FishAxis::At(double way) const {
    // Only the index is clamped, not the fraction. With 10 points, way 12 gives i = 8 and f = 4,
    // which extends the last piece.
    const size_t i = size_t(std::clamp(way, 0.0, double(line.size() - 2)));
    const double f = way - double(i);
    return {std::lerp(line[i].x, line[i + 1].x, f), std::lerp(line[i].z, line[i + 1].z, f)};
}

FishAxis::Place FishAxis::ForwardAt(double x) const {
    constexpr double kReach = 1.5;  // smooth from step to step
    const Place a = At(x - kReach), b = At(x + kReach);
    const double length = std::hypot(b.x - a.x, b.z - a.z);
    return {(b.x - a.x) / length, (b.z - a.z) / length};
}

CVector FishAxis::Bend(const CVector& straight, double where) const {
    if (line.empty()) return straight;
    const Place middle = At(where);
    CVector place = Turn({straight.x - where, straight.y, straight.z}, where);
    place.AddN(middle.x, 0, middle.z);
    return place;
}

CVector FishAxis::Turn(const CVector& direction, double where) const {
    if (line.empty()) return direction;
    const Place forward = ForwardAt(where);
    // A rotation about the y axis: forward (1, 0) changes nothing, (0, 1) turns tailward into up.
    return {direction.x * forward.x - direction.z * forward.z, direction.y,
            direction.x * forward.z + direction.z * forward.x};
}
