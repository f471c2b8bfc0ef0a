// Large things that came down from above, and what kings have left here.
#include <cmath>
#include <numbers>

#include "art/Reef.h"
#include "decor/Decorations.h"
#include "decor/Growing.h"

namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

const Clay kBrass{0x5A2A08, 0xE0982C, 0xFFF4B0, 0.95f}, kDark{0x0A0818, 0x1E1A38, 0x4A4470, 0.2f},
    kSail{0x6A6488, 0xD8CCB8, 0xFFFBEC, 0.05f};

// Planks that run along the ship
Matter Hull(const Clay& clay) {
    return Overgrown(Wood(clay, {1, 0, 0}, 16)
                         .Carved(1.3f,
                                 [](const Vec& q) {
                                     return Smooth(0.88f, 1, std::cos((q.y - q.x * q.x * 0.0022f) * 0.85f));
                                 }),
                     kMoss, 0.36f, 34);
}

void Shipwreck(Picture& p) {
    const auto lie = [](const Solid& solid) {
        return solid.Turned(13, 0, 0).Turned(0, 20, 0).Turned(0, 0, -7).Moved({0, 6, 0});
    };
    Sculpture s;
    // A hull is an egg cut flat, higher at both ends
    const Vec low{-130, -40, -60}, high{130, 130, 60};
    const auto above = [=](float deck) {
        return Solid{
            {{[=](const Vec& q) { return (deck + q.x * q.x * 0.0042f + (q.x < -44 ? 13 : 0) - q.y) * 0.7f; },
              low, high}}};
    };
    s.Body(Hull({0x30160C, 0x8A5228, 0xE4A868, 0.15f}))
        .Add(lie(Egg({0, 40, 0}, {104, 48, 32})))
        .Cut(lie(above(38)), 0.5f)
        .Cut(lie(Egg({0, 46, 0}, {97, 43, 27})))
        .Cut(lie(Boulder({34, 16, 34}, {15, 13, 18}, 5)))
        .Cut(lie(Boulder({-26, 22, 34}, {9, 8, 16}, 9)))
        .Add(lie(Block({0, 31, 0}, {150, 3, 46}, 0.5f)))
        .Add(lie(Tube(Bent({{92, 52, 0}, {112, 66, 0}, {138, 76, 0}}, 4), 4, 2)), 2);
    s.Body(Metal(kBrass, kPatina, 20, 0.4f));
    std::vector<Vec> rail;
    for (int i = -16; i <= 18; ++i) {
        const float x = i * 5.2f;
        if (x < -44) continue;
        const float side = std::sqrt(std::max(0.f, 1 - x * x / (104 * 104.f))) * 32;
        rail.push_back({x, 39 + x * x * 0.0042f, side * 0.98f});
    }
    s.Add(lie(Tube(rail, 1.6f, 1.6f)));
    for (const float x : {-74.f, -60.f})
        s.Add(lie(Hoop({0, 0, 0}, 5, 1.5f).Turned(90, 0, 0).Moved({x, 46, 20 - (x < -70 ? 5.f : 0.f)})));
    s.Body(Wood(kOldWood, {0, 1, 0}, 10))
        .Add(lie(Tube(Bent({{18, 28, 0}, {20, 90, 0}, {24, 142, 0}}, 4), 4.4f, 3)))
        .Add(lie(Tube(Bent({{-34, 28, 0}, {-33, 74, 0}, {-36, 96, 2}}, 4), 4.2f, 3.4f)))
        .Add(lie(Cone({-20, 112, 0}, {64, 122, 0}, 2.4f, 2.4f)))
        .Add(lie(Cone({-12, 74, 0}, {56, 80, 0}, 2.4f, 2.4f)))
        .Add(lie(Lathe({{0, 0}, {8, 0}, {10, 9}, {0, 9}}).Moved({22, 130, 0})));
    // What the years have left of a sail
    const Solid holes = Boulder({44, 92, 0}, {12, 9, 30}, 2) + Boulder({4, 84, 0}, {9, 12, 30}, 6) +
                        Boulder({28, 106, 0}, {7, 6, 30}, 4) + Boulder({58, 82, 0}, {12, 14, 30}, 7);
    s.Body(Plain(kSail, 24, 0.8f))
        .Add(lie(Slab({{-18, 111}, {62, 120}, {56, 80}, {40, 82}, {30, 76}, {12, 80}, {-10, 74}}, 1.6f, 0.4f)
                     .Moved({0, 0, 3})))
        .Cut(lie(holes));
    s.Body(Plain({0x1A0A2A, 0x3A2A4A, 0x8A7A9A, 0.1f}, 10))
        .Add(lie(Slab({{24, 146}, {24, 162}, {44, 158}, {38, 153}, {46, 146}}, 1.4f, 0.3f)));
    const Branches coral = Grow({30, 0.8f, 0.8f, 0.5f, 1, 3, 2}, {58, -2, 44}, {0.1f, 1, 0}, 15, 4, 3) +
                           Grow({30, 0.8f, 0.8f, 0.5f, 1, 2, 2}, {70, -2, 40}, {0.5f, 1, 0}, 12, 3.4f, 5);
    s.Body(Polyps(kPinkCoral, 2.6f, coral.tips, 8)).Add(coral.wood, 1);
    s.Body(Stone(kReefRock, 20))
        .Add(Boulder({-70, -2, 36}, {22, 14, 16}, 4))
        .Add(Boulder({84, -3, 30}, {18, 11, 14}, 8));
    s.tilt = 15;
    s.Paint(p);
}

