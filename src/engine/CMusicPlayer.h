// One piece of music: loads when it is asked to play, then plays, fades and remembers where it stopped.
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
    void Load(const std::string& filename);  // ahead of time; Play does it by itself
    void Resume();                           // from lPausePos
    void Stop();
    void SetVolume(double volume = 1);
    void Fade(double seconds);    // out, then pOnFadeCallback; nothing while it doesn't play
    void FadeIn(double seconds);  // starts it, when it doesn't play
    void ProcessFrame(double dt);
    int GetLoadProgress() const { return bLoading ? 0 : 100; }  // percent; a file comes in one piece

    std::string sFilename;
    bool bLoading = false;
    bool bPlayOnLoad = false;
    bool bPlay = false;
    bool bAutoRestart = false;  // at its end it fades in again from its beginning
    int lPausePos = 0;          // milliseconds
    std::function<void()> pOnFadeCallback;

private:
    void Start();
    void StartFade(double seconds, bool in);
    void ProcessFade(double dt);
    void StorePausePos();

    GeoS& geo;
    std::shared_ptr<AudioClip> clip;
    uint32_t channel = 0;
    double fVolume = 1;
    double maxVolume = 1;  // 0 while music is off
    int lLoops = 0;
    double fFadeTime = 0, fFadeTimeMax = -1;  // seconds; -1: no fade
    bool bFadeIn = false;                     // the fade under way goes up
    std::shared_ptr<const void> request;
};
