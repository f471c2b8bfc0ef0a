/*
 * Describes a shape by functions that take a place in space and return how far its skin is,
 * negative inside. The body makers hand One such a function and a box around the shape, and get a
 * Solid of one piece; joining only appends pieces, so Tube and Blade become chains of short ones.
 * Moving, turning and stretching wrap the old function in a new one that carries the asked place
 * back, while the box is carried forward. The functions hold copies of what they need, so a Solid
 * outlives its arguments. Noise and Dots draw on a hash alone, so equal input gives equal output.
 */
#include "decor/Solid.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "base/Random.h"

constexpr float kDegree = std::numbers::pi_v<float> / 180;

float Length(const Vec& v) {
    return std::sqrt(Dot(v, v));
}

Vec Unit(const Vec& v) {
    // The floor under the length keeps a zero vector from being divided by zero: it comes back as
    // zero, not as a unit vector, and callers such as Blade have to reckon with that.
    return v * (1 / std::max(Length(v), 1e-6f));
}

Vec Cross(const Vec& a, const Vec& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

Vec Turned(const Vec& v, float aboutX, float aboutY, float aboutZ) {
    const auto turn = [](float& a, float& b, float degrees) {
        const float c = std::cos(degrees * kDegree), s = std::sin(degrees * kDegree), old = a;
        // The first assignment overwrites a, so the second has to read its former value from old.
        // A positive turn carries the first argument's axis towards the second's: 90 about x takes
        // y to z, about y takes z to x, about z takes x to y.
        a = old * c - b * s, b = old * s + b * c;
    };
    Vec r = v;
    turn(r.y, r.z, aboutX);
    turn(r.z, r.x, aboutY);
    turn(r.x, r.y, aboutZ);
    return r;
}

// std::hypot guards against numbers that never come here, which takes it ten times as long.
static float Hypotenuse(float a, float b) {
    return std::sqrt(a * a + b * b);
}

// ---- Chance

static uint32_t Hash(int x, int y, int z, int seed) {
    // Casting to unsigned first makes negative cells wrap in a defined way, and the products may
    // overflow freely. A different factor for each axis keeps (1, 2, 3) and (3, 2, 1) from giving
    // the same value.
    uint32_t h = uint32_t(x) * 0x8DA6B343u ^ uint32_t(y) * 0xD8163841u ^ uint32_t(z) * 0xCB1AB31Fu ^
                 uint32_t(seed) * 0x9E3779B1u;
    h = (h ^ h >> 15) * 0x2C1B3C6Du;
    h = (h ^ h >> 12) * 0x297A2D39u;
    return h ^ h >> 15;
}
static float Chance(int x, int y, int z, int seed) {
    // 24 bits are as many as a float holds exactly, so both ends, 0 and 1, can be reached and
    // nothing is rounded beyond them.
    return float(Hash(x, y, z, seed) & 0xFFFFFF) / 0xFFFFFF;
}

// Sums layers of smoothed chance, each with half the wave length and half the weight of the one
// before, then divides by the weights to get back to 0 to 1. Three octaves weigh 1 + 0.5 + 0.25 =
// 1.75. At least one octave is needed, or the total is zero.
float Noise(const Vec& at, float size, int octaves, int seed) {
    float sum = 0, total = 0, share = 1;
    for (int octave = 0; octave < octaves; ++octave, share /= 2, size /= 2) {
        const Vec p = at * (1 / size);
        const float fx = std::floor(p.x), fy = std::floor(p.y), fz = std::floor(p.z);
        // Flat at 0 and at 1, so that neighbouring cells meet without a crease.
        const auto soft = [](float t) { return t * t * (3 - 2 * t); };
        const float tx = soft(p.x - fx), ty = soft(p.y - fy), tz = soft(p.z - fz);
        const auto row = [&](int dy, int dz) {
            // Each octave gets a seed of its own, otherwise the layers would repeat one pattern at
            // smaller sizes. Neighbouring seeds share no layer as long as there are at most 31
            // octaves.
            const int x = int(fx), y = int(fy) + dy, z = int(fz) + dz, s = seed * 31 + octave;
            return std::lerp(Chance(x, y, z, s), Chance(x + 1, y, z, s), tx);
        };
        sum +=
            share * std::lerp(std::lerp(row(0, 0), row(1, 0), ty), std::lerp(row(0, 1), row(1, 1), ty), tz);
        total += share;
    }
    return sum / total;
}

float Dots(const Vec& at, float size, int seed) {
    // One dot in each cell, in its middle half: the eight cells around a place have all that are within 0.75.
    const Vec p = at * (1 / size);
    // Taking off a half picks the two cells nearest on each axis. At 3.2 these are 2 and 3: a dot
    // of cell 1 ends at 1.75 and one of cell 4 begins at 4.25, both more than 1 away.
    const int x = int(std::floor(p.x - 0.5f)), y = int(std::floor(p.y - 0.5f)),
              z = int(std::floor(p.z - 0.5f));
    // Squares are compared and the root is taken once at the end. Starting from 0.75 squared caps
    // the result, which counts in cells and not in units of space.
    float nearest = 0.75f * 0.75f;
    for (int i = 0; i < 8; ++i) {
        const int cx = x + (i & 1), cy = y + (i >> 1 & 1), cz = z + (i >> 2);
        const uint32_t chance = Hash(cx, cy, cz, seed);
        // One hash serves three axes, ten bits for each; 0 to 1023 becomes 0.25 to 0.75 of the
        // cell.
        const auto off = [](uint32_t bits) { return 0.25f + 0.5f * float(bits & 1023) / 1023; };
        const Vec way = p - Vec{cx + off(chance), cy + off(chance >> 10), cz + off(chance >> 20)};
        nearest = std::min(nearest, Dot(way, way));
    }
    return std::sqrt(nearest);
}

// ---- Moving what is there

namespace {

// The box around a box whose corners have been moved.
Solid::Piece Changed(const Solid::Piece& piece, std::function<float(const Vec&)> distance,
                     const std::function<Vec(const Vec&)>& move) {
    // Starts inside out, so that the first corner sets both ends. Taking the extremes again also
    // puts low and high right when a negative factor has swapped them. The box is built around the
    // old box and not around the shape, so it may grow with each turn: a half width of 10 turned
    // by 45 degrees about z becomes 14.1, and by another 45 it becomes 20.
    Vec low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};
    for (int i = 0; i < 8; ++i) {
        const Vec p = move({i & 1 ? piece.low.x : piece.high.x, i & 2 ? piece.low.y : piece.high.y,
                            i & 4 ? piece.low.z : piece.high.z});
        low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    }
    return {std::move(distance), low, high};
}

}  // namespace

