#include "fish/FishPortrait.h"

#include <algorithm>
#include <cmath>

#include "art/Picture.h"
#include "art/Shop.h"
#include "fish/FishRaster.h"

// How far its face comes nearer, in radians: a long fish turns more, and is drawn larger for it.
static double Turn(const FishModel& fish) {
    CVector low, high;
    for (const FishModel::Vertex& v : fish.vertices) low.Min(v.position), high.Max(v.position);
    const double shown = 1.6 * (high.z - low.z) / (high.x - low.x);
    return std::clamp(std::acos(std::min(shown, 1.0)), 0.45, 1.05);
}

Bitmap PaintFishPortrait(const FishModel& fish, const Bitmap& skin) {
    constexpr int kSide = 512, kFiner = 3;               // pixels of the file; painted ones for each
    constexpr FishRaster::Room kRoom{0.82, 0.62, 0.45};  // the shop writes the price below it
    FishRaster raster(kSide * kFiner);
    raster.Draw(fish, skin, {.bend = 0.07}, CMatrix(0, 0, -Turn(fish)), kRoom);

    Picture portrait(kSide, kSide, kFiner), picture(kSide, kSide, kFiner);
    portrait.Fill(Paint([&](float x, float y) {
        return raster.At(std::min(int(x * kFiner), kSide * kFiner - 1),
                         std::min(int(y * kFiner), kSide * kFiner - 1));
    }));
    portrait.Shadow(9, 9, Color(0x04245E, 0.4f));
    PaintShopBackdrop(picture);
    return picture.Put(portrait).Shrink(kSide, kSide);
}
