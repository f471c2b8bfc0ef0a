// Light and flying things over the board. Most of it is added to the screen: black is nothing there, and a
// picture has to be black before its edges, or they would show.
#include <algorithm>
#include <cmath>

#include "art/PictureJobs.h"
#include "art/Tokens.h"
#include "art/Tools.h"

namespace {

// The spectrum from red at 0 to violet at 1.
Color Rainbow(float at) {
    static const Color colors[] = {0xFF2A3A, 0xFF9A1A, 0xFFF02A, 0x30F05A, 0x2AB4FF, 0xB44AFF};
    // Six colours have five gaps. Stopping at 0.999 keeps the index at 4 or below, so the colour
    // after it exists even for 1; PaintPrismRay does ask for values beyond 0 and 1. For 0.5 the
    // place is 2.5, halfway between yellow and green.
    const float place = std::clamp(at, 0.f, 0.999f) * 5;
    return Mix(colors[int(place)], colors[int(place) + 1], place - int(place));
}

void PaintStarBurst(Picture& p) {
    const float c = 85;
    p.Light(Radial(c, c, 60,
                   {{0, Color(0xFFF6D0, 0.95f)}, {0.3f, Color(0xFFC850, 0.5f)}, {1, Color(0x802000, 0)}}));
    // Only the coverage of this layer is used below: the stars' colours are lost, their fading
    // opacity stays, and the gradient in the last Light colours both stars alike.
    Picture rays = p.Layer();
    rays.Light(Star(c, c, 76, 9, 4, 1), Radial(c, c, 76, {{0, 0xFFFFFF}, {1, Color(0xFFE080, 0)}}));
    rays.Light(Star(c, c, 52, 8, 4, 1, 45), Radial(c, c, 52, {{0, 0xFFFFFF}, {1, Color(0xFFC040, 0)}}));
    p.Light(rays.Alpha().Soft(1.2f), Radial(c, c, 80, {{0, 0xFFFFFF}, {1, 0xFFD870}}));
    for (int i = 0; i < 12; ++i) {  // sparks that fly off
        const float angle = i * 0.5236f + 0.26f, far = 44 + 17 * Noise(i * 7.f, 3, 1, 1);
        const float x = c + far * std::cos(angle), y = c + far * std::sin(angle),
                    size = 3 + 3.5f * Noise(i * 5.f, 9, 1, 1);
        p.Light(p.Of(Star(x, y, size * 1.6f, size * 0.4f, 4, 0.3f)).Soft(0.4f), 0xFFF4C0);
    }
    p.FadeEdges(16);
}

// The white peak lies at 0.93 * 120 = 111.6. The outer slope takes 8.4 units, the inner one over
// 50, and all light ends at 120, before the fade of the last 6 units begins at 122.
void PaintRing(Picture& p) {
    // Painted on 256 x 256 units, shown up to five times as large: soft on both sides, sharper outside.
    p.Light(Radial(128, 128, 120,
                   {{0.5f, Color(0x000000, 0)},
                    {0.8f, Color(0x1E6AC8, 0.28f)},
                    {0.9f, Color(0x7ADCFF, 0.8f)},
                    {0.93f, 0xFFFFFF},
                    {0.955f, Color(0x8AE0FF, 0.6f)},
                    {1, Color(0x1040A0, 0)}}));
    p.FadeEdges(6);
}

// What the prism leaves where it took something: a ring in its colours around a twinkle. Shown at half its
// brightness, where white would be grey.
void PaintCellGlow(Picture& p) {
    constexpr float c = 55;
    p.Light(Radial(c, c, 50, {{0, 0x50C8FF}, {0.4f, Color(0x1E78F0, 0.6f)}, {1, Color(0x1040A0, 0)}}));
    p.Light(Paint([](float x, float y) {
        // 0 is straight up, 1 straight down: the absolute value folds both halves together, so the
        // ring is red at the top and violet at the bottom.
        const float around = std::abs(std::atan2(x - c, c - y)) / 3.1416f;  // the same on both sides
        const float off = std::abs(std::hypot(x - c, y - c) - 37);
        // A narrow core plus a wide halo: 5 units off the ring of radius 37 the core is down to
        // 0.12, while the halo still gives 0.18.
        return Rainbow(around).Alpha(std::exp(-off * off / 12) + 0.5f * std::exp(-off / 5));
    }));
    p.Light(p.Of(Star(c, c, 34, 4, 4, 1)).Soft(1.5f),
            Radial(c, c, 34, {{0, 0xFFFFFF}, {0.5f, 0x90E8FF}, {1, Color(0x2080FF, 0)}}));
    p.FadeEdges(8);
}

// Rays are 3000 x 60 units; `across` runs from -1 to 1 over their thickness.
void PaintRay(Picture& p, const std::function<Color(float across)>& color) {
    p.Light(Paint([&](float x, float y) {
        const float along = std::abs(x - 1500) / 1500;
        const float across = (y - 30) / 30;
        const float narrow = 1 - 0.45f * along;  // its ends are thinner
        // Dividing by `narrow` squeezes the pattern towards the ends. There `narrow` is 0.55, so
        // `color` can be asked for values up to 1 / 0.55 = 1.8 and must cope with them.
        const Color light = color(across / narrow);
        return light.Alpha(Smooth(1, 0.35f, along) * Smooth(0.84f, 0.55f, std::abs(across)));
    }));
    p.FadeEdges(3);
}

void PaintPrismRay(Picture& p) {
    PaintRay(p, [](float across) {
        const float core = std::exp(-across * across * 60);
        return Mix(Rainbow(across * 0.62f + 0.5f), 0xFFFFFF, core).Alpha(std::exp(-across * across * 4.5f));
    });
}

void PaintLineRay(Picture& p) {
    PaintRay(p, [](float across) {
        const float core = std::exp(-across * across * 40), halo = std::exp(-across * across * 5);
        // In the middle the sum is 1.65, hence the limit; at 0.3 the core is nearly gone and the
        // halo leaves 0.44 in all.
        return Mix(0x1A7AFF, 0xFFFFFF, core).Alpha(std::min(1.f, core + halo * 0.65f));
    });
}

void PaintSpark(Picture& p) {
    p.Light(Radial(50, 50, 44,
                   {{0, 0xFFFFFF},
                    {0.2f, Color(0xFFF3A0, 0.95f)},
                    {0.5f, Color(0xFF9A20, 0.35f)},
                    {1, Color(0x000000, 0)}}));
    p.Light(p.Of(Star(50, 50, 44, 6, 4, 1)).Soft(0.7f),
            Radial(50, 50, 44, {{0, 0xFFFFFF}, {1, Color(0xFFE070, 0)}}));
    p.FadeEdges(8);
}

// The four pieces of a broken tile, side by side: left, lower, right, upper. Their jagged edges are shared.
void PaintShards(Picture& p) {
    const Point middle{60, 68};
    // Each path runs outwards from the middle and serves two pieces, once as `out` and once as
    // `back`, so the broken edges fit exactly.
    const std::vector<Point> toUpperLeft = {{46, 44}, {38, 50}, {22, 18}},
                             toLowerLeft = {{44, 76}, {36, 94}, {20, 98}},
                             toLowerRight = {{82, 78}, {84, 94}, {106, 102}},
                             toUpperRight = {{76, 52}, {90, 46}, {98, 22}};
    const auto piece = [&](int number, const std::vector<Point>& out, const std::vector<Point>& back,
                           Point first, Point last) {
        std::vector<Point> corners = {middle};
        corners.insert(corners.end(), out.begin(), out.end());
        corners.push_back(first), corners.push_back(last);
        // Reversed, since the outline has to come back to the middle. The two tile corners must
        // follow the walk: piece 0 goes out to 0, 0, down to 0, 128 and in along toLowerLeft.
        // Swapped, the outline would cross itself.
        corners.insert(corners.end(), back.rbegin(), back.rend());
        for (Point& corner : corners) corner.x += number * 128.f;
        p.Fill(p.Of(Polygon(corners)) * p.Of(Box(number * 128.f, 0, 128, 128)), 0xFFFFFF);
    };
    piece(0, toUpperLeft, toLowerLeft, {0, 0}, {0, 128});
    piece(1, toLowerLeft, toLowerRight, {0, 128}, {128, 128});
    piece(2, toLowerRight, toUpperRight, {128, 128}, {128, 0});
    piece(3, toUpperRight, toUpperLeft, {128, 0}, {0, 0});
}

void PaintFinish(Picture& p, const std::string& text) {
    // Long text shrinks to fit 1010 units, short text keeps size 95: a width of 1212 gives 95 *
    // 1010 / 1212 = 79. The height of the line and the gradient below follow `size`.
    const float size = std::min(95.f, 95 * 1010 / LettersWidth(text, 95, 4));
    PaintLettering(p, text, 565, 100 + size * 0.47f, size, {0xD05A00, 0xFFC21E, 0xFFF6A0, 0.9f, 13});
    p.Over(Box(0, 0, 1130, 200), Vertical({{100 - size / 2, Color(0xFFFF90, 0.45f)},
                                           {100, Color(0xFFD020, 0.1f)},
                                           {100 + size / 2, Color(0xFF7A00, 0.5f)}}));
    // Each outline goes around the one before, so the order is from the inside out. Together they
    // add 13.5 units on each side, for which 1010 of 1130 leaves 60.
    p.Outline(0x7A2E00, 2.5f).Outline(0xFFFFFF, 4).Outline(0x0A3A9A, 7).Glow(Color(0x40C0FF, 0.75f), 14);
}

void PaintFingerGlove(Picture& p) {
    PaintGlove(p, 30, 217.5f, 124);
    p.Shadow(-2, 5);
}

void PaintFlyingHarpoon(Picture& p) {
    PaintHarpoon(p, {420, 496, 530, -38, 1.15f});
    p.Glow(Color(0x70D0FF, 0.6f), 16);
}

void PaintFlyingTrident(Picture& p) {
    PaintTrident(p, {405, 496, 560, -34});
    p.Glow(Color(0xFFC040, 0.6f), 16);
}

// ---- What flies apart when something breaks: four pieces of 64 x 64 units

using PieceOf = void (*)(Picture&, int side);

void WoodPiece(Picture& p, int side) {
    const Clay wood{0x6E3710, 0xC8813A, 0xF6C987, 0.35f, 5};
    const Shape plank = Polygon(
        {{6, 25}, {52, 24}, {58, 28}, {50, 31}, {59, 36}, {49, 40}, {9, 41}, {14, 35}, {5, 32}}, 1.2f);
    p.Inflate(plank.Turned(25.f + 70 * side, 32, 32), wood);
    p.Over(Line({{14, 33}, {47, 33}}, 1.3f).Turned(25.f + 70 * side, 32, 32), Color(0x5A2A08, 0.5f));
    p.Outline(0x3A1A06, 1.2f);
}

void ChainPiece(Picture& p, int side) {
    const Mask link = p.Of(Box(14, 20, 36, 24, 12).Turned(40.f * side + 15, 32, 32)) -
                      p.Of(Box(23, 28, 18, 8, 4).Turned(40.f * side + 15, 32, 32));
    // The slot is 6 wide and reaches from above the link to y = 30, just into the hole that starts
    // at 28, so it opens one bar only. All three boxes need the same turn.
    p.Inflate(link - p.Of(Box(30, 0, 6, 30).Turned(40.f * side + 15, 32, 32)),
              {0x2A3550, 0x8D9DC0, 0xF0F6FF, 1});
    p.Outline(0x141C34, 1.3f);
}

// `side` picks one of four outlines, so it must be 0 to 3. It also moves the crumb, from x = 54 to
// 24. `rounding` sets the materials apart: 3 for stone, 8 for sand, 16 for jelly.
void Chunk(Picture& p, int side, const Clay& clay, int rim, float rounding) {
    const Shape chunks[] = {Polygon({{14, 20}, {34, 10}, {50, 24}, {46, 48}, {22, 52}}, rounding),
                            Polygon({{10, 30}, {26, 14}, {52, 20}, {54, 42}, {30, 50}}, rounding),
                            Polygon({{16, 14}, {44, 16}, {52, 36}, {34, 52}, {12, 42}}, rounding),
                            Polygon({{12, 22}, {38, 12}, {54, 32}, {42, 50}, {18, 46}}, rounding)};
    p.Inflate(chunks[side], clay);
    p.Inflate(Circle(54 - 10 * side, 56, 4), clay);
    p.Outline(rim, 1.3f);
}

void StonePiece(Picture& p, int side) {
    Chunk(p, side, {0x4A5268, 0x98A2B8, 0xDFE6F2, 0.25f, 6}, 0x1E2438, 3);
}
void SandPiece(Picture& p, int side) {
    Chunk(p, side, {0xB87A34, 0xF0C678, 0xFFF0C4, 0.15f, 9}, 0x6E4212, 8);
}
void JellyPiece(Picture& p, int side) {
    Chunk(p, side, {0xC01A80, 0xFF6AC8, 0xFFE0F6, 1}, 0x8A0A5A, 16);
    // Comes after the outline, so that the rim fades as well.
    p.Fade(0.85f);
}

void AddBreak(ContentBuilder& builder, const std::string& name, PieceOf piece) {
    AddPicture(builder, {"tokens/break_" + name + ".png", 512, 128, 256, 64, [piece](Picture& p) {
                             for (int side = 0; side < 4; ++side) {
                                 // The pieces paint and outline a whole picture of 64 units, so
                                 // each gets its own; on `p` a later outline would run around the
                                 // earlier pieces too. The centres are at 32, 96, 160 and 224.
                                 Picture one(64, 64, p.Scale());
                                 piece(one, side);
                                 p.Put(one, 32 + 64.f * side, 32, 64);
                             }
                         }});
}

}  // namespace

