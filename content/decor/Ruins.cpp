// What people built before the water came.
#include <cmath>
#include <numbers>

#include "art/Reef.h"
#include "decor/Decorations.h"
#include "decor/Growing.h"

namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

const Clay kWhiteMarble{0x5A7498, 0xD0DCE0, 0xFFFFF4, 0.2f}, kPaleStone{0x6A5878, 0xD8C4B4, 0xFFF8E4, 0.08f},
    kRoof{0x7A0A3A, 0xE83A5A, 0xFFA898, 0.35f}, kDark{0x0A0818, 0x1E1A38, 0x4A4470, 0.2f};

// Courses of blocks; joints are cut by this relief, the stones `high` units tall
Matter Masonry(const Clay& clay, float high) {
    const auto joints = [=](const Vec& q) {
        const float row = std::floor(q.y / high), around = std::atan2(q.x, q.z) * 9;
        const float flat = q.y / high - row, along = around / 2 + row * 0.5f;
        const float beside = along - std::floor(along);
        return std::max(Smooth(0.12f, 0.02f, std::min(flat, 1 - flat)),
                        Smooth(0.07f, 0.01f, std::min(beside, 1 - beside)));
    };
    return Matter([=](const Skin& skin) {
               const float tone = (Noise(skin.at, high * 2.4f, 3, 3) - 0.5f) * 1.3f;
               return Toned(clay, tone - 0.35f * joints(skin.at));
           })
        .Carved(high * 0.1f, joints);
}

Solid Tower(const Vec& foot, float radius, float high) {
    Solid tower = Lathe({{0, 0},
                         {radius * 1.08f, 0},
                         {radius, 8},
                         {radius, high - 8},
                         {radius * 1.22f, high - 3},
                         {radius * 1.22f, high},
                         {0, high}});
    for (int i = 0; i < 8; ++i)
        tower = tower + Block({0, high + 2, radius * 1.06f}, {radius * 0.42f, 6, radius * 0.3f}, 0.5f)
                            .Turned(0, i * 45 + 22.f, 0);
    return tower.Moved(foot);
}
Solid Roof(const Vec& foot, float radius, float high) {
    return Lathe({{0, 0},
                  {radius, 0},
                  {radius * 0.9f, 3},
                  {radius * 0.42f, high * 0.5f},
                  {0.6f, high},
                  {0, high}})
        .Moved(foot);
}
Solid Gate(const Vec& foot, float wide, float high) {
    return Block(foot + Vec{0, (high - wide) / 2, 0}, {wide * 2, high - wide, 30}) +
           Cone(foot + Vec{0, high - wide, -15}, foot + Vec{0, high - wide, 15}, wide, wide);
}

void Castle(Picture& p) {
    Sculpture s;
    s.Body(Overgrown(Masonry(kPaleStone, 7), kMoss, 0.22f, 26))
        .Add(Tower({0, 0, -10}, 19, 92))
        .Add(Tower({-46, 0, 4}, 14, 56))
        .Add(Tower({46, 0, 4}, 14, 64))
        .Add(Tower({-20, 0, 20}, 9, 40))
        .Add(Tower({20, 0, 20}, 9, 40))
        .Add(Block({0, 17, 6}, {92, 40, 30}, 1))
        .Cut(Gate({0, 0, 24}, 7.5f, 24))
        .Cut(Gate({0, 68, 12}, 3, 12))
        .Cut(Gate({-46, 34, 20}, 2.6f, 10))
        .Cut(Gate({46, 40, 20}, 2.6f, 10));
    s.Body(kDark)
        .Add(Block({0, 18, 0}, {86, 34, 28}))
        .Add(Lathe({{0, 0}, {16, 0}, {16, 88}, {0, 88}}).Moved({0, 0, -10}))
        .Add(Lathe({{0, 0}, {11.5f, 0}, {11.5f, 50}, {0, 50}}).Moved({-46, 0, 4}))
        .Add(Lathe({{0, 0}, {11.5f, 0}, {11.5f, 50}, {0, 50}}).Moved({46, 0, 4}));
    s.Body(Plain(kRoof, 12, 0.8f)
               .Carved(0.9f, [](const Vec& q) { return Smooth(0.5f, 1, std::cos(q.y * 1.25f)); }))
        .Add(Roof({0, 95, -10}, 20, 46))
        .Add(Roof({-46, 59, 4}, 15, 34))
        .Add(Roof({46, 67, 4}, 15, 34));
    s.Body(kOldGold).Add(Ball({0, 142, -10}, 2.4f)).Add(Ball({-46, 94, 4}, 2)).Add(Ball({46, 102, 4}, 2));
    s.Paint(p);
}

