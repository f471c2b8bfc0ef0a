// A picture in memory: red, green, blue, alpha, one byte each, rows from the top,
// colours not multiplied by alpha.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

class Bitmap {
public:
    Bitmap() = default;
    Bitmap(int width, int height, uint32_t fill = 0);  // fill is 0xAARRGGBB

    int Width() const { return width; }
    int Height() const { return height; }
    bool IsEmpty() const { return width == 0 || height == 0; }

    uint32_t GetPixel(int x, int y) const;  // 0xAARRGGBB; 0 outside
    void SetPixel(int x, int y, uint32_t color);
    uint8_t* Row(int y) { return pixels.data() + size_t(y) * width * 4; }
    const uint8_t* Row(int y) const { return pixels.data() + size_t(y) * width * 4; }
    std::span<const uint8_t> Bytes() const { return pixels; }

    void Copy(const Bitmap& from, int x, int y);  // pixels as they are, alpha included
    void CopyRedToAlpha(const Bitmap& from);      // over the common rectangle
    Bitmap Scaled(int newWidth, int newHeight, bool smooth) const;

    // PNG, JPEG or WebP. Nothing when the bytes are no such picture or a side is longer than the limit.
    static std::optional<Bitmap> Decode(std::span<const uint8_t> bytes, int maxSide = 16384);
    std::vector<uint8_t> EncodePng() const;
    bool SavePng(const std::string& path) const;

private:
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;
};
