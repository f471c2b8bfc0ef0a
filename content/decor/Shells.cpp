// Shells, and who lives like a shell.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

// A house that grows with its snail: each turn is larger than the one before and lies a little further on.
struct Coil {
    // The growth is a factor: at 1.66 a turn has 1.66 times the radius of the one before.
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
    // Counted back from the last turn, which has the full radius. For the conch that is 27 at turn
    // 7 and 27 / 1.66 = 16.3 at turn 6. The early turns shrink towards the origin, so the tip lies
    // there and the shell hangs down along -y.
    const float radius = coil.radius * std::pow(coil.growth, turn - coil.turns);
    return {{std::cos(turn * kTurn) * radius, -coil.drop * radius, std::sin(turn * kTurn) * radius},
            radius * coil.fat};
}
Solid Coiled(const Coil& coil, int steps = 16) {
    Solid shell;
    // Each cone ends with the place and radius at which the next begins, so the tube has no gaps.
    // If turns * steps is not whole, the last cone runs a little past the end: 2.6 turns of 24
    // steps make 63 cones.
    for (int i = 0; i < coil.turns * steps; ++i) {
        const Place a = On(coil, float(i) / steps), b = On(coil, float(i + 1) / steps);
        shell = shell + Cone(a.at, b.at, a.radius, b.radius);
    }
    return shell;
}

