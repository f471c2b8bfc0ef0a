/*
 * Checks the encoder, the palette choice, the reader and the export of textures made of 4 x 4
 * pixel blocks with two bits per pixel. A file starts with the number of blocks across and down,
 * four bytes each with the lowest first, followed by the codes of all blocks and then their end
 * colours. Pictures are built so that the right palette or code is known beforehand, and damaged
 * files are made from a bare header and a length.
 */
#include "shaders/BlockTexture.h"

#include <gtest/gtest.h>

#include "platform/Bitmap.h"
#include "platform/Codec.h"
#include "platform/TestPlatform.h"
#include "shaders/BlockPalette.h"

// A block with the two ends and what lies a third and two thirds between them.
static Bitmap FourShades(const int (&codes)[16]) {
    const uint32_t shades[] = {0xFF0A141E, 0xFF5A5035, 0xFFAA8C4D, 0xFFFAC864};
    Bitmap picture(4, 4);
    for (int i = 0; i < 16; i++) picture.SetPixel(i % 4, i / 4, shades[codes[i]]);
    return picture;
}

TEST(BlockTexture, EncodesCodesAndEndColours) {
    // Two bits per pixel, the first one highest: the row 0 1 2 3 is 00 01 10 11, or 0x1B, and the
    // last row 1 0 0 2 is 0x42. The first and third rows change places in the file.
    const Bytes file = EncodeBlockTexture(FourShades({0, 1, 2, 3, 3, 3, 3, 3, 0, 0, 0, 0, 1, 0, 0, 2}));
    const Bytes expected = {1, 0, 0, 0, 1, 0, 0, 0, 0x00, 0xFF, 0x1B, 0x42, 0xFE, 0x1C, 0x08, 0x61};
    EXPECT_EQ(file, expected);
}

// Eight greys in a row and a green pixel that is the darkest: it spoils the quick
// choice, not the thorough one.
TEST(BlockTexture, PalettesFitTheirBlock) {
    Bitmap picture(4, 4, 0xFF646464);
    for (int x = 0; x < 4; x++) picture.SetPixel(x, 1, 0xFFC8C8C8);
    picture.SetPixel(2, 2, 0xFF00FF00);
    const BlockPixels pixels = GetBlockPixels(picture, 0, 0);
    EXPECT_EQ(ExtremePalette(pixels)[0], (BlockColour{0, 255, 0}));
    const BlockPalette best = DetDXTBlockBaseColors(pixels);
    EXPECT_EQ(best[0], (BlockColour{100, 100, 100}));
    EXPECT_EQ(best[3], (BlockColour{200, 200, 200}));
    // This palette pulls the bounds in by 0.15 of their span. Red runs from 0 to 200 and gives 30
    // and 170; green runs from 100 to 255 and gives 123.25 and 231.75.
    const BlockPalette box = DetDXTBlockBaseColors_OBB(pixels);
    EXPECT_EQ(box[0], (BlockColour{30, 100 + 0.15 * 155, 30}));
    EXPECT_EQ(box[3], (BlockColour{170, 255 - 0.15 * 155, 170}));
}

TEST(BlockTexture, RefusesFilesThatCannotBeWhole) {
    // Makes a file of zeros with only the sides filled in. The casts to unsigned let negative
    // sides be shifted byte by byte.
    const auto head = [](int across, int down, size_t size) {
        Bytes file(size);
        for (int i = 0; i < 4; i++) {
            file[i] = uint8_t(uint32_t(across) >> 8 * i);
            file[4 + i] = uint8_t(uint32_t(down) >> 8 * i);
        }
        return file;
    };
    const struct {
        const char* what;
        int across, down;
        size_t size;
        bool powersOf2, whole;
    } cases[] = {
        {"whole", 2, 2, 40, true, true},
        {"one byte short", 2, 2, 39, true, false},
        {"after the codes", 2, 2, 24, true, false},
        {"3 x 4", 3, 4, 104, false, false},
        {"none", 0, 0, 8, false, false},
        {"the lowest integer has a single bit too", INT32_MIN, 1, 64, false, false},
        {"more bytes than 32 bits count", 1 << 30, 1 << 30, 64, true, false},
    };
    // A block takes 8 bytes after the 8 of the header, so 2 x 2 blocks need 40. The 3 x 4 file has
    // its full 104 bytes and is refused for its sides alone. In the last case 2 to the power of 60
    // blocks would wrap to 0 in 32 bits, and 64 bytes would seem enough.
    for (const auto& c : cases) {
        const Bytes file = head(c.across, c.down, c.size);
        const BlockTexture texture = ReadBlockTexture(file);
        EXPECT_EQ(texture.HasPowerOf2Sides(), c.powersOf2) << c.what;
        EXPECT_EQ(!texture.codes.empty() && !texture.endColours.empty(), c.whole) << c.what;
    }
    EXPECT_TRUE(ReadBlockTexture(Bytes(7)).codes.empty());
}

TEST(BlockTexture, ExportsIntoThePlayersFolderOnly) {
    TestPlatform machine;
    // The name mixes both kinds of slash; only what follows the last one may reach the storage.
    // Eight pixels across make two blocks.
    ExportSDXTFile(machine.storage, "../fishes\\icon", Bitmap(8, 4, 0xFFFFFFFF));
    const auto written = machine.storage.Read("icon.sdxt");
    ASSERT_TRUE(written);
    const auto file = LzmaDecompress(*written, 1 << 20);
    ASSERT_TRUE(file);
    EXPECT_EQ(ReadBlockTexture(*file).across, 2);
}
