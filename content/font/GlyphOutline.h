// Outlines of letters as straight edges, from the font files of the package.
#pragma once

#include <filesystem>
#include <memory>
#include <vector>

struct GlyphEdge {
    double ax, ay, bx, by;  // pixels from the pen on the base line, y downward
};

struct GlyphOutline {
    double advance = 0;             // pixels to the next letter
    std::vector<GlyphEdge> edges;   // of all its strokes, which may overlap
    std::vector<GlyphEdge> border;  // those of them that part ink from paper

    // More than 0: how deep the point lies inside the letter; less: how far outside. Beyond `reach` it is
    // cut. One value for each pixel of a width x height field whose upper left corner lies at (left, top).
    std::vector<float> Distances(double left, double top, int width, int height, double reach) const;
};

// Several files that share one design, each with some of the letters.
class GlyphFaces {
public:
    GlyphFaces(const std::vector<std::filesystem::path>& files, int pixelsPerEm);
    ~GlyphFaces();

    GlyphOutline Load(char32_t code) const;  // throws when no file has the letter

private:
    struct Library;
    std::unique_ptr<Library> library;
};
