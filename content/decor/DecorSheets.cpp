// All decorations at a glance: as the shop shows them, and standing in every tank.
#include <algorithm>

#include "Files.h"
#include "Sheets.h"
#include "art/Picture.h"
#include "platform/Bitmap.h"

namespace {

constexpr int kWide = 960, kHigh = 540;  // of a screen in a sheet: half its true size
constexpr float kSmaller = 0.5f;

Bitmap Read(const DataFolder& data, const std::string& file) {
    const std::string bytes = data.Read(file);
    const auto* begin = reinterpret_cast<const uint8_t*>(bytes.data());
    return Bitmap::Decode({begin, bytes.size()}).value_or(Bitmap());
}

struct Thing {
    Picture picture;
    float wide, high;  // at the front of the tank
};

// With its foot at x, and `near` 0 at the back edge of the floor to 1 at the front
void Stand(Picture& screen, const ItemDesc& back, const Thing& thing, float x, float near) {
    const float scale = std::lerp(float(back.Real("min_y_scale")), 1.f, near) * kSmaller;
    const float foot = kHigh * std::lerp(float(back.Real("min_y")), float(back.Real("max_y")), near);
    const float haze = back.Flag("fog") ? (1 - near) * float(back.Real("fog_blend_max")) : 0;
    screen.Put(Picture(thing.picture).Tint(back.Int("fog_color"), haze), x, foot - thing.high * scale / 2,
               thing.wide * scale);
}

// Two rows on each screen: what is high stands behind, so that everything is seen.
void DrawTank(const DataFolder& data, const ItemDesc& back, const std::vector<Thing>& things,
              const std::filesystem::path& file) {
    constexpr int kScreens = 6, kColumns = 2;
    const Picture empty(Read(data, back.Text("file")).Scaled(kWide, kHigh, true));
    Bitmap sheet(kWide * kColumns, kHigh * kScreens / kColumns);
    const size_t half = things.size() / 2;
    size_t next[] = {half, 0};
    for (int i = 0; i < kScreens; ++i) {
        Picture screen = empty;
        for (const int row : {0, 1}) {
            const size_t end = row == 0 ? things.size() : half;
            const float near = row == 0 ? 0.06f : 0.82f;
            // As many as come to this screen, spread over its width
            const size_t first = next[row], count = (end - first + kScreens - i - 1) / (kScreens - i);
            for (size_t k = 0; k < count; ++k)
                Stand(screen, back, things[first + k], kWide * (k + 0.5f) / count, near);
            next[row] += count;
        }
        sheet.Copy(screen.Shrink(kWide, kHigh), i % kColumns * kWide, i / kColumns * kHigh);
    }
    sheet.SavePng(file.string());
}

void DrawTiles(const DataFolder& data, std::vector<const ItemDesc*> records,
               const std::filesystem::path& file) {
    constexpr int kTile = 200, kColumns = 12;
    std::stable_sort(records.begin(), records.end(),
                     [](const ItemDesc* a, const ItemDesc* b) { return a->Int("level") < b->Int("level"); });
    const int rows = (int(records.size()) + kColumns - 1) / kColumns;
    Picture sheet(kTile * kColumns, kTile * rows, 1);
    sheet.Fill(Color(0x0A3A7A));
    for (int i = 0; i < int(records.size()); ++i) {
        const float x = (i % kColumns + 0.5f) * kTile, y = (i / kColumns + 0.5f) * kTile;
        sheet.Put(Picture(Read(data, records[i]->Text("icon"))), x, y, kTile - 6);
        const std::string text = records[i]->Text("price") + "   " + records[i]->Text("level");
        sheet.Fill(Letters(text, x, y + kTile * 0.44f, 13), Color(0x5A3A20));
    }
    sheet.Shrink(kTile * kColumns, kTile * rows).SavePng(file.string());
}

}  // namespace

void DrawDecorSheets(const DataFolder& data, const std::filesystem::path& folder) {
    const auto records = data.OfClass("decor");
    DrawTiles(data, records, folder / "decor.png");
    std::vector<Thing> things;
    for (const ItemDesc* record : records) {
        Bitmap art(record->Int("iw"), record->Int("ih"));
        art.Copy(Read(data, record->Text("file")), 0, 0);
        const float scale = float(record->Real("iniscale"));
        things.push_back({Picture(art), art.Width() * scale, art.Height() * scale});
    }
    std::stable_sort(things.begin(), things.end(),
                     [](const Thing& a, const Thing& b) { return a.high < b.high; });
    for (const ItemDesc* back : data.OfClass("back"))
        DrawTank(data, *back, things, folder / ("decor-" + back->Text("id") + ".png"));
}
