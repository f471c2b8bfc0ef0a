// The glyph table "interface/font.sdf": where each letter lies in the font's picture.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct FontGlyph {
    char32_t code;
    int layer;       // 2 red, 1 green, 0 blue
    int x, y, w, h;  // its cell, in pixels of the picture
};

struct FontFile {
    int pictureWidth = 0, pictureHeight = 0;
    int height = 0;  // of a cell without its margins
    int margin = 0;
    std::vector<FontGlyph> glyphs;

    const FontGlyph* Find(char32_t code) const;  // null: the font doesn't have it

    std::string Write() const;
    static FontFile Read(std::string_view bytes);  // throws when the table is cut short
};

std::u32string Utf8ToCodes(std::string_view text);  // throws when it is no UTF-8
std::string CodeToUtf8(char32_t code);
