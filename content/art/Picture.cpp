/*
 * Paints pictures as floats with premultiplied alpha, in pixels of units times scale. A shape is
 * rendered as SVG into a Mask of coverage; a Paint gives the colour at a point in units. Fill,
 * Inflate, Put and Light lay the two on top of what is there, while Outline, Glow and Shadow
 * derive a mask from the picture's own alpha and go beneath it. Masks and layers that are combined
 * need the same size in pixels, since the loops run over one and index the other. Shrink ends the
 * path by turning the floats into bytes with plain alpha.
 */
#include "art/Picture.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>
#include <stdexcept>

#include "platform/Bitmap.h"

// ---- Colours

Color Mix(const Color& from, const Color& to, float share) {
    // The share is not limited: values outside 0 to 1 go on past the two colours. Opacity is mixed
    // like the other channels.
    const auto mix = [share](float a, float b) { return a + (b - a) * share; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

float Smooth(float from, float to, float value) {
    // The bounds may also be given in falling order, as both differences then change sign:
    // Smooth(135, 95, 115) is 0.5, and the result falls as the value rises. Equal bounds would
    // divide by zero.
    const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

static Color AtStop(const std::vector<Stop>& stops, float at) {
    // The stops must not be empty and must be in rising order. Two stops at the same place make a
    // hard edge without a division by zero, because a pair is used just when `at` lies before its
    // second stop and not before its first.
    if (at <= stops.front().at) return stops.front().color;
    for (size_t i = 1; i < stops.size(); ++i)
        if (at < stops[i].at)
            return Mix(stops[i - 1].color, stops[i].color,
                       (at - stops[i - 1].at) / (stops[i].at - stops[i - 1].at));
    return stops.back().color;
}

Paint Vertical(std::vector<Stop> stops) {
    // The stops are heights in units from the top of the picture, not shares of the shape that
    // gets painted.
    return {[stops = std::move(stops)](float, float y) { return AtStop(stops, y); }};
}

Paint Radial(float x, float y, float radius, std::vector<Stop> stops) {
    // Here the stops are shares of the radius: with a radius of 59, a stop at 0.93 lies about 55
    // units from the middle. Beyond the radius the last colour goes on, so it must be clear if the
    // light is to end there.
    return {[=, stops = std::move(stops)](float px, float py) {
        return AtStop(stops, std::hypot(px - x, py - y) / radius);
    }};
}

static float Chance(int x, int y, int seed) {
    // A hash and not a generator with a state: the same knot and seed give the same value in
    // whatever order pixels are asked for. Unsigned numbers wrap around without harm, and the 24
    // bits kept at the end fit a float exactly, which gives 0 to 1 with both ends.
    uint32_t h = uint32_t(x) * 0x8DA6B343u ^ uint32_t(y) * 0xD8163841u ^ uint32_t(seed) * 0xCB1AB31Fu;
    h = (h ^ h >> 15) * 0x2C1B3C6Du;
    h = (h ^ h >> 12) * 0x297A2D39u;
    return float((h ^ h >> 15) & 0xFFFFFF) / 0xFFFFFF;
}

float Noise(float x, float y, float size, int octaves, int seed, int period) {
    float sum = 0, total = 0, share = 1;
    // Each octave has half the weight and half the size of the one before. The period counts
    // knots, so it doubles to keep the repeat at the same distance: 4 knots of 16 units and 8
    // knots of 8 units both repeat after 64.
    for (int octave = 0; octave < octaves; ++octave, share /= 2, size /= 2, period *= 2) {
        const float fx = std::floor(x / size), fy = std::floor(y / size);
        // Smoothed shares flatten the slope at the knots; plain ones would show the grid as
        // creases.
        const float tx = Smooth(0, 1, x / size - fx), ty = Smooth(0, 1, y / size - fy);
        const auto knot = [&](int dx, int dy) {
            int kx = int(fx) + dx, ky = int(fy) + dy;
            // The remainder of a negative number is negative, so the period is added and the
            // remainder taken again: with a period of 4, knot -1 becomes 3. A period of 0 stays 0
            // when doubled and means no repeat.
            if (period > 0) kx = (kx % period + period) % period, ky = (ky % period + period) % period;
            return Chance(kx, ky, seed * 31 + octave);
        };
        sum += share *
               std::lerp(std::lerp(knot(0, 0), knot(1, 0), tx), std::lerp(knot(0, 1), knot(1, 1), tx), ty);
        total += share;
    }
    // Dividing by the sum of the weights brings the result back to 0 to 1 for one octave or more;
    // with none it would be 0 / 0.
    return sum / total;
}

// ---- Blur and distance, for masks and pictures

namespace {

// Rows become columns, in squares that fit the cache: lines are worked on where they lie together in memory.
std::vector<float> Transposed(const std::vector<float>& values, int width, int height) {
    constexpr int kSquare = 32;
    // The result has lines of `height` values, so turning it back takes width and height in
    // swapped order.
    std::vector<float> turned(values.size());
    for (int top = 0; top < height; top += kSquare)
        for (int left = 0; left < width; left += kSquare)
            for (int y = top; y < std::min(top + kSquare, height); ++y)
                for (int x = left; x < std::min(left + kSquare, width); ++x)
                    turned[size_t(x) * height + y] = values[size_t(y) * width + x];
    return turned;
}

// Three averages in a row come close to a bell curve.
void BlurLine(float* line, int count, int radius, std::vector<float>& copy) {
    // The sum runs along the line: one value enters on the right, one leaves on the left, so the
    // cost does not depend on the radius. What lies past the ends counts as 0 because the divisor
    // stays the same, so a line fades there. With radius 1, the values 0 0 3 0 0 become 0 1 1 1 0
    // after one pass.
    copy.resize(count);
    for (int pass = 0; pass < 3; ++pass) {
        std::copy_n(line, count, copy.begin());
        // Kept as a double because thousands of additions and subtractions pile up rounding
        // errors; the tiny negative rests that remain are cut to 0 below.
        double sum = 0;
        // The window of the place before the first one, so that the loop can begin with its usual
        // step.
        for (int i = 0; i < std::min(radius, count); ++i) sum += copy[i];
        for (int i = 0; i < count; ++i) {
            if (i + radius < count) sum += copy[i + radius];
            if (i - radius - 1 >= 0) sum -= copy[i - radius - 1];
            line[i] = float(std::max(sum, 0.0) / (2 * radius + 1));
        }
    }
}

void Blur(std::vector<float>& values, int width, int height, float pixels) {
    // Each of the three passes reaches this far: 5 pixels give radius 3 and a reach of 9. Below
    // about 0.83 pixels the radius rounds to 0 and nothing is blurred.
    const int radius = int(std::lround(pixels * 0.6f));
    if (radius < 1) return;
    std::vector<float> copy;
    for (int y = 0; y < height; ++y) BlurLine(&values[size_t(y) * width], width, radius, copy);
    values = Transposed(values, width, height);
    for (int x = 0; x < width; ++x) BlurLine(&values[size_t(x) * height], height, radius, copy);
    values = Transposed(values, height, width);
}

// Squared distances along one line: the lower envelope of a parabola over each value.
void DistanceLine(float* line, int count, std::vector<float>& f, std::vector<int>& top,
                  std::vector<float>& from) {
    // `top` lists the places whose parabolas are lowest somewhere, from left to right, and `from`
    // says where the reign of each begins. The three vectors belong to the caller, so that they
    // are not allocated anew for each line.
    f.assign(line, line + count), top.resize(count), from.resize(count + 1);
    int k = 0;
    top[0] = 0, from[0] = -1e20f, from[1] = 1e20f;
    for (int q = 1; q < count; ++q) {
        float meet;
        while (true) {
            const int v = top[k];
            // Where the parabolas over q and v cross. Two zeros at 0 and 4 meet at (16 - 0) / 8 =
            // 2, halfway. If that lies before v even begins to be lowest, v is hidden entirely and
            // is dropped.
            meet = ((f[q] + float(q) * q) - (f[v] + float(v) * v)) / (2.f * (q - v));
            if (meet > from[k] || k == 0) break;
            --k;
        }
        if (meet > from[k]) ++k;
        top[k] = q, from[k] = meet, from[k + 1] = 1e20f;
    }
    k = 0;
    // Both q and k just move forward, so the whole line takes time in proportion to its length.
    for (int q = 0; q < count; ++q) {
        while (from[k + 1] < q) ++k;
        line[q] = float(q - top[k]) * (q - top[k]) + f[top[k]];
    }
}

// How far each pixel is from the nearest one that is covered, in pixels; soft edges count as part of a pixel.
std::vector<float> Distance(const std::vector<float>& covered, int width, int height) {
    std::vector<float> d(covered.size());
    for (size_t i = 0; i < d.size(); ++i) {
        const float rest = 1 - covered[i];
        // A pixel that is three quarters covered is 0.25 away from full cover, which is stored
        // squared. Nearly clear pixels start so far away that another one wins; if nothing is
        // covered, the distances stay near 100000.
        d[i] = covered[i] > 0.02f ? rest * rest : 1e10f;
    }
    std::vector<float> f, from;
    std::vector<int> top;
    // Squared distances along the columns go into the pass along the lines, which adds its own
    // squares. That gives true round distances and not a diamond, so the root must wait until both
    // passes are done.
    d = Transposed(d, width, height);
    for (int x = 0; x < width; ++x) DistanceLine(&d[size_t(x) * height], height, f, top, from);
    d = Transposed(d, height, width);
    for (int y = 0; y < height; ++y) DistanceLine(&d[size_t(y) * width], width, f, top, from);
    for (float& value : d) value = std::sqrt(value);
    return d;
}

}  // namespace

// ---- Masks

Mask Mask::Grown(float units) const {
    // To shrink a mask, what lies outside it is grown.
    if (units < 0) return Inverse().Grown(-units).Inverse();
    Mask grown = *this;
    grown.values = Distance(values, width, height);
    // The edge stays one pixel soft. With 2 pixels of growth, a distance of 2 gives full cover,
    // 2.5 gives half and 3 gives none.
    for (float& value : grown.values) value = std::clamp(units * scale - value + 1, 0.f, 1.f);
    return grown;
}

Mask Mask::Soft(float units) const {
    Mask soft = *this;
    Blur(soft.values, width, height, units * scale);
    return soft;
}

Mask Mask::Moved(float dx, float dy) const {
    Mask moved(width, height, scale);
    // Moves go by whole pixels, so less than half a pixel does nothing. What is pushed over the
    // edge is lost, and the space it leaves is clear.
    const int sx = int(std::lround(dx * scale)), sy = int(std::lround(dy * scale));
    for (int y = std::max(0, sy); y < std::min(height, height + sy); ++y)
        for (int x = std::max(0, sx); x < std::min(width, width + sx); ++x)
            moved.values[size_t(y) * width + x] = At(x - sx, y - sy);
    return moved;
}

static Mask Combine(const Mask& a, const Mask& b, float (*rule)(float, float)) {
    Mask result = a;
    for (size_t i = 0; i < result.values.size(); ++i) result.values[i] = rule(a.values[i], b.values[i]);
    return result;
}

Mask Mask::Inverse() const {
    Mask result = *this;
    for (float& value : result.values) value = 1 - value;
    return result;
}
Mask Mask::operator*(const Mask& other) const {
    return Combine(*this, other, [](float a, float b) { return a * b; });
}
Mask Mask::operator+(const Mask& other) const {
    // Two half covers add up to 0.75: covers between 0 and 1 can not add up to more than 1, so
    // overlapping edges need no limit.
    return Combine(*this, other, [](float a, float b) { return a + b - a * b; });
}
Mask Mask::operator-(const Mask& other) const {
    return Combine(*this, other, [](float a, float b) { return a * (1 - b); });
}
Mask Mask::operator*(float factor) const {
    // The product is not limited; Glow uses this to strengthen a halo and cuts it back to 1
    // afterwards.
    Mask result = *this;
    for (float& value : result.values) value *= factor;
    return result;
}

// ---- Bodies

Clay Clay::Of(const Color& base, float gloss, float bulge) {
    // Shades get deeper in colour, not grey; lights turn a little towards yellow, like sun in water.
    const float grey = (base.r + base.g + base.b) / 3;
    // Moves a channel away from the grey, then darkens it. For a base of 0.9, 0.3, 0.3 the grey is
    // 0.5, so red becomes 1.04 * 0.58 = 0.60 and the others 0.23 * 0.58 = 0.13.
    const auto deep = [grey](float c) { return std::clamp((c + (c - grey) * 0.35f) * 0.58f, 0.f, 1.f); };
    const Color shade(deep(base.r), deep(base.g), deep(base.b), base.a);
    const Color light = Mix(base, Color(1, 1, 0.88f, base.a), 0.42f);
    return {shade, base, light, gloss, bulge};
}

namespace {

// The square of the height of a skin that is blown up over a shape: a half ball over a disc. It is found on
// small copies first, then refined; close enough for light to look right.
std::vector<float> BlowUp(const std::vector<float>& cover, int width, int height) {
    // Solves for a skin under even pressure: each place is the average of its four neighbours plus
    // 1, and 0 outside the shape. For a disc this is the square of the radius less the square of
    // the distance from the middle, whose root is a half ball.
    std::vector<float> u;
    if (std::min(width, height) > 16) {
        const int w = (width + 1) / 2, h = (height + 1) / 2;
        std::vector<float> half(size_t(w) * h);
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x) {
                const int x1 = std::min(2 * x + 1, width - 1), y1 = std::min(2 * y + 1, height - 1);
                half[size_t(y) * w + x] =
                    (cover[size_t(2 * y) * width + 2 * x] + cover[size_t(2 * y) * width + x1] +
                     cover[size_t(y1) * width + 2 * x] + cover[size_t(y1) * width + x1]) /
                    4;
            }
        const std::vector<float> coarse = BlowUp(half, w, h);
        u.resize(cover.size());
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                // Lines up the middles of the pixels in both sizes: the middle of pixel x lies at
                // (x + 0.5) / 2 in the small copy, less 0.5 for its index.
                const float fx = std::clamp(x / 2.f - 0.25f, 0.f, w - 1.f);
                const float fy = std::clamp(y / 2.f - 0.25f, 0.f, h - 1.f);
                const int x0 = int(fx), y0 = int(fy), x1 = std::min(x0 + 1, w - 1),
                          y1 = std::min(y0 + 1, h - 1);
                const float top =
                    std::lerp(coarse[size_t(y0) * w + x0], coarse[size_t(y0) * w + x1], fx - x0);
                const float low =
                    std::lerp(coarse[size_t(y1) * w + x0], coarse[size_t(y1) * w + x1], fx - x0);
                // The values are squares of lengths. Lengths double from the small copy to this
                // one, so the squares grow four times.
                u[size_t(y) * width + x] = 4 * std::lerp(top, low, fy - y0);
            }
    } else {
        u.assign(cover.size(), 0);
    }
    // A start from the smaller copy is close already and needs a few rounds of correction. The
    // smallest size starts from 0 and has to settle fully.
    const int rounds = std::min(width, height) > 16 ? 12 : 100;
    for (int round = 0; round < rounds; ++round)
        for (int odd = 0; odd < 2; ++odd)
            for (int y = 1; y < height - 1; ++y)
                for (int x = 1 + (y + odd) % 2; x < width - 1; x += 2) {
                    const size_t i = size_t(y) * width + x;
                    const float c = cover[i];
                    // Partial cover presses the skin down in proportion, so it comes to 0 gently
                    // along soft edges.
                    u[i] = c < 0.02f ? 0 : c * (u[i - 1] + u[i + 1] + u[i - width] + u[i + width] + 4) / 4;
                }
    return u;
}

// x runs to the right, y down as in the picture, and z towards the player.
struct Direction {
    float x, y, z;
    float Dot(const Direction& o) const { return x * o.x + y * o.y + z * o.z; }
};
Direction Unit(float x, float y, float z) {
    const float length = std::sqrt(x * x + y * y + z * z);
    return {x / length, y / length, z / length};
}

// The one light of the game stands above, a little to the left and in front.
Color Shade(const Clay& clay, const Direction& normal) {
    static const Direction sun = Unit(-0.25f, -0.75f, 0.62f);
    // Halfway between the sun and the player's eye: a surface that faces this way mirrors the sun
    // to the player.
    static const Direction shine = Unit(sun.x, sun.y, sun.z + 1);

    // Maps the cosine from -1 to 1 onto 0 to 1. A surface facing the player gets about 0.81, which
    // is 12 percent of the way from base to light. At 0.74 both branches below give the base, so
    // no step shows.
    const float lit = normal.Dot(sun) * 0.5f + 0.5f;
    // What looks straight at the player shows its own colour, nearly pure.
    Color color = lit < 0.74f ? Mix(clay.shade, clay.base, Smooth(0.05f, 0.74f, lit))
                              : Mix(clay.base, clay.light, Smooth(0.74f, 1.06f, lit));
    // Light that comes back from the water below keeps the lower rim alive.
    const float bounce = std::pow(std::max(0.f, normal.y), 3.f) * 0.45f;
    // A positive y of the normal points down, so this reaches the lower side of a body; the third
    // power keeps it near the rim.
    color = Mix(color, clay.light, bounce * (0.3f + 0.4f * clay.gloss)).Alpha(1);
    // Two highlights on the same spot, a small sharp one and a broad faint one. Together they
    // reach 0.77 of white, before gloss scales them.
    const float point = std::pow(std::max(0.f, normal.Dot(shine)), 70.f) * 0.55f;
    const float wide = std::pow(std::max(0.f, normal.Dot(shine)), 12.f) * 0.22f;
    const float white = std::min(1.f, (point + wide) * clay.gloss);
    return Mix(color, Color(1, 1, 1, color.a), white);
}

}  // namespace

Picture& Picture::Inflate(const Mask& mask, const Clay& clay) {
    // Only the part of the picture that the body covers, with one clear pixel around it
    int left = width, right = -1, top = height, low = -1;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (mask.At(x, y) > 0)
                left = std::min(left, x), right = std::max(right, x), top = std::min(top, y), low = y;
    // An empty mask leaves the bounds in their starting state, from which no size could be worked
    // out.
    if (right < 0) return *this;
    // Pixels 10 to 19 are ten wide and get 19 - 10 + 3 = 12, with one more on either side. The
    // border gives BlowUp its zero edge and lets the slopes below read their neighbours without a
    // check.
    const int w = right - left + 3, h = low - top + 3;
    std::vector<float> cover(size_t(w) * h);
    for (int y = top; y <= low; ++y)
        for (int x = left; x <= right; ++x) cover[size_t(y - top + 1) * w + x - left + 1] = mask.At(x, y);

    const std::vector<float> u = BlowUp(cover, w, h);
    const float bulge = clay.bulge * scale;
    for (int y = 1; y < h - 1; ++y)
        for (int x = 1; x < w - 1; ++x) {
            const size_t i = size_t(y) * w + x;
            if (cover[i] <= 0) continue;
            // Past the bulge the body goes on flat.
            const float rise = std::exp(-u[i] / (bulge * bulge));
            // For a very large bulge, 1 - rise would drown in rounding, so the plain root is used.
            // This `height` hides the member of the same name up to the end of the loop body.
            const float height = bulge < 1e3f ? bulge * std::sqrt(1 - rise) : std::sqrt(u[i]);
            // The slope of the height is the slope of u divided by twice the height. Multiplying
            // the whole normal by the height avoids that division, which would fail at the rim,
            // and the added 0.5 keeps the length above zero.
            const Direction normal =
                Unit(-(u[i + 1] - u[i - 1]) / 4 * rise, -(u[i + w] - u[i - w]) / 4 * rise, height + 0.5f);
            const Color color = Shade(clay, normal);
            const float alpha = cover[i] * color.a;
            // The body's own grid is shifted by its corner and by the clear border, hence the - 1
            // on both axes.
            float* to = &pixels[(size_t(y + top - 1) * width + x + left - 1) * 4];
            to[0] += (color.r - to[0]) * alpha;
            to[1] += (color.g - to[1]) * alpha;
            to[2] += (color.b - to[2]) * alpha;
            to[3] += (1 - to[3]) * alpha;
        }
    return *this;
}

// ---- Pictures

Picture::Picture(float width, float height, float scale)
    : width(int(std::lround(width * scale))),
      height(int(std::lround(height * scale))),
      scale(scale),
      pixels(size_t(this->width) * this->height * 4) {}

// Bitmaps hold plain colours, so these are multiplied by their alpha here. One pixel becomes one
// unit. The bytes are read with one running index, so rows must follow each other without gaps.
Picture::Picture(const Bitmap& bitmap) : Picture(float(bitmap.Width()), float(bitmap.Height()), 1) {
    const std::span<const uint8_t> bytes = bitmap.Bytes();
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const float alpha = bytes[i + 3] / 255.f;
        for (int c = 0; c < 3; ++c) pixels[i + c] = bytes[i + c] / 255.f * alpha;
        pixels[i + 3] = alpha;
    }
}

