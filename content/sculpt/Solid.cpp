/*
 * Builds shapes as functions from a place to its distance from the skin, each with a box around
 * it. The bodies make one piece apiece through Solid::Of. Moving, turning and stretching don't
 * touch a shape: they wrap its function in one that takes the asked place back to where the shape
 * was made, and carry the box forward. Everything is captured by value, so a solid outlives what
 * it was made from.
 */
#include "sculpt/Solid.h"

#include <algorithm>
#include <utility>

#include "base/Random.h"

// ---- Moving what is there

namespace {

// The box around a box whose corners have been moved.
Solid::Piece Changed(const Solid::Piece& piece, std::function<float(const Vec&)> distance,
                     const std::function<Vec(const Vec&)>& move) {
    // The eighth corner; the loop below goes through the other seven, as only i = 7 would give
    // `low` in all three directions.
    const Vec first = move(piece.low);
    Solid::Piece changed{std::move(distance), first, first};
    for (int i = 0; i < 7; ++i) {
        const Vec corner = move({i & 1 ? piece.low.x : piece.high.x, i & 2 ? piece.low.y : piece.high.y,
                                 i & 4 ? piece.low.z : piece.high.z});
        changed.low = Least(changed.low, corner), changed.high = Most(changed.high, corner);
    }
    return changed;
}

}  // namespace

Solid Solid::Moved(const Vec& by) const {
    Solid moved;
    for (const Piece& piece : pieces)
        moved.pieces.push_back({[distance = piece.distance, by](const Vec& p) { return distance(p - by); },
                                piece.low + by, piece.high + by});
    return moved;
}

Solid Solid::Turned(float aboutX, float aboutY, float aboutZ) const {
    const auto turn = [=](const Vec& v) { return ::Turned(v, aboutX, aboutY, aboutZ); };
    // A turn back is the same matrix on its side.
    const Vec x = turn({1, 0, 0}), y = turn({0, 1, 0}), z = turn({0, 0, 1});
    Solid turned;
    for (const Piece& piece : pieces)
        turned.pieces.push_back(Changed(
            piece,
            [distance = piece.distance, x, y, z](const Vec& p) {
                // Undoes the turn. If the x axis was turned to {0, 1, 0}, then a place at {0, 5,
                // 0} is looked up at x = 5. Lengths stay as they are, so the distance needs no
                // correction.
                return distance({Dot(p, x), Dot(p, y), Dot(p, z)});
            },
            turn));
    return turned;
}

Solid Solid::Scaled(float factor) const {
    return Stretched({factor, factor, factor});
}

Solid Solid::Stretched(const Vec& f) const {
    // The smallest factor keeps the distance from being more than it is, which could carry a step
    // through the skin. A ball of radius 10 stretched by {3, 1, 1} gives 10 at {60, 0, 0}, where
    // 30 are free. No factor may be 0; a negative one mirrors, and its absolute value keeps inside
    // and outside apart.
    const float least = std::min({std::abs(f.x), std::abs(f.y), std::abs(f.z)});
    Solid stretched;
    for (const Piece& piece : pieces)
        stretched.pieces.push_back(Changed(
            piece,
            [distance = piece.distance, f, least](const Vec& p) {
                return distance({p.x / f.x, p.y / f.y, p.z / f.z}) * least;
            },
            [f](const Vec& p) {
                return Vec{p.x * f.x, p.y * f.y, p.z * f.z};
            }));
    return stretched;
}

Solid operator+(Solid a, const Solid& b) {
    // Pieces are only lined up, not melted together, and each keeps its own box.
    a.pieces.insert(a.pieces.end(), b.pieces.begin(), b.pieces.end());
    return a;
}

// ---- Bodies

Solid Solid::Of(std::function<float(const Vec&)> distance, const Vec& low, const Vec& high) {
    return {{{std::move(distance), low, high}}};
}

Solid Ball(const Vec& center, float radius) {
    const Vec r{radius, radius, radius};
    return Solid::Of([=](const Vec& p) { return Length(p - center) - radius; }, center - r, center + r);
}

Solid Egg(const Vec& center, const Vec& r) {
    return Solid::Of(
        [=](const Vec& p) {
            const Vec q = p - center;
            const Vec a{q.x / r.x, q.y / r.y, q.z / r.z}, b{a.x / r.x, a.y / r.y, a.z / r.z};
            const float k = Length(a);
            // A close guess, exact along the axes: with radii {10, 20, 10} a place at {20, 0, 0}
            // has k = 2 and gives 2 * 1 / 0.2 = 10. In the very middle this would be 0 / 0, so the
            // smallest radius stands in.
            return k < 1e-4f ? -std::min({r.x, r.y, r.z}) : k * (k - 1) / std::max(Length(b), 1e-6f);
        },
        center - r, center + r);
}

Solid Block(const Vec& center, const Vec& size, float rounding) {
    // A smaller block, blown up again by `rounding`, which must not be more than half the shortest
    // side. With 60 and a rounding of 6 the core reaches to 24, and a place at 40 gets 16 - 6 =
    // 10.
    const Vec half = size * 0.5f, core = half - Vec{rounding, rounding, rounding};
    return Solid::Of(
        [=](const Vec& p) {
            const Vec q = p - center;
            const Vec d{std::abs(q.x) - core.x, std::abs(q.y) - core.y, std::abs(q.z) - core.z};
            return Length({std::max(d.x, 0.f), std::max(d.y, 0.f), std::max(d.z, 0.f)}) +
                   std::min(std::max({d.x, d.y, d.z}), 0.f) - rounding;
        },
        center - half, center + half);
}

