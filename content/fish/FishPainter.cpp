/*
 * Computes the colour of a fish's skin for points of a square sheet and returns it as a bitmap.
 * For a point, the skin layout tells which thing lies there and where on it; the point then goes
 * to the painter of the body, a fin, a feeler, the eye or the small inks. Spots are scattered
 * once, when the painter is built, because that needs random draws in a fixed order; after that a
 * colour depends on the point alone. On body and fins the layers go from ground colour through
 * pattern to light and shade, so a later layer covers the earlier ones.
 */
#include "fish/FishPainter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/Random.h"
#include "fish/FishAxis.h"
#include "fish/FishCoat.h"
#include "fish/FishFin.h"

namespace {

Color Darker(const Color& color, float share) {
    return Mix(color, Color(0x14082A), share);
}

// The colour in the shade: deeper, not greyer; white turns to the blue of the water.
Color Shaded(const Color& color, float share) {
    // A weak channel loses more than a strong one, which keeps the colour rich: the factor is 0.85
    // at 1 and near 0.55 at 0. White becomes about (0.73, 0.77, 0.95).
    const auto deep = [](float part, float tint) { return part * tint * (0.55f + 0.3f * part); };
    return Mix(color, Color(deep(color.r, 0.86f), deep(color.g, 0.9f), deep(color.b, 1.12f), color.a), share);
}

// Holds references to the design, the body and the skin, so all three must outlive it.
class SkinPainter {
public:
    SkinPainter(const FishDesign& design, const FishBody& body, const FishSkin& skin)
        : design(design), body(body), skin(skin), axis(design), coat(design.coat) {
        // Eleven samples from nose to tail stand for the whole outline; Body() uses the greatest
        // to turn a share around the body into a length.
        for (int i = 0; i <= 10; ++i) widest = std::max(widest, body.HalfGirth(i / 10.0));
        // Heights of body spots run from -1 to 1 and are mapped to 0 to 1, whereas those of fins
        // are used as they are. Shares along of 0 to 1 land at 0.12 to 0.98, away from both ends.
        ScatterSpots(coat, design.coat.spots, [&](double along, double around) -> std::optional<CVector> {
            const CVector place = body.At(0.12 + 0.86 * along, (around + 1) / 2);
            return IsOnFace(place) ? std::nullopt : std::optional(place);
        });
        // One coat for each fin, in the design's order, as Fin() uses the same number for both
        // lists.
        for (const FishDesign::Fin& fin : design.fins) {
            ScatterSpots(finCoats.emplace_back(fin.coat), fin.coat.spots, [&](double along, double height) {
                const Point p = FinPoint(fin, along, height);
                // Must be the same conversion as in Fin(), or the spots would lie elsewhere than
                // where they are painted.
                return std::optional(CVector(p.x, 0, -p.y));
            });
        }
    }

    Color At(float x, float y) const {
        const auto found = skin.Find(x, y);
        if (!found) return Color(0, 0, 0, 0);
        const Point& p = found->at;
        // Feelers are numbered right after the fins: with 5 fins, the number kFirstFin + 6 gives
        // fin 6 and so feeler 1. Body, eye and ink give negative numbers and fall through to the
        // tests below.
        const int fin = found->thing - FishSkin::kFirstFin, feeler = fin - int(design.fins.size());
        if (feeler >= 0) return Feeler(design.feelers[feeler], p);
        if (fin >= 0) return Fin(fin, p.x, p.y);
        if (found->thing == FishSkin::kBody) return Body(p.x, p.y);
        // Undoes the mapping of FishSkin::OnEye, so that the middle of the eye is (0, 0).
        if (found->thing == FishSkin::kEye) return Eye(p.x * 2 - 1, p.y * 2 - 1);
        // The ink has two halves, matching FishSkin: spikes on the right, paler toward v = 1, and
        // the half-clear line on the left.
        if (p.x > 0.5f) return Mix(Mix(design.back, design.side, 0.6f), Color(0xFFFFFF), 0.75f * p.y);
        return Mix(design.line, design.side, 0.3f).Alpha(0.5f);
    }

private:
    // Each spot lies where it is farthest from the others, of a few tries.
    template <class PlaceAt>
    static void ScatterSpots(FishCoat& coat, const std::vector<FishDesign::Spots>& spots, PlaceAt placeAt) {
        Random random(7);
        for (const FishDesign::Spots& some : spots) {
            // Begins empty for each group, so spots keep away from their own group only and may
            // overlap those of another.
            std::vector<CVector> placed;
            for (int i = 0; i < some.count; ++i) {
                CVector best;
                // Below any real distance, so the first place that is allowed always wins over it.
                // With nothing placed yet, each try scores 1e9 and the first allowed one stays.
                double farthest = -1;
                for (int trial = 0; trial < 12; ++trial) {
                    const double height = std::lerp(some.from, some.to, random.Next());
                    const std::optional<CVector> place = placeAt(random.Next(), height);
                    if (!place) continue;
                    double nearest = 1e9;
                    for (const CVector& other : placed) nearest = std::min(nearest, place->Dist(other));
                    if (nearest > farthest) farthest = nearest, best = *place;
                }
                // All twelve tries were refused; the spot is left out, so a group can end up with
                // fewer than its count.
                if (farthest < 0) continue;
                placed.push_back(best);
                coat.Add({best, some.radius * float(0.75 + 0.5 * random.Next()), some.color});
            }
        }
    }

