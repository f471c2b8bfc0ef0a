// Corals, sponges and anemones.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

const Clay kBlueCoral{0x0A2A8A, 0x3A80F0, 0xB0ECFF, 0.45f}, kMintCoral{0x0A6A5A, 0x4AD8A8, 0xE0FFE4, 0.45f};

void RedCoral(Picture& p) {
    Branches coral;
    for (int i = 0; i < 4; ++i) {
        // The four stems lean by -0.825, -0.275, 0.275 and 0.825, evenly about the middle. Their
        // feet move the same way, and the depth of their direction alternates between -0.4 and
        // 0.4, so that neighbours don't lie in one plane.
        const float lean = (i - 1.5f) * 0.55f;
        coral = coral + Grow({34, 0.76f, 0.8f, 0.35f, 1, 3, 2}, {lean * 8, -4, 0},
                             {lean, 1, (i % 2 - 0.5f) * 0.8f}, 32, 6.5f, i + 4);
    }
    Sculpture s;
    // The polyps get the tips of the same growth whose wood is added, so both have to come from
    // one Branches.
    s.Body(Polyps(kRedCoral, 3.2f, coral.tips, 12)).Add(coral.wood, 3);
    s.Paint(p);
}

void Staghorn(Picture& p) {
    Branches coral;
    for (int i = 0; i < 6; ++i) {
        // Six steps of 1.05 radians make 6.3, about one full turn, so the stems stand all around.
        // Feet and directions are flatter in depth than in width.
        const float around = i * 1.05f + 0.3f;
        coral =
            coral + Grow({24, 0.72f, 0.82f, 0.5f, 1, 2, 2}, {std::cos(around) * 9, -4, std::sin(around) * 8},
                         {std::cos(around) * 0.85f, 1, std::sin(around) * 0.6f}, 40, 5, i + 31);
    }
    Sculpture s;
    s.Body(Polyps(kBlueCoral, 2.6f, coral.tips, 13)).Add(coral.wood, 2);
    s.Paint(p);
}

void SeaFan(Picture& p) {
    Branches fan;
    // All five branches begin at the same foot, and their directions run from -1 to 1 sideways
    // with no depth, which makes a flat fan. The cone below covers the place where they meet.
    for (int i = 0; i < 5; ++i)
        fan = fan + Grow({20, 0.84f, 0.74f, 0, 0, 4, 2}, {0, 2, 0}, {(i - 2) * 0.5f, 1, 0}, 26, 3.4f, i + 20);
    Sculpture s;
    s.Body(Polyps(kPurpleCoral, 2.4f, fan.tips, 9))
        .Add(fan.wood, 1.5f)
        .Add(Cone({0, -4, 0}, {0, 8, 0}, 6, 3.5f), 3);
    s.Body(Overgrown(Stone(kReefRock, 16), kMoss, 0.4f, 20)).Add(Boulder({0, 0, 0}, {20, 9, 14}, 3));
    s.Paint(p);
}

void BrainCoral(Picture& p) {
    Sculpture s;
    // The cosine turns the height lines of a smooth noise into winding bands; the factor 42 gives
    // between six and seven of them over a noise range of 1. The same function carves the grooves
    // and mixes the colours, so the deep colour stays in the grooves.
    const auto valleys = [](const Vec& q) {
        return Smooth(0.2f, 0.95f, 0.5f + 0.5f * std::cos((Noise(q, 26, 2, 4) - 0.5f) * 42));
    };
    const Clay ridge{0xB8600A, 0xFFC04A, 0xFFF4B0, 0.4f}, deep{0x7A2A1A, 0xD8703A, 0xFFB87A, 0.2f};
    s.Body(Matter([=](const Skin& skin) { return Mix(ridge, deep, valleys(skin.at)); }).Carved(2.4f, valleys))
        .Add(Egg({0, 12, 0}, {48, 44, 42}))
        .Add(Egg({44, 6, 14}, {24, 20, 22}), 3);
    s.Paint(p);
}

