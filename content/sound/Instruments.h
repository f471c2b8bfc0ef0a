// Plays one part of a score: with the soundfont, or with the pad made by our own synthesizer.
#pragma once

#include "sound/Score.h"
#include "sound/synth/Clip.h"

constexpr const char* kSoundfont = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

// As long as the part, with some seconds for the last notes to die away.
Clip PlayPart(const Part& part, double seconds);