// JPEG has no transparency, so the .jpg pictures count on black meaning no light. The first two
// numbers are pixels, the next two the units painted on; their ratio may differ by axis, as in the
// rays: 1024 for 3000 across, 32 for 60 down.
void AddEffects(ContentBuilder& builder) {
    AddPicture(builder, {"interface/particle_mstar.jpg", 128, 128, 170, 170, PaintStarBurst});
    AddPicture(builder, {"interface/particle_ring.jpg", 256, 256, 256, 256, PaintRing});
    AddPicture(builder, {"interface/fx_node_glow_2.jpg", 128, 128, 110, 110, PaintCellGlow});
    AddPicture(builder, {"interface/fx_prism_ray.jpg", 1024, 32, 3000, 60, PaintPrismRay});
    AddPicture(builder, {"interface/fx_line_blast_ray.jpg", 1024, 32, 3000, 60, PaintLineRay});
    AddPicture(builder, {"interface/light.png", 128, 128, 100, 100, PaintSpark});
    AddPicture(builder, {"interface/fx_shard_mask_2.png", 512, 128, 512, 128, PaintShards, true});
    AddPicture(builder, {"interface/fx_level_complete_en_3.png", 1024, 256, 1130, 200,
                         [](Picture& p) { PaintFinish(p, "Level complete!"); }});
    AddPicture(builder, {"interface/fx_level_complete_ru_3.png", 1024, 256, 1130, 200,
                         [](Picture& p) { PaintFinish(p, "Уровень пройден!"); }});
    AddPicture(builder, {"interface/fx_glove.png", 128, 128, 150, 220, PaintFingerGlove});
    AddPicture(builder, {"interface/fx_harpoon.png", 512, 512, 500, 500, PaintFlyingHarpoon});
    AddPicture(builder, {"interface/fx_trident.png", 512, 512, 500, 500, PaintFlyingTrident});
    AddBreak(builder, "box", WoodPiece);
    AddBreak(builder, "chain", ChainPiece);
    AddBreak(builder, "stone", StonePiece);
    AddBreak(builder, "sand", SandPiece);
    AddBreak(builder, "jelly", JellyPiece);
}
