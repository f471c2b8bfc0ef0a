/*
 * Builds shapes as pieces of SVG text. The makers write an element into svg, + joins two such
 * texts, and Moved, Turned, Scaled and Stroked wrap what is there in a group, so a later call lies
 * outside and acts on the result of the earlier ones. Polygons and stars become rounded paths,
 * while lines and curves are paths that are stroked instead of filled. Letters are turned into
 * outlines with FreeType, so the finished text needs no font; a font file that cannot be read or a
 * letter that none has throws std::runtime_error.
 */
#include "art/Shape.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <cstdarg>
#include <memory>
#include <numbers>
#include <stdexcept>

#include "art/Packages.h"

namespace {

// The attribute lets the compiler check the values against the format; it needs this separate
// declaration because GCC does not take it after the head of a definition.
std::string Text(const char* format, ...) __attribute__((format(printf, 1, 2)));
std::string Text(const char* format, ...) {
    // Longer text is cut off at 399 characters. The callers put numbers and single letters through
    // here and append markup of free length with +.
    char buffer[400];
    va_list values;
    va_start(values, format);
    std::vsnprintf(buffer, sizeof buffer, format, values);
    va_end(values);
    return buffer;
}

Shape Group(const std::string& attributes, const std::string& inside) {
    return {"<g " + attributes + ">" + inside + "</g>"};
}

// A corner is cut where the rounding begins, at most half way to its neighbours.
std::string RoundedPath(const std::vector<Point>& corners, float rounding) {
    const size_t count = corners.size();
    std::string path;
    for (size_t i = 0; i < count; ++i) {
        const Point& at = corners[i];
        const Point& before = corners[(i + count - 1) % count];
        const Point& after = corners[(i + 1) % count];
        const float toBefore = std::hypot(before.x - at.x, before.y - at.y);
        const float toAfter = std::hypot(after.x - at.x, after.y - at.y);
        const float cosine = ((before.x - at.x) * (after.x - at.x) + (before.y - at.y) * (after.y - at.y)) /
                             (toBefore * toAfter);
        const float half = std::acos(std::clamp(cosine, -1.f, 1.f)) / 2;
        // At a right angle tan(half) is 1 and the cut equals the rounding; at a corner of 60
        // degrees it is 1.73 times as much. Neighbouring corners must differ, as the distances to
        // them are divisors.
        const float cut = std::min({rounding / std::tan(half), toBefore / 2, toAfter / 2});
        const Point in{at.x + (before.x - at.x) * cut / toBefore, at.y + (before.y - at.y) * cut / toBefore};
        const Point out{at.x + (after.x - at.x) * cut / toAfter, at.y + (after.y - at.y) * cut / toAfter};
        path +=
            Text("%c%.3f %.3fQ%.3f %.3f %.3f %.3f", i == 0 ? 'M' : 'L', in.x, in.y, at.x, at.y, out.x, out.y);
    }
    return path + "Z";
}

// One glyph after the other as an SVG path, with a face that is opened once for each text.
class Lettering {
public:
    Lettering() {
        if (FT_Init_FreeType(&library)) throw std::runtime_error("cannot start the font library");
        for (const char* part : {"latin", "latin-ext", "cyrillic"}) {
            const std::string file = (ArtPackages() / "@fontsource/nunito/files" /
                                      ("nunito-" + std::string(part) + "-900-normal.woff"))
                                         .string();
            FT_Face face = nullptr;
            if (FT_New_Face(library, file.c_str(), 0, &face)) throw std::runtime_error("cannot read " + file);
            faces.push_back(face);
        }
    }
    // This also frees the faces opened from the library. A copy would free it a second time, so
    // copying is ruled out below.
    ~Lettering() { FT_Done_FreeType(library); }
    Lettering(const Lettering&) = delete;
    Lettering& operator=(const Lettering&) = delete;

    // Appends the outlines, starting at x = 0 on the base line; returns the width. Font units become `size`.
    float Write(const std::string& text, float size, float spacing, std::string* path) {
        float x = 0;
        for (size_t i = 0; i < text.size();) {
            const char32_t letter = NextLetter(text, i);
            const auto face = std::find_if(faces.begin(), faces.end(),
                                           [&](FT_Face one) { return FT_Get_Char_Index(one, letter) != 0; });
            if (face == faces.end()) throw std::runtime_error("no such letter in the font: " + text);
            if (FT_Load_Char(*face, letter, FT_LOAD_NO_SCALE | FT_LOAD_NO_HINTING))
                throw std::runtime_error("cannot draw: " + text);
            // Outlines and advances were loaded in font units, which differ with units_per_EM from
            // face to face. With 1000, a capital is 705 units high and a size of 70.5 gives a
            // scale of 0.1.
            const float capital = 0.705f * (*face)->units_per_EM;
            const float scale = size / capital;
            if (path) AppendOutline((*face)->glyph->outline, x, scale, *path);
            x += (*face)->glyph->advance.x * scale + spacing;
        }
        return x - spacing;
    }

private:
    // Decodes one UTF-8 character and moves i past it. The first byte tells how many follow: 0xC3
    // 0xA9 has one more, leaves 3 from the first byte, and becomes 3 << 6 | 0x29 = 0xE9. A text
    // that ends too early stops the loop.
    static char32_t NextLetter(const std::string& text, size_t& i) {
        const unsigned char first = text[i++];
        const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
        char32_t letter = more ? first & (0x3F >> more) : first;
        for (int k = 0; k < more && i < text.size(); ++k) letter = letter << 6 | (text[i++] & 0x3F);
        return letter;
    }

