#include "font/GlyphOutline.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

namespace {

struct Point {
    double x, y;
};

Point Between(Point a, Point b, double part) {
    return {a.x + (b.x - a.x) * part, a.y + (b.y - a.y) * part};
}

// Cuts an outline into edges of about half a pixel: short enough that each lies wholly inside or outside of
// the letter's other strokes.
class Flattener {
public:
    Flattener(std::vector<GlyphEdge>& edges, double pixelsPerUnit)
        : edges(edges), pixelsPerUnit(pixelsPerUnit) {}

    Point ToPixels(const FT_Vector* v) const { return {v->x * pixelsPerUnit, -v->y * pixelsPerUnit}; }

    void MoveTo(Point to) { pen = to; }
    void LineTo(Point to) { CurveTo(Between(pen, to, 1 / 3.0), Between(pen, to, 2 / 3.0), to); }
    void ConicTo(Point c, Point to) { CurveTo(Between(pen, c, 2 / 3.0), Between(to, c, 2 / 3.0), to); }

    void CurveTo(Point c1, Point c2, Point to) {
        const Point from = pen;
        const double length = Length(from, c1) + Length(c1, c2) + Length(c2, to);
        const int steps = std::max(1, static_cast<int>(std::ceil(length * 2)));
        for (int i = 1; i <= steps; ++i) {
            const double t = static_cast<double>(i) / steps;
            const Point a = Between(from, c1, t), b = Between(c1, c2, t), c = Between(c2, to, t);
            AddEdge(i == steps ? to : Between(Between(a, b, t), Between(b, c, t), t));
        }
    }

private:
    static double Length(Point a, Point b) { return std::hypot(b.x - a.x, b.y - a.y); }

    void AddEdge(Point to) {
        if (to.x != pen.x || to.y != pen.y) edges.push_back({pen.x, pen.y, to.x, to.y});
        pen = to;
    }

    std::vector<GlyphEdge>& edges;
    double pixelsPerUnit;
    Point pen{};
};

std::vector<GlyphEdge> Flatten(FT_Outline& outline, double pixelsPerUnit) {
    std::vector<GlyphEdge> edges;
    Flattener flattener(edges, pixelsPerUnit);
    using Vector = const FT_Vector*;
    FT_Outline_Funcs steps{};
    steps.move_to = [](Vector to, void* user) {
        auto& f = *static_cast<Flattener*>(user);
        return f.MoveTo(f.ToPixels(to)), 0;
    };
    steps.line_to = [](Vector to, void* user) {
        auto& f = *static_cast<Flattener*>(user);
        return f.LineTo(f.ToPixels(to)), 0;
    };
    steps.conic_to = [](Vector c, Vector to, void* user) {
        auto& f = *static_cast<Flattener*>(user);
        return f.ConicTo(f.ToPixels(c), f.ToPixels(to)), 0;
    };
    steps.cubic_to = [](Vector c1, Vector c2, Vector to, void* user) {
        auto& f = *static_cast<Flattener*>(user);
        return f.CurveTo(f.ToPixels(c1), f.ToPixels(c2), f.ToPixels(to)), 0;
    };
    if (FT_Outline_Decompose(&outline, &steps, &flattener)) throw std::runtime_error("broken outline");
    return edges;
}

// Where edges cross the horizontal line at y, with their direction: the running sum is the winding number.
std::vector<std::pair<double, int>> Crossings(const std::vector<GlyphEdge>& edges, double y) {
    std::vector<std::pair<double, int>> crossings;
    for (const GlyphEdge& e : edges)
        if ((e.ay <= y) != (e.by <= y))
            crossings.emplace_back(e.ax + (y - e.ay) * (e.bx - e.ax) / (e.by - e.ay), e.ay <= y ? 1 : -1);
    std::sort(crossings.begin(), crossings.end());
    return crossings;
}

bool IsInside(const std::vector<GlyphEdge>& edges, double x, double y) {
    int winding = 0;
    for (const auto& [at, direction] : Crossings(edges, y))
        if (at <= x) winding += direction;
    return winding != 0;
}

// Strokes of a letter may overlap: edges that run inside another stroke are no border of the letter.
std::vector<GlyphEdge> WithoutInnerEdges(const std::vector<GlyphEdge>& edges) {
    std::vector<GlyphEdge> border;
    for (const GlyphEdge& e : edges) {
        const double length = std::hypot(e.bx - e.ax, e.by - e.ay);
        const double nx = (e.by - e.ay) / length * 0.05, ny = (e.ax - e.bx) / length * 0.05;
        const double x = (e.ax + e.bx) / 2, y = (e.ay + e.by) / 2;
        if (IsInside(edges, x + nx, y + ny) != IsInside(edges, x - nx, y - ny)) border.push_back(e);
    }
    return border;
}

double DistanceToEdge(const GlyphEdge& e, double x, double y) {
    const double dx = e.bx - e.ax, dy = e.by - e.ay;
    const double t = std::clamp(((x - e.ax) * dx + (y - e.ay) * dy) / (dx * dx + dy * dy), 0.0, 1.0);
    return std::hypot(x - e.ax - t * dx, y - e.ay - t * dy);
}

}  // namespace

