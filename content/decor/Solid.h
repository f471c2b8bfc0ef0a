// Shapes that fill space, for things that are modelled and then painted (Sculpture.h).
//
//     Solid mug = Lathe({{20, 0}, {22, 50}}, 3) + Hoop({24, 25, 0}, 14, 4).Turned(90, 0, 0);
//
// x runs to the right, y up from the sand, z towards the player. Turns are degrees about the x, y and z axis
// through the origin, in this order.
#pragma once

#include <functional>
#include <vector>

struct Vec {
    float x = 0, y = 0, z = 0;

    Vec operator+(const Vec& v) const { return {x + v.x, y + v.y, z + v.z}; }
    Vec operator-(const Vec& v) const { return {x - v.x, y - v.y, z - v.z}; }
    Vec operator*(float f) const { return {x * f, y * f, z * f}; }
};
inline float Dot(const Vec& a, const Vec& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
float Length(const Vec& v);
Vec Unit(const Vec& v);
Vec Cross(const Vec& a, const Vec& b);
Vec Turned(const Vec& v, float aboutX, float aboutY, float aboutZ);

// Clouds of chance in space, 0 to 1; `size` is the length of the largest waves.
float Noise(const Vec& at, float size, int octaves = 3, int seed = 0);
// Dots of chance, about `size` apart: 0 in the middle of the nearest one, 0.75 far from all
float Dots(const Vec& at, float size, int seed = 0);

struct Solid {
    // Small pieces that are easy to find: a coral is hundreds of twigs.
    struct Piece {
        std::function<float(const Vec&)> distance;  // to its skin, negative inside, never more than it is
        Vec low, high;                              // a box around it
    };
    std::vector<Piece> pieces;

    Solid Moved(const Vec& by) const;
    Solid Turned(float aboutX, float aboutY, float aboutZ) const;
    Solid Scaled(float factor) const;
    Solid Stretched(const Vec& factors) const;
};
Solid operator+(Solid a, const Solid& b);

// Bodies
Solid Ball(const Vec& center, float radius);
Solid Egg(const Vec& center, const Vec& radii);
Solid Block(const Vec& center, const Vec& size, float rounding = 0);
Solid Cone(const Vec& from, const Vec& to, float fromRadius, float toRadius);  // with round ends
Solid Boulder(const Vec& center, const Vec& radii, int seed);                  // a rough stone
Solid Crystal(const Vec& foot, const Vec& tip, float radius, int sides = 6);
Solid Hoop(const Vec& center, float radius, float thickness);  // lies flat
struct Spot {
    float radius, height;
};
std::vector<Spot> Curved(const std::vector<Spot>& outline);     // smoothly through them
Solid Lathe(const std::vector<Spot>& outline, float wall = 0);  // turned about the y axis; a wall: hollow
struct Corner {
    float x, y;
};
Solid Slab(const std::vector<Corner>& outline, float thickness, float rounding = 0);  // upright, any outline

// Lines through many points, smoothly bent
Solid Tube(const std::vector<Vec>& points, float fromRadius, float toRadius);
// A leaf or band: wide across `side`, thin as paper; the width follows the sine of its length from `from` to
// `to`
struct Leaf {
    std::vector<Vec> spine;
    Vec side;
    float width, thickness;
    float from = 0, to = 1;  // parts of half a wave: 0 to 1 is pointed at both ends, 0.5 to 1 begins broad
};
Solid Blade(const Leaf& leaf);
std::vector<Vec> Bent(const std::vector<Vec>& points, int steps);  // a smooth line through them
