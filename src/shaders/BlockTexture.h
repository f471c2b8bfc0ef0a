// Pictures in blocks of 4 x 4 pixels, at an eighth of their size in memory: two end colours for a block and
// a code between them for each pixel. The GPU decodes them while drawing ("sprite_copy_sdxt1"), from one
// texture of codes and one of end colours, both with one texel for a block.
//
// A ".sdxt" file holds, compressed with LZMA: blocks across, blocks down, the texels of codes, the texels of
// end colours, row by row from the top left; all words are little-endian.
#pragma once

#include <array>
#include <span>
#include <string>

#include "platform/Transport.h"

class Bitmap;
class Storage;

// What a decompressed file holds. Both textures are empty when a side is no power of two (the counts tell)
// or when the file is cut short. They point into the file's bytes.
struct BlockTexture {
    int across = 0;
    int down = 0;
    std::span<const uint8_t> codes;  // blue, green, red, alpha, as Gpu::UploadBytes takes them
    std::span<const uint8_t> endColours;

    bool HasPowerOf2Sides() const;
};

BlockTexture ReadBlockTexture(std::span<const uint8_t> file);

// Fragment constants 0 to 7 for the decoding programs.
std::array<float, 32> BlockTextureConstants(int across, int down, float alpha = 1);

// The file's bytes, not compressed yet. Alpha is dropped, and so is what lies beyond the last whole block.
// In files the green of end colours gives up 1 before it is cut to 6 bits.
Bytes EncodeBlockTexture(const Bitmap& picture, int greenLoss = 1);

// Writes the picture as `filename`.sdxt into the player's folder. Folders in the name are dropped.
void ExportSDXTFile(Storage& storage, const std::string& filename, const Bitmap& picture);
