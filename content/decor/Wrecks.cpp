// Large things that came down from above.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

const Clay kSail{0x6A6488, 0xD8CCB8, 0xFFFBEC, 0.05f};

// Planks that run along the ship
Matter Hull(const Clay& clay) {
    return Overgrown(Wood(clay, {1, 0, 0}, 16)
                         .Carved(1.3f,
                                 [](const Vec& q) {
                                     // Only the crests of the cosine pass 0.88, which makes narrow
                                     // seams about 7.4 apart. The x * x term bends them upwards to
                                     // bow and stern, by 22 at x = 100.
                                     return Smooth(0.88f, 1, std::cos((q.y - q.x * q.x * 0.0022f) * 0.85f));
                                 }),
                     kMoss, 0.36f, 34);
}

void Shipwreck(Picture& p) {
    // The ship is built level, with x along its length and y up, and every part of it goes through
    // here to get the same pose. Turns do not commute, so their order matters. Coral and rocks
    // skip it and stay upright on the ground.
    const auto lie = [](const Solid& solid) {
        return solid.Turned(13, 0, 0).Turned(0, 20, 0).Turned(0, 0, -7).Moved({0, 6, 0});
    };
    Sculpture s;
    // A hull is an egg cut flat, higher at both ends
    const auto above = [](float deck) {
        const auto distance = [=](const Vec& q) {
            // Negative above the deck line, so cutting with this solid removes what is over it.
            // The line is at 53.1 for x = 60 with deck = 38, and jumps up by 13 behind x = -44.
            // The factor 0.7 makes up for the slope of the curve, which would otherwise overstate
            // the distance near the ends.
            return (deck + q.x * q.x * 0.0042f + (q.x < -44 ? 13 : 0) - q.y) * 0.7f;
        };
        // The box has to hold all of the hull that is to be cut, which reaches 104 along x and 88
        // up.
        return Solid::Of(distance, {-130, -40, -60}, {130, 130, 60});
    };
    // Hull and bowsprit
    s.Body(Hull({0x30160C, 0x8A5228, 0xE4A868, 0.15f}))
        .Add(lie(Egg({0, 40, 0}, {104, 48, 32})))
        .Cut(lie(above(38)), 0.5f)
        .Cut(lie(Egg({0, 46, 0}, {97, 43, 27})))
        .Cut(lie(Boulder({34, 16, 34}, {15, 13, 18}, 5)))
        .Cut(lie(Boulder({-26, 22, 34}, {9, 8, 16}, 9)))
        .Add(lie(Block({0, 31, 0}, {150, 3, 46}, 0.5f)))
        .Add(lie(Tube(Bent({{92, 52, 0}, {112, 66, 0}, {138, 76, 0}}, 4), 4, 2)), 2);
    // Rail and portholes
    s.Body(Metal(kBrass, kPatina, 20, 0.4f));
    std::vector<Vec> rail;
    for (int i = -16; i <= 18; ++i) {
        const float x = i * 5.2f;
        if (x < -44) continue;
        // Half the width of the hull's egg at this x, from its radii 104 and 32: 27.7 at x = 52.
        // The max keeps the root from a negative number if the rail is ever made longer than the
        // hull. The height below is the deck line plus 1.
        const float side = std::sqrt(std::max(0.f, 1 - x * x / (104 * 104.f))) * 32;
        rail.push_back({x, 39 + x * x * 0.0042f, side * 0.98f});
    }
    s.Add(lie(Tube(rail, 1.6f, 1.6f)));
    // The hull narrows towards the stern, so the hoop at -74 sits 5 further in than the one at
    // -60. Hoops lie flat until the turn about x.
    for (const float x : {-74.f, -60.f})
        s.Add(lie(Hoop({0, 0, 0}, 5, 1.5f).Turned(90, 0, 0).Moved({x, 46, 20 - (x < -70 ? 5.f : 0.f)})));
    // Masts, yards and crow's nest
    s.Body(Wood(kOldWood, {0, 1, 0}, 10))
        .Add(lie(Tube(Bent({{18, 28, 0}, {20, 90, 0}, {24, 142, 0}}, 4), 4.4f, 3)))
        .Add(lie(Tube(Bent({{-34, 28, 0}, {-33, 74, 0}, {-36, 96, 2}}, 4), 4.2f, 3.4f)))
        .Add(lie(Cone({-20, 112, 0}, {64, 122, 0}, 2.4f, 2.4f)))
        .Add(lie(Cone({-12, 74, 0}, {56, 80, 0}, 2.4f, 2.4f)))
        .Add(lie(Lathe({{0, 0}, {8, 0}, {10, 9}, {0, 9}}).Moved({22, 130, 0})));
    // What the years have left of a sail
    const Solid holes = Boulder({44, 92, 0}, {12, 9, 30}, 2) + Boulder({4, 84, 0}, {9, 12, 30}, 6) +
                        Boulder({28, 106, 0}, {7, 6, 30}, 4) + Boulder({58, 82, 0}, {12, 14, 30}, 7);
    // The upper corners follow the upper yard and the lower ones hang near the lower yard, with
    // the sail 3 in front of both. The holes are 30 deep to each side, so they go right through,
    // and they take the same pose as the sail.
    s.Body(Plain(kSail, 24, 0.8f))
        .Add(lie(Slab({{-18, 111}, {62, 120}, {56, 80}, {40, 82}, {30, 76}, {12, 80}, {-10, 74}}, 1.6f, 0.4f)
                     .Moved({0, 0, 3})))
        .Cut(lie(holes));
    // Flag
    s.Body(Plain({0x1A0A2A, 0x3A2A4A, 0x8A7A9A, 0.1f}, 10))
        .Add(lie(Slab({{24, 146}, {24, 162}, {44, 158}, {38, 153}, {46, 146}}, 1.4f, 0.3f)));
    // Joined into one before the part is opened, because Polyps needs the tips of both corals.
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
    // Hull, fittings and light share this pose; the rocks do not.
    const auto lie = [](const Solid& solid) {
        return solid.Turned(0, 22, 0).Turned(0, 0, 5).Moved({0, 21, 0});
    };
    const Clay red{0x7A1020, 0xE84A30, 0xFFC090, 0.8f};
    const Matter rivets = Metal(red, kRust, 26, 0.3f);
    // Hull and tower
    s.Body(rivets)
        .Add(lie(Egg({0, 8, 0}, {72, 31, 30})))
        .Add(lie(Lathe(Curved({{0, 0}, {20, 0}, {18, 10}, {16, 24}, {17, 27}, {0, 28}}))
                     .Stretched({1.3f, 1, 0.8f})
                     .Moved({4, 33, 0})),
             4)
        .Cut(lie(Cone({-30, 10, 10}, {-30, 10, 50}, 11, 11)), 1)
        .Cut(lie(Cone({4, 10, 10}, {4, 10, 50}, 11, 11)), 1)
        .Cut(lie(Cone({38, 10, 10}, {38, 10, 50}, 9, 9)), 1);
    // Rims, periscope and screw
    s.Body(Metal(kBrass, kPatina, 18, 0.3f));
    // These match the three cones cut from the hull: the same x and the same radii of 11, 11 and
    // 9. The z follows the curve of the hull, so it is smaller at 38. Change a window in both
    // places.
    for (const auto& [x, z, size] : {std::tuple(-30.f, 28.f, 11.f), {4.f, 30.f, 11.f}, {38.f, 25.f, 9.f}})
        s.Add(lie(Hoop({0, 0, 0}, size, 3).Turned(90, 0, 0).Moved({x, 10, z})));
    s.Add(lie(Tube(Bent({{10, 58, 0}, {10, 78, 0}, {12, 84, 2}, {22, 85, 5}}, 5), 3, 3)))
        .Add(lie(Hoop({0, 0, 0}, 3.6f, 1.2f).Turned(0, 0, 90).Moved({24, 85, 5})));
    // The blade is turned about x while it still stands on the axis, then moved to the shaft. The
    // other way round it would circle far from the shaft.
    for (int i = 0; i < 4; ++i)
        s.Add(lie(Egg({0, 13, 0}, {3, 13, 6}).Turned(i * 90 + 28.f, 0, 0).Moved({-80, 8, 0})));
    s.Add(lie(Cone({-70, 8, 0}, {-84, 8, 0}, 5, 4)));
    s.Body(Plain(kBrass, 20)).Add(lie(Slab({{-44, 36}, {-74, 52}, {-80, 40}, {-66, 24}}, 4, 1.5f)));
    // Light inside
    s.Body(Glowing({0xFFC050, 0xFFE48A, 0xFFFFE0, 0.8f})).Add(lie(Egg({0, 8, 0}, {64, 26, 25.5f})));
    s.Body(Stone(kReefRock, 16))
        .Add(Boulder({-36, 0, 24}, {18, 11, 14}, 4))
        .Add(Boulder({46, -2, 18}, {22, 13, 14}, 8));
    s.Paint(p);
}

