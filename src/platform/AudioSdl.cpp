#include "platform/AudioSdl.h"

#include <SDL.h>
#include <SDL_mixer.h>
#ifdef __linux__
#include <dlfcn.h>
#endif

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <future>
#include <string>
#include <utility>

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

// The mixer on the system's sound card. Where there is none it runs on a silent one, which keeps the time, too.
class AudioSdl::Device {
public:
    explicit Device(bool listened) : listened(listened) {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_APP_NAME, "Coralvina");
        SilenceSystem();
        if (const std::string problem = Open(); !problem.empty())
            Warn("No sound card, the game is silent: " + problem);
        SDL_InitSubSystem(SDL_INIT_EVENTS);  // they would end with each card, and the watch with them
        SDL_AddEventWatch(&OnEvent, this);
    }
    ~Device() {
        Wait();
        SDL_DelEventWatch(&OnEvent, this);
        Close();
        SDL_QuitSubSystem(SDL_INIT_EVENTS);
    }
    bool IsMissed() const { return listened && (silent || lost); }

    // Another try for a card. A system without one can take a tenth of a second to say so, which no frame has:
    // meanwhile the mixer belongs to another thread. The clips stay good, since it always gets the same rate.
    void Reopen() {
        opening = std::async(std::launch::async, [this] {
            Close();
            Open();
        });
    }
    bool IsReady() const {
        return !opening.valid() || opening.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }
    void Wait() const {
        if (opening.valid()) opening.wait();
    }

private:
    // The thread of the sound tells when the card is gone; that there is one, nobody does.
    static int OnEvent(void* self, SDL_Event* event) {
        if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which != 0)
            static_cast<Device*>(self)->lost = true;
        return 0;
    }
    // What is wrong with the card that somebody wants to hear; "" for nothing.
    std::string Open() {
        SDL_ResetHint(SDL_HINT_AUDIODRIVER);
        lost = false;
        silent = !listened || !OpenMixer();
        if (!silent) return "";
        const std::string problem = listened ? SDL_GetError() : "";
        Close();
        SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
        OpenMixer();
        return problem;
    }
    static bool OpenMixer() {
        return Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, 2, kBuffer, nullptr, 0) == 0 &&
               Mix_AllocateChannels(kChannels) == kChannels;
    }
    // With all of SDL's sound, which doesn't find a new server otherwise
    static void Close() {
        Mix_CloseAudio();
        if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    const bool listened;
    bool silent = false;
    std::atomic<bool> lost = false;
    std::future<void> opening;
};

struct AudioSdl::Sound : AudioClip {
    std::shared_ptr<Device> device;
    Mix_Chunk* chunk;

    Sound(std::shared_ptr<Device> device, Mix_Chunk* chunk) : device(std::move(device)), chunk(chunk) {}
    ~Sound() override {
        device->Wait();
        Mix_FreeChunk(chunk);  // silences the channels that still play it
    }
};

struct AudioSdl::Music : AudioClip {
    std::shared_ptr<Device> device;
    std::shared_ptr<Bytes> file;  // is read while it plays
    Mix_Music* music;

    Music(std::shared_ptr<Device> device, std::shared_ptr<Bytes> file, Mix_Music* music)
        : device(std::move(device)), file(std::move(file)), music(music) {}
    ~Music() override {
        device->Wait();
        Mix_FreeMusic(music);
    }
};

AudioSdl::AudioSdl(bool listened) : device(std::make_shared<Device>(listened)) {}

AudioSdl::~AudioSdl() {
    StopAll();
}

void AudioSdl::StopAll() {
    device->Wait();
    musicWaits = false;
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
}

void AudioSdl::KeepOpen() {
    constexpr uint32_t kPatience = 2000;
    if (!device->IsReady()) return;
    if (std::exchange(musicWaits, false)) StartMusic();
    if (!device->IsMissed() || SDL_GetTicks() < nextTry) return;
    piece.milliseconds = Position(music);
    musicWaits = IsPlaying(music);
    device->Reopen();
    nextTry = SDL_GetTicks() + kPatience;
}

std::shared_ptr<AudioClip> AudioSdl::LoadSound(std::shared_ptr<Bytes> file) {
    if (!file || file->empty()) return nullptr;
    device->Wait();
    Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file->data(), int(file->size())), 1);
    return chunk ? std::make_shared<Sound>(device, chunk) : nullptr;
}

std::shared_ptr<AudioClip> AudioSdl::LoadMusic(std::shared_ptr<Bytes> file) {
    if (!file || file->empty()) return nullptr;
    device->Wait();
    Mix_Music* music = Mix_LoadMUS_RW(SDL_RWFromConstMem(file->data(), int(file->size())), 1);
    return music ? std::make_shared<Music>(device, std::move(file), music) : nullptr;
}

uint32_t AudioSdl::Play(const AudioClip& clip, int loops, double volume, int startMilliseconds) {
    if (const auto* sound = dynamic_cast<const Sound*>(&clip)) {
        const int free = device->IsReady() ? Mix_PlayChannel(-1, sound->chunk, loops) : kNone;
        if (free < 0) return 0;
        Mix_Volume(free, MixerVolume(volume));
        soundStarts[size_t(free)] = SDL_GetTicks();
        return sounds[size_t(free)] = ++lastChannel;
    }
    piece = {dynamic_cast<const Music*>(&clip), loops, volume, startMilliseconds};
    if (!piece.clip) return 0;
    musicWaits = !device->IsReady();
    return musicWaits || StartMusic() ? music = ++lastChannel : 0;
}

bool AudioSdl::StartMusic() {
    Mix_VolumeMusic(MixerVolume(piece.volume));
    return Mix_FadeInMusicPos(piece.clip->music, piece.loops + 1, 0, piece.milliseconds / 1000.0) == 0;
}

int AudioSdl::Find(uint32_t channel) const {
    if (channel == 0 || !device->IsReady()) return kNone;
    const auto found = std::find(sounds.begin(), sounds.end(), channel);
    const int number = int(found - sounds.begin());
    return found != sounds.end() && Mix_Playing(number) ? number : kNone;
}

void AudioSdl::SetVolume(uint32_t channel, double volume) {
    if (channel != 0 && channel == music) {
        piece.volume = volume;
        if (device->IsReady()) Mix_VolumeMusic(MixerVolume(volume));
    } else if (const int number = Find(channel); number != kNone) {
        Mix_Volume(number, MixerVolume(volume));
    }
}

void AudioSdl::Stop(uint32_t channel) {
    if (channel != 0 && channel == music) {
        musicWaits = false;
        if (device->IsReady()) Mix_HaltMusic();
    } else if (const int number = Find(channel); number != kNone) {
        Mix_HaltChannel(number);
    }
}

bool AudioSdl::IsPlaying(uint32_t channel) const {
    if (channel != 0 && channel == music) return musicWaits || (device->IsReady() && Mix_PlayingMusic());
    return Find(channel) != kNone;
}

int AudioSdl::Position(uint32_t channel) const {
    if (!IsPlaying(channel)) return 0;
    if (channel == music && musicWaits) return piece.milliseconds;
    if (channel == music) return int(std::max(0.0, Mix_GetMusicPosition(piece.clip->music)) * 1000);
    return int(SDL_GetTicks() - soundStarts[size_t(Find(channel))]);
}

int AudioSdl::MusicLength(const AudioClip& clip) const {
    const auto* piece = dynamic_cast<const Music*>(&clip);
    return piece ? int(std::max(0.0, Mix_MusicDuration(piece->music)) * 1000) : 0;
}
