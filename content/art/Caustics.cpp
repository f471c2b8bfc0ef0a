// The moving net of light under water: rays fall through a wavy surface and gather on the floor.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "art/PictureJobs.h"

namespace {

constexpr int kFrames = 16, kSide = 256;

// A wave with whole numbers of crests across the picture and over the loop repeats seamlessly in both.
struct Wave {
    int crestsX, crestsY;
    float height, phase;
    int turns;  // in one loop of all frames
};

const Wave kWaves[] = {
    {4, 3, 1.0f, 0.3f, 1},    {-3, 5, 1.0f, 2.1f, 1},   {8, -4, 0.8f, 4.4f, -1},   {3, 9, 0.62f, 1.2f, 1},
    {9, 4, 0.62f, 5.3f, 1},   {-9, 7, 0.5f, 3.7f, 1},   {5, -12, 0.45f, 0.9f, -1}, {12, 7, 0.4f, 2.6f, 1},
    {-15, 3, 0.34f, 5.9f, 1}, {3, 15, 0.34f, 3.1f, -1}, {12, -12, 0.28f, 1.7f, 1}, {-7, -16, 0.24f, 4.9f, 1},
};

struct Push {
    float x, y;
};

// How far the surface over each place bends a ray aside until it reaches the floor, in pixels.
std::vector<Push> Refraction(int frame) {
    std::vector<Push> pushes(size_t(kSide) * kSide);
    constexpr float kTurn = 2 * std::numbers::pi_v<float>;
    constexpr float kDepth = 0.3f;
    for (const Wave& wave : kWaves)
        for (int y = 0; y < kSide; ++y)
            for (int x = 0; x < kSide; ++x) {
                const float angle = kTurn * (float(wave.crestsX * x + wave.crestsY * y) / kSide +
                                             float(wave.turns * frame) / kFrames) +
                                    wave.phase;
                const float slope = -std::sin(angle) * wave.height * kDepth;
                Push& push = pushes[size_t(y) * kSide + x];
                push.x += slope * wave.crestsX, push.y += slope * wave.crestsY;
            }
    return pushes;
}

// The light on each pixel of the floor; 1 is what it would be under still water.
std::vector<float> FallenLight(int frame) {
    const std::vector<Push> pushes = Refraction(frame);
    std::vector<float> light(pushes.size());
    const auto pixel = [](int x, int y) { return size_t(y & (kSide - 1)) * kSide + (x & (kSide - 1)); };
    constexpr int kRays = 6;  // along each side of a pixel
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x)
            for (int ray = 0; ray < kRays * kRays; ++ray) {
                const float tx = (ray % kRays + 0.5f) / kRays, ty = (ray / kRays + 0.5f) / kRays;
                const auto between = [&](float Push::*axis) {
                    const float top = std::lerp(pushes[pixel(x, y)].*axis, pushes[pixel(x + 1, y)].*axis, tx);
                    const float low =
                        std::lerp(pushes[pixel(x, y + 1)].*axis, pushes[pixel(x + 1, y + 1)].*axis, tx);
                    return std::lerp(top, low, ty);
                };
                const float fx = x + tx + between(&Push::x), fy = y + ty + between(&Push::y);
                const int x0 = int(std::floor(fx)), y0 = int(std::floor(fy));
                const float rx = fx - x0, ry = fy - y0;
                for (int k = 0; k < 4; ++k)
                    light[pixel(x0 + k % 2, y0 + k / 2)] +=
                        (k % 2 ? rx : 1 - rx) * (k / 2 ? ry : 1 - ry) / (kRays * kRays);
            }
    return light;
}

// The picture is shown five times as large: its lines have to be soft.
void Soften(std::vector<float>& light) {
    for (const int step : {1, kSide, 1, kSide}) {
        const std::vector<float> sharp = light;
        const size_t last = light.size() - 1;  // a power of two less one: neighbours wrap around
        for (size_t i = 0; i < light.size(); ++i)
            light[i] = (sharp[(i - step) & last] + 2 * sharp[i] + sharp[(i + step) & last]) / 4;
    }
}

// As a picture sees it: the dim ground is black, the brightest lines do not burn out.
float Exposed(float light, float exposure) {
    return 1 - std::exp(-exposure * std::max(light - 0.6f, 0.f));
}

// Every frame gets the same brightness, or the water would flicker.
float FindExposure(const std::vector<float>& light) {
    constexpr float kBrightness = 0.2f;
    float low = 0, high = 8;
    for (int step = 0; step < 20; ++step) {
        const float middle = (low + high) / 2;
        double sum = 0;
        for (const float value : light) sum += Exposed(value, middle);
        (sum / double(light.size()) < kBrightness ? low : high) = middle;
    }
    return low;
}

void PaintCaustic(Picture& p, int frame) {
    std::vector<float> light = FallenLight(frame);
    Soften(light);
    const float exposure = FindExposure(light);
    p.Light(Paint([&](float x, float y) {
        const float value = Exposed(light[size_t(y) * kSide + size_t(x)], exposure);
        return Color(value * (0.82f + 0.18f * value), value * (0.96f + 0.04f * value), value);
    }));
}

}  // namespace

void AddCaustics(ContentBuilder& builder) {
    for (int frame = 0; frame < kFrames; ++frame)
        AddPicture(builder, {"caustic/caustic" + std::to_string(frame) + ".jpg", kSide, kSide, kSide, kSide,
                             [frame](Picture& p) { PaintCaustic(p, frame); }, false, 1});
}