void FlyingSaucer(Picture& p) {
    Sculpture s;
    const auto lean = [](const Solid& solid) { return solid.Turned(8, 0, 17).Moved({0, 26, 0}); };
    s.Body(Metal({0x3A4A7A, 0xB0C4DC, 0xFFFFFF, 1}, {0x2A4A6A, 0x7AA0B0, 0xD8F0F0, 0.5f}, 30, 0.3f))
        .Add(lean(
            Lathe(Curved({{0, -14}, {24, -12}, {54, -3}, {66, 2}, {60, 7}, {34, 15}, {27, 18}, {0, 18}}))));
    s.Body(Metal(kBrass, kPatina, 20, 0.2f)).Add(lean(Hoop({0, 17, 0}, 28, 2.6f)));
    const Clay lamps[] = {{0xFF5A20, 0xFFA040, 0xFFFFC0, 1},
                          {0x20C8FF, 0x70F0FF, 0xFFFFFF, 1},
                          {0x60E020, 0xB0FF60, 0xFFFFE0, 1}};
    // Each lamp opens its own part because the colour belongs to the part. 15 is a multiple of 3,
    // so the colours also alternate where the ring closes.
    for (int i = 0; i < 15; ++i) {
        const float a = i * kTurn / 15;
        // Lamps
        s.Body(Glowing(lamps[i % 3])).Add(lean(Ball({std::cos(a) * 50, 8.6f, std::sin(a) * 50}, 4.2f)));
    }
    const Clay green{0x1A7A2A, 0x7AE04A, 0xF0FFB0, 0.6f};
    // Pilot
    s.Body(green).Add(lean(Egg({0, 29, 2}, {10, 11, 9}) + Cone({0, 16, 0}, {0, 26, 0}, 9, 5) +
                           Cone({-5, 38, 2}, {-9, 45, 2}, 1.2f, 1) + Cone({5, 38, 2}, {9, 45, 2}, 1.2f, 1) +
                           Ball({-9, 46, 2}, 2.2f) + Ball({9, 46, 2}, 2.2f)),
                      2);
    s.Body(kInk).Add(lean(Egg({-4.5f, 30, 10}, {3, 4, 2}) + Egg({4.5f, 30, 10}, {3, 4, 2})));
    // The block reaches up to y = 18, the middle of the egg, and leaves only the upper half as a
    // dome. Its top is at 51, and the pilot's feelers end at 48.2, so a taller pilot needs a
    // taller dome.
    s.Body(Glass({0x2A8AC8, 0x8AD8F0, 0xC8F4FF, 1}, 0.86f))
        .Add(lean(Egg({0, 18, 0}, {27, 33, 27})))
        .Cut(lean(Block({0, -20, 0}, {100, 76, 100})));
    s.Body(Stone(kReefRock, 14))
        .Add(Boulder({-62, -2, 12}, {14, 11, 12}, 4))
        .Add(Boulder({-42, -4, 32}, {12, 9, 10}, 8))
        .Add(Boulder({36, 0, 20}, {17, 12, 14}, 2));
    s.Paint(p);
}

constexpr Decoration kWrecks[] = {
    {"shipwreck", Shipwreck}, {"submarine", Submarine}, {"saucer", FlyingSaucer}};

}  // namespace

std::span<const Decoration> Wrecks() {
    return kWrecks;
}
