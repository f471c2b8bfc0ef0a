// Every kind of fish at a glance: fish.png shows its shop picture and its skin, fish-views.png how it swims
// past, comes nearer, turns away and bends, and below as a grey shape as long as in the tank: no two may be
// alike.
#include <algorithm>

#include "Files.h"
#include "Sheets.h"
#include "fish/FishModeller.h"
#include "fish/FishRaster.h"

namespace {

Bitmap Read(const std::filesystem::path& file) {
    const std::string bytes = ReadFile(file);
    const auto* begin = reinterpret_cast<const uint8_t*>(bytes.data());
    return Bitmap::Decode({begin, bytes.size()}).value_or(Bitmap());
}

// Four parts of it make a pixel.
void Show(Bitmap& sheet, const FishRaster& raster, int side, int left, int top, bool isGrey) {
    const auto part = [](int shift, uint32_t ground, float color, float alpha) {
        return uint32_t(std::lerp(float(ground >> shift & 255), color * 255, alpha)) << shift;
    };
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            float r = 0, g = 0, b = 0, a = 0;
            for (int i = 0; i < 4; ++i) {
                const Color c = raster.At(2 * x + i % 2, 2 * y + i / 2);
                r += c.r * c.a, g += c.g * c.a, b += c.b * c.a, a += c.a / 4;
            }
            if (a == 0) continue;
            const uint32_t ground = sheet.GetPixel(left + x, top + y);
            if (isGrey) r = g = b = 0.25f * 4 * a;
            sheet.SetPixel(left + x, top + y,
                           0xFF000000 | part(16, ground, r / 4 / a, a) | part(8, ground, g / 4 / a, a) |
                               part(0, ground, b / 4 / a, a));
        }
}

}  // namespace

void DrawFishSheets(const ContentPaths& paths, const std::filesystem::path& folder) {
    constexpr int kSide = 512, kColumns = 6, kView = 300, kShape = 170, kViews = 5, kFishInRow = 2;
    const std::vector<std::string> names = TextFiles(paths.content / "fish");
    const int count = int(names.size());

    Bitmap sheet(kSide * kColumns, kSide * 2 * ((count + kColumns - 1) / kColumns), 0xFF808890);
    const int viewRows = (count + kFishInRow - 1) / kFishInRow;
    Bitmap views(kView * kViews * kFishInRow, kView * viewRows, 0xFF2A6CA8);
    constexpr int kShapesInRow = 10;
    Bitmap shapes(kShape * kShapesInRow, kShape * ((count + kShapesInRow - 1) / kShapesInRow), 0xFFE8ECF0);
    for (int i = 0; i < count; ++i) {
        const Bitmap skin = Read(paths.data / "fishes" / (names[i] + ".png"));
        const int x = i % kColumns * kSide, y = i / kColumns * 2 * kSide;
        sheet.Copy(Read(paths.data / "fishes" / (names[i] + "_icon.jpg")), x, y);
        sheet.Copy(skin, x, y + kSide);

        const FishDesign design = ReadFishDesign(paths.content / "fish" / (names[i] + ".txt"));
        const FishBody body(design);
        const FishModel fish = FishModeller(design, body, FishSkin(design, body)).fish;
        const struct {
            FishPose pose;
            CMatrix view;
        } sights[kViews] = {{{0, 1, 0}, CMatrix()},
                            {{0.12, 0.7, 0.2}, CMatrix(0, 0, -1.1)},
                            {{0, 0.7, 0.5}, CMatrix(0.2, 0, -1.5)},
                            {{0.2, 0.7, 0.8}, CMatrix(0, 0, 2.4)},
                            {{-0.25, 0.4, 1.1}, CMatrix(0.35, 0, 0.3)}};
        for (int k = 0; k < kViews; ++k) {
            FishRaster raster(2 * kView);
            raster.Draw(fish, skin, sights[k].pose, sights[k].view, 0.94);
            Show(views, raster, kView, (i % kFishInRow * kViews + k) * kView, i / kFishInRow * kView, false);
        }
        FishRaster raster(2 * kShape);
        raster.Draw(fish, skin, {}, CMatrix(), 0.98);
        Show(shapes, raster, kShape, i % kShapesInRow * kShape, i / kShapesInRow * kShape, true);
    }
    sheet.SavePng(folder / "fish.png");
    views.SavePng(folder / "fish-views.png");
    shapes.SavePng(folder / "fish-shapes.png");
}
