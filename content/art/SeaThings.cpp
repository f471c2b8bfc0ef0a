/*
 * Draws the large growths of the sea, from coral shelves and kelp to crystals, hot vents and
 * glowing stalks. Each function sizes its picture from growth.size, takes its colours from clay
 * and seeds its own Dice with growth.seed, so an added or moved draw changes all the draws after
 * it. Parts are painted from back to front, often on a layer that gets an outline before it is put
 * on the picture. Stems, blades and roots come from two helpers: Bow turns three points into a
 * curved line, and Taper turns a line into a thinning outline.
 */
#include "art/SeaThings.h"

#include <algorithm>
#include <cmath>

#include "art/Growing.h"

namespace {

// A line that gets thinner towards its end.
Shape Taper(const std::vector<Point>& line, float width, float endWidth) {
    // The outline runs along one side and back along the other, so it closes as a single ring. The
    // line needs at least two points, because the width is spread over size() - 1 steps.
    std::vector<Point> outline;
    const auto side = [&](size_t i, float sign) {
        // The direction at a point is taken from its neighbours, and at an end from the point
        // itself and its one neighbour. The 1e-3 avoids a division by zero when points coincide.
        const Point &before = line[i > 0 ? i - 1 : 0], &after = line[std::min(i + 1, line.size() - 1)];
        const float dx = after.x - before.x, dy = after.y - before.y, length = std::hypot(dx, dy) + 1e-3f;
        const float half = std::lerp(width, endWidth, float(i) / (line.size() - 1)) / 2 * sign;
        outline.push_back({line[i].x - dy / length * half, line[i].y + dx / length * half});
    };
    for (size_t i = 0; i < line.size(); ++i) side(i, 1);
    for (size_t i = line.size(); i-- > 0;) side(i, -1);
    return Polygon(outline);
}

// A quadratic Bézier curve as steps + 1 points. It is drawn towards over without passing through
// it: half way along, over counts for half and the two ends for a quarter each.
std::vector<Point> Bow(const Point& from, const Point& over, const Point& to, int steps = 14) {
    std::vector<Point> line;
    for (int i = 0; i <= steps; ++i) {
        const float t = float(i) / steps, u = 1 - t;
        line.push_back({u * u * from.x + 2 * u * t * over.x + t * t * to.x,
                        u * u * from.y + 2 * u * t * over.y + t * t * to.y});
    }
    return line;
}

}  // namespace

// ---- Plants

Picture PlateCoral(const Growth& growth, const Clay& clay) {
    const float s = growth.size, ground = s * 0.62f;
    Picture p(s, ground, growth.scale);
    Dice dice(growth.seed);
    // Wide funnels above each other, the lowest in front
    const float heights[] = {0.84f, 0.6f, 0.34f}, asides[] = {0.06f, -0.16f, 0.18f},
                widths[] = {0.36f, 0.3f, 0.24f};
    const float mirrored = growth.seed % 2 ? -1 : 1;
    for (int i = 0; i < 3; ++i) {
        const float x = s * (0.5f + asides[i] * mirrored),
                    y = ground * (1 - heights[i] * dice.Between(0.9f, 1.05f));
        const float half = s * widths[i] * dice.Between(0.9f, 1.1f), rim = half * 0.2f;
        char d[200];
        // From the left end of the rim down to a foot 0.1 * s wide, across it, and up to the right
        // end. The foot lies 60 percent of the way from x to the middle, so the funnels draw
        // together at the base.
        std::snprintf(d, sizeof d, "M%.1f %.1fQ%.1f %.1f %.1f %.1fH%.1fQ%.1f %.1f %.1f %.1fZ", x - half, y,
                      x - half * 0.2f, y + rim * 2.4f, std::lerp(x, s / 2, 0.6f) - s * 0.05f, ground * 1.05f,
                      std::lerp(x, s / 2, 0.6f) + s * 0.05f, x + half * 0.2f, y + rim * 2.4f, x + half, y);
        Picture one = p.Layer();
        one.Inflate(Path(d) + Ellipse(x, y, half, rim),
                    {clay.shade, Mix(clay.shade, clay.base, 0.7f), clay.base, 0.1f});
        one.Inflate(Ellipse(x, y - rim * 0.15f, half * 0.97f, rim * 0.8f),
                    {clay.base, Mix(clay.base, clay.light, 0.45f), clay.light, 0.2f});
        Shape ribs;
        for (int k = 0; k < 13; ++k) {
            const float angle = (k + 0.5f) / 13 * 6.283f;
            ribs = ribs +
                   Line({{x + std::cos(angle) * half * 0.3f, y - rim * 0.1f + std::sin(angle) * rim * 0.2f},
                         {x + std::cos(angle) * half * 0.9f, y - rim * 0.15f + std::sin(angle) * rim * 0.7f}},
                        s * 0.005f);
        }
        one.Over(ribs, clay.shade.Alpha(0.35f));
        p.Put(one.Outline(clay.shade.Alpha(0.5f), s * 0.005f));
    }
    return p;
}

