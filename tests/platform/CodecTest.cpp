#include "platform/Codec.h"

#include <gtest/gtest.h>

TEST(Codec, DigestOfATextIsTheKnownOne) {
    EXPECT_EQ(Md5(std::string("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Md5(std::string()), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(Codec, CompressedBytesComeBackUpToTheLimitAndNeverWhenCut) {
    Bytes original(700'000);
    for (size_t i = 0; i < original.size(); ++i) original[i] = uint8_t(i * i >> 7);
    struct {
        Bytes (*compress)(std::span<const uint8_t>);
        std::optional<Bytes> (*decompress)(std::span<const uint8_t>, size_t);
    } const kinds[] = {{ZlibCompress, ZlibDecompress}, {LzmaCompress, LzmaDecompress}};
    for (const auto& kind : kinds) {
        const Bytes packed = kind.compress(original);
        EXPECT_LT(packed.size(), original.size());
        EXPECT_EQ(kind.decompress(packed, original.size()), original);
        EXPECT_FALSE(kind.decompress(packed, original.size() - 1));
        EXPECT_FALSE(kind.decompress(std::span(packed).first(packed.size() / 2), original.size()));
        EXPECT_FALSE(kind.decompress({}, original.size()));
    }
}
