/*
 * Mixes, cuts, shapes and echoes sound that is held as two vectors of samples. Seconds become
 * sample counts through Samples, and mixing goes through AddTo, which lengthens its target. Echo
 * sends each channel through a Diffuser of its own, then both into one Walls, and collects what
 * that leaves in left and right after each step. The fades, TurnDown and Echo take their lengths
 * from the left channel, so both channels must stay equally long.
 */
#include "sound/synth/Clip.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace {

// Negative times count as 0, since they would turn into a huge size_t.
size_t Samples(double seconds) {
    return size_t(std::lround(std::max(seconds, 0.0) * kSampleRate));
}

// A gap between the old end of the target and `at` is silent, because resize fills it with 0.
void AddTo(Wave& target, const Wave& wave, size_t at, double gain) {
    if (target.size() < at + wave.size()) target.resize(at + wave.size());
    for (size_t i = 0; i < wave.size(); ++i) target[at + i] += wave[i] * float(gain);
}

// How far a one-pole filter moves to its input with each sample.
float Follow(double frequency) {
    // 1000 Hz gives 1 - exp(-0.142) = 0.133. The result stays below 1, so the filter never
    // overshoots its input.
    return float(1 - std::exp(-2 * std::numbers::pi * frequency / kSampleRate));
}

// Smears a sound over some milliseconds without changing its colour, so that a click comes back as a breath.
class Diffuser {
public:
    Diffuser(size_t first, size_t second) : lines{Wave(first), Wave(second)} {}

    float Step(float sample) {
        // Two all-pass filters in a row. A click of 1 leaves the first as -0.6 at once, then as
        // 0.64, 0.384 and so on, one delay apart; the squares add up to 1, so no tone gains or
        // loses strength.
        for (size_t i = 0; i < 2; ++i) {
            float& stored = lines[i][places[i]];
            const float out = stored - 0.6f * sample;
            stored = sample + 0.6f * out;
            sample = out;
            places[i] = places[i] + 1 == lines[i].size() ? 0 : places[i] + 1;
        }
        return sample;
    }

private:
    std::array<Wave, 2> lines;
    std::array<size_t, 2> places{};
};

// Sixteen delay lines that feed one another. Their lengths share no divisor, so that echoes never pile up,
// and sway a little, so that no note rings longer than its neighbours.
class Walls {
public:
    explicit Walls(const Room& room) : follow(Follow(room.brightness)) {
        constexpr std::array<size_t, kLines> kLengths = {1327, 1447, 1579, 1723, 1879, 2053, 2239, 2441,
                                                         2663, 2903, 3169, 3457, 3769, 4111, 4483, 4889};
        // Rooms of 2 seconds and more get the full lengths, those of 0.6 and less get 0.3 of them.
        const double size = std::clamp(room.seconds / 2, 0.3, 1.0);
        for (size_t i = 0; i < kLines; ++i) {
            // Scaling can make a length even; the last bit makes it odd again, so that no two
            // lines share the divisor 2.
            const size_t length = size_t(double(kLengths[i]) * size) | 1;
            // The extra samples leave room for the sway: what Read returns is between length + 2
            // and length + 26 samples old.
            lines[i].resize(length + size_t(kSway) + 2);
            // The loss of one pass, chosen so that all passes within room.seconds make 60 dB. A
            // length of 2205 in a room of 1 second gives 0.708, or 3 dB, on each of 20 passes.
            gains[i] = float(std::pow(10, -3 * double(length) / (room.seconds * kSampleRate)));
            sways[i] = kSway * float(i) / kLines;
            // Neighbours start in opposite directions, and a crossing takes from 0.5 to 1.55
            // seconds, so the lines don't sway in step.
            steps[i] = (i % 2 ? 1 : -1) * kSway / (0.5f + 0.07f * float(i)) / kSampleRate;
        }
    }

    float left = 0, right = 0;  // what comes back

    void Step(float inLeft, float inRight) {
        float sum = 0;
        left = right = 0;
        for (size_t i = 0; i < kLines; ++i) {
            // High tones lose more here on each pass, on top of the gain.
            lows[i] += follow * (Read(i) * gains[i] - lows[i]);
            sum += lows[i];
            (i % 2 ? right : left) += (i % 4 < 2 ? 0.35f : -0.35f) * lows[i];
        }
        // Writing waits until all lines are read, because each needs the whole sum. Taking an
        // eighth of it from each line keeps their common energy: a lone 1 becomes 0.875 there and
        // -0.125 in the fifteen others, whose squares again add up to 1. So only the gains and the
        // low-pass make the echo fade.
        for (size_t i = 0; i < kLines; ++i) {
            lines[i][places[i]] = lows[i] - sum * 2 / kLines + (i % 2 ? inRight : inLeft) * 0.7f;
            places[i] = places[i] + 1 == lines[i].size() ? 0 : places[i] + 1;
        }
    }

private:
    static constexpr size_t kLines = 16;
    static constexpr float kSway = 24;  // samples

