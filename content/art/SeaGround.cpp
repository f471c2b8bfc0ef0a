// Rocks and sand of the sea.
#include <algorithm>
#include <cmath>

#include "art/Growing.h"
#include "art/Sea.h"

namespace {

// ---- Blocks of stone

struct Block {
    float light;  // -1 to 1: how its face is turned to the light
    float crack;  // 0 in the gap between two blocks, 1 on their faces
};

// Stone breaks into blocks around scattered middles. Each is nearly flat; its tilt
// tells how much light it gets.
Block FindBlock(float x, float y, float size, int seed) {
    const float warpedX = x / size + 1.1f * Noise(x, y, size * 1.6f, 3, seed),
                warpedY = y / size * 1.25f + 1.1f * Noise(x + 700, y, size * 1.6f, 3, seed + 1);
    const int column = int(std::floor(warpedX)), row = int(std::floor(warpedY));
    float nearest = 9, second = 9, dx = 0, dy = 0, tilt = 0;
    for (int k = 0; k < 9; ++k) {
        const int cx = column + k % 3 - 1, cy = row + k / 3 - 1;
        // A value that hangs on the cell, n and seed alone, so every point that looks at a cell
        // finds the same middle and tilt there.
        const auto chance = [=](int n) { return Noise(float(cx), float(cy), 1, 1, seed + n); };
        const float toX = cx + 0.15f + 0.7f * chance(2) - warpedX,
                    toY = cy + 0.15f + 0.7f * chance(3) - warpedY;
        const float distance = toX * toX + toY * toY;
        if (distance < nearest)
            second = nearest, nearest = distance, dx = toX, dy = toY, tilt = chance(4) - 0.5f;
        else
            second = std::min(second, distance);
    }
    // dy is positive above the middle of a block and dx to its left, so the upper left is lighter;
    // tilt is the same over the whole block. On a joint the two distances are equal, which gives
    // crack 0, and the face begins where they differ by 0.09 of a cell.
    return {std::clamp(dy * 0.5f + dx * 0.15f + tilt * 1.5f, -1.f, 1.f),
            Smooth(0, 0.09f, std::sqrt(second) - std::sqrt(nearest))};
}

}  // namespace

Sea& Sea::Stone(const Mask& body, float distance, int seed, float size) {
    const Color dark = Mix(colors.deep, Color(0x06123A), 0.45f),
                middle = Mix(colors.deep, colors.middle, 0.45f),
                bright = Mix(colors.middle, colors.light, 0.5f);
    const float height = picture.Height();
    picture.Fill(body, Paint([=, this](float x, float y) {
                     const Block large = FindBlock(x, y, size, seed),
                                 small = FindBlock(x, y, size * 0.36f, seed + 9);
                     const float light =
                         0.44f + 0.3f * large.light + 0.13f * small.light + 0.26f * (0.5f - y / height);
                     const float crack = (0.6f + 0.4f * large.crack) * (0.86f + 0.14f * small.crack);
                     const float shine = std::clamp(light * crack, 0.f, 1.f);
                     const Color stone =
                         shine < 0.5f ? Mix(dark, middle, shine * 2) : Mix(middle, bright, shine * 2 - 1);
                     return Mix(stone, Haze(x, y), distance);
                 }));
    const float caught = 0.3f * (1 - distance);
    lit.Fill(body, Color(caught, caught, caught));
    return *this;
}

Sea& Sea::Hills(float height, float distance, int seed, float open) {
    const float width = picture.Width(), all = picture.Height(), scale = picture.Scale();
    // One height for each pixel column. The extra one covers the column that begins at int(width *
    // scale), since the ridge below looks up tops[int(x * scale)].
    std::vector<float> tops = NoiseLine(int(width * scale) + 1, 1 / scale, width * 0.16f, 6, seed);
    for (size_t i = 0; i < tops.size(); ++i) {
        const float aside = std::abs(i / scale / width - 0.5f) * 2;
        // A smaller y is higher up. Smooth gets its limits in reverse and so is 1 around the
        // middle and 0 at the sides; with open = 1 the middle sinks to the line at 0.82 of the
        // height.
        tops[i] = all * 0.82f - height * (1 - open * Smooth(0.95f, 0.15f, aside)) * (0.1f + 1.1f * tops[i]);
    }
    const Mask ridge = picture.Of(
        Paint([&](float x, float y) { return Color(1, 1, 1, Smooth(-1, 1, y - tops[int(x * scale)])); }));
    Stone(distance > 0.5f ? ridge.Soft(distance * 3) : ridge, distance, seed, 190 - 130 * distance);
    // Mist lies at the foot of what is far away.
    picture.Fill(ridge, Paint([=, this](float x, float y) {
                     return Haze(x, y).Alpha(0.75f * distance * Smooth(all * 0.5f, all * 0.78f, y));
                 }));
    return *this;
}

Sea& Sea::Cave(float wide, float high, float distance, int seed) {
    const float middle = picture.Width() * sun, centre = picture.Height() * 0.48f;
    const Mask walls = picture.Of(Paint([=](float x, float y) {
        // The edge noise is read along a circle, by direction alone, so the rough outline closes
        // without a seam. The 1e-3 avoids a division by zero in the very middle. The mask covers
        // what lies outside the opening.
        const float dx = (x - middle) / wide, dy = (y - centre) / high, away = std::hypot(dx, dy) + 1e-3f;
        const float edge = 0.72f + 0.56f * Noise(dx / away * 300 + 900, dy / away * 300 + 900, 150, 5, seed);
        return Color(1, 1, 1, Smooth(-1.2f, 1.2f, (away - edge) * wide));
    }));
    return Stone(distance > 0.5f ? walls.Soft(distance * 3) : walls, distance, seed, 210 - 130 * distance);
}

