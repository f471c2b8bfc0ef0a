/*
 * Fits the sixteen pixels of a block with four colours on a straight line through RGB space.
 * GetBlockPixels lifts the pixels out of a picture, one of three functions chooses two ends from
 * them, and PaletteOf fills in the thirds. GetDXT1Code then gives a pixel its index in that
 * palette; the exhaustive search scores its candidates with the same mapping.
 */
#include "shaders/BlockPalette.h"

#include <algorithm>
#include <limits>

#include "platform/Bitmap.h"

namespace {

double Brightness(const BlockColour& c) {
    return c[0] + c[1] + c[2];
}

double SquaredDistance(const BlockColour& a, const BlockColour& b) {
    double sum = 0;
    for (int i = 0; i < 3; i++) sum += (a[i] - b[i]) * (a[i] - b[i]);
    return sum;
}

// Index k must lie k thirds of the way along, because the shader multiplies a code by 1 / 3 to mix
// the ends. Ends of 0 and 90 give 0, 30, 60, 90.
BlockPalette PaletteOf(const BlockColour& from, const BlockColour& to) {
    BlockPalette palette{from, {}, {}, to};
    for (int i = 0; i < 3; i++) {
        const double third = (to[i] - from[i]) / 3;
        palette[1][i] = from[i] + third;
        palette[2][i] = to[i] - third;
    }
    return palette;
}

double SquaredError(const BlockPixels& pixels, const BlockPalette& palette) {
    double sum = 0;
    for (const BlockColour& pixel : pixels)
        sum += SquaredDistance(pixel, palette[size_t(GetDXT1Code(pixel, palette))]);
    return sum;
}

}  // namespace

BlockPixels GetBlockPixels(const Bitmap& picture, int block_x, int block_y) {
    BlockPixels pixels;
    // Row by row: index 6 is column 2 of row 1. EncodeBlock relies on this order.
    for (int i = 0; i < 16; i++) {
        const uint32_t pixel = picture.GetPixel(block_x + i % 4, block_y + i / 4);
        pixels[size_t(i)] = {double(pixel >> 16 & 255), double(pixel >> 8 & 255), double(pixel & 255)};
    }
    return pixels;
}

// In a block of one colour both ends are equal, so every pixel gets code 0.
BlockPalette ExtremePalette(const BlockPixels& pixels) {
    return PaletteOf(*std::ranges::min_element(pixels, {}, Brightness),
                     *std::ranges::max_element(pixels, {}, Brightness));
}

BlockPalette DetDXTBlockBaseColors(const BlockPixels& pixels) {
    BlockPalette best;
    double least = std::numeric_limits<double>::infinity();
    for (size_t i = 0; i < pixels.size(); i++)
        for (size_t j = i + 1; j < pixels.size(); j++) {
            const BlockPalette palette = PaletteOf(pixels[i], pixels[j]);
            // Tries 120 pairs; among equal errors the first pair stays.
            if (const double error = SquaredError(pixels, palette); error < least) {
                least = error;
                best = palette;
            }
        }
    return best;
}

// The ends move inwards a little, because few pixels lie in the box's corners.
BlockPalette DetDXTBlockBaseColors_OBB(const BlockPixels& pixels) {
    constexpr double kInset = 0.15;
    BlockColour low = pixels[0], high = pixels[0];
    for (const BlockColour& pixel : pixels)
        for (int i = 0; i < 3; i++) {
            low[i] = std::min(low[i], pixel[i]);
            high[i] = std::max(high[i], pixel[i]);
        }
    for (int i = 0; i < 3; i++) {
        // A channel from 100 to 200 shrinks to 115 to 185.
        const double inset = kInset * (high[i] - low[i]);
        low[i] += inset;
        high[i] -= inset;
    }
    return PaletteOf(low, high);
}

int GetDXT1Code(const BlockColour& pixel, const BlockPalette& colors) {
    const auto distance = [&](const BlockColour& c) { return SquaredDistance(c, pixel); };
    return int(std::ranges::min_element(colors, {}, distance) - colors.begin());
}
