// What ships have lost.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

// Coins that lie one on the other, as a heap of this size
Solid Coins(const Vec& middle, float radius, float high, int count, int seed) {
    // The numbers come from the seed in a fixed order, so a heap looks the same at each call; one
    // more throw would shift the coins after it.
    Dice dice(seed);
    Solid coins;
    for (int i = 0; i < count; ++i) {
        // The root gives each coin the same area, and the golden angle of 2.39996 keeps them from
        // falling into rows. In a heap of 34 with radius 24 the first lies 2.9 from the middle and
        // the last 23.8.
        const float away = radius * std::sqrt((i + 0.5f) / count), around = i * 2.39996f;
        // High in the middle and nearly 0 at the edge: with high = 7 it falls from 6.9 to 0.1.
        const float up = high * (1 - away * away / (radius * radius));
        const float aboutZ = dice.Between(-35, 35), aboutX = dice.Between(-35, 35);
        // The outline begins and ends on the axis and has no wall, so it is a filled disc. Its rim
        // stands at 0.9 around a face at 0.5, on the upper side only. The tilt comes before the
        // move, while the coin is still at the origin.
        coins = coins + Lathe({{0, -0.9f},
                               {5.2f, -0.9f},
                               {5.6f, -0.5f},
                               {5.6f, 0.5f},
                               {5.2f, 0.9f},
                               {4.4f, 0.9f},
                               {4.2f, 0.5f},
                               {0, 0.5f}})
                            .Turned(aboutX, 0, aboutZ)
                            .Moved(middle + Vec{std::cos(around) * away, up + dice.Between(0, 2),
                                                std::sin(around) * away * 0.8f});
    }
    return coins;
}

void Amphora(Picture& p) {
    const Clay terracotta{0x5E1E1A, 0xD0683A, 0xFFC890, 0.2f}, paint{0x140E20, 0x3A2030, 0x80606A, 0.3f};
    // Jar and handles are modelled upright in one frame and then leaned together.
    const auto lean = [](const Solid& solid) { return solid.Turned(0, 0, -14).Moved({0, -6, 0}); };
    const Matter painted([=](const Skin& skin) {
        // Undoes the lean in reverse order, first the move and then the turn, so that the pattern
        // is laid out on the upright jar. Whoever changes the lean has to change this too.
        const Vec at = Turned(skin.at + Vec{0, 6, 0}, 0, 0, 14);
        // Nine is a whole number of waves, so the line meets itself at the back of the jar. The
        // two rings lie 13 to 16 above and below height 62, at 75 to 78 and at 46 to 49.
        const float band = std::abs(at.y - 62), wave = 5 * std::sin(std::atan2(at.x, at.z) * 9);
        const bool isPainted =
            (band > 13 && band < 16) || std::abs(at.y - 62 - wave) < 2.2f || std::abs(at.y - 92) < 1.6f;
        const float worn = Noise(skin.at, 12, 3);
        return Toned(Mix(terracotta, paint, isPainted ? Smooth(0.7f, 0.5f, worn) : 0),
                     (Noise(skin.at, 30, 4, 5) - 0.5f) * 1.2f);
    });
    Sculpture s;
    s.Body(Overgrown(painted, kMoss, 0.33f, 30))
        .Add(lean(Lathe(
            Curved({{5, 0}, {12, 10}, {27, 46}, {30, 66}, {21, 86}, {10, 97}, {9, 108}, {13, 114}}), 1.8f)));
    for (const float side : {-1.f, 1.f})
        s.Add(lean(Tube(
                  Bent({{side * 9, 104, 0}, {side * 24, 106, 0}, {side * 29, 92, 0}, {side * 23, 80, 0}}, 5),
                  2.6f, 2.6f)),
              2);
    s.Paint(p);
}

