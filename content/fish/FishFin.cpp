/*
 * Lays fins out in the side view. PointOnCurve draws a smooth line through given points; FinPoint
 * runs along root, tip and the optional middle for u, then from root to tip for v. FinWidth and
 * FinLength add up distances between such points.
 */
#include "fish/FishFin.h"

#include <algorithm>
#include <cmath>

// Needs two points or more, for each end is extended by mirroring its neighbour. With four points,
// t = 0.5 gives place 1.5, half way between points 1 and 2.
Point PointOnCurve(const std::vector<Point>& points, double t) {
    const int last = int(points.size()) - 1;
    const double place = std::clamp(t, 0.0, 1.0) * last;
    // Stops at the last but one, so that t = 1 gives f = 1 there and blend returns the last point.
    const int i = std::min(int(place), last - 1);
    const float f = float(place - i);
    const auto at = [&](int k) {
        if (k < 0) return Point{2 * points[0].x - points[1].x, 2 * points[0].y - points[1].y};
        if (k > last)
            return Point{2 * points[last].x - points[last - 1].x, 2 * points[last].y - points[last - 1].y};
        return points[k];
    };
    const auto blend = [f](float a, float b, float c, float d) {
        return b + 0.5f * f * (c - a + f * (2 * a - 5 * b + 4 * c - d + f * (3 * (b - c) + d - a)));
    };
    const Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
    return {blend(a.x, b.x, c.x, d.x), blend(a.y, b.y, c.y, d.y)};
}

float Distance(const Point& a, const Point& b) {
    return std::hypot(a.x - b.x, a.y - b.y);
}

Point FinPoint(const FishDesign::Fin& fin, double u, double v) {
    const Point root = PointOnCurve(fin.root, u), tip = PointOnCurve(fin.tip, u);
    // The first and the last ray end at 0.7 of their way; at u = 0.5 nothing is lost.
    v *= 1 - 0.3 * std::pow(std::fabs(2 * u - 1), 5);  // no sharp corners
    if (fin.over.empty()) return {float(std::lerp(root.x, tip.x, v)), float(std::lerp(root.y, tip.y, v))};

    const Point over = PointOnCurve(fin.over, u);  // the parabola through all three
    const auto bent = [v](double a, double b, double c) {
        return float(a * (1 - v) * (1 - 2 * v) + b * 4 * v * (1 - v) + c * v * (2 * v - 1));
    };
    return {bent(root.x, over.x, tip.x), bent(root.y, over.y, tip.y)};
}

float FinWidth(const FishDesign::Fin& fin, double v) {
    constexpr int kSteps = 6;
    float width = 0;
    for (int i = 0; i < kSteps; ++i)
        width += Distance(FinPoint(fin, double(i) / kSteps, v), FinPoint(fin, double(i + 1) / kSteps, v));
    return width;
}

float FinLength(const FishDesign::Fin& fin) {
    float longest = 0;
    // The outermost rays are left out, as FinPoint shortens them. Two pieces for each ray let a
    // bent one count as longer.
    for (const double u : {0.1, 0.3, 0.5, 0.7, 0.9}) {
        const Point middle = FinPoint(fin, u, 0.5);
        longest =
            std::max(longest, Distance(FinPoint(fin, u, 0), middle) + Distance(middle, FinPoint(fin, u, 1)));
    }
    return longest;
}