Solid Cone(const Vec& from, const Vec& to, float fromRadius, float toRadius) {
    const Vec along = to - from;
    // The lower bound keeps this finite when both ends are at the same place.
    const float inverse = 1 / std::max(Dot(along, along), 1e-6f);
    // Where it narrows, the nearest place lies a little further on than the foot of the perpendicular.
    const float lean = (fromRadius - toRadius) * std::sqrt(inverse);
    const float most = std::max(fromRadius, toRadius);
    // The larger radius at both ends: roomy at the thin one, but nothing sticks out.
    const Vec reach{most, most, most};
    return Solid::Of(
        [=](const Vec& p) {
            const Vec q = p - from;
            const float foot = Dot(q, along) * inverse;
            const float away = Length(q - along * foot) * std::sqrt(inverse);
            const float t = std::clamp(foot + away * lean, 0.f, 1.f);
            return Length(q - along * t) - std::lerp(fromRadius, toRadius, t);
        },
        Least(from, to) - reach, Most(from, to) + reach);
}

// Cut by chance from all sides, with worn edges
Solid Boulder(const Vec& center, const Vec& radii, int seed) {
    struct Cut {
        Vec normal;
        float depth;
    };
    constexpr int kCuts = 15;
    // Seeded by `seed` alone, so the same seed gives the same stone. Each cut draws first its
    // turn, then its depth; another order would reshape every boulder.
    Random random{uint64_t(seed) * 7919 + 5};
    std::vector<Cut> cuts;
    for (int i = 0; i < kCuts; ++i) {
        // Evenly over a ball, each a little off its place
        const float height = 1 - (i + 0.5f) * 2 / kCuts, around = i * 2.4f + float(random.Next()) * 0.9f;
        const float aside = std::sqrt(1 - height * height);
        cuts.push_back({Unit({std::cos(around) * aside, height, std::sin(around) * aside}),
                        0.82f + 0.18f * float(random.Next())});
    }
    const float least = std::min({radii.x, radii.y, radii.z});
    return Solid::Of(
        [=](const Vec& p) {
            const Vec q{(p.x - center.x) / radii.x, (p.y - center.y) / radii.y, (p.z - center.z) / radii.z};
            constexpr float kWorn = 22;  // the higher, the sharper are the edges
            float depths[kCuts], most = -1e9f, sum = 0;
            for (int i = 0; i < kCuts; ++i)
                most = std::max(most, depths[i] = Dot(q, cuts[i].normal) - cuts[i].depth);
            // A soft maximum, which wears the edges off. Where two cuts are equally near, the sum
            // is 2 and adds ln 2 / 22, about 0.03 of a radius. Taking `most` out first keeps the
            // powers at 1 or below, and its own share makes the sum at least 1. Cuts more than 0.2
            // behind would add about 0.01 at most and are left out.
            for (const float depth : depths)
                if (depth > most - 0.2f) sum += std::exp(kWorn * (depth - most));
            return (most + std::log(sum) / kWorn) * least;
        },
        center - radii * 1.15f, center + radii * 1.15f);
}

Solid Crystal(const Vec& foot, const Vec& tip, float radius, int sides) {
    const Vec along = Unit(tip - foot);
    // Any direction square to the crystal will do, but a cross product with a nearly parallel axis
    // would vanish, hence the other axis for one that lies along z.
    const Vec across = Unit(Cross(along, std::abs(along.z) > 0.9f ? Vec{1, 0, 0} : Vec{0, 0, 1}));
    const Vec third = Cross(along, across);
    const float length = Length(tip - foot);
    std::vector<Vec> facets;
    for (int i = 0; i < sides; ++i) {
        const float around = (i + 0.3f) * kTurn / sides;
        facets.push_back(across * std::cos(around) + third * std::sin(around));
    }
    constexpr float kSteep = 0.8f;  // of the point, as a sine
    const Vec reach{radius * 1.2f, radius * 1.2f, radius * 1.2f};
    return Solid::Of(
        [=](const Vec& p) {
            const Vec q = p - foot;
            const float high = Dot(q, along);
            float side = -1e9f;
            for (const Vec& facet : facets) side = std::max(side, Dot(q, facet));
            // The facets lean in with a normal of 0.8 outwards and 0.6 upwards, which has length 1
            // and so measures true distances. With a radius of 6 the point begins 8 below the tip,
            // as 6 * 0.8 = 8 * 0.6.
            const float point = side * kSteep + (high - length) * std::sqrt(1 - kSteep * kSteep);
            return std::max({side - radius, point, -high});
        },
        Least(foot, tip) - reach, Most(foot, tip) + reach);
}

Solid Hoop(const Vec& center, float radius, float thickness) {
    const Vec reach{radius + thickness, thickness, radius + thickness};
    return Solid::Of(
        [=](const Vec& p) {
            const Vec q = p - center;
            // First the distance to the circle in the middle of the ring, then less its thickness,
            // which is a radius as well. With 14 and 4 the hole is 10 wide from the centre, and
            // the outer rim lies at 18.
            return Length(Length(q.x, q.z) - radius, q.y) - thickness;
        },
        center - reach, center + reach);
}