void BottlePost(Picture& p) {
    // Turned takes x, y and z in this order, so turning about z first and y second needs two
    // calls; a single one with both angles would point the bottle elsewhere. The parts below are
    // built upright around the y axis and share this step, which keeps them in line.
    const auto lie = [](const Solid& solid) {
        return solid.Turned(0, 0, -52).Turned(0, -16, 0).Moved({-40, -4, 0});
    };
    Sculpture s;
    s.Body(Plain({0x9A6A3A, 0xF6DCA0, 0xFFFBE0, 0.1f}, 12)).Add(lie(Cone({0, 18, 0}, {0, 62, 0}, 9, 9)));
    // The ring runs just beneath the skin of the roll, at 8.4 of 9, and is 1.8 thick, so 1.2 of it
    // stands out like a ribbon.
    s.Body(kRedCoral).Add(lie(Hoop({0, 40, 0}, 8.4f, 1.8f)));
    s.Body(Wood(kOldWood, {0, 1, 0}, 5)).Add(lie(Cone({0, 102, 0}, {0, 114, 0}, 4.6f, 5.6f)));
    s.Body(Glass({0x022A1A, 0x0E7A3A, 0x6AD890, 1}, 0.5f))
        .Add(lie(Lathe(Curved({{0, 2}, {17, 2}, {20, 6}, {20, 40}, {19, 66}, {8, 82}, {6, 94}, {6, 104}}))))
        .Add(lie(Hoop({0, 105, 0}, 5.5f, 2.4f)));
    s.Paint(p);
}

void Anchor(Picture& p) {
    Sculpture s;
    Solid anchor = Cone({0, 8, 0}, {0, 108, 0}, 6, 4.5f) + Cone({-26, 92, 0}, {26, 92, 0}, 4, 4) +
                   Ball({-28, 92, 0}, 6) + Ball({28, 92, 0}, 6) +
                   Hoop({0, 0, 0}, 10, 3.2f).Turned(90, 0, 0).Moved({0, 119, 0});
    std::vector<Vec> arms;
    for (int i = -8; i <= 8; ++i) {
        // The arc starts at the foot of the shank, (0, 8), and ends near (47, 40) on each side.
        // The flukes below are set at 48 and 40 by hand and have to follow when the arc changes.
        // Their turn has the opposite sign to the side, which tips the points outwards.
        const float a = i / 8.f * 1.25f;
        arms.push_back({std::sin(a) * 50, 54 - std::cos(a) * 46, 0});
    }
    anchor = anchor + Tube(arms, 5.5f, 5.5f);
    for (const float side : {-1.f, 1.f})
        anchor =
            anchor +
            Slab({{-10, -4}, {10, -4}, {0, 20}}, 7, 2).Turned(0, 0, side * -32).Moved({side * 48, 40, 0});
    // The anchor is joined upright as one Solid first, so a single turn and move lay it down with
    // its parts in place.
    s.Body(Overgrown(Metal(kIron, kRust, 16, 0.6f), kMoss, 0.3f, 24))
        .Add(anchor.Turned(-8, 24, 15).Moved({0, -8, 0}), 3);
    s.Body(Metal(kIron, kRust, 12, 0.6f));
    // Stretched while it still lies along the axes, then turned: the other way round the links
    // would be skewed. They stand and lie by turns.
    for (int i = 0; i < 9; ++i)
        s.Add(Hoop({0, 0, 0}, 4.6f, 1.7f)
                  .Stretched({1.4f, 1, 1})
                  .Turned(i % 2 ? 80 : 14, i * 14.f, 0)
                  .Moved({-34 - i * 6.2f, 2.5f, 16 + 9 * std::sin(i * 0.7f)}));
    s.Paint(p);
}

void Barrel(Picture& p) {
    const auto lie = [](const Solid& solid) {
        return solid.Turned(90, 0, 0).Turned(0, -38, 0).Moved({0, 28, 0});
    };
    // Where the barrel's axis points after the turns in lie, used for the grain and the grooves.
    // Both places have to be changed together.
    const Vec along = Turned(Turned({0, 1, 0}, 90, 0, 0), 0, -38, 0);
    const auto staves = [=](const Vec& q) {
        // What is left after removing the part along the axis is the way out from it; 28 is the
        // height to which lie lifts the barrel.
        const Vec out = q - Vec{0, 28, 0} - along * Dot(q - Vec{0, 28, 0}, along);
        // The angle around the axis is measured between upwards and sideways. Its cosine peaks 16
        // times on the way round, once for each groove, and being a whole number it closes without
        // a seam.
        return Smooth(0.93f, 1, std::cos(std::atan2(out.y, Dot(out, Cross(along, {0, 1, 0}))) * 16));
    };
    Sculpture s;
    s.Body(Overgrown(Wood(kOldWood, along, 14).Carved(1.6f, staves), kMoss, 0.35f, 26))
        .Add(lie(Lathe(Curved({{24, -36}, {30, -14}, {30, 14}, {24, 36}}), 1.8f)))
        .Add(lie(Lathe({{0, -31}, {24, -31}, {24, -28}, {0, -28}})));
    s.Body(Metal(kIron, kRust, 14, 0.6f));
    for (const float at : {-29.f, -14.f, 14.f, 29.f})
        s.Add(lie(Lathe(
            {{31.8f - std::abs(at) * 0.17f, at - 2.6f}, {31.8f - std::abs(at) * 0.17f, at + 2.6f}}, 1)));
    s.Body(Polished(kOldGold)).Add(Coins({34, 2, 34}, 24, 7, 34, 5));
    s.Paint(p);
}

