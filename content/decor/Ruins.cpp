// What people built before the water came.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

// Shared by several ruins: the marble by column, temple and statue, the roof red by castle and
// lighthouse. A change here shows in all of them.
const Clay kWhiteMarble{0x5A7498, 0xD0DCE0, 0xFFFFF4, 0.2f}, kPaleStone{0x6A5878, 0xD8C4B4, 0xFFF8E4, 0.08f},
    kRoof{0x7A0A3A, 0xE83A5A, 0xFFA898, 0.35f};

// Courses of blocks; joints are cut by this relief, the stones `high` units tall
Matter Masonry(const Clay& clay, float high) {
    const auto joints = [=](const Vec& q) {
        // row counts the courses from the ground, and around is the angle about the upright axis.
        // Adding half a row to along shifts every other course by half a stone, so upright joints
        // do not run through. One stone spans 2/9 of a radian, about 12.7 degrees.
        const float row = std::floor(q.y / high), around = std::atan2(q.x, q.z) * 9;
        const float flat = q.y / high - row, along = around / 2 + row * 0.5f;
        const float beside = along - std::floor(along);
        // The smaller of a fraction and its rest is the distance to the nearer joint, so both
        // edges of a stone count. The result is 1 in a joint and 0 on the face: with high = 7, a y
        // of 10.5 is the middle of course 1, clear of the level joints.
        return std::max(Smooth(0.12f, 0.02f, std::min(flat, 1 - flat)),
                        Smooth(0.07f, 0.01f, std::min(beside, 1 - beside)));
    };
    // The same joints darken the colour and cut the relief, which keeps shadow and groove
    // together. Both lambdas capture by value because the Matter outlives this call; references to
    // clay and high would dangle.
    return Matter([=](const Skin& skin) {
               const float tone = (Noise(skin.at, high * 2.4f, 3, 3) - 0.5f) * 1.3f;
               return Toned(clay, tone - 0.35f * joints(skin.at));
           })
        .Carved(high * 0.1f, joints);
}

