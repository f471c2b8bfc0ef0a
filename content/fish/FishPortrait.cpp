#include "fish/FishPortrait.h"

#include <algorithm>
#include <cmath>

#include "art/Picture.h"
#include "art/Shop.h"
#include "engine/CMatrix.h"

namespace {

constexpr int kSide = 512, kFiner = 3;  // pixels of the file; painted ones for each
constexpr double kFill = 0.82;          // of the picture, from side to side

struct Corner {
    double x, y, depth, light;  // pixels; the viewer is at small depths
    Point uv;
};

// Fills triangles in front of what is there, as a GPU does.
class Rasterizer {
public:
    explicit Rasterizer(const Bitmap& skin)
        : skin(skin), colors(kPixels * kPixels, Color(0, 0, 0, 0)), depths(kPixels * kPixels, 1e9f) {}

    void Draw(const Corner& a, const Corner& b, const Corner& c) {
        const double area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (area <= 0) return;  // seen from behind
        const auto low = [](double p, double q, double r) { return std::max(int(std::min({p, q, r})), 0); };
        const auto high = [](double p, double q, double r) {
            return std::min(int(std::max({p, q, r})) + 1, kPixels - 1);
        };
        for (int y = low(a.y, b.y, c.y); y <= high(a.y, b.y, c.y); ++y)
            for (int x = low(a.x, b.x, c.x); x <= high(a.x, b.x, c.x); ++x) {
                const double u = ((x - a.x) * (c.y - a.y) - (y - a.y) * (c.x - a.x)) / area;
                const double v = ((b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x)) / area;
                if (u < 0 || v < 0 || u + v > 1) continue;
                const auto mix = [&](double p, double q, double r) { return p + u * (q - p) + v * (r - p); };
                Put(size_t(y) * kPixels + x, mix(a.depth, b.depth, c.depth), mix(a.light, b.light, c.light),
                    mix(a.uv.x, b.uv.x, c.uv.x), mix(a.uv.y, b.uv.y, c.uv.y));
            }
    }

    Color At(float x, float y) const {
        return colors[size_t(std::min(int(y * kFiner), kPixels - 1)) * kPixels +
                      std::min(int(x * kFiner), kPixels - 1)];
    }

private:
    static constexpr int kPixels = kSide * kFiner;

    void Put(size_t pixel, double depth, double light, double u, double v) {
        if (depth >= depths[pixel]) return;
        const uint32_t texel = skin.GetPixel(int(u * skin.Width()), int(v * skin.Height()));
        if (texel >> 24 < 100) return;
        depths[pixel] = float(depth);
        const Color color(int(texel & 0xFFFFFF));
        const auto lit = [light](float part) { return float(std::min(part * light, 1.0)); };
        colors[pixel] = Color(lit(color.r), lit(color.g), lit(color.b));
    }

    const Bitmap& skin;
    std::vector<Color> colors;  // clear where nothing is
    std::vector<float> depths;
};

// The fish as it swims past: its side fins are spread, as they are in the game.
CVector Posed(const FishModel& fish, const FishModel::Vertex& v) {
    const FishModel::Bone& bone = fish.bones[v.boneA];
    const double spread = bone.name == "left_fin" ? 0.7 : bone.name == "right_fin" ? -0.7 : 0;
    if (spread == 0) return v.position;
    CVector fromBone = v.position, result;
    fromBone.Sub(bone.place);
    CMatrix(0, 0, spread, bone.place.x, bone.place.y, bone.place.z).Mult2Dest(fromBone, result);
    return result;
}

// How far its face comes nearer, in radians: a long fish turns more, and is drawn larger for it.
double Turn(const FishModel& fish) {
    CVector low, high;
    for (const FishModel::Vertex& v : fish.vertices) low.Min(v.position), high.Max(v.position);
    const double shown = 2 * (high.z - low.z) / (high.x - low.x);
    return std::clamp(std::acos(std::min(shown, 1.0)), 0.45, 1.0);
}

}  // namespace

Bitmap PaintFishPortrait(const FishModel& fish, const Bitmap& skin) {
    const CMatrix view(0, 0, -Turn(fish));
    std::vector<Corner> corners;
    double left = 1e9, right = -1e9, top = 1e9, bottom = -1e9;
    for (const FishModel::Vertex& v : fish.vertices) {
        CVector p, normal;
        view.Mult2Dest(Posed(fish, v), p);
        view.Mult2Dest(v.normal, normal);
        const double light = 0.88 + 0.3 * std::max(normal.z, -0.2) + 0.14 * normal.y;
        corners.push_back({p.x, -p.z, -p.y, light, v.uv});
        left = std::min(left, p.x), right = std::max(right, p.x);
        top = std::min(top, -p.z), bottom = std::max(bottom, -p.z);
    }
    const double pixels = kSide * kFiner,
                 scale = kFill * pixels / std::max(right - left, (bottom - top) * 1.1);
    for (Corner& corner : corners) {
        corner.x = pixels / 2 + (corner.x - (left + right) / 2) * scale;
        corner.y = pixels * 0.48 + (corner.y - (top + bottom) / 2) * scale;
    }
    Rasterizer raster(skin);
    for (const auto& [a, b, c] : fish.triangles) raster.Draw(corners[a], corners[b], corners[c]);

    Picture portrait(kSide, kSide, kFiner), picture(kSide, kSide, kFiner);
    portrait.Fill(Paint([&](float x, float y) { return raster.At(x, y); }));
    portrait.Shadow(9, 9, Color(0x04245E, 0.4f));
    PaintShopBackdrop(picture);
    return picture.Put(portrait).Shrink(kSide, kSide);
}
