#include "platform/Bitmap.h"

#include <png.h>
#include <turbojpeg.h>
#include <webp/decode.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <memory>

namespace {

// The source pixels that make one pixel of a scaled line, with their shares (sum 1).
struct Share {
    int first = 0;
    std::vector<float> weights;
};

// Shrinking takes the average of the covered pixels, enlarging goes evenly from one pixel to the next.
std::vector<Share> Shares(int from, int to) {
    std::vector<Share> shares(to);
    const double step = double(from) / to;
    for (int i = 0; i < to; ++i) {
        Share& share = shares[i];
        if (step > 1) {
            const double begin = i * step;
            const double end = std::min<double>(from, begin + step);
            share.first = int(begin);
            for (int x = share.first; x < end; ++x)
                share.weights.push_back(float((std::min(end, x + 1.0) - std::max<double>(begin, x)) / step));
        } else {
            const double middle = std::clamp((i + 0.5) * step - 0.5, 0.0, from - 1.0);
            share.first = int(middle);
            const float next = float(middle - share.first);
            share.weights.push_back(1 - next);
            if (next > 0) share.weights.push_back(next);
        }
    }
    return shares;
}

std::optional<Bitmap> DecodePng(std::span<const uint8_t> bytes, int maxSide) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    std::unique_ptr<png_image, void (*)(png_image*)> release(&png, png_image_free);
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return std::nullopt;
    if (png.width > unsigned(maxSide) || png.height > unsigned(maxSide)) return std::nullopt;
    png.format = PNG_FORMAT_RGBA;
    Bitmap picture(int(png.width), int(png.height));
    if (!png_image_finish_read(&png, nullptr, picture.Row(0), int(png.width * 4), nullptr))
        return std::nullopt;
    return picture;
}

std::optional<Bitmap> DecodeJpeg(std::span<const uint8_t> bytes, int maxSide) {
    std::unique_ptr<void, int (*)(tjhandle)> jpeg(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, colors = 0;
    if (tjDecompressHeader3(jpeg.get(), bytes.data(), bytes.size(), &width, &height, &sampling, &colors) !=
            0 ||
        width <= 0 || height <= 0 || width > maxSide || height > maxSide)
        return std::nullopt;
    Bitmap picture(width, height);
    if (tjDecompress2(jpeg.get(), bytes.data(), bytes.size(), picture.Row(0), width, 0, height, TJPF_RGBA,
                      0) == 0)
        return picture;
    // Many pictures from the web have small faults that nobody sees. A missing end is seen.
    const std::string_view fault = tjGetErrorStr2(jpeg.get());
    if (tjGetErrorCode(jpeg.get()) != TJERR_WARNING || fault.find("Premature end") != fault.npos)
        return std::nullopt;
    return picture;
}

std::optional<Bitmap> DecodeWebp(std::span<const uint8_t> bytes, int maxSide) {
    int width = 0, height = 0;
    if (!WebPGetInfo(bytes.data(), bytes.size(), &width, &height) || width > maxSide || height > maxSide)
        return std::nullopt;
    Bitmap picture(width, height);
    if (!WebPDecodeRGBAInto(bytes.data(), bytes.size(), picture.Row(0), picture.Bytes().size(), width * 4))
        return std::nullopt;
    return picture;
}

bool StartsWith(std::span<const uint8_t> bytes, std::string_view mark, size_t at = 0) {
    return bytes.size() >= at + mark.size() && std::memcmp(bytes.data() + at, mark.data(), mark.size()) == 0;
}

}  // namespace

Bitmap::Bitmap(int width, int height, uint32_t fill)
    : width(std::max(width, 0)), height(std::max(height, 0)), pixels(size_t(this->width) * this->height * 4) {
    if (fill == 0) return;
    for (size_t i = 0; i < pixels.size(); i += 4) {
        pixels[i] = uint8_t(fill >> 16);
        pixels[i + 1] = uint8_t(fill >> 8);
        pixels[i + 2] = uint8_t(fill);
        pixels[i + 3] = uint8_t(fill >> 24);
    }
}

uint32_t Bitmap::GetPixel(int x, int y) const {
    if (x < 0 || y < 0 || x >= width || y >= height) return 0;
    const uint8_t* p = Row(y) + size_t(x) * 4;
    return uint32_t(p[3]) << 24 | uint32_t(p[0]) << 16 | uint32_t(p[1]) << 8 | p[2];
}

