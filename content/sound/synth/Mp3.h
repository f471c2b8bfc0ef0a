// The bytes of an MP3 file. They tell decoders how many samples to leave out at both ends, so that a sound
// starts at once and music starts over without a gap.
#pragma once

#include <string>

#include "sound/synth/Clip.h"

enum class Mp3Size { kSmall, kBest };  // near 100 or 190 kilobits a second
std::string EncodeMp3(const Clip& clip, Mp3Size size);
