/*
 * Measures clips in decibels and scales them to a wanted level. Powers runs each channel through
 * Head and then Ear and gathers the squares into overlapping stretches; Loudness averages these in
 * two rounds, LoudestMoment takes the highest. The setters measure once and scale by the
 * difference. BandLevel and OnPhone use the steep CutTones instead, on copies, so the clip they
 * are given stays unchanged.
 */
#include "sound/synth/Loudness.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr double kSilence = -100;  // dB

// The state s1 and s2 carries over from sample to sample, so each channel needs a filter of its
// own.
struct Filter {
    double b0, b1, b2, a1, a2;
    double s1 = 0, s2 = 0;

    double Run(double sample) {
        const double out = b0 * sample + s1;
        // This needs the old s2, so it must come before the next line.
        s1 = b1 * sample - a1 * out + s2;
        s2 = b2 * sample - a2 * out;
        return out;
    }
};

// The head lifts what lies above 1.7 kHz by 4 dB, and the ear hears little below 40 Hz.
Filter Head() {
    const double k = std::tan(std::numbers::pi * 1681.97 / kSampleRate), q = 0.70718;
    // The highest tones end up multiplied by `high`, which is 1.585, and the lowest by 1.
    const double high = std::pow(10, 4.0 / 20), band = std::pow(high, 0.49967), a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

Filter Ear() {
    const double k = std::tan(std::numbers::pi * 38.1355 / kSampleRate), q = 0.50033, a0 = 1 + k / q + k * k;
    // The first three factors add up to 0, so a constant offset vanishes.
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// Cuts off all tones above a frequency, or all below it: four filters after one
// another, 48 dB for each octave.
enum class Cut { kAbove, kBelow };
void CutTones(Wave& wave, Cut cut, double frequency) {
    const double k = std::tan(std::numbers::pi * frequency / kSampleRate);
    std::array<Filter, 4> filters;
    for (size_t i = 0; i < filters.size(); ++i) {
        // At the cutting frequency each filter passes its own factor from this list; their product
        // is 0.707, so the four together are 3 dB down there.
        constexpr double kFocus[] = {0.5098, 0.6013, 0.9, 2.5629};
        const double q = kFocus[i], a0 = 1 + k / q + k * k, gain = (cut == Cut::kAbove ? k * k : 1) / a0;
        const double middle = cut == Cut::kAbove ? 2 * gain : -2 * gain;
        filters[i] = {gain, middle, gain, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
    }
    for (float& sample : wave) {
        double passed = sample;
        for (Filter& filter : filters) passed = filter.Run(passed);
        sample = float(passed);
    }
}

double Power(const Wave& wave) {
    double power = 0;
    for (float sample : wave) power += double(sample) * sample;
    return power;
}

double ToDecibel(double power) {
    return power > 0 ? std::max(-0.691 + 10 * std::log10(power), kSilence) : kSilence;
}

// The power of every stretch of 0.4 s, one each 0.1 s. Silence follows a clip that is shorter.
std::vector<double> Powers(const Clip& clip) {
    constexpr size_t kStep = kSampleRate / 10, kSteps = 4;
    // The spare steps take the samples after the last full step, and give even an empty clip one
    // stretch, so LoudestMoment always finds a maximum.
    std::vector<double> steps(clip.left.size() / kStep + kSteps);
    for (const Wave* channel : {&clip.left, &clip.right}) {
        Filter head = Head(), ear = Ear();
        for (size_t i = 0; i < channel->size(); ++i) {
            constexpr double kFloor = 1e-15;  // numbers near zero would slow the processor down
            // The sign alternates because Ear would remove a constant.
            const double heard = ear.Run(head.Run((*channel)[i] + (i % 2 ? kFloor : -kFloor)));
            // Dividing by the whole stretch here makes the sum of four steps a mean. The channels
            // are added, so a sound in both measures 3 dB more than in one.
            steps[i / kStep] += heard * heard / (kStep * kSteps);
        }
    }
    std::vector<double> powers;
    for (size_t i = 0; i + kSteps <= steps.size(); ++i)
        powers.push_back(steps[i] + steps[i + 1] + steps[i + 2] + steps[i + 3]);
    return powers;
}

// The mean of all stretches above a threshold.
double MeanAbove(const std::vector<double>& powers, double threshold) {
    double sum = 0;
    int count = 0;
    for (double power : powers) {
        if (ToDecibel(power) <= threshold) continue;
        sum += power;
        ++count;
    }
    return count > 0 ? ToDecibel(sum / count) : kSilence;
}

}  // namespace

double Loudness(const Clip& clip) {
    const std::vector<double> powers = Powers(clip);
    // The first round skips stretches at or below -70 dB, the second those 10 dB or more below the
    // first mean: with -20, only what is above -30 counts. Pure silence gives -100.
    return MeanAbove(powers, MeanAbove(powers, -70) - 10);
}

double LoudestMoment(const Clip& clip) {
    const std::vector<double> powers = Powers(clip);
    return ToDecibel(*std::max_element(powers.begin(), powers.end()));
}

double Peak(const Clip& clip) {
    float peak = 0;
    for (const Wave* wave : {&clip.left, &clip.right})
        for (float sample : *wave) peak = std::max(peak, std::abs(sample));
    return peak;
}

double BandLevel(const Clip& clip, double from, double to) {
    double band = 0, whole = 0;
    for (const Wave* channel : {&clip.left, &clip.right}) {
        Wave wave = *channel;
        whole += Power(wave);
        CutTones(wave, Cut::kBelow, from);
        CutTones(wave, Cut::kAbove, to);
        band += Power(wave);
    }
    // Plain power, without the filters of the ear: half of it in the band gives -3 dB.
    return 10 * std::log10(band / whole);
}

void SetLoudness(Clip& clip, double dB) {
    // Decibels of power are divided by 20 because samples are scaled: 6 dB more is a factor of 2.
    clip.Scale(std::pow(10, (dB - Loudness(clip)) / 20));
}

void SetLoudestMoment(Clip& clip, double dB) {
    clip.Scale(std::pow(10, (dB - LoudestMoment(clip)) / 20));
}

Clip OnPhone(const Clip& clip) {
    Clip phone;
    // Add puts each channel into both sides at 0.5 * 0.707, so the two sides come out alike.
    phone.Add(clip.left, 0, 0.5);
    phone.Add(clip.right, 0, 0.5);
    for (Wave* wave : {&phone.left, &phone.right}) CutTones(*wave, Cut::kBelow, 450);
    return phone;
}