    // --- Body

    bool IsOnFace(const CVector& place) const {  // below the eyes
        // Heights in the design grow downward but z grows upward, hence the minus.
        return place.x < design.eye.x + 2.4 * design.eyeRadius && place.z < -design.eye.y;
    }

    Color Body(double along, double around) const {
        const CVector place = body.At(along, around), normal = body.Normal(along, around);
        // From back to belly; at the nose, where all heights meet, by how the skin faces
        const double facing = std::acos(std::clamp(normal.z, -1.0, 1.0)) / std::numbers::pi;
        // The share around counts for nothing up to 0.05 of the length and alone from 0.3 on;
        // between them the two are blended, so no seam shows.
        const float down = float(std::lerp(facing, around, Smooth(0.05f, 0.3f, float(along))));
        Color color = Mix(design.back, design.side, Smooth(0.08f, 0.42f, down));
        color = Mix(color, design.belly, Smooth(0.55f, 0.88f, down));
        // The flat height is taken from the widest girth, not the girth here, so it depends on the
        // share around alone, even where the body narrows.
        color = coat.Painted(color, place, {float(place.x), float(around * widest)});

        // Scales fade in behind the eye: with the eye at 10 and a radius of 4, from 15.2 to 20.4.
        const float behindHead = Smooth(design.eye.x + design.eyeRadius * 1.3f,
                                        design.eye.x + design.eyeRadius * 2.6f, float(place.x));
        // Both measures are lengths, not shares, so scales keep their size where the body gets
        // thin.
        const float scale =
            Scale(along * body.Length(), around * body.HalfGirth(along)) * behindHead * design.scaleStrength;
        // Positive values lighten; negative ones take the rim colour or, if that is clear, shade.
        // A value of -0.2 gives 0.8 of the rim colour, or a shade of 0.6.
        color = scale >= 0              ? Mix(color, Color(0xFFFFFF), scale)
                : design.scaleRim.a > 0 ? Mix(color, design.scaleRim, std::min(-4 * scale, 1.f))
                                        : Shaded(color, -3 * scale);
        color = Gill(color, place);
        return coat.Lighted(Lit(color, axis.Turn(normal, place.x)), place);
    }

    // The tank's light is even, so the light that makes the body round is painted: it falls from above.
    static Color Lit(const Color& color, const CVector& normal) {
        const double side = std::fabs(normal.y);
        // The absolute side makes both flanks equally bright. Straight up gives 0.78, sideways
        // 0.58 and straight down -0.78. Only a skin that faces up, outward and a little forward
        // gets past 0.93, where the white gleam begins.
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
        // The circle's centre lies one radius before the gill, so that its rear edge falls on the
        // gill's own place.
        const float radius = design.eyeRadius * 2.2f, dx = float(place.x) - (design.gill - radius),
                    dy = float(place.z) + design.eye.y * 0.2f + 1.5f;
        // Negative inside the cover and positive outside it; the factor on the height makes the
        // circle taller than wide.
        const float behind = std::hypot(dx, dy * 0.85f) - radius;
        // Leaves only the rear part of the circle, since its front would draw a ring across the
        // face.
        const float shown = Smooth(0.25f, 0.75f, dx / radius);
        if (behind < 0) return Mix(color, Color(0xFFFFFF), 0.28f * shown * Smooth(-1.6f, 0, behind));
        return Shaded(color, 0.8f * shown * Smooth(2.4f, 0, behind));
    }

