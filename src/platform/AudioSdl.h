// Audio on SDL's mixer: sounds are decoded when they are loaded, music while it plays.
#pragma once

#include <array>
#include <memory>

#include "platform/Audio.h"

class AudioSdl final : public Audio {
public:
    // Without a sound card, or when nobody listens, everything runs on silently.
    explicit AudioSdl(bool listened = true);
    ~AudioSdl() override;

    // Every frame: looks for a sound card while there is none, and after the system's sound server was
    // restarted. The piece of music goes on there.
    void KeepOpen();
    void StopAll();

    std::shared_ptr<AudioClip> LoadSound(std::shared_ptr<Bytes> file) override;
    std::shared_ptr<AudioClip> LoadMusic(std::shared_ptr<Bytes> file) override;
    uint32_t Play(const AudioClip& clip, int loops, double volume, int startMilliseconds) override;
    void SetVolume(uint32_t channel, double volume) override;
    void Stop(uint32_t channel) override;
    bool IsPlaying(uint32_t channel) const override;
    int Position(uint32_t channel) const override;
    int MusicLength(const AudioClip& clip) const override;

private:
    class Device;
    struct Sound;
    struct Music;

    static constexpr int kChannels = 48;
    static constexpr int kNone = -1;

    int Find(uint32_t channel) const;  // the mixer's number of a sounding channel, or kNone
    bool StartMusic();

    std::shared_ptr<Device> device;  // clips hold it too
    uint32_t lastChannel = 0;
    std::array<uint32_t, kChannels> sounds{};       // which channel each of the mixer's carries
    std::array<uint32_t, kChannels> soundStarts{};  // SDL's milliseconds

    struct Piece {  // of music, as it was started last
        const Music* clip = nullptr;
        int loops = 0;
        double volume = 1;
        int milliseconds = 0;  // where it began, or waits
    } piece;
    uint32_t music = 0;       // its channel
    bool musicWaits = false;  // for the sound card
    uint32_t nextTry = 0;     // to find one, SDL's milliseconds
};
