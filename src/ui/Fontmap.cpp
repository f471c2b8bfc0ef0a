/*
 * Draws the letters that one language needs from the distance font into a picture of one fixed
 * size. Build sets the cells side by side in rows, and DrawLetter turns distances into cover for
 * each texel. Plain keeps the letters without shadow; SetShadow starts from it each time and puts
 * its result into FontBitmap, so that shadows don't add up.
 */
#include "ui/Fontmap.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numbers>
#include <string>

#include "base/Numbers.h"
#include "base/Utf8.h"
#include "platform/Storage.h"
#include "ui/FontSdf.h"

namespace {

constexpr double kScale = 55.0 / 84;  // letters of 55 pixels from those of 84 in the distance font
constexpr int kOverlap = 8;           // of neighbouring cells there

constexpr std::u32string_view kCommon =
    U"çñê€абвгдеёжзийклмнопрстуфхцчшщъыьэюяАБВГДЕЁЖЗИЙКЛМНОПРСТУФХЦЧШЩЪЫЬЭЮЯ";

// What the texts of one language or another need besides, first a space that no line breaks at.
constexpr std::u32string_view kMarks = U"\u00A0’…«»„“”¿ùŒ";

// A few Cyrillic letters stand among the Latin ones, because some texts have them where they look alike.
struct Extra {
    std::string_view lang_id;
    std::u32string_view letters;
};
constexpr Extra kExtras[] = {
    {"fr", U"АкàéèûêôâîÀÉТÎýīóáа—–ср"}, {"de", U"ÄäÖöÜüẞß"},        {"es", U"¡éóáíúñÍÁý«»"},
    {"pt", U"áéÁçõêãíÓôóúеàâÍÂý«»С"},   {"pl", U"śćęąó–łżńŚźŻмуŁ"}, {"it", U"àèéìòóùçÀÈÉÌÒÓÙºª«»"},
};

std::u32string LettersOf(std::string_view lang_id) {
    std::u32string letters;
    for (char32_t code = ' '; code < 128; ++code) letters += code;
    letters += kCommon;
    // A language that isn't in the list gets just the common letters and marks. A letter may come
    // twice, as « does for Spanish; it then has two cells, and Find gives the first.
    for (const Extra& extra : kExtras)
        if (extra.lang_id == lang_id) letters += extra.letters;
    return letters += kMarks;
}

// 0 to 1, between four texels of a cell.
double DistanceAt(const Bitmap& picture, const FontSymDesc& sym, double x, double y) {
    // Texel centres lie at halves, hence the 0.5. At the right or lower end the neighbour lies
    // outside the cell, but its weight is 0 there.
    x = std::clamp(x - 0.5, 0.0, sym.w - 1.0);
    y = std::clamp(y - 0.5, 0.0, sym.h - 1.0);
    const int left = int(x), top = int(y);
    const int shift = sym.layer == 2 ? 16 : sym.layer == 1 ? 8 : 0;
    const auto texel = [&](int column, int row) {
        return (picture.GetPixel(int(sym.x) + column, int(sym.y) + row) >> shift & 0xFF) / 255.0;
    };
    const double upper = std::lerp(texel(left, top), texel(left + 1, top), x - left);
    const double lower = std::lerp(texel(left, top + 1), texel(left + 1, top + 1), x - left);
    return std::lerp(upper, lower, y - top);
}

// The cover goes into the alpha byte, 0.5 as 127. Callers may pass values beyond 0 and 1, as the
// ramp in DrawLetter yields them.
uint32_t WithCover(uint32_t color, double cover) {
    return (color & 0xFFFFFF) | uint32_t(std::clamp(cover, 0.0, 1.0) * 255) << 24;
}

void DrawLetter(const Bitmap& distances, const FontSymDesc& from, Bitmap& to, const FontSymDesc& sym) {
    // At this scale the gain is about 6.98, so ink begins at a distance of 0.403 and is full at
    // 0.547.
    const FontSdf::Ramp ramp = FontSdf::EdgeAt(kScale);
    for (uint32_t row = 0; row < sym.h; ++row)
        for (uint32_t column = 0; column < sym.w; ++column) {
            // Measured from the middle of both cells, because their widths differ by more than the
            // scale; the rows count from the top.
            const double x = (column + 0.5 - sym.w / 2.0) / kScale + from.w / 2.0;
            const double distance = DistanceAt(distances, from, x, (row + 0.5) / kScale);
            to.SetPixel(int(sym.x + column), int(sym.y + row),
                        WithCover(0xFFFFFF, (distance - ramp.edge) * ramp.gain));
        }
}

// Each value becomes the mean of those up to `reach` steps away, the nearest counting most.
std::vector<double> Blurred(const std::vector<double>& values, int step, int reach) {
    std::vector<double> weights;
    double sum = 0;
    for (int k = -reach; k <= reach; ++k) {
        // The divisor is one more than reach, so the outermost values still count. For reach 1 the
        // weights are 0.5625, 1 and 0.5625, and after division by their sum about 0.26, 0.47 and
        // 0.26.
        const double t = k / (reach + 1.0);
        sum += weights.emplace_back((1 - t * t) * (1 - t * t));
    }
    std::vector<double> result(values.size());
    // Leaves out both ends of the list, where i + k * step would fall outside it; the result stays
    // 0 there.
    for (int i = reach * step; i < int(values.size()) - reach * step; ++i)
        for (int k = -reach; k <= reach; ++k) result[i] += values[i + k * step] * weights[k + reach] / sum;
    return result;
}

}  // namespace

