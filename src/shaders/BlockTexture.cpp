/*
 * Converts pictures to block files and finds the two textures in such a file again. Encoding goes
 * block by block: BlockPalette supplies the ends and codes, EncodeBlock packs them into two words,
 * and EncodeBlockTexture gathers the words into two planes behind a head of two counts. The byte
 * and bit order here must match the decoding shader and the constants from BlockTextureConstants,
 * so change them together.
 */
#include "shaders/BlockTexture.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "platform/Bitmap.h"
#include "platform/Codec.h"
#include "platform/Storage.h"
#include "shaders/BlockPalette.h"

namespace {

constexpr int kSide = 4;
constexpr size_t kHead = 8;
constexpr size_t kTexel = 4;

void AppendWord(Bytes& bytes, uint32_t word) {
    for (int shift = 0; shift < 32; shift += 8) bytes.push_back(uint8_t(word >> shift));
}

uint32_t WordAt(std::span<const uint8_t> bytes, size_t at) {
    return bytes[at] | bytes[at + 1] << 8 | bytes[at + 2] << 16 | uint32_t(bytes[at + 3]) << 24;
}

// Red and the high half of green in one byte, blue and the low half of green in another.
struct PackedColour {
    PackedColour(const BlockColour& c, int greenLoss) {
        // Green 200 with a loss of 1 becomes 199 / 4 = 49, split into 6 for the red byte and 1 for
        // the blue one; the shader rebuilds (6 * 8 + 1) * 4 = 196. The lower limit keeps black
        // from going negative.
        const int green = std::max(int(c[1]) - greenLoss, 0) / 4;
        redByte = uint8_t(int(c[0]) / 8 << 3 | green >> 3);
        blueByte = uint8_t(int(c[2]) / 8 << 3 | (green & 7));
    }
    uint8_t redByte;
    uint8_t blueByte;
};

struct Block {
    uint32_t codes = 0;
    uint32_t endColours = 0;
};

Block EncodeBlock(const Bitmap& picture, int left, int top, int greenLoss) {
    const BlockPixels pixels = GetBlockPixels(picture, left, top);
    const BlockPalette palette = ExtremePalette(pixels);

    // The texel's red channel holds row 0, green row 1, blue row 2, alpha row 3.
    constexpr int kRowShift[kSide] = {16, 8, 0, 24};
    Block block;
    // The leftmost pixel takes the top two bits of its row's byte. Pixel 5, column 1 of row 1, is
    // shifted by 4 and then by 8, into bits 12 and 13.
    for (int i = 0; i < kSide * kSide; i++)
        block.codes |= uint32_t(GetDXT1Code(pixels[i], palette))
                       << (6 - i % kSide * 2) << kRowShift[i / kSide];

    const PackedColour from(palette.front(), greenLoss), to(palette.back(), greenLoss);
    // As a texel, red and green hold the dark end, blue and alpha the bright one. Code 0 means the
    // dark end, so swapping them would invert the shading.
    block.endColours = to.redByte | from.blueByte << 8 | from.redByte << 16 | uint32_t(to.blueByte) << 24;
    return block;
}

}  // namespace

bool BlockTexture::HasPowerOf2Sides() const {
    // The sign is tested first because the lowest int32_t, cast to unsigned, has a single bit too.
    return across > 0 && down > 0 && std::has_single_bit(uint32_t(across)) &&
           std::has_single_bit(uint32_t(down));
}

BlockTexture ReadBlockTexture(std::span<const uint8_t> file) {
    BlockTexture texture;
    if (file.size() < kHead) return texture;
    texture.across = int32_t(WordAt(file, 0));
    texture.down = int32_t(WordAt(file, 4));
    if (!texture.HasPowerOf2Sides()) return texture;

    // Checked sides are at most 2^30, so two planes come to at most 2^63 bytes and fit in 64 bits.
    const uint64_t plane = uint64_t(texture.across) * uint64_t(texture.down) * kTexel;
    if (file.size() - kHead < 2 * plane) return texture;
    texture.codes = file.subspan(kHead, plane);
    texture.endColours = file.subspan(kHead + plane, plane);
    return texture;
}

std::array<float, 32> BlockTextureConstants(int across, int down, float alpha) {
    // The shader peels codes off a row's byte from the left: 27 gives 0, 1, 2, 3. Neither count
    // may be zero, since both are divisors.
    const float registers[8][4] = {
        {1.0f / across, 1.0f / down, 0.25f, alpha},
        {0.25f, 0.5f, 0.75f, 1},           // where the rows and columns of a block end
        {0, 0.25f, 0.5f, 0.75f},           // and where they start
        {1.0f / 64, 1.0f / 16, 0.25f, 1},  // what splits a row's byte into its codes
        {64, 16, 4, 1},
        {255, 1.0f / 3, 4, 1},  // texel to byte, code to part
        {0.5f, 1.5f, 2.5f, 3.5f},
        {8, 255, 4, 0.5f},  // what splits the end colours; rounding
    };
    std::array<float, 32> constants;
    std::memcpy(constants.data(), registers, sizeof registers);
    return constants;
}

Bytes EncodeBlockTexture(const Bitmap& picture, int greenLoss) {
    const int across = picture.Width() / kSide;
    const int down = picture.Height() / kSide;
    // End colours wait in their own buffer because the reader expects the whole plane of codes
    // first.
    Bytes file, endColours;
    AppendWord(file, uint32_t(across));
    AppendWord(file, uint32_t(down));
    for (int y = 0; y < down; y++) {
        for (int x = 0; x < across; x++) {
            const Block block = EncodeBlock(picture, x * kSide, y * kSide, greenLoss);
            AppendWord(file, block.codes);
            AppendWord(endColours, block.endColours);
        }
    }
    file.insert(file.end(), endColours.begin(), endColours.end());
    return file;
}

void ExportSDXTFile(Storage& storage, const std::string& filename, const Bitmap& picture) {
    // Without a separator, npos + 1 wraps to 0 and the whole name stays. An extension is kept:
    // "a/b.png" becomes "b.png.sdxt".
    const std::string name = filename.substr(filename.find_last_of("/\\") + 1);
    storage.Write(name + ".sdxt", LzmaCompress(EncodeBlockTexture(picture)));
}
