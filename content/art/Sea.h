// A view under water, painted from far to near: what is far away takes on the colour of the water.
//
//     Sea sea(picture, {0xA8F4F0, 0x2AA8D8, 0x0A4A9A});
//     sea.Water().Rays(3);
//     sea.Stand(FanCoral(sea.Grown(300, 7), kRedCoral), 240, 880, 0.5f);
//     sea.Floor(850, 0xFFE2A0);
//
// Lengths are units of the picture, which is 1920 x 1080 for a whole screen.
#pragma once

#include "art/Reef.h"

struct WaterColors {
    Color light, middle, deep;  // from the surface down
};

class Sea {
public:
    Sea(Picture& picture, const WaterColors& colors);

    Sea& Water(float sunX = 0.5f);  // where the light comes from, as a part of the width
    Sea& Rays(int seed, float strength = 1, float sunX = 0.5f);  // shafts of light, over all that is there
    // A ridge. `open` lowers it in the middle: 1 leaves nothing there.
    Sea& Hills(float height, float distance, int seed, float open = 0);
    Sea& Cliffs(float reach, float distance, int seed);  // walls on both sides, about `reach` wide
    Sea& Floor(float top, const Color& sand, int seed = 1, float ripples = 1);
    // The foot of the thing is at x, y. Distance 0 is close by, 1 is lost in the water.
    Sea& Stand(const Picture& thing, float x, float y, float distance, bool isMirrored = false);
    Sea& Bubbles(float x, float y, int count, int seed);

    Growth Grown(float size, int seed) const { return {size, picture.Scale(), seed}; }
    Color Haze(float y) const;  // the colour of the water at this height

    // Where moving light falls: on the floor and on things, the less the further away; not on open water.
    const Picture& Lit() const { return lit; }

private:
    Color Sand(float y) const;
    Sea& Stone(const Mask& body, float distance, int seed);

    Picture& picture;
    WaterColors colors;
    Color sand;
    float floorTop = 1e6f;
    Picture lit;  // in greys
};
