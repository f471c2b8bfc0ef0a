// Solids with an outline: turned on a lathe, or cut from a slab.
#include <algorithm>

#include "sculpt/Solid.h"

namespace {

float ToSegment(float x, float y, const Corner& a, const Corner& b) {
    const float ex = b.x - a.x, ey = b.y - a.y, wx = x - a.x, wy = y - a.y;
    const float t = std::clamp((wx * ex + wy * ey) / std::max(ex * ex + ey * ey, 1e-9f), 0.f, 1.f);
    return Length(wx - ex * t, wy - ey * t);
}

// To the outline of a closed shape, negative inside
float ToOutline(float x, float y, const std::vector<Corner>& corners) {
    float nearest = 1e9f;
    bool isInside = false;
    for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        const Corner &a = corners[i], &b = corners[j];
        nearest = std::min(nearest, ToSegment(x, y, a, b));
        if ((a.y > y) != (b.y > y) && x < (b.x - a.x) * (y - a.y) / (b.y - a.y) + a.x) isInside = !isInside;
    }
    return isInside ? -nearest : nearest;
}

}  // namespace

std::vector<Spot> Curved(const std::vector<Spot>& outline) {
    std::vector<Vec> points;
    for (const Spot& spot : outline) points.push_back({spot.radius, spot.height, 0});
    std::vector<Spot> curved;
    for (const Vec& point : Bent(points, 6)) curved.push_back({point.x, point.y});
    return curved;
}

Solid Lathe(const std::vector<Spot>& outline, float wall) {
    std::vector<Corner> corners;
    float widest = 0, low = 1e9f, high = -1e9f;
    for (const Spot& spot : outline) {
        corners.push_back({spot.radius, spot.height});
        widest = std::max(widest, spot.radius), low = std::min(low, spot.height),
        high = std::max(high, spot.height);
    }
    const Vec least{-widest - wall, low - wall, -widest - wall},
        most{widest + wall, high + wall, widest + wall};
    if (wall > 0)
        return Solid::Of(
            [=](const Vec& p) {
                const float radius = Length(p.x, p.z);
                float nearest = 1e9f;
                for (size_t i = 1; i < corners.size(); ++i)
                    nearest = std::min(nearest, ToSegment(radius, p.y, corners[i - 1], corners[i]));
                return nearest - wall;
            },
            least, most);
    corners.push_back({-1, corners.back().y});  // closed beyond the axis, so that it has no skin there
    corners.push_back({-1, corners.front().y});
    return Solid::Of([=](const Vec& p) { return ToOutline(Length(p.x, p.z), p.y, corners); }, least, most);
}

Solid Slab(const std::vector<Corner>& outline, float thickness, float rounding) {
    Vec low{1e9f, 1e9f, -thickness / 2}, high{-1e9f, -1e9f, thickness / 2};
    for (const Corner& corner : outline) {
        low.x = std::min(low.x, corner.x), low.y = std::min(low.y, corner.y);
        high.x = std::max(high.x, corner.x), high.y = std::max(high.y, corner.y);
    }
    return Solid::Of(
        [=](const Vec& p) {
            const float flat = ToOutline(p.x, p.y, outline) + rounding,
                        deep = std::abs(p.z) - thickness / 2 + rounding;
            return std::min(std::max(flat, deep), 0.f) + Length(std::max(flat, 0.f), std::max(deep, 0.f)) -
                   rounding;
        },
        low, high);
}
