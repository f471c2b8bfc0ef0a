// Trees, which take their time under water.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

// Two palms from one loop: x places the foot, high sets the height, and size scales thickness and
// fronds but not the height. The top goes out to 1.9 times x, so the palm at 22 ends at 41.8 and
// the one at -8 ends at -15.2.
void SeaPalm(Picture& p) {
    Sculpture s;
    Dice dice(8);
    for (const auto& [x, high, size] : {std::tuple(-8.f, 96.f, 1.f), {22.f, 62.f, 0.75f}}) {
        const Vec foot{x, -3, x * 0.4f}, top{x * 1.9f, high, 0};
        s.Body(Wood({0x5A3A1A, 0xB88A48, 0xF4DC9A, 0.2f}, {0, 0, 1}, 9).Carved(1.2f, [](const Vec& q) {
             return 0.5f + 0.5f * std::sin(q.y * 1.1f);
         })).Add(Tube(Bent({foot, foot + Vec{x * 0.1f, high * 0.5f, 0}, top}, 6), 6 * size, 4 * size));
        // Body opens a part with its own material, and the Add calls after it go there. Trunk and
        // fronds therefore each open one for every palm.
        s.Body(Leafy(kLime, 125));
        for (int i = 0; i < 12; ++i) {
            const float around = i * 0.5236f + 0.2f, reach = dice.Between(38, 48) * size;
            const Vec out{std::cos(around), 0, std::sin(around)};
            // The spine climbs to 17 above the top at 45% of the reach, is down to 4 at full reach
            // and hangs 22 below at 118%, all times size. The vector {-out.z, 0, out.x} is out
            // after a quarter turn, level and square to it.
            s.Add(Blade({Bent({top, top + out * (reach * 0.45f) + Vec{0, 17 * size, 0},
                               top + out * reach + Vec{0, 4 * size, 0},
                               top + out * (reach * 1.18f) + Vec{0, -22 * size, 0}},
                              9),
                         {-out.z, 0, out.x},
                         11 * size,
                         1.3f,
                         0.12f,
                         1}));
        }
    }
    s.Paint(p);
}

void Bamboo(Picture& p) {
    Sculpture s;
    Dice dice(3);
    const Clay cane{0x1E6A2A, 0x7AC848, 0xE8FFA0, 0.55f};
    for (int i = 0; i < 5; ++i) {
        // Taking i * 2 modulo 5 gives x = -30, 0, 30, -15, 15, so no two canes share a place. The
        // lean is the shift in x per 26 of height, 1.8 for the cane at 30.
        const float x = (i * 2 % 5 - 2) * 15.f, z = (i % 3 - 1) * 11.f, high = dice.Between(90, 150),
                    lean = x * 0.06f;
        s.Body(Matter([=](const Skin& skin) {
            // Joints lie where y + 3 + i * 2 is a multiple of 26, which is where the segments
            // below start. For i = 2 that is -7, 19, 45 and so on. Change the step or the start in
            // both places.
            return Toned(cane, std::fmod(skin.at.y + 3 + i * 2, 26.f) < 3
                                   ? -0.5f
                                   : 0.1f + (Noise(skin.at, 20, 2) - 0.5f));
        }));
        // The profile flares at 26, equal to the step, so the next segment starts on the flare.
        // The last one starts below high and can pass it: with i = 0 and high = 90 it starts at 75
        // and ends at 101.5.
        for (float y = -3 - i * 2.f; y < high; y += 26)
            s.Add(Lathe(Curved({{6.6f, 0}, {5.6f, 3}, {5.6f, 22}, {6.8f, 26}, {0, 26.5f}}))
                      .Moved({x + lean * y / 26, y, z}));
        s.Body(Leafy(kGreenWeed, 150));
        for (float y = 46 - i * 2.f; y < high; y += 26)
            for (int k = 0; k < 3; ++k) {
                // The shift of 9 is more than the 6 from the dice, so the middle leaf, k = 1,
                // still leans at least 3 to one side.
                const Vec foot{x + lean * y / 26, y, z + 5},
                    out{(k - 1) * 20.f + dice.Between(-6, 6) + (i % 2 ? 9.f : -9.f), dice.Between(4, 16), 8};
                s.Add(Blade({Bent({foot, foot + out * 0.6f + Vec{0, 3, 0}, foot + out * 1.35f}, 3),
                             {-out.y, out.x, 6},
                             8,
                             1.1f,
                             0.1f,
                             1}));
            }
    }
    s.Paint(p);
}