Solid Solid::Moved(const Vec& by) const {
    Solid moved;
    // The place is moved back by the same way that the box is moved forward.
    for (const Piece& piece : pieces)
        moved.pieces.push_back({[distance = piece.distance, by](const Vec& p) { return distance(p - by); },
                                piece.low + by, piece.high + by});
    return moved;
}

Solid Solid::Turned(float aboutX, float aboutY, float aboutZ) const {
    // The leading colons are needed, since the member of the same name hides the free function.
    const auto turn = [=](const Vec& v) { return ::Turned(v, aboutX, aboutY, aboutZ); };
    // A turn back is the same matrix on its side.
    const Vec x = turn({1, 0, 0}), y = turn({0, 1, 0}), z = turn({0, 0, 1});
    Solid turned;
    for (const Piece& piece : pieces)
        turned.pieces.push_back(Changed(
            piece,
            [distance = piece.distance, x, y, z](const Vec& p) {
                // x, y and z are where the axes went, so these products read the place in the old
                // frame. After 90 about x, y has become (0, 0, 1), and the place (0, 0, 5) is
                // asked for as (0, 5, 0). A turn keeps lengths, so the result needs no factor.
                return distance({Dot(p, x), Dot(p, y), Dot(p, z)});
            },
            turn));
    return turned;
}