Picture Picture::Layer() const {
    // The size is copied in pixels and not worked out from units again, so rounding cannot make
    // the layer differ from the picture it will be put on.
    Picture layer = Picture(0, 0, scale);
    layer.width = width, layer.height = height;
    layer.pixels.assign(pixels.size(), 0);
    return layer;
}

namespace {

// Premultiplied bytes in the order blue, green, red, alpha.
struct SvgSurface {
    // The viewBox is measured in units and the surface in pixels, so cairo draws the shape at full
    // resolution and nothing is enlarged afterwards.
    SvgSurface(int width, int height, float scale, const std::string& elements)
        : surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy) {
        char head[200];
        std::snprintf(
            head, sizeof head,
            "<svg xmlns='http://www.w3.org/2000/svg' width='%d' height='%d' viewBox='0 0 %.5f %.5f'>", width,
            height, width / scale, height / scale);
        const std::string text = head + elements + "</svg>";
        GError* error = nullptr;
        const std::unique_ptr<RsvgHandle, void (*)(void*)> handle(
            rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error),
            g_object_unref);
        if (!handle) throw std::runtime_error("bad SVG: " + elements.substr(0, 200));
        const std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(surface.get()), cairo_destroy);
        const RsvgRectangle all{0, 0, double(width), double(height)};
        if (!rsvg_handle_render_document(handle.get(), cairo.get(), &all, &error))
            throw std::runtime_error("cannot draw SVG: " + elements.substr(0, 200));
        // Cairo may hold drawing back; it must be finished before the bytes are read directly.
        cairo_surface_flush(surface.get());
    }
    const uint8_t* Row(int y) const {
        // Cairo chooses the distance between rows, which can be more than four bytes per pixel.
        return cairo_image_surface_get_data(surface.get()) +
               size_t(y) * cairo_image_surface_get_stride(surface.get());
    }

    std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface;
};

}  // namespace

