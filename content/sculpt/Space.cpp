#include "sculpt/Space.h"

#include <algorithm>
#include <cstdint>

Vec Unit(const Vec& v) {
    return v * (1 / std::max(Length(v), 1e-6f));
}

Vec Cross(const Vec& a, const Vec& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

Vec Least(const Vec& a, const Vec& b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
}

Vec Most(const Vec& a, const Vec& b) {
    return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
}

Vec Turned(const Vec& v, float aboutX, float aboutY, float aboutZ) {
    const auto turn = [](float& a, float& b, float degrees) {
        const float c = std::cos(degrees * kTurn / 360), s = std::sin(degrees * kTurn / 360), old = a;
        a = old * c - b * s, b = old * s + b * c;
    };
    Vec r = v;
    turn(r.y, r.z, aboutX);
    turn(r.z, r.x, aboutY);
    turn(r.x, r.y, aboutZ);
    return r;
}

// ---- Chance

static uint32_t Hash(int x, int y, int z, int seed) {
    uint32_t h = uint32_t(x) * 0x8DA6B343u ^ uint32_t(y) * 0xD8163841u ^ uint32_t(z) * 0xCB1AB31Fu ^
                 uint32_t(seed) * 0x9E3779B1u;
    h = (h ^ h >> 15) * 0x2C1B3C6Du;
    h = (h ^ h >> 12) * 0x297A2D39u;
    return h ^ h >> 15;
}
static float Chance(int x, int y, int z, int seed) {
    return float(Hash(x, y, z, seed) & 0xFFFFFF) / 0xFFFFFF;
}

float Noise(const Vec& at, float size, int octaves, int seed) {
    float sum = 0, total = 0, share = 1;
    for (int octave = 0; octave < octaves; ++octave, share /= 2, size /= 2) {
        const Vec p = at * (1 / size);
        const float fx = std::floor(p.x), fy = std::floor(p.y), fz = std::floor(p.z);
        const auto soft = [](float t) { return t * t * (3 - 2 * t); };
        const float tx = soft(p.x - fx), ty = soft(p.y - fy), tz = soft(p.z - fz);
        const auto row = [&](int dy, int dz) {
            const int x = int(fx), y = int(fy) + dy, z = int(fz) + dz, s = seed * 31 + octave;
            return std::lerp(Chance(x, y, z, s), Chance(x + 1, y, z, s), tx);
        };
        sum +=
            share * std::lerp(std::lerp(row(0, 0), row(1, 0), ty), std::lerp(row(0, 1), row(1, 1), ty), tz);
        total += share;
    }
    return sum / total;
}

float Dots(const Vec& at, float size, int seed) {
    // One dot in each cell, in its middle half: the eight cells around a place have all that are within 0.75.
    const Vec p = at * (1 / size);
    const int x = int(std::floor(p.x - 0.5f)), y = int(std::floor(p.y - 0.5f)),
              z = int(std::floor(p.z - 0.5f));
    float nearest = 0.75f * 0.75f;
    for (int i = 0; i < 8; ++i) {
        const int cx = x + (i & 1), cy = y + (i >> 1 & 1), cz = z + (i >> 2);
        const uint32_t chance = Hash(cx, cy, cz, seed);
        const auto off = [](uint32_t bits) { return 0.25f + 0.5f * float(bits & 1023) / 1023; };
        const Vec way = p - Vec{cx + off(chance), cy + off(chance >> 10), cz + off(chance >> 20)};
        nearest = std::min(nearest, Dot(way, way));
    }
    return std::sqrt(nearest);
}
