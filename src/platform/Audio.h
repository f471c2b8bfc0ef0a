// Sounds and one streamed piece of music at a time. Silent, with everything else as usual, on a machine
// without a sound card.
#pragma once

#include <cstdint>
#include <memory>

#include "platform/Transport.h"

class AudioClip {  // a loaded file; its kind belongs to the device that made it
public:
    virtual ~AudioClip() = default;
};

class Audio {
public:
    virtual ~Audio() = default;

    virtual std::shared_ptr<AudioClip> LoadSound(std::shared_ptr<Bytes> file) = 0;  // none: no such sound
    virtual std::shared_ptr<AudioClip> LoadMusic(std::shared_ptr<Bytes> file) = 0;

    // A channel is a number above 0 that is never used again; 0 when nothing could be started.
    // `loops` is how often the clip starts over.
    virtual uint32_t Play(const AudioClip& clip, int loops, double volume, int startMilliseconds = 0) = 0;
    virtual void SetVolume(uint32_t channel, double volume) = 0;
    virtual void Stop(uint32_t channel) = 0;
    virtual bool IsPlaying(uint32_t channel) const = 0;
    virtual int Position(uint32_t channel) const = 0;          // milliseconds
    virtual int MusicLength(const AudioClip& clip) const = 0;  // milliseconds; 0: unknown
};
