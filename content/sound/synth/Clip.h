// A recording in the making: two channels, 44,100 samples a second, full scale at 1.
#pragma once

#include <cstddef>
#include <vector>

constexpr int kSampleRate = 44100;

using Wave = std::vector<float>;  // one channel

struct Clip {
    Wave left, right;

    explicit Clip(double seconds = 0);
    double Seconds() const;
    void SetSeconds(double seconds);  // cuts, or adds silence
    Clip Stretch(double from, double to) const;

    // Mixing. The clip grows as far as it must; `at` is in seconds, `pan` runs from -1 (left) to 1 (right).
    void Add(const Wave& wave, double at, double gain = 1, double pan = 0);
    void Add(const Clip& clip, double at = 0, double gain = 1);

    // Shaping
    void Scale(double gain);
    void FadeIn(double seconds);
    void FadeOut(double seconds);
    void LowPass(double frequency);  // gentle: 6 dB for each octave above
    void HighPass(double frequency);
    void SoftLimit(double ceiling);  // bends what is louder than 0.6 of the ceiling, which makes it rough
    void TurnDown(double ceiling);   // where it would pass the ceiling, for a moment; stays clean
};

// What the walls of a room send back, without the sound itself.
struct Room {
    double seconds;     // until the echo has fallen by 60 dB
    double brightness;  // Hz; higher tones die away sooner
    double delay;       // seconds before the first echo
};
Clip Echo(const Clip& clip, const Room& room);
