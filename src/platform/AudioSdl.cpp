#include "platform/AudioSdl.h"

#include <SDL.h>
#include <SDL_mixer.h>
#ifdef __linux__
#include <dlfcn.h>
#endif

#include <algorithm>
#include <atomic>
#include <cmath>
#include <string>

#include "platform/Log.h"

namespace {

constexpr int kRate = 44100;
constexpr int kBuffer = 1024;  // samples: a sound starts within 25 ms

int MixerVolume(double volume) {
    return int(std::lround(std::clamp(volume, 0.0, 1.0) * MIX_MAX_VOLUME));
}

[[maybe_unused]] void IgnoreError(const char*, int, const char*, int, const char*, ...) {}

// The system's sound library writes to the terminal about every card that it doesn't find. Ours is one line.
void SilenceSystem() {
#ifdef __linux__
    if (void* const setHandler = dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"))
        reinterpret_cast<int (*)(decltype(&IgnoreError))>(setHandler)(IgnoreError);
#endif
}

}  // namespace

class AudioSdl::Device {
public:
    explicit Device(bool listened) {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_APP_NAME, "Coralvina");
        SilenceSystem();
        if (listened && Open()) {
            open = true;
            SDL_AddEventWatch(&OnEvent, this);
            return;
        }
        if (listened) Warn(std::string("No sound card, the game is silent: ") + SDL_GetError());
        SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        open = Open();
    }
    ~Device() {
        SDL_DelEventWatch(&OnEvent, this);
        if (open) Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    bool IsOpen() const { return open; }
    bool IsLost() const { return lost; }
    // The clips stay good: they were decoded for the same rate, which the mixer always gets.
    void Reopen() {
        if (open) Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);  // it doesn't find a new server otherwise
        open = Open();
        lost = !open;
    }

private:
    // The thread of the sound tells when the device is gone; that it is back, nobody does.
    static int OnEvent(void* self, SDL_Event* event) {
        if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which != 0)
            static_cast<Device*>(self)->lost = true;
        return 0;
    }
    static bool Open() {
        return Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, 2, kBuffer, nullptr, 0) == 0 &&
               Mix_AllocateChannels(kChannels) == kChannels;
    }
    bool open = false;
    std::atomic<bool> lost = false;
};

struct AudioSdl::Sound : AudioClip {
    std::shared_ptr<Device> device;
    Mix_Chunk* chunk;

    Sound(std::shared_ptr<Device> device, Mix_Chunk* chunk) : device(std::move(device)), chunk(chunk) {}
    ~Sound() override { Mix_FreeChunk(chunk); }  // silences the channels that still play it
};

struct AudioSdl::Music : AudioClip {
    std::shared_ptr<Device> device;
    std::shared_ptr<Bytes> file;  // is read while it plays
    Mix_Music* music;

    Music(std::shared_ptr<Device> device, std::shared_ptr<Bytes> file, Mix_Music* music)
        : device(std::move(device)), file(std::move(file)), music(music) {}
    ~Music() override { Mix_FreeMusic(music); }
};

AudioSdl::AudioSdl(bool listened) : device(std::make_shared<Device>(listened)) {
    if (!device->IsOpen()) device = nullptr;
}

AudioSdl::~AudioSdl() {
    if (!device) return;
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
}

void AudioSdl::KeepOpen() {
    constexpr uint32_t kPatience = 2000;
    if (!device || !device->IsLost() || SDL_GetTicks() < nextTry) return;
    device->Reopen();
    nextTry = SDL_GetTicks() + kPatience;
}

std::shared_ptr<AudioClip> AudioSdl::LoadSound(std::shared_ptr<Bytes> file) {
    if (!device || !file || file->empty()) return nullptr;
    Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file->data(), int(file->size())), 1);
    return chunk ? std::make_shared<Sound>(device, chunk) : nullptr;
}

std::shared_ptr<AudioClip> AudioSdl::LoadMusic(std::shared_ptr<Bytes> file) {
    if (!device || !file || file->empty()) return nullptr;
    Mix_Music* music = Mix_LoadMUS_RW(SDL_RWFromConstMem(file->data(), int(file->size())), 1);
    return music ? std::make_shared<Music>(device, std::move(file), music) : nullptr;
}

uint32_t AudioSdl::Play(const AudioClip& clip, int loops, double volume, int startMilliseconds) {
    if (const auto* sound = dynamic_cast<const Sound*>(&clip)) {
        const int free = Mix_PlayChannel(-1, sound->chunk, loops);
        if (free < 0) return 0;
        Mix_Volume(free, MixerVolume(volume));
        soundStarts[size_t(free)] = SDL_GetTicks();
        return sounds[size_t(free)] = ++lastChannel;
    }
    musicClip = dynamic_cast<const Music*>(&clip);
    if (!musicClip) return 0;
    Mix_VolumeMusic(MixerVolume(volume));
    if (Mix_FadeInMusicPos(musicClip->music, loops + 1, 0, startMilliseconds / 1000.0) != 0) return 0;
    return music = ++lastChannel;
}

int AudioSdl::Find(uint32_t channel) const {
    if (channel == 0) return kNone;
    const auto found = std::find(sounds.begin(), sounds.end(), channel);
    const int number = int(found - sounds.begin());
    return found != sounds.end() && Mix_Playing(number) ? number : kNone;
}

void AudioSdl::SetVolume(uint32_t channel, double volume) {
    if (channel != 0 && channel == music)
        Mix_VolumeMusic(MixerVolume(volume));
    else if (const int number = Find(channel); number != kNone)
        Mix_Volume(number, MixerVolume(volume));
}

void AudioSdl::Stop(uint32_t channel) {
    if (channel != 0 && channel == music)
        Mix_HaltMusic();
    else if (const int number = Find(channel); number != kNone)
        Mix_HaltChannel(number);
}

bool AudioSdl::IsPlaying(uint32_t channel) const {
    if (channel != 0 && channel == music) return Mix_PlayingMusic();
    return Find(channel) != kNone;
}

int AudioSdl::Position(uint32_t channel) const {
    if (!IsPlaying(channel)) return 0;
    if (channel == music) return int(std::max(0.0, Mix_GetMusicPosition(musicClip->music)) * 1000);
    return int(SDL_GetTicks() - soundStarts[size_t(Find(channel))]);
}

int AudioSdl::MusicLength(const AudioClip& clip) const {
    const auto* piece = dynamic_cast<const Music*>(&clip);
    return piece ? int(std::max(0.0, Mix_MusicDuration(piece->music)) * 1000) : 0;
}