void StoneHead(Picture& p) {
    Sculpture s;
    s.Body(Overgrown(Stone({0x2E3048, 0x84848E, 0xE0DCD0, 0.06f}, 26, 0.8f), kMoss, 0.36f, 34))
        .Add(Block({0, 48, -4}, {48, 110, 40}, 13))
        .Add(Block({0, 78, 12}, {52, 13, 24}, 6), 8)      // brow
        .Add(Cone({0, 74, 18}, {0, 48, 27}, 5, 8.5f), 6)  // nose
        .Add(Ball({-7, 46, 23}, 5), 3)
        .Add(Ball({7, 46, 23}, 5), 3)
        .Cut(Egg({-13, 66, 21}, {9, 7, 9}), 5)
        .Cut(Egg({13, 66, 21}, {9, 7, 9}), 5)
        .Add(Tube({{-13, 30, 16}, {0, 32, 20}, {13, 30, 16}}, 4.5f, 4.5f), 4)  // lips
        .Add(Tube({{-11, 23, 16}, {0, 22, 19}, {11, 23, 16}}, 4, 4), 3)
        .Add(Block({0, 8, 8}, {40, 18, 26}, 8), 8)     // chin
        .Add(Block({-27, 56, -2}, {8, 46, 14}, 4), 3)  // ears
        .Add(Block({27, 56, -2}, {8, 46, 14}, 4), 3);
    s.Body(Stone(kReefRock, 14))
        .Add(Boulder({-36, -1, 16}, {15, 10, 12}, 4))
        .Add(Boulder({34, -2, 20}, {12, 9, 10}, 6));
    s.Paint(p);
}

Solid Fluted(float radius, float low, float high) {
    Solid flutes;
    for (int i = 0; i < 16; ++i)
        flutes =
            flutes +
            Cone({std::sin(i * kTurn / 16) * radius * 1.05f, low, std::cos(i * kTurn / 16) * radius * 1.05f},
                 {std::sin(i * kTurn / 16) * radius * 1.05f, high, std::cos(i * kTurn / 16) * radius * 1.05f},
                 radius * 0.14f, radius * 0.14f);
    return flutes;
}

void BrokenColumn(Picture& p) {
    Sculpture s;
    const Matter marble = Overgrown(Stone(kWhiteMarble, 40, 0.35f), kMoss, 0.36f, 30);
    s.Body(marble)
        .Add(Block({0, 3, 0}, {52, 14, 52}, 1.5f))
        .Add(Hoop({0, 13, 0}, 18, 4.5f))
        .Add(Lathe({{0, 8}, {20, 8}, {19, 18}, {17, 118}, {0, 118}}))
        .Cut(Fluted(18.5f, 26, 140), 0.5f)
        .Cut(Boulder({14, 122, 6}, {24, 26, 26}, 3))
        .Cut(Boulder({-16, 132, 0}, {24, 22, 30}, 5));
    const auto fallen = [](const Solid& solid) {
        return solid.Turned(90, 0, 0).Turned(0, 62, 0).Moved({44, 14, 16});
    };
    s.Body(marble)
        .Add(fallen(Lathe({{0, -18}, {17, -18}, {17, 20}, {0, 20}})))
        .Cut(fallen(Fluted(18, -30, 30)), 0.5f);
    s.Paint(p);
}

constexpr Decoration kRuins[] = {{"castle", Castle}, {"stonehead", StoneHead}, {"column", BrokenColumn}};

}  // namespace

std::span<const Decoration> Ruins() {
    return kRuins;
}