Solid Solid::Scaled(float factor) const {
    return Stretched({factor, factor, factor});
}

Solid Solid::Stretched(const Vec& f) const {
    // Distances shrink or grow differently along each axis, and the smallest factor is the one
    // that cannot overstate them. A ball of radius 10 stretched by {1, 1, 2.6} ends at z = 26: at
    // z = 36 the old function says 3.8, while 10 is true. With three equal factors nothing is
    // lost. No factor may be zero, as the place is divided by each.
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
    // Pieces are not merged where they overlap; each keeps its own function and box.
    a.pieces.insert(a.pieces.end(), b.pieces.begin(), b.pieces.end());
    return a;
}

// ---- Bodies

static Solid One(std::function<float(const Vec&)> distance, const Vec& low, const Vec& high) {
    return {{{std::move(distance), low, high}}};
}

Solid Ball(const Vec& center, float radius) {
    const Vec r{radius, radius, radius};
    return One([=](const Vec& p) { return Length(p - center) - radius; }, center - r, center + r);
}

Solid Egg(const Vec& center, const Vec& r) {
    return One(
        [=](const Vec& p) {
            const Vec q = p - center;
            // a is the place in a frame where the egg is a ball of radius 1, and b tells how
            // steeply that measure rises there. With radii 20, 10, 10 at x = 30, k is 1.5 and b is
            // 0.075 long: 1.5 * 0.5 / 0.075 = 10, as it should be.
            const Vec a{q.x / r.x, q.y / r.y, q.z / r.z}, b{a.x / r.x, a.y / r.y, a.z / r.z};
            const float k = Length(a);
            // In the very middle k is 0 and the formula would give 0, which means skin, so the
            // smallest radius stands in as the depth.
            return k < 1e-4f ? -std::min({r.x, r.y, r.z}) : k * (k - 1) / std::max(Length(b), 1e-6f);
        },
        center - r, center + r);
}

Solid Block(const Vec& center, const Vec& size, float rounding) {
    // The core is smaller by the rounding, and the distance takes the rounding off again, so the
    // outer size stays as asked: 40 wide with 2 gives a core of 18 and a skin at 20. The rounding
    // may not exceed half the shortest side, or the core turns negative.
    const Vec half = size * 0.5f, core = half - Vec{rounding, rounding, rounding};
    return One(
        [=](const Vec& p) {
            const Vec q = p - center;
            const Vec d{std::abs(q.x) - core.x, std::abs(q.y) - core.y, std::abs(q.z) - core.z};
            // The first part counts outside the core, the second inside; one of the two is zero.
            return Length({std::max(d.x, 0.f), std::max(d.y, 0.f), std::max(d.z, 0.f)}) +
                   std::min(std::max({d.x, d.y, d.z}), 0.f) - rounding;
        },
        center - half, center + half);
}

Solid Cone(const Vec& from, const Vec& to, float fromRadius, float toRadius) {
    const Vec along = to - from;
    // The floor avoids a division by zero when both ends are the same place.
    const float inverse = 1 / std::max(Dot(along, along), 1e-6f);
    // Where it narrows, the nearest place lies a little further on than the foot of the perpendicular.
    const float lean = (fromRadius - toRadius) * std::sqrt(inverse);
    const float most = std::max(fromRadius, toRadius);
    // The comparison comes in as a lambda because std::min and std::max are overloaded and cannot
    // be passed by name. The larger radius is used on all sides, which is roomy at the thin end
    // but covers both round ends.
    const auto edge = [=](auto least, float sign) {
        return Vec{least(from.x, to.x) + sign * most, least(from.y, to.y) + sign * most,
                   least(from.z, to.z) + sign * most};
    };
    return One(
        [=](const Vec& p) {
            const Vec q = p - from;
            const float foot = Dot(q, along) * inverse;
            const float away = Length(q - along * foot) * std::sqrt(inverse);
            const float t = std::clamp(foot + away * lean, 0.f, 1.f);
            // Since t stops at 0 and 1, places beyond the ends are measured from the end itself,
            // which is what makes the ends round.
            return Length(q - along * t) - std::lerp(fromRadius, toRadius, t);
        },
        edge([](float a, float b) { return std::min(a, b); }, -1),
        edge([](float a, float b) { return std::max(a, b); }, 1));
}

