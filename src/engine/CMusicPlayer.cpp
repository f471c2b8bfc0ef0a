#include "engine/CMusicPlayer.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "platform/Audio.h"
#include "platform/Log.h"

void CMusicPlayer::Play(const std::string& filename, double volume, int loops) {
    if (bPlay) return;
    fVolume = volume;
    lLoops = loops;
    if (bLoading) return;
    if (clip && sFilename == filename) return Start();

    sFilename = filename;
    clip = nullptr;
    bLoading = true;
    request = std::make_shared<char>();
    geo.platform.transport.Fetch({geo.sDataDir + filename},
                                 [this, life = std::weak_ptr<const void>(request)](const FetchReply& reply) {
                                     if (life.expired()) return;
                                     bLoading = false;
                                     clip = reply.ok ? geo.platform.audio.LoadMusic(reply.bytes) : nullptr;
                                     if (clip) {
                                         Start();
                                     } else {
                                         Trace("Unable to load music file:" + sFilename);
                                     }
                                 });
}

void CMusicPlayer::Start() {
    channel = geo.platform.audio.Play(*clip, lLoops, fVolume, lPausePos);
    bPlay = channel != 0;
}

void CMusicPlayer::Resume() {
    if (!sFilename.empty()) Play(sFilename, fVolume, lLoops);
}

// A track that is still loading won't start either.
void CMusicPlayer::Stop() {
    if (channel) geo.platform.audio.Stop(channel);
    channel = 0;
    bPlay = bLoading = false;
    request = nullptr;
}

void CMusicPlayer::SetVolume(double volume) {
    if (!channel) return;
    fVolume = volume;
    geo.platform.audio.SetVolume(channel, volume);
}

void CMusicPlayer::ProcessFrame(double dt) {
    if (!geo.bMusic) {
        if (bPlay) Stop();
        maxVolume = 0;
    } else if (maxVolume != geo.musicVolume) {
        maxVolume = geo.musicVolume;
        if (bPlay && fFadeTimeMax < 0) SetVolume(maxVolume);
    }
    if (fFadeTimeMax >= 0) ProcessFade(dt);
}

void CMusicPlayer::Fade(double seconds) {
    if (!bPlay || fVolume <= 0 || fFadeTimeMax >= 0) return;
    fFadeTime = 0;
    fFadeTimeMax = seconds;
}

// From the cap down, not from the track's own volume.
void CMusicPlayer::ProcessFade(double dt) {
    fFadeTime = std::min(fFadeTime + dt, fFadeTimeMax);
    const double rest = fFadeTimeMax > 0 ? 1 - fFadeTime / fFadeTimeMax : 0;
    SetVolume(rest * maxVolume);
    if (fFadeTime < fFadeTimeMax) return;

    if (channel) lPausePos = geo.platform.audio.Position(channel);
    Stop();
    fFadeTimeMax = -1;
    if (const auto callback = pOnFadeCallback) callback();
}
