#include "ui/FontmapSdf.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

constexpr int kSide = 512;  // of the trial picture

// For each pixel the distance to the nearest one of the shape, or to the nearest outside it.
std::vector<double> DistancesTo(const Bitmap& picture, bool inside) {
    constexpr double kNone = 4.0 * kSide * kSide;
    std::vector<double> column(size_t(kSide) * kSide, kNone);  // squares, along the pixel's column alone
    for (int x = 0; x < kSide; ++x)
        for (const int step : {1, -1}) {
            double distance = kSide;
            for (int y = step > 0 ? 0 : kSide - 1; y >= 0 && y < kSide; y += step) {
                distance = (picture.GetPixel(x, y) != 0) == inside ? 0 : distance + 1;
                double& nearest = column[size_t(y) * kSide + x];
                if (distance < kSide) nearest = std::min(nearest, distance * distance);
            }
        }
    std::vector<double> distances;
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x) {
            const double* row = &column[size_t(y) * kSide];
            double nearest = row[x];
            for (int dx = 1; dx * dx < nearest && dx < kSide; ++dx)
                for (const int at : {x - dx, x + dx})
                    if (at >= 0 && at < kSide) nearest = std::min(nearest, row[at] + dx * dx);
            distances.push_back(std::sqrt(nearest));
        }
    return distances;
}

}  // namespace

void FontmapSdf::FontmapSdf_old(const FontSdf& source, const Bitmap& distances, bool bShadow,
                                std::string_view lang_id) {
    Build(source, distances, bShadow, lang_id, 128);
}

void FontmapSdf::MakeFont() {
    constexpr double kRadius = 128;
    const auto picture = std::make_shared<Bitmap>(kSide, kSide);
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x)
            for (const double centre : {kSide * 0.4, kSide * 0.6})
                if (std::hypot(x + 0.5 - centre, y + 0.5 - centre) < kRadius)
                    picture->SetPixel(x, y, 0xFFF0F0FF);

    const std::vector<double> toShape = DistancesTo(*picture, true), toRest = DistancesTo(*picture, false);
    const double longest = std::max(std::ranges::max(toShape), std::ranges::max(toRest));
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x) {
            const size_t i = size_t(y) * kSide + x;  // one of the two distances is 0
            const double value = 0.5 + 0.5 * (toRest[i] - toShape[i]) / longest;
            picture->SetPixel(x, y, 0xFF000000 | uint32_t(255 * value) * 0x010101);
        }
    FontBitmap = picture;
}
