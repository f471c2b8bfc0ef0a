// What the kings of the sea have left.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

void ShellThrone(Picture& p) {
    Sculpture s;
    const Clay rose{0xB0405A, 0xFF9AA4, 0xFFECE0, 0.8f};
    // The angle is measured from straight up about the point (0, 34), the hinge of the shell, so
    // the ribs fan out from there, one every 21 degrees or so.
    const auto ribs = [](const Vec& q) { return 0.5f + 0.5f * std::cos(std::atan2(q.x, q.y - 34) * 17); };
    const Matter back =
        Matter([=](const Skin& skin) {
            const float away = std::hypot(skin.at.x, skin.at.y - 34);
            // Rings of pearl, at most 0.6 strong, run round the same hinge as the ribs. The tone
            // falls from 0.5 at the hinge through zero at 62.5 units away, so the outer edge is
            // darker.
            return Toned(Mix(rose, kPearl, Smooth(0.5f, 0.9f, 0.5f + 0.5f * std::sin(away * 0.3f)) * 0.6f),
                         0.5f - away * 0.008f);
        }).Carved(4, ribs);
    s.Body(back).Add(Egg({0, 84, -18}, {52, 56, 12})).Cut(Block({0, 0, -18}, {200, 66, 60}));
    // Seat and steps
    s.Body(Plain(kPearl, 30, 0.3f))
        .Add(Block({0, 16, 2}, {70, 30, 52}, 8))
        .Add(Block({0, 2, 4}, {92, 14, 70}, 3));
    s.Body(Plain({0x5A0A3A, 0xC82A6A, 0xFF9AB8, 0.3f}, 20)).Add(Block({0, 36, 4}, {58, 13, 44}, 6));
    // Arms and rim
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
            // Dividing by 18 and not 16 keeps the radius above zero: the scroll winds in from 8 to
            // about 1.3 over a little more than one turn.
            const float a = i * 0.5f, r = 8 * (1 - i / 18.f);
            s.Add(Ball({side * 39, 50 + std::sin(a) * r, 24 - std::cos(a) * r + 4}, 3.4f), 2);
        }
        s.Add(Cone({side * 40, -2, 30}, {side * 42, 8, 32}, 7, 5));
    }
    std::vector<Vec> rim;
    for (int i = 0; i <= 36; ++i) {
        // 37 points from -2 to 2 radians, both ends included, with zero at the top. The radii of
        // 54 and 58 are 2 more than those of the shell, so the rim follows its edge.
        const float a = -2.0f + i * 4.0f / 36;
        rim.push_back({std::sin(a) * 54, 84 + std::cos(a) * 58, -16});
    }
    s.Add(Tube(rim, 2.2f, 2.2f));
    s.Body(kPearl);
    for (int i = 0; i <= 8; ++i) {
        const float a = (i - 4) * 0.36f;
        s.Add(Ball({std::sin(a) * 55, 84 + std::cos(a) * 59, -14}, i == 4 ? 8.f : 5.f));
    }
    // Jewels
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
        // The half step keeps the arms off the straight front. side alternates, so neighbours curl
        // together in pairs: the tip of arm 1 swings from 67.5 to about 91 degrees, that of arm 2
        // from 112.5 back to about 89.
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
    // Eyes
    s.Body(Gem({0x0A6A4A, 0x2AE0A0, 0xD8FFF0, 1}, 120))
        .Add(Ball({-10, 76, 20}, 5))
        .Add(Ball({10, 76, 20}, 5));
    // Crown
    s.Body(Polished(kOldGold));
    for (int i = 0; i < 5; ++i) {
        const float a = i * kTurn / 5 + 0.3f;
        s.Add(Cone({std::cos(a) * 13, 113, std::sin(a) * 13 - 2},
                   {std::cos(a) * 16, 128, std::sin(a) * 16 - 2}, 2.4f, 1))
            .Add(Ball({std::cos(a) * 16, 130, std::sin(a) * 16 - 2}, 2.6f));
    }
    // At height 113 the head is about 14.8 in radius, so a ring of 14 sits partly sunk in it and
    // covers the feet of the spikes.
    s.Add(Hoop({0, 113, -2}, 14, 2.8f));
    // Plinth
    s.Body(Overgrown(Stone({0x1A2440, 0x4A5C84, 0xA8C0DC, 0.5f}, 30, 0.4f), kMoss, 0.2f, 24))
        .Add(Lathe({{0, -4}, {50, -4}, {50, 5}, {44, 7}, {42, 17}, {46, 20}, {0, 20}}));
    s.Paint(p);
}

constexpr Decoration kRoyal[] = {{"throne", ShellThrone}, {"goldoctopus", GoldenOctopus}};

}  // namespace

std::span<const Decoration> Royal() {
    return kRoyal;
}
