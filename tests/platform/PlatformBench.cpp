#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "platform/GlStage.h"
#include "platform/Transport.h"
#include "platform/Xml.h"

namespace {

class Stopwatch {
public:
    double Seconds() const {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

private:
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

Bytes ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
}

}  // namespace

TEST(Bench, Textures) {
    Bitmap picture(512, 512);
    for (int y = 0; y < 512; ++y)
        for (int x = 0; x < 512; ++x)
            picture.SetPixel(x, y, uint32_t(x * y) << 24 | uint32_t(x * 77 ^ y * 3));
    const std::filesystem::path path = std::filesystem::temp_directory_path() / "coralvina_bench.png";
    ASSERT_TRUE(picture.SavePng(path));
    const Bytes file = ReadFile(path);
    std::filesystem::remove(path);

    GlStage gl(64, 64);
    constexpr int kCount = 50;
    const Stopwatch watch;
    for (int i = 0; i < kCount; ++i) {
        const GpuTexture texture = gl.gpu->CreateTexture(512, 512, false, false);
        ASSERT_TRUE(gl.gpu->UploadPicture(texture, 0, *Bitmap::Decode(file)));
        gl.gpu->Release(texture);
    }
    std::printf("textures of 512 x 512 decoded and uploaded a second: %.0f\n", kCount / watch.Seconds());
}

TEST(Bench, ItemDatabase) {
    std::string text = "<xml><objects>";
    for (int level = 0; level < 5200; ++level) {
        text += "<obj cclass=\"level\" id=\"" + std::to_string(level) + "\"";
        for (int field = 0; field < 30; ++field)
            text += " field_" + std::to_string(field) + "=\"" + std::string(20, 'x') + "\"";
        text += "/>\n";
    }
    text += "</objects></xml>";
    const Stopwatch watch;
    XmlRecords xml;
    ASSERT_TRUE(xml.Parse({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, "objects"));
    std::printf("milliseconds for %zu records in %.1f MB: %.0f\n", xml.records.size(),
                double(text.size()) / 1e6, watch.Seconds() * 1000);
}