// Cut by chance from all sides, with worn edges
Solid Boulder(const Vec& center, const Vec& radii, int seed) {
    struct Cut {
        Vec normal;
        float depth;
    };
    constexpr int kCuts = 15;
    // Two numbers are drawn for each cut, first for its direction, then for its depth. Another
    // order or another draw in between would reshape the stones of each seed in use.
    Random random{uint64_t(seed) * 7919 + 5};
    std::vector<Cut> cuts;
    for (int i = 0; i < kCuts; ++i) {
        // Evenly over a ball, each a little off its place
        const float height = 1 - (i + 0.5f) * 2 / kCuts, around = i * 2.4f + float(random.Next()) * 0.9f;
        // With the height this makes a vector of length 1: the heights run from 0.933 down to
        // -0.933 in 15 equal steps of area.
        const float aside = std::sqrt(1 - height * height);
        cuts.push_back({Unit({std::cos(around) * aside, height, std::sin(around) * aside}),
                        0.82f + 0.18f * float(random.Next())});
    }
    const float least = std::min({radii.x, radii.y, radii.z});
    return One(
        [=](const Vec& p) {
            // The cuts are planes around a ball of radius 1; the result is brought back with the
            // smallest radius, as in Stretched.
            const Vec q{(p.x - center.x) / radii.x, (p.y - center.y) / radii.y, (p.z - center.z) / radii.z};
            constexpr float kWorn = 22;  // the higher, the sharper are the edges
            float depths[kCuts], most = -1e9f, sum = 0;
            for (int i = 0; i < kCuts; ++i)
                most = std::max(most, depths[i] = Dot(q, cuts[i].normal) - cuts[i].depth);
            // Adds up the planes that nearly touch here, so that edges are rounded off. Measured
            // from the deepest, the terms are at most 1 and the largest is exactly 1, so the
            // logarithm never meets zero. Where two planes are equal, the result rises by log(2) /
            // 22 = 0.03 of the radius. Planes 0.2 behind would add a mere 0.012 and are left out.
            for (const float depth : depths)
                if (depth > most - 0.2f) sum += std::exp(kWorn * (depth - most));
            return (most + std::log(sum) / kWorn) * least;
        },
        center - radii * 1.15f, center + radii * 1.15f);
}

