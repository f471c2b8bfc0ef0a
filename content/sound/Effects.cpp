#include "sound/Effects.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "sound/synth/Loudness.h"
#include "sound/synth/Voices.h"

namespace {

// All is heard through water, which swallows what is shrill.
constexpr double kBrightness = 6500;
constexpr Room kGrotto = {0.5, 3500, 0.008};

// Many small sounds, each at a chance place. They thin out towards the end.
void Scatter(Clip& clip, Random& random, int count, double from, double to, double gain,
             const std::function<Wave(double chance)>& make) {
    for (int i = 0; i < count; ++i) {
        const double way = std::pow(random.Next(), 1.7);
        const Wave wave = make(random.Next());
        clip.Add(wave, from + (to - from) * way, gain * (1 - 0.7 * way), random.Next() * 1.2 - 0.6);
    }
}

void AddBubbles(Clip& clip, Random& random, int count, double from, double to, double gain, double lowest) {
    Scatter(clip, random, count, from, to, gain, [&](double chance) {
        return Bubble(lowest * std::pow(2, 1.6 * chance), 0.09 - 0.04 * chance, 0.5);
    });
}

// --- A hand on the board

Clip Click() {
    Random random(1);
    Clip clip;
    clip.Add(Struck(kWood, Pitch("f5"), 0.07), 0, 0.8);
    clip.Add(Bubble(Pitch("a5"), 0.1, 0.5), 0.006, 0.6);
    clip.Add(Noise(random, 0, 0.02, {1800, 900}), 0, 0.15);
    return clip;
}

// All three pops come from here, so that they differ in nothing but their pitch. The wood holds the note, the
// bubble only leads up to it, and a drop of high tones makes the start clear.
Clip Pop(const char* note) {
    Random random(2);
    Clip clip;
    clip.Add(Struck(kMarimba, Pitch(note), 0.32), 0, 1);
    clip.Add(Struck(kGlass, Pitch(note) * 4, 0.07), 0, 0.3);
    clip.Add(Bubble(Pitch(note), 0.08, 1), 0, 0.45);
    clip.Add(Noise(random, 0, 0.012, {4500, 2000}), 0, 0.3);
    return clip;
}
Clip UsualPop() {
    return Pop("f5");
}
Clip HigherPop() {
    return Pop("a5");
}
Clip LowerPop() {
    return Pop("d5");
}

Clip Chime() {
    Clip clip;
    const char* const notes[] = {"f5", "a5", "c6", "f6"};
    for (int i = 0; i < 4; ++i) {
        clip.Add(Struck(kGlass, Pitch(notes[i]), 0.9), 0.055 * i, 0.7, 0.2 * i - 0.3);
        clip.Add(Struck(kMarimba, Pitch(notes[i]), 0.4), 0.055 * i, 0.7, 0.2 * i - 0.3);
    }
    clip.Add(Struck(kGlass, Pitch("c7"), 0.6), 0.22, 0.3);
    return clip;
}

// --- The panel and the windows

Clip Coin() {
    Random random(3);
    Clip clip;
    clip.Add(Struck(kMetal, Pitch("a6"), 0.25), 0, 0.6, -0.1);
    clip.Add(Struck(kMetal, Pitch("d7"), 0.5), 0.055, 0.8, 0.1);
    clip.Add(Struck(kGlass, Pitch("d6"), 0.3), 0.055, 0.5);
    clip.Add(Noise(random, 0, 0.012, {3500, 2500}), 0, 0.15);
    return clip;
}

Clip Spark() {
    Clip clip;
    clip.Add(Struck(kMarimba, Pitch("c6"), 0.25), 0, 1);
    clip.Add(Struck(kGlass, Pitch("c7"), 0.4), 0, 0.5, -0.3);
    clip.Add(Struck(kGlass, Pitch("f7"), 0.35), 0.035, 0.3, 0.3);
    clip.Add(Struck(kGlass, Pitch("a6"), 0.4), 0.07, 0.25, 0.1);
    clip.Add(Bubble(Pitch("c6"), 0.1, 0.6), 0, 0.5);
    return clip;
}

Clip BubbleSwell() {
    Random random(4);
    Clip clip;
    clip.Add(Noise(random, 0.22, 0.4, {350, 1300}), 0, 0.25);
    const char* const notes[] = {"f4", "a4", "c5", "d5", "f5", "a5"};
    for (int i = 0; i < 6; ++i)
        clip.Add(Bubble(Pitch(notes[i]), 0.2, 0.5), 0.05 * i, 0.25 + 0.12 * std::min(i, 6 - i),
                 i % 2 ? 0.35 : -0.35);
    AddBubbles(clip, random, 8, 0.1, 0.45, 0.2, 700);
    return clip;
}

// --- Breaking matter

Clip Wood() {
    Random random(5);
    Clip clip;
    clip.Add(Struck(kWood, 210, 0.16), 0, 0.7);
    clip.Add(Struck(kWood, 560, 0.14), 0, 0.7);
    clip.Add(Noise(random, 0, 0.05, {2200, 800, 1.5}), 0, 0.8);
    const double cracks[][3] = {{0.025, 830, 0.7}, {0.06, 690, 0.6}, {0.1, 980, 0.45}, {0.17, 760, 0.3}};
    for (const auto& [at, pitch, gain] : cracks) {
        clip.Add(Struck(kWood, pitch, 0.09), at, gain, random.Next() - 0.5);
        clip.Add(Noise(random, 0, 0.018, {2400, 1500, 2}), at, gain * 0.5);
    }
    return clip;
}

Clip Chain() {
    Random random(6);
    Clip clip;
    clip.Add(Struck(kMetal, 640, 0.16), 0, 0.9);
    clip.Add(Struck(kStone, 240, 0.08), 0, 0.6);
    const double links[][3] = {
        {0.03, 1320, 0.5}, {0.075, 1050, 0.55}, {0.13, 1480, 0.35}, {0.19, 1180, 0.3}, {0.27, 1390, 0.18}};
    for (const auto& [at, pitch, gain] : links)
        clip.Add(Struck(kMetal, pitch, 0.13), at, gain, random.Next() * 1.2 - 0.6);
    clip.Add(Noise(random, 0, 0.03, {2600, 1500}), 0, 0.25);
    return clip;
}

// Something soft that gives way: tones that sag and spring back.
Clip Jelly() {
    Random random(7);
    Clip clip;
    clip.Add(Bubble(220, 0.24, -0.9), 0, 0.6);
    clip.Add(Bubble(700, 0.16, 1.3), 0.05, 0.8, -0.2);
    clip.Add(Bubble(930, 0.14, 1.2), 0.11, 0.55, 0.25);
    clip.Add(Noise(random, 0.015, 0.12, {700, 2200, 3}), 0, 0.6);
    clip.Add(Noise(random, 0.01, 0.08, {900, 500, 3}), 0.1, 0.25);
    return clip;
}

Clip Stone() {
    Random random(8);
    Clip clip;
    clip.Add(Struck(kStone, 135, 0.18), 0, 0.8);
    clip.Add(Struck(kStone, 470, 0.12), 0, 0.8);
    clip.Add(Noise(random, 0, 0.09, {1700, 450}), 0, 0.8);
    Scatter(clip, random, 14, 0.03, 0.36, 0.7,
            [](double chance) { return Struck(kStone, 520 + 900 * chance, 0.05); });
    return clip;
}

Clip Sand() {
    Random random(9);
    Clip clip;
    clip.Add(Noise(random, 0.004, 0.3, {1500, 600}), 0, 0.45);
    clip.Add(Bubble(130, 0.1, -0.5), 0, 0.5);
    Scatter(clip, random, 70, 0, 0.36, 0.5, [&](double chance) {
        return Noise(random, 0, 0.014, {1000 + 1900 * chance, 800 + 1200 * chance, 3});
    });
    clip.LowPass(4000);
    return clip;
}

Clip Weed() {
    Random random(10);
    Clip clip;
    const double tears[][2] = {{0, 0.7}, {0.055, 0.6}, {0.12, 0.45}, {0.2, 0.25}};
    for (const auto& [at, gain] : tears) {
        const double pan = random.Next() - 0.5;
        clip.Add(Noise(random, 0.006, 0.07, {900, 2600, 2}), at, gain, pan);
    }
    clip.Add(Bubble(Pitch("a4"), 0.13, 0.7), 0, 0.6);
    AddBubbles(clip, random, 5, 0.05, 0.28, 0.35, 520);
    return clip;
}

// --- Boosters

// A blow that one feels, and a burst of water and bubbles: small loudspeakers play nothing but the burst.
Clip Boom() {
    Random random(11);
    Clip clip;
    clip.Add(Bubble(58, 0.7, -1.6), 0, 0.3);
    clip.Add(Bubble(116, 0.5, -1.4), 0, 0.4);
    clip.Add(Bubble(233, 0.35, -1.5), 0, 0.6);
    clip.Add(Noise(random, 0.002, 0.45, {2600, 450}), 0, 2);
    clip.SoftLimit(0.9);
    clip.LowPass(4000);
    AddBubbles(clip, random, 26, 0.02, 0.75, 0.5, 520);
    return clip;
}

Clip Shimmer() {
    Random random(12);
    Clip clip;
    const char* const scale[] = {"f5", "g5", "a5", "c6", "d6", "f6", "g6", "a6", "c7"};
    for (int i = 0; i < 26; ++i) {
        const double way = i / 25.0;
        const int step = std::min(int(way * 7) + (i % 3), 8);
        clip.Add(Struck(kGlass, Pitch(scale[step]), 0.7), 0.08 * i, 0.25 + 0.3 * std::sin(way * 3.1),
                 std::sin(i * 0.9) * 0.7);
    }
    clip.Add(Noise(random, 1.2, 0.9, {500, 2600, 2}), 0, 0.3);
    for (const char* note : {"f4", "c5", "a5"}) clip.Add(Struck(kMarimba, Pitch(note), 1.2), 0, 0.15);
    return clip;
}

Clip Trident() {
    Random random(13);
    Clip clip;
    clip.Add(Noise(random, 0.03, 0.1, {800, 2600, 1.5}), 0, 0.5);
    constexpr double kHit = 0.03;
    clip.Add(Struck(kMetal, Pitch("f5"), 0.6), kHit, 0.9, -0.1);
    clip.Add(Struck(kMetal, Pitch("c6"), 0.45), kHit, 0.5, 0.2);
    clip.Add(Struck(kStone, 170, 0.12), kHit, 0.9);
    clip.Add(Noise(random, 0, 0.04, {2200, 900}), kHit, 0.4);
    AddBubbles(clip, random, 6, 0.12, 0.5, 0.2, 500);
    return clip;
}

}  // namespace

