#include "ui/Fontmap.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "base/Utf8.h"
#include "engine/GeoS.h"

namespace {

constexpr int kSide = 1024;      // of the picture
constexpr double kScale = 0.69;  // a line is 66 pixels high
constexpr int kOverlap = 8;      // of neighbouring cells, in pixels of either picture

struct Extra {
    std::string_view lang_id, letters;
};
constexpr Extra kExtras[] = {
    {"fr", "àéèûêôâîÀÉÎýīóá—–"},   {"de", "ÄäÖöÜüẞß"},      {"es", "¡éóáíúñÍÁý«»"},
    {"pt", "áéÁçõêãíÓôóúàâÍÂý«»"}, {"pl", "śćęąó–łżńŚźŻŁ"}, {"it", "àèéìòóùçÀÈÉÌÒÓÙºª«»"},
};

std::u32string LettersOf(std::string_view lang_id) {
    std::u32string letters;
    for (char32_t code = ' '; code < 127; ++code) letters += code;
    letters += U"çñê€";
    for (char32_t code = U'А'; code <= U'я'; ++code) letters += code;
    letters += U"Ёё";
    for (const Extra& extra : kExtras)
        for (std::string_view rest = extra.lang_id == lang_id ? extra.letters : ""; !rest.empty();)
            if (const char32_t code = TakeChar(rest); letters.find(code) == letters.npos) letters += code;
    return letters;
}

// 0 to 1, between four texels.
double DistanceAt(const Bitmap& picture, const FontSymDesc& sym, double x, double y) {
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

uint32_t Red(double value) {
    return 0xFF000000 | uint32_t(std::clamp(value, 0.0, 1.0) * 255) << 16;
}

}  // namespace

void Fontmap::Load(const std::string& lang_id) {
    const auto source = std::make_shared<FontSdf>(geo);
    source->Load("interface/font.sdf");
    geo.LoadFile("interface/font_sdf.png", [=, font = weak_from_this()](const std::shared_ptr<Bytes>& bytes) {
        const auto picture = bytes ? Bitmap::Decode(*bytes) : std::nullopt;
        if (!picture) return;
        source->PushCallBack([=](FontSdf& table) {
            if (const auto self = font.lock()) static_cast<Fontmap&>(*self).Build(table, *picture, lang_id);
        });
    });
}

void Fontmap::Build(const FontSdf& source, const Bitmap& distances, const std::string& lang_id) {
    const auto letters = std::make_shared<Bitmap>(kSide, kSide, 0xFF000000);
    const auto halos = std::make_shared<Bitmap>(kSide, kSide, 0xFF000000);
    tw = th = kSide;
    lFontHeight = int(source.lFontHeight * kScale);
    uint32_t x = 0, y = 0;
    for (const char32_t code : LettersOf(lang_id)) {
        const FontSymDesc* from = source.Find(code);
        if (!from) continue;
        const uint32_t width = uint32_t((from->w - kOverlap) * kScale) + kOverlap;
        if (x + width > kSide) x = 0, y += lFontHeight;
        const FontSymDesc sym{code, 2, x, y, width, uint32_t(lFontHeight)};
        for (uint32_t row = 0; row < sym.h; ++row)
            for (uint32_t column = 0; column < sym.w; ++column) {
                const double fromX = (column + 0.5 - sym.w / 2.0) / kScale + from->w / 2.0;
                const double distance = DistanceAt(distances, *from, fromX, (row + 0.5) / kScale);
                halos->SetPixel(int(x + column), int(y + row), Red(distance));
                letters->SetPixel(int(x + column), int(y + row), Red((distance - 0.41) * 7.5));
            }
        AddSym(sym);
        x += width;
    }
    FontBitmap = letters;
    Texture = geo.NewTexture("font0", letters, false, true);
    HaloTexture = geo.NewTexture("font0shadow", halos, false, true);
    bDistances = false;
    SetLoaded();
}

std::string Fontmap::ExportFontLayout() const {
    std::string xml = "<xml><objects>\r\n";
    for (const FontSymDesc& sym : SymList) {
        char line[200];
        std::snprintf(
            line, sizeof line,
            "<obj c=\"%u\" w=\"%u\" h=\"%u\" x=\"%.4f\" y=\"%.4f\" u=\"%.4f\" v=\"%.4f\" ></obj>\r\n",
            sym.code, sym.w, sym.h, double(sym.x) / kSide, double(sym.y) / kSide, double(sym.w) / kSide,
            double(sym.h) / kSide);
        xml += line;
    }
    return xml + "</objects></xml>";
}
