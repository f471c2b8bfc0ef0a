/*
 * Makes the materials of sculptures: functions that give the clay at a point of the skin, and for
 * some a relief that DistanceField carves into the shape. Most of them turn noise, height or the
 * normal into one number, the tone, and let Toned shift a single clay darker or brighter by it.
 * Others mix two clays by a share, or copy a matter and change a part of it. The functions hold
 * copies of what they use, so they can outlive the arguments they were made from.
 */
#include "sculpt/Matter.h"

#include <algorithm>
#include <cmath>

// Each has its shade, base and light colours, then its gloss.
const Clay kMoss{0x0E4A34, 0x4FA04A, 0xC8E87A, 0.1f};
const Clay kOldGold{0x8A3E00, 0xF2A81C, 0xFFF0A0, 0.95f};
const Clay kBrass{0x5A2A08, 0xE0982C, 0xFFF4B0, 0.95f};
const Clay kPatina{0x0A4A50, 0x3FA898, 0xB8F0D8, 0.25f};
const Clay kIron{0x1C2438, 0x5E6C84, 0xC0D0E0, 0.6f};
const Clay kRust{0x3E1418, 0x9A4A2A, 0xE89A5A, 0.15f};
const Clay kOldWood{0x32180F, 0x84522E, 0xD8A66A, 0.12f};
const Clay kSlate{0x1E2C50, 0x5A7096, 0xB4CCE0, 0.12f};
const Clay kEnamel{0x7A8CB8, 0xF0F4F4, 0xFFFFFF, 0.95f};
const Clay kRedPaint{0x7A0A20, 0xE83A3A, 0xFFB090, 0.8f};
const Clay kLime{0x2A7A14, 0x9ADC3A, 0xF4FFA8, 0.4f};
const Clay kDark{0x0A0818, 0x1E1A38, 0x4A4470, 0.2f};
const Clay kInk{0x06061A, 0x1A1C34, 0x7078A0, 1};
const Clay kPearl{0x9A7AB0, 0xF4E4EC, 0xFFFFFF, 0.9f};

Clay Mix(const Clay& from, const Clay& to, float share) {
    return {Mix(from.shade, to.shade, share), Mix(from.base, to.base, share),
            Mix(from.light, to.light, share), std::lerp(from.gloss, to.gloss, share)};
}

// The relief is multiplied by `deep`, so a shape between 0 and 1 sinks the skin by no more than
// that.
Matter Matter::Carved(float deep, std::function<float(const Vec&)> shape) const {
    Matter carved = *this;
    carved.depth = deep;
    carved.relief = std::move(shape);
    return carved;
}

// At a share of 1 the base has become the shade and the light has become the base. The gloss
// stays.
static Clay Darker(const Clay& clay, float share) {
    return {Mix(clay.shade, Color(0x0A1030), share * 0.6f), Mix(clay.base, clay.shade, share),
            Mix(clay.light, clay.base, share), clay.gloss};
}
static Clay Brighter(const Clay& clay, float share) {
    return {Mix(clay.shade, clay.base, share * 0.5f), Mix(clay.base, clay.light, share),
            Mix(clay.light, Color(0xFFFFFF), share * 0.5f), clay.gloss};
}
// 0 changes nothing, and beyond -1 or 1 there is no further change. At 0.5 the base is halfway to
// the light.
Clay Toned(const Clay& clay, float tone) {
    return tone < 0 ? Darker(clay, std::min(-tone, 1.f)) : Brighter(clay, std::min(tone, 1.f));
}

Matter Plain(const Clay& clay, float grain, float contrast) {
    return Matter(
        [=](const Skin& skin) { return Toned(clay, (Noise(skin.at, grain, 4, 3) - 0.5f) * 2 * contrast); });
}

Matter Stone(const Clay& clay, float grain, float rough) {
    Matter stone([=](const Skin& skin) {
        const float blotch = Noise(skin.at, grain, 4, 3) - 0.5f;
        return Toned(clay, blotch * 1.5f * rough);
    });
    return stone.Carved(grain * 0.16f * rough, [=](const Vec& p) {
        // Noise crosses 0.5 along thin winding lines, and there this is 0. The edges of Smooth
        // below run downwards, so the groove is deepest on the line and gone at 0.12.
        const float crack = std::abs(Noise(p, grain * 1.3f, 3, 9) - 0.5f) * 2;
        return 0.55f * Noise(p, grain * 0.45f, 3, 5) + 0.45f * Smooth(0.12f, 0, crack);
    });
}

Matter Wood(const Clay& clay, const Vec& along, float grain) {
    // Shrinks the way along the grain to 7 %, which draws the noise out into long fibres: 100
    // along counts as 7, 100 across stays 100. `along` must have length 1.
    const auto fibre = [=](const Vec& p) { return p - along * (Dot(p, along) * 0.93f); };
    Matter wood(
        [=](const Skin& skin) { return Toned(clay, (Noise(fibre(skin.at), grain, 4, 3) - 0.5f) * 1.8f); });
    return wood.Carved(grain * 0.12f, [=](const Vec& p) { return Noise(fibre(p), grain * 0.5f, 2, 4); });
}