void DiverHelmet(Picture& p) {
    // Hoops lie flat, so this stands one up to face the player; the side windows are turned from
    // there.
    const auto port = [](float radius) { return Hoop({0, 0, 0}, radius, 3.4f).Turned(90, 0, 0); };
    Sculpture s;
    // The side openings are cut along (40, 14), about 70 degrees away from the front, and their
    // rims below are turned by 70 and -70 to match. Change one and the other has to follow.
    s.Body(Metal(kBrass, kPatina, 30, 0.42f))
        .Add(Egg({0, 52, 0}, {37, 39, 36}))
        .Add(Lathe(Curved({{34, 22}, {36, 16}, {48, 6}, {54, -3}})), 5)
        .Cut(Cone({0, 54, 20}, {0, 54, 60}, 17, 17), 1)
        .Cut(Cone({20, 54, 8}, {60, 54, 22}, 12, 12), 1)
        .Cut(Cone({-20, 54, 8}, {-60, 54, 22}, 12, 12), 1);
    // Rims, rivets and grille
    s.Body(Metal(kBrass, kPatina, 30, 0.3f))
        .Add(port(18).Moved({0, 54, 34}))
        .Add(port(13).Turned(0, 70, 0).Moved({33, 54, 12}))
        .Add(port(13).Turned(0, -70, 0).Moved({-33, 54, 12}))
        .Add(Hoop({0, 21, 0}, 36, 3.6f))
        .Add(Cone({0, 88, 0}, {0, 96, 0}, 6, 5))
        .Add(Ball({0, 97, 0}, 7));
    for (int i = 0; i < 12; ++i)
        s.Add(Ball({std::sin(i * kTurn / 12) * 47, 9, std::cos(i * kTurn / 12) * 47}, 2.8f));
    // Set on the front of the large rim: the same radius of 18 around height 54, and 37.5 is its
    // middle at 34 plus about its thickness.
    for (int i = 0; i < 8; ++i)
        s.Add(Ball({std::sin(i * kTurn / 8) * 18, 54 + std::cos(i * kTurn / 8) * 18, 37.5f}, 2));
    for (const float x : {-8.f, 0.f, 8.f}) s.Add(Cone({x, 38, 35}, {x, 70, 35}, 1.3f, 1.3f));
    // Dark glass
    s.Body(Clay{0x061428, 0x123450, 0x4A9AC0, 1}).Add(Egg({0, 52, 0}, {33, 35, 32}));
    s.Paint(p);
}

