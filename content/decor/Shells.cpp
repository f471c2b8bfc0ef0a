// Shells, and who lives like a shell.
#include <cmath>
#include <numbers>

#include "art/Reef.h"
#include "decor/Decorations.h"
#include "decor/Growing.h"

namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

// A house that grows with its snail: each turn is larger than the one before and lies a little further on.
struct Coil {
    float turns, growth;  // of each turn
    float radius;         // of the last turn
    float drop;           // how far the turns slide along the axis, as a part of their radius
    float fat;            // of the tube, as a part of the radius
};
struct Place {
    Vec at;
    float radius;
};
Place On(const Coil& coil, float turn) {
    const float radius = coil.radius * std::pow(coil.growth, turn - coil.turns);
    return {{std::cos(turn * kTurn) * radius, -coil.drop * radius, std::sin(turn * kTurn) * radius},
            radius * coil.fat};
}
Solid Coiled(const Coil& coil, int steps = 16) {
    Solid shell;
    for (int i = 0; i < coil.turns * steps; ++i) {
        const Place a = On(coil, float(i) / steps), b = On(coil, float(i + 1) / steps);
        shell = shell + Cone(a.at, b.at, a.radius, b.radius);
    }
    return shell;
}

// Bands of colour from the tip on, with blotches
Matter Banded(const Clay& clay, const Clay& band, const Vec& tip, float width) {
    return Matter([=](const Skin& skin) {
        const float away = Length(skin.at - tip) + 6 * Noise(skin.at, 14, 3);
        const float stripe = 0.5f + 0.5f * std::sin(away / width * kTurn);
        Clay mixed = Mix(clay, band, Smooth(0.45f, 0.75f, stripe));
        mixed.gloss = 0.7f;
        return Toned(mixed, (Noise(skin.at, 20, 2, 9) - 0.5f) * 0.6f);
    });
}

const Clay kCream{0xA87860, 0xFFE8C8, 0xFFFFFF, 0.7f}, kRose{0xB0405A, 0xFF9A9A, 0xFFE4D8, 0.8f},
    kTiger{0x5A1E14, 0xB8582E, 0xFFC088, 0.6f};

void Conch(Picture& p) {
    const Coil coil{6, 1.62f, 30, 1.9f, 0.92f};
    Sculpture s;
    Solid shell = Coiled(coil);
    for (int i = 0; i < 22; ++i) {  // knobs along the shoulder
        const float turn = 3.2f + i * 0.125f;
        const Place place = On(coil, turn);
        const Vec out = Unit({place.at.x, 0, place.at.z});
        shell = shell + Cone(place.at + out * (place.radius * 0.75f) + Vec{0, place.radius * 0.45f, 0},
                             place.at + out * (place.radius * 1.25f) + Vec{0, place.radius * 0.7f, 0},
                             place.radius * 0.22f, place.radius * 0.05f);
    }
    const auto lie = [](const Solid& solid) {
        return solid.Turned(0, 150, 0).Turned(0, 0, 68).Moved({-28, 32, 0});
    };
    s.Body(Banded(kCream, {0x8A3A2A, 0xE88A5A, 0xFFD0A0, 0.7f}, {-30, 34, 0}, 17)).Add(lie(shell), 2.5f);
    s.Paint(p);
}

void Nautilus(Picture& p) {
    const Coil coil{2.6f, 2.9f, 30, 0, 0.62f};
    const Vec middle{0, 40, 0};
    Sculpture s;
    const Matter striped([=](const Skin& skin) {
        const Vec way = skin.at - middle;
        const float around = std::atan2(way.y, way.x) + Length(way) * 0.035f + 0.5f * Noise(skin.at, 18, 2);
        const float stripe =
            Smooth(0.1f, 0.45f, std::sin(around * 11)) * Smooth(-34, 16, way.y + way.x * 0.3f);
        return Mix(kCream, kTiger, stripe);
    });
    s.Body(striped).Add(
        Coiled(coil, 24).Turned(90, 0, 0).Turned(0, 0, 190).Stretched({1, 1, 0.8f}).Moved(middle), 2);
    s.Paint(p);
}

void Scallop(Picture& p) {
    const auto ribs = [](const Vec& q) {
        const float around = std::atan2(q.x, q.y + 2);
        return 0.5f + 0.5f * std::cos(around * 19);
    };
    const Matter matter =
        Matter([=](const Skin& skin) {
            const float away = std::hypot(skin.at.x, skin.at.y + 2);
            const float ring = 0.5f + 0.5f * std::sin(away * 0.42f);
            return Toned(Mix(kRose, kCream, Smooth(0.5f, 0.9f, ring) * 0.75f), 0.5f - away * 0.011f);
        }).Carved(4, ribs);
    Sculpture s;
    s.Body(matter)
        .Add(Egg({0, 38, 0}, {42, 40, 13}).Turned(-14, 0, 0))
        .Add(Block({0, 2, 0}, {40, 12, 9}, 3), 6);
    s.Paint(p);
}

