// Solids along a line: tubes and leaves.
#include <algorithm>

#include "sculpt/Solid.h"

std::vector<Vec> Bent(const std::vector<Vec>& points, int steps) {
    std::vector<Vec> line;
    const int last = int(points.size()) - 1;
    for (int i = 0; i < last; ++i) {
        const Vec &a = points[std::max(i - 1, 0)], &b = points[i], &c = points[i + 1],
                  &d = points[std::min(i + 2, last)];
        for (int k = 0; k < steps; ++k) {
            const float t = float(k) / steps;
            line.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                            (b * 3 - a - c * 3 + d) * (t * t * t)) *
                           0.5f);
        }
    }
    line.push_back(points.back());
    return line;
}

Solid Tube(const std::vector<Vec>& points, float fromRadius, float toRadius) {
    Solid tube;
    const float count = float(points.size() - 1);
    for (size_t i = 1; i < points.size(); ++i)
        tube = tube + Cone(points[i - 1], points[i], std::lerp(fromRadius, toRadius, (i - 1) / count),
                           std::lerp(fromRadius, toRadius, i / count));
    return tube;
}

Solid Blade(const Leaf& leaf) {
    // Width and direction belong to the points of the spine, so that its pieces meet without a step.
    struct Knot {
        Vec at, side;
        float half;  // of the width
    };
    std::vector<Knot> knots;
    const size_t last = leaf.spine.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        const Vec along = Unit(leaf.spine[std::min(i + 1, last)] - leaf.spine[i > 0 ? i - 1 : 0]);
        const float part = std::lerp(leaf.from, leaf.to, float(i) / last);
        knots.push_back({leaf.spine[i], Unit(leaf.side - along * Dot(leaf.side, along)),
                         leaf.width / 2 * std::sin(part * kTurn / 2)});
    }
    Solid blade;
    const float thin = leaf.thickness / 2;
    for (size_t i = 0; i < last; ++i) {
        const Knot a = knots[i], b = knots[i + 1];
        const Vec along = b.at - a.at, middle = a.at + along * 0.5f;
        const float length = std::max(Length(along), 1e-3f), inverse = 1 / (length * length);
        const float most = std::max(a.half, b.half) + thin;
        const Vec reach = Vec{1, 1, 1} * (length / 2 + most);
        blade = blade + Solid::Of(
                            [=](const Vec& p) {
                                const Vec q = p - a.at;
                                const float t = std::clamp(Dot(q, along) * inverse, 0.f, 1.f);
                                const Vec side = a.side + (b.side - a.side) * t;
                                float far = t * length, wide = Dot(q, side);
                                if (const float out = std::abs(wide); out > std::lerp(a.half, b.half, t)) {
                                    // Nearest is a place on the rim, which runs at a slant.
                                    const float slant = b.half - a.half;
                                    const float part = std::clamp((Dot(q, along) + (out - a.half) * slant) /
                                                                      (length * length + slant * slant),
                                                                  0.f, 1.f);
                                    far = part * length, wide = std::copysign(a.half + slant * part, wide);
                                }
                                return Length(q - along * (far / length) - side * wide) - thin;
                            },
                            middle - reach, middle + reach);
    }
    return blade;
}
