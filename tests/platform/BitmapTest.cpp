/*
 * Checks that pictures survive encoding, decoding, scaling and copying. PNG files come from Bitmap
 * itself, JPEG and WebP files from the encoders of their own libraries. Each is decoded whole,
 * then cut at several lengths, where Decode must give nothing rather than part of a picture.
 */
#include "platform/Bitmap.h"

#include <gtest/gtest.h>
#include <turbojpeg.h>
#include <webp/encode.h>

#include <memory>

TEST(Bitmap, APictureComesBackFromItsFileAndNotFromHalfOfIt) {
    Bitmap picture(3, 2, 0x80FF0000);
    // Alpha 1 with three different colours: if the colours were multiplied by alpha on the way,
    // they would be lost.
    picture.SetPixel(2, 1, 0x01020304);
    const std::vector<uint8_t> file = picture.EncodePng();

    const std::optional<Bitmap> decoded = Bitmap::Decode(file);
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->Width(), 3);
    EXPECT_EQ(decoded->GetPixel(0, 0), 0x80FF0000u);
    EXPECT_EQ(decoded->GetPixel(2, 1), 0x01020304u);
    // Column 3 is outside a picture three wide, and reads as 0.
    EXPECT_EQ(decoded->GetPixel(3, 0), 0u);

    EXPECT_FALSE(Bitmap::Decode(file, 2));  // longer than the limit
    // Nothing, a part of the signature, the whole signature of 8 bytes, a cut in the first chunk,
    // and half the file.
    for (const size_t length : {0u, 3u, 8u, 20u, unsigned(file.size() / 2)})
        EXPECT_FALSE(Bitmap::Decode(std::span(file).first(length))) << length;
}

// Those come from the web as well, so a cut one must not get through, and a harmless fault must.
TEST(Bitmap, JpegAndWebpAreReadWholeOrNotAtAll) {
    const Bitmap picture = Bitmap(64, 48, 0xFF2060C0);
    std::unique_ptr<void, int (*)(tjhandle)> encoder(tjInitCompress(), tjDestroy);
    uint8_t* encoded = nullptr;
    unsigned long length = 0;
    // Pitch 0 means that rows follow each other without gaps, 64 * 4 bytes each, as WebP is told
    // in so many words.
    ASSERT_EQ(tjCompress2(encoder.get(), picture.Row(0), 64, 0, 48, TJPF_RGBA, &encoded, &length, TJSAMP_444,
                          95, 0),
              0);
    std::vector<uint8_t> jpeg(encoded, encoded + length);
    tjFree(encoded);
    length = WebPEncodeLosslessRGBA(picture.Row(0), 64, 48, 64 * 4, &encoded);
    const std::vector<uint8_t> webp(encoded, encoded + length);
    WebPFree(encoded);

    for (const auto& file : {jpeg, webp}) {
        const std::optional<Bitmap> decoded = Bitmap::Decode(file);
        ASSERT_TRUE(decoded);
        EXPECT_EQ(decoded->Height(), 48);
        // JPEG loses a little, hence the tolerance of 2.
        EXPECT_NEAR(decoded->GetPixel(30, 20) >> 16 & 255, 0x20, 2);
        EXPECT_FALSE(Bitmap::Decode(file, 63));
        for (const size_t left : {size_t(4), file.size() / 2, file.size() - 3})
            EXPECT_FALSE(Bitmap::Decode(std::span(file).first(left))) << left;
    }
    jpeg.insert(jpeg.end() - 2, {0, 0, 0});  // before the end mark
    EXPECT_TRUE(Bitmap::Decode(jpeg));
}

TEST(Bitmap, ScalingKeepsColoursAtTransparentEdges) {
    Bitmap picture(4, 4, 0x00000000);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 3; ++x) picture.SetPixel(x, y, 0xFFFFFFFF);
    const Bitmap half = picture.Scaled(2, 2, true);
    EXPECT_EQ(half.GetPixel(0, 0), 0xFFFFFFFFu);
    // Covers columns 2 and 3, of which only column 2 is white: alpha is 255 / 2, rounded to 0x80.
    // Averaging the colours without regard to alpha would turn them grey too.
    EXPECT_EQ(half.GetPixel(1, 1), 0x80FFFFFFu);  // half covered, still white
    EXPECT_EQ(picture.Scaled(7, 5, true).GetPixel(0, 4), 0xFFFFFFFFu);
    EXPECT_EQ(picture.Scaled(2, 2, false).GetPixel(1, 0), 0xFFFFFFFFu);
}

TEST(Bitmap, CopyingStaysInside) {
    Bitmap picture(4, 4, 0xFF000000);
    // Only its last column lands inside, in column 0, and only its first two rows, in rows 2 and
    // 3.
    picture.Copy(Bitmap(3, 3, 0x11223344), -2, 2);
    EXPECT_EQ(picture.GetPixel(0, 2), 0x11223344u);
    EXPECT_EQ(picture.GetPixel(1, 2), 0xFF000000u);
    EXPECT_EQ(picture.GetPixel(0, 1), 0xFF000000u);
    // Wider than the picture and one row high: row 0 takes red 0x55 as its alpha and keeps its
    // black, the other rows stay.
    picture.CopyRedToAlpha(Bitmap(9, 1, 0xFF550000));
    EXPECT_EQ(picture.GetPixel(3, 0), 0x55000000u);
    EXPECT_EQ(picture.GetPixel(3, 1), 0xFF000000u);
}
