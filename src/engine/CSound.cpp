/*
 * Plays a sound effect from a clip fetched once, and thins out starts that follow each other too
 * closely. Play remembers just the newest channel, and Stop, Fade and ProcessFrame act on that
 * one. A fade advances only through ProcessFrame and ends in Stop.
 */
#include "engine/CSound.h"

#include <algorithm>

#include "engine/GeoS.h"
#include "platform/Audio.h"
#include "platform/Clock.h"
#include "platform/Log.h"

bool StartLimit::IsCanPlay(const Clock& clock) {
    const int64_t now = clock.Milliseconds();
    if (now - last < lPlayTreshold) return false;
    // A refused start doesn't move the mark. With attempts every 30 ms, those at 0 and 120 get
    // through and those at 30, 60 and 90 don't.
    last = now;
    return true;
}

void CSound::Load(const std::string& filename) {
    sFilename = filename;
    // A second Load replaces the token, so the reply to the first is ignored.
    request = std::make_shared<char>();
    geo.platform.transport.Fetch({geo.sDataDir + filename},
                                 [this, life = std::weak_ptr<const void>(request)](const FetchReply& reply) {
                                     if (life.expired()) return;
                                     clip = reply.ok ? geo.platform.audio.LoadSound(reply.bytes) : nullptr;
                                     bLoaded = clip != nullptr;
                                     if (!bLoaded) geo.Log("Unable to load sound object:" + sFilename);
                                 });
}

void CSound::Play(int loops, double volume) {
    if (!bLoaded) return;
    if (!limit.IsCanPlay(geo.platform.clock)) return Trace("Skip sound: " + sFilename);
    Trace("Play sound: " + sFilename);
    channel = geo.platform.audio.Play(*clip, loops, volume);
}

void CSound::Stop() {
    if (channel) geo.platform.audio.Stop(channel);
    channel = 0;
    fFadeTimeMax = -1;
}

void CSound::Fade(double seconds) {
    if (!channel) return;
    fFadeTime = 0;
    fFadeTimeMax = seconds;
}

void CSound::ProcessFrame(double dt) {
    if (fFadeTimeMax <= 0) return;
    geo.platform.audio.SetVolume(channel, 1 - std::min(fFadeTime / fFadeTimeMax, 1.0));
    fFadeTime += dt;
    if (fFadeTime >= fFadeTimeMax) Stop();
}
