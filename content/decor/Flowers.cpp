// Plants that bloom, glow or bite.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

// Seven painters grow their plants from a few shared parts: Petals sets blades in a ring around
// the origin, and Petal colours them by their distance from a heart. A painter, or a small
// function inside it for plants with several heads, scales, turns and moves the parts into place
// and adds them to a local Sculpture. Paint then draws it all, and the plants that shed light add
// it afterwards through the Sight that Paint returns. Flowers hands out the table of names and
// painters.
struct Bloom {
    // Also sets the spacing, a full turn divided by this number. With 0 the loop in Petals never
    // runs and the ring is empty.
    int petals;
    float length, width;
    // Meant to stay within 0 and 1, as the reach and height of a petal are blended from it.
    float rise;  // 0 open flat, 1 a closed cup
};
// Around the y axis, from the origin
Solid Petals(const Bloom& bloom, float turn = 0) {
    Solid petals;
    for (int i = 0; i < bloom.petals; ++i) {
        // The turn, in radians, lets a second ring be set into the gaps of the first.
        const float around = turn + i * kTurn / bloom.petals;
        const Vec out{std::cos(around), 0, std::sin(around)}, up{0, 1, 0};
        // Closing trades reach for height. An open petal reaches its full length and rises 0.15 of
        // it; a closed one reaches a quarter and rises the full length. The outer ring of the
        // lotus, 52 long with a rise of 0.34, reaches about 38.7 and rises 22.8.
        const float wide = bloom.length * (1 - bloom.rise * 0.75f),
                    high = bloom.length * (0.15f + bloom.rise * 0.85f);
        // The last point decides how the tip bends. On an open flower it lies at 1.2 times the
        // reach and runs on outwards, on a closed one at 0.9 and curls back in. The direction
        // {-out.z, 0, out.x} is level and square to the petal, so its breadth lies along the ring.
        petals = petals + Blade({Bent({{},
                                       out * (wide * 0.7f) + up * (high * 0.3f),
                                       out * wide + up * (high * 0.8f),
                                       out * (wide * (0.9f + (1 - bloom.rise) * 0.3f)) + up * high},
                                      10),
                                 {-out.z, 0, out.x},
                                 bloom.width,
                                 1.6f,
                                 0.12f,
                                 0.97f});
    }
    return petals;
}

// From its heart outwards
Matter Petal(const Clay& clay, const Vec& heart, float size) {
    // Clay, heart and size are copied into the matter, because it is asked for colours in Paint,
    // long after this call has returned.
    return Matter([=](const Skin& skin) {
        // Without the noise the tone falls from 0.75 at the heart to 0.1 at half the size and
        // -0.55 at the full size. The heart is compared with points of the finished sculpture, so
        // callers must give the place where the flower ends up, not the origin.
        return Toned(clay, 0.75f - Length(skin.at - heart) / size * 1.3f +
                               (Noise(skin.at, size * 0.3f, 2) - 0.5f) * 0.4f);
    });
}

void Lotus(Picture& p) {
    const Clay pink{0xC02A7A, 0xFF8AC0, 0xFFF0F4, 0.5f};
    Sculpture s;
    s.Body(Plain(kGreenWeed, 20, 0.9f)).Add(Petals({7, 44, 30, 0.05f}, 0.4f).Moved({0, 2, 0}));
    const Vec heart{0, 16, 0};
    // Each ring inwards is shorter, steeper and set 2 higher, so the flower closes towards its
    // middle. All three share one heart, and the shades run across them as if they were one
    // flower.
    s.Body(Petal(pink, heart, 62))
        .Add(Petals({9, 52, 25, 0.34f}).Moved({0, 6, 0}))
        .Add(Petals({8, 48, 24, 0.62f}, 0.3f).Moved({0, 8, 0}))
        .Add(Petals({6, 42, 21, 0.86f}, 0.1f).Moved({0, 10, 0}));
    s.Body(Glowing({0xFFB020, 0xFFD860, 0xFFFFD0, 0.5f})).Add(Egg({0, 24, 0}, {9, 8, 9}));
    s.Paint(p).Shine(p, {{0, 36, 10}, 44, Color(0xFFE08A, 0.45f)});
}