void Submarine(Picture& p) {
    Sculpture s;
    const auto lie = [](const Solid& solid) {
        return solid.Turned(0, 22, 0).Turned(0, 0, 5).Moved({0, 21, 0});
    };
    const Clay red{0x7A1020, 0xE84A30, 0xFFC090, 0.8f};
    const Matter rivets = Metal(red, kRust, 26, 0.3f);
    s.Body(rivets)
        .Add(lie(Egg({0, 8, 0}, {72, 31, 30})))
        .Add(lie(Lathe(Curved({{0, 0}, {20, 0}, {18, 10}, {16, 24}, {17, 27}, {0, 28}}))
                     .Stretched({1.3f, 1, 0.8f})
                     .Moved({4, 33, 0})),
             4)
        .Cut(lie(Cone({-30, 10, 10}, {-30, 10, 50}, 11, 11)), 1)
        .Cut(lie(Cone({4, 10, 10}, {4, 10, 50}, 11, 11)), 1)
        .Cut(lie(Cone({38, 10, 10}, {38, 10, 50}, 9, 9)), 1);
    s.Body(Metal(kBrass, kPatina, 18, 0.3f));
    for (const auto& [x, z, size] : {std::tuple(-30.f, 28.f, 11.f), {4.f, 30.f, 11.f}, {38.f, 25.f, 9.f}})
        s.Add(lie(Hoop({0, 0, 0}, size, 3).Turned(90, 0, 0).Moved({x, 10, z})));
    s.Add(lie(Tube(Bent({{10, 58, 0}, {10, 78, 0}, {12, 84, 2}, {22, 85, 5}}, 5), 3, 3)))
        .Add(lie(Hoop({0, 0, 0}, 3.6f, 1.2f).Turned(0, 0, 90).Moved({24, 85, 5})));
    for (int i = 0; i < 4; ++i) {
        const float a = i * kTurn / 4 + 0.5f;
        s.Add(lie(Egg({0, 13, 0}, {3, 13, 6}).Turned(i * 90 + 28.f, 0, 0).Moved({-80, 8, 0})));
        (void)a;
    }
    s.Add(lie(Cone({-70, 8, 0}, {-84, 8, 0}, 5, 4)));
    s.Body(Plain(kBrass, 20)).Add(lie(Slab({{-44, 36}, {-74, 52}, {-80, 40}, {-66, 24}}, 4, 1.5f)));
    s.Body(Glowing({0xFFC050, 0xFFE48A, 0xFFFFE0, 0.8f})).Add(lie(Egg({0, 8, 0}, {64, 26, 25.5f})));
    s.Body(Stone(kReefRock, 16))
        .Add(Boulder({-36, 0, 24}, {18, 11, 14}, 4))
        .Add(Boulder({46, -2, 18}, {22, 13, 14}, 8));
    s.Paint(p);
}