// The profile is pairs of radius and height, starting and ending on the axis so that the solid is
// closed. It needs high above 16, or the points at 8 and high - 8 would change places.
Solid Tower(const Vec& foot, float radius, float high) {
    Solid tower = Lathe({{0, 0},
                         {radius * 1.08f, 0},
                         {radius, 8},
                         {radius, high - 8},
                         {radius * 1.22f, high - 3},
                         {radius * 1.22f, high},
                         {0, high}});
    // Each block is set out in front and then swung round the axis, so this must happen before the
    // tower is moved to its foot. The blocks start one unit below the top and so join the wall.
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
// wide is half the width, and high includes the round arch, so high must be greater than wide.
// Gate(foot, 7.5, 24) is a block 15 wide and 16.5 tall with a half circle of radius 7.5 on it. It
// is 30 deep, with foot in the middle of that depth.
Solid Gate(const Vec& foot, float wide, float high) {
    return Block(foot + Vec{0, (high - wide) / 2, 0}, {wide * 2, high - wide, 30}) +
           Cone(foot + Vec{0, high - wide, -15}, foot + Vec{0, high - wide, 15}, wide, wide);
}

// Sixteen rods to be cut out of a column, not added to it. Their centres lie at 1.05 of the radius
// and they are 0.14 thick, so they bite in to 0.91: for a radius of 18.5, down to about 16.8.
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

void Castle(Picture& p) {
    Sculpture s;
    // The gate cuts back to z 9, but the wall's front is at 21 and the dark block's at 14, so the
    // doorway looks 7 deep. The dark rooms must stay a separate body, or these cuts would go
    // through them too.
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
    // Dark rooms behind the windows
    s.Body(kDark)
        .Add(Block({0, 18, 0}, {86, 34, 28}))
        .Add(Lathe({{0, 0}, {16, 0}, {16, 88}, {0, 88}}).Moved({0, 0, -10}))
        .Add(Lathe({{0, 0}, {11.5f, 0}, {11.5f, 50}, {0, 50}}).Moved({-46, 0, 4}))
        .Add(Lathe({{0, 0}, {11.5f, 0}, {11.5f, 50}, {0, 50}}).Moved({46, 0, 4}));
    // Roofs
    s.Body(Plain(kRoof, 12, 0.8f)
               .Carved(0.9f, [](const Vec& q) { return Smooth(0.5f, 1, std::cos(q.y * 1.25f)); }))
        .Add(Roof({0, 95, -10}, 20, 46))
        .Add(Roof({-46, 59, 4}, 15, 34))
        .Add(Roof({46, 67, 4}, 15, 34));
    // Each knob sits one unit above its roof tip: the middle roof starts at 95 and is 46 high, so
    // 141 and then 142. Move tower, roof and knob together.
    s.Body(kOldGold).Add(Ball({0, 142, -10}, 2.4f)).Add(Ball({-46, 94, 4}, 2)).Add(Ball({46, 102, 4}, 2));
    s.Paint(p);
}

void StoneHead(Picture& p) {
    Sculpture s;
    // Order matters, as a cut takes from what is already there. The eye sockets come after brow
    // and nose and bite into the brow's lower edge, while lips, chin and ears come later and stay
    // whole.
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

void BrokenColumn(Picture& p) {
    Sculpture s;
    const Matter marble = Overgrown(Stone(kWhiteMarble, 40, 0.35f), kMoss, 0.36f, 30);
    // The flutes start at 26, leaving the foot plain, and run on past the top at 118. The column
    // narrows upwards while the rods stand straight, so the grooves grow shallower with height.
    s.Body(marble)
        .Add(Block({0, 3, 0}, {52, 14, 52}, 1.5f))
        .Add(Hoop({0, 13, 0}, 18, 4.5f))
        .Add(Lathe({{0, 8}, {20, 8}, {19, 18}, {17, 118}, {0, 118}}))
        .Cut(Fluted(18.5f, 26, 140), 0.5f)
        .Cut(Boulder({14, 122, 6}, {24, 26, 26}, 3))
        .Cut(Boulder({-16, 132, 0}, {24, 22, 30}, 5));
    // Drum and flutes go through the same turns, or the grooves would no longer lie along the
    // stone. At 14 up with a radius of 17, the drum sinks 3 units below zero.
    const auto fallen = [](const Solid& solid) {
        return solid.Turned(90, 0, 0).Turned(0, 62, 0).Moved({44, 14, 16});
    };
    s.Body(marble)
        .Add(fallen(Lathe({{0, -18}, {17, -18}, {17, 20}, {0, 20}})))
        .Cut(fallen(Fluted(18, -30, 30)), 0.5f);
    s.Paint(p);
}

// Standing stones, and one that has had enough of standing
void StandingStones(Picture& p) {
    Sculpture s;
    s.Body(Overgrown(Stone({0x2A3250, 0x7C88A0, 0xD4E0E8, 0.08f}, 16, 0.45f), kMoss, 0.45f, 32))
        .Add(Boulder({-58, 34, 0}, {16, 50, 15}, 4))
        .Add(Boulder({-14, 34, -4}, {16, 50, 15}, 8))
        .Add(Boulder({-36, 88, -2}, {42, 13, 17}, 12))
        .Add(Boulder({34, 30, 4}, {15, 44, 14}, 16))
        .Add(Boulder({70, 13, 12}, {13, 38, 13}, 21));
    // Modelled about the origin so that the tilt of 74 degrees turns it about its own middle; only
    // then is it moved into place.
    s.Body(Overgrown(Stone({0x2A3250, 0x7C88A0, 0xD4E0E8, 0.08f}, 16, 0.45f), kMoss, 0.5f, 32))
        .Add(Boulder({0, 0, 0}, {12, 34, 12}, 23).Turned(0, 0, 74).Moved({8, 5, 34}));
    s.Paint(p);
}

void Temple(Picture& p) {
    Sculpture s;
    const Matter marble = Overgrown(Stone(kWhiteMarble, 40, 0.3f), kMoss, 0.34f, 34);
    // Steps and columns
    s.Body(marble)
        .Add(Block({0, 0, 0}, {150, 14, 86}, 1))
        .Add(Block({0, 8, 0}, {138, 8, 76}, 1))
        .Add(Block({0, 15, 0}, {126, 8, 66}, 1));
    for (const float z : {-22.f, 22.f})
        for (int i = 0; i < 5; ++i) {
            // The top step ends at 19, so a foot at 18 stands one unit inside it, and the columns
            // reach 80, just into the roof block that begins at 79.5.
            const Vec foot{(i - 2) * 26.f, 18, z};
            if (i == 3 && z > 0) {  // fallen long ago
                s.Add(Lathe({{0, 0}, {7, 0}, {6.6f, 16}, {0, 20}}).Moved(foot));
                continue;
            }
            // The rods are cut from the whole body so far, steps included. Starting 6 above the
            // foot, at 24, they stay clear of the steps.
            s.Add(Lathe({{0, 0}, {9, 0}, {9, 3}, {7, 5}, {6, 54}, {9, 58}, {10, 62}, {0, 62}}).Moved(foot))
                .Cut(Fluted(6.9f, 6, 52).Moved(foot), 0.3f);
        }
    // Roof
    s.Body(marble)
        .Add(Block({0, 84, 0}, {134, 9, 66}, 1))
        .Add(Slab({{-70, 88}, {70, 88}, {70, 92}, {0, 122}, {-70, 92}}, 70, 1))
        .Cut(Slab({{-50, 93}, {50, 93}, {0, 115}}, 10).Moved({0, 0, 36}), 0.5f)
        .Cut(Boulder({66, 104, 20}, {24, 20, 30}, 5))
        .Cut(Boulder({-16, 124, 30}, {9, 8, 16}, 8));
    // The sun of its god
    s.Body(Polished(kOldGold))
        .Add(Hoop({0, 0, 0}, 6, 1.8f).Turned(90, 0, 0).Moved({0, 101, 32}))
        .Add(Ball({0, 101, 32}, 3));
    for (int i = 0; i < 8; ++i)
        s.Add(Cone({std::sin(i * kTurn / 8) * 8, 101 + std::cos(i * kTurn / 8) * 8, 32},
                   {std::sin(i * kTurn / 8) * 12, 101 + std::cos(i * kTurn / 8) * 12, 32}, 1.4f, 0.6f));
    // A fire that still burns
    s.Body(Glowing({0xFFB84A, 0xFFE08A, 0xFFFFE0, 0.6f})).Add(Egg({0, 31, -2}, {5, 9, 5}));
    s.Body(Polished(kOldGold))
        .Add(Lathe(Curved({{0, 18}, {7, 18}, {3, 22}, {9, 27}, {10, 29}, {0, 28}})).Moved({0, 0, -2}));
    const auto fallen = [](const Solid& solid) {
        return solid.Turned(90, 0, 0).Turned(0, 74, 0).Moved({46, 10, 52});
    };
    s.Body(marble)
        .Add(fallen(Lathe({{0, -16}, {7, -16}, {7, 18}, {0, 18}})))
        .Add(Boulder({76, 4, 50}, {9, 8, 8}, 3));
    // Shine belongs to the Sight that Paint returns, so the firelight is laid over the finished
    // picture. Its centre at 36 lies within the flame, which spans 22 to 40.
    s.Paint(p).Shine(p, {{0, 36, 0}, 52, Color(0xFFC060, 0.45f)});
}

// A thinker of old, who knows that he is better looking without a nose.
void LostStatue(Picture& p) {
    Sculpture s;
    const Matter marble = Overgrown(Stone(kWhiteMarble, 44, 0.3f), kMoss, 0.27f, 34);
    // Head, hair and beard are laid out upright and facing front, then all given this one turn
    // about the origin. A new part of the head must go through it too, or it will sit beside the
    // others.
    const auto turn = [](const Solid& solid) { return solid.Turned(0, -18, 6); };
    const auto curls = [](const Vec& q) { return Smooth(0.15f, 0.7f, Dots(q, 9, 3)); };
    // Head
    s.Body(marble)
        .Add(turn(Egg({0, 92, 0}, {20, 25, 23})))
        .Add(turn(Egg({0, 80, 5}, {16, 17, 17})), 6)
        .Add(turn(Cone({0, 98, 20}, {0, 86, 27}, 2.6f, 4.6f)), 3)  // nose
        .Add(turn(Tube({{-13, 99, 16}, {-6, 101, 21}, {0, 99, 21.5f}, {6, 101, 21}, {13, 99, 16}}, 2.6f,
                       2.6f)),
             3)  // brows
        .Cut(turn(Egg({-8, 94, 21}, {5.5f, 4, 5})), 3)
        .Cut(turn(Egg({8, 94, 21}, {5.5f, 4, 5})), 3)
        .Add(turn(Ball({-8, 94, 16.4f}, 4)))
        .Add(turn(Ball({8, 94, 16.4f}, 4)))
        .Add(turn(Tube({{-6, 78.5f, 20}, {0, 79.5f, 22.5f}, {6, 78.5f, 20}}, 2, 2)), 2)
        .Add(turn(Egg({-20, 90, 0}, {3, 6, 4})))
        .Add(turn(Egg({20, 90, 0}, {3, 6, 4})))
        .Add(turn(Cone({0, 72, -3}, {0, 50, -4}, 11, 13)), 6);
    // Hair and beard
    s.Body(Matter(marble).Carved(3, curls))
        .Add(turn(Egg({0, 103, -4}, {23, 19, 24})))
        .Cut(turn(Egg({0, 92, 22}, {17, 14, 17})), 2)
        .Add(turn(Egg({0, 68, 13}, {14, 13, 11})), 2)
        .Add(turn(Egg({0, 76, 4}, {18, 11, 15})), 2)
        .Cut(turn(Egg({0, 84, 22}, {12, 9, 13})), 2);
    // The noise is added inside the sine, so it makes the slanting folds wander without changing
    // their depth; the result stays between 0 and 1.
    const auto folds = [](const Vec& q) {
        return 0.5f + 0.5f * std::sin((q.x * 0.7f + q.y * 0.6f + 4 * Noise(q, 20, 2)) * 0.42f);
    };
    // Robe
    s.Body(Matter(marble).Carved(3, folds))
        .Add(Egg({0, 36, -2}, {42, 20, 21}))
        .Cut(Block({0, 6, 0}, {120, 34, 80}));
    // Foot
    s.Body(marble).Add(Lathe({{0, -4}, {24, -4}, {24, 3}, {17, 7}, {15, 18}, {20, 23}, {0, 26}}));
    s.Paint(p);
}

// It warns ships that are too high up to mind.
void Lighthouse(Picture& p) {
    Sculpture s;
    const Clay white{0x6A7AA0, 0xF0F0EC, 0xFFFFFF, 0.3f};
    // Red and white bands 22 units tall, red first. The foot is at -4, so adding 4 starts the
    // first band there and keeps fmod from a negative remainder, which would count as red.
    s.Body(Overgrown(Matter([=](const Skin& skin) {
                         return Toned(std::fmod(skin.at.y + 4, 44.f) < 22 ? kRoof : white,
                                      (Noise(skin.at, 16, 4) - 0.5f) * 0.8f);
                     }),
                     kMoss, 0.2f, 24))
        .Add(Lathe(Curved({{25, -4}, {20, 30}, {16, 70}, {14, 112}})) +
             Lathe({{0, -4}, {22, -4}, {13, 112}, {0, 112}}))
        .Cut(Gate({0, 6, 22}, 5, 18))
        .Cut(Gate({0, 62, 18}, 2.6f, 9))
        .Cut(Gate({0, 88, 16}, 2.4f, 8));
    // Dark rooms behind the windows
    s.Body(kDark).Add(Lathe({{0, 0}, {17, 0}, {11, 108}, {0, 108}}));
    // Gallery and roof
    s.Body(Plain({0x1A2A4A, 0x3A5A8A, 0xA0C8E8, 0.6f}, 14))
        .Add(Lathe({{0, 110}, {14, 110}, {20, 114}, {20, 117}, {0, 117}}))
        .Add(Hoop({0, 125, 0}, 19, 1.1f))
        .Add(Lathe(Curved({{0, 158}, {2, 152}, {8, 146}, {14, 140}, {15, 138}})) +
             Lathe({{0, 138}, {14, 138}, {4, 150}, {0, 154}}))
        .Add(Ball({0, 160, 0}, 2.8f));
    for (int i = 0; i < 10; ++i)
        s.Add(Cone({std::sin(i * kTurn / 10) * 19, 116, std::cos(i * kTurn / 10) * 19},
                   {std::sin(i * kTurn / 10) * 19, 125, std::cos(i * kTurn / 10) * 19}, 0.9f, 0.9f));
    // Six bars round the lamp, which has a radius of 10. They end at 139, one unit inside the roof
    // that starts at 138.
    for (int i = 0; i < 6; ++i)
        s.Add(Cone({std::sin(i * kTurn / 6) * 12, 117, std::cos(i * kTurn / 6) * 12},
                   {std::sin(i * kTurn / 6) * 12, 139, std::cos(i * kTurn / 6) * 12}, 1, 1));
    // Lamp
    s.Body(Glowing({0xFFD040, 0xFFF0A0, 0xFFFFF4, 0.6f}))
        .Add(Lathe({{0, 117}, {10, 117}, {10, 138}, {0, 138}}));
    s.Body(Overgrown(Stone(kReefRock, 18), kMoss, 0.4f, 24))
        .Add(Boulder({-26, 0, 12}, {21, 16, 18}, 4))
        .Add(Boulder({26, -1, 14}, {19, 13, 16}, 8))
        .Add(Boulder({4, -5, 28}, {15, 11, 10}, 2));
    // Kept in a variable because two lights use it. Both are centred at 128, about the middle of
    // the lamp between 117 and 138.
    const Sight sight = s.Paint(p);
    sight.Halo(p, {{0, 128, 0}, 42, Color(0xFFF0A0, 0.75f)});
    sight.Shine(p, {{0, 128, 0}, 42, Color(0xFFE080, 0.35f)});
}

void StoneLantern(Picture& p) {
    Sculpture s;
    // Each gate reaches from 5 to 35 out from the axis, so the middle of the block stays solid.
    // The flame has a radius of 8 there, and its outer 3 units show in the openings, one in front
    // and one at the side.
    s.Body(Overgrown(Stone({0x3A4058, 0x8E98A4, 0xE0E8E4, 0.08f}, 20, 0.6f), kMoss, 0.45f, 26))
        .Add(Lathe(
            {{0, -4}, {30, -4}, {30, 4}, {20, 9}, {11, 13}, {9, 50}, {20, 58}, {26, 62}, {26, 67}, {0, 67}}))
        .Add(Block({0, 82, 0}, {34, 32, 34}, 2))
        .Cut(Gate({0, 72, 20}, 8, 21))
        .Cut(Gate({0, 72, 20}, 8, 21).Turned(0, 90, 0))
        .Add(Lathe(Curved({{0, 124}, {3, 122}, {5, 117}, {14, 112}, {30, 102}, {42, 98}, {40, 94}, {0, 98}})),
             1)
        .Add(Ball({0, 127, 0}, 5), 2);
    s.Body(Glowing({0xFF9A30, 0xFFD070, 0xFFFFD0, 0.6f})).Add(Egg({0, 80, 0}, {8, 11, 8}));
    s.Body(Stone(kReefRock, 14))
        .Add(Boulder({-34, -1, 16}, {15, 11, 12}, 5))
        .Add(Boulder({34, -2, 12}, {12, 9, 10}, 7));
    s.Paint(p).Shine(p, {{0, 82, 10}, 38, Color(0xFFB050, 0.5f)});
}

constexpr Decoration kRuins[] = {{"castle", Castle},         {"stonehead", StoneHead},
                                 {"column", BrokenColumn},   {"standingstones", StandingStones},
                                 {"temple", Temple},         {"statue", LostStatue},
                                 {"lighthouse", Lighthouse}, {"lantern", StoneLantern}};

}  // namespace

// The span points into a table with static storage and so outlives the call. The names in that
// table are paired with their functions by hand.
std::span<const Decoration> Ruins() {
    return kRuins;
}
