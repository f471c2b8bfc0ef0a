// Reads the numbers and texts of model and animation files, little-endian. What lies past the end reads as 0,
// and from then on IsCut() is true: the file was cut short.
#pragma once

#include <bit>
#include <cstdint>
#include <span>
#include <string>

#include "engine/CVector.h"

class ByteReader {
public:
    explicit ByteReader(std::span<const uint8_t> bytes) : bytes(bytes) {}

    uint8_t U8() { return Take(1) ? bytes[position - 1] : 0; }
    uint32_t U32() {
        if (!Take(4)) return 0;
        const uint8_t* p = &bytes[position - 4];
        return p[0] | p[1] << 8 | p[2] << 16 | uint32_t(p[3]) << 24;
    }
    float F32() { return std::bit_cast<float>(U32()); }
    CVector Vector() {
        const double x = F32(), y = F32();
        return {x, y, F32()};
    }
    // `size` counts the terminating byte, which is there for every size but 0.
    std::string Text(uint32_t size) {
        if (size == 0 || !Take(size)) return "";
        return {reinterpret_cast<const char*>(&bytes[position - size]), size - 1};
    }
    void Skip(uint64_t size) { Take(size); }

    // To be asked before memory is taken for `count` things of so many bytes. False: the file is cut short.
    bool Holds(uint64_t count, uint64_t size) {
        if (size > 0 && count > (bytes.size() - position) / size) cut = true;
        return !cut;
    }
    bool IsCut() const { return cut; }

private:
    bool Take(uint64_t size) {
        if (!Holds(size, 1)) return false;
        position += size;
        return true;
    }

    std::span<const uint8_t> bytes;
    size_t position = 0;
    bool cut = false;
};