Mask Picture::Of(const Shape& shape) const {
    const SvgSurface drawn(width, height, scale, shape.svg);
    Mask mask(width, height, scale);
    // Takes the fourth byte, the alpha; the colours of the drawing play no part in a mask.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) mask.values[size_t(y) * width + x] = drawn.Row(y)[x * 4 + 3] / 255.f;
    return mask;
}

// Uses the opacity of the paint as cover, so a gradient can serve as a mask. It is sampled at the
// middles of the pixels, as in Fill.
Mask Picture::Of(const Paint& paint) const {
    Mask mask(width, height, scale);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            mask.values[size_t(y) * width + x] = paint.at((x + 0.5f) / scale, (y + 0.5f) / scale).a;
    return mask;
}

Mask Picture::Alpha() const {
    Mask mask(width, height, scale);
    for (size_t i = 0; i < mask.values.size(); ++i) mask.values[i] = pixels[i * 4 + 3];
    return mask;
}

Mask Picture::Bright() const {
    Mask mask(width, height, scale);
    for (size_t i = 0; i < mask.values.size(); ++i)
        mask.values[i] = (pixels[i * 4] + pixels[i * 4 + 1] + pixels[i * 4 + 2]) / 3;
    return mask;
}

Picture& Picture::Fill(const Paint& paint) {
    // A new mask is empty, so its inverse covers the whole picture.
    return Fill(Mask(width, height, scale).Inverse(), paint);
}

