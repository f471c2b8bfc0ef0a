/*
 * Checks Md5 against known digests, and sends bytes through LZMA and zlib and back.
 */
#include "platform/Codec.h"

#include <gtest/gtest.h>
#include <zlib.h>

TEST(Codec, DigestOfATextIsTheKnownOne) {
    EXPECT_EQ(Md5(std::string("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Md5(std::string()), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(Codec, CompressedBytesComeBackUpToTheLimitAndNeverWhenCut) {
    Bytes original(700'000);
    // A pattern that is neither constant nor random, so it must shrink.
    for (size_t i = 0; i < original.size(); ++i) original[i] = uint8_t(i * i >> 7);
    const Bytes packed = LzmaCompress(original);
    EXPECT_LT(packed.size(), original.size());
    EXPECT_EQ(LzmaDecompress(packed, original.size()), original);
    // One byte below the true size is already too little: no result, not a shortened one.
    EXPECT_FALSE(LzmaDecompress(packed, original.size() - 1));
    EXPECT_FALSE(LzmaDecompress(std::span(packed).first(packed.size() / 2), original.size()));
    EXPECT_FALSE(LzmaDecompress({}, original.size()));

    const Bytes zipped = ZlibCompress(original);
    EXPECT_LT(zipped.size(), original.size());
    Bytes unzipped(original.size());
    uLongf length = unzipped.size();
    // Unpacked by zlib itself, which proves that the format is the standard one.
    EXPECT_EQ(uncompress(unzipped.data(), &length, zipped.data(), zipped.size()), Z_OK);
    EXPECT_EQ(unzipped, original);
}
