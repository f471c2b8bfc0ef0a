// An experiment that nothing uses: a font picture of distances made by the game itself.
#pragma once

#include "ui/Fontmap.h"

class FontmapSdf : public Fontmap {
public:
    FontmapSdf() = default;

    // Letters as Fontmap draws them, in a picture of 128 x 128: the first few only.
    void FontmapSdf_old(const FontSdf& source, const Bitmap& distances, bool bShadow = false,
                        std::string_view lang_id = "");

    // A trial shape, two discs that overlap, as distances to its outline: half grey there, lighter inside.
    void MakeFont();
};