    // The oldest sample, or one up to kSway younger.
    float Read(size_t i) {
        sways[i] += steps[i];
        // The step turns round once an end is passed; until the sway is back, the clamp keeps the
        // place in range.
        if (sways[i] < 0 || sways[i] > kSway) steps[i] = -steps[i];
        const float sway = std::clamp(sways[i], 0.0f, kSway);
        const size_t whole = size_t(sway), size = lines[i].size();
        const size_t at = places[i] + whole < size ? places[i] + whole : places[i] + whole - size;
        const size_t next = at + 1 == size ? 0 : at + 1;
        const float part = sway - float(whole);
        return lines[i][at] * (1 - part) + lines[i][next] * part;
    }

    std::array<Wave, kLines> lines;
    std::array<float, kLines> gains{}, lows{}, sways{}, steps{};
    std::array<size_t, kLines> places{};
    float follow;
};

}  // namespace

Clip::Clip(double seconds) : left(Samples(seconds)), right(Samples(seconds)) {}

double Clip::Seconds() const {
    return double(left.size()) / kSampleRate;
}

void Clip::SetSeconds(double seconds) {
    left.resize(Samples(seconds));
    right.resize(Samples(seconds));
}

Clip Clip::Stretch(double from, double to) const {
    const auto cut = [&](const Wave& wave) {
        // Both ends are held within the wave, so a stretch that lies beyond it, or whose `from`
        // comes after `to`, is empty.
        const size_t end = std::min(Samples(to), wave.size()), start = std::min(Samples(from), end);
        return Wave(wave.begin() + std::ptrdiff_t(start), wave.begin() + std::ptrdiff_t(end));
    };
    Clip stretch;
    stretch.left = cut(left);
    stretch.right = cut(right);
    return stretch;
}

void Clip::Add(const Wave& wave, double at, double gain, double pan) {
    // -1 gives an angle of 0 and all sound to the left; 0 gives 45 degrees and 0.707 to each side.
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
            // The curve is flat at both ends, so the fade begins and ends without a kink; a
            // quarter of the way gives 0.156.
            const float way = float(i) / float(length);
            (*wave)[i] *= way * way * (3 - 2 * way);
        }
}

void Clip::FadeOut(double seconds) {
    const size_t length = std::min(Samples(seconds), left.size());
    for (Wave* wave : {&left, &right})
        for (size_t i = 0; i < length; ++i) {
            // Counted from the end, so the very last sample becomes 0.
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
            // What a low-pass would let through is tracked and then taken away.
            low += follow * (sample - low);
            sample -= low;
        }
    }
}

void Clip::SoftLimit(double ceiling) {
    const float knee = float(ceiling * 0.6), rest = float(ceiling) - knee;
    for (Wave* wave : {&left, &right})
        for (float& sample : *wave) {
            // With a ceiling of 1, a sample of 1 becomes 0.6 + 0.4 * tanh(1) = 0.905. The bend
            // starts with slope 1, so it joins the untouched part smoothly.
            const float over = std::abs(sample) - knee;
            if (over > 0) sample = std::copysign(knee + rest * std::tanh(over / rest), sample);
        }
}

// The volume sinks in the last moments before a peak and rises again slowly.
void Clip::TurnDown(double ceiling) {
    constexpr float kSink = 1 / (0.003f * kSampleRate), kRise = 1 / (0.08f * kSampleRate);
    Wave volume(left.size());
    float last = 1;
    // Running backwards lets the volume sink ahead of a peak. A peak of 2 under a ceiling of 1
    // needs 0.5, and the sinking starts 1.5 ms before it.
    for (size_t i = volume.size(); i > 0; --i) {
        const float peak = std::max(std::abs(left[i - 1]), std::abs(right[i - 1]));
        last = std::min(last + kSink, peak > float(ceiling) ? float(ceiling) / peak : 1);
        volume[i - 1] = last;
    }
    last = 1;
    for (size_t i = 0; i < volume.size(); ++i) {
        // The rise is slowed from front to back, 40 ms from 0.5 to 1, but never goes above what
        // the first pass allows. Both channels share one volume, so the sound doesn't move
        // sideways.
        last = i == 0 ? volume[0] : std::min(last + kRise, volume[i]);
        left[i] *= last;
        right[i] *= last;
    }
}

Clip Echo(const Clip& clip, const Room& room) {
    Clip echo(clip.Seconds() + room.delay + room.seconds);
    const size_t delay = Samples(room.delay);
    Walls walls(room);
    // The sides differ in their delays, so that even a sound from the middle comes back wide.
    Diffuser left(223, 557), right(241, 523);
    for (size_t i = delay; i < echo.left.size(); ++i) {
        // After the end of the clip the walls are fed silence and ring on.
        const bool sounds = i - delay < clip.left.size();
        walls.Step(left.Step(sounds ? clip.left[i - delay] : 0),
                   right.Step(sounds ? clip.right[i - delay] : 0));
        echo.left[i] = walls.left;
        echo.right[i] = walls.right;
    }
    return echo;
}
