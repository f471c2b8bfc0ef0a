// The short sounds of the game. They are one family: water and small struck things in one room, tuned to
// f g a c d, which lie well with all the music.
#pragma once

#include <vector>

#include "sound/synth/Clip.h"

struct Effect {
    const char* file;  // in the folder sound/
    double seconds;
    double volume;    // that the game plays it at; the softest, where that varies
    double loudness;  // dB, of its loudest moment at that volume; the music of the levels lies at -25
    bool isTurned;    // upside down, see MakeEffect
    Clip (*make)();
};
const std::vector<Effect>& Effects();

Clip MakeEffect(const Effect& effect);
