// What sounds are built from: water, air and struck things. Each gives one channel that peaks near 1.
// Times are in seconds; a decay is the time until the sound has fallen by 60 dB.
#pragma once

#include <string_view>
#include <vector>

#include "base/Random.h"
#include "sound/synth/Clip.h"

// The frequency of a note such as "c4" (the middle of the piano), "f#5" or "bb3"; Key gives its number
// on a keyboard, where "c4" is 60. Both throw std::runtime_error for anything else.
double Pitch(std::string_view note);
double Pitch(int key);
int Key(std::string_view note);

// A bubble of air in water: a tone that starts `rise` octaves lower, or higher when negative.
Wave Bubble(double pitch, double decay, double rise = 0.8);

// A thing that is struck: its partial tones, each with its pitch, loudness and
// ringing time against the first.
struct Partial {
    double pitch, gain, decay;
};
using Body = std::vector<Partial>;
extern const Body kWood, kMetal, kGlass, kStone, kMarimba;
Wave Struck(const Body& body, double pitch, double decay);

// Noise in a band around a frequency that glides, for water, sand and air. A
// bigger `focus` is a narrower band.
struct Band {
    double from, to;
    double focus = 1;
};
Wave Noise(Random& random, double attack, double decay, const Band& band);
