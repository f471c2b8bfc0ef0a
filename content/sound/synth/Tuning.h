// Finds out which note a sound has.
#pragma once

#include "sound/synth/Clip.h"

// The frequency of the strongest tone between two others, exact to two hundredths of a half tone.
double StrongestTone(const Clip& clip, double from, double to);

// How far a tone lies above another, in hundredths of a half tone.
double CentsAbove(double tone, double other);
