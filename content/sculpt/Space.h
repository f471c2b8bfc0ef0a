// Places and directions in space, and chance that fills it. x runs to the right, y up from the sand, z
// towards the player.
#pragma once

#include <cmath>
#include <numbers>

constexpr float kTurn = 2 * std::numbers::pi_v<float>;  // a whole one

struct Vec {
    float x = 0, y = 0, z = 0;

    Vec operator+(const Vec& v) const { return {x + v.x, y + v.y, z + v.z}; }
    Vec operator-(const Vec& v) const { return {x - v.x, y - v.y, z - v.z}; }
    Vec operator*(float f) const { return {x * f, y * f, z * f}; }
};
inline float Dot(const Vec& a, const Vec& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline float Length(const Vec& v) {
    return std::sqrt(Dot(v, v));
}
// std::hypot guards against numbers that never come here, which takes it ten times as long.
inline float Length(float x, float y) {
    return std::sqrt(x * x + y * y);
}
Vec Unit(const Vec& v);
Vec Cross(const Vec& a, const Vec& b);
Vec Least(const Vec& a, const Vec& b);  // of each coordinate
Vec Most(const Vec& a, const Vec& b);
Vec Turned(const Vec& v, float aboutX, float aboutY, float aboutZ);  // degrees, in this order

// Clouds of chance, 0 to 1; `size` is the length of the largest waves.
float Noise(const Vec& at, float size, int octaves = 3, int seed = 0);
// Dots of chance, about `size` apart: 0 in the middle of the nearest one, 0.75 far from all
float Dots(const Vec& at, float size, int seed = 0);
