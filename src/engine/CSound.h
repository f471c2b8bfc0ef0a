// One sound effect of the library: loaded once, started often, but not twice within a tenth of a second.
#pragma once

#include <memory>
#include <string>

class AudioClip;
class Clock;
class GeoS;

// Lets at most one start through in a tenth of a second.
class StartLimit {
public:
    bool IsCanPlay(const Clock& clock);

private:
    static constexpr int lPlayTreshold = 100;  // milliseconds
    int64_t last = -lPlayTreshold;
};

// Sounds that share one limit, because they start together in dozens.
class CSoundGroup : public StartLimit {
public:
    CSoundGroup(std::string name, int code) : sGroupName(std::move(name)), lGroupCode(code) {}

    std::string sGroupName;
    int lGroupCode;
};

class CSound {
public:
    explicit CSound(GeoS& geo) : geo(geo) {}

    void Load(const std::string& filename);
    void Play(int loops = 0, double volume = 1);  // earlier starts play on to their end
    void Stop();                                  // the newest start, as all below
    void Fade(double seconds);
    bool IsPlaying() const { return channel != 0; }  // from its last start until Stop
    void ProcessFrame(double dt);

    std::string sFilename;
    int lSoundGroup = 0;  // code of its group, 0 for none
    bool bLoaded = false;

private:
    GeoS& geo;
    StartLimit limit;
    std::shared_ptr<AudioClip> clip;
    uint32_t channel = 0;
    double fFadeTime = 0, fFadeTimeMax = -1;  // seconds; -1: no fade
    std::shared_ptr<const void> request;
};