Solid Crystal(const Vec& foot, const Vec& tip, float radius, int sides) {
    const Vec along = Unit(tip - foot);
    // Any direction that is not along the crystal will do as a helper; z fails when the crystal
    // itself runs along z, as the product would vanish.
    const Vec across = Unit(Cross(along, std::abs(along.z) > 0.9f ? Vec{1, 0, 0} : Vec{0, 0, 1}));
    const Vec third = Cross(along, across);
    const float length = Length(tip - foot);
    std::vector<Vec> facets;
    for (int i = 0; i < sides; ++i) {
        const float around = (i + 0.3f) * 2 * std::numbers::pi_v<float> / sides;
        facets.push_back(across * std::cos(around) + third * std::sin(around));
    }
    constexpr float kSteep = 0.8f;  // of the point, as a sine
    // A six-sided column reaches 1 / cos(30) = 1.155 times the radius at its corners, which 1.2
    // covers. Five sides would reach 1.236 and need a larger box.
    const Vec reach{radius * 1.2f, radius * 1.2f, radius * 1.2f};
    const auto corner = [&](auto choose) {
        return Vec{choose(foot.x, tip.x), choose(foot.y, tip.y), choose(foot.z, tip.z)};
    };
    return One(
        [=](const Vec& p) {
            const Vec q = p - foot;
            const float high = Dot(q, along);
            float side = -1e9f;
            for (const Vec& facet : facets) side = std::max(side, Dot(q, facet));
            // Slanted planes that meet exactly at the tip. With radius 3 and length 20 they take
            // over from the column at height 16, where 3 * 0.8 equals 4 * 0.6; so the point takes
            // up 4/3 of the radius.
            const float point = side * kSteep + (high - length) * std::sqrt(1 - kSteep * kSteep);
            return std::max({side - radius, point, -high});
        },
        corner([](float a, float b) { return std::min(a, b); }) - reach,
        corner([](float a, float b) { return std::max(a, b); }) + reach);
}

Solid Hoop(const Vec& center, float radius, float thickness) {
    const Vec reach{radius + thickness, thickness, radius + thickness};
    return One(
        [=](const Vec& p) {
            const Vec q = p - center;
            // First the distance to the circle within the flat plane, then with the height added.
            // The thickness is a radius too: 36 and 5 give a ring from 31 to 41.
            return Hypotenuse(Hypotenuse(q.x, q.z) - radius, q.y) - thickness;
        },
        center - reach, center + reach);
}

namespace {

float ToSegment(float x, float y, const Corner& a, const Corner& b) {
    const float ex = b.x - a.x, ey = b.y - a.y, wx = x - a.x, wy = y - a.y;
    // The floor lets two equal corners pass as a single point.
    const float t = std::clamp((wx * ex + wy * ey) / std::max(ex * ex + ey * ey, 1e-9f), 0.f, 1.f);
    return Hypotenuse(wx - ex * t, wy - ey * t);
}

// To the outline of a closed shape, negative inside
float ToOutline(float x, float y, const std::vector<Corner>& corners) {
    float nearest = 1e9f;
    bool isInside = false;
    for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        const Corner &a = corners[i], &b = corners[j];
        nearest = std::min(nearest, ToSegment(x, y, a, b));
        // A line to the right changes sides at each edge it crosses. Counting one end of an edge
        // and not the other makes a shared corner count once, and it also ensures that the heights
        // differ before they divide. The outline may run either way round.
        if ((a.y > y) != (b.y > y) && x < (b.x - a.x) * (y - a.y) / (b.y - a.y) + a.x) isInside = !isInside;
    }
    return isInside ? -nearest : nearest;
}

}  // namespace

std::vector<Spot> Curved(const std::vector<Spot>& outline) {
    std::vector<Vec> points;
    // Borrows Bent by laying radius and height on x and y; 4 spots become 3 * 6 + 1 = 19.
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
    // With a wall the outline stays an open line that is thickened to both sides, so the shell is
    // twice the wall thick and its ends remain open. Without one it is closed and filled.
    if (wall > 0)
        return One(
            [=](const Vec& p) {
                const float radius = Hypotenuse(p.x, p.z);
                float nearest = 1e9f;
                for (size_t i = 1; i < corners.size(); ++i)
                    nearest = std::min(nearest, ToSegment(radius, p.y, corners[i - 1], corners[i]));
                return nearest - wall;
            },
            least, most);
    corners.push_back({-1, corners.back().y});  // closed beyond the axis, so that it has no skin there
    corners.push_back({-1, corners.front().y});
    // An outline that ends off the axis gets a flat cap there, from the added corners: one ending
    // at {19, 84} is closed by a disc of radius 19 at height 84.
    return One([=](const Vec& p) { return ToOutline(Hypotenuse(p.x, p.z), p.y, corners); }, least, most);
}

