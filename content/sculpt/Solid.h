// Shapes that fill space, for things that are modelled and then painted (Sculpture.h).
//
//     Solid mug = Lathe({{20, 0}, {22, 50}}, 3) + Hoop({24, 25, 0}, 14, 4).Turned(90, 0, 0);
//
// Turns are about the origin, as in Space.h.
#pragma once

#include <functional>
#include <vector>

#include "sculpt/Space.h"

struct Solid {
    // Small pieces that are easy to find: a coral is hundreds of twigs.
    struct Piece {
        std::function<float(const Vec&)> distance;  // to its skin, negative inside, never more than it is
        Vec low, high;                              // a box around it
    };
    std::vector<Piece> pieces;

    static Solid Of(std::function<float(const Vec&)> distance, const Vec& low, const Vec& high);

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
// A leaf or band: wide across `side`, thin as paper; the width follows the sine of
// its length from `from` to `to`
struct Leaf {
    std::vector<Vec> spine;
    Vec side;
    float width, thickness;
    float from = 0, to = 1;  // parts of half a wave: 0 to 1 is pointed at both ends, 0.5 to 1 begins broad
};
Solid Blade(const Leaf& leaf);
std::vector<Vec> Bent(const std::vector<Vec>& points, int steps);  // a smooth line through them
