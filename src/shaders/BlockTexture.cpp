#include "shaders/BlockTexture.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "platform/Bitmap.h"
#include "platform/Codec.h"
#include "platform/Storage.h"

namespace {

constexpr int kSide = 4;
constexpr size_t kHead = 8;
constexpr size_t kTexel = 4;

using Colour = std::array<double, 3>;  // red, green, blue, 0 to 255

Colour ColourAt(const Bitmap& picture, int x, int y) {
    const uint32_t pixel = picture.GetPixel(x, y);
    return {double(pixel >> 16 & 255), double(pixel >> 8 & 255), double(pixel & 255)};
}

double Brightness(const Colour& c) {
    return c[0] + c[1] + c[2];
}

double SquaredDistance(const Colour& a, const Colour& b) {
    double sum = 0;
    for (int i = 0; i < 3; i++) sum += (a[i] - b[i]) * (a[i] - b[i]);
    return sum;
}

// Between the ends of a block, in thirds.
std::array<Colour, 4> PaletteOf(const Colour& darkest, const Colour& brightest) {
    std::array<Colour, 4> palette{darkest, {}, {}, brightest};
    for (int i = 0; i < 3; i++) {
        const double third = (brightest[i] - darkest[i]) / 3;
        palette[1][i] = darkest[i] + third;
        palette[2][i] = brightest[i] - third;
    }
    return palette;
}

// The nearest colour of the palette, the first of equals.
uint32_t CodeOf(const Colour& pixel, const std::array<Colour, 4>& palette) {
    const auto distance = [&](const Colour& c) { return SquaredDistance(c, pixel); };
    return uint32_t(std::ranges::min_element(palette, {}, distance) - palette.begin());
}

void AppendWord(Bytes& bytes, uint32_t word) {
    for (int shift = 0; shift < 32; shift += 8) bytes.push_back(uint8_t(word >> shift));
}

uint32_t WordAt(std::span<const uint8_t> bytes, size_t at) {
    return bytes[at] | bytes[at + 1] << 8 | bytes[at + 2] << 16 | uint32_t(bytes[at + 3]) << 24;
}

// Red and the high half of green in one byte, blue and the low half of green in another. Green gives up 1
// before it is cut to 6 bits.
struct PackedColour {
    explicit PackedColour(const Colour& c) {
        const int green = std::max(int(c[1]) - 1, 0) / 4;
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

Block EncodeBlock(const Bitmap& picture, int left, int top) {
    std::array<Colour, kSide * kSide> pixels;
    for (int i = 0; i < kSide * kSide; i++) pixels[i] = ColourAt(picture, left + i % kSide, top + i / kSide);

    const Colour darkest = *std::ranges::min_element(pixels, {}, Brightness);
    const Colour brightest = *std::ranges::max_element(pixels, {}, Brightness);
    const auto palette = PaletteOf(darkest, brightest);

    // The texel's red channel holds row 0, green row 1, blue row 2, alpha row 3.
    constexpr int kRowShift[kSide] = {16, 8, 0, 24};
    Block block;
    for (int i = 0; i < kSide * kSide; i++)
        block.codes |= CodeOf(pixels[i], palette) << (6 - i % kSide * 2) << kRowShift[i / kSide];

    const PackedColour from(darkest), to(brightest);
    block.endColours = to.redByte | from.blueByte << 8 | from.redByte << 16 | uint32_t(to.blueByte) << 24;
    return block;
}

}  // namespace

bool BlockTexture::HasPowerOf2Sides() const {
    return across > 0 && down > 0 && std::has_single_bit(uint32_t(across)) &&
           std::has_single_bit(uint32_t(down));
}

BlockTexture ReadBlockTexture(std::span<const uint8_t> file) {
    BlockTexture texture;
    if (file.size() < kHead) return texture;
    texture.across = int32_t(WordAt(file, 0));
    texture.down = int32_t(WordAt(file, 4));
    if (!texture.HasPowerOf2Sides()) return texture;

    const uint64_t plane = uint64_t(texture.across) * uint64_t(texture.down) * kTexel;
    if (file.size() - kHead < 2 * plane) return texture;
    texture.codes = file.subspan(kHead, plane);
    texture.endColours = file.subspan(kHead + plane, plane);
    return texture;
}

std::array<float, 32> BlockTextureConstants(int across, int down, float alpha) {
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

Bytes EncodeBlockTexture(const Bitmap& picture) {
    const int across = picture.Width() / kSide;
    const int down = picture.Height() / kSide;
    Bytes file, endColours;
    AppendWord(file, uint32_t(across));
    AppendWord(file, uint32_t(down));
    for (int y = 0; y < down; y++) {
        for (int x = 0; x < across; x++) {
            const Block block = EncodeBlock(picture, x * kSide, y * kSide);
            AppendWord(file, block.codes);
            AppendWord(endColours, block.endColours);
        }
    }
    file.insert(file.end(), endColours.begin(), endColours.end());
    return file;
}

void ExportSDXTFile(Storage& storage, const std::string& filename, const Bitmap& picture) {
    const std::string name = filename.substr(filename.find_last_of("/\\") + 1);
    storage.Write(name + ".sdxt", LzmaCompress(EncodeBlockTexture(picture)));
}
