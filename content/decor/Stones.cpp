// Rocks and what nature makes of them.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

const Clay kWarmRock{0x4A2A44, 0xB07A6A, 0xFFD8A8, 0.08f}, kLava{0x1A1020, 0x4A3A4C, 0x9A8A98, 0.15f},
    kHotLava{0xE83A00, 0xFF8A1A, 0xFFF4A0, 0.6f};

void Boulders(Picture& p) {
    // The centres lie lower than the upright radii, so the stones reach below 0 and stand sunk in
    // the sand: the large one goes down to about 26 - 42 = -16. The last number is the seed;
    // another one gives another stone.
    Sculpture s;
    s.Body(Overgrown(Stone(kSlate, 26), kMoss, 0.45f, 40))
        .Add(Boulder({0, 26, 0}, {44, 42, 32}, 3))
        .Add(Boulder({46, 10, 12}, {26, 24, 22}, 4))
        .Add(Boulder({-44, 6, 16}, {24, 18, 20}, 8))
        .Add(Boulder({14, 0, 36}, {15, 12, 12}, 6));
    s.Paint(p);
}

// Somebody had a lot of patience.
void BalancedStones(Picture& p) {
    const Clay colors[] = {kSlate,
                           {0x5A4A5A, 0xC8B4A8, 0xFFF4E0, 0.25f},
                           kWarmRock,
                           {0x14384A, 0x4A98A0, 0xC0F0E4, 0.25f},
                           {0x5A5A78, 0xD8DCE4, 0xFFFFFF, 0.25f}};
    // Place across, half width, half height and half depth of each stone, from the bottom up.
    // Colors and sizes need an entry for each of the five rounds below.
    const float sizes[][4] = {
        {0, 38, 17, 30}, {4, 29, 12, 25}, {-5, 31, 10, 26}, {2, 19, 11, 17}, {-1, 11, 8, 10}};
    Sculpture s;
    float high = 8;
    for (int i = 0; i < 5; ++i) {
        const auto [x, wide, half, deep] = sizes[i];
        // The height grows by the stone's own lower half before it is set and by its upper half
        // afterwards, each a little short, so that the tilted eggs sink into each other instead of
        // touching at a point. The second stone lies 17 * 0.92 + 12 * 0.96 = 27.2 above the first,
        // not 29.
        high += i == 0 ? 0 : half * 0.96f;
        s.Body(Plain(colors[i], 16, 1.1f))
            .Add(Egg({0, 0, 0}, {wide, half, deep}).Turned(0, 0, (i % 2 ? 5.f : -4.f)).Moved({x, high, 0}));
        high += half * 0.92f;
    }
    s.Body(Stone(kSlate, 12))
        .Add(Boulder({42, 2, 18}, {13, 9, 11}, 2))
        .Add(Boulder({-38, 0, 22}, {9, 7, 8}, 5));
    s.Paint(p);
}

void StoneArch(Picture& p) {
    // Two tall stones stand about 48 apart, from -24 to 24, and three flat ones overlap above
    // them. The middle one begins at about 82 - 16 = 66, which is the height of the opening.
    Sculpture s;
    s.Body(Overgrown(Stone(kWarmRock, 30), kMoss, 0.42f, 36))
        .Add(Boulder({-48, 22, 0}, {24, 50, 24}, 1))
        .Add(Boulder({52, 16, 0}, {28, 46, 26}, 12), 8)
        .Add(Boulder({-34, 68, 0}, {27, 20, 20}, 5), 10)
        .Add(Boulder({2, 82, 0}, {34, 16, 19}, 6), 12)
        .Add(Boulder({38, 66, 0}, {26, 20, 20}, 7), 12)
        .Add(Boulder({70, 0, 16}, {20, 16, 16}, 9));
    // Wood and tips have to come from the same growth: the tips go into the matter, the wood into
    // the body.
    const Branches coral = Grow({30, 0.8f, 0.8f, 0.5f, 1, 2, 2}, {-66, 4, 20}, {-0.1f, 1, 0}, 13, 3.2f, 3) +
                           Grow({30, 0.8f, 0.8f, 0.5f, 1, 2, 2}, {-60, 4, 26}, {0.4f, 1, 0}, 10, 2.8f, 5);
    s.Body(Polyps(kOrangeCoral, 2, coral.tips, 6)).Add(coral.wood, 1);
    s.Paint(p);
}