void Bitmap::SetPixel(int x, int y, uint32_t color) {
    if (x < 0 || y < 0 || x >= width || y >= height) return;
    uint8_t* p = Row(y) + size_t(x) * 4;
    p[0] = uint8_t(color >> 16);
    p[1] = uint8_t(color >> 8);
    p[2] = uint8_t(color);
    p[3] = uint8_t(color >> 24);
}

void Bitmap::Copy(const Bitmap& from, int x, int y) {
    const int left = std::max(x, 0);
    const int right = std::min(width, x + from.width);
    if (left >= right) return;
    for (int row = std::max(y, 0); row < std::min(height, y + from.height); ++row)
        std::memcpy(Row(row) + size_t(left) * 4, from.Row(row - y) + size_t(left - x) * 4,
                    size_t(right - left) * 4);
}

void Bitmap::CopyRedToAlpha(const Bitmap& from) {
    for (int y = 0; y < std::min(height, from.height); ++y)
        for (int x = 0; x < std::min(width, from.width); ++x) Row(y)[x * 4 + 3] = from.Row(y)[x * 4];
}

Bitmap Bitmap::Scaled(int newWidth, int newHeight, bool smooth) const {
    Bitmap scaled(newWidth, newHeight);
    if (IsEmpty() || scaled.IsEmpty()) return scaled;
    if (!smooth) {
        for (int y = 0; y < newHeight; ++y) {
            const uint8_t* from = Row(int(int64_t(y) * height / newHeight));
            for (int x = 0; x < newWidth; ++x)
                std::memcpy(scaled.Row(y) + x * 4, from + int64_t(x) * width / newWidth * 4, 4);
        }
        return scaled;
    }

    // Colours count as much as they are seen, or transparent pixels would darken the edges. Each source row
    // is scaled across once, when the rows that need it come up.
    const std::vector<Share> across = Shares(width, newWidth);
    const std::vector<Share> down = Shares(height, newHeight);
    std::vector<float> line(size_t(newWidth) * 4), sum(line.size());
    int lineRow = -1;
    for (int y = 0; y < newHeight; ++y) {
        std::fill(sum.begin(), sum.end(), 0.f);
        for (size_t i = 0; i < down[y].weights.size(); ++i) {
            const int row = down[y].first + int(i);
            if (row != lineRow) {
                for (int x = 0; x < newWidth; ++x) {
                    const uint8_t* p = Row(row) + size_t(across[x].first) * 4;
                    float red = 0, green = 0, blue = 0, alpha = 0;
                    for (const float weight : across[x].weights) {
                        const float seen = weight * p[3];
                        red += seen * p[0];
                        green += seen * p[1];
                        blue += seen * p[2];
                        alpha += seen;
                        p += 4;
                    }
                    float* to = &line[size_t(x) * 4];
                    to[0] = red, to[1] = green, to[2] = blue, to[3] = alpha;
                }
                lineRow = row;
            }
            const float weight = down[y].weights[i];
            for (size_t k = 0; k < line.size(); ++k) sum[k] += weight * line[k];
        }
        uint8_t* to = scaled.Row(y);
        for (size_t k = 0; k < sum.size(); k += 4) {
            const float alpha = sum[k + 3];
            const float scale = alpha > 0 ? 1 / alpha : 0;
            for (int c = 0; c < 3; ++c) to[k + c] = uint8_t(std::min(255.f, sum[k + c] * scale + 0.5f));
            to[k + 3] = uint8_t(std::min(255.f, alpha + 0.5f));
        }
    }
    return scaled;
}

std::optional<Bitmap> Bitmap::Decode(std::span<const uint8_t> bytes, int maxSide) {
    if (StartsWith(bytes, "\x89PNG")) return DecodePng(bytes, maxSide);
    if (StartsWith(bytes, "\xFF\xD8")) return DecodeJpeg(bytes, maxSide);
    if (StartsWith(bytes, "RIFF") && StartsWith(bytes, "WEBP", 8)) return DecodeWebp(bytes, maxSide);
    return std::nullopt;
}

std::vector<uint8_t> Bitmap::EncodePng() const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = unsigned(width);
    png.height = unsigned(height);
    png.format = PNG_FORMAT_RGBA;
    png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::vector<uint8_t> file(length);
    if (!png_image_write_to_memory(&png, file.data(), &length, 0, Row(0), width * 4, nullptr)) return {};
    file.resize(length);
    return file;
}

bool Bitmap::SavePng(const std::string& path) const {
    const std::vector<uint8_t> png = EncodePng();
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
    return !png.empty() && file.flush().good();
}
