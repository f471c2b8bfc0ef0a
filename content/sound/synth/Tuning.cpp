#include "sound/synth/Tuning.h"

#include <cmath>
#include <complex>
#include <numbers>

namespace {

// Both channels in one. The start counts most, as it does for the ear; an end
// that is cut off would be a tone.
Wave Window(const Clip& clip) {
    Wave wave(clip.left.size());
    for (size_t i = 0; i < wave.size(); ++i) {
        const double way = double(i) / double(wave.size());
        wave[i] = (clip.left[i] + clip.right[i]) * float(1 + std::cos(std::numbers::pi * way));
    }
    return wave;
}

double Strength(const Wave& wave, double tone) {
    const std::complex<double> turn = std::polar(1.0, -2 * std::numbers::pi * tone / kSampleRate);
    std::complex<double> sum = 0;  // folded up from the end, as a polynomial is
    for (size_t i = wave.size(); i > 0; --i) sum = sum * turn + double(wave[i - 1]);
    return std::abs(sum);
}

}  // namespace

double StrongestTone(const Clip& clip, double from, double to) {
    const double step = std::pow(2, 2 / 1200.0);
    const Wave wave = Window(clip);
    double strongest = from, best = 0;
    for (double tone = from; tone <= to; tone *= step) {
        const double strength = Strength(wave, tone);
        if (strength <= best) continue;
        best = strength;
        strongest = tone;
    }
    return strongest;
}

double CentsAbove(double tone, double other) {
    return 1200 * std::log2(tone / other);
}
