/*
 * Grows a branching thing from one stem by recursion. GrowOn adds a bent, tapering tube, then
 * starts twigs at its end, shorter and thinner, until no forks are left and the end is noted as a
 * tip. One Dice runs through the whole growth, depth first, so another draw anywhere changes all
 * that follows it.
 */
#include "sculpt/Growing.h"

namespace {

void GrowOn(Branches& all, Dice& dice, const Branching& rule, const Vec& from, const Vec& direction,
            float length, float radius, int forks) {
    const auto chance = [&](float reach) {
        return Vec{dice.Between(-reach, reach), dice.Between(-reach, reach),
                   dice.Between(-reach, reach) * rule.flat};
    };
    const Vec bend = from + Unit(direction + chance(0.22f)) * (length * 0.5f);
    const Vec end = bend + Unit(direction + chance(0.25f)) * (length * 0.5f);
    // With `thinner` at 0.78 a branch ends at 0.824 of its radius, a little thicker than the twigs
    // that start there.
    const float thin = std::lerp(1.f, rule.thinner, 0.8f);
    all.wood = all.wood + Tube(Bent({from, bend, end}, 2), radius, radius * thin);
    if (forks == 0) {
        all.tips.push_back(end);
        return;
    }
    const int twigs = rule.twigs + (dice.Between(0, 1) < 0.3f);
    const Vec aside = Unit(Cross(direction, {0, 0, 1})), deep = Cross(aside, direction);
    // The tangent is the step aside for one step forward: 30 degrees give about 0.58.
    const float turn = dice.Between(0, kTurn), lean = std::tan(rule.spread * kTurn / 360);
    for (int i = 0; i < twigs; ++i) {
        // Around the branch, or side by side when it is flat
        const float around = turn + i * kTurn / twigs;
        // When flat, two twigs get -1 and 1, three get -1, 0 and 1. The max keeps a single twig
        // from dividing by zero.
        const float across =
            rule.flat > 0 ? std::cos(around) : (i - (twigs - 1) / 2.f) * 2 / std::max(twigs - 1, 1);
        const Vec twig = Unit(direction +
                              (aside * across + deep * (std::sin(around) * rule.flat)) *
                                  (lean * dice.Between(0.7f, 1.2f)) +
                              Vec{0, rule.upward, 0});
        GrowOn(all, dice, rule, end, twig, length * rule.shorter * dice.Between(0.8f, 1.15f),
               radius * rule.thinner, forks - 1);
    }
}

}  // namespace

Branches Grow(const Branching& rule, const Vec& from, const Vec& direction, float length, float radius,
              int seed) {
    Branches all;
    Dice dice(seed);
    // GrowOn counts on a direction of length 1, else the lean and the upward pull would weigh
    // differently.
    GrowOn(all, dice, rule, from, Unit(direction), length, radius, rule.forks);
    return all;
}

Branches operator+(Branches a, const Branches& b) {
    a.wood = a.wood + b.wood;
    a.tips.insert(a.tips.end(), b.tips.begin(), b.tips.end());
    return a;
}