Picture& Picture::Fill(const Mask& mask, const Paint& paint) {
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float cover = mask.At(x, y);
            if (cover <= 0) continue;
            const Color color = paint.at((x + 0.5f) / scale, (y + 0.5f) / scale);
            // Masks that were multiplied by a factor can exceed 1, and an alpha above 1 would
            // overshoot the colour.
            const float alpha = std::clamp(color.a * cover, 0.f, 1.f);
            float* to = &pixels[(size_t(y) * width + x) * 4];
            // With premultiplied pixels this one step lays the colour over what is there: the old
            // value keeps its share of 1 - alpha and the plain colour comes in with alpha.
            to[0] += (color.r - to[0]) * alpha;
            to[1] += (color.g - to[1]) * alpha;
            to[2] += (color.b - to[2]) * alpha;
            to[3] += (1 - to[3]) * alpha;
        }
    return *this;
}

Picture& Picture::Put(const Picture& layer, float alpha) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        // The layer's colours already contain its alpha, so they are added as they are, and just
        // the picture beneath is weakened. Both need the same number of pixels.
        const float rest = 1 - layer.pixels[i + 3] * alpha;
        for (int c = 0; c < 4; ++c) pixels[i + c] = pixels[i + c] * rest + layer.pixels[i + c] * alpha;
    }
    return *this;
}

