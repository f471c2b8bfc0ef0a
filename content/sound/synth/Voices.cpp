/*
 * Builds short sounds sample by sample and turns the names of notes into frequencies. A voice
 * takes a buffer of zeros from Silence, as long as its times add up to, and fills it with sines or
 * filtered noise shaped by Envelope. By the end of the buffer the envelope has fallen to about a
 * thousandth, so little is lost where it stops. Between calls nothing is kept here; Noise moves on
 * the generator it is given.
 */
#include "sound/synth/Voices.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <string>

const Body kWood = {{1, 1, 1}, {2.41, 0.55, 0.7}, {3.87, 0.35, 0.45}, {5.93, 0.15, 0.3}};
const Body kMetal = {{1, 1, 1}, {1.51, 0.45, 0.8}, {2.37, 0.5, 0.6}, {3.18, 0.25, 0.4}, {4.05, 0.1, 0.25}};
const Body kGlass = {{1, 1, 1}, {2.01, 0.2, 0.7}, {2.83, 0.22, 0.4}, {4.6, 0.06, 0.2}};
const Body kStone = {{1, 1, 1}, {1.43, 0.8, 0.9}, {2.12, 0.7, 0.6}, {2.9, 0.5, 0.5}, {4.3, 0.3, 0.3}};
const Body kMarimba = {{1, 1, 1}, {3.93, 0.22, 0.35}, {9.2, 0.04, 0.12}};

namespace {

constexpr double kTurn = 2 * std::numbers::pi;
constexpr double kSoftStart = 0.002;  // keeps the first sample from clicking

// A straight rise, then a fall to 10^-3, which is -60 dB, `decay` seconds after the attack. An
// attack of 0 never reaches the division.
double Envelope(double time, double attack, double decay) {
    return time < attack ? time / attack : std::pow(10, -3 * (time - attack) / decay);
}

Wave Silence(double seconds) {
    return Wave(size_t(seconds * kSampleRate));
}

}  // namespace

// Octaves begin at c, so a and b have the highest steps: "bb3" is 11 - 1 + 12 * 4 = 58, two below
// "c4".
int Key(std::string_view note) {
    constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
    const auto wrong = [&] { return std::runtime_error("there is no note " + std::string(note)); };
    if (note.size() < 2 || note.size() > 3 || note[0] < 'a' || note[0] > 'g') throw wrong();
    int key = kSteps[note[0] - 'a'];
    if (note.size() == 3) {
        if (note[1] != '#' && note[1] != 'b') throw wrong();
        key += note[1] == '#' ? 1 : -1;
    }
    if (note.back() < '0' || note.back() > '8') throw wrong();
    return key + 12 * (note.back() - '0' + 1);
}

double Pitch(std::string_view note) {
    return Pitch(Key(note));
}

double Pitch(int key) {
    return 440 * std::pow(2, (key - 69) / 12.0);
}

Wave Bubble(double pitch, double decay, double rise) {
    Wave wave = Silence(decay);
    double phase = 0;
    for (size_t i = 0; i < wave.size(); ++i) {
        const double time = double(i) / kSampleRate;
        const double bend = -rise * std::exp(-time / (decay * 0.12));
        // Summed up, because the frequency changes: the sine of frequency times time would be off
        // during the glide. A rise of 0.8 starts at about 0.57 of the pitch.
        phase += kTurn * pitch * std::pow(2, bend) / kSampleRate;
        wave[i] = float(std::sin(phase) * Envelope(time, kSoftStart, decay));
    }
    return wave;
}

Wave Struck(const Body& body, double pitch, double decay) {
    Wave wave = Silence(decay);
    double total = 0;
    for (const Partial& partial : body) total += partial.gain;
    for (const Partial& partial : body) {
        const double step = kTurn * pitch * partial.pitch / kSampleRate;
        // Near half the sample rate a tone would fold back as a wrong, lower one. A partial left
        // out still counts in the total.
        if (step > kTurn / 3) continue;
        for (size_t i = 0; i < wave.size(); ++i)
            wave[i] += float(partial.gain / total * std::sin(step * double(i)) *
                             Envelope(double(i) / kSampleRate, kSoftStart / 2, decay * partial.decay));
    }
    return wave;
}

Wave Noise(Random& random, double attack, double decay, const Band& band) {
    Wave wave = Silence(attack + decay);
    double low = 0, middle = 0;  // a state-variable filter
    for (size_t i = 0; i < wave.size(); ++i) {
        const double time = double(i) / kSampleRate;
        // Glides by equal ratios: from 400 to 1600 it passes 800 half way. Both ends must be above
        // 0 and below half the sample rate, where the tangent has its pole.
        const double frequency = band.from * std::pow(band.to / band.from, time / (attack + decay));
        const double g = std::tan(std::numbers::pi * frequency / kSampleRate), k = 1 / band.focus;
        const double input = random.Next() * 2 - 1;
        const double high = (input - low - (g + k) * middle) / (1 + g * (g + k));
        const double centre = g * high + middle;
        middle = g * high + centre;
        low += 2 * g * centre;
        wave[i] = float(centre * Envelope(time, std::max(attack, kSoftStart), decay));
    }
    // How loud the filter is depends on the band, so the wave is scaled to its own peak; the tiny
    // start value avoids dividing silence by zero.
    float peak = 1e-6f;
    for (float sample : wave) peak = std::max(peak, std::abs(sample));
    for (float& sample : wave) sample /= peak;
    return wave;
}
