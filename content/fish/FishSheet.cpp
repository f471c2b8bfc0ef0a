// Sheets.h tells what they show.
#include <algorithm>
#include <functional>

#include "Files.h"
#include "Sheets.h"
#include "fish/FishModeller.h"
#include "fish/FishRaster.h"

namespace {

// What the sheets need of one fish: its model, built afresh, and its two pictures, read from
// files.
struct Kind {
    FishModel model;
    Bitmap skin, portrait;
};

// Bytes that can't be decoded give an empty bitmap instead of stopping the run.
Bitmap ReadPicture(const std::filesystem::path& file) {
    const std::string bytes = ReadFile(file);
    const auto* begin = reinterpret_cast<const uint8_t*>(bytes.data());
    return Bitmap::Decode({begin, bytes.size()}).value_or(Bitmap());
}

std::vector<Kind> ReadKinds(const ContentPaths& paths) {
    std::vector<Kind> kinds;
    for (const std::string& name : TextFiles(paths.content / "fish")) {
        const FishDesign design = ReadFishDesign(paths.content / "fish" / (name + ".txt"));
        const FishBody body(design);
        const std::string made = (paths.data / "fishes" / name).string();
        // The model is made from the design in the content folder, but skin and portrait come from
        // the data folder, so those must have been written before and fit the same design.
        kinds.push_back({FishModeller(design, body, FishSkin(design, body)).fish, ReadPicture(made + ".png"),
                         ReadPicture(made + "_icon.jpg")});
    }
    return kinds;
}

// Each fish in a cell of its own
void DrawSheet(const std::filesystem::path& file, const std::vector<Kind>& kinds, int columns, int width,
               int height, uint32_t ground, const std::function<void(Bitmap&, const Kind&, int, int)>& draw) {
    const int count = int(kinds.size());
    // The division rounds up, so a last row that is not full gets its space: 13 fish in 6 columns
    // need 3 rows.
    Bitmap sheet(columns * width, (count + columns - 1) / columns * height, ground);
    for (int i = 0; i < count; ++i) draw(sheet, kinds[i], i % columns * width, i / columns * height);
    sheet.SavePng(file);
}

// The fish in a square of the sheet, in its colours or in grey
void DrawFish(Bitmap& sheet, const Kind& kind, int left, int top, int side, const FishPose& pose,
              const CMatrix& view, bool isGrey = false) {
    constexpr int kFiner = 2;
    FishRaster raster(side * kFiner);
    // The raster has twice the pixels each way; the paint below therefore doubles its coordinates,
    // and Shrink() smooths the result.
    raster.Draw(kind.model, kind.skin, pose, view, {0.96, 0.83, 0.5});
    const float units = float(side);
    Picture fish(units, units, kFiner), cell(units, units, kFiner);
    fish.Fill(Paint([&](float x, float y) {
        const Color color = raster.At(int(x * kFiner), int(y * kFiner));
        // Grey keeps the alpha, so the outline and half-clear fins stay as they are.
        return isGrey ? Color(0x404040, color.a) : color;
    }));
    // Read before the cell is copied in, so the fish stands on the sheet's own ground, whatever
    // colour the caller chose.
    const uint32_t ground = sheet.GetPixel(left, top);
    cell.Fill(int(ground & 0xFFFFFF)).Put(fish);
    sheet.Copy(cell.Shrink(side, side), left, top);
}

}  // namespace

void DrawFishSheets(const ContentPaths& paths, const std::filesystem::path& folder) {
    const std::vector<Kind> kinds = ReadKinds(paths);
    constexpr int kPicture = 512, kView = 300, kShape = 170;
    DrawSheet(folder / "fish.png", kinds, 6, kPicture, 2 * kPicture, 0xFF808890,
              [](Bitmap& sheet, const Kind& kind, int x, int y) {
                  sheet.Copy(kind.portrait, x, y);
                  sheet.Copy(kind.skin, x, y + kPicture);
              });

    // Each sight is a pose (bend, spread, time, haste) and the angles of a view; values left out
    // keep their defaults. Being static, the list can be used in the lambda below without a
    // capture.
    static const struct {
        FishPose pose;
        CMatrix view;
    } sights[] = {{{0, 1, 0}, {}},
                  {{0.12, 0.7, 0.2}, {0, 0, -1.1}},
                  {{0, 0.7, 0.5}, {0.2, 0, -1.5}},
                  {{0.2, 0.7, 0.8, 0.3}, {0, 0, 2.4}},
                  {{-0.25, 0.4, 1.1, 0.3}, {0.35, 0, 0.3}}};
    // One cell holds all sights side by side: 5 of 300 pixels make it 1500 wide, and a new sight
    // widens it by itself.
    DrawSheet(folder / "fish-views.png", kinds, 2, kView * int(std::size(sights)), kView, 0xFF2A6CA8,
              [](Bitmap& sheet, const Kind& kind, int x, int y) {
                  for (const auto& [pose, view] : sights) {
                      DrawFish(sheet, kind, x, y, kView, pose, view);
                      // x is the lambda's own copy, so moving it does not shift the next fish.
                      x += kView;
                  }
              });
    DrawSheet(folder / "fish-shapes.png", kinds, 10, kShape, kShape, 0xFFE8ECF0,
              [](Bitmap& sheet, const Kind& kind, int x, int y) {
                  DrawFish(sheet, kind, x, y, kShape, {}, {}, true);
              });
}