Matter Polished(const Clay& clay) {
    return Matter([=](const Skin& skin) {
        // The line of sight thrown back by the skin. Its height picks the tone: bright from above,
        // a dark band about the horizon, a weaker glow from below.
        const Vec eye{0, -0.2f, -0.98f}, mirrored = eye - skin.normal * (2 * Dot(eye, skin.normal));
        const float sky = mirrored.y + 0.12f * (Noise(skin.at, 14, 2) - 0.5f);
        const float horizon = Smooth(0.42f, 0.08f, std::abs(sky - 0.02f));
        return Toned(clay,
                     Smooth(0.25f, 0.8f, sky) * 0.75f - horizon * 0.45f + Smooth(-0.2f, -0.9f, sky) * 0.3f);
    });
}

Matter Metal(const Clay& bright, const Clay& old, float grain, float age) {
    return Matter([=, shine = Polished(bright).clay](const Skin& skin) {
        // Where `open` is low the spots gain, so age gathers there first. At an age of 0 they must
        // pass 0.92 to show at all, at 1 only 0.12.
        const float spots = Noise(skin.at, grain, 4, 7) + (0.75f - skin.open) * 0.5f;
        return Mix(shine(skin), old, Smooth(0.92f - age * 0.8f, 1.08f - age * 0.8f, spots));
    });
}

Matter Polyps(const Clay& clay, float size, const std::vector<Vec>& tips, float tipSize) {
    const Clay pale = Toned(clay, 0.95f);
    Matter coral([=](const Skin& skin) {
        // Compared as squares, to take one root at the end instead of one for each tip. Starting
        // at tipSize means that farther tips add nothing.
        float away = tipSize * tipSize;
        for (const Vec& tip : tips) {
            const Vec way = skin.at - tip;
            away = std::min(away, Dot(way, way));
        }
        const float dot = Smooth(0.5f, 0.25f, Dots(skin.at, size, 5));
        const float tone = (Noise(skin.at, size * 8, 2, 3) - 0.5f) * 0.7f + dot * 0.4f;
        return Mix(Toned(clay, tone), pale,
                   tips.empty() ? 0 : Smooth(tipSize, tipSize * 0.25f, std::sqrt(away)));
    });
    // The same size and seed as for the colour, so that the brighter dots sit on what stands out.
    return coral.Carved(size * 0.22f, [=](const Vec& p) { return Smooth(0.15f, 0.75f, Dots(p, size, 5)); });
}

Matter Gem(const Clay& clay, float high) {
    Clay glass = clay;
    glass.gloss = 1;
    return Matter([=](const Skin& skin) {
        // Each facet sends another part of the light back.
        const float facet = std::sin(skin.normal.x * 9 + skin.normal.y * 5 + skin.normal.z * 7);
        // The tone below rises with y, from the foot at 0 to `high`, and is even halfway up.
        const float cloud = Noise(skin.at, high * 0.14f, 3, 3) - 0.5f;
        return Toned(glass, (skin.at.y / high - 0.5f) * 0.9f + facet * 0.3f + cloud * 0.6f);
    });
}

Matter Glowing(const Clay& clay) {
    Matter light = clay;
    light.isGlowing = true;
    return light;
}

Matter Glass(const Clay& clay, float clear) {
    // DistanceField passes over such a body unless it is asked for all.
    Matter glass = clay;
    glass.isGlass = true;
    glass.clear = clear;
    return glass;
}

Matter Leafy(const Clay& clay, float high) {
    return Matter([=](const Skin& skin) {
        return Toned(clay, (skin.at.y / high - 0.5f) * 0.9f + (Noise(skin.at, high * 0.2f, 2) - 0.5f) * 0.9f);
    });
}

Matter Overgrown(const Matter& matter, const Clay& moss, float amount, float grain) {
    Matter grown = matter;
    // Only the clay is replaced; relief, depth and the rest stay as they were. `under` keeps the
    // old clay function to be called beneath the moss.
    grown.clay = [=, under = matter.clay](const Skin& skin) {
        const float place = Noise(skin.at, grain, 4, 17) - 0.5f;
        const float cover = skin.normal.y * 0.5f + place * 1.7f + (0.8f - skin.open) * 0.35f;
        // With an amount of 0.5 moss begins at a cover of 0.45 and is full at 0.65. By the normal
        // alone, a level top has 0.5 and gets a little, an upright wall has 0 and gets none.
        const float share = Smooth(0.95f - amount, 1.15f - amount, cover);
        if (share <= 0) return under(skin);
        return Mix(under(skin), Toned(moss, (Noise(skin.at, grain * 0.16f, 2, 21) - 0.5f) * 1.6f), share);
    };
    return grown;
}