Picture& Picture::Put(const Picture& other, float x, float y, float wide, float degrees, float alpha) {
    // Made about as large as it is needed first, or fine lines would be skipped.
    const float needed = std::abs(wide) * scale / other.width;
    if (needed < 0.6f) {
        // A picture 256 pixels wide that is to cover 64 needs 0.25; it is shrunk to 64, and the
        // second call then finds 1 and draws it.
        const int w = std::max(1, int(std::lround(other.width * needed))),
                  h = std::max(1, int(std::lround(other.height * needed)));
        return Put(Picture(other.Shrink(w, h)), x, y, wide, degrees, alpha);
    }
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    // Divided by the size factor because the loop goes backwards: from a pixel here to its place
    // in the other picture. That leaves no holes, however it is turned.
    const float cosine = std::cos(radians) / needed, sine = std::sin(radians) / needed;
    // Half the diagonal covers the picture at whatever angle; 2 pixels more leave room for the
    // soft edge.
    const float reach = std::hypot(other.width, other.height) / 2 * needed + 2;
    const auto first = [reach](float middle) { return std::max(0, int(middle - reach)); };
    const auto end = [reach](float middle, int size) {
        return std::min(size, std::max(0, int(middle + reach) + 1));
    };
    for (int py = first(y * scale); py < end(y * scale, height); ++py)
        for (int px = first(x * scale); px < end(x * scale, width); ++px) {
            const float dx = px + 0.5f - x * scale, dy = py + 0.5f - y * scale;
            // The flip comes after the turn is undone, so a mirrored picture is flipped about its
            // own upright axis and not the screen's.
            const float across = (dx * cosine + dy * sine) * (wide < 0 ? -1 : 1);
            const float fx = across + other.width / 2.f - 0.5f;
            const float fy = dy * cosine - dx * sine + other.height / 2.f - 0.5f;
            // Places up to one pixel outside still count, since there the edge blends with clear
            // ground. Without them, turned edges would look jagged.
            if (fx <= -1 || fy <= -1 || fx >= other.width || fy >= other.height) continue;
            const int x0 = int(std::floor(fx)), y0 = int(std::floor(fy));
            float from[4] = {0, 0, 0, 0};
            for (int k = 0; k < 4; ++k) {
                const int sx = x0 + k % 2, sy = y0 + k / 2;
                if (sx < 0 || sy < 0 || sx >= other.width || sy >= other.height) continue;
                // Weights of the four nearest pixels, larger the nearer they are; k % 2 picks the
                // column and k / 2 the row. Neighbours outside are skipped and so count as clear.
                const float weight =
                    (k % 2 ? fx - x0 : 1 - fx + x0) * (k / 2 ? fy - y0 : 1 - fy + y0) * alpha;
                for (int c = 0; c < 4; ++c)
                    from[c] += weight * other.pixels[(size_t(sy) * other.width + sx) * 4 + c];
            }
            float* to = &pixels[(size_t(py) * width + px) * 4];
            for (int c = 0; c < 4; ++c) to[c] = to[c] * (1 - from[3]) + from[c];
        }
    return *this;
}