void Cannon(Picture& p) {
    // Two calls again, because the turn about z has to come first. It lays the upright barrel down
    // towards x, leaving the muzzle 8 degrees up; the second swings it to the same 26 degrees as
    // the carriage.
    const auto aim = [](const Solid& solid) {
        return solid.Turned(0, 0, -82).Turned(0, 26, 0).Moved({-30, 36, -6});
    };
    Sculpture s;
    // Barrel
    s.Body(Overgrown(Metal(kIron, kRust, 18, 0.45f), kMoss, 0.25f, 24))
        .Add(aim(Lathe(Curved({{0, -12}, {5, -12}, {6, -7}, {4, -3}, {13, 0}, {16, 6}})) + Lathe({{16, 4},
                                                                                                  {16, 30},
                                                                                                  {14, 32},
                                                                                                  {13, 70},
                                                                                                  {11, 96},
                                                                                                  {14, 100},
                                                                                                  {14, 106},
                                                                                                  {8, 107},
                                                                                                  {8, 80},
                                                                                                  {0, 80}})),
             1)
        .Add(aim(Hoop({0, 31, 0}, 15.5f, 2.4f) + Hoop({0, 68, 0}, 12.8f, 2.2f)));
    // Carriage
    s.Body(Overgrown(Wood(kOldWood, {0.9f, 0, -0.44f}, 12), kMoss, 0.3f, 24));
    // The parts of the carriage are moved into place first and then turned about the origin, so
    // they swing round as one. The wheels stand from 18 to 24, just outside the cheeks, which end
    // at 17.
    for (const float side : {-14.f, 14.f})
        s.Add(
            Slab({{-42, 12}, {34, 12}, {34, 34}, {14, 34}, {8, 26}, {-14, 26}, {-20, 20}, {-42, 20}}, 6, 1.5f)
                .Moved({0, 0, side})
                .Turned(0, 26, 0));
    s.Add(Block({0, 16, 0}, {60, 6, 26}, 1).Turned(0, 26, 0));
    for (const float x : {-30.f, 24.f})
        for (const float side : {-21.f, 21.f})
            s.Add(Lathe({{0, -3}, {11, -3}, {11, 3}, {0, 3}})
                      .Turned(90, 0, 0)
                      .Moved({x, 10, side})
                      .Turned(0, 26, 0));
    // Balls
    s.Body(Metal(kIron, kRust, 12, 0.4f))
        .Add(Ball({58, 8, 26}, 9))
        .Add(Ball({74, 7, 20}, 9))
        .Add(Ball({66, 20, 22}, 9));
    s.Paint(p);
}

void ShipsWheel(Picture& p) {
    // The wheel is built around the origin, facing the player, and lifted only at the end, so
    // spokes can be laid out by angle alone.
    const auto lean = [](const Solid& solid) { return solid.Turned(-10, 16, 10).Moved({0, 46, 0}); };
    Sculpture s;
    s.Body(Overgrown(Wood({0x4A1E10, 0xA8602E, 0xF0B070, 0.35f}, {0.3f, 0.9f, 0}, 14), kMoss, 0.22f, 22))
        .Add(lean(Hoop({0, 0, 0}, 36, 5).Turned(90, 0, 0)), 1)
        .Add(lean(Lathe({{0, -6}, {10, -6}, {11, 0}, {10, 6}, {0, 6}}).Turned(90, 0, 0)));
    for (int i = 0; i < 8; ++i) {
        const Vec out{std::sin(i * kTurn / 8), std::cos(i * kTurn / 8), 0};
        // The spoke ends at 36 and the grip begins at 38; the rim, from 31 to 41, hides the gap
        // between them.
        s.Add(lean(Tube({out * 8, out * 22, out * 36}, 3.4f, 3) +
                   Tube(Bent({out * 38, out * 46, out * 54, out * 60}, 3), 2.6f, 4) + Ball(out * 24, 4.2f)),
              1);
    }
    // Turning the ring up carries its middle from z = 5 to y = -5, and the move brings it back to
    // 0. At 4.4 in front it stands out of the rim by 1.
    s.Body(Metal(kBrass, kPatina, 16, 0.35f))
        .Add(lean(Hoop({0, 0, 5}, 36, 1.6f).Turned(90, 0, 0).Moved({0, 5, 4.4f})))
        .Add(lean(Ball({0, 0, 6}, 5)));
    s.Paint(p);
}

