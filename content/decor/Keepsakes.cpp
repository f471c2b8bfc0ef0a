// Small things with a story.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

// Each Body call opens a body in its own material, and the Adds and Cuts after it go to that body
// until the next Body. Only Paint, at the end, is given the picture. Block takes full lengths but
// Egg half ones: the 34 of the foot matches the 68 of the sole.
void LostBoot(Picture& p) {
    Sculpture s;
    const Clay leather{0x3A1A10, 0x9A5A30, 0xE8B078, 0.45f};
    s.Body(Overgrown(Plain(leather, 16), kMoss, 0.25f, 22))
        .Add(Lathe({{0, 12}, {16, 12}, {16, 40}, {18, 70}, {19, 82}, {0, 82}}).Stretched({1, 1, 0.9f}), 6)
        .Add(Egg({16, 15, 0}, {34, 14, 15}), 8)
        .Add(Egg({0, 14, 0}, {19, 15, 15}), 8)
        .Add(Hoop({0, 83, 0}, 18, 3).Stretched({1, 1, 0.9f}), 1)
        .Cut(Cone({0, 50, 0}, {0, 100, 0}, 13, 15), 1);
    // Sole
    s.Body(Plain({0x1A0C0A, 0x4A2C20, 0x9A7458, 0.2f}, 12))
        .Add(Block({18, 2, 0}, {68, 6, 30}, 3))
        .Add(Block({-8, -1, 0}, {20, 9, 27}, 2));
    // Laces
    s.Body(Clay{0x8A6A4A, 0xF0DCB0, 0xFFFFF0, 0.2f});
    for (int i = 0; i < 4; ++i)
        s.Add(Ball({13 + (3 - i) * 1.5f, 34 + i * 10.f, 10.5f + i * 0.3f}, 2))
            .Add(Tube({{13 + (3 - i) * 1.5f, 34 + i * 10.f, 11}, {18 + (3 - i) * 1.5f, 38 + i * 10.f, 2}}, 1,
                      1));
    // Who has moved in
    s.Body(Plain(kGreenWeed, 20));
    Dice dice(4);
    for (int i = 0; i < 11; ++i) {
        // 2.4 radians is close to the golden angle of 137.5 degrees, so the blades spread round
        // the opening and no two of the eleven line up.
        const float a = i * 2.4f;
        // The roots stand at 70, inside the shaft that is hollowed from 50 up, so they start below
        // the rim. out is level and one unit long.
        const Vec foot{std::cos(a) * 7, 70, std::sin(a) * 6}, out{std::cos(a), 0, std::sin(a)};
        const float high = dice.Between(30, 50), reach = dice.Between(18, 30);
        s.Add(Blade({Bent({foot, foot + out * 6 + Vec{0, 26, 0}, foot + out * reach + Vec{0, high, 0}}, 5),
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

void Signpost(Picture& p) {
    Sculpture s;
    s.Body(Overgrown(Wood(kOldWood, {0, 1, 0}, 10), kMoss, 0.3f, 22))
        .Add(Tube({{0, -4, 0}, {1, 60, 0}, {-1, 122, 0}}, 5, 4));
    const Clay paints[] = {{0x6A2A10, 0xE0904A, 0xFFE0A8, 0.2f},
                           {0x0A4A6A, 0x4AB8D0, 0xD8FFFF, 0.2f},
                           {0x6A1A4A, 0xE07AA8, 0xFFE0F0, 0.2f}};
    for (int i = 0; i < 3; ++i) {
        // The boards hang at 104, 79 and 54. side is -1 for the middle one alone, and Stretched
        // then mirrors it to point the other way. Tilt and mirror come before Moved, so they act
        // about the board's own origin at the post.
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
    // Paint has to come first: its Sight tells where a point of the sculpture landed in the
    // picture, and the signs go flat on top of the painted boards.
    const Sight sight = s.Paint(p);
    // A fish, a wave and a treasure: no words, since its readers have none
    const auto sign = [&](const char* character, float x, float high) {
        const Point at = sight.Of({x, high, 9});
        p.Put(Picture(Emoji(character)).Recolor(0x1A1030, 0x3A2038, 0x6A4A50, 0.9f), at.x, at.y,
              16 * sight.unit, 0, 0.85f);
    };
    // Kept in step by hand with the board loop: heights close to 104, 79 and 54, and a negative x
    // for the mirrored middle board.
    sign("🐟", 22, 103);
    sign("🌊", -22, 79);
    sign("💎", 22, 55);
}

// The last dry place down here
void IslandGlobe(Picture& p) {
    Sculpture s;
    // Foot
    s.Body(Wood({0x3A1208, 0x9A4A22, 0xF0A868, 0.6f}, {1, 0, 0}, 12))
        .Add(Lathe({{0, -4}, {44, -4}, {45, 4}, {38, 8}, {35, 17}, {38, 21}, {0, 21}}));
    s.Body(Polished(kOldGold)).Add(Hoop({0, 21, 0}, 36, 2.6f)).Add(Block({0, 10, 38}, {24, 8, 5}, 1.5f));
    // Sea and island
    s.Body(Plain({0x0A5AB0, 0x2AA8F0, 0xB0F4FF, 0.9f}, 10).Carved(1, [](const Vec& q) {
         return 0.5f + 0.5f * std::sin(q.x * 0.8f + q.z * 0.5f);
     })).Add(Lathe({{0, 21}, {34, 21}, {41, 38}, {0, 38}}));
    // Centred on the water level of 38, so the upper half shows, up to 47. The palm starts at 44,
    // inside the sand, which leaves no gap at its foot.
    s.Body(Plain({0xB07A3A, 0xFFE09A, 0xFFFFE0, 0.05f}, 10)).Add(Egg({2, 38, 0}, {27, 9, 20}));
    // Palm
    s.Body(Wood({0x5A3A1A, 0xB88A48, 0xF4DC9A, 0.2f}, {0, 0, 1}, 9))
        .Add(Tube(Bent({{8, 44, 0}, {12, 62, 0}, {4, 84, 2}}, 6), 3, 2));
    s.Body(Plain({0x0A6A2A, 0x3AC84A, 0xD0FF9A, 0.4f}, 10));
    // Nine steps of 0.7 radians make 6.3, almost exactly a full turn. top repeats the last point
    // of the trunk and must move with it.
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
    // Parasol and deck chair
    s.Body(Matter([](const Skin& skin) {
         // Stripes three units wide: x = -16 gives 44, remainder 2, red; x = -14 gives 46,
         // remainder 4, pearl. fmod keeps the sign of its first argument, so the 60 holds it
         // positive; a negative remainder would always be below 3 and lose the stripes.
         return std::fmod(skin.at.x + 60, 6.f) < 3 ? Clay{0x9A0A2A, 0xFF4A5A, 0xFFC0B0, 0.3f} : kPearl;
     })).Add(Lathe(Curved({{14, 57}, {9, 63}, {0, 66}}), 0.7f).Moved({-15, 0, 4}));
    s.Body(kPearl)
        .Add(Cone({-15, 44, 4}, {-15, 66, 4}, 0.9f, 0.9f))
        .Add(Block({-14, 46, 9}, {15, 2, 6}, 0.8f));
    // The ball would reach down to 16. The block, 42 high about zero, cuts it off at 21, level
    // with the top of the foot.
    s.Body(Glass({0x4A9AD0, 0x9AD8F4, 0xC8F0FF, 1}, 0.88f))
        .Add(Ball({0, 62, 0}, 46))
        .Cut(Block({0, 0, 0}, {200, 42, 200}));
    s.Paint(p);
}

// The octopus at home takes his tea at five.
void TeapotHouse(Picture& p) {
    Sculpture s;
    const Clay china{0x2A5AA8, 0xBCE4F8, 0xFFFFFF, 0.95f}, blue{0x0A1A7A, 0x2A5AD0, 0x8AC0FF, 0.9f};
    const Matter painted([=](const Skin& skin) {
        // With the higher edge first, Smooth falls as its input grows, so the blue lies where Dots
        // is below 0.22 and has faded out by 0.3.
        const float dots = Smooth(0.3f, 0.22f, Dots(skin.at, 17, 6));
        const bool isBand = std::abs(skin.at.y - 66) < 2 || std::abs(skin.at.y - 14) < 2;
        return Mix(china, blue, isBand ? 1 : dots);
    });
    // Pot
    s.Body(painted)
        .Add(Egg({0, 40, 0}, {44, 38, 40}))
        .Add(Lathe({{0, -4}, {26, -4}, {28, 4}, {24, 8}, {0, 8}}), 3)
        .Add(Tube(Bent({{36, 30, 0}, {56, 38, 0}, {62, 56, 0}, {76, 70, 0}}, 6), 11, 6), 6)
        .Add(Tube(Bent({{-38, 58, 0}, {-60, 66, 0}, {-70, 44, 0}, {-56, 24, 0}, {-38, 26, 0}}, 6), 5, 5), 3)
        .Cut(Ball({77, 71, 0}, 4.5f), 1)
        .Cut(Block({-12, 8, 40}, {18, 22, 40}) + Cone({-12, 19, 20}, {-12, 19, 60}, 9, 9), 1)
        .Cut(Cone({16, 46, 20}, {16, 46, 60}, 7.5f, 7.5f), 1);
    // Lid
    s.Body(kRedPaint)
        .Add(Lathe(Curved({{0, 76}, {28, 74}, {30, 77}, {22, 85}, {8, 89}, {0, 89}})))
        .Add(Ball({0, 93, 0}, 6));
    // The pot is not hollow. This dark egg has the same centre and is 5 smaller each way, and as a
    // body of its own it is not touched by the pot's cuts, so door and window open onto darkness.
    s.Body(Clay{0x14082A, 0x3A2048, 0x7A5088, 0.3f}).Add(Egg({0, 40, 0}, {39, 33, 35}));
    // Window
    s.Body(Glowing({0xFFB040, 0xFFE08A, 0xFFFFE0, 0.4f})).Add(Cone({16, 46, 30}, {16, 46, 34}, 7.5f, 7.5f));
    s.Body(Wood(kOldWood, {0, 1, 0}, 8))
        .Add(Cone({16, 38, 37.5f}, {16, 54, 36}, 1, 1))
        .Add(Cone({8, 46, 37.5f}, {24, 46, 36}, 1, 1))
        .Add(Hoop({0, 0, 0}, 8, 1.5f).Turned(90, 0, 0).Turned(0, 20, 0).Moved({16, 46, 37}));
    const Clay octopus{0x8A1A6A, 0xF05AA0, 0xFFD0E0, 0.7f};
    // Who lives there
    s.Body(Polyps(octopus, 5))
        .Add(Ball({-12, 13, 32}, 8), 2)
        .Add(Tube(Bent({{-16, 6, 36}, {-24, 2, 48}, {-34, 4, 50}, {-37, 10, 48}}, 5), 3.4f, 1.4f), 2)
        .Add(Tube(Bent({{-8, 6, 36}, {-2, 2, 50}, {8, 3, 54}, {13, 8, 52}}, 5), 3.4f, 1.4f), 2);
    s.Body(kEnamel).Add(Ball({-15, 16, 38.5f}, 2.8f)).Add(Ball({-8.6f, 16, 38.5f}, 2.8f));
    // The pupils reach z 42 and the whites 41.3; set further back they would vanish inside them.
    s.Body(kInk).Add(Ball({-14.5f, 16, 40.6f}, 1.4f)).Add(Ball({-8.2f, 16, 40.6f}, 1.4f));
    s.Paint(p);
}

constexpr Decoration kKeepsakes[] = {
    {"boot", LostBoot}, {"signpost", Signpost}, {"islandglobe", IslandGlobe}, {"teapot", TeapotHouse}};

}  // namespace

// The table has static storage, so the span stays valid after the return. A new piece needs its
// row there to be handed out.
std::span<const Decoration> Keepsakes() {
    return kKeepsakes;
}