Picture& Picture::Light(const Paint& paint) {
    return Light(Mask(width, height, scale).Inverse(), paint);
}

Picture& Picture::Light(const Mask& mask, const Paint& paint) {
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float cover = mask.At(x, y);
            if (cover <= 0) continue;
            const Color color = paint.at((x + 0.5f) / scale, (y + 0.5f) / scale);
            float* to = &pixels[(size_t(y) * width + x) * 4];
            const float rgb[3] = {color.r, color.g, color.b};
            // Adds to what is there and covers nothing, so black changes nothing and overlapping
            // lights may pass 1; Shrink limits that at the end.
            for (int c = 0; c < 3; ++c) to[c] += rgb[c] * color.a * cover;
            // On clear ground light needs some opacity to be seen at all, so alpha rises to the
            // brightest channel.
            to[3] = std::max(to[3], std::min(1.f, std::max({to[0], to[1], to[2]})));
        }
    return *this;
}

Picture& Picture::Under(const Picture& layer) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        // Only the share that is still open takes in the layer, so what has been painted stays in
        // front unchanged.
        const float open = 1 - pixels[i + 3];
        if (open <= 0) continue;
        for (int c = 0; c < 4; ++c) pixels[i + c] += layer.pixels[i + c] * open;
    }
    return *this;
}

