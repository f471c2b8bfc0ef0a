// Plants that sway. They stand on their lower edge, where the swaying has its foot.
#include <cmath>

#include "art/Reef.h"
#include "decor/Decorations.h"
#include "decor/Growing.h"

namespace {

void SeaGrass(Picture& p) {
    Sculpture s;
    Dice dice(5);
    s.Body(Matter([](const Skin& skin) {
        return Toned(kGreenWeed, (skin.at.y - 55) * 0.009f + (Noise(skin.at, 26, 2) - 0.5f));
    }));
    for (int i = 0; i < 26; ++i) {
        const float around = i * 2.4f, away = 3.6f * std::sqrt(float(i));
        const Vec foot{std::cos(around) * away * 1.5f, -3, std::sin(around) * away};
        const float high = dice.Between(55, 105) * (1 - away * 0.012f),
                    lean = foot.x * 0.9f + dice.Between(-14, 14), deep = foot.z * 0.6f;
        const std::vector<Vec> spine =
            Bent({foot, foot + Vec{lean * 0.15f, high * 0.4f, deep * 0.2f},
                  foot + Vec{lean * 0.6f, high * 0.78f, deep * 0.6f}, foot + Vec{lean * 1.35f, high, deep}},
                 4);
        s.Add(Blade({spine, Turned({1, 0, 0}, 0, dice.Between(-50, 50), 0), dice.Between(6.5f, 9), 1.1f, 0.3f,
                     0.98f}));
    }
    s.Paint(p);
}

void Kelp(Picture& p) {
    Sculpture s;
    Dice dice(9);
    const Clay clay = kTealWeed;
    const Matter leafy([=](const Skin& skin) { return Toned(clay, (Noise(skin.at, 18, 3) - 0.5f) * 1.3f); });
    for (const float x : {-16.f, 6.f, 24.f}) {
        const float high = x == 6 ? 190 : x < 0 ? 150 : 120;
        std::vector<Vec> stem;
        for (int i = 0; i <= 12; ++i)
            stem.push_back(
                {x * 0.6f + x * 0.5f * i / 12 + 5 * std::sin(i * 0.75f + x), high * i / 12 - 3, x * 0.4f});
        s.Body(Toned(clay, -0.4f)).Add(Tube(stem, 2, 1));
        s.Body(leafy);
        for (int i = 1; i <= 12; ++i) {
            const Vec foot = stem[i];
            const float side = i % 2 ? 1.f : -1.f, length = 34 * (1.15f - 0.55f * i / 12),
                        up = i == 12 ? 30.f : 10.f;
            const Vec reach{side * length * (i == 12 ? 0.3f : 0.9f), up, dice.Between(-12, 14)};
            s.Add(Blade({Bent({foot, foot + reach * 0.5f + Vec{0, 5, 0}, foot + reach}, 4),
                         Turned({0, 1, 0}, dice.Between(-40, 40), 0, 0), 13, 1, 0.08f, 1}));
            s.Add(Ball(foot + Vec{side * 3, 1, 1}, 2.6f), 1);
        }
    }
    s.Paint(p);
}

constexpr Decoration kWeeds[] = {{"seagrass", SeaGrass}, {"kelp", Kelp}};

}  // namespace

std::span<const Decoration> Weeds() {
    return kWeeds;
}