// Bands of colour from the tip on, with blotches
Matter Banded(const Clay& clay, const Clay& band, const Vec& tip, float width) {
    return Matter([=](const Skin& skin) {
        // The tip is meant in the finished sculpture, after all turning and moving, since the skin
        // is coloured there. The noise shifts the distance and so makes the bands wavy; `width` is
        // the length of one light and dark pair.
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
    const Coil coil{7, 1.66f, 27, 2.2f, 0.86f};
    // Turning leaves the origin in place, so the tip of the coil ends up at the place it is moved
    // to. The bands below start from the same numbers, and the two have to change together.
    const auto lie = [](const Solid& solid) {
        return solid.Turned(0, 200, 0).Turned(0, 0, 62).Turned(0, -16, 0).Moved({-36, 42, 0});
    };
    Solid shell = Coiled(coil);
    for (int i = 0; i < 20; ++i) {  // knobs along the shoulder
        // Eight knobs a turn, from turn 4.6 to 6.975, just short of the mouth at 7.
        const Place place = On(coil, 4.6f + i * 0.125f);
        // Straight away from the axis, without height. A knob starts about 0.8 tube radii from the
        // middle of the tube, hidden inside, and ends about 1.4 away, outside.
        const Vec out = Unit({place.at.x, 0, place.at.z});
        shell = shell + Cone(place.at + out * (place.radius * 0.7f) + Vec{0, place.radius * 0.4f, 0},
                             place.at + out * (place.radius * 1.2f) + Vec{0, place.radius * 0.75f, 0},
                             place.radius * 0.2f, place.radius * 0.06f);
    }
    Sculpture s;
    s.Body(Banded(kCream, {0x8A3A2A, 0xE88A5A, 0xFFD0A0, 0.7f}, {-36, 42, 0}, 15)).Add(lie(shell), 1.2f);
    s.Paint(p);
}

void Nautilus(Picture& p) {
    // A drop of 0 keeps all turns in one plane, which the first turn by 90 degrees sets upright.
    const Coil coil{2.6f, 2.9f, 30, 0, 0.62f};
    const Vec middle{0, 22, 0};
    const auto stand = [&](const Solid& solid) {
        return solid.Turned(90, 0, 0).Turned(0, 0, 265).Stretched({1, 1, 0.8f}).Moved(middle);
    };
    // Two places close together on the coil give the direction in which the mouth opens.
    const Place mouth = On(coil, coil.turns), before = On(coil, coil.turns - 0.03f);
    const Vec out = Unit(mouth.at - before.at);
    Sculpture s;
    const Matter striped([=](const Skin& skin) {
        const Vec way = skin.at - middle;
        // The distance from the middle bends the stripes backwards. The 11 below has to be whole:
        // the angle jumps by a full turn on the left side, and only whole numbers of waves hide
        // that.
        const float around = std::atan2(way.y, way.x) + Length(way) * 0.035f + 0.5f * Noise(skin.at, 18, 2);
        const float stripe =
            Smooth(0.1f, 0.45f, std::sin(around * 11)) * Smooth(-34, 16, way.y + way.x * 0.3f);
        return Mix(kCream, kTiger, stripe);
    });
    // The ball that is cut out sits 0.75 tube radii before the mouth and is 0.95 large, so it
    // hollows the tube 0.2 deep. The flesh is a body of its own, which the cut does not touch.
    s.Body(striped)
        .Add(stand(Coiled(coil, 24)), 2)
        .Cut(stand(Ball(mouth.at + out * (mouth.radius * 0.75f), mouth.radius * 0.95f)), 1.5f);
    s.Body(Plain(kRose, 16)).Add(stand(Ball(mouth.at - out * (mouth.radius * 0.1f), mouth.radius * 0.86f)));
    // The eye lies on the skin of the flesh: 0.6 radii further out and 0.62 aside is 0.863 from
    // the middle of a ball of 0.86.
    s.Body(kInk).Add(
        stand(Ball(mouth.at + out * (mouth.radius * 0.5f) + Vec{0, -mouth.radius * 0.62f, 0}, 2.6f)));
    s.Paint(p);
}

void Scallop(Picture& p) {
    const auto ribs = [](const Vec& q) {
        // The angle around the hinge at y = -2, with 0 straight up, so the ribs spread from there
        // like a fan.
        const float around = std::atan2(q.x, q.y + 2);
        return 0.5f + 0.5f * std::cos(around * 19);
    };
    const Matter matter =
        Matter([=](const Skin& skin) {
            // Measured from the same hinge as the ribs, so the rings cross them squarely. The tone
            // sinks from 0.5 at the hinge to about -0.38 at the far edge, 80 away.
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
    // Flutes that spread from the hinge
    Solid fan, flesh;
    // Seven flutes from -57 to 57 degrees. The eggs of the shell touch the origin with their lower
    // end, and so turn around the hinge. The flesh is shorter and spreads less, which keeps it
    // within the shell.
    for (int i = -3; i <= 3; ++i) {
        fan = fan + Egg({0, 37, 0}, {12.5f, 37, 9}).Turned(0, 0, i * 19.f);
        flesh = flesh + Egg({0, 34, 0}, {11, 32, 8}).Turned(0, 0, i * 18.f);
    }
    // Widened after the flutes are joined, so the whole fan spreads and not just each flute.
    fan = fan.Stretched({1.2f, 1, 1}), flesh = flesh.Stretched({1.2f, 1, 1});
    const Clay shell{0x5A5078, 0xD0C4C4, 0xFFFFF4, 0.35f}, mantle{0x1A1A9A, 0x2A7AF4, 0x7AF8FF, 0.9f};
    Sculpture s;
    s.Body(Overgrown(Plain(shell, 26), kMoss, 0.3f, 30))
        .Add(fan.Turned(-16, 0, 0).Moved({0, 14, -22}), 2)
        .Add(fan.Turned(76, 0, 0).Moved({0, 6, -24}), 2);
    s.Body(Polyps(mantle, 5))
        .Add(flesh.Turned(-14, 0, 0).Moved({0, 16, -15}), 3)
        .Add(flesh.Turned(76, 0, 0).Moved({0, 13, -22}), 3);
    s.Body(kPearl).Add(Ball({0, 34, 10}, 15));
    s.Paint(p);
}

void Urchin(Picture& p) {
    const Clay violet{0x2A0A4A, 0x7A2AA0, 0xF08AE0, 0.6f};
    Sculpture s;
    Dice dice(3);
    s.Body(Polyps(violet, 5)).Add(Egg({0, 30, 0}, {28, 25, 28}));
    s.Body(Matter([=](const Skin& skin) {
        return Toned(violet, Length(skin.at - Vec{0, 30, 0}) * 0.022f - 0.9f);
    }));
    // The angle between neighbours is the golden one, about 137.5 degrees, so no rows form. Even
    // steps in y give even spacing on a ball; they run from 0.996 down to -0.696 and leave the
    // underside bare.
    for (int i = 0; i < 190; ++i) {
        const float y = 1 - (i + 0.5f) * 1.7f / 190, around = i * 2.39996f, aside = std::sqrt(1 - y * y);
        const Vec out{std::cos(around) * aside, y, std::sin(around) * aside};
        // Rooted at 22, inside the body, whose half axes are 25 and 28. All spines go to the body
        // begun last, the one that is toned from dark roots to light points.
        s.Add(Cone(Vec{0, 30, 0} + out * 22, Vec{0, 30, 0} + out * dice.Between(48, 58), 2.1f, 0.5f));
    }
    s.Paint(p);
}

void Starfish(Picture& p) {
    const Clay orange{0xA8200A, 0xFF7A2A, 0xFFE08A, 0.4f};
    Sculpture s;
    s.Body(Overgrown(Stone({0x2A3A5E, 0x6A80A4, 0xC0D8E8, 0.1f}, 20, 0.6f), kMoss, 0.4f, 30))
        .Add(Boulder({0, 24, -14}, {48, 46, 30}, 17))
        .Add(Boulder({-42, 2, 8}, {16, 14, 14}, 3));
    Solid star;
    for (int i = 0; i < 5; ++i) {
        const float around = i * kTurn / 5 + 0.2f;
        // Sine for x and cosine for y count the angle from straight up. The arms share their first
        // point, and their z sinks from 3 to -3, so the tips bend back towards the rock.
        const Vec out{std::sin(around), std::cos(around), 0};
        star = star + Tube(Bent({{0, 0, 3}, out * 16 + Vec{0, 0, 3}, out * 36 + Vec{out.y * 4, 0, -3}}, 3),
                           8.5f, 3.2f);
    }
    s.Body(Polyps(orange, 4.2f)).Add(star.Stretched({1, 1, 0.7f}).Turned(-24, 0, 0).Moved({2, 38, 18}), 6);
    s.Paint(p);
}

void PearlOyster(Picture& p) {
    Sculpture s;
    // Used for two bodies and not one, because the cut of the upper half would otherwise also take
    // from the lower half.
    const Matter outside = Stone({0x3A3458, 0x86809C, 0xE4DCEC, 0.25f}, 16, 1.1f),
                 inside(Clay{0x8A86C8, 0xE4E4FF, 0xFFFFFF, 1});
    // Lower half
    s.Body(outside).Add(Egg({0, 8, 10}, {46, 14, 34})).Cut(Egg({0, 18, 10}, {42, 15, 30}), 2);
    // Lines the hollow from y = 3, where the cut ends, up to 15. The pearl reaches down to 13 and
    // so sits slightly sunk in it.
    s.Body(inside).Add(Egg({0, 5, 10}, {42, 10, 30}));
    // Upper half
    s.Body(outside)
        .Add(Egg({0, 44, -22}, {46, 36, 13}).Turned(-12, 0, 0))
        .Cut(Egg({0, 44, -9}, {41, 31, 13}).Turned(-12, 0, 0), 2);
    s.Body(inside).Add(Egg({0, 44, -19}, {42, 32, 6}).Turned(-12, 0, 0));
    s.Body(kPearl).Add(Ball({0, 26, 16}, 13));
    s.Paint(p);
}

void TowerShells(Picture& p) {
    const Clay colors[] = {{0x7A2A4A, 0xE87A9A, 0xFFE0E0, 0.75f},
                           {0x1A5A7A, 0x5AC0D0, 0xE0FFF4, 0.75f},
                           {0x8A4A0A, 0xF0A84A, 0xFFF0C0, 0.75f}};
    const float places[][4] = {{-8, 0, 1, -10}, {30, 10, 0.72f, 22}, {-40, 16, 0.55f, -34}};
    Sculpture s;
    for (int i = 0; i < 3; ++i) {
        const auto [x, z, size, lean] = places[i];
        const Vec foot{x, -6, z};
        // The tip of the coil is at the origin, so it is first raised by 112 to bring the wide end
        // down to the ground. Scaling and leaning then happen around the foot, which stays where
        // it is.
        const auto stand = [&, size = size, lean = lean](const Solid& solid) {
            return solid.Moved({0, 112, 0}).Scaled(size).Turned(0, i * 70.f, -lean).Moved(foot);
        };
        // The bands shrink with the shell, so a small one has about as many as a large one.
        s.Body(Banded(kCream, colors[i], foot + Vec{lean, 112 * size, 0}, 17 * size))
            .Add(stand(Coiled({11, 1.33f, 18, 5.6f, 0.92f}, 14)), 0.8f);
    }
    s.Body(Stone(kReefRock, 14))
        .Add(Boulder({10, -2, 24}, {16, 10, 12}, 5))
        .Add(Boulder({-22, -2, 22}, {12, 8, 9}, 7));
    s.Paint(p);
}

// To let: one room, sea view
void CrabHouse(Picture& p) {
    Sculpture s;
    // The tip of the bands is the place the coil is moved to. The doorway is cut last, after the
    // house and the coil have been joined, with an arch of 12; the door's arch is 11.5 and leaves
    // a narrow gap.
    s.Body(Banded({0x2A6A8A, 0x8AE0E0, 0xF4FFFF, 0.7f}, {0x8A3A7A, 0xF08AC8, 0xFFE4F4, 0.7f}, {-14, 112, 0},
                  26))
        .Add(Egg({0, 24, 0}, {43, 34, 40}))
        .Add(Coiled({6, 1.6f, 21, 2.9f, 1.05f}).Turned(0, 200, -10).Moved({-14, 112, 0}), 3)
        .Cut(Block({0, 12, 60}, {24, 30, 40}) + Cone({0, 27, 40}, {0, 27, 80}, 12, 12), 1);
    // Door
    s.Body(Wood({0x5A1A10, 0xC0502E, 0xFFB080, 0.4f}, {0, 1, 0}, 8).Carved(1, [](const Vec& q) {
         return Smooth(0.9f, 1, std::cos(q.x * 1.1f));
     })).Add(Block({0, 12, 42}, {23, 30, 4}) + Cone({0, 27, 40}, {0, 27, 43}, 11.5f, 11.5f));
    s.Body(kOldGold).Add(Ball({7, 14, 47}, 2));
    // Window
    s.Body(Glowing({0xFFB840, 0xFFE890, 0xFFFFE0, 0.5f})).Add(Cone({-2, 62, 20}, {-2, 62, 31}, 6.5f, 6.5f));
    // The bars reach 6 from the middle of the window and end inside the ring, whose tube spans
    // from 5.4 to 8.6.
    s.Body(kCream)
        .Add(Hoop({0, 0, 0}, 7, 1.6f).Turned(90, 0, 0).Moved({-2, 62, 35}))
        .Add(Cone({-2, 56, 37}, {-2, 68, 37}, 0.9f, 0.9f))
        .Add(Cone({-8, 62, 37}, {4, 62, 37}, 0.9f, 0.9f));
    // Chimney
    s.Body(Plain({0x7A2A1A, 0xD86A4A, 0xFFC0A0, 0.2f}, 8))
        .Add(Block({25, 66, 2}, {9, 34, 9}, 1))
        .Add(Block({25, 84, 2}, {12, 4, 12}, 1));
    // Each claw is a ball with a slot cut into its upper part. The cuts work on the crab alone, as
    // it is a body of its own.
    const Clay crab{0x9A0A1A, 0xFF4A3A, 0xFFC0A0, 0.7f};
    // Landlord
    s.Body(Polyps(crab, 4))
        .Add(Egg({44, 9, 42}, {13, 8, 9}))
        .Add(Tube({{34, 10, 46}, {27, 17, 50}}, 2.6f, 2.6f), 1)
        .Add(Tube({{54, 10, 46}, {61, 17, 50}}, 2.6f, 2.6f), 1)
        .Add(Ball({26, 21, 50}, 5.4f))
        .Cut(Block({26, 27, 50}, {2.6f, 9, 12}))
        .Add(Ball({62, 21, 50}, 5.4f))
        .Cut(Block({62, 27, 50}, {2.6f, 9, 12}));
    // The legs go to the body begun last, so this has to stay before the eyes, which begin new
    // ones.
    for (const float x : {-10.f, -6.f, 6.f, 10.f})
        s.Add(Tube({{44 + x, 6, 46}, {44 + x * 1.7f, 5, 52}, {44 + x * 2, -1, 54}}, 1.6f, 0.9f), 0.5f);
    for (const float x : {40.f, 48.f}) {
        s.Body(crab).Add(Cone({x, 14, 46}, {x, 20, 48}, 1.1f, 1.1f));
        s.Body(kPearl).Add(Ball({x, 22, 48}, 3));
        // The pupil reaches to z = 51.9 and the eyeball to 51, so it shows in front.
        s.Body(kInk).Add(Ball({x, 22, 50.4f}, 1.5f));
    }
    s.Paint(p);
}

constexpr Decoration kShells[] = {
    {"conch", Conch},        {"nautilus", Nautilus},       {"scallop", Scallop},
    {"clam", GiantClam},     {"urchin", Urchin},           {"starfish", Starfish},
    {"oyster", PearlOyster}, {"towershells", TowerShells}, {"crabhouse", CrabHouse}};

}  // namespace

// The span points into a table that lives as long as the program, so callers may keep it.
std::span<const Decoration> Shells() {
    return kShells;
}
