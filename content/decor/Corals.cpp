// Corals, sponges and anemones.
#include <cmath>

#include "art/Reef.h"
#include "decor/Decorations.h"
#include "decor/Growing.h"

namespace {

void RedCoral(Picture& p) {
    Branches coral;
    for (int i = 0; i < 4; ++i) {
        const float lean = (i - 1.5f) * 0.55f;
        coral = coral + Grow({34, 0.76f, 0.8f, 0.35f, 1, 3, 2}, {lean * 8, -4, 0},
                             {lean, 1, (i % 2 - 0.5f) * 0.8f}, 32, 6.5f, i + 4);
    }
    Sculpture s;
    s.Body(Polyps(kRedCoral, 3.2f, coral.tips, 12)).Add(coral.wood, 3);
    s.Paint(p);
}

void SeaFan(Picture& p) {
    Branches fan;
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
    const auto valleys = [](const Vec& q) {
        const float wave = Noise(q, 15, 2, 4);
        return std::pow(0.5f + 0.5f * std::cos((wave - 0.5f) * 34), 1.5f);
    };
    const Clay ridge = kYellowCoral, deep{0x6A3010, 0xC86A20, 0xFFC060, 0.2f};
    s.Body(Matter([=](const Skin& skin) { return Mix(ridge, deep, valleys(skin.at)); }).Carved(3.2f, valleys))
        .Add(Egg({0, 12, 0}, {48, 44, 42}))
        .Add(Egg({44, 6, 14}, {24, 20, 22}), 3);
    s.Paint(p);
}

void TubeSponges(Picture& p) {
    Sculpture s;
    const float places[][4] = {{0, 0, 96, 12},  {-24, 4, 74, 11}, {24, 8, 62, 11}, {-8, 20, 50, 10},
                               {40, -4, 40, 9}, {14, 26, 32, 9},  {-38, 14, 38, 9}};
    s.Body(Matter(Polyps(kPurpleCoral, 5)));
    for (const auto& [x, z, high, radius] : places) {
        const Solid tube = Lathe(Curved({{radius * 0.7f, -6},
                                         {radius * 0.8f, high * 0.4f},
                                         {radius, high * 0.85f},
                                         {radius * 0.95f, high}}),
                                 3);
        s.Add(tube.Turned(z * 0.3f, 0, -x * 0.32f).Moved({x * 0.7f, 0, z}), 3);
    }
    s.Paint(p);
}

constexpr Decoration kCorals[] = {
    {"redcoral", RedCoral}, {"seafan", SeaFan}, {"braincoral", BrainCoral}, {"tubesponge", TubeSponges}};

}  // namespace

std::span<const Decoration> Corals() {
    return kCorals;
}