void ShellThrone(Picture& p) {
    Sculpture s;
    const Clay rose{0xB0405A, 0xFF9AA4, 0xFFECE0, 0.8f};
    const auto ribs = [](const Vec& q) { return 0.5f + 0.5f * std::cos(std::atan2(q.x, q.y - 34) * 17); };
    const Matter back =
        Matter([=](const Skin& skin) {
            const float away = std::hypot(skin.at.x, skin.at.y - 34);
            return Toned(Mix(rose, kPearl, Smooth(0.5f, 0.9f, 0.5f + 0.5f * std::sin(away * 0.3f)) * 0.6f),
                         0.5f - away * 0.008f);
        }).Carved(4, ribs);
    s.Body(back).Add(Egg({0, 84, -18}, {52, 56, 12}).Turned(0, 0, 0)).Cut(Block({0, 0, -18}, {200, 66, 60}));
    s.Body(Plain(kPearl, 30, 0.3f))
        .Add(Block({0, 16, 2}, {70, 30, 52}, 8))
        .Add(Block({0, 0, 4}, {92, 9, 70}, 4));
    s.Body(Plain({0x5A0A3A, 0xC82A6A, 0xFF9AB8, 0.3f}, 20)).Add(Block({0, 36, 4}, {58, 13, 44}, 6));
    s.Body(Polished(kOldGold));
    for (const float side : {-1.f, 1.f}) {
        s.Add(Tube(Bent({{side * 38, 4, 24},
                         {side * 40, 26, 24},
                         {side * 38, 46, 20},
                         {side * 42, 52, 2},
                         {side * 40, 56, -16}},
                        5),
                   5, 4),
              1);
        for (int i = 0; i < 16; ++i) {
            const float a = i * 0.5f, r = 8 * (1 - i / 18.f);
            s.Add(Ball({side * 39, 50 + std::sin(a) * r, 24 - std::cos(a) * r + 4}, 3.4f), 2);
        }
        s.Add(Cone({side * 40, -2, 30}, {side * 42, 8, 32}, 7, 5));
    }
    std::vector<Vec> rim;
    for (int i = 0; i <= 36; ++i) {
        const float a = -2.0f + i * 4.0f / 36;
        rim.push_back({std::sin(a) * 54, 84 + std::cos(a) * 58, -16});
    }
    s.Add(Tube(rim, 2.2f, 2.2f));
    s.Body(kPearl);
    for (int i = 0; i <= 8; ++i) {
        const float a = (i - 4) * 0.36f;
        s.Add(Ball({std::sin(a) * 55, 84 + std::cos(a) * 59, -14}, i == 4 ? 8.f : 5.f));
    }
    s.Body(Gem({0x0A2AA0, 0x2A9AF4, 0xB0F8FF, 1}, 60))
        .Add(Egg({0, 20, 28}, {8, 8, 4}))
        .Add(Ball({-22, 20, 28}, 4))
        .Add(Ball({22, 20, 28}, 4));
    s.Paint(p);
}

void GoldenOctopus(Picture& p) {
    Sculpture s;
    const Matter gold = Polished(kOldGold);
    s.Body(gold).Add(Egg({0, 88, -2}, {25, 31, 25})).Add(Ball({0, 62, 2}, 17), 10);
    for (int i = 0; i < 8; ++i) {
        const float a = (i + 0.5f) * kTurn / 8, side = i % 2 ? 1.f : -1.f;
        const Vec out{std::cos(a), 0, std::sin(a)}, across{-out.z, 0, out.x};
        std::vector<Vec> arm{out * 8 + Vec{0, 58, 2},
                             out * 24 + Vec{0, 40, 2},
                             out * 32 + Vec{0, 27, 2},
                             out * 46 + across * (side * 8) + Vec{0, 23, 2},
                             out * 54 + across * (side * 16) + Vec{0, 30, 2},
                             out * 48 + across * (side * 21) + Vec{0, 36, 2}};
        s.Add(Tube(Bent(arm, 6), 7.5f, 2), 5);
    }
    s.Body(Gem({0x0A6A4A, 0x2AE0A0, 0xD8FFF0, 1}, 120))
        .Add(Ball({-10, 76, 20}, 5))
        .Add(Ball({10, 76, 20}, 5));
    s.Body(Polished(kOldGold));
    for (int i = 0; i < 5; ++i) {
        const float a = i * kTurn / 5 + 0.3f;
        s.Add(Cone({std::cos(a) * 13, 113, std::sin(a) * 13 - 2},
                   {std::cos(a) * 16, 128, std::sin(a) * 16 - 2}, 2.4f, 1))
            .Add(Ball({std::cos(a) * 16, 130, std::sin(a) * 16 - 2}, 2.6f));
    }
    s.Add(Hoop({0, 113, -2}, 14, 2.8f));
    s.Body(Overgrown(Stone({0x1A2440, 0x4A5C84, 0xA8C0DC, 0.5f}, 30, 0.4f), kMoss, 0.2f, 24))
        .Add(Lathe({{0, -4}, {50, -4}, {50, 5}, {44, 7}, {42, 17}, {46, 20}, {0, 20}}));
    s.Paint(p);
}