Picture GiantKelp(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s * 0.34f, s, growth.scale);
    Dice dice(growth.seed);
    const float phase = dice.Between(0, 6), middle = s * 0.17f;
    // A point on the stem, from up = 0 just below the picture to its top edge at 1.02; the sway
    // grows on the way. Stem and blades both use it, which keeps the blades attached.
    const auto at = [&](float up) {
        return Point{middle + std::sin(up * 5 + phase) * s * 0.035f * (0.3f + up), s * (1.02f - up)};
    };
    std::vector<Point> stem;
    for (int i = 0; i <= 40; ++i) stem.push_back(at(i / 40.f * 1.01f));
    // Long wavy blades, each on a small float; those behind are darker.
    for (int layer = 0; layer < 3; ++layer) {
        Shape blades, floats;
        // Each layer takes every third blade. As 3 is odd, i changes between even and odd with
        // each step, and so the blades of one layer still alternate sides.
        for (int i = layer; i < 34; i += 3) {
            const float up = 0.1f + i * 0.0265f, side = i % 2 ? 1.f : -1.f,
                        length = s * dice.Between(0.11f, 0.15f);
            const Point foot = at(up), tip = Along(foot, side * dice.Between(38, 74), length);
            const Point over{std::lerp(foot.x, tip.x, 0.5f),
                             std::min(foot.y, tip.y) - length * dice.Between(0, 0.3f)};
            std::vector<Point> line = Bow(foot, over, tip, 10);
            for (size_t k = 1; k < line.size(); ++k) line[k].y += std::sin(k * 1.9f + i) * s * 0.003f;
            // Bow gave 11 points. Both parts contain point 5 and are 0.022 * s wide there, so the
            // blade swells to the middle and thins out again without a break.
            std::vector<Point> half(line.begin(), line.begin() + 6), rest(line.begin() + 5, line.end());
            blades = blades + Taper(half, s * 0.006f, s * 0.022f) + Taper(rest, s * 0.022f, s * 0.002f);
            floats = floats + Ellipse(foot.x + side * s * 0.006f, foot.y, s * 0.007f, s * 0.009f);
        }
        const Clay shaded{clay.shade, Mix(clay.shade, clay.base, 0.45f + 0.275f * layer), clay.light,
                          clay.gloss};
        Picture one = p.Layer();
        one.Inflate(blades, shaded);
        p.Put(one.Outline(clay.shade.Alpha(0.45f), s * 0.0015f));
        // Painted after two layers of blades and before the third, so the stem stands among them.
        if (layer == 1) p.Inflate(Taper(stem, s * 0.014f, s * 0.008f), clay);
        p.Inflate(floats, {clay.base, clay.light, Color(0xFFFFFF), 0.4f});
    }
    return p;
}

Picture MangroveRoots(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    // From the trunk above the picture down to the floor, the hindmost first
    for (int i = 0; i < 9; ++i) {
        // Steps of 4 modulo 9 visit each place once but out of order: across goes -1, 0, 1, -0.25,
        // 0.75 and so on. Roots painted one after the other are thus spread out.
        const float across = (i * 4 % 9) / 8.f * 2 - 1;
        const Point from{s * (0.5f + across * 0.1f), -s * 0.06f}, to{s * (0.5f + across * 0.44f), s * 1.02f};
        const Point over{s * (0.5f + across * dice.Between(0.42f, 0.5f)), s * dice.Between(0.02f, 0.3f)};
        const std::vector<Point> line = Bow(from, over, to, 24);
        const float width = s * dice.Between(0.04f, 0.06f);
        Shape root = Taper(line, width * 1.3f, width * 0.55f);
        for (int fork = 0; fork < 2; ++fork) {
            // Points 12 and 17 of the 25 that Bow returns for 24 steps; a change to the steps
            // moves the forks. The first fork goes outwards, the second inwards.
            const Point& knee = line[12 + fork * 5];
            const float side = (across < 0 ? -1 : 1) * (fork ? -1.f : 1.f);
            root = root + Taper(Bow(knee, {knee.x + side * s * 0.07f, knee.y + s * 0.02f},
                                    {knee.x + side * s * dice.Between(0.08f, 0.12f), s * 1.02f}),
                                width * 0.6f, width * 0.3f);
        }
        const float far = 1 - i / 8.f;
        Picture one = p.Layer();
        one.Inflate(root, {clay.shade, Mix(clay.base, clay.shade, far * 0.6f),
                           Mix(clay.light, clay.base, far * 0.7f), clay.gloss});
        p.Put(one.Outline(clay.shade.Alpha(0.5f), s * 0.0025f));
    }
    Weather(p, clay.shade.Alpha(0.6f), clay.light, s * 0.12f, growth.seed);
    return p;
}

// ---- Stone and ice

