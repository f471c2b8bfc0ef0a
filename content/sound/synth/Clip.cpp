#include "sound/synth/Clip.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

size_t Samples(double seconds) {
    return size_t(std::lround(std::max(seconds, 0.0) * kSampleRate));
}

void AddTo(Wave& target, const Wave& wave, size_t at, double gain) {
    if (target.size() < at + wave.size()) target.resize(at + wave.size());
    for (size_t i = 0; i < wave.size(); ++i) target[at + i] += wave[i] * float(gain);
}

// How far a one-pole filter moves to its input with each sample.
float Follow(double frequency) {
    return float(1 - std::exp(-2 * std::numbers::pi * frequency / kSampleRate));
}

}  // namespace

Clip::Clip(double seconds) : left(Samples(seconds)), right(Samples(seconds)) {}

double Clip::Seconds() const {
    return double(left.size()) / kSampleRate;
}

void Clip::SetSeconds(double seconds) {
    left.resize(Samples(seconds));
    right.resize(Samples(seconds));
}

void Clip::Add(const Wave& wave, double at, double gain, double pan) {
    const double angle = (pan + 1) * std::numbers::pi / 4;  // the same power wherever it stands
    AddTo(left, wave, Samples(at), gain * std::cos(angle));
    AddTo(right, wave, Samples(at), gain * std::sin(angle));
}

void Clip::Add(const Clip& clip, double at, double gain) {
    AddTo(left, clip.left, Samples(at), gain);
    AddTo(right, clip.right, Samples(at), gain);
}

void Clip::Scale(double gain) {
    for (Wave* wave : {&left, &right})
        for (float& sample : *wave) sample *= float(gain);
}

void Clip::FadeIn(double seconds) {
    const size_t length = std::min(Samples(seconds), left.size());
    for (Wave* wave : {&left, &right})
        for (size_t i = 0; i < length; ++i) {
            const float way = float(i) / float(length);
            (*wave)[i] *= way * way * (3 - 2 * way);
        }
}

void Clip::FadeOut(double seconds) {
    const size_t length = std::min(Samples(seconds), left.size());
    for (Wave* wave : {&left, &right})
        for (size_t i = 0; i < length; ++i) {
            const float way = float(i) / float(length);
            (*wave)[wave->size() - 1 - i] *= way * way * (3 - 2 * way);
        }
}

void Clip::LowPass(double frequency) {
    const float follow = Follow(frequency);
    for (Wave* wave : {&left, &right}) {
        float low = 0;
        for (float& sample : *wave) sample = low += follow * (sample - low);
    }
}

void Clip::HighPass(double frequency) {
    const float follow = Follow(frequency);
    for (Wave* wave : {&left, &right}) {
        float low = 0;
        for (float& sample : *wave) {
            low += follow * (sample - low);
            sample -= low;
        }
    }
}

void Clip::SoftLimit(double ceiling) {
    const float knee = float(ceiling * 0.6), rest = float(ceiling) - knee;
    for (Wave* wave : {&left, &right})
        for (float& sample : *wave) {
            const float over = std::abs(sample) - knee;
            if (over > 0) sample = std::copysign(knee + rest * std::tanh(over / rest), sample);
        }
}

// Eight delay lines that feed one another. Their lengths share no divisor, so that the echoes never pile up.
Clip Echo(const Clip& clip, const Room& room) {
    constexpr std::array<size_t, 8> kLengths = {1153, 1327, 1559, 1801, 2053, 2311, 2593, 2903};
    const float follow = Follow(room.brightness);
    std::array<Wave, 8> lines;
    std::array<float, 8> gains, lows{};
    std::array<size_t, 8> places{};
    for (size_t i = 0; i < 8; ++i) {
        lines[i].resize(kLengths[i]);
        gains[i] = float(std::pow(10, -3 * double(kLengths[i]) / (room.seconds * kSampleRate)));
    }

    Clip echo(clip.Seconds() + room.delay + room.seconds);
    const size_t delay = Samples(room.delay);
    for (size_t i = delay; i < echo.left.size(); ++i) {
        const bool sounds = i - delay < clip.left.size();
        const float in[2] = {sounds ? clip.left[i - delay] : 0, sounds ? clip.right[i - delay] : 0};
        float sum = 0;
        for (size_t k = 0; k < 8; ++k) {
            lows[k] += follow * (lines[k][places[k]] * gains[k] - lows[k]);
            sum += lows[k];
        }
        for (size_t k = 0; k < 8; ++k) {
            lines[k][places[k]] = lows[k] - sum / 4 + in[k % 2];
            places[k] = places[k] + 1 == kLengths[k] ? 0 : places[k] + 1;
        }
        echo.left[i] = (lows[0] - lows[2] + lows[4] - lows[6]) / 2;
        echo.right[i] = (lows[1] - lows[3] + lows[5] - lows[7]) / 2;
    }
    return echo;
}