void LostBoot(Picture& p) {
    Sculpture s;
    const Clay leather{0x3A1A10, 0x9A5A30, 0xE8B078, 0.45f};
    s.Body(Overgrown(Plain(leather, 16), kMoss, 0.25f, 22))
        .Add(Lathe({{0, 12}, {16, 12}, {16, 40}, {18, 70}, {19, 82}, {0, 82}}).Stretched({1, 1, 0.9f}), 6)
        .Add(Egg({16, 15, 0}, {34, 14, 15}), 8)
        .Add(Egg({0, 14, 0}, {19, 15, 15}), 8)
        .Add(Hoop({0, 83, 0}, 18, 3).Stretched({1, 1, 0.9f}), 1)
        .Cut(Cone({0, 50, 0}, {0, 100, 0}, 13, 15), 1);
    s.Body(Plain({0x1A0C0A, 0x4A2C20, 0x9A7458, 0.2f}, 12))
        .Add(Block({18, 2, 0}, {68, 6, 30}, 3))
        .Add(Block({-8, -1, 0}, {20, 9, 27}, 2));
    s.Body(Clay{0x8A6A4A, 0xF0DCB0, 0xFFFFF0, 0.2f});
    for (int i = 0; i < 4; ++i)
        s.Add(Ball({13 + (3 - i) * 1.5f, 34 + i * 10.f, 10.5f + i * 0.3f}, 2))
            .Add(Tube({{13 + (3 - i) * 1.5f, 34 + i * 10.f, 11}, {18 + (3 - i) * 1.5f, 38 + i * 10.f, 2}}, 1,
                      1));
    s.Body(Plain(kGreenWeed, 20));
    Dice dice(4);
    for (int i = 0; i < 11; ++i) {
        const float a = i * 2.4f;
        const Vec foot{std::cos(a) * 7, 70, std::sin(a) * 6}, out{std::cos(a), 0, std::sin(a)};
        s.Add(Blade({Bent({foot, foot + out * 6 + Vec{0, 26, 0},
                           foot + out * dice.Between(18, 30) + Vec{0, dice.Between(30, 50), 0}},
                          5),
                     {-out.z, 0, out.x},
                     8,
                     1.1f,
                     0.15f,
                     1}));
    }
    s.Body(kOrangeCoral).Add(Ball({6, 112, 12}, 5));
    for (int i = 0; i < 6; ++i)
        s.Add(Egg({6 + std::cos(i * 1.047f) * 7, 112 + std::sin(i * 1.047f) * 7, 11}, {4.6f, 4.6f, 2}));
    s.Paint(p);
}

