#include "platform/Bitmap.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>

namespace {

std::vector<uint8_t> AsPng(const Bitmap& picture) {
    const std::string path = testing::TempDir() + "picture.png";
    EXPECT_TRUE(picture.SavePng(path));
    std::ifstream file(path, std::ios::binary);
    std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
    std::filesystem::remove(path);
    return bytes;
}

}  // namespace

TEST(Bitmap, APictureComesBackFromItsFileAndNotFromHalfOfIt) {
    Bitmap picture(3, 2, 0x80FF0000);
    picture.SetPixel(2, 1, 0x01020304);
    const std::vector<uint8_t> file = AsPng(picture);

    const std::optional<Bitmap> decoded = Bitmap::Decode(file);
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->Width(), 3);
    EXPECT_EQ(decoded->GetPixel(0, 0), 0x80FF0000u);
    EXPECT_EQ(decoded->GetPixel(2, 1), 0x01020304u);
    EXPECT_EQ(decoded->GetPixel(3, 0), 0u);

    EXPECT_FALSE(Bitmap::Decode(file, 2));  // longer than the limit
    for (const size_t length : {0u, 3u, 8u, 20u, unsigned(file.size() / 2)})
        EXPECT_FALSE(Bitmap::Decode(std::span(file).first(length))) << length;
}

TEST(Bitmap, ScalingKeepsColoursAtTransparentEdges) {
    Bitmap picture(4, 4, 0x00000000);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 3; ++x) picture.SetPixel(x, y, 0xFFFFFFFF);
    const Bitmap half = picture.Scaled(2, 2, true);
    EXPECT_EQ(half.GetPixel(0, 0), 0xFFFFFFFFu);
    EXPECT_EQ(half.GetPixel(1, 1), 0x80FFFFFFu);  // half covered, still white
    EXPECT_EQ(picture.Scaled(7, 5, true).GetPixel(0, 4), 0xFFFFFFFFu);
    EXPECT_EQ(picture.Scaled(2, 2, false).GetPixel(1, 0), 0xFFFFFFFFu);
}

TEST(Bitmap, CopyingStaysInside) {
    Bitmap picture(4, 4, 0xFF000000);
    picture.Copy(Bitmap(3, 3, 0x11223344), -2, 2);
    EXPECT_EQ(picture.GetPixel(0, 2), 0x11223344u);
    EXPECT_EQ(picture.GetPixel(1, 2), 0xFF000000u);
    EXPECT_EQ(picture.GetPixel(0, 1), 0xFF000000u);
    picture.CopyRedToAlpha(Bitmap(9, 1, 0xFF550000));
    EXPECT_EQ(picture.GetPixel(3, 0), 0x55000000u);
    EXPECT_EQ(picture.GetPixel(3, 1), 0xFF000000u);
}
