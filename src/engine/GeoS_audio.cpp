// Music and sounds.

#include <algorithm>

#include "engine/CMusicPlayer.h"
#include "engine/CSound.h"
#include "engine/GeoS.h"
#include "platform/Log.h"

// --- Music

CMusicPlayer* GeoS::PlayMusic(const std::string& file, double volume, int loops) {
    constexpr double kCrossfadeSeconds = 0.5;
    if (!bMusic) return nullptr;
    // A crossfade only stores the request. OnCrossFade passes it to PlayMusic again once the fade
    // calls back, so a later request during the fade replaces the stored one.
    if (MusicPlayer && MusicPlayer->bPlay && bAlwaysCrossfade) {
        Trace("crossfading");
        sCrossfadeMusicFile = file;
        fCrossfadeMusicVol = volume;
        iCrossfadeMusicLoops = loops;
        MusicPlayer->pOnFadeCallback = [this] { OnCrossFade(); };
        MusicPlayer->Fade(kCrossfadeSeconds);
    } else if (MusicPlayer && MusicPlayer->bPlay && MusicPlayer->sFilename == file) {
        MusicPlayer->lPausePos = 0;
    } else if (!MusicPlayer || !MusicPlayer->bLoading) {
        MusicPlayer = std::make_shared<CMusicPlayer>(*this);
        // musicVolume is a ceiling, not a factor: with 0.5 set, a request for 0.8 plays at 0.5 and
        // one for 0.3 stays at 0.3.
        MusicPlayer->Play(file, std::min(volume, musicVolume), loops);
    }
    return MusicPlayer.get();
}

void GeoS::OnCrossFade() {
    Trace("start after crossfade");
    PlayMusic(sCrossfadeMusicFile, fCrossfadeMusicVol, iCrossfadeMusicLoops);
}

// A fade under way keeps its time; what follows it is what was asked for last.
void GeoS::FadeMusic(std::function<void()> callback, double time) {
    if (!MusicPlayer) return;
    MusicPlayer->pOnFadeCallback = std::move(callback);
    MusicPlayer->Fade(time);
}

// Music that is still loading counts as playing, before anything can be heard.
bool GeoS::IsMusicPlay() const {
    return MusicPlayer && (MusicPlayer->bPlay || MusicPlayer->bLoading);
}

void GeoS::StopMusic() {
    if (MusicPlayer) MusicPlayer->Stop();
}

// --- Sounds

CSound* GeoS::GetSound(std::string_view file) {
    for (const auto& sound : RCSoundLib)
        if (sound->sFilename == file) return sound.get();
    return nullptr;
}

CSound* GeoS::NewRCSound(const std::string& file) {
    if (CSound* sound = GetSound(file)) return sound;
    // The library owns each sound through its own pointer, so the address returned here stays good
    // when the list grows.
    CSound* sound = RCSoundLib.emplace_back(std::make_unique<CSound>(*this)).get();
    sound->Load(file);
    // These three files share one group code, so PlaySound holds them back together, whichever of
    // them is asked for.
    for (std::string_view member :
         {"sound/token_single1.mp3", "sound/token_single2.mp3", "sound/token_single3.mp3"})
        if (file == member) sound->lSoundGroup = SoundGroup->lGroupCode;
    return sound;
}

void GeoS::PlaySound(std::string_view file, int loops, double volume) {
    volume = std::min(volume, soundVolume);
    // Muted, zero-volume and unregistered sounds leave before the group is asked. PlaySound loads
    // nothing itself: a file must have gone through NewRCSound first.
    if (!bSound || volume <= 0) return;
    CSound* sound = GetSound(file);
    if (!sound) return;
    if (sound->lSoundGroup == SoundGroup->lGroupCode && !SoundGroup->IsCanPlay(platform.clock))
        return Trace("Sound Group Skip: " + SoundGroup->sGroupName);
    sound->Play(loops, volume);
}

void GeoS::StopSound(std::string_view file) {
    if (CSound* sound = GetSound(file)) sound->Stop();
}

void GeoS::FadeSound(std::string_view file, double seconds) {
    if (CSound* sound = GetSound(file)) sound->Fade(seconds);
}

void GeoS::StopAllSounds() {
    for (const auto& sound : RCSoundLib) sound->Stop();
}
