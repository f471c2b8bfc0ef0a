/*
 * Decodes a sound with SDL_mixer and splits its interleaved samples into two channels of floats.
 */
#include "check/SoundReader.h"

#include <SDL_mixer.h>

#include <memory>

Clip SoundReader::Read(const std::filesystem::path& file) const {
    const std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk(Mix_LoadWAV(file.c_str()), Mix_FreeChunk);
    if (!chunk) return Clip();
    // Four bytes make one moment: 16 bits left, 16 bits right.
    Clip clip(double(chunk->alen / 4) / kSampleRate);
    const auto* samples = reinterpret_cast<const int16_t*>(chunk->abuf);
    for (size_t i = 0; i < clip.left.size(); ++i) {
        clip.left[i] = float(samples[2 * i]) / 32768;
        clip.right[i] = float(samples[2 * i + 1]) / 32768;
    }
    return clip;
}
