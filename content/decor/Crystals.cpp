// Stones that are worth a second look.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

const Clay kViolet{0x3A0A7A, 0x9A4AF0, 0xF0C8FF, 1}, kIce{0x0A4AA0, 0x4ACCF8, 0xF0FFFF, 1},
    kEmerald{0x04583A, 0x20D088, 0xD0FFE0, 1};

void Amethyst(Picture& p) {
    Sculpture s;
    s.Body(Gem(kViolet, 100));
    // Each row is the tip of a crystal, x, y and z, and its radius. The foot lies at a quarter of
    // x and half of z, so the crystals fan out from a narrow place: the tip at 38, 70, 4 belongs
    // to a foot at 9.5, -8, 2.
    const float tips[][4] = {{4, 104, 0, 13},  {-34, 78, 6, 10}, {38, 70, 4, 11},
                             {-58, 46, 14, 8}, {62, 38, 12, 8},  {-14, 60, 26, 9},
                             {22, 48, 28, 8},  {-36, 34, 32, 6}, {44, 26, 32, 6}};
    for (const auto& [x, y, z, radius] : tips) s.Add(Crystal({x * 0.25f, -8, z * 0.5f}, {x, y, z}, radius));
    s.Body(Stone(kSlate, 16))
        .Add(Boulder({0, 0, 4}, {38, 13, 26}, 7))
        .Add(Boulder({-34, -2, 16}, {20, 11, 16}, 9), 3)
        .Add(Boulder({36, -2, 18}, {18, 10, 14}, 3), 3);
    s.Paint(p);
}

void Geode(Picture& p) {
    Sculpture s;
    Dice dice(8);
    const Matter crust = Overgrown(Stone({0x3A2A3A, 0x8A7078, 0xDCC8C0, 0.08f}, 18, 1.1f), kMoss, 0.25f, 26);
    // The stone is built upright around the origin with its opening towards z, then turned and
    // lifted. Shell, cuts, rings and crystals all have to go through this, or they would no longer
    // fit into each other.
    const auto face = [](const Solid& solid) { return solid.Turned(-8, -12, 0).Moved({0, 40, 0}); };
    s.Body(crust)
        .Add(face(Boulder({0, 0, -6}, {52, 46, 40}, 33)))
        .Cut(face(Block({0, 0, 56}, {140, 140, 84})))
        .Cut(face(Egg({0, 0, 14}, {38, 32, 32})), 2)
        .Add(Boulder({52, 2, 12}, {14, 10, 12}, 3));
    // The outer ring spans 41 to 36 across and the inner one 37 to 31, so they overlap by 1 and
    // leave no gap. Their front cut lies at 56.5 instead of 56, which lets them stand out half a
    // unit from the crust.
    const Clay rings[] = {{0x6A5A9A, 0xE8E0F8, 0xFFFFFF, 0.7f}, {0x2A3AA0, 0x7AA0F4, 0xE0F4FF, 0.8f}};
    for (int i = 0; i < 2; ++i)
        s.Body(Plain(rings[i], 12))
            .Add(face(Egg({0, 0, 10 - i * 3.f}, {41 - i * 4.f, 35 - i * 4.f, 30})))
            .Cut(face(Egg({0, 0, 16}, {36 - i * 5.f, 30 - i * 5.f, 33})))
            .Cut(face(Block({0, 0, 56.5f}, {140, 140, 84})));
    s.Body(Gem(kViolet, 84));
    for (int i = 0; i < 90; ++i) {
        const float a = i * 2.39996f, away = std::sqrt((i + 0.5f) / 90);
        // The feet line a bowl: the depth goes from -14 in the middle to 10 at the edge. The tips
        // shrink to 0.7 of the foot's place, which leans the crystals in towards the axis.
        const Vec foot{std::cos(a) * away * 32, std::sin(a) * away * 27, -14 + 24 * away * away};
        const Vec to = foot * 0.7f + Vec{0, 0, dice.Between(6, 14)};
        s.Add(face(Crystal(foot, to, dice.Between(2.6f, 4.6f))));
    }
    s.Paint(p);
}

