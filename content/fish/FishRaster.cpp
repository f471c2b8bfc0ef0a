/*
 * Draws a posed fish in software, with a depth and a colour for each pixel. The public Draw()
 * poses and turns the vertices, fits them into the room, sorts the triangles and hands them one by
 * one to the private one, which looks up the skin and blends each pixel through Put(). Clear skin
 * makes the order of triangles matter, depths or not.
 */
#include "fish/FishRaster.h"

#include <algorithm>
#include <cmath>

FishRaster::FishRaster(int side)
    : side(side), colors(size_t(side) * side, Color(0, 0, 0, 0)), depths(size_t(side) * side, 1e9f) {}

void FishRaster::Draw(const FishModel& fish, const Bitmap& skin, const FishPose& pose, const CMatrix& view,
                      const Room& room) {
    std::vector<Corner> corners;
    double left = 1e9, right = -1e9, top = 1e9, bottom = -1e9;
    const std::vector<CVector> posed = PosedVertices(fish, pose);
    for (size_t i = 0; i < posed.size(); ++i) {
        const CVector p = view.MultV(posed[i]), normal = view.MultV(fish.vertices[i].normal);
        // Brightest from above: a normal straight up gives 1.18, one toward the viewer 1.02, one
        // straight down 0.82. Put() caps what goes past white.
        const double light = 0.88 + 0.3 * std::max(normal.z, -0.2) + 0.14 * normal.y;
        corners.push_back({p.x, -p.z, -p.y, light, fish.vertices[i].uv});
        left = std::min(left, p.x), right = std::max(right, p.x);
        top = std::min(top, -p.z), bottom = std::max(bottom, -p.z);
    }
    // The smaller of the two ratios, so that the fish fits in both directions. It is measured
    // after pose and turn, so a bent fish fits as well.
    const double scale = side * std::min(room.width / (right - left), room.height / (bottom - top));
    for (Corner& corner : corners) {
        corner.x = side * 0.5 + (corner.x - (left + right) / 2) * scale;
        corner.y = side * room.middle + (corner.y - (top + bottom) / 2) * scale;
    }
    auto triangles = fish.triangles;
    // Higher orders are drawn first, since a half-clear triangle can only blend with what is
    // already there. Equal ones keep the order of the model.
    std::stable_sort(triangles.begin(), triangles.end(), [&](const auto& a, const auto& b) {
        return fish.vertices[a[0]].order > fish.vertices[b[0]].order;
    });
    for (const auto& [a, b, c] : triangles) Draw(skin, corners[a], corners[b], corners[c]);
}

static Color Texel(const Bitmap& skin, double u, double v) {
    // The centre of a pixel lies at half a step, so the half is taken off before the four nearest
    // are blended.
    const double x = u * skin.Width() - 0.5, y = v * skin.Height() - 0.5;
    const int left = int(std::floor(x)), top = int(std::floor(y));
    Color sum(0, 0, 0, 0);
    for (int dy = 0; dy < 2; ++dy)
        for (int dx = 0; dx < 2; ++dx) {
            const uint32_t pixel = skin.GetPixel(left + dx, top + dy);
            const Color color(int(pixel & 0xFFFFFF));
            // Colours are weighted by their alpha too; otherwise the colour of clear pixels would
            // bleed into the edges of fins. The division at the end takes the alpha out again.
            const float a =
                float((pixel >> 24) / 255.0 * std::fabs(1 - dx - (x - left)) * std::fabs(1 - dy - (y - top)));
            sum.r += color.r * a, sum.g += color.g * a, sum.b += color.b * a, sum.a += a;
        }
    return sum.a > 0 ? Color(sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a) : sum;
}

void FishRaster::Draw(const Bitmap& skin, const Corner& a, const Corner& b, const Corner& c) {
    // Twice the area, with a sign that tells the side. A flat triangle gives 0 and is left out as
    // well, which keeps the divisions below sound.
    const double area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (area <= 0) return;  // seen from behind
    const auto low = [](double p, double q, double r) { return std::max(int(std::min({p, q, r})), 0); };
    const auto high = [this](double p, double q, double r) {
        return std::min(int(std::max({p, q, r})) + 1, side - 1);
    };
    for (int y = low(a.y, b.y, c.y); y <= high(a.y, b.y, c.y); ++y)
        for (int x = low(a.x, b.x, c.x); x <= high(a.x, b.x, c.x); ++x) {
            // u and v are the shares of corners b and c, and the rest belongs to a; a negative
            // share or a sum above 1 lies outside.
            const double u = ((x - a.x) * (c.y - a.y) - (y - a.y) * (c.x - a.x)) / area;
            const double v = ((b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x)) / area;
            if (u < 0 || v < 0 || u + v > 1) continue;
            const auto mix = [&](double p, double q, double r) { return p + u * (q - p) + v * (r - p); };
            Put(size_t(y) * side + x, mix(a.depth, b.depth, c.depth), mix(a.light, b.light, c.light),
                Texel(skin, mix(a.uv.x, b.uv.x, c.uv.x), mix(a.uv.y, b.uv.y, c.uv.y)));
        }
}

// Over what is there, if it lies in front of it, as a GPU does
void FishRaster::Put(size_t pixel, double depth, double light, const Color& color) {
    // Nearly clear pixels must not set the depth, or invisible skin would hide what is drawn
    // behind it later.
    if (depth >= depths[pixel] || color.a < 0.004f) return;
    depths[pixel] = float(depth);
    Color& ground = colors[pixel];
    // What still shows of the ground: half-clear over half-clear gives 0.25 below and 0.75 in all.
    // The test above keeps the divisor over 0.
    const float below = ground.a * (1 - color.a), all = color.a + below;
    const auto over = [&](float part, float ground) {
        return (float(std::min(part * light, 1.0)) * color.a + ground * below) / all;
    };
    ground = Color(over(color.r, ground.r), over(color.g, ground.g), over(color.b, ground.b), all);
}