void GiantClam(Picture& p) {
    const auto wave = [](float x) { return 7 * std::sin(x * 0.21f); };
    const auto ribs = [](const Vec& q) { return 0.5f + 0.5f * std::sin(q.x * 0.21f + 1.57f); };
    const Vec low{-90, -10, -60}, high{90, 120, 60};
    const Solid above{
        {{[=](const Vec& q) { return (34 + wave(q.x) - q.y + std::abs(q.x) * 0.12f) * 0.55f; }, low, high}}};
    const Solid below{
        {{[=](const Vec& q) { return (q.y - 40 - wave(q.x) + q.z * 0.9f) * 0.45f; }, low, high}}};
    Sculpture s;
    const Matter shell =
        Overgrown(Plain({0x6A6078, 0xD8CCC0, 0xFFFFF4, 0.3f}, 26), kMoss, 0.3f, 30).Carved(5, ribs);
    s.Body(shell).Add(Egg({0, 20, 6}, {62, 34, 34})).Cut(above).Cut(Egg({0, 30, 6}, {56, 30, 28}), 2);
    s.Body(shell)
        .Add(Egg({0, 58, -8}, {62, 36, 30}).Turned(-24, 0, 0))
        .Cut(below)
        .Cut(Egg({0, 56, 6}, {55, 28, 28}), 2);
    s.Body(Polyps({0x1A2AA0, 0x2E8AF0, 0x8AF4FF, 0.9f}, 5)).Add(Egg({0, 24, 4}, {57, 15, 27}), 3);
    s.Body(kPearl).Add(Ball({0, 47, 14}, 14));
    const Sight sight = s.Paint(p);
    const Point pearl = sight.Of({0, 47, 14});
    p.Light(p.Alpha(), Radial(pearl.x, pearl.y, 34 * sight.unit,
                              {{0, Color(0xFFF4FF, 0.35f)}, {1, Color(0xFFE4FF, 0)}}));
}

void Urchin(Picture& p) {
    const Clay violet{0x2A0A4A, 0x7A2AA0, 0xF08AE0, 0.6f};
    Sculpture s;
    Dice dice(3);
    s.Body(Polyps(violet, 5)).Add(Egg({0, 30, 0}, {28, 25, 28}));
    s.Body(Matter([=](const Skin& skin) {
        return Toned(violet, Length(skin.at - Vec{0, 30, 0}) * 0.022f - 0.9f);
    }));
    for (int i = 0; i < 190; ++i) {
        const float y = 1 - (i + 0.5f) * 1.7f / 190, around = i * 2.39996f, aside = std::sqrt(1 - y * y);
        const Vec out{std::cos(around) * aside, y, std::sin(around) * aside};
        s.Add(Cone(Vec{0, 30, 0} + out * 22, Vec{0, 30, 0} + out * dice.Between(48, 58), 2.1f, 0.5f));
    }
    s.Paint(p);
}

void Starfish(Picture& p) {
    const Clay orange{0xA8200A, 0xFF7A2A, 0xFFE08A, 0.4f};
    Sculpture s;
    s.Body(Overgrown(Stone({0x2A3A5E, 0x6A80A4, 0xC0D8E8, 0.1f}, 22), kMoss, 0.4f, 30))
        .Add(Boulder({0, 24, -14}, {48, 46, 30}, 17))
        .Add(Boulder({-42, 2, 8}, {16, 14, 14}, 3));
    Solid star;
    for (int i = 0; i < 5; ++i) {
        const float around = i * kTurn / 5 + 0.2f;
        const Vec out{std::sin(around), std::cos(around), 0};
        star = star + Tube(Bent({{0, 0, 3}, out * 16 + Vec{0, 0, 3}, out * 36 + Vec{out.y * 4, 0, -3}}, 3),
                           8.5f, 3.2f);
    }
    s.Body(Polyps(orange, 4.2f)).Add(star.Stretched({1, 1, 0.7f}).Turned(-24, 0, 0).Moved({2, 38, 18}), 6);
    s.Paint(p);
}

void PearlOyster(Picture& p) {
    Sculpture s;
    const Matter outside = Stone({0x3A3458, 0x86809C, 0xE4DCEC, 0.25f}, 16, 1.1f),
                 inside(Clay{0x8A86C8, 0xE4E4FF, 0xFFFFFF, 1});
    s.Body(outside).Add(Egg({0, 8, 10}, {46, 14, 34})).Cut(Egg({0, 18, 10}, {42, 15, 30}), 2);
    s.Body(inside).Add(Egg({0, 5, 10}, {42, 10, 30}));
    s.Body(outside)
        .Add(Egg({0, 44, -22}, {46, 36, 13}).Turned(-12, 0, 0))
        .Cut(Egg({0, 44, -9}, {41, 31, 13}).Turned(-12, 0, 0), 2);
    s.Body(inside).Add(Egg({0, 44, -19}, {42, 32, 6}).Turned(-12, 0, 0));
    s.Body(kPearl).Add(Ball({0, 26, 16}, 13));
    s.Paint(p);
}

constexpr Decoration kShells[] = {{"conch", Conch},       {"nautilus", Nautilus}, {"scallop", Scallop},
                                  {"clam", GiantClam},    {"urchin", Urchin},     {"starfish", Starfish},
                                  {"oyster", PearlOyster}};

}  // namespace

std::span<const Decoration> Shells() {
    return kShells;
}