void HeartStone(Picture& p) {
    Sculpture s;
    const Clay rose{0x8A1A4A, 0xF06A8A, 0xFFD8D8, 0.55f};
    std::vector<Corner> heart;
    for (int i = 0; i < 40; ++i) {
        // The well-known heart curve of sines and cosines, scaled. At t = 0 it gives y = 12, the
        // notch, and after half a turn y = -40, the point, which Moved lifts to the ground. The
        // loop stops before a full turn, so the first corner isn't repeated.
        const float t = i * kTurn / 40, c = std::sin(t);
        heart.push_back({38 * c * c * c, 31 * std::cos(t) - 12 * std::cos(2 * t) - 5 * std::cos(3 * t) -
                                             2 * std::cos(4 * t)});
    }
    s.Body(Overgrown(Stone(rose, 30, 0.55f), kMoss, 0.14f, 28))
        .Add(Slab(heart, 34, 13).Turned(-6, -14, 7).Moved({0, 40, 0}), 3);
    s.Body(Overgrown(Stone(kSlate, 16), kMoss, 0.3f, 24))
        .Add(Boulder({-22, 0, 10}, {24, 13, 18}, 4))
        .Add(Boulder({24, -2, 14}, {20, 12, 15}, 8))
        .Add(Boulder({0, -4, 26}, {15, 10, 11}, 2));
    s.Paint(p);
}

void Ammonite(Picture& p) {
    Sculpture s;
    const Clay sand{0x5A3A38, 0xC89870, 0xFFE8BC, 0.08f}, fossil{0x6A4A3A, 0xE8C898, 0xFFFBE4, 0.25f};
    // Rock and fossil share this lean, so the spiral stays flat on the face of the rock.
    const auto lean = [](const Solid& solid) { return solid.Turned(-12, -10, 0).Moved({0, 44, 0}); };
    s.Body(Overgrown(Stone(sand, 24, 0.6f), kMoss, 0.3f, 30))
        .Add(lean(Boulder({0, 0, -8}, {58, 52, 20}, 14)))
        .Add(Boulder({-50, 0, 20}, {16, 11, 13}, 5));
    Solid spiral;
    for (int i = 0; i < 66; ++i) {
        // A logarithmic spiral of 66 balls, nearly 2.8 turns, with r growing from 4 to about 36.
        // Steps and balls grow with r alike: the centres lie some 0.27 r apart and the radius is
        // 0.33 r, so neighbours overlap at every size and leave the ribs of a shell.
        const float a = i * 0.27f, r = 4 * std::exp(a * 0.125f);
        spiral = spiral + Ball({std::cos(a) * r, std::sin(a) * r, 10}, r * 0.33f);
    }
    s.Body(Plain(fossil, 18, 0.9f)).Add(lean(spiral.Stretched({1.02f, 1.02f, 0.9f})), 0.8f);
    s.Paint(p);
}

void TurtleRock(Picture& p) {
    Sculpture s;
    // Head and feet use this matter as it is. The plates are carved into a copy for the shell.
    const Matter rock = Stone({0x2A3A4A, 0x7A9090, 0xD8E8D8, 0.1f}, 18, 0.7f);
    const auto plates = [](const Vec& q) { return Smooth(0.42f, 0.6f, Dots(q, 24, 4)); };
    // Shell
    s.Body(Overgrown(Matter(rock).Carved(2.6f, plates), kMoss, 0.62f, 30)).Add(Egg({0, 24, 0}, {54, 36, 42}));
    // Head, feet and tail
    s.Body(rock)
        .Add(Cone({44, 20, 14}, {66, 32, 20}, 12, 12))
        .Add(Ball({72, 34, 21}, 15), 5)
        .Add(Egg({34, 4, 34}, {18, 9, 14}), 2)
        .Add(Egg({-34, 4, 34}, {18, 9, 14}), 2)
        .Add(Cone({-48, 14, 0}, {-68, 8, 2}, 7, 2), 2);
    // Eyes
    s.Body(kPearl).Add(Ball({75, 39, 33}, 4.4f)).Add(Ball({84, 38, 27}, 4));
    // The pupils lie a little over 3 from the centres of the eyes. With their radii of 2.2 and 2
    // they come out of eyeballs of 4.4 and 4; further in they would vanish.
    s.Body(Clay{0x080818, 0x202038, 0x7070A0, 1})
        .Add(Ball({76, 39.5f, 36}, 2.2f))
        .Add(Ball({86.6f, 38.5f, 29}, 2));
    // The top of the shell is at 60, and the tree begins at 56, so its root stays inside the stone
    // even where the plates are carved 2.6 deep.
    const Branches tree = Grow({34, 0.75f, 0.75f, 0.4f, 1, 2, 2}, {-6, 56, 0}, {0.15f, 1, 0}, 15, 3.6f, 6);
    // A tree that has found a good place
    s.Body(Wood(kOldWood, {0, 1, 0}, 8)).Add(tree.wood, 1);
    s.Body(Matter([](const Skin& skin) {
               return Toned(kMoss, (Noise(skin.at, 5, 2) - 0.35f) * 1.8f);
           }).Carved(2, [](const Vec& q) { return Noise(q, 5, 2, 8); }));
    // One cushion of leaves for each tip of the tree, so a change to its growth changes the crown,
    // too.
    for (const Vec& tip : tree.tips) s.Add(Egg(tip + Vec{0, 3, 0}, {13, 9, 12}), 2);
    s.Paint(p);
}

