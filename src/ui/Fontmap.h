// The letters of one language as a plain picture, drawn once at one size from the distance font. Takes the
// place of that font when GeoS::bFontSdfMode is off. Letters of other sizes are this picture stretched.
#pragma once

#include <memory>

#include "platform/Bitmap.h"
#include "ui/FontSdf.h"

class Fontmap : public FontSdf {
public:
    using FontSdf::FontSdf;

    void Load(const std::string& lang_id);  // "" is Russian
    std::string ExportFontLayout() const;   // where each letter lies, as XML

    std::shared_ptr<const Bitmap> FontBitmap;  // none before the font has loaded

private:
    void Build(const FontSdf& source, const Bitmap& distances, const std::string& lang_id);
};
