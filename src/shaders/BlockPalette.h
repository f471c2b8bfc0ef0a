// The colours of a block of 4 x 4 pixels: two ends, and one at each third of the way between them. There are
// several ways to choose the ends; files are written with the quickest, ExtremePalette.
#pragma once

#include <array>

class Bitmap;

using BlockColour = std::array<double, 3>;  // red, green, blue, 0 to 255
using BlockPixels = std::array<BlockColour, 16>;
using BlockPalette = std::array<BlockColour, 4>;

BlockPixels GetBlockPixels(const Bitmap& picture, int block_x, int block_y);  // its upper left pixel

BlockPalette ExtremePalette(const BlockPixels& pixels);             // from the darkest pixel to the brightest
BlockPalette DetDXTBlockBaseColors(const BlockPixels& pixels);      // the best pair of pixels; slow
BlockPalette DetDXTBlockBaseColors_OBB(const BlockPixels& pixels);  // across the box around all colours

int GetDXT1Code(const BlockColour& pixel, const BlockPalette& colors);  // the nearest, the first of equals