void Meteor(Picture& p) {
    const Clay crust{0x100C24, 0x3A3454, 0x9A90B8, 0.3f}, fire{0x10C8C0, 0x5AFFE0, 0xFFFFFF, 1};
    Sculpture s;
    s.Body(Stone(crust, 22, 1.1f)).Add(Boulder({0, 36, 0}, {46, 44, 38}, 41));
    for (const auto& [x, y, z, size] : {std::tuple(-16.f, 56.f, 34.f, 13.f),
                                        {20.f, 34.f, 38.f, 10.f},
                                        {-26.f, 24.f, 34.f, 8.f},
                                        {16.f, 66.f, 28.f, 7.f}})
        s.Cut(Ball({x, y, z}, size), 3);
    s.Body(Glowing(fire));
    for (int i = 0; i < 7; ++i) {
        // The remainder scatters the heights without dice: 18, 55, 42, 29, 66, 53, 40. The
        // absolute cosine below keeps all seven crystals on the front half.
        const float a = i * 0.9f + 0.2f, up = 18 + (i * 37 % 50);
        s.Add(Crystal({std::sin(a) * 26, up, std::abs(std::cos(a)) * 24},
                      {std::sin(a) * 54, up + 14, std::abs(std::cos(a)) * 40}, 4));
    }
    s.Body(Stone({0x4A3A4A, 0x9A8888, 0xE0D0C4, 0.08f}, 14));
    for (int i = 0; i < 16; ++i) {
        // Sixteen stones in an oval of 62 by 44. The remainders vary their sizes, 11 to 15 wide
        // and 8 to 13 high, the same in every picture.
        const float a = i * kTurn / 16;
        s.Add(Boulder({std::cos(a) * 62, -2, std::sin(a) * 44}, {11.f + i * 7 % 5, 8.f + i * 5 % 6, 10},
                      i + 2));
    }
    s.Paint(p).Shine(p, {{0, 34, 30}, 60, Color(0x30F0D8, 0.2f)});
}

void CrystalCave(Picture& p) {
    Sculpture s;
    s.Body(Overgrown(Stone({0x161C40, 0x4A5688, 0xA8B8E0, 0.15f}, 26, 0.7f), kMoss, 0.34f, 40))
        .Add(Boulder({0, 46, -12}, {92, 66, 42}, 51))
        .Add(Boulder({-70, 14, 14}, {36, 30, 28}, 6), 6)
        .Add(Boulder({74, 10, 14}, {32, 26, 26}, 8), 6)
        .Cut(Egg({0, 22, 34}, {50, 50, 54}), 4);
    // The last column is an index into colors, kept as a float among the others and turned back
    // into an int below. A new colour has to be added there first.
    const float tips[][5] = {{0, 0, 62, 10, 0}, {-20, 0, 46, 8, 1}, {22, 0, 44, 8, 2}, {-36, 0, 28, 7, 0},
                             {38, 0, 26, 6, 1}, {-10, 0, 26, 6, 2}, {12, 0, 24, 6, 0}};
    const Clay colors[] = {kIce, kViolet, kEmerald};
    for (const auto& [x, y, high, radius, color] : tips)
        s.Body(Gem(colors[int(color)], 64))
            .Add(Crystal({x * 0.8f, -6, 2}, {x * 1.1f, high, 6 + std::abs(x) * 0.3f}, radius));
    s.Body(Gem(kIce, 100));
    // These stand on the roof. Their feet at 0.7 of x and 0.55 of y lie inside the rock, so no gap
    // shows: the tip at 70, 82 grows from 49, 45.
    for (const auto& [x, y, z, radius] : {std::tuple(-52.f, 104.f, 10.f, 7.f),
                                          {-38.f, 116.f, 2.f, 8.f},
                                          {56.f, 98.f, 8.f, 7.f},
                                          {70.f, 82.f, 14.f, 6.f},
                                          {-78.f, 70.f, 20.f, 6.f}})
        s.Add(Crystal({x * 0.7f, y * 0.55f, z * 0.5f}, {x, y, z}, radius));
    s.Paint(p).Shine(p, {{0, 26, 10}, 66, Color(0x6AC0FF, 0.5f)});
}