std::vector<float> GlyphOutline::Distances(double left, double top, int width, int height,
                                           double reach) const {
    std::vector<float> field(size_t(width) * height, static_cast<float>(reach));
    for (const GlyphEdge& e : border) {
        const int x0 = std::max(0, static_cast<int>(std::min(e.ax, e.bx) - reach - left));
        const int x1 = std::min(width - 1, static_cast<int>(std::max(e.ax, e.bx) + reach - left));
        const int y0 = std::max(0, static_cast<int>(std::min(e.ay, e.by) - reach - top));
        const int y1 = std::min(height - 1, static_cast<int>(std::max(e.ay, e.by) + reach - top));
        for (int y = y0; y <= y1; ++y)
            for (int x = x0; x <= x1; ++x) {
                float& nearest = field[size_t(y) * width + x];
                nearest =
                    std::min(nearest, static_cast<float>(DistanceToEdge(e, left + x + 0.5, top + y + 0.5)));
            }
    }
    for (int y = 0; y < height; ++y) {
        const auto crossings = Crossings(edges, top + y + 0.5);
        size_t next = 0;
        int winding = 0;
        for (int x = 0; x < width; ++x) {
            while (next < crossings.size() && crossings[next].first <= left + x + 0.5)
                winding += crossings[next++].second;
            if (winding == 0) field[size_t(y) * width + x] *= -1;
        }
    }
    return field;
}

struct GlyphFaces::Library {
    FT_Library freetype = nullptr;
    std::vector<FT_Face> faces;
    int pixelsPerEm = 0;

    ~Library() { FT_Done_FreeType(freetype); }
};

GlyphFaces::GlyphFaces(const std::vector<std::filesystem::path>& files, int pixelsPerEm)
    : library(std::make_unique<Library>()) {
    if (FT_Init_FreeType(&library->freetype)) throw std::runtime_error("FreeType does not start");
    library->pixelsPerEm = pixelsPerEm;
    for (const auto& file : files) {
        FT_Face face = nullptr;
        if (FT_New_Face(library->freetype, file.c_str(), 0, &face))
            throw std::runtime_error("no font: " + file.string());
        library->faces.push_back(face);
    }
}

GlyphFaces::~GlyphFaces() = default;

GlyphOutline GlyphFaces::Load(char32_t code) const {
    for (FT_Face face : library->faces) {
        const FT_UInt index = FT_Get_Char_Index(face, code);
        if (index == 0) continue;
        if (FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE)) break;
        const double scale = static_cast<double>(library->pixelsPerEm) / face->units_per_EM;
        GlyphOutline outline;
        outline.advance = face->glyph->metrics.horiAdvance * scale;
        outline.edges = Flatten(face->glyph->outline, scale);
        outline.border = WithoutInnerEdges(outline.edges);
        return outline;
    }
    throw std::runtime_error("no font file has the character U+" + std::to_string(code));
}
