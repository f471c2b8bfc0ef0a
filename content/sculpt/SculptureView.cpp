/*
 * Looks at the distance field along parallel lines, one or several for each pixel, and turns what
 * they meet into colours. Visible first tries a coarse grid to find how much of the plane the
 * thing takes up; Paint then marches once through the middle of each pixel, and looks again only
 * where neighbours differ. A line that meets nothing still gets a colour, that of the shade on the
 * sand. Nothing is changed after construction.
 */
#include "sculpt/SculptureView.h"

#include <algorithm>
#include <utility>

// `size` is taken from `field`, so it has to stay declared after it. The matters are only referred
// to and must outlive the view.
SculptureView::SculptureView(const std::vector<SculpturePart>& parts, const std::vector<Matter>& bodies,
                             float tilt)
    : bodies(bodies), field(parts, bodies, -2), size(field.size) {
    const float sine = std::sin(tilt * kTurn / 360), cosine = std::cos(tilt * kTurn / 360);
    forward = {0, -sine, -cosine};
    up = {0, cosine, -sine};
}

// ---- Looking along lines

Vec SculptureView::Eye(float x, float y) const {
    return Vec{x, 0, 0} + up * y - forward * (size * 3);
}

// Moves on to the box of the thing, if this line meets it.
bool SculptureView::Enter(Vec& from, float& length) const {
    float begin = 0, end = size * 10;
    // Cuts the stretch from `begin` to `end` down to what lies between two faces of the box. A
    // line that runs along these faces would divide by zero: it is either between them all the way
    // or misses. From 5 with way -1, faces at 0 and 3 leave 2 to 5.
    const auto narrow = [&](float at, float way, float low, float high) {
        if (std::abs(way) < 1e-6f) return at >= low && at <= high;
        const float a = (low - at) / way, b = (high - at) / way;
        begin = std::max(begin, std::min(a, b)), end = std::min(end, std::max(a, b));
        return begin < end;
    };
    if (!narrow(from.x, forward.x, field.low.x, field.high.x) ||
        !narrow(from.y, forward.y, field.low.y, field.high.y) ||
        !narrow(from.z, forward.z, field.low.z, field.high.z))
        return false;
    from = from + forward * begin;
    length = end - begin;
    return true;
}

float SculptureView::Sand(const Vec& p) const {
    return size * 0.022f * (Noise(p + Vec{500, 0, 500}, size * 0.12f, 2, 31) - 0.2f);
}

// Steps as long as nothing can be in the way, until there is no room left.
SculptureView::Hit SculptureView::March(Vec from, Detail detail) const {
    float length = 0;
    if (!Enter(from, length)) return {};
    const float close = size * 0.0004f;
    for (float way = 0; way < length;) {
        const Vec p = from + forward * way;
        const auto [distance, body] = field.Approach(p, detail);
        // Sand is not in the field, so a line runs through it until it meets a buried part. That
        // counts as a miss, and the pixel gets sand.
        if (distance < close && body >= 0) return p.y < Sand(p) ? Hit{} : Hit{p, body};
        if (p.y < -size * 0.03f) return {};
        // A relief can be steeper than the skin that it is carved into.
        way += std::max(distance * (distance < size * 0.03f ? 0.6f : 0.85f), close);
    }
    return {};
}

SculptureView::Frame SculptureView::Visible() const {
    constexpr int kSteps = 90;
    const float reach = size * 0.95f, step = 2 * reach / kSteps;
    const Vec middle = (field.low + field.high) * 0.5f;
    const float left = middle.x - reach, low = Dot(middle, up) - reach;
    // Inside out at first, so that the first hit sets all four sides.
    Frame frame{left + 2 * reach, left, low + 2 * reach, low};
    for (int j = 0; j <= kSteps; ++j)
        for (int i = 0; i <= kSteps; ++i) {
            const float x = left + i * step, y = low + j * step;
            if (March(Eye(x, y)).body < 0) continue;
            // A step of room around each hit, since an edge may lie anywhere between two places of
            // the grid.
            frame = {std::min(frame.left, x - step), std::max(frame.right, x + step),
                     std::min(frame.low, y - step), std::max(frame.high, y + step)};
        }
    const float room = (frame.right - frame.left) * 0.035f;
    return {frame.left - room, frame.right + room, frame.low - room * 0.5f, frame.high};
}