Picture Crystals(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    constexpr int kCount = 9;
    for (int i = 0; i < kCount; ++i) {
        // The tall ones stand in the middle and at the back.
        const float across = (i * 4 % kCount) / (kCount - 1.f) * 2 - 1, row = float(i) / kCount;
        const float length = s * (0.95f - 0.42f * std::abs(across) - 0.34f * row) * dice.Between(0.85f, 1);
        const float half = length * dice.Between(0.085f, 0.115f), lean = across * 40 + dice.Between(-6, 6);
        const Point foot{s * (0.5f + across * 0.16f), s * 1.02f};
        const float x = foot.x, y = foot.y, neck = y - length * 0.82f, top = y - length,
                    ridge = half * dice.Between(-0.35f, 0.1f);
        // The corners are turned with the crystal, but the gradient is not: it follows the height
        // on the picture, from y up to 0.95 of the length.
        const auto face = [&](const std::vector<Point>& corners, const Color& low, const Color& high) {
            p.Fill(Polygon(corners).Turned(lean, x, y),
                   Paint([=](float, float py) { return Mix(high, low, Smooth(y - length * 0.95f, y, py)); }));
        };
        const Color glow = Mix(clay.light, Color(0xFFFFFF), 0.35f);
        face({{x - half, y}, {x - half, neck}, {x + ridge, neck + half * 0.5f}, {x + ridge, y}}, clay.base,
             clay.light);
        face({{x + ridge, y}, {x + ridge, neck + half * 0.5f}, {x + half, neck}, {x + half, y}}, clay.shade,
             clay.base);
        face({{x - half, neck}, {x, top}, {x + ridge, neck + half * 0.5f}}, glow, glow);
        face({{x + half, neck}, {x, top}, {x + ridge, neck + half * 0.5f}}, clay.light, clay.light);
        p.Fill(
            Line({{x + ridge, y}, {x + ridge, neck + half * 0.5f}, {x, top}}, s * 0.005f).Turned(lean, x, y),
            Color(0xFFFFFF, 0.7f));
    }
    return p;
}

Picture Chimney(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s * 0.5f, s, growth.scale);
    Dice dice(growth.seed);
    const float heights[] = {0.94f, 0.68f, 0.5f}, places[] = {0.25f, 0.36f, 0.14f};
    for (int i = 0; i < 3; ++i) {
        const float height = s * heights[i], x = s * places[i], foot = s * 0.13f * (1 - i * 0.15f);
        std::vector<Point> left, right;
        for (int k = 0; k <= 12; ++k) {
            // The power makes the chimney narrow fast near the ground: half way up it is already
            // down to 0.59 of its foot, on the way to 0.38.
            const float up = k / 12.f, half = std::lerp(foot, foot * 0.38f, std::pow(up, 0.6f));
            left.push_back({x - half * dice.Between(0.85f, 1.15f), s * 1.02f - height * up});
            right.push_back({x + half * dice.Between(0.85f, 1.15f), s * 1.02f - height * up});
        }
        // Up the left side and, with the right side reversed, down again; unreversed, the outline
        // would cross itself.
        left.insert(left.end(), right.rbegin(), right.rend());
        Picture one = p.Layer();
        one.Inflate(Polygon(left, s * 0.01f), clay);
        const Shape mouth = Ellipse(x, s * 1.03f - height, foot * 0.32f, foot * 0.13f);
        one.Fill(mouth, 0xFFD890).Fill(one.Of(mouth.Stroked(s * 0.008f)), 0xFF7A30);
        p.Put(one.Outline(clay.shade.Alpha(0.6f), s * 0.004f));
    }
    return p;
}

Picture Lanterns(const Growth& growth, const Clay& clay) {
    const float s = growth.size;
    Picture p(s, s, growth.scale);
    Dice dice(growth.seed);
    constexpr int kStalks = 7;
    for (int i = 0; i < kStalks; ++i) {
        const float across = (i * 3 % kStalks) / (kStalks - 1.f) * 2 - 1;
        const Point foot{s * (0.5f + across * 0.06f), s * 1.02f};
        const Point head{s * (0.5f + across * 0.36f),
                         s * (0.16f + 0.5f * std::abs(across) * dice.Between(0.5f, 1.1f))};
        // The control point lies three quarters of the way up but hardly to the side, so the stalk
        // rises steeply first and then bends outwards.
        const Point over{foot.x + across * s * 0.04f, std::lerp(foot.y, head.y, 0.75f)};
        p.Inflate(Taper(Bow(foot, over, head), s * 0.022f, s * 0.01f),
                  {clay.shade, clay.base, clay.light, 0.3f});
        const float radius = s * dice.Between(0.045f, 0.065f);
        Picture bulb = p.Layer();
        // The halo reaches three radii and goes first, so that the solid bulb covers its middle.
        bulb.Light(
            Radial(head.x, head.y, radius * 3, {{0, clay.light.Alpha(0.55f)}, {1, clay.base.Alpha(0)}}));
        bulb.Fill(Ellipse(head.x, head.y, radius, radius * 1.15f),
                  Radial(head.x, head.y - radius * 0.2f, radius * 1.2f,
                         {{0, 0xFFFFFF}, {0.45f, clay.light}, {1, clay.base}}));
        p.Put(bulb);
    }
    return p;
}
