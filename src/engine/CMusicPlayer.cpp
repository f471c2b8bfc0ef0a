/*
 * Starts a music clip at once if it is already held, or fetches it first and lets the reply start
 * it. After that ProcessFrame does the work frame by frame: it follows the music setting, advances
 * a fade and restarts a track that has ended. A fade-out ends in Stop, which keeps the clip and
 * lPausePos for the next start.
 */
#include "engine/CMusicPlayer.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "platform/Audio.h"
#include "platform/Log.h"

void CMusicPlayer::Play(const std::string& filename, double volume, int loops) {
    // bPlay is still false during a load, so a second call gets past this and updates the volume
    // and loops that Start will read.
    if (bPlay) return;
    fVolume = volume;
    lLoops = loops;
    bPlayOnLoad = true;
    if (clip && sFilename == filename) {
        Start();
    } else {
        Load(filename);
    }
}

void CMusicPlayer::Load(const std::string& filename) {
    if (bLoading) return;
    sFilename = filename;
    clip = nullptr;
    bLoading = true;
    // The reply holds only a weak reference to this token. Stop drops the token and the destructor
    // calls Stop, so a late reply can't touch a player that is gone.
    request = std::make_shared<char>();
    geo.platform.transport.Fetch({geo.sDataDir + filename},
                                 [this, life = std::weak_ptr<const void>(request)](const FetchReply& reply) {
                                     if (life.expired()) return;
                                     bLoading = false;
                                     clip = reply.ok ? geo.platform.audio.LoadMusic(reply.bytes) : nullptr;
                                     if (!clip) {
                                         Trace("Unable to load music file:" + sFilename);
                                     } else if (bPlayOnLoad) {
                                         Start();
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
    bPlay = bLoading = bPlayOnLoad = false;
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
    if (fFadeTimeMax >= 0) {
        ProcessFade(dt);
    } else if (bAutoRestart && bPlay && !geo.platform.audio.IsPlaying(channel)) {
        constexpr double kRestartSeconds = 2;
        // Play returns early while bPlay is set, so the ended track must be stopped before FadeIn
        // can start it.
        Stop();
        lPausePos = 0;
        FadeIn(kRestartSeconds);
    }
}

// --- Fades

void CMusicPlayer::Fade(double seconds) {
    if (bPlay && fVolume > 0) StartFade(seconds, false);
}

void CMusicPlayer::FadeIn(double seconds) {
    if (maxVolume <= 0) return;
    if (!bPlay) Play(sFilename, 0, 0);
    if (fVolume > 0.8 * maxVolume) {  // too little is missing for a fade
        fFadeTimeMax = -1;
        SetVolume(maxVolume);
    } else {
        StartFade(seconds, true);
    }
}

// One that goes the same way already keeps its time.
void CMusicPlayer::StartFade(double seconds, bool in) {
    if (fFadeTimeMax >= 0 && bFadeIn == in) return;
    bFadeIn = in;
    fFadeTime = 0;
    fFadeTimeMax = seconds;
}

// Between the cap and silence, whatever the track's own volume was.
void CMusicPlayer::ProcessFade(double dt) {
    if (bLoading) return;
    fFadeTime = std::min(fFadeTime + dt, fFadeTimeMax);
    // A fade of 0 seconds is done at once, without a division by zero. With a cap of 0.5, a
    // quarter of a fade-out gives 0.75 * 0.5 = 0.375.
    const double done = fFadeTimeMax > 0 ? fFadeTime / fFadeTimeMax : 1;
    SetVolume((bFadeIn ? done : 1 - done) * maxVolume);
    if (fFadeTime < fFadeTimeMax) return;

    fFadeTimeMax = -1;
    if (bFadeIn) return;
    // Must come before Stop, which sets the channel to 0.
    if (channel) StorePausePos();
    Stop();
    if (const auto callback = pOnFadeCallback) callback();
}

// A track that starts over by itself doesn't come back just for its last bars.
void CMusicPlayer::StorePausePos() {
    const Audio& audio = geo.platform.audio;
    lPausePos = audio.Position(channel);
    // With a length of 100000, a position of 75000 goes back to 0, while 60000 is kept.
    if (bAutoRestart && lPausePos > 0.7 * audio.MusicLength(*clip)) lPausePos = 0;
}
