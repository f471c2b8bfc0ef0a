// Measures loudness the way broadcasters do (ITU-R BS.1770): filtered as the ear
// hears, in dB below full scale.
#pragma once

#include "sound/synth/Clip.h"

double Loudness(const Clip& clip);                           // of a whole piece; silence in it doesn't count
double LoudestMoment(const Clip& clip);                      // of the loudest 0.4 s, for short sounds
double Peak(const Clip& clip);                               // of the highest sample, 0 to 1 and more
double BandLevel(const Clip& clip, double from, double to);  // of the tones in a band (Hz), against the whole
void SetLoudness(Clip& clip, double dB);                     // of the whole piece
void SetLoudestMoment(Clip& clip, double dB);

// What the loudspeaker of a phone makes of it: one channel with nothing below 450 Hz.
Clip OnPhone(const Clip& clip);