void SeaSunflower(Picture& p) {
    Sculpture s;
    const auto flower = [&](const Vec& at, float size, float aside) {
        // The order matters. Scaling comes first, while the flower is still at the origin; after
        // the move, a size of 0.7 would also pull a flower from {38, 66, 8} to about {27, 46, 6},
        // away from its stem.
        const auto face = [&](const Solid& solid) {
            return solid.Scaled(size).Turned(68, aside, 0).Moved(at);
        };
        s.Body(Plain(kGreenWeed, 20))
            .Add(Tube(Bent({{at.x * 0.3f, -3, 0}, {at.x * 0.4f, at.y * 0.5f, -4}, at + Vec{0, 0, -3}}, 6),
                      3.4f * size, 2.6f * size));
        for (const float side : {-1.f, 1.f}) {
            // The two leaves start at 0.26 and 0.42 of the flower's height, so they don't face
            // each other. At 0.42 of its x they sit close to the stem, which passes 0.4 halfway
            // up.
            const Vec foot{at.x * 0.42f, at.y * (0.34f + side * 0.08f), -3};
            s.Add(Blade({Bent({foot, foot + Vec{side * 20 * size, 14 * size, 6},
                               foot + Vec{side * 40 * size, 6 * size, 10}},
                              4),
                         {0.3f * side, 1, 0.4f},
                         17 * size,
                         1.4f,
                         0.05f,
                         1}));
        }
        // There are 16 petals to a turn, 0.39 apart. The second ring is turned by 0.2, about half
        // of that, and shows in the gaps of the first.
        s.Body(Petal({0xD86A00, 0xFFC420, 0xFFFAB0, 0.4f}, at, 44 * size))
            .Add(face(Petals({16, 35, 12, 0.12f})))
            .Add(face(Petals({16, 31, 11, 0.2f}, 0.2f)));
        s.Body(Polyps({0x3A1408, 0x8A4A1C, 0xE0A050, 0.2f}, 3.6f * size))
            .Add(face(Egg({0, 4, 0}, {14, 6, 14})));
    };
    flower({-6, 108, 4}, 1, 8);
    flower({38, 66, 8}, 0.7f, 20);
    s.Paint(p);
}

void GlowCaps(Picture& p) {
    Sculpture s;
    const Clay glow{0x0AA8D0, 0x4AF0E8, 0xF0FFF4, 0.8f}, stem{0x4A5AA0, 0xB8D0F4, 0xFFFFFF, 0.4f};
    // Each line is x, height, z and size of a cap. The light at the end goes through the same
    // list, so it follows when a cap is moved.
    const float places[][4] = {{-4, 80, 0, 27},  {34, 54, 6, 20},   {-38, 46, 8, 18},
                               {12, 30, 24, 13}, {-18, 22, 26, 10}, {54, 22, 18, 10}};
    for (const auto& [x, high, z, size] : places) {
        const Vec top{x, high, z};
        s.Body(Plain(stem, 12))
            .Add(Tube(Bent({{x * 0.55f, -3, z * 0.8f}, {x * 0.7f, high * 0.5f, z}, top}, 5), size * 0.2f,
                      size * 0.16f));
        s.Body(Glowing(glow))
            .Add(Lathe(Curved({{size * 0.2f, -1}, {size * 0.7f, -2}, {size * 0.84f, -1}})).Moved(top));
        // Height and size are copied in, since they belong to one step of the loop and the colours
        // are asked for later. Divided by the size, the height above the rim runs up to 0.74 at
        // the crown of a cap of any size, so large and small ones are shaded alike.
        s.Body(Matter([=, high = high, size = size](const Skin& skin) {
             const float dot = Smooth(0.38f, 0.26f, Dots(skin.at, size * 0.55f, 3));
             return Mix(Toned({0x1A2AB0, 0x3A7AF4, 0x9AF0FF, 0.8f}, (skin.at.y - high) / size),
                        {0x30D8E0, 0xB0FFF4, 0xFFFFFF, 0.6f}, dot);
         }))
            .Add(Lathe(Curved({{size, -size * 0.12f},
                               {size * 1.02f, 0},
                               {size * 0.86f, size * 0.36f},
                               {size * 0.45f, size * 0.66f},
                               {0, size * 0.74f}}),
                       size * 0.06f)
                     .Moved(top));
    }
    // The light is added after all the caps are painted, so it lies over the neighbours too. A cap
    // of 27 shines 45.9 far.
    const Sight sight = s.Paint(p);
    for (const auto& [x, high, z, size] : places)
        sight.Shine(p, {{x, high, z}, size * 1.7f, Color(0x4AF0F0, 0.32f)});
}

