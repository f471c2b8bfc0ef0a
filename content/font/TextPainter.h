// Draws texts from the finished font files just as the game's text program does, to
// look at them without the game.
#pragma once

#include <cairo.h>

#include <filesystem>
#include <string>

#include "font/FontFile.h"

class TextPainter {
public:
    explicit TextPainter(const std::filesystem::path& data);
    ~TextPainter();

    double Width(const std::string& text, int height) const;

    // One line, its upper left corner at (x, y), `height` as the screens give it: that of a whole cell.
    void Draw(cairo_surface_t* target, const std::string& text, int x, int y, int height, uint32_t color,
              bool halo) const;

private:
    double Sample(const FontGlyph& glyph, double u, double v) const;  // 0 to 1 at a place of the picture

    FontFile font;
    cairo_surface_t* picture;
};
