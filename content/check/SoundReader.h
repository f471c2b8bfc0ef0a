// Reads finished sounds as the mixer of the game decodes them.
#pragma once

#include <filesystem>

#include "platform/AudioSdl.h"
#include "sound/synth/Clip.h"

class SoundReader {
public:
    Clip Read(const std::filesystem::path& file) const;  // nothing when the mixer can't decode it

private:
    AudioSdl audio{false};  // opens the mixer in the game's format, without a listener
};