void TubeSponges(Picture& p) {
    Sculpture s;
    // The columns are x, z, height and radius. The second one is depth, unlike in the tables of
    // other decorations.
    const float places[][4] = {{0, -4, 100, 12},   {-24, 0, 76, 11.5f}, {25, 2, 64, 11},    {-9, 20, 50, 10},
                               {43, -4, 42, 9.5f}, {14, 26, 32, 9},     {-42, 12, 40, 9.5f}};
    s.Body(Polyps({0x6A3A00, 0xF4B420, 0xFFF8A0, 0.35f}, 4.4f));
    // The first tube, 100 high with a radius of 12, is 8.4 wide at its foot, 12 at a height of 85
    // and 11.4 at the rim. It is turned while its foot is still at the origin and moved
    // afterwards, so the lean doesn't shift the foot.
    for (const auto& [x, z, high, radius] : places)
        s.Add(Lathe(Curved({{radius * 0.7f, -6},
                            {radius * 0.8f, high * 0.4f},
                            {radius, high * 0.85f},
                            {radius * 0.95f, high}}),
                    2.6f)
                  .Turned(z * 0.3f + 6, 0, -x * 0.32f)
                  .Moved({x * 0.7f, 0, z}),
              3);
    // Has to be set before Paint, which draws the sculpture.
    s.tilt = 26;
    s.Paint(p);
}

void TableCoral(Picture& p) {
    Sculpture s;
    const Clay clay = kMintCoral;
    Dice dice(12);
    s.Body(Polyps(clay, 3.4f));
    // Each table has x, height and size; its depth is x * 0.3, which dish, stem and cones all have
    // to share to stay together.
    for (const auto& [x, high, size] :
         {std::tuple(-4.f, 62.f, 54.f), {34.f, 38.f, 32.f}, {-42.f, 28.f, 26.f}}) {
        // The profile runs along the underside from the middle to the rim and back over the top.
        // For the first table the middle lies at 50 below and 62 above, and the rim rises to 66,
        // so the dish is slightly hollow.
        s.Add(Lathe(Curved({{0, high - 12},
                            {size * 0.4f, high - 9},
                            {size * 0.8f, high - 3},
                            {size, high + 1},
                            {size * 0.97f, high + 4},
                            {size * 0.6f, high + 2},
                            {0, high}}))
                  .Stretched({1, 1, 0.75f})
                  .Moved({x, 0, x * 0.3f}),
              3)
            .Add(
                Tube(Bent({{x * 0.4f, -4, 0}, {x * 0.7f, high * 0.5f, x * 0.2f}, {x, high - 8, x * 0.3f}}, 5),
                     9, 7 + size * 0.1f),
                6);
        for (int i = 0; i < size * 1.5f; ++i) {
            // The golden angle, 2.39996 radians, with a distance that grows as the square root
            // spreads points evenly over a disc. A table of size 54 gets 81 cones, from about 4 to
            // 50.6 away from the middle. The factor 0.75 below repeats the stretch of the dish in
            // depth.
            const float a = i * 2.39996f, away = std::sqrt((i + 0.5f) / (size * 1.5f)) * size * 0.94f;
            const Vec foot{x + std::cos(a) * away, high + 2, x * 0.3f + std::sin(a) * away * 0.75f};
            s.Add(Cone(foot, foot + Vec{0, dice.Between(4, 8), 0}, 2.4f, 1.6f), 1);
        }
    }
    s.Paint(p);
}