Solid Slab(const std::vector<Corner>& outline, float thickness, float rounding) {
    Vec low{1e9f, 1e9f, -thickness / 2}, high{-1e9f, -1e9f, thickness / 2};
    for (const Corner& corner : outline) {
        low.x = std::min(low.x, corner.x), low.y = std::min(low.y, corner.y);
        high.x = std::max(high.x, corner.x), high.y = std::max(high.y, corner.y);
    }
    return One(
        [=](const Vec& p) {
            // The rounding softens the rim between the flat faces and the side. Corners of the
            // outline itself stay sharp, because beside the slab the two roundings cancel out.
            const float flat = ToOutline(p.x, p.y, outline) + rounding,
                        deep = std::abs(p.z) - thickness / 2 + rounding;
            return std::min(std::max(flat, deep), 0.f) +
                   Hypotenuse(std::max(flat, 0.f), std::max(deep, 0.f)) - rounding;
        },
        low, high);
}

// ---- Lines

std::vector<Vec> Bent(const std::vector<Vec>& points, int steps) {
    std::vector<Vec> line;
    const int last = int(points.size()) - 1;
    for (int i = 0; i < last; ++i) {
        // At both ends the missing neighbour is replaced by the end point itself.
        const Vec &a = points[std::max(i - 1, 0)], &b = points[i], &c = points[i + 1],
                  &d = points[std::min(i + 2, last)];
        // A Catmull-Rom curve, which passes through the points: t = 0 gives b exactly. Each
        // section leaves out its last place, since the next one begins with it, so 4 points in 5
        // steps make 3 * 5 + 1 = 16. At least one point is needed.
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
    // Radii follow the number of the point, not the length covered. Neighbouring cones share
    // radius and end, so the joints close. A single point yields an empty Solid.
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
    // The spine needs two points or more, as the share of its length is divided by this.
    const size_t last = leaf.spine.size() - 1;
    for (size_t i = 0; i <= last; ++i) {
        // The direction at a point is taken from its two neighbours, at the ends from one. What
        // runs along the spine is then removed from side; if side is parallel to the spine, no
        // usable width is left.
        const Vec along = Unit(leaf.spine[std::min(i + 1, last)] - leaf.spine[i > 0 ? i - 1 : 0]);
        const float part = std::lerp(leaf.from, leaf.to, float(i) / last);
        knots.push_back({leaf.spine[i], Unit(leaf.side - along * Dot(leaf.side, along)),
                         leaf.width / 2 * std::sin(part * std::numbers::pi_v<float>)});
    }
    Solid blade;
    const float thin = leaf.thickness / 2;
    for (size_t i = 0; i < last; ++i) {
        const Knot a = knots[i], b = knots[i + 1];
        const Vec along = b.at - a.at, middle = a.at + along * 0.5f;
        const float length = std::max(Length(along), 1e-3f), inverse = 1 / (length * length);
        const float most = std::max(a.half, b.half) + thin;
        const Vec reach = Vec{1, 1, 1} * (length / 2 + most);
        blade = blade + One(
                            [=](const Vec& p) {
                                const Vec q = p - a.at;
                                const float t = std::clamp(Dot(q, along) * inverse, 0.f, 1.f);
                                const Vec side = a.side + (b.side - a.side) * t;
                                float far = t * length, wide = Dot(q, side);
                                // Within the width the nearest place is straight below on the
                                // leaf, and far and wide stay as they are.
                                if (const float out = std::abs(wide); out > std::lerp(a.half, b.half, t)) {
                                    // Nearest is a place on the rim, which runs at a slant.
                                    const float slant = b.half - a.half;
                                    // The foot of the perpendicular on the rim. With length 10 and
                                    // half widths 6 and 1, a place 5 along and 10 out gives (50 -
                                    // 20) / 125 = 0.24, so the nearest rim place is 2.4 along and
                                    // 4.8 out.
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