Fontmap::Fontmap(const FontSdf& source, const Bitmap& distances, bool bShadow, std::string_view lang_id) {
    Build(source, distances, bShadow, lang_id, 1024);
}

// Letters that the source doesn't have get an empty cell.
void Fontmap::Build(const FontSdf& source, const Bitmap& distances, bool bShadow, std::string_view lang_id,
                    int side) {
    // Clear texels are white too, so that smoothing between texels doesn't darken the edges of the
    // letters.
    const auto picture = std::make_shared<Bitmap>(side, side, 0x00FFFFFF);
    tw = th = side;
    lFontHeight = ToInt(source.lFontHeight * kScale);
    int x = kGap, y = kGap;
    for (const char32_t code : LettersOf(lang_id)) {
        const FontSymDesc* from = source.Find(code);
        // Computed in double, since w is unsigned and a cell narrower than the overlap would wrap
        // around.
        const int width = kRoom + (from ? ToInt((double(from->w) - kOverlap) * kScale) : 0);
        // A cell that would touch the right margin starts a new row; all rows are equally high.
        if (x + width + kGap >= side) {
            x = kGap;
            y += lFontHeight + kGap;
        }
        AddSym({code, 0, uint32_t(x), uint32_t(y), uint32_t(width), uint32_t(lFontHeight)});
        if (from) DrawLetter(distances, *from, *picture, SymList.back());
        x += width + kGap;
    }
    Plain = FontBitmap = picture;
    // With distance 0 the angle has no effect: the shadow is a black halo, equally wide on all
    // sides.
    if (bShadow) SetShadow(true, 2, 0, 1, 6, 6, 0, 120);
}

void Fontmap::SetShadow(bool on, double strength, uint32_t color, double alpha, double blurx, double blury,
                        double distance, double angle) {
    // Switched off, this alone brings the plain letters back.
    FontBitmap = Plain;
    if (!on || !Plain) return;
    const int width = Plain->Width(), height = Plain->Height();
    // Angles turn from right to down: distance 4 at 90 degrees gives dx 0 and dy 4.
    const int dx = int(std::lround(distance * std::cos(angle * std::numbers::pi / 180)));
    const int dy = int(std::lround(distance * std::sin(angle * std::numbers::pi / 180)));
    std::vector<double> shadow;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) shadow.push_back((Plain->GetPixel(x - dx, y - dy) >> 24) / 255.0);
    // One pass along the rows and one down the columns give the same as a square blur with far
    // less work: for reach 6, 26 values a texel in place of 169.
    shadow = Blurred(Blurred(shadow, 1, ToInt(blurx)), width, ToInt(blury));

    const auto picture = std::make_shared<Bitmap>(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const double letter = (Plain->GetPixel(x, y) >> 24) / 255.0;
            const double below = std::min(shadow[size_t(y) * width + x] * strength, 1.0) * alpha;
            // The letter lies over its shadow: 0.5 of letter above 0.5 of shadow covers 0.75.
            const double cover = letter + below * (1 - letter);
            const auto mixed = [&](int shift) {
                const double dark = color >> shift & 0xFF;
                // In that case the colour is two thirds white, 170 over a black shadow. Where
                // nothing covers, the 1 avoids a division by zero and keeps the texel white.
                return uint32_t(std::lerp(dark, 255, cover > 0 ? letter / cover : 1)) << shift;
            };
            picture->SetPixel(x, y, WithCover(mixed(16) | mixed(8) | mixed(0), cover));
        }
    FontBitmap = picture;
}

void Fontmap::ExportImage(Storage& storage) const {
    if (FontBitmap) storage.Write("font_k7.png", FontBitmap->EncodePng());
}

void Fontmap::ExportFontLayout(Storage& storage) const {
    std::string xml = "<xml><objects>\r\n";
    // x and y are the corner, u and v the size of the cell, all as parts of the picture: texel 512
    // of 1024 is written as 0.5000. A letter with two cells appears twice.
    for (const FontSymDesc& sym : SymList) {
        char line[200];
        std::snprintf(
            line, sizeof line,
            "<obj c=\"%u\" w=\"%u\" h=\"%u\" x=\"%.4f\" y=\"%.4f\" u=\"%.4f\" v=\"%.4f\" ></obj>\r\n",
            sym.code, sym.w, sym.h, double(sym.x) / tw, double(sym.y) / th, double(sym.w) / tw,
            double(sym.h) / th);
        xml += line;
    }
    xml += "</objects></xml>";
    storage.Write("font_k7.xml", Bytes(xml.begin(), xml.end()));
}
