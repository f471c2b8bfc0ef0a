/*
 * Geometry and texture for grown things: Along steps from a point in a direction, while NoiseLine
 * and Weather turn seeded Noise into offsets and stains.
 */
#include "art/Growing.h"

#include <cmath>
#include <numbers>

// Degrees count clockwise from straight up: 90 leads to the right.
Point Along(const Point& from, float degrees, float length) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {from.x + std::sin(angle) * length, from.y - std::cos(angle) * length};
}

std::vector<float> NoiseLine(int count, float step, float size, int octaves, int seed) {
    std::vector<float> line(count);
    for (int i = 0; i < count; ++i) line[i] = Noise(i * step + 500, 0, size, octaves, seed);
    return line;
}

void Weather(Picture& p, const Color& moss, const Color& light, float size, int seed) {
    // Grain at 0.5 changes nothing; 0.3 gives moss an alpha of 0.38.
    p.Over(p.Alpha(), Paint([=](float x, float y) {
               const float grain = Noise(seed * 91.f + x, y * 1.3f, size, 4, 5);
               return grain < 0.5f ? moss.Alpha((0.5f - grain) * 1.9f) : light.Alpha((grain - 0.5f) * 0.8f);
           }));
}