// The last dry place down here
void IslandGlobe(Picture& p) {
    Sculpture s;
    s.Body(Wood({0x3A1208, 0x9A4A22, 0xF0A868, 0.6f}, {1, 0, 0}, 12))
        .Add(Lathe({{0, -4}, {44, -4}, {45, 4}, {38, 8}, {35, 17}, {38, 21}, {0, 21}}));
    s.Body(Polished(kOldGold)).Add(Hoop({0, 21, 0}, 36, 2.6f)).Add(Block({0, 10, 38}, {24, 8, 5}, 1.5f));
    s.Body(Plain({0x0A5AB0, 0x2AA8F0, 0xB0F4FF, 0.9f}, 10).Carved(1, [](const Vec& q) {
         return 0.5f + 0.5f * std::sin(q.x * 0.8f + q.z * 0.5f);
     })).Add(Lathe({{0, 21}, {34, 21}, {41, 38}, {0, 38}}));
    s.Body(Plain({0xB07A3A, 0xFFE09A, 0xFFFFE0, 0.05f}, 10)).Add(Egg({2, 38, 0}, {27, 9, 20}));
    s.Body(Wood({0x5A3A1A, 0xB88A48, 0xF4DC9A, 0.2f}, {0, 0, 1}, 9))
        .Add(Tube(Bent({{8, 44, 0}, {12, 62, 0}, {4, 84, 2}}, 6), 3, 2));
    s.Body(Plain({0x0A6A2A, 0x3AC84A, 0xD0FF9A, 0.4f}, 10));
    for (int i = 0; i < 9; ++i) {
        const Vec top{4, 84, 2}, out{std::cos(i * 0.7f), 0, std::sin(i * 0.7f)};
        s.Add(Blade({Bent({top, top + out * 11 + Vec{0, 6, 0}, top + out * 21 + Vec{0, -4, 0},
                           top + out * 24 + Vec{0, -12, 0}},
                          7),
                     {-out.z, 0, out.x},
                     6,
                     1,
                     0.12f,
                     1}));
    }
    s.Body(Plain(kBrass, 10)).Add(Ball({1, 80, 5}, 2.6f)).Add(Ball({7, 80, 5}, 2.6f));
    s.Body(Matter([](const Skin& skin) {
         return std::fmod(skin.at.x + 60, 6.f) < 3 ? Clay{0x9A0A2A, 0xFF4A5A, 0xFFC0B0, 0.3f} : kPearl;
     })).Add(Lathe(Curved({{14, 57}, {9, 63}, {0, 66}}), 0.7f).Moved({-15, 0, 4}));
    s.Body(kPearl)
        .Add(Cone({-15, 44, 4}, {-15, 66, 4}, 0.9f, 0.9f))
        .Add(Block({-14, 46, 9}, {15, 2, 6}, 0.8f));
    s.Body(Glass({0x6AB0E0, 0xD0F4FF, 0xFFFFFF, 1}))
        .Add(Ball({0, 62, 0}, 46))
        .Cut(Block({0, 0, 0}, {200, 42, 200}));
    s.Paint(p);
}

void Signpost(Picture& p) {
    Sculpture s;
    s.Body(Overgrown(Wood(kOldWood, {0, 1, 0}, 10), kMoss, 0.3f, 22))
        .Add(Tube({{0, -4, 0}, {1, 60, 0}, {-1, 122, 0}}, 5, 4));
    const Clay paints[] = {{0x6A2A10, 0xE0904A, 0xFFE0A8, 0.2f},
                           {0x0A4A6A, 0x4AB8D0, 0xD8FFFF, 0.2f},
                           {0x6A1A4A, 0xE07AA8, 0xFFE0F0, 0.2f}};
    for (int i = 0; i < 3; ++i) {
        const float side = i % 2 ? -1.f : 1.f, high = 104 - i * 25.f;
        s.Body(Overgrown(Wood(paints[i], {1, 0, 0}, 10), kMoss, 0.12f, 20))
            .Add(Slab({{-16, -9}, {44, -9}, {56, 0}, {44, 9}, {-16, 9}}, 5, 1)
                     .Turned(0, 0, (i - 1) * 5.f)
                     .Stretched({side, 1, 1})
                     .Moved({0, high, 6}));
    }
    s.Body(Stone(kReefRock, 14))
        .Add(Boulder({-10, 0, 8}, {16, 12, 13}, 5))
        .Add(Boulder({12, -1, 10}, {13, 10, 11}, 7));
    const Sight sight = s.Paint(p);
    // A fish, a wave and a treasure: no words, since its readers have none
    const auto sign = [&](const char* character, float x, float high) {
        const Point at = sight.Of({x, high, 9});
        p.Put(Picture(Emoji(character)).Recolor(0x1A1030, 0x3A2038, 0x6A4A50, 0.9f), at.x, at.y,
              16 * sight.unit, 0, 0.85f);
    };
    sign("🐟", 22, 103);
    sign("🌊", -22, 79);
    sign("💎", 22, 55);
}

constexpr Decoration kWrecks[] = {{"shipwreck", Shipwreck}, {"submarine", Submarine},
                                  {"throne", ShellThrone},  {"goldoctopus", GoldenOctopus},
                                  {"boot", LostBoot},       {"islandglobe", IslandGlobe},
                                  {"signpost", Signpost}};

}  // namespace

std::span<const Decoration> Wrecks() {
    return kWrecks;
}
