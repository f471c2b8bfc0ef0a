// Performs a score: plays its parts, balances them by their measured loudness, and puts them into one room.
#pragma once

#include "sound/Score.h"
#include "sound/synth/Clip.h"

Clip Perform(const Score& score);