void TreasureChest(Picture& p) {
    // The grooves depend on the height in the finished scene, one about every 12, so they stay
    // level on the opened lid too.
    const Matter boards =
        Overgrown(Wood({0x40180C, 0x9A5628, 0xE8A860, 0.2f}, {1, 0, 0}, 14)
                      .Carved(1.4f, [](const Vec& q) { return Smooth(0.9f, 1, std::cos(q.y * 0.52f)); }),
                  kMoss, 0.2f, 24);
    Sculpture s;
    // Box and lid
    s.Body(boards).Add(Block({0, 20, 0}, {88, 46, 52}, 2)).Cut(Block({0, 34, 0}, {80, 40, 44}, 1));
    // The lid is modelled shut, with its hinge on the x axis, because turns go about the origin.
    // The move then takes the hinge to the upper back edge of the box, 43 high and 26 back; a box
    // of another size needs other numbers here.
    const auto lid = [](const Solid& solid) { return solid.Turned(-62, 0, 0).Moved({0, 43, -26}); };
    // A full cylinder loses its lower half and its core, and the two large blocks cut off the
    // round ends at 44, flush with the box.
    s.Body(boards)
        .Add(lid(Cone({-42, 0, 26}, {42, 0, 26}, 26, 26)))
        .Cut(lid(Block({0, -40, 26}, {200, 80, 200})))
        .Cut(lid(Cone({-38, 0, 26}, {38, 0, 26}, 22, 22)))
        .Cut(lid(Block({144, 0, 26}, {200, 200, 200})))
        .Cut(lid(Block({-144, 0, 26}, {200, 200, 200})));
    // Fittings
    s.Body(Metal(kBrass, kPatina, 18, 0.3f));
    for (const float x : {-34.f, 34.f}) {
        s.Add(Block({x, 20, 0}, {9, 47.5f, 54}, 1.5f));
        std::vector<Vec> arch;
        for (int i = 0; i <= 10; ++i)
            arch.push_back({x, std::sin(i * kTurn / 20) * 27, 26 - std::cos(i * kTurn / 20) * 27});
        s.Add(lid(Tube(arch, 2.8f, 2.8f)));
    }
    // The straps are solid blocks through the whole chest, and this clears them from the inside,
    // where the treasure goes.
    s.Cut(Block({0, 36, 0}, {100, 46, 43})).Add(Block({0, 34, 27}, {16, 18, 5}, 2));
    // Keyhole
    s.Body(Clay{0x140A10, 0x2A1820, 0x5A4048, 0.2f})
        .Add(Ball({0, 36, 29}, 2.6f))
        .Add(Cone({0, 35, 29.4f}, {0, 29, 29.4f}, 1.2f, 1.6f));
    // Treasure
    s.Body(Polished(kOldGold))
        .Add(Egg({0, 34, 0}, {38, 16, 20}))
        .Add(Coins({0, 36, 1}, 37, 15, 120, 2))
        .Add(Coins({52, 1, 30}, 15, 3, 14, 7));
    s.Body(Gem(kRedCoral, 60)).Add(Ball({-14, 51, 14}, 5)).Add(Crystal({20, 46, 12}, {24, 58, 16}, 4));
    s.Body(kPearl).Add(Ball({4, 52, 15}, 4)).Add(Ball({-26, 46, 16}, 3.4f)).Add(Ball({30, 44, 15}, 3.6f));
    s.Paint(p);
}

void Bell(Picture& p) {
    // Each part of the bell is built upright and then gets the same tilt of 16 degrees and the
    // same move; a new part needs both, in this order. The tilt sinks one side of the mouth to
    // about -14 and lifts the other to 9.
    Sculpture s;
    s.Body(Overgrown(Metal(kBrass, kPatina, 26, 0.5f), kMoss, 0.15f, 24))
        .Add(Lathe(Curved({{0, 92}, {14, 91}, {20, 84}, {23, 62}, {28, 40}, {40, 22}, {44, 16}, {43, 12}}))
                 .Turned(0, 0, 16)
                 .Moved({0, -14, 0}),
             1)
        .Add((Hoop({0, 36, 0}, 30.5f, 1.6f) + Hoop({0, 76, 0}, 22.5f, 1.6f) + Hoop({0, 17, 0}, 43, 2.6f))
                 .Turned(0, 0, 16)
                 .Moved({0, -14, 0}),
             1)
        .Add(Hoop({0, 0, 0}, 9, 3).Turned(90, 0, 0).Moved({0, 100, 0}).Turned(0, 0, 16).Moved({0, -14, 0}),
             2);
    s.Body(Stone(kReefRock, 14))
        .Add(Boulder({-44, 0, 10}, {16, 11, 13}, 6))
        .Add(Boulder({46, -2, 14}, {13, 9, 11}, 8));
    s.Paint(p);
}

constexpr Decoration kTreasures[] = {{"amphora", Amphora},  {"bottle", BottlePost},   {"anchor", Anchor},
                                     {"barrel", Barrel},    {"helmet", DiverHelmet},  {"cannon", Cannon},
                                     {"wheel", ShipsWheel}, {"chest", TreasureChest}, {"bell", Bell}};

}  // namespace

std::span<const Decoration> Treasures() {
    // As with the stones, the table outlives the span.
    return kTreasures;
}