void Anemone(Picture& p) {
    Sculpture s;
    const Clay arms{0xA02A8A, 0xFF7AC8, 0xFFF0FA, 0.6f}, foot{0x5A1A7A, 0xB04AC0, 0xF0B0F0, 0.4f};
    // Sixteen whole waves around the foot make its grooves. The number has to be whole, or a seam
    // would show where the angle jumps from half a turn to minus half a turn.
    s.Body(Plain(foot, 16).Carved(1.6f, [](const Vec& q) {
         return 0.5f + 0.5f * std::cos(std::atan2(q.x, q.z) * 16);
     })).Add(Lathe(Curved({{0, -4}, {30, -4}, {25, 10}, {24, 26}, {30, 38}, {0, 40}})));
    // The tone of the arms is 0 at a distance of 34 from the top of the foot, negative nearer and
    // positive further out, so it changes from root to tip.
    s.Body(Matter([=](const Skin& skin) {
        return Toned(arms, (Length(skin.at - Vec{0, 36, 0}) - 34) * 0.026f);
    }));
    Dice dice(5);
    for (int i = 0; i < 90; ++i) {
        const float a = i * 2.39996f, away = std::sqrt((i + 0.5f) / 90);
        // Arms in the middle point almost straight up, with a rise of 1.09, while those at the
        // edge have only 0.4 left and reach outwards.
        const Vec from{std::cos(a) * away * 27, 37, std::sin(a) * away * 25},
            out{std::cos(a) * away, 1.15f - away * 0.75f, std::sin(a) * away};
        // The bend is added to the tip alone. The point in the middle of the arm stays on the
        // straight way, so the arm leaves the foot cleanly and curves later.
        const Vec way = Unit(out), bend{dice.Between(-9, 9), dice.Between(-3, 6), dice.Between(-7, 7)};
        const Vec tip = from + way * dice.Between(36, 46) + bend;
        s.Add(Tube(Bent({from, from + way * 20, tip}, 3), 3.4f, 2.4f)).Add(Ball(tip, 3.6f), 1);
    }
    s.Paint(p);
}

void MushroomCoral(Picture& p) {
    Sculpture s;
    // Thirty folds around the centre. Within a radius of 3 the value is a steady 0.5, and up to 9
    // the folds grow to their full depth.
    const auto folds = [](const Vec& q) {
        // Towards the middle they would be too fine to be seen.
        return 0.5f + 0.5f * std::cos(std::atan2(q.x, q.z) * 30) * Smooth(3, 9, Length(q.x, q.z));
    };
    const Clay colors[] = {{0x8A1A1A, 0xF4604A, 0xFFD0A0, 0.4f},
                           {0x0A6A6A, 0x3AD0C0, 0xD0FFF0, 0.4f},
                           {0x6A2A9A, 0xC070F0, 0xF8D8FF, 0.4f}};
    // The columns are x, height, z and size.
    const float places[][4] = {{-22, 44, -4, 38}, {32, 30, 6, 30}, {0, 16, 30, 22}};
    for (int i = 0; i < 3; ++i) {
        const auto [x, high, z, size] = places[i];
        const Vec at{x, high, z};
        // Position and folds are measured from the middle of this cap, so each mushroom has its
        // own centre. At the rim the tone is 0.8 less up to 0.3 for the folds, so between 0.5 and
        // 0.8.
        s.Body(Matter([=, size = size, clay = colors[i]](const Skin& skin) {
                   const float away = std::hypot(skin.at.x - at.x, skin.at.z - at.z) / size;
                   return Toned(clay, Smooth(0.75f, 1, away) * 0.8f - Smooth(0.35f, 0.1f, away) * 0.5f -
                                          0.3f * folds(skin.at - at));
               }).Carved(2, [=](const Vec& q) { return folds(q - at); }))
            .Add(Lathe(Curved({{0, -high - 4},
                               {size * 0.3f, -high - 4},
                               {size * 0.26f, -high * 0.4f},
                               {size * 0.8f, -6},
                               {size, 1},
                               {size * 0.7f, 6},
                               {size * 0.2f, 4},
                               {0, 2}}))
                     .Turned(14, 0, 0)
                     .Moved(at),
                 1);
    }
    s.tilt = 22;
    s.Paint(p);
}