void Volcano(Picture& p) {
    Sculpture s;
    // The curve has no wall, so the mountain is solid with a flat top at 84. The egg that is cut
    // out goes down to 74, and the lava lies from 75 to 85. At its middle the lava is wider than
    // the hollow, so that no gap shows at the edge.
    s.Body(Stone(kLava, 24, 1.2f))
        .Add(Lathe(Curved({{78, -6}, {60, 10}, {40, 40}, {26, 72}, {19, 84}})))
        .Add(Boulder({60, 4, 26}, {20, 16, 16}, 3), 4)
        .Add(Boulder({-56, 2, 34}, {16, 13, 14}, 4), 4)
        .Cut(Egg({0, 88, 0}, {15, 14, 15}), 3);
    Matter lava([](const Skin& skin) {
        return Mix(kHotLava, {0x8A0A00, 0xE83A0A, 0xFFA030, 0.5f},
                   Smooth(0.4f, 0.62f, Noise(skin.at, 12, 3, 4)));
    });
    lava.isGlowing = true;
    s.Body(lava).Add(Egg({0, 80, 0}, {16, 5, 16}));
    for (const float aside : {-1.1f, 0.2f, 1.2f}) {
        std::vector<Vec> stream;
        for (int i = 0; i <= 10; ++i) {
            // One number sets both where a stream runs and how steeply: in ten steps it falls to
            // 40, 27 or 17. Angles count from z, the side of the player, so the three streams stay
            // in front.
            const float y = 84 - i * (5.5f + aside), radius = 14 + i * i * 0.24f + i * 0.9f;
            const float around = aside * 0.75f + 0.16f * std::sin(i * 0.9f + aside * 3);
            stream.push_back({std::sin(around) * radius, y, std::cos(around) * radius});
        }
        s.Add(Tube(Bent(stream, 3), 6, 4.2f), 4);
    }
    s.Paint(p).Shine(p, {{0, 84, 0}, 54, Color(0xFF6A20, 0.35f)});
}

void BasaltSteps(Picture& p) {
    Sculpture s;
    Dice dice(12);
    s.Body(Overgrown(Stone({0x161E3C, 0x4E5E84, 0xA8BCD8, 0.2f}, 14, 0.5f), kMoss, 0.5f, 30));
    for (int row = 0; row < 5; ++row)
        for (int i = 0; i < 8; ++i) {
            // Rows are 14.3 apart, which is 16.5 * 0.866, and each second one is shifted by half a
            // column, so that a column is equally far from its six neighbours. The hexagons are 15
            // wide and leave narrow gaps.
            const float x = (i - 3.5f + (row % 2) * 0.5f) * 16.5f, z = (2 - row) * 14.3f;
            const float hill = 88 * std::exp(-(x - 14) * (x - 14) / 1500 - (z + 18) * (z + 18) / 2600);
            // The dice are thrown before low columns are skipped, so changing the limit leaves the
            // heights of the others alone.
            const float high = hill + dice.Between(0, 17) - 5;
            if (high < 6) continue;
            // The turn sets the slab's thickness upright. It reaches from -5, below the sand, up
            // to high: for 40 it is 45 thick with its middle at 17.5.
            s.Add(Slab({{0, 8.6f}, {7.5f, 4.3f}, {7.5f, -4.3f}, {0, -8.6f}, {-7.5f, -4.3f}, {-7.5f, 4.3f}},
                       high + 5, 0.8f)
                      .Turned(90, 0, 0)
                      .Moved({x, (high - 5) / 2, z}));
        }
    s.Paint(p);
}