Sea::Spot Sea::OnGround(float x, float y) const {
    const float near = std::clamp((y - floorTop) / (picture.Height() - floorTop), 0.f, 1.f);
    // Dividing by the height below the horizon gives the perspective: away is 1.12 at the top of
    // the floor and 0.53 at the lower edge, so a step on the picture spans about twice as much
    // ground far off.
    const float away =
        1 / (near + 0.89f);  // the horizon lies as far above the floor as most of the floor is high
    return {(x - picture.Width() / 2) * away, picture.Height() * 1.95f * away, near};
}

// The sand in flat light; far away it takes on the colour of the water.
Color Sea::Sand(float x, float y) const {
    const float near = std::clamp((y - floorTop) / (picture.Height() - floorTop), 0.f, 1.f);
    const float aside = x / picture.Width() - sun;
    // This local colour hides the member lit that Floor and Stone paint on.
    const Color lit = Mix(sand, Mix(sand, colors.deep, 0.5f), Smooth(0.1f, 0.75f, std::abs(aside)) * 0.7f);
    return Mix(lit, Mix(Haze(x, floorTop), colors.light, 0.2f), 0.8f * std::pow(1 - near, 2.2f));
}

Sea& Sea::Floor(float top, const Color& sandColor, int seed, float ripples) {
    const float height = picture.Height();
    // Set before any painting, because OnGround and Sand read both.
    sand = sandColor, floorTop = top;
    const Mask ground = picture.Of(Paint([=](float x, float y) {
        const float edge = top + 16 * (Noise(x + seed * 500, 0, 330, 3, seed) - 0.5f);
        return Color(1, 1, 1, Smooth(-2, 2, y - edge));
    }));
    picture.Fill(ground, Paint([=, this](float x, float y) {
                     const Spot spot = OnGround(x, y);
                     const float across = spot.across + 9000, along = spot.along;
                     const float dune = Noise(across, along, 520, 3, seed + 3) - 0.5f;
                     const float bend = Noise(across, along * 0.7f, 260, 3, seed + 4);
                     const float patch = Smooth(0.35f, 0.7f, Noise(across, along * 0.7f, 400, 2, seed + 5));
                     // A wave about every 88 units along the ground, since 2 pi / 0.071 is 88.5;
                     // bend makes the crests wander and patch wipes them out in places.
                     const float ripple =
                         std::sin(along * 0.071f + bend * 16 + across * 0.004f) * patch * ripples;
                     const float grain = Noise(across * 2, along * 1.3f, 9, 2, seed + 6) - 0.5f;
                     const Color color = Sand(x, y);
                     const float light =
                         1 + dune * 0.34f + ripple * 0.055f * (0.3f + spot.near) + grain * 0.1f * spot.near;
                     const Color shade(color.r * 0.62f, color.g * 0.58f, color.b * 0.66f);
                     // Shade comes in quickly: a light of 0.9 mixes in 24 percent of it, and 0.58
                     // or less gives it alone. Above 1 white is added more gently, 15 percent at
                     // 1.1 and never over 60.
                     return light < 1 ? Mix(shade, color, std::max(0.f, 1 - (1 - light) * 2.4f))
                                      : Mix(color, Color(0xFFFFFF), std::min(0.6f, (light - 1) * 1.5f));
                 }));
    lit.Fill(ground, Paint([=, this](float x, float y) {
                 const float aside = x / picture.Width() - sun;
                 const float light =
                     (0.12f + 0.42f * Smooth(top, height, y)) * std::exp(-2.2f * aside * aside);
                 return Color(light, light, light);
             }));
    return *this;
}

// Needs a call of Floor first, which sets the floorTop and sand that OnGround and Sand work from.
Sea& Sea::Pave(float size, const Color& stone, int seed) {
    picture.Fill(Paint([=, this](float x, float y) {
        if (y < floorTop + 6) return Color(0x000000, 0);
        const Spot spot = OnGround(x, y);
        // Odd rows are shifted by half a slab, so the joints do not line up from row to row.
        const float row = spot.along / size, column = spot.across / size + 900 + 0.5f * (int(row) % 2);
        // Distance to the nearest joint, as a share of a slab: at row 3.2 and column 7.4 it is
        // 0.2.
        const float fromJoint = std::min(std::min(row - std::floor(row), std::ceil(row) - row),
                                         std::min(column - std::floor(column), std::ceil(column) - column));
        const float tone = Noise(std::floor(column), std::floor(row), 1, 1, seed);
        const Color slab = Mix(Mix(Sand(x, y), stone, 0.5f), tone < 0.5f ? colors.deep : Color(0xFFFFFF),
                               std::abs(tone - 0.5f) * 0.35f);
        // Sand has drifted over most of it.
        const float bare =
            Smooth(0.44f, 0.56f, Noise(spot.across + 700, spot.along, size * 2.6f, 4, seed + 1));
        return Mix(Mix(slab, colors.deep, 0.45f), slab, Smooth(0.015f, 0.05f, fromJoint)).Alpha(bare * 0.75f);
    }));
    return *this;
}