    struct Pen {
        float x, scale;
        std::string* path;
        // Fonts count y upwards and SVG downwards, hence the minus.
        std::string At(const FT_Vector* v) const {
            return Text("%.3f %.3f ", x + v->x * scale, -v->y * scale);
        }
    };
    // FreeType takes plain function pointers, so the lambdas capture nothing and reach the path
    // through the Pen passed as void*. Returning 0 lets the walk go on. Contours are left open,
    // since SVG closes them when filling.
    static void AppendOutline(FT_Outline& outline, float x, float scale, std::string& path) {
        FT_Outline_Funcs funcs{};
        funcs.move_to = [](const FT_Vector* to, void* pen) {
            static_cast<Pen*>(pen)->path->append("M" + static_cast<Pen*>(pen)->At(to));
            return 0;
        };
        funcs.line_to = [](const FT_Vector* to, void* pen) {
            static_cast<Pen*>(pen)->path->append("L" + static_cast<Pen*>(pen)->At(to));
            return 0;
        };
        funcs.conic_to = [](const FT_Vector* control, const FT_Vector* to, void* data) {
            const Pen* pen = static_cast<Pen*>(data);
            pen->path->append("Q" + pen->At(control) + pen->At(to));
            return 0;
        };
        funcs.cubic_to = [](const FT_Vector* c1, const FT_Vector* c2, const FT_Vector* to, void* data) {
            const Pen* pen = static_cast<Pen*>(data);
            pen->path->append("C" + pen->At(c1) + pen->At(c2) + pen->At(to));
            return 0;
        };
        Pen pen{x, scale, &path};
        FT_Outline_Decompose(&outline, &funcs, &pen);
    }

    FT_Library library = nullptr;
    std::vector<FT_Face> faces;
};

}  // namespace

Shape Shape::Moved(float dx, float dy) const {
    return Group(Text("transform='translate(%.4f %.4f)'", dx, dy), svg);
}

Shape Shape::Turned(float degrees, float x, float y) const {
    return Group(Text("transform='rotate(%.4f %.4f %.4f)'", degrees, x, y), svg);
}

// The translation keeps (x, y) in place: with x = 100 and sx = 2 it is -100, and 100 * 2 - 100 is
// 100 again.
Shape Shape::Scaled(float sx, float sy, float x, float y) const {
    return Group(Text("transform='translate(%.4f %.4f) scale(%.5f %.5f)'", x - x * sx, y - y * sy, sx, sy),
                 svg);
}

// The attributes sit on the group and are inherited inside, so a later Scaled changes the line
// width too.
Shape Shape::Stroked(float width) const {
    return Group(Text("fill='none' stroke='#000' stroke-width='%.4f' stroke-linejoin='round' "
                      "stroke-linecap='round'",
                      width),
                 svg);
}

Shape operator+(const Shape& a, const Shape& b) {
    return {a.svg + b.svg};
}

Shape Circle(float x, float y, float radius) {
    return Ellipse(x, y, radius, radius);
}

Shape Ellipse(float x, float y, float rx, float ry) {
    return {Text("<ellipse cx='%.4f' cy='%.4f' rx='%.4f' ry='%.4f'/>", x, y, rx, ry)};
}

Shape Ring(float x, float y, float radius, float width) {
    return Circle(x, y, radius).Stroked(width);
}

Shape Box(float x, float y, float width, float height, float rounding) {
    return {Text("<rect x='%.4f' y='%.4f' width='%.4f' height='%.4f' rx='%.4f'/>", x, y, width, height,
                 rounding)};
}

Shape Polygon(const std::vector<Point>& corners, float rounding) {
    return Path(RoundedPath(corners, rounding));
}

Shape RegularPolygon(float x, float y, float radius, int corners, float rounding, float turn) {
    return Star(x, y, radius, 0, corners, rounding, turn);
}

Shape Star(float x, float y, float outer, float inner, int points, float rounding, float turn) {
    std::vector<Point> corners;
    // An inner radius of 0 leaves out the inner corners, which is how RegularPolygon uses it. Five
    // points with an inner radius make ten corners, 36 degrees apart; the -90 puts the first at
    // the top.
    const int count = inner > 0 ? 2 * points : points;
    for (int i = 0; i < count; ++i) {
        const float radius = inner > 0 && i % 2 ? inner : outer;
        const float angle = (turn - 90 + 360.f * i / count) * std::numbers::pi_v<float> / 180;
        corners.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
    }
    return Polygon(corners, rounding);
}

// The path is one unit wide around the origin, so it must be scaled before it is moved.
Shape Heart(float x, float y, float width) {
    return Path(
               "M0 .42C-.2 .24-.5 .08-.5-.18-.5-.34-.38-.45-.25-.45-.14-.45-.05-.39 0-.3 .05-.39 .14-.45 "
               ".25-.45"
               " .38-.45 .5-.34 .5-.18 .5 .08 .2 .24 0 .42Z")
        .Scaled(width, width, 0, 0)
        .Moved(x, y);
}

Shape Line(const std::vector<Point>& points, float width) {
    std::string path;
    for (const Point& point : points) path += Text("%c%.4f %.4f", path.empty() ? 'M' : 'L', point.x, point.y);
    return Curve(path, width);
}

Shape Path(const std::string& d) {
    return {"<path d='" + d + "'/>"};
}

Shape Curve(const std::string& d, float width) {
    return Path(d).Stroked(width);
}

// Write starts at x = 0, so half the width is taken off to centre the text on x; y is the base
// line.
Shape Letters(const std::string& text, float x, float y, float size, float spacing) {
    std::string path;
    const float width = Lettering().Write(text, size, spacing, &path);
    return Path(path).Moved(x - width / 2, y);
}

float LettersWidth(const std::string& text, float size, float spacing) {
    return Lettering().Write(text, size, spacing, nullptr);
}
