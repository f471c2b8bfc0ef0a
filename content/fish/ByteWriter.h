// Writes model and animation files: little-endian numbers, texts with their size, and chunks whose size is
// filled in when they end.
#pragma once

#include <bit>
#include <cstdint>
#include <string>
#include <string_view>

class ByteWriter {
public:
    ByteWriter& U8(uint32_t value) {
        bytes += char(value);
        return *this;
    }
    ByteWriter& U32(uint32_t value) { return U8(value).U8(value >> 8).U8(value >> 16).U8(value >> 24); }
    ByteWriter& F32(double value) { return U32(std::bit_cast<uint32_t>(float(value))); }
    template <class Reals>
    ByteWriter& Reals32(const Reals& reals) {
        for (const double real : reals) F32(real);
        return *this;
    }
    ByteWriter& TextAndZero(std::string_view text) {
        bytes += text;
        return U8(0);
    }
    ByteWriter& Text(std::string_view text) { return U32(uint32_t(text.size() + 1)).TextAndZero(text); }

    // Begin returns the place that End needs.
    size_t BeginChunk(uint32_t type) {
        U32(type).U32(0);
        return bytes.size();
    }
    void EndChunk(size_t begin) {
        const uint32_t size = uint32_t(bytes.size() - begin);
        for (int i = 0; i < 4; ++i) bytes[begin - 4 + i] = char(size >> 8 * i);
    }

    std::string bytes;
};