void SeaCactus(Picture& p) {
    Sculpture s;
    const Clay green{0x0A5A3A, 0x3AB86A, 0xC0FFB0, 0.35f};
    // The arms start at x 14 and -14, well inside a trunk that is 17 to 19 thick around its axis,
    // so they grow out of it without a gap.
    const Solid body = Cone({0, 20, 0}, {0, 78, 0}, 19, 17) +
                       Tube(Bent({{14, 34, 0}, {36, 38, 0}, {40, 50, 0}, {40, 64, 0}}, 5), 9, 8.5f) +
                       Tube(Bent({{-14, 46, 0}, {-32, 48, 0}, {-36, 58, 0}, {-36, 76, 0}}, 5), 8.5f, 8);
    s.Body(Plain(green, 24, 0.7f)).Add(body, 4);
    // Spines
    s.Body(Clay{0xB0A060, 0xFFF4C0, 0xFFFFFF, 0.3f});
    Dice dice(3);
    for (int i = 0; i < 60; ++i) {
        // Ten spines go up each of six columns, from y 14 to 82.4. The columns span about half a
        // turn at the front, from -1.55 to 1.55, and each odd row is shifted by 0.3, half the
        // distance between columns, so the spines don't stand in plain lines.
        const float y = 14 + (i % 10) * 7.6f, around = (i / 10) * 0.62f - 1.55f + (i % 2) * 0.3f;
        // Sine goes into x and cosine into z here, so that an angle of 0 points to the front.
        const Vec out{std::sin(around), 0, std::cos(around)};
        // The root at 17 lies at or under the skin of the trunk; the tip stands out and points
        // slightly up.
        s.Add(Cone(out * 17 + Vec{0, y, 0}, out * 24 + Vec{0, y + 2, 0}, 0.9f, 0.2f));
    }
    // Flowers
    s.Body(Petal({0xC01A5A, 0xFF5A9A, 0xFFD8E8, 0.5f}, {0, 94, 0}, 26))
        .Add(Petals({8, 22, 11, 0.4f}).Moved({0, 93, 0}))
        .Add(Petals({5, 13, 8, 0.5f}).Moved({-36, 83, 0}));
    s.Body(Polished(kOldGold)).Add(Ball({0, 98, 0}, 4.5f));
    const Clay pot{0x7A2A1A, 0xE0764A, 0xFFD0A0, 0.25f};
    // Pot
    s.Body(Plain(pot, 20)).Add(Lathe({{0, -4}, {20, -4}, {26, 20}, {30, 20}, {30, 27}, {0, 27}}));
    s.Paint(p);
}