    // Rows of round scales, each lying over the next one toward the tail: -1 at the rim to 1 in the middle.
    float Scale(double x, double y) const {
        if (design.scaleStrength == 0) return 0;
        // Rows are 0.62 of a scale apart but a scale reaches 0.72, so neighbouring rows overlap
        // and leave no gaps between them.
        const double size = design.scaleSize, step = size * 0.62;
        const int row = int(std::floor(x / step));
        // Goes from the nose toward the tail and takes the first scale that holds the point;
        // turning the order round would lay the scales the wrong way.
        for (int r = row - 2; r <= row + 1; ++r) {
            const double shift = r & 1 ? 0.5 : 0;
            // The nearest scale of the row, with odd rows moved by half a scale. For size 4 and y
            // = 5 in an odd row: round(1.25 - 0.5) + 0.5 = 1.5, so the centre is at 6.
            const double centre = (std::round(y / size - shift) + shift) * size;
            const double d = std::hypot(x - r * step, y - centre) / (size * 0.72);
            // The middle gives 0.5 * 0.8 = 0.4, falling to 0 at 0.8 of the radius; beyond that it
            // sinks to -1 at 0.95.
            if (d < 1) return float(d > 0.8 ? -Smooth(0.8f, 0.95f, float(d)) : 0.5 * (0.8 - d));
        }
        return 0;
    }

    // --- The rest

    // Rays with a thin skin between them, which draws back a little from the edge
    Color Fin(int number, double u, double v) const {
        const FishDesign::Fin& fin = design.fins[number];
        // Without a number in the design, one ray for every 3.4 units of width, but at least 4: a
        // width of 34 gives 10.
        const double rays = fin.rays > 0 ? fin.rays : std::max(std::round(FinWidth(fin, 0.7) / 3.4), 4.0);
        const float ray = float(std::fabs(std::fmod(u * rays, 1) - 0.5) * 2);  // 1 on a ray, 0 between two
        // Zero on a ray and greatest midway between two, growing toward the end of the fin, so the
        // rays stick out as tips.
        const float notch = (1.1f + fin.notch * FinLength(fin)) * (1 - ray) * (1 - ray) *
                            Smooth(0.6f - fin.notch, 1, float(v));
        const float toEdge = FromEdge(fin, u, v) - notch;
        Color color = Mix(fin.base, fin.edge, Smooth(0.15f, 0.95f, float(v)));
        // A band between rimFrom and rimTo with soft borders; the alpha of the rim colour is its
        // strength, so a clear one paints nothing.
        color = Mix(color, fin.rim,
                    fin.rim.a * Smooth(fin.rimFrom - 0.02f, fin.rimFrom + 0.02f, float(v)) *
                        Smooth(fin.rimTo + 0.02f, fin.rimTo - 0.02f, float(v)));
        const Point p = FinPoint(fin, u, v);
        const CVector place(p.x, 0, -p.y);
        color = finCoats[number].Painted(color, place, p);
        color = Shaded(color, 0.7f * Smooth(0.55f, 1, ray) * Smooth(1, 0.3f, float(v)));
        color = Mix(color, Color(0xFFFFFF), 0.22f * Smooth(0.5f, 0, ray) * Smooth(0, 0.6f, float(v)));
        color = Shaded(color, 0.8f * Smooth(0.22f, 0, float(v)));  // beside the body
        // The dark outline is fully there up to 0.25 from the edge and gone at 0.8. The alpha
        // below rises from 0 to 0.35, so the outline shows before the fin fades out.
        color = Mix(Darker(fin.base, 0.45f), color, Smooth(0.25f, 0.8f, toEdge));
        color = finCoats[number].Lighted(color, place);
        color.a = Smooth(0, 0.35f, toEdge) * (1 - 0.22f * Smooth(0.3f, 1, float(v)));
        return color;
    }