void SeaPen(Picture& p) {
    Sculpture s;
    const Clay clay{0xB0480A, 0xFFA04A, 0xFFF4C8, 0.5f};
    for (const auto& [x, high, lean] :
         {std::tuple(0.f, 112.f, 5.f), {30.f, 80.f, 16.f}, {-28.f, 66.f, -15.f}}) {
        const std::vector<Vec> rib = Bent({{x * 0.5f, -4, 0},
                                           {x * 0.7f, high * 0.35f, 2},
                                           {x + lean * 0.4f, high * 0.7f, 0},
                                           {x + lean, high, -4}},
                                          10);
        s.Body(Plain({0xA0402A, 0xFFC8A0, 0xFFFFF0, 0.5f}, 14)).Add(Tube(rib, 4.6f, 1.6f));
        // The tone rises with the height along the pen, from -0.45 at the ground to 0.65 at the
        // tip. Each pen gets a matter of its own, because its tip is at another height.
        s.Body(Matter([=, tip = rib.back().y](const Skin& skin) {
            return Toned(clay, skin.at.y / tip * 1.1f - 0.45f);
        }));
        // The first eight points of the rib stay a bare stalk. On the pen of height 112 the blades
        // begin about 10 long, grow to 30 near the middle and end near 9, following a sine from
        // 0.35 towards 2.85.
        for (size_t k = 8; k < rib.size(); ++k) {
            const float part = float(k - 8) / (rib.size() - 8),
                        length = high * 0.27f * std::sin(0.35f + part * 2.5f);
            for (const float side : {-1.f, 1.f})
                s.Add(Blade({Bent({rib[k], rib[k] + Vec{side * length * 0.6f, length * 0.15f, 4},
                                   rib[k] + Vec{side * length, length * 0.55f, 5}},
                                  3),
                             {0, 1, 0.3f},
                             high * 0.062f,
                             1.6f,
                             0.25f,
                             0.9f}));
        }
    }
    s.Paint(p);
}

void BubbleCoral(Picture& p) {
    Sculpture s;
    const Clay pearl{0x1A6A9A, 0x8AE4E8, 0xFFFFFF, 1};
    Dice dice(2);
    s.Body(Stone(kReefRock, 18)).Add(Boulder({0, 8, 0}, {46, 22, 34}, 7));
    s.Body(Matter([=](const Skin& skin) {
        return Toned(pearl, (Noise(skin.at, 30, 2) - 0.5f) * 0.8f - (1 - skin.open) * 0.5f);
    }));
    for (int i = 0; i < 70; ++i) {
        // Equal steps in height cover a sphere evenly. Here y falls from 0.993 to 0.007, so the
        // bubbles fill just the upper half, stretched to 42 wide, 38 high and 32 deep.
        const float y = 1 - (i + 0.5f) / 70, a = i * 2.39996f, aside = std::sqrt(1 - y * y);
        s.Add(
            Ball({std::cos(a) * aside * 42, 20 + y * 38, std::sin(a) * aside * 32}, dice.Between(7, 11.5f)));
    }
    s.Paint(p);
}

void GoldenCoral(Picture& p) {
    Branches coral;
    for (int i = 0; i < 3; ++i)
        coral = coral + Grow({32, 0.8f, 0.74f, 0.25f, 0.7f, 4, 2}, {(i - 1) * 7.f, -4, 0},
                             {(i - 1) * 0.6f, 1, 0.2f * (i - 1)}, 31, 6, i + 61);
    Sculpture s;
    s.Body(Polished(kOldGold)).Add(coral.wood, 3);
    s.Body(kPearl);
    // Pearls sit on tips 0, 2, 4 and so on, gems on 1, 5, 9. Tips 3, 7, 11 stay bare, and no tip
    // gets both.
    for (size_t i = 0; i < coral.tips.size(); i += 2) s.Add(Ball(coral.tips[i], 3.8f));
    s.Body(Gem({0x8A0A3A, 0xFF3A6A, 0xFFD0D0, 1}, 100));
    for (size_t i = 1; i < coral.tips.size(); i += 4) s.Add(Ball(coral.tips[i], 4.4f));
    s.Body(Overgrown(Stone({0x1A2440, 0x4A5C84, 0xA8C0DC, 0.4f}, 16), kMoss, 0.3f, 20))
        .Add(Boulder({0, 0, 0}, {34, 12, 22}, 3));
    s.Paint(p);
}

constexpr Decoration kCorals[] = {
    {"redcoral", RedCoral},       {"staghorn", Staghorn},           {"seafan", SeaFan},
    {"braincoral", BrainCoral},   {"tubesponge", TubeSponges},      {"tablecoral", TableCoral},
    {"anemone", Anemone},         {"mushroomcoral", MushroomCoral}, {"seapen", SeaPen},
    {"bubblecoral", BubbleCoral}, {"goldencoral", GoldenCoral}};

}  // namespace

// The array lives as long as the program, so the span may be kept.
std::span<const Decoration> Corals() {
    return kCorals;
}