// Harmless. Mostly.
void SnapPlant(Picture& p) {
    Sculpture s;
    const Clay red{0x8A0A2A, 0xF0405A, 0xFFB8A8, 0.7f}, green{0x1A6A2A, 0x6ACC3A, 0xE8FF9A, 0.5f};
    const auto head = [&](const Vec& at, float size, float turn) {
        // Head parts are built around the origin at full size, and this brings them to their
        // place. Whatever belongs to a head has to pass through it, the cuts included, or the
        // mouth would open somewhere else.
        const auto place = [&](const Solid& solid) {
            return solid.Scaled(size).Turned(0, turn, 0).Moved(at);
        };
        s.Body(Plain(green, 14))
            .Add(Tube(Bent({{at.x * 0.2f, -3, 0},
                            {at.x * 0.9f - 10, at.y * 0.4f, -6},
                            {at.x * 0.7f, at.y * 0.75f, -6},
                            at + Vec{0, -12 * size, -4}},
                           6),
                      4.5f * size, 3.5f * size));
        const Matter outside = Plain(green, 16 * size);
        const Solid gape = Egg({0, 0, 12}, {27, 11, 30});
        // Head
        s.Body(outside).Add(place(Ball({0, 0, 0}, 25))).Cut(place(gape), 2);
        // A smaller red ball sits in the green one and is cut by a smaller egg, 9 high to each
        // side instead of 11. So a red rim 2 wide is left inside the green lips.
        s.Body(Plain(red, 14))
            .Add(place(Ball({0, 0, -1}, 21.5f)))
            .Cut(place(Egg({0, 0, 12}, {24, 9, 28})), 2);
        // Teeth
        s.Body(Clay{0xC8B880, 0xFFFCE0, 0xFFFFFF, 0.6f});
        // Nine pairs of teeth cover 1.2 radians to each side of the front. Their circle of 22.5
        // lies between the red ball at 21.5 and the green one at 25. The points stop at 3 and -3,
        // which keeps the mouth open.
        for (int i = -4; i <= 4; ++i) {
            const float around = i * 0.3f, x = std::sin(around) * 22.5f, z = std::cos(around) * 22.5f;
            s.Add(place(Cone({x, 11.5f, z}, {x * 1.04f, 3, z * 1.08f}, 2.4f, 0.4f) +
                        Cone({x, -11.5f, z}, {x * 1.04f, -3, z * 1.08f}, 2.4f, 0.4f)));
        }
        // Eyes
        s.Body(Clay{0xA0A0B0, 0xFFFFFF, 0xFFFFFF, 0.8f})
            .Add(place(Ball({-9, 23, 8}, 6.5f) + Ball({9, 23, 8}, 6.5f)));
        // Both pupils are shifted from their eyes by the same {1, 1, 5}, so they look the same
        // way. That's why the x values aren't mirrored.
        s.Body(Clay{0x080818, 0x181830, 0x606090, 1})
            .Add(place(Ball({-8, 24, 13}, 3) + Ball({10, 24, 13}, 3)));
    };
    head({0, 84, 6}, 1, -14);
    head({44, 44, 10}, 0.6f, 20);
    // Leaves
    s.Body(Plain(green, 16));
    for (int i = 0; i < 8; ++i) {
        const float around = i * 0.785f + 0.3f;
        const Vec out{std::cos(around), 0, std::sin(around)};
        s.Add(Blade({Bent({{0, 0, 0}, out * 20 + Vec{0, 14, 0}, out * 40 + Vec{0, 4, 0}}, 4),
                     {-out.z, 0, out.x},
                     17,
                     1.5f,
                     0.1f,
                     1}));
    }
    s.Paint(p);
}

void SeaTulips(Picture& p) {
    Sculpture s;
    // One colour for each tulip; the loop below counts to 5 and takes them by its index, so the
    // two must be changed together.
    const Clay colors[] = {{0xB01A3A, 0xFF4A5A, 0xFFC8B0, 0.6f},
                           {0xC87A00, 0xFFCC2A, 0xFFFAB8, 0.6f},
                           {0x5A1AA0, 0xB060F4, 0xF0D0FF, 0.6f},
                           {0xC83A7A, 0xFF90C0, 0xFFE8F0, 0.6f},
                           {0xC04A0A, 0xFF8A3A, 0xFFE0A8, 0.6f}};
    Dice dice(7);
    for (int i = 0; i < 5; ++i) {
        // The sine only serves to make the heights uneven: from left to right about 92, 73, 51, 92
        // and 73.
        const float x = (i - 2) * 19.f, high = 62 + 24 * std::sin(i * 2.1f + 1) + 10;
        const Vec top{x * 1.25f, high, (i % 2) * 16 - 6.f};
        s.Body(Plain(kGreenWeed, 18))
            .Add(Tube(Bent({{x * 0.5f, -3, 0}, {x * 0.9f, high * 0.5f, top.z * 0.5f}, top}, 5), 2.6f, 2.2f));
        for (const float side : {-1.f, 1.f}) {
            const Vec foot{x * 0.5f, -2, 0};
            s.Add(Blade({Bent({foot, foot + Vec{x * 0.3f + side * 6, 26, 5},
                               foot + Vec{x * 0.6f + side * 16, 48 + dice.Between(-8, 8), 9}},
                              5),
                         Turned({1, 0, 0}, 0, side * 30, 0), 9, 1.2f, 0.15f, 1}));
        }
        // Two rings of three petals make the cup. The second is turned by 1.05, a sixth of a turn,
        // and closes the gaps of the first.
        s.Body(Petal(colors[i], top + Vec{0, 2, 0}, 38))
            .Add(Petals({3, 27, 21, 0.82f}, i * 1.1f).Moved(top + Vec{0, -2, 0}))
            .Add(Petals({3, 26, 20, 0.9f}, i * 1.1f + 1.05f).Moved(top + Vec{0, -1, 0}));
    }
    s.Paint(p);
}

