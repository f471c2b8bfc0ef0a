// The jobs that make everything one hears: the short sounds, and the music from its scores.
#pragma once

#include "Builder.h"

void AddSounds(ContentBuilder& builder, const std::filesystem::path& content);
