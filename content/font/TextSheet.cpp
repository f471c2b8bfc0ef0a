#include <algorithm>
#include <span>
#include <vector>

#include "Files.h"
#include "Sheets.h"
#include "font/TextPainter.h"
#include "platform/Xml.h"
#include "texts/Languages.h"

namespace {

constexpr int kWidth = 1800, kHeight = 1640;
constexpr int kHeights[] = {140, 90, 60, 40, 28, 20, 14};
constexpr const char* kTexts[] = {"sid_achievements",    "sid_new_in_shop",      "sid_happy_new_year",
                                  "tutorial_bonus_4",    "tutorial_use_bonus_1", "google_play_info",
                                  "locked_aquarium_info"};

std::vector<ItemDesc> ReadDictionary(const std::filesystem::path& file) {
    const std::string bytes = ReadFile(file);
    XmlRecords dictionary;
    dictionary.Parse({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "dictionary");
    return dictionary.records;
}

std::string FindText(const std::vector<ItemDesc>& dictionary, std::string_view id) {
    const auto found = std::find_if(dictionary.begin(), dictionary.end(),
                                    [&](const ItemDesc& phrase) { return phrase.Text("id") == id; });
    return found == dictionary.end() ? "" : found->Text("val");
}

void FillHalf(cairo_surface_t* sheet, int x, double red, double green, double blue) {
    cairo_t* cairo = cairo_create(sheet);
    cairo_set_source_rgb(cairo, red, green, blue);
    cairo_rectangle(cairo, x, 0, kWidth / 2, kHeight);
    cairo_fill(cairo);
    cairo_destroy(cairo);
}

}  // namespace

// Light texts with their halo on the blue of the windows at the left, dark ones on the white of messages at
// the right; every language has its turn at every size.
void DrawTextSheet(const std::filesystem::path& data, const std::filesystem::path& file) {
    const TextPainter painter(data);
    cairo_surface_t* sheet = cairo_image_surface_create(CAIRO_FORMAT_RGB24, kWidth, kHeight);
    FillHalf(sheet, 0, 0.05, 0.32, 0.62);
    FillHalf(sheet, kWidth / 2, 0.93, 0.97, 1);
    int y = 10;
    for (size_t size = 0; size < std::size(kHeights); ++size) {
        int column = 0;
        for (const Language& language : kLanguages) {
            const std::string text = FindText(ReadDictionary(data / language.file), kTexts[size]);
            const bool isLight = column++ % 2 == 0;
            painter.Draw(sheet, text, isLight ? 10 : kWidth / 2 + 10, y, kHeights[size],
                         isLight ? 0xFFFFFF : 0x4A6C8D, isLight);
            if (!isLight) y += kHeights[size];
        }
        y += 8;
    }
    cairo_surface_write_to_png(sheet, file.c_str());
    cairo_surface_destroy(sheet);
}