// Each seed is a small lamp; fish blow at them and make a wish.
void WishFlower(Picture& p) {
    Sculpture s;
    const Clay glow{0x8AC8FF, 0xD8F4FF, 0xFFFFFF, 0.8f};
    const auto flower = [&](const Vec& head, float size, int seed) {
        s.Body(Plain({0x1A5A6A, 0x5AB8A8, 0xD0FFE4, 0.4f}, 16))
            .Add(Tube(Bent({{head.x * 0.4f, -3, 0}, {head.x * 0.5f - 5, head.y * 0.5f, 3}, head}, 6), 2.6f,
                      1.8f));
        s.Body(Plain({0x3A5A8A, 0x9AC0E8, 0xFFFFFF, 0.3f}, 8)).Add(Ball(head, 5 * size));
        Solid rays, lamps;
        // Each flower has dice of its own, so changing one doesn't disturb the seeds of the
        // others.
        Dice dice(seed);
        for (int i = 0; i < 74; ++i) {
            // Equal steps in height, each with a turn of 2.39996 radians, spread the seeds evenly
            // over a ball, from y 0.986 down to -0.986. The 37 is half of the 74 seeds and has to
            // follow it: with more seeds y would fall below -1, and the rest would line up under
            // the flower.
            const float y = 1 - (i + 0.5f) / 37, a = i * 2.39996f,
                        aside = std::sqrt(std::max(0.f, 1 - y * y));
            const Vec out{std::cos(a) * aside, y, std::sin(a) * aside},
                end = head + out * (size * dice.Between(24, 28));
            // Rays and lamps share their end points but not their matter, so they are gathered
            // apart and become two bodies.
            rays = rays + Cone(head, end, 0.55f, 0.45f), lamps = lamps + Ball(end, 2.1f * size);
        }
        s.Body(Clay{0x6AA0D0, 0xD0ECFF, 0xFFFFFF, 0.4f}).Add(rays);
        s.Body(Glowing(glow)).Add(lamps);
    };
    flower({-4, 112, 0}, 1, 4);
    flower({40, 72, 8}, 0.75f, 6);
    flower({-42, 58, 10}, 0.62f, 8);
    s.Body(Plain(kGreenWeed, 18));
    for (int i = 0; i < 9; ++i) {
        const Vec out{std::cos(i * 0.7f), 0, std::sin(i * 0.7f)};
        s.Add(Blade({Bent({{0, -2, 0}, out * 18 + Vec{0, 20, 0}, out * 38 + Vec{0, 17, 0}}, 7),
                     {-out.z, 0, out.x},
                     12,
                     1.4f,
                     0.1f,
                     1}));
    }
    const Sight sight = s.Paint(p);
    // These places and sizes repeat by hand the three heads set above; a flower that moves leaves
    // its halo behind unless this line changes too. The first tuple is spelled out because the
    // other two take their type from it.
    for (const auto& [x, y, size] : {std::tuple(-4.f, 112.f, 42.f), {40.f, 72.f, 32.f}, {-42.f, 58.f, 27.f}})
        sight.Halo(p, {{x, y, 0}, size, Color(0xB8ECFF, 0.6f)});
}

constexpr Decoration kFlowers[] = {
    {"lotus", Lotus},         {"sunflower", SeaSunflower}, {"glowcaps", GlowCaps},    {"cactus", SeaCactus},
    {"snapplant", SnapPlant}, {"tulips", SeaTulips},       {"wishflower", WishFlower}};

}  // namespace

std::span<const Decoration> Flowers() {
    return kFlowers;
}
