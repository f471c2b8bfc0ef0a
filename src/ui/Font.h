// A font: its letters, and where each lies in its picture. There are two kinds. The picture of FontSdf holds
// distances to the outlines and serves every size; that of Fontmap holds the letters as they look at one
// size. TextLayout puts the letters of a text in their places, and WinText is the window that shows them.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

class GTexture;

struct FontSymDesc {
    uint32_t code = 0;      // the character
    uint32_t layer = 0;     // channel of the distance font's picture: 2 red, 1 green, else blue
    uint32_t x = 0, y = 0;  // upper left corner of its cell, in texels
    uint32_t w = 0, h = 0;  // size of the cell
};

class Font {
public:
    const FontSymDesc* Find(char32_t code) const;  // the first of that code; null: the font doesn't have it

    std::vector<FontSymDesc> SymList;
    int tw = 1, th = 1;                 // size of the picture in texels
    int lFontHeight = 1;                // height of every cell
    std::shared_ptr<GTexture> Texture;  // the picture; may still be loading

protected:
    void AddSym(const FontSymDesc& sym);

private:
    std::vector<uint16_t> SymOfCode;  // place in SymList, counted from 1; 0: none
};
