// One piece of music: loads when it is asked to play, then plays, fades out and remembers where it stopped.
// Each new track gets a player of its own; GeoS::PlayMusic lets one follow the other.
#pragma once

#include <functional>
#include <memory>
#include <string>

class AudioClip;
class GeoS;

class CMusicPlayer {
public:
    explicit CMusicPlayer(GeoS& geo) : geo(geo) {}
    ~CMusicPlayer() { Stop(); }

    void Play(const std::string& filename, double volume = 1, int loops = 1048575);
    void Resume();  // from lPausePos
    void Stop();
    void SetVolume(double volume = 1);
    void Fade(double seconds);  // out, then pOnFadeCallback; nothing while it doesn't play
    void ProcessFrame(double dt);

    std::string sFilename;
    bool bLoading = false;
    bool bPlay = false;
    int lPausePos = 0;  // milliseconds
    std::function<void()> pOnFadeCallback;

private:
    void Start();
    void ProcessFade(double dt);

    GeoS& geo;
    std::shared_ptr<AudioClip> clip;
    uint32_t channel = 0;
    double fVolume = 1;
    double maxVolume = 1;  // 0 while music is off
    int lLoops = 0;
    double fFadeTime = 0, fFadeTimeMax = -1;  // seconds; -1: no fade
    std::shared_ptr<const void> request;
};
