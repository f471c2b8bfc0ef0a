// The font of all texts: a table of letters and where each lies in the picture "interface/font_sdf.png". The
// picture holds distances to the outline in place of colours, so that one size serves all. GeoS::fmsdf is the
// current font; WinText lays texts out with it.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "platform/Transport.h"

class GeoS;

struct FontSymDesc {
    uint32_t code = 0;      // the character
    uint32_t layer = 0;     // channel of the picture: 2 red, 1 green, else blue
    uint32_t x = 0, y = 0;  // upper left corner of its cell, in texels
    uint32_t w = 0, h = 0;
};

class FontSdf {
public:
    using Callback = std::function<void(FontSdf&)>;

    explicit FontSdf(GeoS& geo) : geo(geo) {}

    void Load(const std::string& filename);
    void PushCallBack(Callback callback);  // once the font is there: now, or later

    const FontSymDesc* Find(char32_t code) const;  // null: the font doesn't have it

    // Reads the table; null bytes stand for a failed load. What a cut file holds in full is kept.
    void onDataLoad(const Bytes* bytes);

    bool bLoaded = false;
    bool bLoadError = false;
    int tw = 1, th = 1;   // size of the picture in texels
    int margin = 1;       // around each letter, in texels
    int lFontHeight = 1;  // height of a cell, margins included
    std::string sFileName;
    std::vector<FontSymDesc> SymList;

private:
    void CallOnLoadCallback();

    GeoS& geo;
    std::vector<Callback> onLoadCallback;
    std::vector<uint16_t> SymOfCode;  // index into SymList plus one; 0: none
};
