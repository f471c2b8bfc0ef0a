// The font of all texts: a table of letters, and where each lies in the font's picture. The picture holds
// distances to the outline in place of colours, so that one size serves all. GeoS::fmsdf is the current font;
// WinText lays texts out with it.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/Transport.h"

class GeoS;
class GTexture;

struct FontSymDesc {
    uint32_t code = 0;      // the character
    uint32_t layer = 0;     // channel of the picture: 2 red, 1 green, else blue
    uint32_t x = 0, y = 0;  // upper left corner of its cell, in texels
    uint32_t w = 0, h = 0;  // size of the cell
};

class FontSdf : public std::enable_shared_from_this<FontSdf> {
public:
    using Callback = std::function<void(FontSdf&)>;

    explicit FontSdf(GeoS& geo) : geo(geo) {}

    void Load(const std::string& filename);  // the table; its picture is "interface/font_sdf.png"
    void PushCallBack(Callback callback);    // once the font is there: now, or later

    const FontSymDesc* Find(char32_t code) const;  // null: the font doesn't have it

    // Reads the table; null stands for a load that failed. Of a table cut short the whole records are kept.
    void onDataLoad(const Bytes* bytes);

    bool bLoaded = false;
    bool bLoadError = false;
    int tw = 1, th = 1;   // size of the picture in texels
    int margin = 1;       // around each letter, in texels
    int lFontHeight = 1;  // height of a cell, margins included
    std::string sFileName;
    std::vector<FontSymDesc> SymList;

    GTexture* Texture = nullptr;      // the letters; may still be loading
    GTexture* HaloTexture = nullptr;  // the same cells with what shows around the letters
    bool bDistances = true;           // else the picture holds the letters as they look at one size

protected:
    void AddSym(const FontSymDesc& sym);
    void SetLoaded();

    GeoS& geo;

private:
    bool ReadTable(const Bytes& bytes);

    std::vector<Callback> onLoadCallback;
    std::vector<uint16_t> SymOfCode;  // place in SymList, counted from 1; 0: none
};