Picture& Picture::Under(const Mask& mask, const Color& color) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const float share = std::min(mask.values[i / 4] * color.a, 1.f) * (1 - pixels[i + 3]);
        if (share <= 0) continue;
        pixels[i] += color.r * share, pixels[i + 1] += color.g * share, pixels[i + 2] += color.b * share;
        pixels[i + 3] += share;
    }
    return *this;
}

Picture& Picture::Outline(const Color& color, float width) {
    // The grown mask includes the shape itself, but Under shows it just where the picture is open,
    // so a ring remains. A second outline starts from the first: widths of 3 and then 2.2 reach
    // 5.2 units out. `width` is the parameter here, not the member.
    return Under(Alpha().Grown(width), color);
}

Picture& Picture::Glow(const Color& color, float radius, float strength) {
    // About a third of the radius is solid light and the rest fades: a radius of 10 grows by 3.5
    // and softens by 6.5. The limit of 1 is needed because strength may lift the halo above it.
    Mask halo = Alpha().Grown(radius * 0.35f).Soft(radius * 0.65f) * strength;
    for (float& value : halo.values) value = std::min(value, 1.f);
    return Under(halo, color);
}

Picture& Picture::Shadow(float down, float softness, const Color& color) {
    // Softened before it is moved. The part that would fall past the lower edge is lost, so a
    // picture needs some room below.
    return Under(Alpha().Soft(softness).Moved(0, down), color);
}

Picture& Picture::Over(const Mask& mask, const Paint& paint) {
    // Multiplied by the picture's own alpha, so paint stays on what is there already and does not
    // widen it.
    return Fill(mask * Alpha(), paint);
}

void Picture::EachPixel(const std::function<void(float*)>& change) {
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const float alpha = pixels[i + 3];
        if (alpha <= 0) continue;
        // Hands out plain colours, since sums on premultiplied ones would treat faint pixels as
        // dark. The results are limited to 0 to 1 and multiplied by the alpha again, so the
        // functions below may overshoot. Clear pixels have no colour to divide out and are
        // skipped.
        float rgba[4] = {pixels[i] / alpha, pixels[i + 1] / alpha, pixels[i + 2] / alpha, alpha};
        change(rgba);
        for (int c = 0; c < 3; ++c) pixels[i + c] = std::clamp(rgba[c], 0.f, 1.f) * rgba[3];
        pixels[i + 3] = rgba[3];
    }
}

static float Brightness(const float* rgb) {
    return 0.299f * rgb[0] + 0.587f * rgb[1] + 0.114f * rgb[2];
}

Picture& Picture::Hue(float degrees) {
    // A turn about the grey axis that keeps the brightness.
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    const float c = std::cos(radians), s = std::sin(radians);
    EachPixel([=](float* p) {
        const float y = Brightness(p);
        // Splits off two colour axes beside the brightness, turns them like a point around the
        // origin and puts the three together again. Both rows of factors add up to 0, so greys
        // have nothing to turn and stay as they are.
        const float i = 0.596f * p[0] - 0.274f * p[1] - 0.322f * p[2],
                    q = 0.211f * p[0] - 0.523f * p[1] + 0.312f * p[2];
        const float i2 = i * c + q * s, q2 = q * c - i * s;
        p[0] = y + 0.956f * i2 + 0.621f * q2;
        p[1] = y - 0.272f * i2 - 0.647f * q2;
        p[2] = y - 1.106f * i2 + 1.703f * q2;
    });
    return *this;
}

Picture& Picture::Saturate(float factor) {
    EachPixel([=](float* p) {
        const float grey = Brightness(p);
        // 0 gives grey, 1 changes nothing, and more than 1 drives the colours apart.
        for (int c = 0; c < 3; ++c) p[c] = grey + (p[c] - grey) * factor;
    });
    return *this;
}

Picture& Picture::Tint(const Color& color, float share) {
    EachPixel([=](float* p) {
        const float rgb[3] = {color.r, color.g, color.b};
        for (int c = 0; c < 3; ++c) p[c] += (rgb[c] - p[c]) * share;
    });
    return *this;
}