void Bonsai(Picture& p) {
    Sculpture s;
    const std::vector<Vec> trunk =
        Bent({{-6, 18, 0}, {10, 34, 4}, {-14, 52, 0}, {6, 74, -4}, {-4, 92, 0}}, 6);
    // Trunk
    s.Body(Wood({0x3A1E14, 0x8E5A38, 0xE4B07C, 0.2f}, {0.2f, 0.9f, 0}, 10))
        .Add(Tube(trunk, 8.5f, 3.4f), 2)
        .Add(Tube(Bent({{-8, 48, 0}, {-26, 54, 4}, {-42, 52, 6}}, 4), 3.6f, 2.2f), 3)
        .Add(Tube(Bent({{2, 66, 0}, {24, 68, 4}, {40, 64, 4}}, 4), 3.2f, 2), 3);
    for (int i = 0; i < 5; ++i)
        s.Add(Cone({-6, 24, 0}, {-6 + std::cos(i * 1.257f) * 19, 17, std::sin(i * 1.257f) * 15}, 5, 1.8f), 4);
    const Clay needles{0x0A4A30, 0x2E9E58, 0xB8F08A, 0.15f};
    // Needles
    s.Body(Matter([=](const Skin& skin) {
               return Toned(needles, (Noise(skin.at, 7, 2) - 0.4f) * 1.7f);
           }).Carved(3.4f, [](const Vec& q) { return Noise(q, 6, 2, 8); }));
    // The first three clumps cover the ends of the trunk and its two boughs: the one at {-44, 58}
    // hides the bough that ends at {-42, 52}. Move a bough and its clump has to follow.
    for (const auto& [x, y, z, size] : {std::tuple(-4.f, 100.f, 0.f, 30.f),
                                        {-44.f, 58.f, 6.f, 23.f},
                                        {42.f, 70.f, 4.f, 22.f},
                                        {16.f, 88.f, 8.f, 18.f}})
        s.Add(Egg({x, y, z}, {size, size * 0.52f, size * 0.8f}), 3);
    // Pot
    s.Body(Overgrown(Plain({0x0A1E5A, 0x2A5AB0, 0x9AD0FF, 0.85f}, 20), kMoss, 0.1f, 20))
        .Add(Block({0, 9, 0}, {76, 18, 46}, 4))
        .Add(Block({0, 17, 0}, {82, 6, 52}, 2))
        .Add(Block({-26, -1, 0}, {12, 8, 40}, 2))
        .Add(Block({26, -1, 0}, {12, 8, 40}, 2))
        .Cut(Block({0, 24, 0}, {72, 12, 42}, 2));
    // The moss is a part of its own, made after the pot is hollowed. It is 37 wide to each side
    // and the hollow only 36, so it reaches into the wall and leaves no gap.
    s.Body(Plain(kMoss, 8)).Add(Egg({0, 15, 0}, {37, 6, 22}));
    s.Paint(p);
}

// Its leaves are worth a fortune, each of them.
void MoneyTree(Picture& p) {
    Sculpture s;
    Branches tree = Grow({32, 0.76f, 0.72f, 0.25f, 1, 3, 3}, {0, -3, 0}, {0.06f, 1, 0}, 42, 9, 12);
    s.Body(Overgrown(Wood(kOldWood, {0, 1, 0}, 12), kMoss, 0.2f, 24)).Add(tree.wood, 4);
    for (int i = 0; i < 5; ++i)
        s.Add(Cone({0, 4, 0}, {std::cos(i * 1.257f) * 24, -3, std::sin(i * 1.257f) * 24}, 6, 2), 6);
    s.Body(Polished(kOldGold));
    Dice dice(21);
    const Solid coin =
        Lathe({{0, -0.8f}, {5.2f, -0.8f}, {5.6f, 0}, {5.2f, 0.8f}, {4.3f, 0.8f}, {4.1f, 0.4f}, {0, 0.4f}});
    for (const Vec& tip : tree.tips)
        for (int i = 0; i < 5; ++i) {
            // These two are drawn before the call because function arguments may be evaluated in
            // any order. The draws inside the braces of Vec run from left to right.
            const float aboutY = dice.Between(-40, 40), aboutX = dice.Between(40, 120);
            s.Add(coin.Turned(aboutX, aboutY, 0)
                      .Moved(tip + Vec{dice.Between(-11, 11), dice.Between(-9, 10), dice.Between(-9, 11)}));
        }
    for (int i = 0; i < 9; ++i) {
        // An unturned coin lies flat. A tilt of at most 20 keeps these lying on the ground, while
        // the 40 to 120 about x above sets the coins in the tree on edge.
        const float aboutZ = dice.Between(-20, 20), aboutX = dice.Between(-20, 20);
        s.Add(coin.Turned(aboutX, 0, aboutZ).Moved({dice.Between(-44, 44), 1.5f, dice.Between(14, 34)}));
    }
    s.Paint(p);
}

constexpr Decoration kTrees[] = {
    {"seapalm", SeaPalm}, {"bamboo", Bamboo}, {"bonsai", Bonsai}, {"moneytree", MoneyTree}};

}  // namespace

std::span<const Decoration> Trees() {
    return kTrees;
}
