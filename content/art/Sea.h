// A view under water, painted from far to near: what is far away takes on the colour of the water.
//
//     Sea sea(picture, {0xA8F4F0, 0x2AA8D8, 0x0A4A9A});
//     sea.Water(0.4f).Hills(400, 0.8f, 5).Rays(3);
//     sea.Stand(FanCoral(sea.Grown(300, 7), kRedCoral), 240, 880, 0.5f);
//     sea.Floor(850, 0xFFE2A0);
//
// Lengths are units of the picture, which is 1920 x 1080 for a whole screen. A distance of 0 is close by, at
// 1 a thing is lost in the water. `seed` gives everything its own shape.
#pragma once

#include <vector>

#include "art/Reef.h"

struct WaterColors {
    Color light, middle, deep;  // from the surface down
};

// Something that grows in a garden: what, in which colour, and about how large.
struct Plant {
    Picture (*grow)(const Growth& growth, const Clay& clay);
    const Clay* clay;
    float size;
};

class Sea {
public:
    Sea(Picture& picture, const WaterColors& colors);

    // Water and light
    Sea& Water(float sunX = 0.5f);            // where the light comes from, as a part of the width
    Sea& Rays(int seed, float strength = 1);  // shafts of light, over all that is there
    Sea& Glow(float x, float y, float radius, const Color& color);  // a lamp in the water
    Sea& Specks(int count, int seed, const Color& color);           // what drifts in the water
    Sea& Bubbles(float x, float y, int count, int seed);
    Sea& Corners(float strength);  // darkens them, so that the eye rests in the middle

    // Ground
    Sea& Hills(float height, float distance, int seed, float open = 0);  // `open` lowers them in the middle
    Sea& Cave(float wide, float high, float distance, int seed);  // rock around an opening under the sun
    Sea& Stone(const Mask& body, float distance, int seed, float size = 120);  // of blocks about this large
    Sea& Floor(float top, const Color& sand, int seed = 1, float ripples = 1);
    Sea& Pave(float size, const Color& stone, int seed);  // slabs of an old square, half under the sand

    // Things. The foot of each is at x, y.
    Sea& Stand(const Picture& thing, float x, float y, float distance, bool isMirrored = false);
    Sea& Hang(const Picture& thing, float x, float y, float distance);  // from above, upside down
    // Many, between two points of the ground: `from` and `to` may lie at different heights.
    Sea& Garden(const std::vector<Plant>& plants, const Point& from, const Point& to, float distance,
                int count, int seed);
    Growth Grown(float size, int seed) const { return {size, picture.Scale(), seed}; }

    Color Haze(float x, float y) const;  // the colour of the water there

    // Where moving light falls: on the floor and on things, the less the further away; not on open water.
    const Picture& Lit() const { return lit; }

private:
    struct Spot {
        float across, along;  // on the ground, in units at the front edge of the picture
        float near;           // 0 at the far edge of the floor, 1 at the front
    };
    Spot OnGround(float x, float y) const;
    Color Sand(float x, float y) const;

    Picture& picture;
    WaterColors colors;
    Color sand;
    float sun = 0.5f, floorTop = 1e6f;
    Picture lit;  // in greys
};
