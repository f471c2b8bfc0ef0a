// The font of all texts: a table of letters and where each lies in the picture "interface/font_sdf.png". The
// picture holds distances to the outline in place of colours, so that one size serves all. GeoS::fmsdf is the
// current font; WinText lays texts out with it.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/Transport.h"

class GeoS;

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

    void Load(const std::string& filename);
    void PushCallBack(Callback callback);  // once the font is there: now, or later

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

private:
    bool ReadTable(const Bytes& bytes);
    void ReadSym(const uint8_t* record);

    GeoS& geo;
    std::vector<Callback> onLoadCallback;
    std::vector<uint16_t> SymOfCode;  // place in SymList, counted from 1; 0: none
};
