// The font of all texts: distances to the outlines of the letters, packed into the
// three colours of one picture.
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "Builder.h"
#include "Files.h"
#include "font/FontFile.h"
#include "font/GlyphOutline.h"

namespace {

// All in pixels of the picture.
constexpr int kPictureSide = 1024;
constexpr int kFontHeight = 96;
constexpr int kMargin = 12;
constexpr int kCellHeight = kFontHeight + 2 * kMargin;
constexpr int kPixelsPerEm = 84;  // the accents of capitals and the tails below the line just fill the height
constexpr int kBaseLine = 90;     // from the top of a cell
constexpr int kOverlap = 8;       // of neighbouring cells
constexpr double kOverhang = 2;   // how far a letter may reach beyond its own room

// The game shows a letter where the value passes 0.35 and fully from 0.6 on. That edge is as wide as a pixel
// of the screen when a text is about 45 pixels high, the middle of the sizes in use.
constexpr double kEdgeBegin = 0.35, kEdgeEnd = 0.6;
constexpr double kEdgeWidth = 2.7;
constexpr double kHaloWidth = 9;

// 0 to 1 for a distance from the outline, inside positive. The outline itself is drawn at half strength.
// `rim` counts the pixels to the rim of the cell: beyond it lies another letter, so all has to end before.
double ValueOf(double distance, int rim) {
    if (rim == 0) return 0;
    const double slope = (kEdgeEnd - kEdgeBegin) / kEdgeWidth;
    const double edge = (kEdgeBegin + kEdgeEnd) / 2 + distance * slope;
    if (edge >= kEdgeBegin) return std::min(edge, 1.0);
    const double halo = 1 + (distance + kEdgeWidth / 2) / kHaloWidth;
    return kEdgeBegin * std::max(halo, 0.0) * std::min(rim / 4.0, 1.0);
}

// The room of a letter, from its pen position: a little wider where a tail would be cut off.
struct Room {
    explicit Room(const GlyphOutline& outline) : right(outline.advance) {
        for (const GlyphEdge& e : outline.border) {
            left = std::min(left, e.ax + kOverhang);
            right = std::max(right, e.ax - kOverhang);
        }
    }
    double left = 0, right;
};

class FontPicture {
public:
    FontPicture() : pixels(size_t(kPictureSide) * kPictureSide, 0) {}

    // Fills the picture row by row, one colour after the other.
    FontGlyph Add(char32_t code, const GlyphOutline& outline) {
        const Room room(outline);
        const int width = static_cast<int>(std::lround(room.right - room.left)) + kOverlap;
        if (x + width > kPictureSide) {
            x = 0;
            y += kCellHeight;
        }
        if (y + kCellHeight > kPictureSide) {
            y = 0;
            --layer;
        }
        if (layer < 0) throw std::runtime_error("the letters don't fit into the picture");
        Draw(outline, (room.left + room.right - width) / 2, width);
        const FontGlyph glyph{code, layer, x, y, width, kCellHeight};
        x += width;
        return glyph;
    }

    void Save(const std::filesystem::path& path) const {
        cairo_surface_t* surface = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(const_cast<uint32_t*>(pixels.data())), CAIRO_FORMAT_RGB24,
            kPictureSide, kPictureSide, kPictureSide * 4);
        const cairo_status_t status = cairo_surface_write_to_png(surface, path.c_str());
        cairo_surface_destroy(surface);
        if (status) throw std::runtime_error(cairo_status_to_string(status));
    }

private:
    void Draw(const GlyphOutline& outline, double left, int width) {
        const std::vector<float> distances =
            outline.Distances(left, -kBaseLine, width, kCellHeight, kHaloWidth + kEdgeWidth);
        for (int row = 0; row < kCellHeight; ++row)
            for (int column = 0; column < width; ++column) {
                const int rim = std::min({column, row, width - 1 - column, kCellHeight - 1 - row});
                const double value = ValueOf(distances[size_t(row) * width + column], rim);
                pixels[size_t(y + row) * kPictureSide + x + column] |=
                    static_cast<uint32_t>(std::lround(value * 255)) << (8 * layer);
            }
    }

    std::vector<uint32_t> pixels;  // 0x00RRGGBB: layer 2 is red, 1 green, 0 blue
    int layer = 2, x = 0, y = 0;
};

void MakeFont(const ContentPaths& paths) {
    const std::filesystem::path files = paths.packages / "@fontsource/nunito/files";
    const GlyphFaces faces(
        {files / "nunito-latin-800-normal.woff", files / "nunito-latin-ext-800-normal.woff",
         files / "nunito-cyrillic-800-normal.woff"},
        kPixelsPerEm);
    FontFile font{kPictureSide, kPictureSide, kFontHeight, kMargin, {}};
    FontPicture picture;
    for (char32_t code : Utf8ToCodes(ReadFile(paths.content / "font/characters.txt")))
        if (code != '\n') font.glyphs.push_back(picture.Add(code, faces.Load(code)));
    picture.Save(paths.data / "interface/font_sdf.png");
    WriteFile(paths.data / "interface/font.sdf", font.Write());
}

}  // namespace

void AddFont(ContentBuilder& builder) {
    builder.Add({{"interface/font_sdf.png", "interface/font.sdf"},
                 {"font", "packages/@fontsource/nunito/package.json"},
                 MakeFont});
}