// ---- Pixels

std::vector<Color> SculptureView::Paint(const Frame& frame, int width, int height) const {
    // Taken from the width alone, so the frame must have the proportions of `width` to `height`,
    // as Sculpture::Paint makes it.
    const float pixel = (frame.right - frame.left) / width;
    const auto eye = [&](float x, float y) { return Eye(frame.left + x * pixel, frame.high - y * pixel); };
    std::vector<Hit> hits;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) hits.push_back(March(eye(x + 0.5f, y + 0.5f)));

    // Where one thing ends and the next begins, several looks make one pixel.
    const auto isEdge = [&](int x, int y) {
        const Hit& here = hits[size_t(y) * width + x];
        for (const auto& [dx, dy] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) {
            if (x + dx < 0 || y + dy < 0 || x + dx >= width || y + dy >= height) continue;
            const Hit& there = hits[size_t(y + dy) * width + x + dx];
            // Depth counts too, for one part in front of another of the same body. Two misses hold
            // the same default place and make no edge.
            if (here.body != there.body || std::abs(Dot(here.at - there.at, forward)) > pixel * 2.5f)
                return true;
        }
        return false;
    };
    const auto several = [&](int x, int y) {
        Color sum(0, 0, 0, 0);
        for (const auto& [dx, dy] :
             {std::pair(0.125f, 0.375f), {0.625f, 0.125f}, {0.875f, 0.625f}, {0.375f, 0.875f}}) {
            const Vec from = eye(x + dx, y + dy);
            const Color part = ColorOf(March(from), from, pixel * 0.5f);
            // Weighted by alpha, or the colour of clear looks would bleed into the edge. One
            // opaque red and three clear ones give pure red with an alpha of 0.25.
            sum = {sum.r + part.r * part.a, sum.g + part.g * part.a, sum.b + part.b * part.a, sum.a + part.a};
        }
        const float whole = std::max(sum.a, 1e-6f);
        return Color(sum.r / whole, sum.g / whole, sum.b / whole, sum.a / 4);
    };
    std::vector<Color> colors;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            colors.push_back(isEdge(x, y)
                                 ? several(x, y)
                                 : ColorOf(hits[size_t(y) * width + x], eye(x + 0.5f, y + 0.5f), pixel));
    return colors;
}

Color SculptureView::ColorOf(const Hit& hit, const Vec& eye, float pixel) const {
    // Where this line crosses y = 0. From 60 up with forward.y at -0.2 that is 300 along it. It
    // needs a tilt other than 0, or forward.y would be 0.
    if (hit.body < 0) return Shade(eye + forward * (-eye.y / forward.y));
    const Vec normal = Normal(hit, pixel * 0.6f);
    const Color color = Lit(hit, normal);
    if (!bodies[hit.body].isGlass) return color;
    // Glass is clear where we look straight through it, and shines along its rim.
    const float facing = std::max(0.f, -Dot(normal, forward));
    const float shine = Smooth(0.75f, 1, std::min({color.r, color.g, color.b}));
    // With `clear` at 0.8 the glass covers 0.95 at its rim and 0.2 where it faces us. Nearly white
    // highlights cover fully, so that they don't fade with the glass.
    const float cover =
        std::max(std::lerp(0.95f, 1 - bodies[hit.body].clear, Smooth(0, 0.8f, facing)), shine);
    const Color behind = ColorOf(March(eye, Detail::NoGlass), eye, pixel);
    // What is behind gets only the share that the glass leaves. Over empty water `rest` is 0, so
    // the glass keeps its own colour and `cover` becomes the alpha.
    const float rest = behind.a * (1 - cover), whole = cover + rest;
    const auto over = [&](float front, float back) { return (front * cover + back * rest) / whole; };
    return {over(color.r, behind.r), over(color.g, behind.g), over(color.b, behind.b), whole};
}
