#include "fish/FishSkin.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <optional>

#include "base/Random.h"

namespace {

using Place = FishSkin::Place;

constexpr float kGutter = 3;  // pixels around each thing that hold its colours too, for the small versions

// The room for each thing: the fins, the eye, the colours of the line, the body
constexpr std::array<Place, FishSkin::kThings> kRooms = {{{0, 256, 256, 128},
                                                          {256, 256, 128, 128},
                                                          {384, 256, 128, 128},
                                                          {0, 384, 128, 128},
                                                          {128, 384, 128, 128},
                                                          {256, 384, 128, 128},
                                                          {384, 384, 128, 128},
                                                          {0, 0, 512, 256}}};

// As much of the room as a thing of these proportions needs
Place Fitted(const Place& room, double width, double height) {
    constexpr double kLeast = 32;
    const double scale = std::min(room.width / width, room.height / height);
    return {room.x, room.y, float(std::clamp(width * scale, kLeast, double(room.width))),
            float(std::clamp(height * scale, kLeast, double(room.height)))};
}

Point Inside(const Place& place, double u, double v) {
    return {float(place.x + kGutter + u * (place.width - 2 * kGutter)) / FishSkin::kSide,
            float(place.y + kGutter + v * (place.height - 2 * kGutter)) / FishSkin::kSide};
}

// The other way: where in the place a pixel lies. Nothing outside of it.
std::optional<Point> Find(const Place& place, float x, float y) {
    if (x < place.x || y < place.y || x >= place.x + place.width || y >= place.y + place.height)
        return std::nullopt;
    const auto share = [](float at, float size) {
        return std::clamp((at - kGutter) / (size - 2 * kGutter), 0.f, 1.f);
    };
    return Point{share(x - place.x, place.width), share(y - place.y, place.height)};
}

Point Curved(const std::vector<Point>& points, double t) {  // a smooth line through all points
    const int last = int(points.size()) - 1;
    const double place = std::clamp(t, 0.0, 1.0) * last;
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

Color Darker(const Color& color, float share) {
    return Mix(color, Color(0x14082A), share);
}

// The colour in the shade: deeper, not greyer; white turns to the blue of the water.
Color Shaded(const Color& color, float share) {
    const auto deep = [](float part, float tint) { return part * tint * (0.55f + 0.3f * part); };
    return Mix(color, Color(deep(color.r, 0.86f), deep(color.g, 0.9f), deep(color.b, 1.12f), color.a), share);
}

class SkinPainter {
public:
    SkinPainter(const FishDesign& design, const FishBody& body, const FishSkin& skin)
        : design(design), body(body), places(skin.places) {
        PaintMarks();
        ScatterSpots();
    }

    Color At(float x, float y) const {
        if (const auto p = Find(places[FishSkin::kBody], x, y)) return Body(p->x, p->y);
        for (const FishDesign::Fin& fin : design.fins)
            if (const auto p = Find(places[fin.kind], x, y)) return Fin(fin, p->x, p->y);
        if (const auto p = Find(places[FishSkin::kEye], x, y)) return Eye(p->x * 2 - 1, p->y * 2 - 1);
        if (const auto p = Find(places[FishSkin::kInk], x, y)) {
            if (p->x > 0.5f) return Mix(Mix(design.back, design.side, 0.6f), Color(0xFFFFFF), 0.75f * p->y);
            return Mix(design.line, design.side, 0.3f).Alpha(0.5f);
        }
        return Color(0, 0, 0, 0);
    }

private:
    // --- Body

    static constexpr int kMarksSide = 1000;  // pixels for the 100 units of the side view

    void PaintMarks() {
        Picture side(100, 100, kMarksSide / 100.f);
        for (const FishDesign::Mark& mark : design.marks) {
            const Mask where = side.Of(mark.shape.Moved(0, 50));
            side.Fill(mark.softness > 0 ? where.Soft(mark.softness) : where, mark.color);
        }
        marks = side.Shrink(kMarksSide, kMarksSide);
    }

    Color MarkAt(const CVector& place) const {
        const double x = place.x / 100 * kMarksSide - 0.5, y = (50 - place.z) / 100 * kMarksSide - 0.5;
        const int left = int(std::floor(x)), top = int(std::floor(y));
        float r = 0, g = 0, b = 0, a = 0;
        for (int dy = 0; dy < 2; ++dy)
            for (int dx = 0; dx < 2; ++dx) {
                const uint32_t pixel = marks.GetPixel(left + dx, top + dy);
                const double share = std::fabs(1 - dx - (x - left)) * std::fabs(1 - dy - (y - top));
                const Color color(int(pixel & 0xFFFFFF), float(pixel >> 24) / 255 * float(share));
                r += color.r * color.a, g += color.g * color.a, b += color.b * color.a, a += color.a;
            }
        return a > 0 ? Color(r / a, g / a, b / a, a) : Color(0, 0, 0, 0);
    }

    struct Spot {
        CVector place;
        float radius;
        Color color;
    };
    void ScatterSpots() {
        Random random(7);
        for (const FishDesign::Spots& some : design.spots) {
            // Each lies where it is farthest from the others, of a few tries.
            std::vector<Spot> placed;
            for (int i = 0; i < some.count; ++i) {
                CVector best;
                double farthest = -1;
                for (int trial = 0; trial < 12; ++trial) {
                    const double around = (std::lerp(some.from, some.to, random.Next()) + 1) / 2;
                    const CVector place = body.At(0.12 + 0.86 * random.Next(), around);
                    if (IsOnFace(place)) continue;
                    double nearest = 1e9;
                    for (const Spot& other : placed) nearest = std::min(nearest, place.Dist(other.place));
                    if (nearest > farthest) farthest = nearest, best = place;
                }
                if (farthest >= 0)
                    placed.push_back({best, some.radius * float(0.75 + 0.5 * random.Next()), some.color});
            }
            spots.insert(spots.end(), placed.begin(), placed.end());
        }
    }

    bool IsOnFace(const CVector& place) const {  // below the eyes
        return place.x < design.eye.x + 2.4 * design.eyeRadius && place.z < -design.eye.y;
    }

    Color Body(double along, double around) const {
        const CVector place = body.At(along, around), normal = body.Normal(along, around);
        // From back to belly; at the nose, where all heights meet, by how the skin faces
        const double facing = std::acos(std::clamp(normal.z, -1.0, 1.0)) / std::numbers::pi;
        const float down = float(std::lerp(facing, around, Smooth(0.05f, 0.3f, float(along))));
        Color color = Mix(design.back, design.side, Smooth(0.08f, 0.42f, down));
        color = Mix(color, design.belly, Smooth(0.55f, 0.88f, down));
        for (const Spot& spot : spots)
            if (const float d = float(place.Dist(spot.place)); d < spot.radius + 0.3f)
                color =
                    Mix(color, spot.color, spot.color.a * Smooth(spot.radius + 0.3f, spot.radius - 0.3f, d));
        const Color mark = MarkAt(place);
        color = Mix(color, Color(mark.r, mark.g, mark.b), mark.a);

        const float behindHead = Smooth(design.eye.x + design.eyeRadius * 1.3f,
                                        design.eye.x + design.eyeRadius * 2.6f, float(place.x));
        const float scale =
            Scale(along * body.Length(), around * body.HalfGirth(along)) * behindHead * design.scaleStrength;
        color = scale < 0 ? Shaded(color, -3 * scale) : Mix(color, Color(0xFFFFFF), scale);
        color = Gill(color, place);
        return Lit(color, normal);
    }

    // The tank's light is even, so the light that makes the body round is painted: it falls from above.
    static Color Lit(const Color& color, const CVector& normal) {
        const double side = std::fabs(normal.y);
        const float light = float(0.78 * normal.z + 0.58 * side - 0.24 * normal.x);
        Color result = Shaded(color, 0.85f * Smooth(0.6f, -0.75f, light));
        result = Mix(result, Color(0xBFF4FF), 0.22f * Smooth(-0.8f, -1, float(normal.z)));  // from the sand
        result = Mix(result, Color(0xFFFFFF), 0.5f * Smooth(0.93f, 1, light));
        result.a = 1;
        return result;
    }

    // The cover of the gills lies over the flank: light on its edge, shade behind it.
    Color Gill(const Color& color, const CVector& place) const {
        if (design.gill == 0) return color;
        const float radius = design.eyeRadius * 2.2f, dx = float(place.x) - (design.gill - radius),
                    dy = float(place.z) + design.eye.y * 0.2f + 1.5f;
        const float behind = std::hypot(dx, dy * 0.85f) - radius;
        const float shown = Smooth(0.25f, 0.75f, dx / radius);
        if (behind < 0) return Mix(color, Color(0xFFFFFF), 0.28f * shown * Smooth(-1.6f, 0, behind));
        return Shaded(color, 0.8f * shown * Smooth(2.4f, 0, behind));
    }

    // Rows of round scales, each lying over the next one toward the tail: -1 at the rim to 1 in the middle.
    float Scale(double x, double y) const {
        if (design.scaleStrength == 0) return 0;
        const double size = design.scaleSize, step = size * 0.62;
        const int row = int(std::floor(x / step));
        for (int r = row - 2; r <= row + 1; ++r) {
            const double shift = r & 1 ? 0.5 : 0;
            const double centre = (std::round(y / size - shift) + shift) * size;
            const double d = std::hypot(x - r * step, y - centre) / (size * 0.72);
            if (d < 1) return float(d > 0.8 ? -Smooth(0.8f, 0.95f, float(d)) : 0.5 * (0.8 - d));
        }
        return 0;
    }

    // --- The rest

    // Rays with a thin skin between them, which draws back a little from the edge
    Color Fin(const FishDesign::Fin& fin, double u, double v) const {
        const double rays = std::max(std::round(FinWidth(fin, 0.7) / 3.4), 4.0);
        const float ray = float(std::fabs(std::fmod(u * rays, 1) - 0.5) * 2);  // 1 on a ray, 0 between two
        const float notch = 1.1f * (1 - ray) * (1 - ray) * Smooth(0.6f, 1, float(v));
        const float toEdge = FromEdge(fin, u, v) - notch;
        Color color = Mix(fin.base, fin.edge, Smooth(0.15f, 0.95f, float(v)));
        color = Shaded(color, 0.7f * Smooth(0.55f, 1, ray) * Smooth(1, 0.3f, float(v)));
        color = Mix(color, Color(0xFFFFFF), 0.22f * Smooth(0.5f, 0, ray) * Smooth(0, 0.6f, float(v)));
        color = Shaded(color, 0.8f * Smooth(0.22f, 0, float(v)));  // beside the body
        color = Mix(Darker(fin.base, 0.45f), color, Smooth(0.25f, 0.8f, toEdge));
        color.a = Smooth(0, 0.35f, toEdge) * (1 - 0.22f * Smooth(0.3f, 1, float(v)));
        return color;
    }

    // How far a point lies from the edge of its fin. A fin that lies on the body has an edge at its root too.
    static float FromEdge(const FishDesign::Fin& fin, double u, double v) {
        constexpr double kStep = 0.01;
        const double u0 = std::clamp(u, kStep, 1 - kStep), v0 = std::clamp(v, kStep, 1 - kStep);
        const Point a = FinPoint(fin, u0 - kStep, v0), b = FinPoint(fin, u0 + kStep, v0);
        const Point c = FinPoint(fin, u0, v0 - kStep), d = FinPoint(fin, u0, v0 + kStep);
        const float area = std::fabs((b.x - a.x) * (d.y - c.y) - (b.y - a.y) * (d.x - c.x)) / (2 * kStep);
        const float acrossRays = area / std::max(Distance(c, d), 1e-4f);
        const float alongRays = area / std::max(Distance(a, b), 1e-4f);
        const bool isOnBody = fin.kind == FishDesign::Side || fin.kind == FishDesign::Belly;
        return std::min(float(std::min(u, 1 - u)) * acrossRays,
                        float(isOnBody ? std::min(v, 1 - v) : 1 - v) * alongRays);
    }

    // From the white outward: a lid in the colour of the skin, and the shade that it throws
    Color Eye(float x, float y) const {
        const auto disc = [=](float cx, float cy, float radius, float soft = 0.035f) {
            return Smooth(radius + soft, radius - soft, std::hypot(x - cx, y - cy));
        };
        const float px = -0.12f, py = 0.03f;  // it looks ahead
        const float fromPupil = std::hypot(x - px, y - py);
        Color color = Mix(Color(0xB4CCEA), Color(0xFFFFFF), Smooth(-0.95f, -0.3f, y));
        Color iris = Mix(Darker(design.iris, 0.55f), design.iris, Smooth(-0.5f, 0.25f, y - py));
        iris =
            Mix(iris, Color(0xFFFFFF), 0.45f * Smooth(0.3f, 0.62f, y - py) * Smooth(0.68f, 0.4f, fromPupil));
        iris = Darker(iris, 0.6f * Smooth(0.58f, 0.68f, fromPupil));
        color = Mix(color, iris, disc(px, py, 0.66f));
        color = Mix(color, Color(0x120A24), disc(px, py, 0.42f, 0.05f));
        color = Mix(color, Color(0xFFFFFF), disc(px - 0.22f, py - 0.27f, 0.2f));
        color = Mix(color, Color(0xFFFFFF), 0.85f * disc(px + 0.24f, py + 0.26f, 0.1f));
        color = Mix(Darker(design.side, 0.5f), color, disc(0, 0, 0.92f));
        color.a = 1;
        return color;
    }

    const FishDesign& design;
    const FishBody& body;
    const std::array<Place, FishSkin::kThings>& places;
    Bitmap marks;
    std::vector<Spot> spots;
};

}  // namespace

FishSkin::FishSkin(const FishDesign& design, const FishBody& body) : places(kRooms) {
    double girth = 0;
    for (int i = 0; i <= 10; ++i) girth = std::max(girth, body.HalfGirth(i / 10.0));
    places[kBody] = Fitted(kRooms[kBody], body.Length(), girth);
    for (const FishDesign::Fin& fin : design.fins)
        places[fin.kind] = Fitted(kRooms[fin.kind], FinWidth(fin, 0.7),
                                  Distance(FinPoint(fin, 0.5, 0), FinPoint(fin, 0.5, 1)));
}

Point FishSkin::OnBody(double along, double around) const {
    return Inside(places[kBody], along, around);
}
Point FishSkin::OnFin(FishDesign::FinKind fin, double u, double v) const {
    return Inside(places[fin], u, v);
}
Point FishSkin::OnEye(double x, double y) const {
    return Inside(places[kEye], (x + 1) / 2, (y + 1) / 2);
}
Point FishSkin::OnSpike(double v) const {
    return Inside(places[kInk], 0.75, v);
}
Point FishSkin::OnLine() const {
    return Inside(places[kInk], 0.25, 0.5);
}

Point FinPoint(const FishDesign::Fin& fin, double u, double v) {
    const Point root = Curved(fin.root, u), tip = Curved(fin.tip, u);
    v *= 1 - 0.3 * std::pow(std::fabs(2 * u - 1), 5);  // no sharp corners
    return {float(std::lerp(root.x, tip.x, v)), float(std::lerp(root.y, tip.y, v))};
}

float FinWidth(const FishDesign::Fin& fin, double v) {
    constexpr int kSteps = 6;
    float width = 0;
    for (int i = 0; i < kSteps; ++i)
        width += Distance(FinPoint(fin, double(i) / kSteps, v), FinPoint(fin, double(i + 1) / kSteps, v));
    return width;
}

Bitmap PaintFishSkin(const FishDesign& design, const FishBody& body, const FishSkin& skin) {
    const SkinPainter painter(design, body, skin);
    Picture picture(FishSkin::kSide, FishSkin::kSide, 2);
    picture.Fill(Paint([&](float x, float y) { return painter.At(x, y); }));
    return picture.Shrink(FishSkin::kSide, FishSkin::kSide);
}
