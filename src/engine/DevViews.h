// Views for developers, which nothing in the game opens: whoever wants one calls it in each frame, after the
// windows have been drawn. They lie in the upper left corner of the screen. And files for developers, written
// into the player's folder.
#pragma once

#include <memory>
#include <span>
#include <string>

#include "platform/Transport.h"

class GBitmap;
class GTexture;
class GeoS;

class DevViews {
public:
    explicit DevViews(GeoS& geo) : geo(geo) {}

    void DisplaySdf();        // the font's atlas, with sharp edges
    void DisplayTestIcon3();  // waves, as far as the pointer
    // A picture after its way through block compression, as wide as the pointer stands. Sides: powers of two.
    void DisplayTestIcon(const std::string& filename);

    void SaveTestImage();  // the picture shown last, as test_image.sdxt
    void CompressAndSaveData(const std::string& filename, std::span<const uint8_t> data);  // `filename`.z

private:
    void Encode(const GBitmap& image);

    GeoS& geo;
    std::shared_ptr<GTexture> atlas;
    double waveClock = 0;

    std::shared_ptr<GBitmap> test_icon_bmp;
    Bytes TestByteData;                                       // the same as a block texture
    std::shared_ptr<GTexture> test_icon_tex, test_icon_tex2;  // its codes and its end colours
    std::shared_ptr<GTexture> MeltBufferTexture;              // the picture that comes of it
};