    // How far a point lies from the edge of its fin. A fin that lies on the body has an edge at its root too.
    static float FromEdge(const FishDesign::Fin& fin, double u, double v) {
        constexpr double kStep = 0.01;
        // Keeps the four neighbours below within 0 to 1, even for a point on the edge.
        const double u0 = std::clamp(u, kStep, 1 - kStep), v0 = std::clamp(v, kStep, 1 - kStep);
        const Point a = FinPoint(fin, u0 - kStep, v0), b = FinPoint(fin, u0 + kStep, v0);
        const Point c = FinPoint(fin, u0, v0 - kStep), d = FinPoint(fin, u0, v0 + kStep);
        // The area that a small step each way spans, divided by one side, gives the width square
        // to that side. On a straight fin 20 wide, u = 0.1 is thus 2 units from the edge, and a
        // slanted one is measured square to its rays. The 1e-4 guards the division where a side
        // shrinks to a point.
        const float area = std::fabs((b.x - a.x) * (d.y - c.y) - (b.y - a.y) * (d.x - c.x)) / (2 * kStep);
        const float acrossRays = area / std::max(Distance(c, d), 1e-4f);
        const float alongRays = area / std::max(Distance(a, b), 1e-4f);
        const bool isOnBody = fin.kind == FishDesign::Side || fin.kind == FishDesign::Belly;
        return std::min(float(std::min(u, 1 - u)) * acrossRays,
                        float(isOnBody ? std::min(v, 1 - v) : 1 - v) * alongRays);
    }

    // Its colour from root to end, that of the lamp, and the halo
    static Color Feeler(const FishDesign::Feeler& feeler, const Point& p) {
        // The thirds hold the places that FishSkin hands out at 0.17, 0.5 and 0.83 of the width.
        if (p.x < 1 / 3.f) return Mix(feeler.base, feeler.end, p.y);
        if (p.x < 2 / 3.f) return Mix(feeler.lamp, Color(0xFFFFFF), 0.55f);
        return Mix(feeler.lamp, Color(0xFFFFFF), 0.5f).Alpha(0.25f);
    }

    // From the white outward: a lid in the colour of the skin, and the shade that it throws
    Color Eye(float x, float y) const {
        // 1 inside and 0 outside, as the greater limit comes first; the edge is soft over twice
        // the softness.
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
        color = Lid(color, x, y);
        // Comes after the lid, so the dark ring frames the lid too.
        color = Mix(Darker(design.side, 0.5f), color, disc(0, 0, 0.92f));
        color.a = 1;
        return color;
    }

    // Over the white and the lights on it: a sleepy, a proud or a grim look
    Color Lid(const Color& color, float x, float y) const {
        if (design.lid == 0) return color;
        const float slope = std::tan(design.lidSlope * std::numbers::pi_v<float> / 180);
        // Distance below the lid's edge, negative on the lid itself. A lid of 0.5 without slope
        // has its edge at 0.12 in the middle and at 0 on both sides, so it covers the upper half
        // and bulges down.
        const float below = y - (2 * design.lid - 1 + slope * x + 0.12f * (1 - x * x));
        const Color skin =
            Mix(Mix(design.side, design.back, 0.5f), Color(0xFFFFFF), 0.25f * Smooth(-0.1f, -0.5f, below));
        const Color shade = Darker(color, 0.35f * Smooth(0.3f, 0, below));
        // From the bottom up: shade on the eye, the line along the edge, then the skin of the lid
        // over both.
        return Mix(Mix(shade, design.line, Smooth(0.08f, 0.03f, below)), skin, Smooth(-0.02f, -0.07f, below));
    }

    const FishDesign& design;
    const FishBody& body;
    const FishSkin& skin;
    const FishAxis axis;
    FishCoat coat;
    std::vector<FishCoat> finCoats;
    double widest = 0;  // from back to belly
};

}  // namespace

Bitmap PaintFishSkin(const FishDesign& design, const FishBody& body, const FishSkin& skin) {
    const SkinPainter painter(design, body, skin);
    // Painted at twice the size and shrunk, which smooths the edges; the points given to At() stay
    // in pixels of the final sheet, as FishSkin::Find() expects.
    Picture picture(FishSkin::kSide, FishSkin::kSide, 2);
    picture.Fill(Paint([&](float x, float y) { return painter.At(x, y); }));
    return picture.Shrink(FishSkin::kSide, FishSkin::kSide);
}