const std::vector<Effect>& Effects() {
    static const std::vector<Effect> effects = {
        {"ui_click", 0.16, 1, -30, false, Click},        {"ui_coin", 0.5, 1, -27, true, Coin},
        {"ui_task", 0.45, 1, -27, true, Spark},          {"ui_window_s", 0.7, 1, -28, true, BubbleSwell},
        {"token_single1", 0.28, 1, -25, true, UsualPop}, {"token_single2", 0.28, 1, -25, true, HigherPop},
        {"token_single3", 0.28, 1, -25, true, LowerPop}, {"token_group", 0.95, 0.5, -22, false, Chime},
        {"bonus_exp", 1.15, 0.6, -21, false, Boom},      {"bonus_prism", 2.5, 1, -23, false, Shimmer},
        {"bonus_trident", 0.75, 1, -22, true, Trident},  {"break_dirt", 0.45, 0.5, -28, true, Sand},
        {"break_box", 0.4, 1, -25, false, Wood},         {"break_chain", 0.45, 1, -26, true, Chain},
        {"break_jelly", 0.38, 1, -25, false, Jelly},     {"break_stone", 0.5, 1, -24, true, Stone},
        {"break_weed", 0.42, 1, -26, true, Weed},
    };
    return effects;
}

// A dozen sounds can start in one frame, with their first strokes all up. Half of them are turned upside
// down, which nobody hears, so that the strokes cancel out instead of adding up.
Clip MakeEffect(const Effect& effect) {
    Clip clip = effect.make();
    clip.Add(Echo(clip, kGrotto), 0, 0.16);
    clip.HighPass(40);
    for (int i = 0; i < 2; ++i) clip.LowPass(kBrightness);
    clip.SetSeconds(effect.seconds);
    clip.FadeOut(std::min(effect.seconds * 0.4, 0.4));
    SetLoudestMoment(clip, effect.loudness);
    clip.TurnDown(0.22);
    clip.Scale((effect.isTurned ? -1 : 1) / effect.volume);
    return clip;
}
