#include "font/TextPainter.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "Files.h"

namespace {

constexpr int kOverlap = 8;

void Blend(uint32_t& pixel, uint32_t color, double alpha) {
    uint32_t result = 0xFF000000;
    for (int shift = 0; shift < 24; shift += 8) {
        const double under = (pixel >> shift) & 255, over = (color >> shift) & 255;
        result |= static_cast<uint32_t>(std::lround(under + (over - under) * alpha)) << shift;
    }
    pixel = result;
}

}  // namespace

TextPainter::TextPainter(const std::filesystem::path& data)
    : font(FontFile::Read(ReadFile(data / "interface/font.sdf"))),
      picture(cairo_image_surface_create_from_png((data / "interface/font_sdf.png").c_str())) {
    if (cairo_surface_status(picture)) throw std::runtime_error("interface/font_sdf.png: no picture");
}

TextPainter::~TextPainter() {
    cairo_surface_destroy(picture);
}

double TextPainter::Width(const std::string& text, int height) const {
    const double scale = static_cast<double>(height) / (font.height + 2 * font.margin);
    double width = kOverlap;
    for (char32_t code : Utf8ToCodes(text))
        if (const FontGlyph* glyph = font.Find(code)) width += glyph->w - kOverlap;
    return width * scale;
}

double TextPainter::Sample(const FontGlyph& glyph, double u, double v) const {
    const unsigned char* bytes = cairo_image_surface_get_data(picture);
    const int stride = cairo_image_surface_get_stride(picture);
    const auto texel = [&](int x, int y) {
        x = std::clamp(x, 0, font.pictureWidth - 1);
        y = std::clamp(y, 0, font.pictureHeight - 1);
        return bytes[y * stride + x * 4 + glyph.layer] / 255.0;
    };
    const double x = u - 0.5, y = v - 0.5;
    const int x0 = static_cast<int>(std::floor(x)), y0 = static_cast<int>(std::floor(y));
    const double fx = x - x0, fy = y - y0;
    return (texel(x0, y0) * (1 - fx) + texel(x0 + 1, y0) * fx) * (1 - fy) +
           (texel(x0, y0 + 1) * (1 - fx) + texel(x0 + 1, y0 + 1) * fx) * fy;
}

void TextPainter::Draw(cairo_surface_t* target, const std::string& text, int left, int top, int height,
                       uint32_t color, bool halo) const {
    const double scale = static_cast<double>(height) / (font.height + 2 * font.margin);
    const int width = cairo_image_surface_get_width(target);
    const int stride = cairo_image_surface_get_stride(target);
    cairo_surface_flush(target);
    unsigned char* bytes = cairo_image_surface_get_data(target);
    for (const bool isHalo : {true, false}) {
        if (isHalo && !halo) continue;
        double pen = left;
        for (char32_t code : Utf8ToCodes(text)) {
            const FontGlyph* glyph = font.Find(code);
            if (!glyph) continue;
            const int x0 = std::max(0, static_cast<int>(std::ceil(pen - 0.5)));
            for (int y = top; y < std::min(top + height, cairo_image_surface_get_height(target)); ++y)
                for (int x = x0; x + 0.5 < pen + glyph->w * scale && x < width; ++x) {
                    const double d = Sample(*glyph, glyph->x + (x + 0.5 - pen) / scale,
                                            glyph->y + (y + 0.5 - top) / scale);
                    const double alpha = isHalo ? d : std::clamp((d - 0.35) * 4, 0.0, 1.0);
                    Blend(reinterpret_cast<uint32_t*>(bytes + y * stride)[x], isHalo ? 0x121A21 : color,
                          alpha);
                }
            pen += (glyph->w - kOverlap) * scale;
        }
    }
    cairo_surface_mark_dirty(target);
}