// Nobody knows who lost it. Nobody has asked.
void GiantDiamond(Picture& p) {
    Sculpture s;
    // Spins the stone about its own axis first, tips it over next and lifts it last; another order
    // would turn it about other axes.
    const auto lie = [](const Solid& solid) {
        return solid.Turned(0, 11, 0).Turned(10, 0, 16).Moved({4, 46, 0});
    };
    const Clay white{0x1A5AC8, 0x9AE4FF, 0xFFFFFF, 1};
    // A brilliant: the facets of crown and pavilion meet at its girdle.
    constexpr float kGirdle = 52;
    std::vector<Vec> normals;
    std::vector<float> depths;
    // Adds a facet as a plane: its normal, and its distance from the centre. That distance is
    // chosen so that the plane passes through the girdle, 52 from the axis at height 0, whatever
    // its slope. For a rise of 1.5 this gives about 28.8.
    const auto facet = [&](float around, float up) {
        const Vec out = Unit({std::cos(around), up, std::sin(around)});
        normals.push_back(out), depths.push_back(kGirdle * std::hypot(out.x, out.z));
    };
    for (int i = 0; i < 8; ++i) {
        facet(i * kTurn / 8, 1.5f), facet((i + 0.5f) * kTurn / 8, 1.05f);
        facet(i * kTurn / 8, -1.05f), facet((i + 0.5f) * kTurn / 8, -0.95f);
    }
    // The flat table on top, at a height of 16. Below there is no such plane, so the lower facets
    // run together in a point near -49.5.
    normals.push_back({0, 1, 0}), depths.push_back(16);
    // The stone is what lies behind all planes, so the largest distance decides: negative inside,
    // positive outside. The lambda copies the planes at this point, so a facet added later would
    // have no effect.
    const auto distance = [=](const Vec& q) {
        float most = -1e9f;
        for (size_t i = 0; i < normals.size(); ++i) most = std::max(most, Dot(q, normals[i]) - depths[i]);
        return most;
    };
    // The box has to hold the whole stone, which reaches from about -49.5 to 16 in height and 53
    // to the sides. Steeper facets or a wider girdle need a larger one.
    const Solid diamond = Solid::Of(distance, {-60, -56, -60}, {60, 18, 60});
    s.Body(Matter([=](const Skin& skin) {
         const Vec& n = skin.normal;
         // The normal is the same all over a flat facet, so each facet gets one tone of its own;
         // the noise adds some depth within it.
         const float facet = std::sin(n.x * 13 + n.y * 7 + n.z * 9), deep = Noise(skin.at, 22, 2);
         return Toned(white, facet * 0.75f + (deep - 0.5f) * 0.5f);
     })).Add(lie(diamond));
    s.Body(Overgrown(Stone(kSlate, 18), kMoss, 0.35f, 24))
        .Add(Boulder({-34, 0, 14}, {26, 14, 19}, 4))
        .Add(Boulder({36, -1, 16}, {24, 13, 17}, 8))
        .Add(Boulder({2, -5, 30}, {18, 11, 12}, 2))
        .Add(Boulder({0, 0, -20}, {40, 16, 20}, 9));
    // The sparkles are drawn straight onto the picture, over the finished stone. Sight turns their
    // places and sizes from the sculpture's measure into the picture's, so they follow when the
    // scale changes.
    const Sight sight = s.Paint(p);
    for (const auto& [x, y, size] : {std::tuple(-22.f, 70.f, 16.f), {30.f, 46.f, 11.f}, {8.f, 86.f, 9.f}}) {
        const Point at = sight.Of({x, y, 20});
        const float reach = size * sight.unit;
        p.Light(Star(at.x, at.y, reach, reach * 0.09f, 4, 0), Color(0xFFFFFF, 0.95f))
            .Light(Radial(at.x, at.y, reach * 0.6f, {{0, Color(0xE0FCFF, 0.7f)}, {1, Color(0xC0F4FF, 0)}}));
    }
}

constexpr Decoration kCrystals[] = {
    {"amethyst", Amethyst},     {"geode", Geode},   {"heartstone", HeartStone},   {"ammonite", Ammonite},
    {"turtlerock", TurtleRock}, {"meteor", Meteor}, {"crystalcave", CrystalCave}, {"diamond", GiantDiamond}};

}  // namespace

std::span<const Decoration> Crystals() {
    return kCrystals;
}
