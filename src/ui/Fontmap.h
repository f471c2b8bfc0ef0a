// The letters of one language as they look at one size, drawn once into a picture. Texts take them when
// GeoS::bFontSdfMode is off: plain from GeoS::fm, their shadows from GeoS::fm_shadow. Letters of other sizes
// are this picture stretched.
#pragma once

#include <memory>
#include <string_view>

#include "platform/Bitmap.h"
#include "ui/Font.h"

class FontSdf;
class Storage;

class Fontmap : public Font {
public:
    // Draws the letters from a loaded distance font and its picture. "" is Russian.
    Fontmap(const FontSdf& source, const Bitmap& distances, bool bShadow = false,
            std::string_view lang_id = "");

    // A shadow under the letters of FontBitmap, or none. Blur and distance in texels; the angle, in degrees,
    // turns clockwise from the right.
    void SetShadow(bool on = true, double strength = 2, uint32_t color = 0, double alpha = 1,
                   double blurx = 4, double blury = 4, double distance = 0, double angle = 120);

    // For developers, into the storage folder
    void ExportImage(Storage& storage) const;       // the picture, as font_k7.png
    void ExportFontLayout(Storage& storage) const;  // where each letter lies, as font_k7.xml

    std::shared_ptr<const Bitmap> FontBitmap;
    double leading = 1;  // more room between lines, in texels

    static constexpr int kGap = 12;  // around each cell, for shadows
    static constexpr int kRoom = 4;  // by which a cell is wider than its letter's step

protected:
    Fontmap() = default;
    void Build(const FontSdf& source, const Bitmap& distances, bool bShadow, std::string_view lang_id,
               int side);

private:
    std::shared_ptr<const Bitmap> Plain;  // FontBitmap without its shadow
};