Picture& Picture::Recolor(const Color& dark, const Color& middle, const Color& light, float share) {
    EachPixel([=](float* p) {
        const float grey = Brightness(p);
        // Brightness picks the place on a scale of three colours: 0.25 lies halfway between dark
        // and middle, and at 0.5 both halves meet in the middle colour.
        const Color to =
            grey < 0.5f ? Mix(dark, middle, grey * 2) : Mix(middle, light, std::min(1.f, grey * 2 - 1));
        const float rgb[3] = {to.r, to.g, to.b};
        for (int c = 0; c < 3; ++c) p[c] += (rgb[c] - p[c]) * share;
    });
    return *this;
}

Picture& Picture::SeenWithoutGreen() {
    EachPixel([](float* p) {
        // Copies, because the first line overwrites a value that the next two still need. The
        // factors of each row add up to 1, so greys stay grey.
        const float r = p[0], g = p[1], b = p[2];
        p[0] = 0.367f * r + 0.861f * g - 0.228f * b;
        p[1] = 0.280f * r + 0.673f * g + 0.047f * b;
        p[2] = -0.012f * r + 0.043f * g + 0.969f * b;
    });
    return *this;
}

Picture& Picture::Fade(float alpha) {
    // Premultiplied colours have to sink together with the alpha, or the picture would turn
    // brighter as it fades. Keep follows the same rule.
    for (float& value : pixels) value *= alpha;
    return *this;
}

Picture& Picture::Keep(const Mask& mask) {
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] *= mask.values[i / 4];
    return *this;
}

Picture& Picture::Blur(float units) {
    // Blurs the channels one by one. Since they are premultiplied, clear pixels bring no black
    // into soft edges.
    std::vector<float> channel(pixels.size() / 4);
    for (int c = 0; c < 4; ++c) {
        for (size_t i = 0; i < channel.size(); ++i) channel[i] = pixels[i * 4 + c];
        ::Blur(channel, width, height, units * scale);
        for (size_t i = 0; i < channel.size(); ++i) pixels[i * 4 + c] = channel[i];
    }
    return *this;
}

Picture& Picture::FadeEdges(float units) {
    // Two pixels along each side become fully clear, whatever the scale; from there the picture
    // rises to full strength. With 4 units at scale 1, a point 4 units inside has half its
    // opacity.
    const float w = Width(), h = Height(), rim = 2 / scale;
    return Keep(Of(Paint([=](float x, float y) {
        const float inside = std::min({x, y, w - x, h - y}) - rim;
        return Color(1, 1, 1, Smooth(0, units, inside));
    })));
}

Bitmap Picture::Shrink(int pixelsWide, int pixelsHigh) const {
    // Each pixel of the file is the average of what it covers.
    const auto fraction = [](int from, int to, int i) { return double(i) * from / to; };
    // First across, then down: the rows between have the new width and the old height. Two passes
    // read far fewer pixels than one over whole areas would.
    std::vector<float> rows(size_t(pixelsWide) * height * 4);
    const auto sum = [](float* to, double begin, double end, auto&& source) {
        const double total = end - begin;
        for (int k = int(begin); k < end; ++k) {
            // A pixel cut by the border counts by the part that lies inside. From 5 pixels to 2,
            // the first covers 0 to 2.5 and weighs its three sources 0.4, 0.4 and 0.2.
            const float weight = float((std::min(end, k + 1.0) - std::max(begin, double(k))) / total);
            const float* from = source(k);
            for (int c = 0; c < 4; ++c) to[c] += weight * from[c];
        }
    };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < pixelsWide; ++x)
            sum(&rows[(size_t(y) * pixelsWide + x) * 4], fraction(width, pixelsWide, x),
                fraction(width, pixelsWide, x + 1),
                [&](int k) { return &pixels[(size_t(y) * width + std::min(k, width - 1)) * 4]; });
    Bitmap small(pixelsWide, pixelsHigh);
    for (int y = 0; y < pixelsHigh; ++y)
        for (int x = 0; x < pixelsWide; ++x) {
            float p[4] = {0, 0, 0, 0};
            // Rounding can push the end a hair past the last row, so the index is held at height -
            // 1; the columns above do the same.
            sum(p, fraction(height, pixelsHigh, y), fraction(height, pixelsHigh, y + 1),
                [&](int k) { return &rows[(size_t(std::min(k, height - 1)) * pixelsWide + x) * 4]; });
            uint8_t* to = small.Row(y) + x * 4;
            const int alpha = int(std::lround(std::clamp(p[3], 0.f, 1.f) * 255));
            if (alpha == 0) continue;  // clear pixels stay black
            // Files hold plain colours, so the alpha is divided out again. The check before makes
            // sure that it is not zero, and the limit takes care of light that was added beyond
            // it.
            for (int c = 0; c < 3; ++c) to[c] = uint8_t(std::lround(std::clamp(p[c] / p[3], 0.f, 1.f) * 255));
            to[3] = uint8_t(alpha);
        }
    return small;
}