// It has not forgiven whoever woke it.
void GrumpyRock(Picture& p) {
    Sculpture s;
    s.Body(Overgrown(Stone({0x2A3450, 0x74869C, 0xD0E0E4, 0.1f}, 24, 0.8f), kMoss, 0.3f, 34))
        .Add(Boulder({0, 36, 0}, {50, 50, 36}, 21))
        .Add(Cone({-28, 62, 28}, {-6, 52, 36}, 6, 7), 5)
        .Add(Cone({28, 62, 28}, {6, 52, 36}, 6, 7), 5)
        .Add(Egg({0, 40, 37}, {10, 13, 10}), 5)
        .Cut(Tube(Bent({{-20, 12, 31}, {-10, 21, 36}, {10, 21, 36}, {20, 12, 31}}, 4), 3.4f, 3.4f), 2)
        .Add(Boulder({46, 4, 22}, {15, 13, 13}, 3), 2);
    // The dark ball sits further forward, lower and nearer the nose than the white one, and stands
    // out of it by about 1.5; that gives the look its direction.
    for (const float x : {-18.f, 18.f}) {
        // Eyes
        s.Body(Clay{0xA8A890, 0xF8F8E8, 0xFFFFFF, 0.8f}).Add(Ball({x, 46, 28}, 9));
        s.Body(Clay{0x101020, 0x283048, 0x7080A0, 1}).Add(Ball({x * 0.9f, 44.5f, 34.5f}, 3.6f));
    }
    // Hair
    s.Body(Toned(kMoss, 0.1f));
    Dice dice(4);
    for (int i = 0; i < 26; ++i) {
        const Vec foot{dice.Between(-24, 26), 78, dice.Between(-10, 18)};
        s.Add(Cone(foot, foot + Vec{foot.x * 0.35f, dice.Between(12, 22), dice.Between(-4, 8)}, 3, 0.8f), 1);
    }
    s.Paint(p);
}

void StoneBridge(Picture& p) {
    // The shared curve of deck, arch and rails: 46 in the middle and about 6 at x = 66.
    const auto bow = [](float x) { return 46 - x * x * 0.0092f; };
    Sculpture s;
    s.Body(Overgrown(Stone({0x3A3C58, 0x98949C, 0xECE4D8, 0.08f}, 14, 0.5f), kMoss, 0.4f, 28));
    for (int i = -6; i <= 6; ++i) {
        const float x = i * 11.f, lean = -i * 6.4f;
        // Turned at the origin first and moved afterwards, or the stone would swing around the
        // origin. The blocks are 11.5 wide at a distance of 11, so they overlap. The posts below
        // take the same two steps and thus stay upright on their leaning stone.
        s.Add(Block({0, 0, 0}, {11.5f, 15, 40}, 2.2f).Turned(0, 0, lean).Moved({x, bow(x), 0}));
        if (i % 2 == 0)
            for (const float z : {-17.f, 17.f})
                s.Add(Block({0, 15, z}, {7, 18, 6}, 1.8f).Turned(0, 0, lean).Moved({x, bow(x), 0}));
    }
    std::vector<Vec> arch;
    for (int i = -6; i <= 6; ++i) arch.push_back({i * 11.f, bow(i * 11.f), 0});
    s.Add(Tube(arch, 6, 6).Stretched({1, 1, 2.6f}));
    s.Add(Boulder({-72, 4, 0}, {19, 17, 26}, 4))
        .Add(Boulder({72, 4, 0}, {19, 17, 26}, 8))
        .Add(Boulder({-52, -2, 24}, {13, 10, 11}, 3))
        .Add(Boulder({86, -2, 20}, {12, 9, 10}, 6));
    s.Body(Wood(kOldWood, {1, 0, 0}, 8));
    for (const float z : {-17.f, 17.f}) {
        std::vector<Vec> rail;
        // Runs 12 to a step instead of 11, since the posts lean outwards and their tops stand
        // further apart than their feet. 24 is the top of a post, 15 + 9.
        for (int i = -6; i <= 6; ++i) rail.push_back({i * 12.f, bow(i * 11.f) + 24, z});
        s.Add(Tube(rail, 2.6f, 2.6f));
    }
    s.Paint(p);
}

constexpr Decoration kStones[] = {
    {"boulders", Boulders},  {"balance", BalancedStones}, {"stonearch", StoneArch},    {"volcano", Volcano},
    {"basalt", BasaltSteps}, {"grumpyrock", GrumpyRock},  {"stonebridge", StoneBridge}};

}  // namespace

std::span<const Decoration> Stones() {
    // The span only points at the table, which lasts as long as the program. Its length follows
    // the array, so a new decoration needs just an entry there.
    return kStones;
}
