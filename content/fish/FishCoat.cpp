/*
 * Colours single points of a surface in layers. Marks and lights are shapes, drawn once by the
 * constructor into pictures of the side view and then sampled; spots, stripes and nets are worked
 * out anew for each point. Painted lays spots, stripes, nets and marks over the ground in this
 * order, so a mark covers a pattern. Spots count only for points painted after Add. The design's
 * coat is kept by reference and must live as long as this object.
 */
#include "fish/FishCoat.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// The view reaches from x = -10 to 110 and from 60 above the middle to 60 below. Paint and PixelAt
// must use the same numbers, or marks shift on the skin.
constexpr float kUnits = 120, kAhead = 10;  // the side view: its length, and what of it lies before x = 0
constexpr float kFiner = 8;                 // pixels for a unit

Color PixelAt(const Bitmap& picture, const CVector& place) {
    if (picture.IsEmpty()) return Color(0, 0, 0, 0);
    // Pixel centres lie at halves, hence the -0.5, and rows run down while z runs up. The place x
    // = 0, z = 0 becomes 79.5, 479.5, so four pixels count a quarter each.
    const double x = (place.x + kAhead) * kFiner - 0.5, y = (kUnits / 2 - place.z) * kFiner - 0.5;
    const int left = int(std::floor(x)), top = int(std::floor(y));
    float r = 0, g = 0, b = 0, a = 0;
    for (int dy = 0; dy < 2; ++dy)
        for (int dx = 0; dx < 2; ++dx) {
            const uint32_t pixel = picture.GetPixel(left + dx, top + dy);
            const double share = std::fabs(1 - dx - (x - left)) * std::fabs(1 - dy - (y - top));
            const Color color(int(pixel & 0xFFFFFF), float(pixel >> 24) / 255 * float(share));
            // Colours are weighted by their alpha, so clear pixels next to a mark don't tint its
            // edge; the division below takes the weight out again.
            r += color.r * color.a, g += color.g * color.a, b += color.b * color.a, a += color.a;
        }
    return a > 0 ? Color(r / a, g / a, b / a, a) : Color(0, 0, 0, 0);
}

Color Over(const Color& ground, const Color& mark) {
    return Mix(ground, Color(mark.r, mark.g, mark.b), mark.a);
}

// Where there is a stripe: lines at equal distances that wind a little, or so much that they become a maze
float On(const FishDesign::Stripes& stripes, const Point& p) {
    const float angle = stripes.degrees * std::numbers::pi_v<float> / 180, size = stripes.distance;
    // At 0 degrees the lines run along x, at 90 degrees across it.
    const float across = p.x * std::sin(angle) + p.y * std::cos(angle);
    const float wound = (Noise(p.x + 300, p.y + 300, 3.2f * size, 2, 5) - 0.5f) * 5 * stripes.winding;
    const float place = across / size + wound;
    // 0 in the middle of a stripe and 1 halfway to the next, so `share` is the part of the
    // distance that is covered. With distance 10, soft is 0.05 and an edge fades over half a unit.
    const float fromMiddle = std::fabs(place - std::round(place)) * 2, soft = 0.5f / size;
    return Smooth(stripes.share + soft, stripes.share - soft, fromMiddle);
}

// Where there is a thread: halfway between two knots. The knots stand in shifted rows, a little out of line.
float On(const FishDesign::Net& net, const Point& p) {
    // The height of a triangle with equal sides: with every other row shifted by half, a knot is
    // equally far from its neighbours, apart from the disorder below.
    const float rowStep = net.size * 0.866f;
    const int row = int(std::floor(p.y / rowStep));
    float nearest = 1e9f, second = 1e9f;
    for (int r = row - 1; r <= row + 2; ++r) {
        const float shift = r & 1 ? 0.5f : 0;
        const int column = int(std::floor(p.x / net.size - shift));
        for (int c = column - 1; c <= column + 2; ++c) {
            // Taken from row and column alone, so a knot stays in the same spot whichever point
            // asks for it.
            const float aside = Noise(c * 7.3f + 500, r * 5.1f + 500, 1, 1, 3) - 0.5f;
            const float x = (c + shift + 0.35f * aside) * net.size, y = (r - 0.3f * aside) * rowStep;
            const float distance = std::hypot(p.x - x, p.y - y);
            // `second` must go first, while `nearest` still holds the old value: after 5 comes 3,
            // and the 5 moves into `second`.
            second = std::min(second, std::max(distance, nearest));
            nearest = std::min(nearest, distance);
        }
    }
    const float half = net.thread * net.size / 2;
    // Half the difference is 0 midway between the two closest knots and grows toward either. Size
    // 8 and thread 0.2 give a half width of 0.8.
    return Smooth(half + 0.3f, half - 0.3f, (second - nearest) / 2);
}

}  // namespace

FishCoat::FishCoat(const FishDesign::Coat& coat)
    : coat(coat), marks(Paint(coat.marks, false)), lights(Paint(coat.lights, true)) {}

Bitmap FishCoat::Paint(const std::vector<FishDesign::Mark>& marks, bool areLights) {
    if (marks.empty()) return {};
    Picture side(kUnits, kUnits, kFiner);
    for (const FishDesign::Mark& mark : marks) {
        const Mask where = side.Of(mark.shape.Moved(kAhead, kUnits / 2));
        if (!areLights) {
            side.Fill(mark.softness > 0 ? where.Soft(mark.softness) : where, mark.color);
            continue;
        }
        // A light is a wide, soft glow with a paler core on it that is almost sharp.
        side.Fill(where.Grown(mark.softness * 0.5f).Soft(mark.softness), mark.color.Alpha(0.75f));
        side.Fill(where.Soft(0.3f), Mix(mark.color, Color(0xFFFFFF), 0.6f));
    }
    return side.Shrink(int(kUnits * kFiner), int(kUnits * kFiner));
}

Color FishCoat::Painted(const Color& ground, const CVector& place, const Point& onSkin) const {
    constexpr float kSoft = 0.3f;
    Color color = ground;
    for (const Spot& spot : spots)
        if (const float d = float(place.Dist(spot.place)); d < spot.radius + kSoft)
            color =
                Mix(color, spot.color, spot.color.a * Smooth(spot.radius + kSoft, spot.radius - kSoft, d));
    for (const FishDesign::Stripes& some : coat.stripes) color = Mix(color, some.color, On(some, onSkin));
    for (const FishDesign::Net& net : coat.nets) color = Mix(color, net.color, On(net, onSkin));
    return Over(color, PixelAt(marks, place));
}

Color FishCoat::Lighted(const Color& color, const CVector& place) const {
    return Over(color, PixelAt(lights, place));
}
